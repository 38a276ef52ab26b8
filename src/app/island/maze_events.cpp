// The cells of the maze that ask for a choice, and its two notices.
#include <cstdio>

#include "app/island/maze_widgets.h"
#include "frame/audio_utils.h"
#include "kit/celebrate.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/rewards.h"

using namespace maze;

// Answers the event on the cell `pos` with one choice. The board shows the rewards.
class MazeChoice : public UIBase {
protected:
    bool answered = false;

    virtual void showOutcome(int64_t choice, const std::vector<item::Award>&) = 0;

    void choose(int64_t choice) {
        if (answered) return;
        submit(MSG_MAZE_SELECTPOS_REQ{.openpos = _pos, .val = choice},
               [this, choice](const MSG_MAZE_SELECTPOS_RESP& answer) {
                   answered = true;
                   showOutcome(choice, answer.award);
               },
               {.alone = true});
    }

    void closeAfter(double seconds) {
        delayFunc([this] { close(); }, seconds);
    }

private:
    const int64_t _pos = _args["pos"].toInt();
};

// Four cards to bet on. Each has a stake, and the player gets a multiple of it back.
class UIMazeDivine : public MazeChoice {
    static constexpr int64_t CARDS = 4;
    int64_t chosen = preselected();

    static List::Pair priceOf(int64_t card) {
        const List price = g_tab<TAB_LabyrinthDivine>(card)->u_Price;
        return {price[0], price[1]};
    }

    // The most expensive card that the player can pay with something left over, else the cheapest one.
    static int64_t preselected() {
        std::vector<int64_t> cards = {1, 2, 3, 4};
        const auto worth = [](int64_t card) { return std::pair(priceOf(card).id, priceOf(card).count); };
        std::sort(cards.begin(), cards.end(), [&](int64_t a, int64_t b) { return worth(a) > worth(b); });
        for (const int64_t card : cards)
            if (heldOf(priceOf(card).id) > priceOf(card).count) return card;
        return cards.back();
    }

    Node& cardOf(int64_t card) { return nodes[{"Panel_card_", card}]; }

    void onInit() override {
        for (int64_t card = 1; card <= CARDS; card++) {
            cardOf(card)["Image_coin"].setPicture({"res/icon/Item/item_", priceOf(card).id, ".png"});
            cardOf(card)["Text_coin"].setText(g_getBigNumString(priceOf(card).count));
            cardOf(card).onTap([this, card] {
                if (answered || isPending<MSG_MAZE_SELECTPOS_REQ>()) return;
                chosen = card;
                drawUI();
            });
        }
        nodes["Button_3"].onTap([this] {
            if (!answered && holdsOr(Short::Offer, {priceOf(chosen)})) choose(chosen);
        });
        drawUI();
    }

    void drawUI() override {
        for (int64_t card = 1; card <= CARDS; card++) {
            cardOf(card)["Image_select"].setVisible(card == chosen);
            cardOf(card)["Panel_effect"].clear();
        }
        if (!answered) loopEffect(cardOf(chosen)["Panel_effect"], FINGER);
    }

    void showOutcome(int64_t card, const std::vector<item::Award>& award) override {
        char multiple[32];
        snprintf(multiple, sizeof multiple, "%.3g",
                 award.empty() ? 0 : percentOf(award.front().count, priceOf(card).count) / 100);
        drawUI();
        cardOf(card)["Image_card"].setVisible(false);
        cardOf(card)["Image_fold"].setVisible(true);
        cardOf(card)["Text_fold"].setVisible(true).setText(g_getStrById(1397 /*%s倍*/, {std::string(multiple)}));
        closeAfter(1);
    }
};
SAMPLE(UIMazeDivine, {{"pos", 1}})
SCREEN(UIMazeDivine)

// The question `parm` with its three answers.
class UIMazeEvent : public MazeChoice {
    const RowOf<TAB_LabyrinthProblem> problem = g_tab<TAB_LabyrinthProblem>(_args["parm"].toInt());
    int64_t given = 0;

    void onInit() override {
        nodes["Text_problem"].setText(problem->s_Problem);
        drawUI();
    }

    void drawUI() override {
        const std::vector<std::string_view> answers = {problem->s_Answer1, problem->s_Answer2, problem->s_Answer3};
        nodes["ListView_all_hero"].fill(answers, [this](Node& row, std::string_view words, int index) {
            const int64_t number = index + 1;
            row["Text_answer"].setText(words);
            row["Image_right"].setVisible(answered && number == problem->correct);
            row["Image_wrong"].setVisible(number == given && number != problem->correct);
            row.onTap([this, number] { choose(number); });
        });
    }

    void showOutcome(int64_t choice, const std::vector<item::Award>& award) override {
        given = choice;
        drawUI();
        if (!award.empty()) closeAfter(.8);
    }
};
SAMPLE(UIMazeEvent, {{"pos", 2}, {"parm", 2}})
SCREEN(UIMazeEvent)

// The chest `parm`, which a key opens.
class UIMazeOpenBox : public MazeChoice {
    const int64_t parm = _args["parm"].toInt();

    void onInit() override {
        std::vector<item::Award> contents;
        for (const List::Pair& one : g_tab<TAB_LabyrinthTreasure>(parm)->u_ShowItem.pairs())
            contents.push_back({.configid = one.id, .count = one.count});
        showRewards(nodes["ListView_item"], std::move(contents));
        const int64_t keys = mazeData().InterfaceData.keynum;
        nodes["Text_key_num"].setText(g_getStrById(1264 /*%s/%s*/, {keys, 1}));
        nodes["Button_relinquish"].onTap([this, keys] {
            if (keys > 0)
                choose(parm);
            else
                g_showTipsById(1649 /*没有钥匙*/);
        });
    }

    void showOutcome(int64_t, const std::vector<item::Award>&) override { closeAfter(.5); }
};
SAMPLE(UIMazeOpenBox, {{"pos", 21}, {"parm", 1}})
SCREEN(UIMazeOpenBox)

// What the layer that was just left has given: `reward`.
class UIMazeGet : public UIBase {
    void onInit() override {
        holdEffect(nodes["Panel_win_effect"], 78, "animation_1");
        celebrate(_root);
        nodes["ListView_reward"].fill(*_args["reward"].to<std::vector<Pick>>(), [](Node& row, const Pick& pick) {
            const auto item = g_tab<TAB_Item>(pick.item);
            row["Image_item"].setPicture({"res/icon/Item/item_", item->Icon, ".png"});
            row["Text_item_name"].setText(item->s_Name);
            row["Text_item_num"].setText(g_getBigNumString(pick.itemnum));
        });
    }
};
SAMPLE(UIMazeGet, {{"reward", std::make_shared<std::vector<Pick>>(std::vector<Pick>{
                                  {.item = GOLD, .itemnum = 21000}, {.item = RUNE_ESSENCE, .itemnum = 51}})}})
SCREEN(UIMazeGet)

class UIMazeEnd : public UIBase {
    void onInit() override {
        AudioUtils::playEffect("win");
        holdEffect(nodes["Panel_win_effect"], VICTORY_TITLE, "animation_1");
        celebrate(_root);
    }
};
SCREEN(UIMazeEnd)
