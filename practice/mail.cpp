#include "proto/mail.h"

#include <algorithm>
#include <utility>

#include "practice/world.h"

namespace practice {
using Session = World::Session;

// A new role finds the mails of the data files; from then on the box is the player's.
static const Handler look([](Session& session, const mail::MSG_MAIL_LOAD_REQ&, mail::MSG_MAIL_LOAD_RESP& answer) {
    Role& role = *session.role;
    if (!role.mails) role.mails = answer.mail;
    answer.mail = *role.mails;
});
template <class Chosen>
static std::vector<item::Award> open(Role& role, Chosen chosen) {
    Amounts content;
    if (role.mails)
        for (mail::Mail& mail : *role.mails)
            if (chosen(mail) && !std::exchange(mail.readed, true))
                for (const mail::Attachment& one : mail.attachment) content += {{one.itemid, one.count}};
    return role.give(content);
}
static const Handler readOne([](Session& session, const mail::MSG_MAIL_READ_REQ& request,
                                mail::MSG_MAIL_READ_RESP& answer) {
    answer.award = open(*session.role, [&](const mail::Mail& mail) { return mail.id == request.id; });
});
static const Handler readAll([](Session& session, const mail::MSG_MAIL_ALL_READ_REQ&,
                                mail::MSG_MAIL_ALL_READ_RESP& answer) {
    answer.award = open(*session.role, [](const mail::Mail& mail) { return !mail.attachment.empty(); });
});
static const Handler throwAway([](Session& session, const mail::MSG_MAIL_DELETE_REQ& request,
                                  mail::MSG_MAIL_DELETE_RESP&) {
    if (!session.role->mails) return;
    std::vector<mail::Mail>& mails = *session.role->mails;
    const auto named = [&](const mail::Mail& mail) {
        return std::count(request.mailid.begin(), request.mailid.end(), mail.id) > 0;
    };
    mails.erase(std::remove_if(mails.begin(), mails.end(), named), mails.end());
});
}  // namespace practice
