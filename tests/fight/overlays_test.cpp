#include "battle/battle_standing.h"
#include "client.h"
#include "kit/battle_overlays.h"
#include "kit/icon.h"

static constexpr int64_t STRONGER = 100102, GUARDED = 100112, BURNT = 100162, BURNT_TOO = 100163;

// Two against one: in the first round 1 hurts 11 twice, then 11 burns 1.
static std::shared_ptr<BattleTable> battleOf() {
    auto battle = std::make_shared<BattleTable>();
    battle->atk = {.name = "甲",
                   .warrior = {{.id = 1, .wtype = 1, .configid = 11512, .position = 1},
                               {.id = 2, .wtype = 5, .configid = 11407},
                               {.id = 3, .wtype = 1, .configid = 11407}}};
    battle->def = {.warrior = {{.id = 11, .wtype = 1, .configid = 11202, .position = 10}}};
    const auto action = [](int64_t volley, int64_t id, int64_t off, std::vector<battle::Buffer> buffs) {
        return battle::Action{.atype = 1, .fireindex = volley, .target = {{.id = id, .off_hp = off, .buffer = buffs}}};
    };
    battle->round = {{.round = 1,
                      .warrior = {{.id = 1, .curr_hp = 100, .buffer = {{.configid = STRONGER, .layers = 2}}},
                                  {.id = 11, .curr_hp = 100}},
                      .action = {action(1, 11, -40, {{.configid = BURNT, .layers = 2}}), action(1, 11, -70, {}),
                                 action(2, 1, -10,
                                        {{.configid = BURNT, .layers = 2},
                                         {.configid = BURNT_TOO, .layers = 3},
                                         {.configid = GUARDED, .layers = 1}}),
                                 action(2, 11, 30, {{.configid = GUARDED, .layers = 1}})}},
                     {.round = 2,
                      .warrior = {{.id = 1, .curr_hp = 90}, {.id = 11, .curr_hp = 30, .max_hp = 100}},
                      .action = {action(1, 11, 500, {})}}};
    return battle;
}

TEST(BattleStanding, CountsEveryActionOnce) {
    BattleStanding from(battleOf());
    EXPECT_EQ(from.of(1).health, 100);
    from.follow({1, 1, 1});
    from.follow({1, 1, 1});
    EXPECT_EQ(from.of(11).health, 60);
    EXPECT_EQ(from.of(11).buffs.size(), 1u);
    from.follow({1, 1, 2});
    EXPECT_EQ(from.of(11).health, 0);
    from.follow({9, 9, 9});  // there is no such position
    EXPECT_EQ(from.of(77).health, 0);

    BattleStanding later(battleOf(), {1, 2, 1});
    EXPECT_EQ(later.of(1).health, 90);
    EXPECT_EQ(later.of(11).health, 0);
    later.follow({1, 2, 1});
    EXPECT_EQ(later.of(1).health, 90);
    later.follow({1, 2, 2});
    EXPECT_EQ(later.of(11).health, 30);
    EXPECT_EQ(later.of(1).buffs.size(), 3u);
    later.follow({2, 1, 1});
    EXPECT_TRUE(later.of(1).buffs.empty()) << "they ended with the round";
    EXPECT_EQ(later.of(11).health, 100) << "nobody is healed beyond that";
}

TEST(UIBuff, FollowsTheBattleWithItsDetails) {
    Client client;
    client.open("UIBuff", {{"battleData", battleOf()}, {"leftName", "甲"}});
    EXPECT_EQ(client.text("Text_def_camp"), "甲");
    EXPECT_EQ(client.text("Text_atk_camp"), "铆钉");  // a side without a name has that of its first fighter
    EXPECT_EQ(client.widget("ListView_my").cells(), 2);
    EXPECT_EQ(client.text("ListView_my[0]/ListView_buff[0]/Text_buff_num"), "2");
    auto& inspector = *g_manager->find<BuffInspector>("UIBuff");
    inspector.updateAction(1, 1, 1);
    inspector.updateAction(1, 1, 2);
    client.advance(.1);
    EXPECT_TRUE(hasMark(client.widget("ListView_other[0]"), Mark::Dead));
    inspector.updateAction(1, 2, 1);
    inspector.updateAction(1, 2, 2);
    client.advance(.1);
    EXPECT_FALSE(hasMark(client.widget("ListView_other[0]"), Mark::Dead));
    EXPECT_EQ(client.widget("ListView_my[0]/ListView_buff").cells(), 2);

    client.tap("ListView_my[0]/ListView_buff");
    EXPECT_EQ(client.text("ListView_atk[0]/Text_buff_name"), "灼烧×5");
    client.tap("UIBuffShow/Button_now");
    EXPECT_EQ(client.text("ListView_atk[0]/Text_buff_name"), "防御提升×1");
    client.tap("UIBuffShow/Button_now_0");
    EXPECT_EQ(client.widget("ListView_atk").cells(), 1);

    inspector.changeBattle(battleOf(), "乙", "丙");
    client.advance(.1);
    EXPECT_EQ(client.text("UIBuff/Text_atk_camp"), "丙");
    EXPECT_EQ(client.text("UIBuff/ListView_my[0]/ListView_buff[0]/Text_buff_num"), "2");
}

namespace {
class FightData : public testing::TestWithParam<const char*> {};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Editions, FightData, testing::Values("", "marlo"));

TEST_P(FightData, TellsWhoDidMost) {
    Client client(GetParam());
    auto notes = std::make_shared<std::vector<battle::NoteItem>>(
        std::vector<battle::NoteItem>{{.configid = 11202, .hurt = 50, .cure = 0, .position = 1, .wtype = 1, .atk = 1},
                                      {.configid = 11407, .hurt = 50, .cure = 30, .position = 2, .wtype = 1, .atk = 1},
                                      {.configid = 11512, .hurt = 0, .cure = 0, .position = 11, .wtype = 1}});
    client.open("UIFightData", {{"notes", notes}, {"leftName", "甲"}, {"rightName", "乙"}, {"result", 1}});
    EXPECT_FALSE(client.shows("Button_video"));
    client.advance(1);
    // Both attackers have done the same damage, so the last one in the list is the best. The second edition also counts
    // healing, so there it is the first one.
    const bool marlo = *GetParam();
    EXPECT_EQ(client.shows("ListView_atk[0]/Image_mvp"), marlo);
    EXPECT_EQ(client.shows("ListView_atk[1]/Image_mvp"), !marlo);
    EXPECT_FALSE(client.shows("ListView_def[0]/Image_mvp"));
    EXPECT_EQ(client.widget("ListView_atk[0]/LoadingBar_treat").percent(), 100);
    client.tap("Button_now").advance(1);
    EXPECT_EQ(client.text("ListView_atk[0]/Text_treat_num"), "30");
    EXPECT_TRUE(client.shows("ListView_atk[0]/Image_mvp"));
    EXPECT_EQ(client.widget("ListView_atk[1]/LoadingBar_treat").percent(), 0);

    EXPECT_EQ(client.shows("Image_result_my"), marlo);
    g_closeDlgWithName("UIFightData");
    client.open("UIFightData", {{"notes", notes}});
    EXPECT_FALSE(client.shows("Image_result_my")) << "nobody has lost where the result is not known";
}

// --- what lies over what ---
static bool liesOver(UIBase& upper, UIBase& lower) {
    for (const auto& layer : g_manager->root.children) {
        const auto placeOf = [&](UIBase& screen) {
            return std::find_if(layer->children.begin(), layer->children.end(),
                                [&](auto& one) { return one.get() == &screen.root(); });
        };
        const auto above = placeOf(upper), below = placeOf(lower), none = layer->children.end();
        if (above != none || below != none) return below != none && (above == none || above > below);
    }
    return false;
}

TEST(Overlays, LieUnderWhatThePlayerOpens) {
    Client client;
    client.logInVeteran();
    for (const auto& [page, overlay] : {std::pair("UIFight", "UICombat"), {"UIArenaHigh", "UIArenaHighSorvShow"}}) {
        SCOPED_TRACE(page);
        g_openDlgWithName(page, DlgManager::_ui, sampleOf(page).offered());
        client.advance(.1);
        UIBase& chat = g_openDlgWithName("UIChat");
        UIBase* const found = g_manager->find(overlay) ? g_manager->find(overlay) : g_manager->findMoreAny(overlay);
        ASSERT_TRUE(found);
        EXPECT_TRUE(liesOver(chat, *found));
        EXPECT_TRUE(liesOver(*found, *g_manager->find(page)));
        g_manager->cleanAll();
    }
}
