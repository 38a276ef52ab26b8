#include "app/mail/mail_text.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "tables/global_value.h"
#include "tables/quality.h"

// The mailbox: every mail, one button that takes all attachments and one that deletes what is read.
class UIMail : public UIBase {
    void onInit() override {
        nodes["Button_mail_draw"].onTap([this] { submit(mail::MSG_MAIL_ALL_READ_REQ{}); });
        nodes["Button_mail_del"].onTap([this] { mailDel(); });
        drawOn<mail::MSG_MAIL_LOAD_RESP, mail::MSG_MAIL_NEW_RESP, mail::MSG_MAIL_DELETE_RESP>();
        on([this](const mail::MSG_MAIL_ALL_READ_RESP& answer) {
            drawUI();
            if (answer.award.empty()) g_showTipsById(1099 /*没有可领取的附件*/);
            g_award(answer.award);
        });
        on([this](const mail::MSG_MAIL_READ_RESP& answer) {
            drawUI();
            g_award(answer.award);
            for (const item::Award& award : answer.award) showNewHero(award.configid);
        });
        drawUI();
    }

    void drawUI() override {
        const std::vector<MailPtr>& mails = MailCache->allInfo;
        nodes["Text_mail_num"].setText({mails.size(), "/", globalValue(MAILBOX_SIZE)});
        nodes["Panel_have_mail"].setVisible(!mails.empty());
        nodes["Panel_no_mail"].setVisible(mails.empty());
        nodes["ListView_mail"].fill(mails, updateItem);
    }

    static void updateItem(Node& cell, const MailPtr& mail) {
        constexpr Color GREY{194, 194, 194}, WHITE{255, 255, 255}, READ{123, 75, 33}, UNREAD{162, 99, 44},
            PINK{216, 75, 131};
        const MailText text = mailText(*mail);
        const MailAge age = formatMailDay(mail->create_time, g_server_time);
        const Color ink = mail->readed ? READ : UNREAD;
        cell["Text_mail_title"]
            .setText(text.title)
            .setColor(mail->readed ? GREY : WHITE)
            .setOpacity(mail->readed ? .55f : 1);  // on paper both colours look the same, so read mails are paler
        cell["Text_mail_from"].setText(text.from).setColor(ink);
        cell["Text_mail_time"].setText(age.text).setColor(age.expiring ? PINK : ink);
        cell["Image_mail_read_icon"].setVisible(mail->readed);
        cell["Image_mail_have_item"].setVisible(!mail->readed && !mail->attachment.empty());
        cell.setDot(MailCache->reddotMailReward(mail->id), -43, -11);
        cell.onTap([mail] { g_openDlgWithName("UIMailReward", DlgManager::_window, Value::list({mail})); });
    }

    void mailDel() {
        mail::MSG_MAIL_DELETE_REQ request;
        for (const MailPtr& mail : MailCache->allInfo)
            if (mail->readed) request.mailid.push_back(mail->id);
        if (request.mailid.empty()) return g_showTipsById(1098 /*已读邮件已全部清理*/);
        submit(request, {.toast = 1098 /*已读邮件已全部清理*/});
    }

    static void showNewHero(int64_t configid) {
        const auto item = g_tab<TAB_Item>(configid);
        if (item->ButtonType != BT_HERO || item->Quality < ORANGE_QUALITY) return;
        revealHero(configid);
    }
};
SCREEN(UIMail)
