// Packs of one fixed reward and three that the player picks.
#include "app/activity/games/game_page.h"
#include "app/activity/gifts/offer_page.h"
#include "frame/game_user_default.h"
#include "kit/choice.h"

namespace {
using Pick = activity::ActivityReward;
constexpr size_t SLOTS = 3;  // counted from 1

Pick pickOf(const Rule& pack, size_t slot) { return slot < pack.award.size() ? pack.award[slot] : Pick(); }

std::vector<Pick> poolOf(const Rule& pack, size_t slot) {  // what can be chosen; empty if the slot has no choice
    return slot <= pack.rewardpool.size() ? pack.rewardpool[slot - 1].award : std::vector<Pick>();
}

bool isFilled(const Rule& pack) {
    for (size_t slot = 1; slot <= SLOTS; slot++)
        if (!pickOf(pack, slot).configid && !poolOf(pack, slot).empty()) return false;
    return true;
}

void showPick(Node& box, const Pick& pick) {
    box.clear();
    if (pick.configid) showIcon(box, itemIcon(pick.configid, pick.count));
}

// The list of packs. Those whose slots are filled come first, sold ones last.
class UIActivityTitlePrivate : public OfferPage {
    void drawUI() override {
        nodes["Image_activity_show"].setPicture(bannerPath(tab()->Pictureid));
        countdown(nodes["Text_residuals"], reader->endtime,
                  {.text = 1405 /*剩余时间：%s*/, .over = 1841 /*活动已结束*/, .overAlone = true});
        const auto order = [](const Rule& pack) { return soldOut(pack) ? 2 : isFilled(pack) ? 0 : 1; };
        nodes["ListView_rally"].fill(sortedRules(reader->rule, order),
                                     [this](Node& row, const Rule& pack) { drawRow(row, pack); });
        markSeen();
    }

    void markSeen() const {
        GameUserDefault::setString(Words{name(), "_Button_crossing", tabKey(*reader), "_", g_player.id}.text,
                                   Words{"false_", reader->endtime}.text);
        PushManager::push();
    }

    void drawRow(Node& row, const Rule& pack) {
        const bool priced = soldOut(pack) || isFilled(pack);
        row["Text_mission"].setText(pack.describe);
        row["Text_surplus"].setText(limitOf(pack));
        drawItemSlot(row["Panel_fixed"], firstAward(pack.award));
        drawOffer(row["Button_get"].setVisible(priced), row["Text_get"], offerFor(pack));
        row["Button_go"].setVisible(!priced).onTap([this, pack] { choose(pack, 1); });
        for (size_t slot = 1; slot <= SLOTS; slot++) drawSlot(row[{"Panel_unfixed_", slot}], pack, slot);
    }

    void drawSlot(Node& place, const Rule& pack, size_t slot) {
        const Pick pick = pickOf(pack, slot);
        place.setVisible(pick.configid || !poolOf(pack, slot).empty());
        const Fn fromFirst = [this, pack] { choose(pack, 1); }, fromThis = [this, pack, slot] { choose(pack, slot); };
        place["Button_plus"].setVisible(!pick.configid).onTap(fromFirst);
        place["Button_change"].setVisible(pick.configid != 0).onTap(fromFirst);
        showPick(place["Panel_item"], pick);
        onHold(place["Panel_item"], .7, fromThis,
               pick.configid ? [pick] { openItemDetails(pick.configid); } : fromThis);
    }

    void choose(const Rule& pack, size_t slot) const {
        if (soldOut(pack)) return g_showTipsById(3327 /*已售罄*/);
        g_openDlgWithName("UIActivityTitlePrivateChoose", DlgManager::_window,
                          {{"gmid", gmid}, {"rule", std::make_shared<Rule>(pack)}, {"temp", slot}});
    }
};

// Opened with the activity's `gmid`, the pack as `rule` and `temp`, the slot that is selected first.
class UIActivityTitlePrivateChoose : public UIBase {
    const int64_t gmid = _args["gmid"].toInt();
    const Rule pack = *_args["rule"].to<Rule>();
    size_t selected = size_t(std::clamp<int64_t>(_args["temp"].toInt(1), 1, SLOTS));
    std::vector<int64_t> choices = std::vector<int64_t>(SLOTS);  // places in the pools, from 1; 0: none

    void onInit() override {
        for (size_t slot = 1; slot <= SLOTS; slot++) {
            choices[slot - 1] = placeOf(pickOf(pack, slot), poolOf(pack, slot));
            nodes[{"Panel_unfixed_", slot}]["Panel_item"].onTap([this, slot] {
                selected = slot;
                drawUI();
            });
        }
        nodes["Button_sure"].onTap([this] {
            submit(activity::MSG_ACTIVITY_OPERATION_REQ{.gmid = gmid, .index = pack.index, .param = choices},
                   [this] { close(); }, {.alone = true});
        });
        drawUI();
    }

    static int64_t placeOf(const Pick& pick, const std::vector<Pick>& pool) {
        for (size_t place = pool.size(); place > 0; place--)
            if (pool[place - 1].configid == pick.configid && pool[place - 1].count == pick.count) return int64_t(place);
        return 0;
    }

    void drawUI() override {
        for (size_t slot = 1; slot <= SLOTS; slot++) {
            Node& place = nodes[{"Panel_unfixed_", slot}];
            const size_t choice = size_t(choices[slot - 1]);
            place["Image_choose"].setVisible(slot == selected);
            showPick(place["Panel_item"], choice ? poolOf(pack, slot)[choice - 1] : Pick());
        }
        nodes["ListView_equip"].fill(poolOf(pack, selected), [this](Node& cell, const Pick& candidate, int index) {
            showPick(cell["Panel_icon"], candidate);
            cell["Image_black"].setVisible(choices[selected - 1] == index + 1);
            const auto choose = [this, index] {
                choices[selected - 1] = index + 1;
                drawUI();
            };
            onHold(cell, .5, choose, [candidate] { openItemDetails(candidate.configid); });
        });
    }
};

std::shared_ptr<Rule> samplePack() {
    const activity::ActivityRewardPool pool{.award = {{.configid = SUMMON_SCROLL, .count = 10},
                                                      {.configid = SENIOR_SCROLL, .count = 2},
                                                      {.configid = BREAK_STONE, .count = 500},
                                                      {.configid = 1011, .count = 20},
                                                      {.configid = SUMMON_CRYSTAL, .count = 1},
                                                      {.configid = 1005, .count = 3}}};
    return std::make_shared<Rule>(
        Rule{.index = 1,
             .award = {{.configid = DIAMONDS, .count = 300}, {.configid = SENIOR_SCROLL, .count = 2}},
             .rewardpool = {pool, pool, pool}});
}
}  // namespace

SCREEN(UIActivityTitlePrivate)
SAMPLE(UIActivityTitlePrivateChoose, {{"gmid", 105501}, {"rule", samplePack()}})
SCREEN(UIActivityTitlePrivateChoose)
