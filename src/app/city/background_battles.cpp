#include "app/city/background_battles.h"

#include <algorithm>

#include "cache/TrialCache.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "tables/fight.h"

void drawEffBattleIn(Node& city) {
    static const std::pair<const char*, std::vector<int64_t>> battlemap[] = {
        {"Panel_arena_fight_effect", {FIGHT_TYPE_5000}},
        {"Panel_tower_fight_effect", {FIGHT_TYPE_2000, FIGHT_TYPE_2001, FIGHT_TYPE_2002}},
        {"Panel_violent_fight_effect", {FIGHT_TYPE_5002, FIGHT_TYPE_7001, FIGHT_TYPE_13001}},
        {"Panel_vestiges_fight_effect", {FIGHT_TYPE_9000, FIGHT_TYPE_6001, FIGHT_TYPE_12000, FIGHT_TYPE_6002}}};
    for (const auto& [name, types] : battlemap) {
        Node* const panel = city.find(name);
        if (!panel) continue;
        if (std::none_of(types.begin(), types.end(), [](int64_t type) { return FightCache->find(type); }))
            panel->clear();
        else if (panel->children.empty())
            loopEffect(*panel, 127);
    }
}

void wireSkillNotice(Node& city) {
    for (const char* part : {"Button_buff", "Image_buff_touch"})
        city[part].onTap([] { TrialCache->pickSkillByHand(); });
    TrialCache->resumeNotice();
}

void updateSkillNotice(Node& city) {
    const int64_t left = TrialCache->noticeSecondsLeft();
    city["Panel_adv_buff"].setVisible(left > 0);
    if (left > 0) city["Text_buff"].setText(g_getStrById(619 /*选择界限挑战增益的时间还…*/, {left}));
}
