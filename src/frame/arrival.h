#pragma once
#include "proto/message.h"

// Called with every message from the game server, before the state modules see it.
extern void (*onArrival)(const MessageType&, const void* message);
extern int64_t arrivals;  // number of messages received so far
