#pragma once
#include <map>

#include "frame/state.h"
#include "tables/hero.h"
#include "tables/shop.h"
#include "tables/tower.h"

// The profile of the offline mode. It is stored on this device only; the game server doesn't know it.
struct OfflineProfile {
    struct Tower {
        int64_t id = 0, lv = 1, pos = 0;  // id: a row of TAB_Tower, 0 while the slot is empty
    };

    struct Offer {
        int64_t configid = 0, itemNum = 0;
        std::vector<List::Pair> u_Cost;
        bool isBuy = false;
    };

    struct Magic {
        int64_t lv = 1;
        double proess = 0;
        int64_t times = 0;
        bool isSelect = false, isLock = false;
    };

    struct PlotMap {
        int64_t chapter = 2, stage = 3, freeRuns = 0, videoRuns = 0;
        bool claimed = false;
    };

    struct Worn {
        int64_t id = 0, type = 0, pos = 0;
    };

    struct Card {
        int64_t star = 0, Type = 0, cls = 0;
        bool isselect = false;
    };

    struct Held {
        int64_t itemNum = 0, configid = 0;
        bool itemNewGet = false;
    };

    struct Chip {
        int64_t id = 0, exp = 0;
        std::vector<List::Pair> u_Att;
        int64_t lv = 0, pos = 0, Type = 0;
    };

    struct Task {
        int64_t process = 0, state = 0, taskId = 0;  // state: 0 not finished, 1 to be claimed, 2 claimed
    };

    template <class T>
    using Numbered = std::map<int64_t, T>;

    int64_t learnTaskId = 1;
    std::vector<Tower> towers, downtowers;
    std::string fightResult = "win";
    int64_t myGold = 0, myGem = 0, honr = 0, buyGemCount = 0, lastBuyGemTime = 0, nowDay = 0;
    double bigSkillProcess = 0;
    int64_t bestHeroBuyFreeCount = 1, bestHeroBuyFreeCountLastTime = 0;
    int64_t mylevelId = 1, myMaxlevelId = 1;
    int64_t totalCompurseTowerConunt = 0, totalKillNormalMonsterCount = 0;
    int64_t towerBaseLv = 1, heroBaseLv = 1;
    int64_t bestNormalCount = 0, normalBuyLastTime = 0;
    std::vector<int64_t> firstBuyHeros;
    int64_t lookDoubleAttackCount = 0, lookDoubleGoldCount = 0, slugShopLastUpdateTime = 0;
    Numbered<Offer> materialsShopDatas, slugShopDatas;
    int64_t canGetShopOtherRewardCount = 0;
    bool doubleAttack = false, doubleGold = false, autoCompose = false;
    int64_t doubleAttackEndTime = 0, doubleGoldEndTime = 0, autoComposeEndTime = 0;
    std::vector<Magic> magic;
    PlotMap plotMap;
    bool plotMapRedPoint = false;
    int64_t nowDayKillBossCount = 0;
    std::vector<Worn> heroTechnology;
    std::vector<std::vector<Card>> heroStar;  // by hero type and class, both from 1
    Numbered<Held> itemInfo;
    std::vector<std::vector<Worn>> heroSlug;
    std::vector<int64_t> monster;
    int64_t infinityLevel = 1800, infinityAddLevel = 0;
    std::vector<Chip> SlugSum;
    Numbered<Task> taskData;  // by the condition of the tasks
    int64_t plotMapDegree = 0;
};

struct UserDataState : Listener {
    OfflineProfile playinfo;

    struct Gain {
        int64_t configid, itemNum;  // negative: takes away
    };

    struct Technology {
        int64_t id, type, lv, num;
    };

    void initData();  // loads the profile from the device and resets what counts by the day
    bool isLoaded() const { return !playinfo.towers.empty(); }
    void save() const;  // called for gains, won stages and by the phone; other changes wait for it

    int64_t getItemCount(int64_t id) const;
    int64_t getHeroNumById(int64_t id) const { return getItemCount(id); }
    void updateItemInfo(const Gain&);
    void updateItemInfos(const std::vector<Gain>&);
    void updateGoldNum(int64_t more) { playinfo.myGold += more; }
    void updateGemNum(int64_t more) { playinfo.myGem += more; }
    void updateBuyGemCount(int64_t more) { playinfo.buyGemCount += more; }
    void updateLastBuyGemsTime();
    void updateCompurseTowerCount() { playinfo.totalCompurseTowerConunt++; }
    void updateKillBossCount();
    void updateKillMonsterCount();
    std::vector<const OfflineProfile::Held*> getItemBiFaByType(const std::vector<int64_t>& types) const;

    void updateLevel();        // call when a stage is won
    void updateLevelByLose();  // back to the stage before, unless that one has a box
    void ResetPlotMapDegree() { playinfo.plotMapDegree = 0; }
    void updatePlotMap();
    void addHandBookMonster();
    void setMonsterData(int64_t id);

    void updateTowerBaseLv();
    void updateAllHeros();
    void updateHeroBaseLv();
    void updateAllTowerType(int64_t type);
    OfflineProfile::Tower* getTowerByPos(int64_t pos);  // null where there is no such slot
    OfflineProfile::Tower* getDownTowerByPos(int64_t pos);
    int64_t getDownTowerPosById(int64_t id) const;  // these position functions return 0 if there is none
    int64_t getTowerEmptyPos() const;
    int64_t getTowerDownEmptyPos() const;  // the first lower slot that holds a card
    int64_t getTowerNum(int64_t type, int64_t lv) const;
    int64_t getDownTowerNum(int64_t type, int64_t lv) const;
    int64_t getHeroStar(int64_t type, int64_t cls) const;
    RowOf<TAB_Tower> getHeroData(int64_t star, int64_t type, int64_t cls) const;
    RowOf<TAB_Tower> getHeroDataById(int64_t item) const;
    const OfflineProfile::Card* getActiviData(int64_t type) const;  // the selected card, or null
    int64_t getTowerStar(int64_t type, int64_t cls) const;
    RowOf<TAB_Tool> getNowBaseTowerData() const;

    const std::vector<OfflineProfile::Chip>& initSlugData();
    std::vector<const OfflineProfile::Chip*> getSlugData() const;
    void newSlugData(const TAB_SlugMain&);
    void getMaterialsShopData();
    void getSlugShopData();

    std::vector<Technology> getAllTechnology() const;
    RowOf<TAB_Technology> getTechnologyById(int64_t id) const { return g_tab<TAB_Technology>(id); }
    void changeHeroTechnology(const OfflineProfile::Worn&);
    void unloadHeroTechnology(int64_t type, int64_t pos);
    std::vector<Technology> delDressInTechnology() const;

    void initTaskData();

private:
    void read();
};

extern Module<UserDataState> UserDataCache;
