#pragma once
#include <map>
#include <set>
#include <unordered_map>

#include "cache/owned.h"
#include "frame/state.h"

struct TAB_ElevateStar;

// The heroes that the player owns, and where each of them can grow now. Updates change the heroes in place.
struct HeroState : Listener {
    std::vector<HeroPtr> heroInfo;                            // in the server's order, unless a screen has sorted it
    std::vector<int64_t> allLearn_skill;                      // talents that any hero has
    std::vector<int64_t> starNum = std::vector<int64_t>(16);  // number of heroes by star, 1 to 15

    HeroState();
    void updateInfos(const std::vector<hero::Hero>&);  // for changed heroes in answers of other features
    // Fight type 10002 finds the standard heroes of the all-hero arena, 14001 also heroes lent for an expedition.
    HeroPtr getHeroInfo(int64_t id, int64_t fightType = 0) const;
    int64_t getHeroInfoIndex(int64_t id) const;  // position in heroInfo, from 1; 0 if there is none
    bool getHeroInfoByConfigid(int64_t configid) const { return getHeroCount(configid) > 0; }
    int64_t getHeroCount(int64_t configid, bool notneedLock = false) const;
    HeroPtr getFightMaxHero() const;
    int64_t isInLineup(int64_t id) const;  // type of a line-up with this hero, or 0
    static int64_t getHeroAttValue(const hero::Hero&, int64_t attribute);
    // In a line-up that GameLineTypeCK shows, such as the main one, or in the resonance tower. Such heroes are never
    // used as material.
    bool isPlaced(int64_t id, bool orInTower = true) const;
    // The hero of the main line-up to raise next, or null: the one with the lowest level, or with `goal` the one
    // closest below that level. `question`, a red dot's function, leaves out the heroes for whom it is false.
    HeroPtr nextToGrow(bool (HeroState::*question)(int64_t hero) const = nullptr, int64_t goal = 0) const;

    // Material that a star-up has used so far. Pass one object to all slots of a step, so that no hero is used twice.
    struct Spent {
        std::set<int64_t> heroes;                // by id
        std::map<int64_t, int64_t> substitutes;  // used of each item in the bag
    };

    bool canRaiseStar(int64_t id) const;
    bool canFillSlot(int64_t id, int64_t slot, Spent& used) const;  // slot: a hero cost of the step, from 1
    // How many suitable heroes the player has for a recipe of the research building, and how many it needs.
    std::pair<int64_t, int64_t> getRiseNum(const TAB_ElevateStar& recipe) const;

    // Questions for red dots. `hero` is a hero's id.
    bool reddotMainLineup() const;
    bool reddotHeroTabMain() const;
    bool reddotHeroEach(int64_t hero) const;
    bool reddotHeroUpper(int64_t hero) const;
    bool reddotHeroStar(int64_t hero) const;
    bool reddotTalent(int64_t hero) const;
    bool aidreddot(int64_t hero) const;
    bool aidhaveSkill(int64_t hero) const;
    bool reddotHeroEquip(int64_t hero) const;
    bool reddotHeroOneKeyEquip(int64_t hero) const;
    bool reddotEquipPart(int64_t hero, int64_t index) const;  // in all these functions `index` counts from 1
    bool reddotSoulTab(int64_t hero) const;
    bool reddotDoSoul(int64_t hero, int64_t index) const;
    bool checkRaceHeroRedDot(int64_t hero, int64_t index) const;
    bool reddotHeroRunePart(int64_t hero, int64_t index) const;
    bool reddotTreasurePostion(int64_t hero, int64_t index) const;
    bool reddotHeroTreasure(int64_t hero) const;
    bool checkTotemReddot(int64_t hero) const;
    bool checkTotemLeveUp(int64_t hero) const;
    bool reddotRaceReseach(int64_t race) const;  // 1 to 5, 6 for all
    bool reddotRaceHero(const TAB_ElevateStar& recipe, int64_t placed, int64_t wanted) const;

private:
    std::unordered_map<int64_t, HeroPtr> _byId;
    void put(const std::vector<hero::Hero>&, bool add);
    void recount();
    bool fill(const hero::Hero&, const TAB_ElevateStar&, int64_t slot, Spent&) const;
};

extern Module<HeroState> HeroCache;
