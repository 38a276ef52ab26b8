#include "cache/MailCache.h"

#include <algorithm>
#include <tuple>

#include "cache/town_dots.h"

Module<MailState> MailCache;
static const TownDot townDot("UIMail", RedDot::Number, [] { return MailCache->reddotNewMail(); });

MailState::MailState() {
    on([this](const mail::MSG_MAIL_LOAD_RESP& answer) {
        allInfo.clear();
        add(answer.mail);
    });
    on([this](const mail::MSG_MAIL_NEW_RESP& push) { add(push.mail); });
    on([this](const mail::MSG_MAIL_READ_RESP& answer) { updateReadByState(answer.id); });
    on([this](const mail::MSG_MAIL_DELETE_RESP& answer) { removeInfoByIds(answer.mailid); });
    on([this](const mail::MSG_MAIL_ALL_READ_RESP&) {
        for (const MailPtr& mail : allInfo)
            if (!mail->attachment.empty()) mail->readed = true;
        sort();
    });
}

void MailState::add(const std::vector<mail::Mail>& mails) {
    for (const mail::Mail& mail : mails) allInfo.push_back(std::make_shared<mail::Mail>(mail));
    sort();
}

void MailState::sort() {
    std::stable_sort(allInfo.begin(), allInfo.end(), [](const MailPtr& a, const MailPtr& b) {
        return std::tie(a->create_time, a->readed, a->id) > std::tie(b->create_time, b->readed, b->id);
    });
}

void MailState::updateReadByState(int64_t id) {
    for (const MailPtr& mail : allInfo)
        if (mail->id == id) mail->readed = true;
    sort();
}

void MailState::removeInfoByIds(const std::vector<int64_t>& ids) {
    allInfo.erase(
        std::remove_if(allInfo.begin(), allInfo.end(),
                       [&](const MailPtr& mail) { return std::find(ids.begin(), ids.end(), mail->id) != ids.end(); }),
        allInfo.end());
}

bool MailState::reddotMailReward(int64_t id) const {
    for (const MailPtr& mail : allInfo)
        if (mail->id == id) return !mail->readed && !mail->attachment.empty();
    return false;
}

int64_t MailState::unread() const {
    return std::count_if(allInfo.begin(), allInfo.end(), [](const MailPtr& mail) { return !mail->readed; });
}
