#pragma once
#include "practice/world.h"
#include "proto/mail.h"

namespace practice {

// Into the role's mailbox, with an id and the time; in a full one the oldest without a gift makes room.
void sendMail(Session&, mail::Mail);
// By a row of TAB_Mail, whose slots the values fill.
void sendMail(Session&, int64_t configid, const std::vector<std::string>& values, const Amounts& gifts = {});
}  // namespace practice
