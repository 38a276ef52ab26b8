// The mailbox.
#include "practice/rules/mail.h"

#include <utility>

#include "practice/rules.h"
#include "tables/global_value.h"

namespace practice {

static const Kept<std::vector<mail::Mail>> mailbox("mail");  // oldest first

// Makes room for one mail. Mails with unclaimed gifts are never deleted, even if the mailbox is too full.
static void makeRoom(Session& session) {
    std::vector<mail::Mail>& mails = mailbox(session);
    mail::MSG_MAIL_DELETE_RESP dropped;
    const auto drop = [&](auto isDone) {
        for (auto mail = mails.begin(); mail != mails.end() && int64_t(mails.size()) >= globalValue(MAILBOX_SIZE);) {
            if (isDone(*mail)) dropped.mailid.push_back(mail->id);
            mail = isDone(*mail) ? mails.erase(mail) : mail + 1;
        }
    };
    drop([](const mail::Mail& mail) { return mail.readed; });
    drop([](const mail::Mail& mail) { return mail.attachment.empty(); });
    if (!dropped.mailid.empty()) session.push(dropped);
}

void sendMail(Session& session, mail::Mail mail) {
    makeRoom(session);
    mail.id = session.role->nextId++;
    if (!mail.create_time) mail.create_time = session.now();
    mailbox(session).push_back(mail);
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
            for (const mail::Attachment& one : mail.attachment)
                if (g_tab<TAB_Item>(one.itemid)) content += {{one.itemid, one.count}};  // its row may be gone since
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
