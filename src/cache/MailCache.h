#pragma once
#include "frame/state.h"
#include "proto/mail.h"

using MailPtr = std::shared_ptr<mail::Mail>;

// The mailbox. It is sorted by time, newest first; then read mails come before unread ones, then larger ids first.
struct MailState : Listener {
    std::vector<MailPtr> allInfo;

    MailState();
    void updateReadByState(int64_t id);  // marks it as read or its attachments as taken
    void removeInfoByIds(const std::vector<int64_t>& ids);
    bool reddotMailReward(int64_t id) const;  // it is unread and has attachments
    int64_t unread() const;
    int64_t reddotNewMail() const { return unread(); }  // the number on the city's mail button

private:
    void add(const std::vector<mail::Mail>&);
    void sort();
};

extern Module<MailState> MailCache;
