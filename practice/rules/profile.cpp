// The player's card, appearance, name and city, as others see them. Also gift codes.
#include "practice/rules/profile.h"

#include "frame/texts.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/rankings.h"
#include "practice/rules/supreme.h"
#include "practice/rules/towers.h"
#include "proto/activity.h"
#include "tables/device.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/source.h"

namespace practice {
namespace {
using namespace player;
constexpr int64_t ERR_UNKNOWN_CODE = 2705, ERR_CODE_USED = 2706, ERR_OWNED = 2708;
constexpr int64_t PLAIN_FRAME = 2001;

const Kept<std::vector<Appearance>> wardrobe("appearances");
const Kept<std::set<std::string>> usedCodes("gift codes");

Appearance* ownedOne(Session& session, int64_t kind, int64_t id) {
    for (Appearance& one : wardrobe(session))
        if (one.appearancetype == kind && one.configid == id) return &one;
    return nullptr;
}

int64_t& worn(Player& player, int64_t kind) {
    return kind == OfHead     ? player.configid
           : kind == OfFrame  ? player.head_frame
           : kind == OfFigure ? player.modelid
                              : player.title;
}

const OnHeroValues honoured([](Role& role, const hero::Hero&, HeroValues& values) {
    values.add(g_tab<TAB_RoleTitle>(role.player.title)->u_AddAttribute);
    values.add(g_tab<TAB_RoleModel>(role.player.modelid)->u_AddAttribute);
});

// Gives the appearances that the role has earned: heads for heroes, figures for heroes with six stars, and the first
// titles for stages, floors and stars.
void earn(Session& session) {
    constexpr int64_t FIRST_HEADS = 5, TOWER = 2;
    std::map<int64_t, int64_t> stars;
    for (const hero::Hero& hero : session.role->heroes)
        stars[hero.configid] = std::max(stars[hero.configid], hero.star);
    const auto grant = [&](AppearanceKind kind, int64_t id, bool earned) {
        if (earned && !ownedOne(session, kind, id)) giveAppearance(session, kind, id);
    };
    const Player& player = session.role->player;
    grant(OfFrame, PLAIN_FRAME, true);
    for (const TAB_RoleHead& row : g_tabSrc<TAB_RoleHead>())
        grant(OfHead, row.id, row.Sort <= FIRST_HEADS || stars.count(row.id / 10));
    for (const TAB_RoleModel& row : g_tabSrc<TAB_RoleModel>())
        grant(OfFigure, row.id, int64_t(row.u_Rule[0]) == 1 || stars[row.u_Rule[1]] >= 6);
    for (const TAB_RoleTitle& row : g_tabSrc<TAB_RoleTitle>()) {
        const int64_t reached = row.Sourse == source::Campaign          ? player.levelid
                                : row.Sourse == TOWER                   ? player.tower_process
                                : row.Sourse == source::PurgatoryTitles ? purgatoryStars(session)
                                                                        : -1;
        grant(OfTitle, row.id, reached >= int64_t(row.u_Rule[1]));
    }
}

const On earnWhenChanged(Changed, earn);
const On veteran(Veteran, [](Session& session) {
    giveAppearance(session, OfFrame, 2004);
    giveAppearance(session, OfTitle, 5, WEEK);
    session.give({{g_tab<TAB_RoleHeadFrame>(2005)->u_Rule[1], 1}});
});
const On expire(Tick, [](Session& session) {
    std::vector<Appearance>& all = wardrobe(session);
    for (auto one = all.begin(); one != all.end();) {
        if (!one->overtime || one->overtime > session.now()) {
            ++one;
            continue;
        }
        int64_t& shown = worn(session.role->player, one->appearancetype);
        if (shown == one->configid) shown = one->appearancetype == OfFrame ? PLAIN_FRAME : 0;
        session.role->rateHeroes();
        session.push(
            MSG_PLAYER_APPEARANCE_DELETE_RESP{.appearancetype = one->appearancetype, .configid = one->configid});
        one = all.erase(one);
    }
});

// Pays with an item. If the role has the appearance for some days, it gets further ones.
void buyAppearance(Session& session, AppearanceKind kind, int64_t id, int64_t item, int64_t days) {
    const Appearance* const known = ownedOne(session, kind, id);
    require(!known || known->overtime, ERR_OWNED);
    session.pay({{item, 1}});
    giveAppearance(session, kind, id, days * DAY + (known ? known->overtime - session.now() : 0));
}

const Handler owned([](Session& session, const MSG_PLAYER_GET_APPEARANCE_REQ&, MSG_PLAYER_GET_APPEARANCE_RESP& answer) {
    earn(session);
    answer.data = wardrobe(session);
});
const Handler wear([](Session& session, const MSG_PLAYER_CHANGE_APPEARANCE_REQ& request,
                      MSG_PLAYER_CHANGE_APPEARANCE_RESP&) {
    require(ownedOne(session, request.appearancetype, request.appearanceid));
    worn(session.role->player, request.appearancetype) = request.appearanceid;
    session.role->rateHeroes();
});
const Handler unlock([](Session& session, const MSG_PLAYER_UNLOCK_FRAME_REQ& request, MSG_PLAYER_UNLOCK_FRAME_RESP&) {
    const auto frame = g_tab<TAB_RoleHeadFrame>(request.frameid);
    require(frame);
    buyAppearance(session, OfFrame, frame->id, frame->u_Rule[1], frame->Effective);
});
const Handler unlockTitle([](Session& session, const MSG_PLAYER_UNLOCK_TITLE_REQ& request,
                             MSG_PLAYER_UNLOCK_TITLE_RESP&) {
    constexpr int64_t BY_ITEM = 2;
    const auto title = g_tab<TAB_RoleTitle>(request.titleid);
    require(int64_t(title->u_Rule[0]) == BY_ITEM);
    buyAppearance(session, OfTitle, title->id, title->u_Rule[1], title->Effective);
});

const Handler newName([](Session& session, const MSG_PLAYER_CHANGENAME_REQ& request,
                         MSG_PLAYER_CHANGENAME_RESP& answer) {
    const int64_t letters = g_strRellen(request.name);
    require(letters >= globalValue(SHORTEST_PLAYER_NAME) && letters <= globalValue(LONGEST_PLAYER_NAME));
    if (session.role->renames) session.pay({{DIAMONDS, 200}});
    require(session.world.rename(*session.role, request.name), ERR_ROLE_NAME_TAKEN);
    answer.changenamenum = ++session.role->renames;
});
const Handler moveHouse([](Session& session, const MSG_PLAYER_SETCITY_REQ& request, MSG_PLAYER_SETCITY_RESP& answer) {
    require(getAreaData(request.province, request.city));
    answer.province = session.role->player.province = request.province;
    answer.city = session.role->player.city = request.city;
});
const Handler redeem([](Session& session, const activity::MSG_ACTIVITY_GETCDK_REQ& request,
                        activity::MSG_ACTIVITY_GETCDK_RESP& answer) {
    static const std::map<std::string, Amounts> codes{
        {"LANTERN", {{DIAMONDS, 100}, {SUMMON_SCROLL, 1}}},
        {"BACKSTAGE", {{3201, 3}, {3202, 1}, {1401112, 1}, {101231, 1}}}};  // gifts to choose from, a rune, a treasure
    std::string code = request.cdk;
    for (char& letter : code) letter = char(toupper(uint8_t(letter)));
    require(codes.count(code), ERR_UNKNOWN_CODE);
    require(usedCodes(session).insert(code).second, ERR_CODE_USED);
    answer.award = session.give(codes.at(code));
});

const Handler lookUp([](Session& session, const MSG_PLAYER_LOOK_REQ& request, MSG_PLAYER_LOOK_RESP& answer) {
    const Person who = person(session, request.playerid);
    require(who, ERR_NO_PLAYER);
    answer = card<MSG_PLAYER_LOOK_RESP>(session, who);
    answer.linetype = std::max<int64_t>(request.linetype, 1);
    answer.instance = instanceOf(session, who.serverid);
    answer.server_title = serverName(who.serverid);
    answer.toprank = bestTier(session, who);
    Team team = teamOf(session, who.id, answer.linetype);
    const Outfit outfit = outfitOf(session, who, team);
    answer.item = outfit.items;
    answer.totem = outfit.cards;
    for (const hero::Hero& hero : team.heroes)
        (hero.id == team.line.relieferid ? answer.reliefer : answer.hero.emplace_back()) = hero;
});
}  // namespace

void takeAppearance(Session& session, AppearanceKind kind, int64_t id) {
    if (Appearance* known = ownedOne(session, kind, id)) known->overtime = session.now();
}

void giveAppearance(Session& session, AppearanceKind kind, int64_t id, int64_t seconds) {
    Appearance* const known = ownedOne(session, kind, id);
    Appearance& one = known ? *known : wardrobe(session).emplace_back();
    one = {.appearancetype = kind,
           .configid = id,
           .gettime = session.now(),
           .overtime = seconds ? session.now() + seconds : 0};
    if (session.inScene) session.push(MSG_PLAYER_APPEARANCE_UPDATE_RESP{.data = one});
}
}  // namespace practice
