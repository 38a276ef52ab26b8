#pragma once
#include "proto/message.h"

// Null for a request that the server doesn't answer.
const MessageType* answerTo(const MessageType& request);
