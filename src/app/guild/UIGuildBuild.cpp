#include "app/guild/guild_widgets.h"
#include "frame/game_user_default.h"
#include "kit/cost.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"

using namespace faction;

// The player's daily donation to the guild, and the boxes that the donations of all members unlock.
class UIGuildBuild : public UIBase {
    static std::string choiceKey() { return Words{g_player.id, "buildType"}.text; }
    static Cost priceOf(const TAB_GuildBuild& option) { return {{option.u_NeedItem[0], option.u_NeedItem[1]}}; }

    void onInit() override {
        nodes["Button_help"].onTap([] { g_openRule(3 /*公会建设*/); });
        drawOn<MSG_FACTION_LIST_RESP, MSG_FACTION_UPATE_BASE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        drawUI();
    }

    void drawUI() override {
        const auto next = g_tab<TAB_Guild>(myGuild().lv + 1);
        nodes["Text_lev_num"].setText({myGuild().lv, g_getStrById(53 /*级*/)});
        nodes["Text_lev_num_0"]
            .setVisible(bool(next))
            .setText(g_getStrById(910 /*下一级人数上限：%s*/, {next->MemberLimit}));
        std::vector<Goal> boxes = GuildCache->donationBoxes();
        for (Goal& box : boxes) box.rewards = dropRewards(g_tab<TAB_GuildContribute>(box.key)->Dropid);
        drawBoxes(*this, boxes, [this](const Goal& box) { openBox(box.key); });
        for (const TAB_GuildBuild& option : g_tabSrc<TAB_GuildBuild>())
            if (Node* panel = nodes.find(Words{"Panel_build_", option.id}.text)) drawOption(*panel, option);
    }

    void drawOption(Node& panel, const TAB_GuildBuild& option) {
        const bool left = GuildCache->haveBuildCount();
        const bool made = !left && GameUserDefault::getInteger(choiceKey()) == option.id;
        panel["Text_build_name"].setText(option.s_Describe);
        panel["Text_get_num_1"].setText(int64_t(option.u_Reward[0][1]));
        panel["Text_get_num_2"].setText(int64_t(option.u_Reward[1][1]));
        drawCost(panel["Panel_cost"], priceOf(option), 1, CostLook::Price);
        panel["Image_reward_over"].setVisible(made);
        panel["Text_sure"].setText(g_getStrById(left ? 409 /*建设*/ : 410 /*已建设*/));
        panel["Button_sure"].setVisible(!made).setGrey(!left).onTap([this, &option] { donate(option); });
    }

    void donate(const TAB_GuildBuild& option) {
        if (!GuildCache->haveBuildCount() || !holdsOr(Short::Offer, priceOf(option))) return;
        g_submit(MSG_FACTION_BUILD_REQ{.build = option.id},
                 [id = option.id, screen = ScreenRef(this)](const MSG_FACTION_BUILD_RESP& answer) {
                     GameUserDefault::setInteger(choiceKey(), id);
                     screen->drawUI();
                     g_award(answer.award);
                 },
                 {.alone = true, .costs = true});
    }

    void openBox(int64_t box) {
        submit(MSG_FACTION_DONATEBOX_REQ{.boxindex = box},
               [](const MSG_FACTION_DONATEBOX_RESP& answer) { g_award(answer.award); });
    }
};
SCREEN(UIGuildBuild)
KIND(UIGuildBuild, OfGuild)
