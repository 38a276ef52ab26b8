#include "app/mail/mail_text.h"
#include "frame/frame.h"
#include "kit/items.h"

// One mail with its attachments: takes them, or deletes the mail. Opened with a list that holds the mail.
class UIMailReward : public UIBase {
    const MailPtr mail = _args[0].to<mail::Mail>();

    void onInit() override {
        if (mail->attachment.empty() && !mail->readed) {
            send(mail::MSG_MAIL_READ_REQ{.id = mail->id});
            MailCache->updateReadByState(mail->id);
        }
        nodes["Button_sure_get"].onTap([this] { getReward(); });
        nodes["Button_back"].onTap([this] { deleteItem(); });

        const MailText text = mailText(*mail);
        nodes["Text_title_des"].setText(text.title);
        nodes["Text_sent_name"].setText(text.from);
        nodes["Text_content"].setText(text.content);
        nodes["Text_reward_des"].setVisible(!mail->attachment.empty());
        nodes["Image_is_read"].setVisible(mail->readed);
        nodes["Button_sure_get"].setVisible(!mail->readed);
        nodes["Text_sure_get"].setText(g_getStrById(mail->readed ? 846 /*已领取*/ : 126 /*领取*/));
        nodes["Button_back"].setVisible(mail->readed);
        nodes["ListView_mail_reward"].setVisible(!mail->attachment.empty());
        nodes["ListView_mail_reward"].fill(
            mail->attachment, [this](Node& cell, const mail::Attachment& attachment) { updateItem(cell, attachment); });
    }

    void updateItem(Node& cell, const mail::Attachment& attachment) {
        cell.show(itemIcon(attachment.itemid, attachment.count));
        setMark(cell, Mark::Got, mail->readed && mail->attachment.size() < 5);
        g_showItemTips(cell, attachment.itemid);
    }

    void getReward() {
        submit(mail::MSG_MAIL_READ_REQ{.id = mail->id},
               [](const mail::MSG_MAIL_READ_RESP&) {});  // UIMail shows the rewards
        close();
    }

    void deleteItem() {
        if (!mail->readed && !mail->attachment.empty()) return g_showTipsById(849 /*请先领取奖励*/);
        send(mail::MSG_MAIL_DELETE_REQ{.mailid = {mail->id}});
        close();
    }
};
SAMPLE(UIMailReward, Value::list({std::make_shared<mail::Mail>(mail::Mail{
                         .id = 7,
                         .title = "维护补偿",
                         .context = "灯笼街昨夜整修，让大家久等了。\n一点心意，请收下。",
                         .from = "街长",
                         .attachment = {{.itemid = DIAMONDS, .count = 200},
                                        {.itemid = SENIOR_SCROLL, .count = 5},
                                        {.itemid = ARENA_TICKET, .count = 3}}})}))
SCREEN(UIMailReward)
