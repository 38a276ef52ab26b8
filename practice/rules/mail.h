#pragma once
#include "practice/world.h"
#include "proto/mail.h"

namespace practice {

// Puts a mail into the role's mailbox and sets its id and time. A full mailbox loses old mails without unclaimed gifts.
void sendMail(Session&, mail::Mail);
// Sends a row of TAB_Mail. The values replace its placeholders.
void sendMail(Session&, int64_t configid, const std::vector<std::string>& values, const Amounts& gifts = {});
}  // namespace practice
