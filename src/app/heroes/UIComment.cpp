#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "proto/comment.h"
#include "tables/global_value.h"

namespace {
// The players' comments on this kind of hero: the three with the most votes, then the others, newest first.
class UIComment : public UIBase {
    static constexpr size_t HOT = 3;

    struct Row {
        comment::Comment comment;
        bool hot = false, divider = false;
    };

    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    std::vector<comment::Comment> comments;
    bool known = false;
    std::string posted;

    void onInit() override {
        showIcon(nodes["Panel_hero"], heroIcon(*hero));
        setMark(nodes["Panel_hero"], Mark::Level, false);
        nodes["Text_hero_name"].setText(g_tab<TAB_Item>(hero->configid)->s_Name);
        nodes["Button_send_chat"].onTap([this] { post(); });
        on([this](const comment::MSG_COMMENT_CREATE_RESP& answer) {
            setComments(answer.comment);
            if (isOnBoard(typed())) posted = typed();  // also if the answer comes after the request was given up
        });
        on([this](const comment::MSG_COMMENT_DO_RESP& answer) {
            for (comment::Comment& one : comments)
                if (one.id == answer.comment.id) one = answer.comment;
            drawUI();
        });
        submit(comment::MSG_COMMENT_LIST_REQ{.configid = hero->configid},
               [this](const comment::MSG_COMMENT_LIST_RESP& answer) {
                   setComments(answer.comment);
                   // The comment was posted, but the answer was lost.
                   if (isOnBoard(typed())) nodes["TextField_content"].setText("");
               });
        drawUI();
    }

    void setComments(const std::vector<comment::Comment>& all) {
        comments = all;
        known = true;
        drawUI();
    }

    std::vector<Row> rows() const {
        std::vector<Row> all;
        for (const comment::Comment& one : comments) all.push_back({one});
        if (all.size() < HOT) return all;
        std::stable_sort(all.begin(), all.end(), [](const Row& one, const Row& other) {
            return one.comment.praise + one.comment.tread > other.comment.praise + other.comment.tread;
        });
        std::stable_sort(all.begin() + HOT, all.end(), [](const Row& one, const Row& other) {
            return one.comment.create_time > other.comment.create_time;
        });
        for (size_t i = 0; i < HOT; i++) all[i].hot = true;
        if (all.size() > HOT) all.insert(all.begin() + HOT, {.divider = true});
        return all;
    }

    void drawUI() override {
        nodes["Text_comment_num"].setText(known ? g_getStrById(1017 /*评论：%s*/, {comments.size()}) : "");
        nodes["Image_no_list"].setVisible(known && comments.empty());
        nodes["ListView_comment"].fill(rows(), [this](Node& cell, const Row& row) {
            const comment::Comment& one = row.comment;
            cell["Panel_more"].setVisible(row.divider);
            cell["Panel_comment"].setVisible(!row.divider);
            cell["Image_hot"].setVisible(row.hot);
            cell["Text_player_name"].setText({one.playername, " ", levelText(one.playerlv)});
            cell["Text_comment_show"].setText(one.context);
            cell["Text_yes"].setText(one.praise);
            cell["Text_no"].setText(one.tread);
            cell["Button_yes"].setBright(one.state == 0).onTap([this, one] { vote(one, true); });
            cell["Button_no"].setBright(one.state == 0).onTap([this, one] { vote(one, false); });
        });
    }

    std::string typed() { return withoutBanned(nodes["TextField_content"].text()); }

    bool isOnBoard(const std::string& words) const {
        return std::any_of(comments.begin(), comments.end(), [&](const comment::Comment& one) {
            return one.playerid == g_player.id && one.context == words;
        });
    }

    void post() {
        if (g_player.vipLv < globalValue(COMMENT_VIP))
            return g_showTipsById(3215 /*贵族%s可发表评论*/, {globalValue(COMMENT_VIP)});
        const std::string words = typed();
        // After posting, the text stays in its field. A second tap must not post it again.
        if (!posted.empty() && words == posted) return;
        submit(comment::MSG_COMMENT_CREATE_REQ{.content = words, .configid = hero->configid},
               [this, words] { posted = words; });
    }

    void vote(const comment::Comment& on, bool praise) {
        if (on.state != 0) return g_showTipsById(1891 /*已经投过票了*/);
        submit(comment::MSG_COMMENT_DO_REQ{.commentid = int64_t(on.id), .praise = praise});
    }
};
}  // namespace
SAMPLE(UIComment, {{"heroData", sampleHero()}})
SCREEN(UIComment)
