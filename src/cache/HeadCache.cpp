#include "cache/HeadCache.h"

#include <algorithm>
#include <map>

#include "cache/HistoryCache.h"
#include "cache/player.h"
#include "tables/local_data.h"
#include "tables/player.h"

Module<HeadState> HeadCache;

static bool isKind(int64_t kind) { return kind >= HeadState::Head && kind <= HeadState::Title; }

static auto named(int64_t id) {
    return [id](const player::Appearance& appearance) { return appearance.configid == id; };
}

HeadState::HeadState() {
    on([this](const player::MSG_PLAYER_GET_APPEARANCE_RESP& answer) {
        for (const Kind kind : {Head, Frame, Body, Title}) owned[kind].clear();
        for (const player::Appearance& appearance : answer.data)
            if (isKind(appearance.appearancetype)) owned[appearance.appearancetype].push_back(appearance);
    });
    on([this](const player::MSG_PLAYER_UPDATE_APPEARANCE_RESP& push) {
        const player::Appearance& got = push.appearance;
        const bool pet = got.appearancetype == Title;  // in this push, Title means a pet
        if (isKind(got.appearancetype)) {
            auto& list = owned[pet ? Pet : got.appearancetype];
            const auto known = std::find_if(list.begin(), list.end(), named(got.configid));
            if (known != list.end()) return void(*known = got);
            list.push_back(got);
        }
        if (!pet) newData.push_back(got);
    });
    on([this](const player::MSG_PLAYER_APPEARANCE_UPDATE_RESP& push) {
        const player::Appearance& given = push.data;
        if (!isKind(given.appearancetype)) return;
        auto& list = owned[given.appearancetype];
        const auto known = std::find_if(list.begin(), list.end(), named(given.configid));
        if (known == list.end()) return list.push_back(given);
        known->gettime = given.gettime;
        known->overtime = given.overtime;
    });
    on([this](const player::MSG_PLAYER_APPEARANCE_DELETE_RESP& push) {
        if (!isKind(push.appearancetype)) return;
        auto& list = owned[push.appearancetype];
        list.erase(std::remove_if(list.begin(), list.end(), named(push.configid)), list.end());
    });
}

const player::Appearance* HeadState::find(Kind kind, int64_t id) const {
    const auto found = std::find_if(owned[kind].begin(), owned[kind].end(), named(id));
    return found == owned[kind].end() ? nullptr : &*found;
}

bool HeadState::isHave(Kind kind, int64_t id) const {
    return kind == Pet ? HistoryCache->haveHero(id) : (kind == Frame && id == PLAIN_FRAME) || find(kind, id);
}

int64_t HeadState::getTime(Kind kind, int64_t id) const {
    const player::Appearance* found = find(kind, id);
    return found ? found->overtime : -1;
}

int64_t HeadState::getCurUse(Kind kind) {
    constexpr int64_t FIRST_PET = 22011;
    const int64_t inUse[] = {g_player.configid, g_player.head_frame, g_player.modelid, g_player.title,
                             g_player.follow_hero_id > 0 ? g_player.follow_hero_id : FIRST_PET};
    return inUse[kind];
}

int64_t HeadState::getBodyStarNum(int64_t id) const {
    const player::Appearance* body = find(Body, id);
    return body && body->starlevel ? body->starlevel : g_tab<TAB_CharacterImage>(id)->InitialStar;
}

static RowOf<TAB_Protagonist> bodyAt(int64_t id, int64_t star) {
    static PairIndex<TAB_Protagonist> bodies(&TAB_Protagonist::Num, &TAB_Protagonist::Starlevel);
    return bodies(id, star);
}

int64_t HeadState::getBodyNextStarNum(int64_t id) const {
    const int64_t next = getBodyStarNum(id) + 1;
    return bodyAt(id, next) ? next : 999;
}

List HeadState::getUpLvTools(int64_t id, int64_t star) { return bodyAt(id, star + 1)->u_NeedItemNum; }

std::map<int64_t, int64_t> HeadState::getAttrs(int64_t id, int64_t star) {
    std::map<int64_t, int64_t> sums;
    for (const TAB_Protagonist& row : g_tabSrc<TAB_Protagonist>())
        if (row.Num == id && row.Starlevel <= star)
            for (const List::Pair& gives : row.u_Ability.pairs()) sums[gives.id] += gives.count;
    return sums;
}

HeadState::HeroBonus HeadState::getSpecialAttrs(int64_t id, int64_t star) {
    HeroBonus bonus;
    for (const TAB_Protagonist& row : g_tabSrc<TAB_Protagonist>()) {
        if (row.Num != id || row.Starlevel > star) continue;
        bonus.heroType = row.u_AbilityExx[0][0];
        if (!bonus.heroType) continue;
        bonus.attrId = row.u_AbilityExx[1][0];
        bonus.attrSum += row.u_AbilityExx[1][1];
    }
    return bonus;
}

void HeadState::findDataAndDel(Kind kind, int64_t id) {
    const auto found = std::find_if(newData.begin(), newData.end(), [&](const player::Appearance& appearance) {
        return appearance.appearancetype == kind && appearance.configid == id;
    });
    if (found != newData.end()) newData.erase(found);
}
