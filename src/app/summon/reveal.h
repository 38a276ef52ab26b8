#pragma once
#include "frame/dlg_manager.h"

// How heroes that the player has won are shown.
using HeroIds = std::vector<int64_t>;  // rows of TAB_Hero
HeroIds heroIdsOf(const Value& list);
Value listOf(const HeroIds&);
Value samplePull();  // ten heroes, for SAMPLE

bool skipsReveals();  // 跳过动画 is ticked in the summoning hall
void setSkipsReveals(bool);

// `callType` of the marlo edition's results: what the heroes have come from.
enum CallType : int64_t { SingleCall = 1, TenCall, Gift };
constexpr int64_t GATE_LIGHT = 1, ALTAR = 119;  // the effects of the gate and of the dimension summon

// The roster holds what was won before it is shown: a hero is new when no more copies are owned than `won` has.
bool isNewHero(int64_t configid, const HeroIds& won);

// Puts the hero's card into a place of a result screen, under this name.
Node& dealCard(Node& place, const Words& name, int64_t configid);
// A glow that was added to one of the cards lies beneath them all.
void layBeneath(Node& cards, Node& glow);
// Name, camp and profession into "Text_hero_name", "Image_race" and "Image_type".
void drawHeroFacts(Node& page, int64_t configid);
// The skills into the cells "Panel_skill_1" and so on; those that are left over are hidden.
void drawHeroSkills(Node& row, int cells, int64_t configid, DlgManager::Layer details);

// What the result cards do for the card that introduces one of their heroes.
struct PullResult {
    virtual ~PullResult() = default;
    virtual const HeroIds& pulled() const = 0;
    virtual void introduced() = 0;  // the show goes on
    std::set<int64_t> met;          // those that were introduced already
};
