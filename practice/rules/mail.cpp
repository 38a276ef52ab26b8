// The mailbox.
#include "practice/rules/mail.h"

#include <utility>

#include "practice/rules.h"

namespace practice {

static constexpr size_t MOST_MAILS = 50;
static const Kept<std::vector<mail::Mail>> mailbox("mail");  // oldest first

void sendMail(Session& session, mail::Mail mail) {
    std::vector<mail::Mail>& mails = mailbox(session);
    if (mails.size() >= MOST_MAILS) {
        const auto read = std::find_if(mails.begin(), mails.end(), [](auto& old) { return old.readed; });
        mails.erase(read == mails.end() ? mails.begin() : read);
    }
    mail.id = session.role->nextId++;
    if (!mail.create_time) mail.create_time = session.now();
    mails.push_back(mail);
    session.push(mail::MSG_MAIL_NEW_RESP{.mail = {mail}});
}
void sendMail(Session& session, int64_t configid, const std::vector<std::string>& values, const Amounts& gifts) {
    mail::Mail mail{.configid = configid};
    for (const std::string& value : values) mail.context += (&value == values.data() ? "" : "=") + value;
    for (const auto& [id, count] : gifts) mail.attachment.push_back({.itemid = id, .count = count});
    sendMail(session, std::move(mail));
}

static const On welcome(NewRole, [](Session& session) {
    for (const mail::Mail& mail : session.world.canned<mail::MSG_MAIL_LOAD_RESP>(mail::MSG_MAIL_LOAD_REQ{}).mail)
        sendMail(session, mail);
});

static const Handler look([](Session& session, const mail::MSG_MAIL_LOAD_REQ&, mail::MSG_MAIL_LOAD_RESP& answer) {
    answer.mail = mailbox(session);
});

template <class Chosen>
static std::vector<item::Award> open(Session& session, Chosen chosen) {
    Amounts content;
    for (mail::Mail& mail : mailbox(session))
        if (chosen(mail) && !std::exchange(mail.readed, true))
            for (const mail::Attachment& one : mail.attachment) content += {{one.itemid, one.count}};
    return session.give(content);
}
static const Handler readOne([](Session& session, const mail::MSG_MAIL_READ_REQ& request,
                                mail::MSG_MAIL_READ_RESP& answer) {
    constexpr int64_t ERR_NO_MAIL = 1041;
    const auto named = [&](const mail::Mail& mail) { return mail.id == request.id; };
    require(std::any_of(mailbox(session).begin(), mailbox(session).end(), named), ERR_NO_MAIL);
    answer.id = request.id;
    answer.award = open(session, named);
});
static const Handler readAll([](Session& session, const mail::MSG_MAIL_ALL_READ_REQ&,
                                mail::MSG_MAIL_ALL_READ_RESP& answer) {
    answer.award = open(session, [](const mail::Mail& mail) { return !mail.attachment.empty(); });
});
static const Handler throwAway([](Session& session, const mail::MSG_MAIL_DELETE_REQ& request,
                                  mail::MSG_MAIL_DELETE_RESP& answer) {
    std::vector<mail::Mail>& mails = mailbox(session);
    const auto named = [&](const mail::Mail& mail) {
        return std::count(request.mailid.begin(), request.mailid.end(), mail.id) > 0;
    };
    mails.erase(std::remove_if(mails.begin(), mails.end(), named), mails.end());
    answer.mailid = request.mailid;
});
}  // namespace practice
