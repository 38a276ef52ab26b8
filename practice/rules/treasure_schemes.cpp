// Treasure schemes: named sets of treasures that a role unlocks one by one. Several schemes can use the same treasure.
#include "frame/texts.h"
#include "practice/rules.h"
#include "proto/treasure.h"
#include "tables/treasure.h"

namespace practice {

static constexpr size_t SLOTS = 4;
static constexpr int64_t LONGEST_NAME = 6;
static const Kept<std::vector<treasure::Scheme>> schemes("treasure schemes");

static treasure::Scheme& ownScheme(Session& session, int64_t number) {
    return schemes(session)[size_t(counted(number, int64_t(schemes(session).size())) - 1)];
}

static void addScheme(Session& session) {
    const auto row = g_tab<TAB_TreasureSuit>(int64_t(schemes(session).size()) + 1);
    require(row);
    schemes(session).push_back(
        {.configid = row->id, .name = std::string(row->s_Name), .itemid = std::vector<int64_t>(SLOTS)});
}

// The veteran has two schemes. The first one has the treasures that one of its heroes wears.
static const On veteran(Veteran, [](Session& session) {
    addScheme(session);
    addScheme(session);
    for (const hero::Hero& hero : session.role->heroes)
        if (hero.treasure_hole.size() == SLOTS && hero.treasure_hole[0])
            ownScheme(session, 1).itemid = hero.treasure_hole;
});

static const Handler list([](Session& session, const treasure::MSG_TREASURE_SCHEME_LIST_REQ&,
                             treasure::MSG_TREASURE_SCHEME_LIST_RESP& answer) {
    answer.scheme = schemes(session);
    for (treasure::Scheme& scheme : answer.scheme)
        for (int64_t& id : scheme.itemid)
            if (id && !session.role->item(id)) id = 0;
});
static const Handler unlock([](Session& session, const treasure::MSG_TREASURE_SCHEME_OPEN_REQ& request,
                               treasure::MSG_TREASURE_SCHEME_OPEN_RESP&) {
    addScheme(session);
    require(schemes(session).back().configid == request.configid);
    session.pay(g_tab<TAB_TreasureSuit>(request.configid)->u_Reward.pairs());
});
static const Handler renameScheme([](Session& session, const treasure::MSG_TREASURE_SCHEME_NAME_REQ& request,
                                     treasure::MSG_TREASURE_SCHEME_NAME_RESP&) {
    counted(g_strRellen(request.name), LONGEST_NAME);
    ownScheme(session, request.configid).name = request.name;
});
static const Handler save([](Session& session, const treasure::MSG_TREASURE_SCHEME_SAVE_REQ& request,
                             treasure::MSG_TREASURE_SCHEME_SAVE_RESP&) {
    require(request.treasureid.size() == SLOTS);
    for (size_t i = 0; i < SLOTS; i++)
        if (const int64_t id = request.treasureid[i])
            require(g_tab<TAB_Treasure>(session.role->ownItem(id).configid)->Position == int64_t(i) + 1);
    ownScheme(session, request.configid).itemid = request.treasureid;
});
}  // namespace practice
