#include "app/contest/contest_words.h"
#include "cache/ContestCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "tables/ladder.h"
#include "tables/local_data.h"

using namespace compet;

// The board of the weekly contest: the player's camp below, the rival's above, and three roads between them.
class UIContest : public UIBase {
    enum class Camp : uint8_t { Own, Rival };
    static constexpr int64_t BOARD_EFFECT = 167, RUIN_EFFECT = 121;
    static constexpr float HEIGHT = 1280, RIVAL_GATE = 430, OWN_GATE = 850;  // of the field, from its top
    static constexpr float BESIDE = 37;                                      // from the middle of the road
    const ContestState& contest = *ContestCache;
    const MSG_COMPET_INIT_RESP& info = contest.info;
    Phase phase = contestPhase(g_server_time);

    Node& campOf(Camp camp) { return nodes[camp == Camp::Own ? "Panel_blue" : "Panel_red"]; }
    bool inBattle() const { return phase.number == cs_battle; }
    bool isOver() const { return inBattle() && contest.hasEnded(); }

    void onInit() override {
        wireButtons();
        for (int64_t road = 1; road <= ContestState::ROADS; road++) wireRoad(road);
        drawOn<MSG_COMPET_INIT_RESP, MSG_COMPET_ENROLL_RESP, MSG_COMPET_UPDATE_STAGE_RESP,
               MSG_COMPET_UPDATE_SECTION_RESP, MSG_COMPET_ADVENTURE_AWARD_RESP, MSG_COMPET_SELECT_ROUND_RESP>();
        on([](const MSG_COMPET_GUESS_AWARD_RESP& push) { g_award(push.award); });
        onAny([this](const MSG_COMPET_CLOSED_RESP&) {
            drawUI();
            g_closeDlgWithName("UIContestFightGuess");
        });
        if (phase.number < cs_running) seedLineup(CONTEST_LINEUP);
        drawUI();
        submit(MSG_COMPET_INIT_REQ{}, [this] {
            if (!info.opp_serverid && phase.number >= cs_ready)
                confirm(g_getStrById(2917 /*本周没有匹配到对手，下周…*/), [] {},
                        {.hideCancel = true, .layer = DlgManager::_tips});
        });
    }

    void wireButtons() {
        for (const auto& [button, screen] : {std::pair{"Button_shop", "UIContestShop"},
                                             {"Button_strategy", "UIContestStrategy"},
                                             {"Button_race", "UIContestSchedule"},
                                             {"Button_geuss", "UIContestFightGuess"},
                                             {"Button_meet", "UIContestAdventure"},
                                             {"Button_achieve", "UIContestAchieve"}})
            nodes[button].onTap([screen = screen] { g_openDlgWithName(screen); });
        nodes["Button_details"].onTap([] { g_openRule(71 /*跨服争霸*/); });
        nodes["Button_array"].onTap([] { editLineup(CONTEST_LINEUP, "UIContest"); });
        nodes["Button_enroll"].onTap([this] { enroll(); });
        addReddot(nodes["Button_meet"], [] { return ContestCache->haveReward(); });
        addReddot(nodes["Button_achieve"], [] { return ContestCache->achievePush(); });
        addReddot(nodes["Button_enroll"], [] { return ContestCache->signPush(); });
        addReddot(nodes["Button_geuss"], [] { return ContestCache->guessPush(); });
    }

    void wireRoad(int64_t road) {
        Node& lane = nodes[{"Panel_road_", road}];
        Node &castle = campOf(Camp::Own)[{"Image_castle_", road}], &emblem = lane[{"Image_fight_", road}];
        for (Node* own : {&castle, &lane["Panel_my_pos"], &emblem}) own->onTap([this, road] { tapOwn(road); });
        for (Node* rival : {&campOf(Camp::Rival)[{"Image_castle_", road}], &lane["Panel_other_pos"]})
            rival->onTap([this, road] { tapRival(road); });
        addReddot(castle, [] { return ContestCache->setTeamPush(); }, {.dx = -14, .dy = -14});
        loopEffect(emblem["Panel_fight_effect"], BOARD_EFFECT, "animation_20");
        for (const Camp camp : {Camp::Own, Camp::Rival}) loopEffect(campOf(camp)[{"Panel_effect_", road}], RUIN_EFFECT);
    }

    void enroll() {
        if (contest.isEnrolled()) return g_showTipsById(2330 /*已报名*/);
        if (info.stage != cs_enroll) return g_openTips("现在不是报名时间");
        confirm(g_getStrById(2539 /*确定报名参加本周的跨服争…*/), [this] { submit(MSG_COMPET_ENROLL_REQ{}); },
                {.rich = true});
    }

    void tapOwn(int64_t road) {
        if (phase.number < cs_ready)
            return g_showTipsById(phase.number == cs_rest ? 2490 /*休战中*/ : 2540 /*备战尚未开始*/);
        g_openDlgWithName(inBattle() ? "UIContestFight" : "UIContestCamp", DlgManager::_window, {{"road", road}});
    }

    void tapRival(int64_t road) {
        if (phase.number == cs_running) g_showTipsById(2541 /*行军中，无法查看敌情*/);
        if (inBattle()) tapOwn(road);
    }

    void update() override {
        if (g_server_time < phase.start || g_server_time >= phase.end) return drawUI();
        drawClock();
    }

    void drawClock() { nodes["Text_time_state"].setText(isOver() ? "" : phaseText(phase)); }

    void drawUI() override {
        phase = contestPhase(g_server_time);
        drawClock();
        drawPhase();
        drawEnrolment();
        drawOutcome();
        for (int64_t road = 1; road <= ContestState::ROADS; road++) {
            drawCastle(Camp::Own, road);
            drawCastle(Camp::Rival, road);
            drawPortrait(road);
            drawRoad(road);
        }
        nodes["Image_front"].setPicture(
            {"contest_front_", int(frontLine(1)), "_", int(frontLine(2)), "_", int(frontLine(3)), ".png"});
    }

    void drawPhase() {
        for (int number = cs_rest; number <= cs_battle; number++)
            nodes[{"Panel_state_", number}].setVisible(number == phase.number && !isOver());
        nodes["Panel_end"].setVisible(isOver());
        nodes["Panel_clock"].setVisible(!isOver());
        nodes["Panel_effect_cloud"].setVisible(phase.number < cs_running);
        nodes["Image_matching_bg"].setVisible(phase.number == cs_match);
        nodes["Text_rival"].setText(info.opp_serverid ? "本周对手 " + serverLabel(info.opp_serverid) : "本周没有对手");
        nodes["Button_meet"].setVisible(contest.isEnrolled() &&
                                        (phase.number == cs_running || (inBattle() && contest.haveReward())));
        nodes["Button_geuss"].setVisible(inBattle() && info.stage == cs_battle && info.opp_serverid);
    }

    void drawEnrolment() {
        nodes["Button_enroll"].setGrey(contest.isEnrolled() || info.stage != cs_enroll);
        nodes["Text_enroll"].setText(g_getStrById(contest.isEnrolled() ? 2330 /*已报名*/ : 2492 /*报名*/));
        for (const char* notice : {"Text_match", "Text_ready", "Text_fight", "Text_attack"})
            nodes[notice].setVisible(!contest.isEnrolled());
    }

    void drawOutcome() {
        const int64_t lost = inBattle() ? contest.ownLosses() : 0, taken = inBattle() ? contest.rivalLosses() : 0;
        for (int64_t flag = 1; flag <= ContestState::ROADS; flag++) {
            nodes[{"Image_blue_", flag}].setVisible(flag <= taken);
            nodes[{"Image_rad_", flag}].setVisible(flag <= lost);
        }
        nodes["Image_win_blue"].setVisible(isOver() && lost < taken);
        nodes["Image_win_rad"].setVisible(isOver() && lost > taken);
    }

    void drawCastle(Camp camp, int64_t road) {
        static constexpr TextId ROAD_TEXTS[] = {2507 /*%s左路*/, 2508 /*%s中路*/, 2509 /*%s右路*/};
        const bool own = camp == Camp::Own;
        const bool fallen = inBattle() && !(own ? contest.ownTeams(road) : contest.rivalTeams(road));
        Node& side = campOf(camp);
        side[{"Image_castle_", road}].setPicture({"ui_contest_", (own ? 11 : 14) + fallen, ".png"});
        side[{"Panel_effect_", road}].setVisible(fallen);
        const float near = std::abs(frontLine(road) - (own ? OWN_GATE : RIVAL_GATE));
        side[{"Image_danger_", road}].setVisible(inBattle() && !isOver() && !fallen && near < 160);
        side[{"Text_name_", road}]
            .setText(g_getStrById(ROAD_TEXTS[road - 1], {serverLabel(own ? g_serverid : info.opp_serverid)}))
            .setVisible(own || phase.number >= cs_running);
    }

    void drawPortrait(int64_t road) {
        Node& portrait = nodes[{"Panel_head_", road}];
        portrait.setVisible(info.stage >= cs_ready && road == info.self_way && !contest.hasEnded());
        g_setPlayerIcon(portrait["Image_head"], g_player.configid, g_player.head_frame);
    }

    // On each road the front divides the land: the rival's is above it, the player's below it.
    void drawRoad(int64_t road) {
        Node& lane = nodes[{"Panel_road_", road}];
        const int64_t own = contest.ownTeams(road), rival = contest.rivalTeams(road);
        const bool marching = phase.number == cs_running, fighting = inBattle() && !isOver() && own && rival;
        Node &blue = lane["Panel_my_pos"], &red = lane["Panel_other_pos"], &emblem = lane[{"Image_fight_", road}];
        for (const char* shown : {"Panel_my_pos", "Panel_other_pos", "Image_own_teams", "Image_rival_teams"})
            lane[shown].setVisible(marching || fighting);
        for (Node* shown : {&emblem, &lane["Image_duel"], &lane["Image_clash"]}) shown->setVisible(fighting);
        if (!marching && !fighting) return;

        const float marched = float(percentOf(g_server_time - phase.start, phase.end - phase.start)) / 100;
        const float front = frontLine(road), apart = marching ? 0 : BESIDE;
        const float ownFoot = marching ? OWN_GATE + (front + 20 - OWN_GATE) * marched : front,
                    rivalFoot = marching ? RIVAL_GATE + (front - 70 - RIVAL_GATE) * marched : front;
        const auto stand = [&](Node& node, float aside, float foot) {
            node.setAnchor(.5f, 0).setPosition(acrossAt(road, foot) + aside, HEIGHT - foot);
        };
        stand(blue, -apart, ownFoot);
        stand(red, apart, rivalFoot - 2);
        drawFigure(blue, g_Modelid(g_player.modelid), Camp::Own);
        drawFigure(red, rivalBody(road), Camp::Rival);
        // Shows as many waiting teams as fit between their gate and the front.
        const auto waiting = [&](int64_t teams, float room) {
            return std::clamp<int64_t>(int64_t(room / 17) * 4, 0, marching ? 12 : teams - 1);
        };
        const float rivalsFrom = rivalFoot - (marching ? 10 : 136);
        lane["Image_own_teams"].setPicture({"contest_ours_", waiting(own, OWN_GATE - ownFoot), ".png"});
        lane["Image_rival_teams"].setPicture({"contest_theirs_", waiting(rival, rivalsFrom - RIVAL_GATE), ".png"});
        stand(lane["Image_own_teams"], 0, ownFoot + 100);
        stand(lane["Image_rival_teams"], 0, rivalsFrom);
        stand(lane["Image_duel"], 0, front + 11);
        stand(lane["Image_clash"], 0, front);
        stand(emblem, 0, front - 92);
        emblem["Text_blue_num"].setText(own);
        emblem["Text_red_num"].setText(rival);
        emblem["Bar_share"].setPercent(percentOf(own, own + rival));
    }

    // The distance of a road's front from the top of the field. It is shorter, the more of the teams are the player's.
    float frontLine(int64_t road) const {
        constexpr float MIDDLE = 676;
        const int64_t own = contest.ownTeams(road), rival = contest.rivalTeams(road);
        if (!inBattle() || own + rival == 0) return MIDDLE;
        if (!own || !rival) return own ? RIVAL_GATE : OWN_GATE;
        const double share = percentOf(own, own + rival);
        for (const auto& [mark, depth] : {std::pair{19, 836.f}, {39, 768.f}, {59, MIDDLE}, {79, 588.f}})
            if (share <= mark) return depth;
        return 540;
    }

    static float acrossAt(int64_t road, float depth) {  // the middle of the road at this depth
        static constexpr Point ROADS[][6] = {
            {{140, 398}, {122, 470}, {138, 560}, {148, 640}, {132, 760}, {140, 930}},
            {{360, 398}, {374, 480}, {352, 580}, {362, 660}, {378, 770}, {360, 930}},
            {{580, 398}, {596, 480}, {584, 580}, {572, 660}, {592, 770}, {580, 930}},
        };
        const Point* to = ROADS[road - 1] + 1;
        while (to < ROADS[road - 1] + 5 && depth > to->y) to++;
        return to[-1].x + (to->x - to[-1].x) * (depth - to[-1].y) / (to->y - to[-1].y);
    }

    static Words rivalBody(int64_t road) {
        return getHeroBaseInfo(g_tab<TAB_RobotHeroTemp>(road)->Heroid)->RoleShapesID;
    }

    void drawFigure(Node& place, const Words& body, Camp camp) const {
        constexpr float SCALE = .16f;
        Node& figure = standBody(place["Panel_character"], body, SCALE);
        figure.setScale(camp == Camp::Own ? SCALE : -SCALE, SCALE);
        ClipPlayer::of(figure)->play(inBattle() ? "att" : "move", true);
    }
};
SCREEN(UIContest)
