// The prizes of the card board: all that can be won, and those that were just won.
#include "app/activity/ActBase.h"
#include "app/activity/support/card_faces.h"
#include "kit/celebrate.h"
#include "kit/companion_widgets.h"
#include "kit/effect.h"
#include "kit/rewards.h"
#include "platform/clips/clip_player.h"

using namespace cardBoard;
using Prize = TAB_ActivityHeartenPrice;

static constexpr int64_t GRAND = 1, LOWEST_TIER = 4;
static std::string tierText(int64_t tier) { return g_getStrById(2228 /*特等奖*/ + tier - 1); }

static std::vector<const Prize*> prizesOf(int64_t tier) {
    return g_tabSrc<Prize>([tier](const Prize& prize) { return prize.PriceType == tier; });
}

static const Rule& numbered(const Rules& rules, int64_t place) {  // from 1
    return orEmpty(place >= 1 && size_t(place) <= rules.size() ? &rules[size_t(place - 1)] : nullptr);
}

Rules inPlaceOrder(Rules rules) {
    std::stable_sort(rules.begin(), rules.end(), [](const Rule& one, const Rule& other) {
        return conditionOf(one, POSITION) < conditionOf(other, POSITION);
    });
    return rules;
}

Words faceOf(const Rules& faces, int64_t kind) {
    return companionPicture("activity_", conditionOf(numbered(faces, kind)));
}

void drawTeam(Node& panel, const Rules& faces, const Prize& prize) {
    for (size_t i = 0; i < 3; i++)
        panel[{"Image_specialcard_", int64_t(i + 1)}].setPicture(prize.u_Team[i] ? faceOf(faces, prize.u_Team[i]) : "");
}

const Prize& grandPrize() {
    const std::vector<const Prize*> grand = prizesOf(GRAND);
    return orEmpty(grand.empty() ? nullptr : grand[0]);
}

static Value sampleRules(int64_t type) {
    const ActivityPtr board = findActivity({activities::CardFlip, 0});
    return std::make_shared<Rules>(board ? board->rulesOf(type) : Rules());
}

// Opened with the board's rules: `prices` the faces, `rewards` the prizes, `cards` and `tempid`.
class UIActivitySupportPrizes : public UIBase {
    const Rules faces = inPlaceOrder(*_args["prices"].to<Rules>()), cards = inPlaceOrder(*_args["cards"].to<Rules>());
    const Rules rewards = *_args["rewards"].to<Rules>();
    const int64_t templateid = numbered(*_args["tempid"].to<Rules>(), 1).progress;

    void onInit() override {
        Node& grand = nodes["Panel_special_award"];
        drawPrize(grand, grand["ListView_reward"], grandPrize());
        std::vector<int64_t> tiers;
        for (int64_t tier = GRAND + 1; tier <= LOWEST_TIER; tier++)
            if (!prizesOf(tier).empty()) tiers.push_back(tier);
        nodes["ListView_chapter_reward"].fill(tiers, [this](Node& panel, int64_t tier) {
            panel["Text_award"].setText(tierText(tier));
            panel["ListView_award"].fill(prizesOf(tier), [this](Node& row, const Prize* prize) {
                drawPrize(row, row["ListView_award_item"], *prize);
            });
        });
    }

    void drawPrize(Node& row, Node& items, const Prize& prize) const {
        drawTeam(row, faces, prize);
        showRewards(items, awardsOf(numbered(rewards, prize.id).award));
        row["Image_get"].setVisible(isWon(prize));
    }

    bool isWon(const Prize& prize) const {
        const auto isUp = [this](int position) { return numbered(cards, position).progress != 0; };
        return std::any_of(std::begin(GROUPS), std::end(GROUPS), [&](const CardLine& line) {
            return std::all_of(line.begin(), line.end(), isUp) && matches(prize, kindsOn(templateid, line));
        });
    }
};
SCREEN(UIActivitySupportPrizes)
SAMPLE(UIActivitySupportPrizes, {{"prices", sampleRules(FACE)},
                                 {"rewards", sampleRules(PRIZE)},
                                 {"cards", sampleRules(CARD)},
                                 {"tempid", sampleRules(TEMPLATE)}})

// Opened with `rewardlist`, the lines that have paid, and `icons`, the faces.
class UIActivitySupportReward : public UIBase {
    WonPrizes won = *_args["rewardlist"].to<WonPrizes>();
    const Rules faces = *_args["icons"].to<Rules>();

    void onInit() override {
        constexpr size_t IN_VIEW = 3;
        celebrate(nodes);
        ClipPlayer::of(holdEffect(nodes["Panel_title_effect"], 149, "animation"))->queue("animation2", true);
        std::stable_sort(won.begin(), won.end(), g_sort_table_min(&activity::BeautyReward::rewardtype));
        Node& list = nodes["Panel_action"]["ListView_reward"];
        list.fill(won, [this](Node& row, const activity::BeautyReward& line) {
            const Prize& prize = orEmpty(prizeFor(line.cards));
            row["Text_special_award"].setText(tierText(prize.PriceType));
            drawTeam(row, faces, prize);
            showRewards(row["ListView_reward"], awardsOf(line.award));
        });
        if (won.size() > IN_VIEW) delayFunc([&list] { list.scrollTo(100, .3); }, 1);
    }
};
SCREEN(UIActivitySupportReward)
KIND(UIActivitySupportReward, Result)
SAMPLE(UIActivitySupportReward,
       {{"rewardlist", std::make_shared<WonPrizes>(WonPrizes{
                           {.rewardtype = 3,
                            .cards = {2, 1, 1},
                            .award = {{.configid = 1034, .count = 10}, {.configid = GOLD, .count = 50000}}},
                           {.rewardtype = 1, .cards = {1, 1, 1}, .award = {{.configid = 1037, .count = 10}}}})},
        {"icons", sampleRules(FACE)}})
