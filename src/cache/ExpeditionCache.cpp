#include "cache/ExpeditionCache.h"

#include <algorithm>

#include "cache/FightCache.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "frame/numbers.h"
#include "frame/reddot.h"
#include "frame/texts.h"
#include "tables/fight.h"

using namespace expedition;

Module<ExpeditionState> ExpeditionCache;

template <class Record>
static const Record* firstWith(const std::vector<Record>& records, int64_t Record::*key, int64_t wanted) {
    for (const Record& one : records)
        if (one.*key == wanted) return &one;
    return nullptr;
}

static std::vector<LentHero> lentHeroes(const std::vector<ExpeditionAssistance>& given) {
    std::vector<LentHero> heroes;
    for (const ExpeditionAssistance& one : given)
        heroes.push_back({std::make_shared<hero::Hero>(one.hero), std::make_shared<std::vector<item::Item>>(one.item)});
    return heroes;
}

static std::string storyKey(const Words& story) { return Words{"exped_", story, "_", g_player.id}.text; }

ExpeditionState::ExpeditionState() {
    on([this](const MSG_EXPEDITION_INIT_RESP& answer) {
        levelid = answer.levelid;
        level = answer.level;
    });
    on([this](const MSG_EXPEDITION_ENTER_RESP& answer) {
        stand = answer.stand;
        blocks = answer.block;
        _toasts.clear();
    });
    on([this](const MSG_EXPEDITION_STAND_RESP& answer) { stand = answer.blockid; });
    on([this](const MSG_EXPEDITION_UPDATE_STAND_RESP& push) { stand = push.blockid; });
    on([this](const MSG_EXPEDITION_BLOCK_RESP& push) { update(push.block); });
    on([this](const MSG_EXPEDITION_ASSISTANCE_LIST_RESP& answer) { assistances = lentHeroes(answer.assistance); });
    on([this](const MSG_EXPEDITION_ASSISTANCE_RESP& answer) { assistance = lentHeroes(answer.assistance); });
    on([this](const MSG_EXPEDITION_HERO_LIST_RESP& answer) { hero = answer.hero; });
    on([this](const MSG_EXPEDITION_BUFFER_LIST_RESP& answer) { buff = answer.bufferid; });
    on([this](const MSG_EXPEDITION_RESET_LEVEL_RESP&) { endRun(); });
}

void ExpeditionState::update(const std::vector<ExpeditionBlock>& pushed) {
    for (ExpeditionBlock& block : blocks) {
        const ExpeditionBlock* const changed = firstWith(pushed, &ExpeditionBlock::blockid, block.blockid);
        if (!changed) continue;
        block = *changed;
        if (block.opened != 1 || block.canpick == 1) continue;
        if (const auto toast = _toasts.extract(block.blockid)) g_showTipsById(toast.mapped());
    }
}

void ExpeditionState::endRun() {
    levelid = 0;
    FightCache->removeBattleData(FIGHT_TYPE_14001);
    for (const char* story : {"level", "monster", "signet_10", "signet_11", "mcirc_1", "mcirc_2"})
        GameUserDefault::setString(storyKey(story), "");
}

bool ExpeditionState::tellsFirst(const Words& story) {
    if (GameUserDefault::getString(storyKey(story)) == "true") return false;
    GameUserDefault::setString(storyKey(story), "true");
    return true;
}

int64_t ExpeditionState::progressOf(int64_t id) const {
    return orEmpty(firstWith(level, &ExpeditionLevelInfo::levelid, id)).progress;
}

const ExpeditionBlock* ExpeditionState::record(int64_t blockid) const {
    return firstWith(blocks, &ExpeditionBlock::blockid, blockid);
}

bool ExpeditionState::isOpened(int64_t blockid) const { return orEmpty(record(blockid)).opened == 1; }

int64_t ExpeditionState::hpper(int64_t heroid) const {
    const ExpeditionHeroHp* const entry = firstWith(hero, &ExpeditionHeroHp::heroid, heroid);
    return entry ? entry->hpper : FULL_HEALTH;
}

const LentHero* ExpeditionState::lent(int64_t heroid) const {
    for (const LentHero& one : assistances)
        if (one.hero->id == heroid) return &one;
    return nullptr;
}

bool ExpeditionState::reddotChallenge() const {
    if (RedDot{.screen = "UIHookFunction", .widget = "Button_Expedition"}.seenThisLogin()) return false;
    return std::any_of(level.begin(), level.end(), [](const ExpeditionLevelInfo& one) {
        const auto row = g_tab<TAB_ExpeditionLevel>(one.levelid);
        return row->ClearLevel > 0 && g_player.levelid >= row->ClearLevel && one.progress != 100;
    });
}
