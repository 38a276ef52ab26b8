#pragma once
#include "proto/message.h"

// Sees every message that has come over the game line, before the modules do.
extern void (*onArrival)(const MessageType&, const void* message);
extern int64_t arrivals;  // so many have come until now
