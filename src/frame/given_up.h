#pragma once
#include <string>

#include "proto/message.h"

// Requests whose answers didn't come in time. Where one comes after all, it isn't that of the next request of its type,
// if it names what was asked for: the modules take it, and the open screens show what it has changed.
namespace givenUp {
void add(const MessageType& request, const std::string& bytes, const MessageType& answer);
void askedAgain(const MessageType& request, const void* message);  // the same: then either answer will do
bool takes(const MessageType& answer, const void* message);        // it names what one of them asked for
void came(const MessageType& answer);                              // and nobody else waits for it
void forgetAll();
}  // namespace givenUp
