#include <set>

#include "app/activity/AViewBase.h"
#include "app/activity/games/game_page.h"
#include "app/activity/support/card_faces.h"
#include "kit/cost.h"
#include "platform/clips/clip_player.h"
#include "tables/common.h"

using namespace activity;
using namespace cardBoard;

namespace {  // seconds
constexpr double COLOURBARTIME = .3, SCALEX_MINTIME = .1;
constexpr double HAS_REWARD_ENDTIME = .7, NO_REWARD_RESETTIME = .3, NO_REWARD_ENDTIME = .01;
constexpr double RESET_HIDELINETIME = .6, RESET_ALL_HIDETIME = .9, RESET_BACK_CARD = .1;
constexpr double RECORD_PATIENCE = 10;
}  // namespace

// Nine cards to turn; three of them in a line may win a prize. The answer to a move names the prizes. The new board
// comes later, with the activity's record, and only then do the cards turn.
class UIActivitySupportCard : public GamePage {
    enum class Phase : uint8_t { Idle, Asked, Flipped, Refreshed, Turning } phase = Phase::Idle;
    static constexpr int WAITING = 1;  // the tag of the timer that waits for the record
    int64_t templateid = 0;            // of the board that the last move was made on
    std::vector<int64_t> cardlist;     // the lines that this move has won
    WonPrizes rewardlist;

    void uiInit() override {
        nodes["Button_get"].onTap([this] { openMissions(); });
        nodes["Button_preview"].onTap([this] { openPrizes(); });
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        nodes["Button_refresh"].onTap([this] { offerRefresh(); });
        nodes["Button_onekey"].onTap(
            [this] { flip<MSG_ACTIVITY_BEAUTYAUTOOPEN_RESP>(MSG_ACTIVITY_BEAUTYAUTOOPEN_REQ{}, notopennum()); });
        for (int position = 1; position <= CARDS; position++)
            back(position).onTap([this, position] {
                flip<MSG_ACTIVITY_BEAUTYOPEN_RESP>(MSG_ACTIVITY_BEAUTYOPEN_REQ{.pos = position}, 1);
            });
        on([this](const MSG_ACTIVITY_GETDATA_RESP& answer) {
            for (const ActivityData& record : answer.list)
                if (record.gmid == gmid) turnCards();
        });
        drawOnHoldings();
        if (oriargs["open"]["Mission"].toBool()) delayFunc([this] { openMissions(); });
    }

    void turnCards() {  // to the board that has arrived
        if (phase == Phase::Flipped) reveal();
        if (phase == Phase::Refreshed) turnBack(RESET_HIDELINETIME);
    }

    void onTuichu() override { showPrizes(); }  // prizes of cards that are still turning

    // --- the record ---
    int64_t flipItem() const { return conditionOf(ruleOf(FLIP_ITEM), ITEM); }
    Rules faces() const { return inPlaceOrder(reader->rulesOf(FACE)); }
    bool isUp(int position) const { return ruleOf(CARD, size_t(position - 1)).progress > 0; }

    int64_t notopennum() const {
        int64_t down = 0;
        for (int position = 1; position <= CARDS; position++) down += !isUp(position);
        return down;
    }

    // --- drawing ---
    Node& card(int position) { return nodes[{"Panel_card_", position}]; }
    Node& back(int position) { return card(position)["Image_cardbg"]; }

    void drawUI() override {
        const auto isReady = [](const Rule& rule) { return rule.ruletype < FIRST_OWN && claimable(rule); };
        nodes["Button_get"].setDot(std::any_of(reader->rule.begin(), reader->rule.end(), isReady), -8, -8);
        drawHeading(nodes["Text_time"]);
        nodes["Text_title"].setPicture({"res/icon/ActivitySupport/activitysupport_title_", tab()->Photoid, ".png"});
        drawHolding(nodes["Image_have_coin"], nodes["Text_have_num"], flipItem());
        nodes["Text_have_des"].setText(itemName(flipItem()));
        nodes["Text_get"].setText({g_getStrById(973 /*获得*/), itemName(flipItem())});
        nodes["Text_refresh_num"].setText(conditionOf(ruleOf(REFRESHES)) - ruleOf(REFRESHES).progress);
        drawPrice(nodes["Button_refresh"], {DIAMONDS, conditionOf(ruleOf(REFRESH_PRICE))});
        drawPrice(nodes["Button_onekey"], {flipItem(), notopennum()});
        drawTeam(nodes["Image_special"], faces(), grandPrize());
        if (phase == Phase::Idle) openInitFlipCard();
    }

    void openInitFlipCard() {
        phase = Phase::Idle;
        hideLines();
        for (int position = 1; position <= CARDS; position++) {
            back(position).setVisible(!isUp(position));
            if (isUp(position)) drawFace(position, ruleOf(TEMPLATE).progress);
        }
        for (size_t line = 0; line < std::size(GROUPS); line++)
            if (ruleOf(LINE, line).progress > 0) light(GROUPS[line]);
    }

    void drawFace(int position, int64_t mould) {
        card(position)["Image_cardhead"].setPicture(faceOf(faces(), kindAt(mould, position)));
    }

    void light(const CardLine& line) {
        for (size_t i = 0; i < 2; i++)
            nodes[{"Image_line_", line[i], "_", line[i + 1]}]["Image_light_line"].setVisible(true);
    }

    void hideLines() {
        for (const auto& segment : nodes["Panel_line"].children) (*segment)["Image_light_line"].setVisible(false);
    }

    // --- moves ---
    template <class Answer, class Request>
    void flip(const Request& request, int64_t cards) {
        if (phase != Phase::Idle || !holdsOr(Short::Offer, {{flipItem(), cards}})) return;
        const auto take = [page = ScreenRef(this), icons = faces()](const Answer& answer) {
            if (auto* const open = page.template as<UIActivitySupportCard>())
                open->takeMove(answer);
            else
                showWon(answer.rewardlist, icons);
        };
        const auto freeBoard = bound([this] {
            phase = Phase::Idle;
            drawUI();
        });
        if (g_submit(request, take, {.undo = freeBoard, .alone = true})) phase = Phase::Asked;
    }

    template <class Answer>
    void takeMove(const Answer& answer) {
        templateid = answer.templateid;
        cardlist = answer.cardlist;
        rewardlist = answer.rewardlist;
        awaitRecord(Phase::Flipped);
    }

    void awaitRecord(Phase waiting) {
        phase = waiting;
        const auto giveUp = [this] {
            showPrizes();
            openInitFlipCard();
        };
        _root.after(RECORD_PATIENCE, giveUp, WAITING);
    }

    void offerRefresh() {
        if (phase != Phase::Idle) return;
        const int64_t price = conditionOf(ruleOf(REFRESH_PRICE));
        if (ruleOf(REFRESHES).progress >= conditionOf(ruleOf(REFRESHES)))
            return g_showTipsById(2298 /*刷新次数已用完*/);
        if (notopennum() == CARDS) return g_showTipsById(2299 /*还没有翻开任何一张牌，不…*/);
        if (!holdsOr(Short::Offer, {{DIAMONDS, price}})) return;
        confirm(g_getStrById(2297 /*是否花费%s%s刷新？*/, {price, DIAMONDS}), [this] { refresh(); }, {.rich = true});
    }

    void refresh() {
        if (submit(MSG_ACTIVITY_BEAUTYREFRESH_REQ{}, [this] { awaitRecord(Phase::Refreshed); },
                   {.undo = [this] { phase = Phase::Idle; }, .costs = true}))
            phase = Phase::Asked;
    }

    // --- turning ---
    void beginTurning() {
        phase = Phase::Turning;
        _root.stop(WAITING);
    }

    void turn(int position, double lead, bool toBack) {
        const auto swap = [this, position, toBack] { back(position).setVisible(toBack); };
        card(position).setAnchor(.5f, .5f).run(
            sequence({wait(lead), scaleTo(.1f, 1, SCALEX_MINTIME), call(swap), scaleTo(1, 1, 0)}));
    }

    void sparkle(int position) {
        Node& place = card(position)["Panel_sparkle"];
        playEffect(place, 148, "animation", [&place] { playEffect(place, 148, "animation2"); });
    }

    std::vector<CardLine> wonLines() const {
        std::vector<CardLine> lines;
        for (const int64_t number : cardlist)
            if (number >= 1 && size_t(number) <= std::size(GROUPS)) lines.push_back(GROUPS[number - 1]);
        return lines;
    }

    void reveal() {
        beginTurning();
        const bool full = notopennum() == CARDS, paid = !rewardlist.empty();  // full: the record has the next board
        std::set<int> turning, sparkling;
        for (int position = 1; position <= CARDS; position++)
            if (back(position).visible() && (full || isUp(position))) turning.insert(position);
        for (const CardLine& line : wonLines()) sparkling.insert(line.begin(), line.end());

        const double lead = turning.size() > 1 || !sparkling.empty() ? COLOURBARTIME : 0;
        for (const int position : turning) {
            drawFace(position, full ? templateid : ruleOf(TEMPLATE).progress);
            turn(position, lead, false);
        }
        for (const int position : sparkling) sparkle(position);
        const auto lightLines = [this] {
            for (const CardLine& line : wonLines()) light(line);
        };
        const auto finish = [this, full, paid] {
            showPrizes();
            if (full)
                turnBack(paid ? RESET_ALL_HIDETIME : RESET_HIDELINETIME);
            else
                openInitFlipCard();
        };
        const double rest = paid ? HAS_REWARD_ENDTIME : full ? NO_REWARD_RESETTIME : NO_REWARD_ENDTIME;
        _root.run(sequence({wait(lead + SCALEX_MINTIME), call(lightLines), wait(rest), call(finish)}));
    }

    void turnBack(double lead) {
        beginTurning();
        for (int position = 1; position <= CARDS; position++)
            if (!back(position).visible()) turn(position, lead, true);
        _root.run(sequence({wait(lead + SCALEX_MINTIME), call([this] { hideLines(); }), wait(RESET_BACK_CARD),
                            call([this] { openInitFlipCard(); })}));
    }

    // --- popups ---
    void showPrizes() { showWon(std::exchange(rewardlist, {}), faces()); }

    static void showWon(const WonPrizes& won, const Rules& icons) {
        if (won.empty()) return;
        g_openDlgWithName(
            "UIActivitySupportReward", DlgManager::_window,
            {{"rewardlist", std::make_shared<WonPrizes>(won)}, {"icons", std::make_shared<Rules>(icons)}});
    }

    void openPrizes() const {
        const auto rules = [this](int64_t type) { return std::make_shared<Rules>(reader->rulesOf(type)); };
        g_openDlgWithName(
            "UIActivitySupportPrizes", DlgManager::_window,
            {{"prices", rules(FACE)}, {"rewards", rules(PRIZE)}, {"cards", rules(CARD)}, {"tempid", rules(TEMPLATE)}});
    }

    void openMissions() const {
        g_openDlgWithName("UIActivitySupportMission", DlgManager::_ui, {{"gmid", gmid}, {"aviewbase", aviewbase}},
                          PAGE_Z);
    }
};
SCREEN(UIActivitySupportCard)
