// Checks for all requests to the practice game. The tests find them by themselves, so none is listed here.
#include <utility>

#include "practice_player.h"
#include "practice_requests.h"
#include "sources.h"
#include "tables/common.h"

namespace {
using namespace practice;

TEST_F(Practice, EveryRequestThatTheClientNamesHasCodeOrAnEntry) {
    for (int id : messageIds()) {
        if (id >= 10000 || isServed(id)) continue;
        const std::string_view full = MessageType::find(id)->name, name = full.substr(full.find('.') + 1);
        for (const SourceFile& file : sourcesIn("src"))
            if (const size_t at = file.text.find(name); at != file.text.npos)
                ADD_FAILURE() << file.place(at) << ": " << name << " has neither code nor an entry";
    }
}

// What the role owns, by item; heroes count as item 0.
std::map<int64_t, int64_t> holdings(const Role& role) {
    std::map<int64_t, int64_t> all = {{0, int64_t(role.heroes.size())}};
    for (int64_t currency = 8001; currency <= 8050; currency++) all[currency] = 0;
    for (auto& [id, count] : all) count = id ? role.held(id) : count;
    for (const item::Item& item : role.items)
        if (item.configid < 8001 || item.configid > 8050) all[item.configid] += item.count;
    return all;
}

bool gainsUnpaid(const std::map<int64_t, int64_t>& before, std::map<int64_t, int64_t> after) {
    for (const auto& [id, count] : before)
        if ((after[id] -= count) < 0) return false;
    return std::any_of(after.begin(), after.end(), [](auto& change) { return change.second > 0; });
}

// Requests in which one field has a hostile number and the others make sense, and requests with very long lists.
std::set<std::string> hostileBodies(const MessageType& type, const std::vector<int64_t>& meaningful) {
    std::set<std::string> bodies;
    int fields = 0;
    filledRequest(type, [&] { return fields++; });
    for (const int64_t usual : meaningful) {
        for (int field = 0; field < fields; field++)
            for (const int64_t odd : {int64_t(0), int64_t(-1), int64_t(1) << 31, INT64_MAX})
                bodies.insert(filledRequest(type, [&, at = 0]() mutable { return at++ == field ? odd : usual; }));
        for (const size_t entries : {MOST_ENTRIES, MOST_ENTRIES + 1}) {
            const std::string body = filledRequest(
                type, [&] { return usual; }, entries);
            if (body.size() > MOST_ENTRIES) bodies.insert(body);
        }
    }
    return bodies;
}

TEST_F(Practice, HostileNumbersBringNothingAndBreakNothing) {
    constexpr int ENDLESS = 30;  // a gift may be free, but not again and again
    const SaveFile file;
    Gamer gamer(Gamer::Newcomer, file.path);
    Role& role = gamer.role();
    role.player.lv = 150;
    role.player.levelid = 400;
    const int64_t gift =
        role.give({{3001, 1000}, {6011512, 1000}, {GOLD, 1'000'000'000}, {DIAMONDS, 10'000'000}})[0].id;
    auto before = holdings(role);
    for (const MessageType* type : requestsInTheScene()) {
        // Requests for testers may give things again and again. So may canned answers, which don't know what they have
        // given.
        const bool mayRepeat = !Handler::find(type->id) || type == &typeOf<item::MSG_ITEM_DEBUG_REQ>();
        const int answer = MessageType::find(type->id + 10000) ? type->id + 10000 : 0;
        const int64_t hero = role.heroes.empty() ? 1 : role.heroes.back().id;
        for (const std::string& body : hostileBodies(*type, {1, hero, gift, 6011512})) {
            int gifts = 0;
            for (; gifts < ENDLESS; gifts++) {
                gamer.heard.clear();
                gamer.line->send(uint32_t(type->id), body);
                gamer.step();
                const auto isAnswer = [&](auto& message) { return message.first == answer; };
                ASSERT_TRUE(!answer || std::any_of(gamer.heard.begin(), gamer.heard.end(), isAnswer)) << type->name;
                if (gamer.heard.size() == (answer ? 1 : 0)) break;  // no push, no change
                const auto after = holdings(role);
                for (const auto& [id, count] : after) {
                    ASSERT_TRUE(count >= 0 && count <= MOST_HELD) << type->name << " leaves " << count << " of " << id;
                    ASSERT_TRUE(!id || !count || g_tab<TAB_Item>(id)) << type->name << " gives " << id;
                }
                if (!gainsUnpaid(std::exchange(before, after), after) || mayRepeat) break;
            }
            ASSERT_LT(gifts, ENDLESS) << type->name << " gives without end, and takes nothing";
        }
    }
    World restarted({.file = file.path});
    const Role* const stored = restarted.role("lantern", 1);
    ASSERT_TRUE(stored);
    EXPECT_TRUE(packing::pack<RoleRecord>(*stored) == packing::pack<RoleRecord>(role));
    EXPECT_TRUE(packing::pack(stored->heroes) == packing::pack(role.heroes)) << "a hero was written without `changed`";
    EXPECT_TRUE(packing::pack(stored->items) == packing::pack(role.items)) << "an item was written without `changed`";
}
}  // namespace
