#include <cmath>

#include "cache/HeroCache.h"
#include "cache/TrialCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/countdown.h"
#include "kit/icon.h"
#include "platform/random.h"
#include "tables/fight.h"
#include "tables/skill.h"

using namespace infinitetrial;

// The player picks a skill for the next levels of a trial run; after a minute it is picked at random. The next battle
// follows. With `isreset` 1 a run begins on the track `ctype`, with the line-ups `lines` (a shared vector).
class UIAdventureTrialSelect : public UIBase {
    static constexpr int PATIENCE = 60, TIMER = 1;
    const bool isreset = _args["isreset"].toInt() == 1;
    const int64_t ctype = _args["ctype"].toInt(TrialCache->currentTrack().ctype);
    const std::vector<lineup::Lineup> lines = *_args["lines"].to<std::vector<lineup::Lineup>>();

    void onInit() override {
        for (const char* field : {"canclose", "openline"}) _args.ignore(field);
        if (!isreset) TrialCache->markPickDue(true);  // a new run hasn't begun, so there is no pick to come back to
        const std::vector<int64_t> offer = TrialCache->offerSkills();
        nodes["ListView_equip"].fill(offer, [this](Node& cell, int64_t skill) { drawSkill(cell, skill); });
        const Track& track = TrialCache->getTypchapterData(ctype);
        nodes["Text_61_1"].setText(g_getStrById(649 /*第%s关*/, {isreset ? track.initchapterid : track.curchapterid}));
        drawHeroes();

        countdown(nodes["Text_auto"], g_server_time + PATIENCE);
        _root.after(
            PATIENCE, [this, offer] { pick(inSlot(offer, randomNumber(1, int64_t(offer.size())))); }, TIMER);
    }

    void closeUI() override {}                     // the popup closes only after a pick
    void midnightRefresh() override { giveUp(); }  // the run ends with the day

    void drawSkill(Node& cell, int64_t id) {
        const auto skill = g_tab<TAB_Skill>(id);
        cell["Image_81"].setVisible(!marlo()).setPicture({"quality_bg_", skill->Quality, ".png"});
        cell["Image_82"].setPicture({"res/icon/Skill/skill_", skill->Icon, ".png"});
        cell["Text_equip_name"].setText(skill->s_Name).setColor(g_getColor(skill->Quality + 1));
        cell["Text_equip_name_0"].setText(skill->s_Describe);
        cell["Button_puton"].onTap([this, id] { pick(id); });
    }

    double healthIn(int64_t slot) const {
        const int64_t full = inSlot(TrialCache->openData.maxhp, slot);
        if (isreset || TrialCache->openData.curhp.empty() || full <= 0) return 100;
        return std::ceil(percentOf(inSlot(TrialCache->openData.curhp, slot), full));
    }

    void drawHeroes() {
        const std::vector<int64_t> placed = (lines.empty() ? g_player.lineups[TRIAL_LINEUP] : lines[0]).heroid;
        std::vector<int64_t> slots;
        for (int64_t slot = 1; slot <= int64_t(placed.size()); slot++)
            if (inSlot(placed, slot)) slots.push_back(slot);
        nodes["ListView_equip_0"].setVisible(!slots.empty()).fill(slots, [this, placed](Node& cell, int64_t slot) {
            const HeroPtr& borrowed = TrialCache->leasehero;
            const int64_t id = inSlot(placed, slot);
            const HeroPtr hero = borrowed && borrowed->id == id ? borrowed : HeroCache->getHeroInfo(id);
            cell["Panel_heroitem"].clear();
            if (hero) showIcon(cell["Panel_heroitem"], heroIcon(*hero));
            cell["LoadingBar_num"].setVisible(hero != nullptr).setPercent(healthIn(slot));
            cell["Image_killed"].setVisible(healthIn(slot) <= 0);
        });
    }

    void pick(int64_t skill) {
        if (!submit(MSG_INFINITETRIAL_CHOSESKILL_REQ{.skillids = {skill}}, [this, skill] { fight(skill); },
                    {.undo = [this] { giveUp(); }, .alone = true}))
            return;
        _root.stop(TIMER);
        nodes["Panel_auto"].setOpacity(0);  // hidden, but it keeps its room in the layout
    }

    void fight(int64_t skill) {
        TrialCache->endPick(skill);
        send(MSG_INFINITETRIAL_CHALLENGE_REQ{.reset = isreset, .ctype = ctype});
        close();
    }

    void giveUp() {  // also closes the scene, which would wait for a battle that never comes
        TrialCache->endPick();
        close();
        if (UIBase* scene = g_manager->findMore("UILine", FIGHT_TYPE_3001)) scene->closeUI();
    }
};
SCREEN(UIAdventureTrialSelect)
KIND(UIAdventureTrialSelect, OfScene)
