#include <cmath>

#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/choice.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"

namespace {
using namespace diceBoard;

constexpr int SQUARES = 30, FACES = 6;

int64_t buildingOf(const Rule& square) { return conditionOf(square, BUILDING); }  // 0: the square holds an item

Words buildingPicture(const Rule& square) {
    return {"res/icon/ActivityArtifact/activityartifact_event_", buildingOf(square), ".png"};
}

Words diePicture(bool red, int64_t points) { return {red ? "look/dice_red_" : "look/dice_white_", points}; }

// The dice board: the player's figure walks a ring of squares, and the buildings on which it stops can be fought.
class UIActivityArtifact : public GamePage {
public:
    void redSpeet(int64_t points) { throwDie(true, {points}); }

private:
    bool _redSelected = false, _moving = false;
    int _position = 0;                  // 0: the start stone
    std::vector<item::Award> _pending;  // rewards of this throw, shown when the figure arrives
    ClipPlayer* _figure = nullptr;

    Node& squareAt(int number) { return number ? nodes[{"Panel_rock_", number}] : nodes["Image_start_rock"]; }
    Rule squareRule(int number) const { return ruleOf(SQUARE, size_t(number - 1)); }

    Rule dieRule(bool red) const {
        for (const Rule& die : reader->rulesOf(DIE))
            if ((conditionOf(die, COLOUR) != WHITE) == red) return die;
        return {};
    }

    void uiInit() override {
        for (int number = 1; number <= SQUARES; number++)
            squareAt(number).show(nodes["Panel_rock"].clone()).setVisible(true);
        _figure = ClipPlayer::of(stand(nodes["Panel_hero"], g_player.modelid, .2f));
        _figure->speed(.8);
        nodes["Panel_white_touch"].onTap([this] { tapDie(false); });
        nodes["Panel_red_touch"].onTap([this] { tapDie(true); });
        nodes["Button_add"].onTap([this] { offerRedDie(); });
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        nodes["Button_place"].onTap([this] { showList(!nodes["Panel_landmark"].visible()); });
        for (const char* statue : {"Image_god_home", "Panel_mask"}) nodes[statue].onTap([this] { tapStatue(); });
        showList(false);
    }

    void onTuichu() override { g_award(std::exchange(_pending, {})); }

    void drawUI() override {
        if (_moving) return;
        drawHeading(nodes["Text_time"]);
        drawDice();
        std::vector<int> buildings;
        for (int number = 1; number <= SQUARES; number++) {
            drawSquare(number);
            if (buildingOf(squareRule(number))) buildings.push_back(number);
        }
        nodes["ListView_mark"].fill(buildings, [this](Node& cell, int number) { drawListed(cell, number); });
        drawStatue(orEmpty(reader->lastRule(SQUARE)));
        _position = int(within(ruleOf(POSITION).progress, 0, SQUARES));
        nodes["Panel_hero"].setAnchor(.5f, 0).setPosition(standingPoint(_position));
    }

    void drawDice() {
        nodes["Text_number_white"].setText(dieRule(false).progress);
        nodes["Text_number_red"].setText(dieRule(true).progress);
        nodes["Image_big_nuamber_bg"].setVisible(!_redSelected);
        nodes["Image_red_number_bg"].setVisible(_redSelected);
        nodes["Text_time_huifu"].setText(g_getStrById(_redSelected ? 2464 /*剩余可购买：*/ : 2341 /*下一枚白骰子：*/));
        Node& note = nodes["Text_huifu_time"];
        const Rule purchase = ruleOf(PURCHASE);
        const int64_t nextDie = ruleOf(RECOVERY).progress;
        if (!_redSelected && nextDie > 0) return countdown(note, nextDie);
        stopCountdown(note);
        note.setText(_redSelected ? g_getStrById(2465 /*%s次*/, {conditionOf(purchase) - purchase.progress}) : "已满");
    }

    void drawSquare(int number) {
        constexpr int64_t WON = 63;
        constexpr int FAR_FROM = 9, FAR_TO = 23;
        Node& cell = squareAt(number);
        const Rule square = squareRule(number);
        const bool building = buildingOf(square), far = number >= FAR_FROM && number <= FAR_TO;
        cell["Image_rock_1"].setVisible(!far);
        cell["Image_rock_2"].setVisible(far);
        cell["Image_build"].setVisible(building).setGrey(!square.progress);
        cell["Image_won"].setVisible(building && square.rewardstatus);
        cell["Image_item"].setVisible(!building);
        cell["Text_number"].setVisible(!building);
        cell["Panel_rock_effect"].clear();
        if (building) {
            cell["Image_build"].setPicture(buildingPicture(square));
            cell["Panel_item_touch"].onTap([this, number] { openFight(squareRule(number)); });
            if (square.rewardstatus) loopEffect(cell["Panel_rock_effect"], WON).setScale(.3f);
            return;
        }
        const item::Award prize = firstAward(square.award);
        cell["Image_item"].setPicture(iconPath(g_tab<TAB_Item>(prize.configid)->Icon));
        cell["Text_number"].setText(g_getBigNumString(prize.count));
        g_showItemTips(cell["Panel_item_touch"], prize.configid);
    }

    void drawListed(Node& cell, int number) {
        constexpr int64_t POINTER = 72;
        const Rule square = squareRule(number);
        cell["Image_picture_small"].setPicture(buildingPicture(square)).setGrey(!square.progress);
        cell["Text_name"].setText(square.describe);
        cell["Image_jihuo_angle"].setVisible(square.rewardstatus);
        cell.onTap([this, square, number] {
            if (square.progress)
                openFight(square);
            else
                pointAt(number, POINTER);
        });
    }

    void drawStatue(const Rule& fight) {
        constexpr int64_t SEALED = 166;
        nodes["Image_picture_big"].setPicture(buildingPicture(fight)).setGrey(!fight.progress);
        nodes["Image_jihuo_circle"].setVisible(fight.rewardstatus);
        nodes["Image_lock"].setVisible(!fight.progress);
        nodes["Text_six_unlock"].setText(fight.progress ? fight.describe : "攻克全部建筑后开启");
        nodes["Panel_god_effect"].clear();
        if (!fight.progress) loopEffect(nodes["Panel_god_effect"], SEALED).setScale(.3f);
    }

    void showList(bool out) { nodes["Panel_landmark"].setVisible(out).setOpacity(0).run(fadeTo(1, .2)); }
    void update() override { nodes["Image_arrow"].setScale(nodes["Panel_landmark"].visible() ? -1 : 1, 1); }
    void pointAt(int number, int64_t effect) { playEffect(squareAt(number)["Panel_effect"], effect).setScale(.5f); }

    void tapStatue() {
        constexpr int64_t STILL_STANDING = 127;
        for (int number = 1; number <= SQUARES; number++)
            if (const Rule square = squareRule(number); buildingOf(square) && !square.rewardstatus)
                pointAt(number, STILL_STANDING);
        const Rule fight = orEmpty(reader->lastRule(SQUARE));
        if (fight.progress)
            openFight(fight);
        else
            g_showTipsById(2404 /*攻克全部建筑后开启*/);
    }

    void openFight(const Rule& square) {
        g_openDlgWithName("UIActivityArtifactFight", DlgManager::_window,
                          {{"gmid", gmid},
                           {"data", std::make_shared<Rule>(square)},
                           {"worldLv", ruleOf(WORLD).progress},
                           {"aviewbase", aviewbase}});
    }

    void tapDie(bool red) {
        if (_moving) return;
        if (std::exchange(_redSelected, red) != red) {
            play(red ? "move_change_red" : "move_change_white");
            return drawDice();
        }
        if (dieRule(red).progress <= 0) return g_showTipsById(2457 /*骰子不足*/);
        if (red)
            g_openDlgWithName("UIActivityArtifactSelect");
        else if (!g_manager->isHastyTap())  // the last throw's result is shown first
            throwDie(false, {});
    }

    void offerRedDie() {
        const Rule purchase = ruleOf(PURCHASE);
        if (_moving) return;
        if (purchase.progress >= conditionOf(purchase)) return g_showTipsById(891 /*已达到购买上限*/);
        const int64_t next = purchase.progress + 1, item = conditionOf(purchase, ITEM);
        const int64_t price =
            next <= RISING_PURCHASES ? conditionOf(purchase, PRICE) * next : conditionOf(purchase, LATER_PRICE);
        const auto buy = [this, purchase, item, price] {
            if (holdsOr(Short::Offer, {{item, price}})) operate(purchase);
        };
        confirm(g_getStrById(2433 /*是否花费%s%s购买？*/, {item, price}), buy, {.rich = true});
    }

    void throwDie(bool red, std::vector<int64_t> points) {
        if (_moving) return;
        operateThen(dieRule(red), std::move(points), [this, red](const Operated& answer) {
            if (answer.returnparam.empty() || answer.returnparam[0] <= 0) return g_award(answer.award);
            _pending = answer.award;
            _moving = true;
            roll(red, int(std::min<int64_t>(answer.returnparam[0], SQUARES)));
        });
    }

    void roll(bool red, int points) {
        constexpr int64_t ROLL = 162;
        constexpr double TUMBLE = .6;
        Node& die = nodes["Image_roll"].setVisible(true).setRotation(0);
        const auto turn = [&die, red](float part) { die.setPicture(diePicture(red, int(part * 10) * 5 % FACES + 1)); };
        const auto land = [this, &die, red, points] {
            die.setPicture(diePicture(red, points));
            playEffect(nodes["Panel_roll_effect"], ROLL, Words{red ? "red_" : "white_", points}.text,
                       [this, &die, points] {
                           die.setVisible(false);
                           _figure->play("move", true);
                           walk(points);
                       });
        };
        die.run(sequence({together({during(TUMBLE, turn), eased(rotateTo(720, TUMBLE), Ease::Out)}), call(land)}));
    }

    Point standingPoint(int number) {
        const Point middle = nodes["Panel_board"].fromStage(squareAt(number).centre());
        return {middle.x, middle.y - 18};
    }

    void walk(int steps) {
        constexpr float SPEED = 100;
        if (steps == 0) return arrive();
        const Point from = standingPoint(_position);
        _position = _position % SQUARES + 1;
        const Point to = standingPoint(_position);
        if (std::abs(to.x - from.x) > 1) _figure->mirrored(to.x < from.x);
        const double seconds = std::hypot(to.x - from.x, to.y - from.y) / SPEED;
        nodes["Panel_hero"].run(sequence({moveTo(to, seconds), call([this, steps] { walk(steps - 1); })}));
    }

    void arrive() {
        _figure->play("holdon", true);
        _moving = false;
        if (const Rule square = squareRule(_position); buildingOf(square) && !square.rewardstatus) {
            Rule& reachedNow = *reader->ruleAt(square.index);
            reachedNow.progress = std::max<int64_t>(reachedNow.progress, 1);
            openFight(reachedNow);
        }
        g_award(std::exchange(_pending, {}));
        drawUI();
    }
};
SCREEN(UIActivityArtifact)

// The player chooses the points that a red die will show.
class UIActivityArtifactSelect : public UIBase {
    Choice points;

    void onInit() override {
        for (int face = 1; face <= FACES; face++) points.add(nodes[{"Image_dice_", face}], face);
        nodes["Button_Sure"].onTap([this] {
            if (!points.value()) return g_showTipsById(2408 /*请选择点数*/);
            if (auto* board = g_manager->find<UIActivityArtifact>("UIActivityArtifact"))
                board->redSpeet(points.value());
            close();
        });
    }
};
SCREEN(UIActivityArtifactSelect)
}  // namespace
