#include "app/guild/guild_widgets.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "kit/amount.h"
#include "kit/building.h"
#include "kit/popups.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/source.h"

using namespace faction;

// The guild's main page: its key figures, and a building for each of its features.
class UIGuildHall : public UIBase {
    static constexpr int64_t GUILD_RANKING = 16;
    static constexpr const char* PLANNED[] = {"Button_boss", "Button_secret"};

    struct Gate {
        const char* button;
        int64_t source;  // the row of TAB_Source with the level that opens it
    };

    static constexpr Gate DONATE{"Button_donate", source::GuildBuild}, COPY{"Button_copy", source::GuildCopy},
        SKILL{"Button_skill", source::GuildSkills}, RED{"Button_red", source::GuildRed};

    void onInit() override {
        wireBuildings();
        wireButtons();
        addDots();
        drawOn<player::MSG_PLAYER_UPDATE_RESP, MSG_FACTION_INFO_RESP, MSG_FACTION_UPATE_BASE_RESP,
               MSG_FACTION_NOTICE_RESP, MSG_FACTION_MEMBER_RESP, MSG_FACTION_CREATE_MEMBER_RESP,
               MSG_FACTION_DELETE_MEMBER_RESP>();
        on([this](const MSG_FACTION_EXIT_RESP&) { giveWayToFinder(); });
        on([this](const MSG_FACTION_DESTORY_RESP&) { giveWayToFinder(); });
        on([](const MSG_FACTION_AUTHORITY_RESP&) { send(MSG_FACTION_INFO_REQ{}); });
        on([](const MSG_FACTION_LOG_RESP&) { g_openDlgWithName("UIGuildLog"); });
        askForGuild();
        drawUI();
    }

    void closeUI() override { leaveGuildTab(*this); }

    static void askForGuild() {
        if (myGuild().curLevel) send(MSG_FACTION_LEVEL_LIST_REQ{.levelid = {myGuild().curLevel}});
        send(MSG_FACTION_INFO_REQ{});
        send(MSG_FACTION_REQUEST_LIST_REQ{});
        send(MSG_FACTION_MEMBER_REQ{});
    }

    void giveWayToFinder() {
        close();
        g_openDlgWithName("UIGuildCreate", DlgManager::_ui);
    }

    static int64_t levelFor(const Gate& gate) { return g_tab<TAB_Source>(gate.source)->NeedPlayerLv; }
    static bool isWarOpen() { return myGuild().lv >= globalValue(GUILD_WAR_LEVEL); }
    static bool isGameOpen() { return myGuild().lv >= globalValue(GUILD_GAME_LEVEL); }

    void enterBy(const char* button, const Fn& enter) {  // the name plaque of a building takes taps, too
        Node& building = nodes[button];
        building.onTap(enter);
        building.role("plaque")->onTap([&building, enter] {
            PushManager::tapped(building);
            enter();
        });
    }

    void behind(const Gate& gate, Fn enter) {
        enterBy(gate.button, [gate, enter] {
            if (g_player.lv < levelFor(gate)) return g_showTipsById(7 /*%s级开启*/, {levelFor(gate)});
            enter();
        });
    }

    static Fn opening(const char* screen, DlgManager::Layer layer = DlgManager::_ui, Value args = {}) {
        return [=] { g_openDlgWithName(screen, layer, args); };
    }

    void wireBuildings() {
        enterBy("Button_hall", opening("UIGuildMain"));
        behind(DONATE, opening("UIGuildBuild", DlgManager::_window));
        behind(COPY, gotoGuilCopy);
        behind(SKILL, opening("UIGuildSkill"));
        behind(RED, opening("UIGuildRed"));
        enterBy("Button_war", openWar);
        enterBy("Button_disport", openGame);
        enterBy("Button_shop", [] { openMall(Mall::Guild); });
        for (const char* planned : PLANNED) enterBy(planned, [] { g_showTipsById(941 /*敬请期待*/); });
    }

    void wireButtons() {
        nodes["Button_journal"].onTap([this] { submit(MSG_FACTION_LOG_REQ{}); });
        nodes["Button_active"].onTap(opening("UIGuildActive"));
        nodes["Button_rank"].onTap(opening("UIGuildRank", DlgManager::_window, GUILD_RANKING));
        nodes["Image_badge"].onTap([] {
            if (myRights().Name) g_openDlgWithName("UIGuildSelectIcon", DlgManager::_window, Value::list({2}));
        });
        nodes["Button_change_guild_name"].onTap([] {
            if (myGuild().authority <= GuildMember) return g_showTipsById(493 /*只有会长和副会长可以操作*/);
            g_openDlgWithName("UIGuildRename");
        });
        nodes["Button_change_manifesto"].onTap([] {
            if (myGuild().authority <= GuildMember) return g_showTipsById(493 /*只有会长和副会长可以操作*/);
            if (g_player.vipLv < globalValue(GUILD_DECLARATION_VIP))
                return g_showTipsById(3204 /*贵族%s可修改公会宣言*/, {globalValue(GUILD_DECLARATION_VIP)});
            g_openDlgWithName("UIGuildNotice", DlgManager::_window, Value::list({1}));
        });
    }

    static void gotoGuilCopy() {
        if (const RunningBattlePtr running = FightCache->find(FIGHT_TYPE_4000))
            resumeBattle(FIGHT_TYPE_4000, GUILD_COPY_LINEUP, {{"leveleid", running->otherData["guildleveleid"]}});
        else
            g_openDlgWithName("UIGuildCopies", DlgManager::_ui);
    }

    static void openWar() {
        if (!isWarOpen()) return g_showTipsById(369 /*公会%s级开启公会战*/, {globalValue(GUILD_WAR_LEVEL)});
        if (!resumeBattle(FIGHT_TYPE_4002)) g_openDlgWithName("UIGuildWar", DlgManager::_ui);
    }

    static void openGame() {
        if (!isGameOpen()) return g_showTipsById(1486 /*公会%s级开启公会探宝*/, {globalValue(GUILD_GAME_LEVEL)});
        g_openDlgWithName("UIGuildGame");
    }

    void addDots() {
        const std::pair<const char*, DotQuestion> dots[] = {
            {"Button_hall", [] { return GuildCache->reddotHall(); }},
            {"Button_copy", [] { return GuildCache->reddotCopies(); }},
            {"Button_donate", [] { return GuildCache->reddotDonate(); }},
            {"Button_war", [] { return GuildCache->reddotWarMain(); }},
            {"Button_red", [] { return GuildCache->reddotRedbag(); }}};
        for (const auto& [button, question] : dots)
            addReddot(nodes[button], question, atName(nodes[button], nodes[button].role("plaque")));
        Node& school = nodes["Button_skill"];
        addReddot(
            school, [] { return GuildCache->reddotSkill(); }, atName(school, school.role("plaque"), RedDot::Login));
        addReddot(nodes["Button_active"], [] { return GuildCache->reddotActive(); }, {.dx = -12, .dy = -10});
    }

    void drawUI() override {
        for (const Gate& gate : {DONATE, COPY, SKILL, RED})
            lock(gate.button, g_player.lv < levelFor(gate), g_getStrById(7 /*%s级开启*/, {levelFor(gate)}));
        lock("Button_war", !isWarOpen(), g_getStrById(4905 /*公会%s级开启*/, {globalValue(GUILD_WAR_LEVEL)}));
        lock("Button_disport", !isGameOpen(), g_getStrById(4905 /*公会%s级开启*/, {globalValue(GUILD_GAME_LEVEL)}));
        for (const char* open : {"Button_hall", "Button_shop"}) lock(open, false);
        for (const char* planned : PLANNED) lock(planned, true, g_getStrById(941 /*敬请期待*/));
        nodes["Button_change_manifesto"].setVisible(myRights().Name);
        nodes["Button_change_guild_name"].setVisible(myRights().Name);
        if (myGuild().lv) drawFacts(myGuild());
    }

    void lock(const char* button, bool closed, const std::string& opens = "") {
        Node& place = nodes[button];
        place.role("lock")->setVisible(closed);
        place.role("opens")->setText(opens).setVisible(closed);
        for (const char* part : {"plaque", "name"}) place.role(part)->setStyle(closed ? "plaque.off" : "plaque");
    }

    void drawFacts(const MyGuild& guild) {
        const int64_t needed = g_tab<TAB_Guild>(guild.lv)->Exp;
        const int64_t members = guild.member ? int64_t(guild.member->size()) : guild.curr_member;
        nodes["Image_badge"].setPicture(badgePicture(guild.icon));
        nodes["Text_guild_lv"].setText(levelText(guild.lv));
        nodes["Text_main_name"].setText(guild.name);
        nodes["Text_main_act_num"].setText({guild.exp, "/", needed});
        nodes["Text_chairman_name"].setText(guild.chairmanname);
        nodes["Text_main_man_num"].setText({members, "/", guild.max_member});
        nodes["Text_notice"].setText(guild.notice);
        if (marlo()) nodes["LoadingBar_exp"].setPercent(needed ? percentOf(guild.exp, needed) : 100);
    }
};
SCREEN(UIGuildHall)
KIND(UIGuildHall, OfGuild)
