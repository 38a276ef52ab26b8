#pragma once
#include "frame/dlg_manager.h"

// How heroes that the player has won are shown.
using HeroIds = std::vector<int64_t>;  // rows of TAB_Hero
HeroIds heroIdsOf(const Value& list);
Value listOf(const HeroIds&);
Value samplePull();  // ten heroes, for SAMPLE

bool skipsReveals();  // 跳过动画 is ticked in the summoning hall
void setSkipsReveals(bool);

// `callType` of the marlo edition's results: where the heroes come from.
enum CallType : int64_t { SingleCall = 1, TenCall, Gift };
constexpr int64_t GATE_LIGHT = 1, ALTAR = 119;  // the effects of the gate and of the dimension summon

// Was this hero's kind missing before the pull? The roster already contains the heroes in `won`, so these don't count.
bool isNewHero(int64_t configid, const HeroIds& won);

// Puts the hero's card into a place of a result screen, under this name.
Node& dealCard(Node& place, const Words& name, int64_t configid);
// Moves a glow that was added to one card below all cards.
void layBeneath(Node& cards, Node& glow);
// Name, camp and profession into "Text_hero_name", "Image_race" and "Image_type".
void drawHeroFacts(Node& page, int64_t configid);
// The skills into the cells "Panel_skill_1" and so on; those that are left over are hidden.
void drawHeroSkills(Node& row, int cells, int64_t configid, DlgManager::Layer details);

// What UICallNew, which introduces a hero, calls in the result screen.
struct PullResult {
    virtual ~PullResult() = default;
    virtual const HeroIds& pulled() const = 0;
    virtual void introduced() = 0;  // the introduction was closed
    std::set<int64_t> met;          // heroes that were introduced already
};
