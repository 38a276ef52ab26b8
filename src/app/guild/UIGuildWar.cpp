#include <random>

#include "app/guild/guild_widgets.h"
#include "app/guild/war.h"
#include "kit/countdown.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/rank_list.h"
#include "platform/clips/clip_model.h"
#include "platform/paint/canvas.h"
#include "tables/attribute.h"
#include "tables/global_value.h"

using namespace factionwar;

// The map of the guild war with the forts of one side, or the notice that there is no war now.
class UIGuildWar : public UIBase {
    enum Status : int64_t { NotQualified, TakingPart, Bye, TooLate };
    static constexpr RuleId RULE = 53 /*公会战*/;
    WarState eventstate = OffDay;
    int64_t endtime = 0;  // the end of that state, as the player sees it counted down
    int64_t turnsAt = 0;  // when the next state begins
    bool answered = false, ownView = false;
    std::vector<float> strays[2];  // random horizontal offset of each fort, by view
    std::minstd_rand random{uint32_t(g_server_time)};
    Node &field = nodes["Panel_position"], &bonus = nodes["Image_buff"];

    void onInit() override {
        wireButtons();
        on([this](const MSG_FACTIONWAR_OPEN_RESP&) {
            answered = true;
            ownView = false;
            drawUI();
        });
        on([this](const MSG_FACTIONWAR_UPDATE_RESP& push) { redrawFort(push.info.id); });
        on([this](const MSG_FACTIONWAR_CHANGELL_RESP&) { drawScore(); });
        on([this](const MSG_FACTIONWAR_RANK_RESP& answer) { drawBest(answer.ranklist); });
        drawBest({});
        setUp();
    }

    void wireButtons() {
        const auto opens = [this](const Words& button, const char* screen) {
            nodes[button].onTap([screen] { g_openDlgWithName(screen); });
        };
        for (const char* view : {"", "_show"}) {
            opens({"Button_achieve", view}, "UIGuildWarReward");
            opens({"Button_shop", view}, "UIGuildWarShop");
            nodes[{"Button_box", view}].onTap([this] { openBoxes(); });
            addReddot(nodes[{"Button_box", view}], [] { return GuildCache->reddotWarBoxReward(); },
                      {.dx = -16, .dy = -22});
            addReddot(nodes[{"Button_achieve", view}], [] { return GuildCache->reddotWarAchieve(); },
                      {.dx = -16, .dy = -22});
        }
        opens("Button_list", "UIGuildWarList");
        opens("Button_faceoff", "UIGuildWarList");
        opens("Button_logbook", "UIGuildWarLog");
        opens("Button_reward", "UIGuildWarPrizes");
        opens("Button_view_rank", "UIGuildWarRank");
        nodes["Button_tipsshow"].onTap([] { g_openRule(RULE); });
        nodes["Button_switch"].onTap([this] {
            ownView = !ownView;
            drawUI();
        });
    }

    void setUp() {
        readClock();
        answered = false;
        if (isFought()) submit(MSG_FACTIONWAR_RANK_REQ{});
        if (eventstate != OffDay) submit(MSG_FACTIONWAR_OPEN_REQ{});
        if (eventstate == WarClosed) {
            send(MSG_FACTIONWAR_BOX_REQ{});
            send(MSG_FACTIONWAR_ACHIEVEMENT_REQ{});
        }
        drawUI();
    }

    void readClock() {
        const Date now = g_FormatUnixTime2Date(g_server_time);
        const int start = int(globalValue(GUILD_WAR_START_HOUR)), end = int(globalValue(GUILD_WAR_END_HOUR));
        eventstate = !GuildState::isWeekdayOfWar() ? OffDay
                     : now.hour < start            ? BeforeWar
                     : now.hour < end              ? WarOpen
                                                   : WarClosed;
        turnsAt = g_getAppointTimestamp(0, 0, eventstate == BeforeWar ? start : eventstate == WarOpen ? end : 24);
        endtime = eventstate == WarClosed ? turnsAt - 1 : turnsAt;
    }

    void update() override {
        if (g_server_time >= turnsAt) setUp();
    }

    bool isFought() const { return eventstate == WarOpen || eventstate == WarClosed; }

    const MSG_FACTIONWAR_OPEN_RESP& war() const {
        return orEmpty(answered && GuildCache->warOpenReader ? &*GuildCache->warOpenReader : nullptr);
    }

    bool takesPart() const { return war().status == TakingPart; }
    bool canChallenge() const { return takesPart() && GuildCache->holdsFort(); }
    const std::vector<Fort>& forts() const { return ownView ? war().mine : war().targer; }

    // --- drawing ---
    void drawUI() override {
        const bool leftOut =
            answered && (war().status == NotQualified || war().status == Bye || war().status == TooLate);
        const bool open = isFought() && !leftOut;
        for (const char* part : {"Panel_score", "Panel_best", "Panel_inform_left", "Panel_inform_right",
                                 "Panel_countdown", "Panel_attacks"})
            nodes[part].setVisible(open);
        for (const char* part : {"Panel_inform_noopen", "Panel_noopen"}) nodes[part].setVisible(!open);
        bonus.setVisible(open);
        nodes["Button_list"].setVisible(leftOut ? war().status == Bye : eventstate != OffDay);
        nodes["Text_tips_show"].setText(
            leftOut ? g_getStrById(war().status == Bye ? 1770 /*本场轮空，静候下一场*/ : 1769 /*公会未参加本场公会战*/)
                    : openingHours());
        nodes["Text_switch"].setText(g_getStrById(ownView ? OWN_VIEW : ENEMY_VIEW));
        if (open) countdown(nodes["Text_countdown"], endtime);
        drawScore();
        drawForts();
    }

    std::string openingHours() const {
        const char* const days = eventstate == OffDay ? "每周一、三、五 " : "今天 ";
        return Words{days, globalValue(GUILD_WAR_START_HOUR), ":00 至 ", globalValue(GUILD_WAR_END_HOUR), ":00 交战"}
            .text;
    }

    void drawScore() {
        const int64_t cap = globalValue(GUILD_WAR_BONUS_CAP), attacks = globalValue(GUILD_WAR_CHALLENGES);
        const bool closed = eventstate == WarClosed;
        nodes["Text_myguild"].setText(myGuild().name);
        nodes["Text_guild"].setText(war().tfactionname);
        nodes["Text_mystar_num"].setText(war().mstar);
        nodes["Text_star_num"].setText(war().tstar);
        nodes["Text_buff_lv"].setText(g_getStrById(1218 /*%s/%s*/, {std::min(war().bufflevel, cap), cap}));
        nodes["Image_mywinner"].setVisible(closed && war().result == 1);
        nodes["Image_winner"].setVisible(closed && war().result == 2);
        nodes["Text_challenge_num"].setText(
            closed     ? g_getStrById(1219 /*本场公会战已结束*/)
            : answered ? g_getStrById(1198 /*挑战次数：%s/%s*/, {attacks - war().fightcount, attacks})
                       : "");
    }

    void drawBest(const std::vector<Ranker>& ranking) {
        std::vector<std::string> names(3, g_getStrById(660 /*未上榜*/));
        for (size_t i = 0; i < std::min(names.size(), ranking.size()); i++) names[i] = ranking[i].name;
        nodes["ListView_rank"].fill(names, [](Node& row, const std::string& name, int index) {
            drawPlace(row, index + 1);
            row["Text_10"].setText(name);
        });
    }

    // Places the forts in two staggered columns, from the top. The field grows with their number.
    void drawForts() {
        constexpr float STEP = 124, MARGIN = 130, COLUMNS[] = {110, 390};
        constexpr size_t MOST = 200, LAND = 9;  // LAND hills fill a tall screen, even without forts
        field.clear();
        const Node& pattern = nodes["Panel_forts"];
        const size_t count = takesPart() ? std::min(forts().size(), MOST) : 0;
        const float height = std::max(float(count) * STEP + 2 * MARGIN, 800.f);
        field.setSize(field.arrangement().width, height);
        drawHills(std::max(count, LAND), height - MARGIN, STEP);
        std::vector<float>& stray = strays[ownView];
        while (stray.size() < count) stray.push_back(float(random() % 41) - 20);
        for (size_t i = 0; i < count; i++) {
            Node& place = field.add(pattern.clone()).setVisible(true).setAnchor(.5f, .5f);
            place.name = Words{"forts_", i + 1}.text;
            place.setPosition(COLUMNS[i % 2] + stray[i], height - MARGIN - STEP * float(i));
            place.onTap([this, i] { openFort(i); });
            drawFort(place, forts()[i], int64_t(i) + 1);
        }
    }

    // Draws a hill below each fort, alternately on the left and on the right. One road runs through all of them.
    void drawHills(size_t count, float first, float step) {
        // FOOT: from a fort's middle down to its foot. ON_FIRST: from the top of the first hill's picture to there.
        constexpr float WIDTH = 720, HEIGHT = 1280, FOOT = 38, ON_FIRST = 468;
        Node& land = field.add(std::make_unique<Node>(), -1).setPosition(0, 0);
        const auto lay = [&](const Words& picture, int side, float foot, float down) {
            land.add(std::make_unique<Node>(Node::Kind::Image))
                .setPicture({"place/guild-war/", picture, "/", side})
                .setSize(WIDTH, HEIGHT)
                .setPosition(field.arrangement().width / 2 + WIDTH * float(side), foot - FOOT + down - HEIGHT / 2);
        };
        const int beside = _root.size().width > WIDTH;
        for (size_t i = 0; i < count; i++) {
            const int number = i < 4 ? int(i) + 1 : 3 + int(i % 2);
            for (int side = -beside; side <= beside; side++)
                lay({"hill-", number}, side, first - step * float(i), ON_FIRST + 124 * float(number - 1));
        }
        lay("field", 0, first, ON_FIRST);  // tents, catapults and debris
    }

    void redrawFort(int64_t id) {
        drawScore();
        for (size_t i = 0; i < forts().size(); i++)
            if (Node* const place = field.find(Words{"forts_", i + 1}.text); place && forts()[i].id == id)
                drawFort(*place, forts()[i], int64_t(i) + 1);
    }

    void drawFort(Node& place, const Fort& fort, int64_t number) {
        constexpr Color BLUE{49, 72, 197}, RED{192, 25, 25};
        constexpr int64_t SMOKE = 121;
        const bool ruin = fort.star >= FORT_STARS;
        const std::string holder = fort.help == 1 ? g_getStrById(2209 /*援军*/) + "·" + fort.name : fort.name;
        const Words picture{"ui_guildwar_", (ruin ? 10 : 8) + !ownView, ".png"};
        const bool besieged = !ruin && fort.star > 0 && !pictureOf(picture.text).fromFile;
        place["Image_forts"].setPicture(
            besieged ? Words{"look/guild-war/besieged-", ownView ? "ours-" : "theirs-", fort.star} : picture);
        place["Image_buff"].setVisible(ruin);
        place["Text_buff"].setText(g_tab<TAB_ExtraAttributes>(WAR_BONUS)->s_Describe);
        place["Panel_break_effect"].clear();
        if (ruin && ClipModel::own(ClipKind::Interface, std::to_string(SMOKE)))  // the default ruin has smoke already
            loopEffect(place["Panel_break_effect"], SMOKE);
        place["Text_serial_num"].setText(number);
        place["Text_sever_name"].setText(
            g_getStrById(1220 /*[%s区]%s*/, {ownView ? war().serverid : war().tserverid, holder}));
        place["Text_sever_name"].setColor(ownView ? BLUE : RED);
        place["Text_fight"].setText(fort.power);
        for (int64_t star = 1; star <= FORT_STARS; star++)
            place[{"Image_star_light_", star}].setVisible(star <= fort.star);
    }

    // --- taps ---
    void openFort(size_t index) {
        if (index >= forts().size()) return;
        const Value fort = fortArgument(forts()[index]);
        if (ownView) {
            g_openDlgWithName("UIGuildWarDef", DlgManager::_window,
                              {{"tserverid", war().serverid}, {"tfactionid", myGuild().id}, {"hold", fort}});
        } else if (eventstate == WarClosed) {
            g_showTipsById(1291 /*本场公会战已结束*/);
        } else {
            g_openDlgWithName("UIGuildWarChallenge", DlgManager::_window,
                              {{"data", fort},
                               {"index", int64_t(index) + 1},
                               {"bufflevel", war().bufflevel},
                               {"fightcount", war().fightcount},
                               {"tserverid", war().tserverid},
                               {"tfactionid", war().tfactionid},
                               {"switchstr", nodes["Text_switch"].text()},
                               {"canChallenge", canChallenge()}});
        }
    }

    void openBoxes() {
        g_openDlgWithName(
            "UIGuildWarBox", DlgManager::_window,
            {{"eventstate", int64_t(eventstate)}, {"endtime", endtime}, {"canChallenge", canChallenge()}});
    }
};
SCREEN(UIGuildWar)
KIND(UIGuildWar, OfGuild)
