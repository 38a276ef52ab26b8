#include "app/fight/result_figure.h"

#include "battle/make_battle.h"
#include "battle/staging.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/rewards.h"
#include "platform/clips/clip_player.h"
#include "tables/campaign.h"
#include "tables/hero.h"
#include "tables/local_data.h"

const battle::NoteItem* bestFighter(const BattleEnd& end, int64_t (*count)(const battle::NoteItem&)) {
    const battle::NoteItem* best = nullptr;
    for (const battle::NoteItem& note : end.notes)
        if (isPlace(note.position) && sideOf(note.position) > 0 && (!best || count(note) >= count(*best))) best = &note;
    return best;
}

void standBestFighter(Node& layout, const BattleEnd& end) {
    if (!marlo()) return;
    const Node* const plate = layout.find("Panel_mvp");  // shows the best fighter already
    const auto* best = plate && plate->visible()
                           ? nullptr
                           : bestFighter(end, [](const battle::NoteItem& note) { return sum(note.hurt, note.cure); });
    layout.role("beside")->setVisible(best);
    Node& holder = layout["Panel_mvp_hero"];
    holder.clear();
    if (!best) return;
    const int64_t picture = getHeroBaseInfo(best->configid, best->star)->PictureID;
    ClipPlayer& figure = ClipPlayer::of(loopEffect(holder, picture, "animation", ClipKind::Stay))->mirrored(true);
    if (!end.won) figure.skin("beaten");
}

Value sampleResult(int64_t type, bool won) {
    const auto table = getBattleData(makeBattle(7, {type, 3, 0}));
    table->returncode = won;
    const auto award = dropRewards(won ? g_tab<TAB_Level>(5)->FirstClearReward : 0);
    return {{"fight_type", type},
            {"battleData", table},
            {"award", std::make_shared<std::vector<item::Award>>(award)},
            {"fight_des", "主线"},
            {"leftName", table->atk.name},
            {"rightName", table->def.name}};
}
