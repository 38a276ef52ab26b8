#include "app/guild/guild_widgets.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/tabs.h"
#include "kit/tall_scene.h"
#include "tables/common.h"
#include "tables/global_value.h"

using namespace faction;

// For a player without a guild: the server's guilds, founding one, and the search by name. When he has joined a guild,
// GuildCache opens its hall.
class UIGuildCreate : public UIBase {
    enum Page : int64_t { Listing = 1, Founding, Search, Hits };
    static constexpr int64_t MOST_DEMAND = 50, POWER_STEP = 1000;

    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};
    int64_t selectPage = Listing;
    bool isrech = false;  // only guilds with room
    bool listed = false;  // the server has told its guilds
    int64_t isTest = 0, demands = 0, power = 0, headIcon = 0;
    std::vector<Faction> findData;

    void onInit() override {
        nodes["CheckBox_find"].onChecked([this](bool checked) { change(isrech, checked); });
        nodes["Button_accede"].onTap([this] { submit(MSG_FACTION_AUTO_ENTER_REQ{}); });
        nodes["Button_find_to"].onTap([this] { search(); });
        nodes["TextField_find_need_word"].onEnter([this] { search(); });
        for (const char* button : {"Button_guildfind", "Button_back_find"})
            nodes[button].onTap([this] { tabs.select(Search); });
        wireForm();
        on([this](const MSG_FACTION_LIST_RESP&) { listed = true; });
        drawOn<MSG_FACTION_LIST_RESP>();
        tabs.select(Listing);
    }

    void closeUI() override { leaveGuildTab(*this); }

    void showPage(int64_t page) {
        selectPage = page;
        if (page == Listing) send(MSG_FACTION_LIST_REQ{});
        drawUI();
    }

    template <class T>
    void change(T& setting, T value) {
        setting = value;
        drawUI();
    }

    void drawUI() override {
        nodes["Panel_guildlist"].setVisible(selectPage == Listing);
        nodes["Panel_guildcreate"].setVisible(selectPage == Founding);
        nodes["Panel_guildfind"].setVisible(selectPage == Search);
        nodes["Panel_guildfindresult"].setVisible(selectPage == Hits);
        if (selectPage == Founding) drawForm();
        if (selectPage == Hits) drawGuilds(nodes["ListView_blacklist"], findData);
        const std::vector<Faction> offered =
            guildsWhere([this](const Faction& guild) { return !isrech || !isFull(guild); });
        nodes["Image_no_list"].setVisible(selectPage == Listing && listed && offered.empty());
        if (selectPage == Listing) drawGuilds(nodes["ListView_guild"], offered);
    }

    // --- joining ---
    static bool isFull(const Faction& guild) { return guild.curr_member >= guild.max_member; }

    static bool qualifies(const Faction& guild) {
        return g_player.lv >= guild.needlv && g_player.fightpower >= guild.needpower;
    }

    static std::vector<Faction> guildsWhere(const std::function<bool(const Faction&)>& test) {
        std::vector<Faction> some;
        std::copy_if(GuildCache->guildList.begin(), GuildCache->guildList.end(), std::back_inserter(some), test);
        return some;
    }

    void drawGuilds(Node& list, std::vector<Faction> guilds) {
        list.fill(std::move(guilds), [this](Node& row, const Faction& guild) { drawGuild(row, guild); });
    }

    void drawGuild(Node& row, const Faction& guild) {
        row["Image_badge"].setPicture(badgePicture(guild.icon));
        row["Text_guild_name"].setText({guild.name, "  (", levelText(guild.lv), ")"});
        row["Text_master"].setText({g_getStrById(418 /*会长：*/), guild.chairmanname});
        row["Text_member_num"]
            .setText({guild.curr_member, "/", guild.max_member})
            .setColor(isFull(guild) ? RED : GREEN);
        drawDemand(row["Text_lv_need"].setVisible(guild.needlv > 1), 20 /*等级：*/, guild.needlv, g_player.lv);
        drawDemand(row["Text_power_need"].setVisible(guild.needpower > 0), 277 /*战力：*/, guild.needpower,
                   g_player.fightpower);

        const bool applied = GuildCache->hasApplied(guild.id);
        row["Button_remove"].setVisible(applied).setGrey(true);
        row["Text_accept_apply"].setText(g_getStrById(isFull(guild)  ? 1115 /*人数已满*/
                                                      : guild.verify ? 420  /*申请*/
                                                                     : 906 /*加入*/));
        row["Button_accept_apply"].setVisible(!applied).setGrey(!qualifies(guild) || isFull(guild));
        row["Button_accept_apply"].onTap([this, guild] { apply(guild); });
    }

    static void drawDemand(Node& label, TextId caption, int64_t needed, int64_t held) {
        label.setText({g_getStrById(caption), needed}).setColor(held >= needed ? GREEN : RED);
    }

    void apply(const Faction& guild) {
        if (!qualifies(guild)) return;
        submit(MSG_FACTION_REQUEST_REQ{.factionid = guild.id}, [this, id = guild.id] {
            GuildCache->addRequestId(id);
            drawUI();
        });
    }

    void search() {
        const std::string word = nodes["TextField_find_need_word"].text();
        if (word.empty()) return;
        findData = guildsWhere([&](const Faction& guild) { return guild.name.find(word) != std::string::npos; });
        if (findData.empty()) return g_showTipsById(436 /*没有找到这个公会*/);
        showPage(Hits);
    }

    // --- founding ---
    void wireForm() {
        const bool mayDeclare = g_player.vipLv >= globalValue(GUILD_DECLARATION_VIP);
        nodes["TextField_declare"].setText(g_getStrById(1869 /*欢迎加入我们的公会！*/)).setTouchable(mayDeclare);
        nodes["Image_1_0"].setVisible(!mayDeclare).onTap([] {
            g_showTipsById(3204 /*贵族%s可修改公会宣言*/, {globalValue(GUILD_DECLARATION_VIP)});
        });
        nodes["Button_test_minus"].onTap([this] { change<int64_t>(isTest, 0); });
        nodes["Button_test_add"].onTap([this] { change<int64_t>(isTest, 1); });
        nodes["Button_demands_minus"].onTap([this] {
            if (demands > 1) change(demands, demands - 1);
        });
        nodes["Button_demands_add"].onTap([this] { change(demands, within(demands + 1, 1, MOST_DEMAND)); });
        nodes["Button_power_minus"].onTap([this] { change(power, within(power - POWER_STEP, 0, power)); });
        nodes["Button_power_add"].onTap([this] { change(power, power + POWER_STEP); });
        nodes["Button_create_buy"].onTap([this] { found(); });
        nodes["Button_found_choose"].onTap([this] {
            const auto picked = bound([this](int64_t badge) { setGuildIcon(badge); });
            const Value take = [picked](const Value& badge) { picked(badge.toInt()); };
            g_openDlgWithName("UIGuildSelectIcon", DlgManager::_window, Value::list({1, take}));
        });
    }

    void setGuildIcon(int64_t badge) { change(headIcon, badge); }

    void drawForm() {
        showTallScene(nodes["Panel_guildcreate"]);
        const bool lacksVip = g_player.vipLv < globalValue(GUILD_VIP);
        nodes["Image_head_icon"].setPicture(badgePicture(headIcon));
        const std::pair<const char*, bool> useful[] = {{"Button_test_minus", isTest > 0},
                                                       {"Button_test_add", isTest == 0},
                                                       {"Button_demands_minus", demands > 1},
                                                       {"Button_demands_add", demands < MOST_DEMAND},
                                                       {"Button_power_minus", power > 0}};
        for (const auto& [button, changes] : useful) nodes[button].setGrey(!changes);
        nodes["Text_test_need"].setText(g_getStrById(isTest ? 430 /*需要审批*/ : 429 /*无需审批*/));
        nodes["Text_demands_need"].setText(demands ? Words{demands, g_getStrById(53 /*级*/)} : Words("不限"));
        nodes["Panel_guildcreate"]["Text_power_need"].setText(power);  // the guild rows have one of this name, too
        nodes["Text_vip_need"].setVisible(lacksVip).setText(
            g_getStrById(432 /*贵族%s可创建公会*/, {globalValue(GUILD_VIP)}));
        nodes["Text_create_buy_num"].setText(globalValue(GUILD_PRICE));
        nodes["Button_create_buy"].setGrey(lacksVip);
    }

    void found() {
        const std::string name = nodes["TextField_import_guild_name"].text(),
                          notice = nodes["TextField_declare"].text();
        if (heldOf(DIAMONDS) < globalValue(GUILD_PRICE))
            return g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(DIAMONDS)->s_Name});
        if (name.empty()) return g_showTipsById(428 /*请输入公会名*/);
        if (!checkGuildName(name)) return;
        if (!g_checkDesIsOk(notice)) return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
        // The new guild's data may come before the answer and close this screen. `founded` must not use `this`.
        const auto founded = [badge = headIcon] {
            if (badge) send(MSG_FACTION_ICON_REQ{.icon = badge});
            send(MSG_FACTION_INFO_REQ{});
        };
        g_submit(
            MSG_FACTION_CREATE_REQ{
                .name = name, .notice = notice, .verify = isTest, .needlv = demands, .needpower = power},
            founded, {.toast = 900 /*公会创建成功*/, .alone = true});
    }
};
SCREEN(UIGuildCreate)
