#include "kit/result.h"

#include <cmath>

#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/players.h"
#include "kit/result_emblem.h"
#include "kit/rewards.h"
#include "kit/statistics.h"
#include "platform/widgets/stage.h"
#include "tables/global_value.h"

using Notes = std::vector<battle::NoteItem>;

BattleEnd::BattleEnd(const Value& args)
    : type(args["fight_type"].toInt(args["_type"].toInt())),
      award(summed(rewardsOf(args["award"]))),
      fight_des(args["fight_des"].toText()),
      leftName(args["leftName"].toText()),
      rightName(args["rightName"].toText()) {
    for (const char* field : {"battleData", "battledata"})
        if (args[field].holds<BattleTable>()) setBattle(args[field].to<BattleTable>());
    if (args["notes"]) notes = *args["notes"].to<Notes>();
    if (args["win"]) won = args["win"].toInt() == 1;
}

void BattleEnd::setBattle(std::shared_ptr<BattleTable> battle) {
    table = std::move(battle);
    notes = table->notes;
    won = table->returncode == 1;
}

static double now() { return g_manager->stage->now(); }

void ResultScreen::drawResult(Rules rules) {
    _guardEnds = now() + rules.guard;
    drawBanner(rules.banner);
    AudioUtils::playEffect(end.won || rules.banner == Banner::Neutral ? "win" : "lose");
    if (Node* line = nodes.find("Text_fight_fun")) line->setText(end.fight_des).setVisible(!end.fight_des.empty());
    if (Node* around = nodes.role("rewards")) around->setVisible(!end.award.empty());
    if (Node* list = nodes.find("ListView_reward")) showRewards(list->setVisible(!end.award.empty()), end.award);
    if (Node* statistics = nodes.find("Button_data")) statistics->onTap([this] { showFightData(); });
    if (Node* sure = nodes.find("Button_sure")) sure->onTap([this] { closeUI(); });
    if (Node* countdown = nodes.find("Text_close_time")) countdown->setVisible(rules.closesItself);
    if (rules.closesItself) restartCountdown();
}

void addResultEmblem(Node& banner, bool won) {
    Node& emblem = banner.add(widgetFrom("res/ccs/ResultBanner.csb", won ? "Panel_won" : "Panel_lost"));
    celebrate(emblem);
    stamp(emblem["Image_emblem"]);
}

void ResultScreen::drawBanner(Banner banner) {
    const struct {
        const char* words;
        int64_t effect;
        const char* animation;
    } over{"战斗结束", 59, "animation_1"}, won{"战斗胜利", 7, "animation_2"}, defeat{"战斗失败", 7, "animation_3"};
    const bool lost = banner != Banner::Neutral && !end.won;
    const auto& look = banner == Banner::Neutral ? over : end.won ? won : defeat;
    if (Node* verdict = nodes.role("verdict")) {
        if (verdict->text().empty()) verdict->setText(look.words);
        verdict->setGrey(lost);
    }
    Node* const holder = nodes.find("Panel_win_effect");
    if (!holder) return;
    holder->clear();
    holdEffect(*holder, look.effect, look.animation);
    addResultEmblem(*holder, !lost);
}

void ResultScreen::drawSide(Node& panel, const PlayerCard& who, const Words& value) {
    drawPlayer(panel, who);
    if (Node* label = panel.role("value")) label->setText(value);
}

void ResultScreen::keyByFightType() {
    if (g_manager->find(name()) == this) return;
    g_closeMoreDlgWithName(name(), end.type);
    moreUIType = end.type;
}

void ResultScreen::restartCountdown() {
    constexpr int CLOSING = 10001;  // the tag of its timers
    const double seconds = double(globalValue(RESULT_SECONDS));
    _closesAt = now() + seconds;
    _root.stop(CLOSING);
    _root.after(
        seconds, [this] { timeUp(); }, CLOSING);
    Node* const label = nodes.find("Text_close_time");
    if (!label) return;
    const auto draw = [this, label] {
        label->setText(g_getStrById(178 /*%s秒后自动关闭*/, {std::max<int64_t>(secondsLeft(), 1)}));
    };
    draw();
    _root.every(0, draw, CLOSING);
}

int64_t ResultScreen::secondsLeft() const { return int64_t(std::floor(_closesAt - now())); }

void ResultScreen::closeUI() {
    if (isOpen() && now() >= _guardEnds) leave();
}

void ResultScreen::showFightData() {
    if (!end.table && end.notes.empty()) return;
    openStatistics({.notes = end.notes, .leftName = end.leftName, .rightName = end.rightName, .table = end.table});
}
