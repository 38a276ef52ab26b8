#include "cache/ChapterCache.h"

#include "cache/FightCache.h"
#include "cache/GuideCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "proto/chapter.h"
#include "tables/drop.h"
#include "tables/fight.h"
#include "tables/player.h"

Module<ChapterState> ChapterCache;

ChapterState::ChapterState() {
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
        if (!answer.player.id) return;
        takeProgress(answer.player);
        box.clear();
        setBox(answer.player.extend.box);
    });
    on([this](const player::MSG_PLAYER_UPDATE_RESP& push) {
        if (push.player.id) takeProgress(push.player);
    });
    onAny([this](const chapter::MSG_CHAPTER_HANGUP_AWARD_RESP& answer) {
        setBox(answer.box);
        calChangeBoxData();
    });
    on([this](const chapter::MSG_CHAPTER_CHALLENGE_RESP& answer) { req_level = answer.req_level; });
    on([](const chapter::MSG_CHAPTER_FAST_RESP& answer) {
        if (!g_manager->find("UIFastFighting")) g_award(answer.award);  // else it shows them
    });
}

void ChapterState::takeProgress(const player::Player& record) {
    MaxLevel = record.levelid;
    chapteraward = record.chapteraward;
    nowChapter = record.hangup_chapter;
    nowLevel = getNowLevel();
    GuideCache->findGuideFunc(record.lv, record.levelid);
    boxaward_time = record.boxaward_time;
}

std::vector<const TAB_Level*> ChapterState::getLevelDataByChapterId(int64_t chapterId) {
    std::vector<const TAB_Level*> stages;
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>())
        if (stage.id > 0 && stage.ChapterId == chapterId) stages.push_back(&stage);
    return stages;
}

int64_t ChapterState::getNowLevel() const {
    const auto stages = getLevelDataByChapterId(nowChapter);
    for (const TAB_Level* stage : stages)
        if (!getLevelState(stage->id)) return stage->id;
    return stages.empty() ? 0 : stages.back()->id;
}

int64_t ChapterState::getChapterStatus(int64_t chapterId) const {
    const std::string digits = chapteraward.value_or("") + "2";
    if (chapterId < 1 || size_t(chapterId) > digits.size()) return -1;
    const char digit = digits[size_t(chapterId - 1)];
    return digit >= '0' && digit <= '2' ? (digit - '0' + 1) % 3 : -1;
}

static box::Box* findEntry(std::vector<box::Box>& entries, const box::Box& like) {
    for (box::Box& entry : entries)
        if (entry.id == like.id && entry.itemid == like.itemid) return &entry;
    return nullptr;
}

void ChapterState::setBox(const std::vector<box::Box>& entries) {
    lastbox = box;
    for (const box::Box& entry : entries) {
        if (box::Box* known = findEntry(box, entry))
            known->itemcount = entry.itemcount;
        else
            box.push_back(entry);
    }
}

const std::vector<ChapterState::Gain>& ChapterState::calChangeBoxData() {
    newGetHandlerData.clear();
    for (const box::Box& entry : box) {
        const int64_t gain = entry.itemcount - orEmpty(findEntry(lastbox, entry)).itemcount;
        const auto item = g_tab<TAB_Item>(entry.itemid);
        if (gain > 0)
            newGetHandlerData.push_back(
                {entry.id, entry.itemid, gain, item->Quality, item->Icon, std::string(item->s_Name)});
    }
    return newGetHandlerData;
}

int64_t seenStage() {
    const RunningBattlePtr battle = FightCache->find(FIGHT_TYPE_1001);
    const bool known = battle && battle->won() && (ChapterCache->req_level || g_player.levelid == 1);
    return known ? std::min<int64_t>(g_player.levelid, ChapterCache->req_level) : g_player.levelid;
}

RowOf<TAB_Chapter> idleChapter() {
    const auto next = g_tab<TAB_Level>(seenStage() + 1);
    return g_tab<TAB_Chapter>((next ? next : g_tab<TAB_Level>(seenStage()))->ChapterId);
}

List idleDropsOf(int64_t stage) {
    List drops;
    for (const TAB_Level& row : g_tabSrc<TAB_Level>())
        if (row.id <= stage && row.u_ShowDrop.size()) drops = row.u_ShowDrop;
    return drops;
}

ExtraReward extraRewardOf(int64_t stage) {
    const auto drops = dropRows(g_tab<TAB_Level>(stage)->ExtraDropid);
    if (drops.empty()) return {stage};
    return {stage, drops.back()->DropItemID, drops.back()->MinDropNum};
}

ExtraReward nextExtraReward() {
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>())
        if (stage.ExtraDropid && stage.id > g_player.exta_award_levelid) return extraRewardOf(stage.id);
    return {};
}

int64_t incomeOf(int64_t stage, int64_t currency) {
    int64_t income = 0;
    for (const TAB_Drop* drop : dropRows(g_tab<TAB_Level>(stage)->HangUpReward))
        if (drop->DropItemID == currency) income = drop->MinDropNum;
    return income;
}

int64_t idleCap() { return 3600 * g_getVipCount(IDLE_HOURS, g_player.vipLv); }
int64_t idleSeconds(int64_t cap) { return within(g_server_time - g_player.boxaward_time, 0, cap); }

int64_t adventurePointLimit() { return g_tab<TAB_RoleExp>(g_player.lv)->RiskValueLimit; }

bool overflowsAdventurePoints(int64_t more) {
    return ItemCache->getItemCount(ADVENTURE_POINTS) + more > adventurePointLimit();
}
