#pragma once
#include "frame/state.h"
#include "proto/mail.h"

using MailPtr = std::shared_ptr<mail::Mail>;

// The mailbox: newest first, then read before unread, then the larger id first.
struct MailState : Listener {
    std::vector<MailPtr> allInfo;

    MailState();
    void updateReadByState(int64_t id);  // read, or its attachments taken
    void removeInfoByIds(const std::vector<int64_t>& ids);
    bool reddotMailReward(int64_t id) const;  // unread and with something to take
    int64_t unread() const;
    int64_t reddotNewMail() const { return unread(); }  // the number on the city's mail button

private:
    void add(const std::vector<mail::Mail>&);
    void sort();
};
extern Module<MailState> MailCache;
