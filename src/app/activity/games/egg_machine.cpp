#include "app/activity/games/game_page.h"
#include "kit/choice.h"
#include "tables/common.h"

using namespace activity;

namespace {
constexpr size_t SLOTS = 35, CENTRE = 18;

MSG_ACTIVITY_TWISTEDEGGINFO_RESP& machine() { return ActivityCache->EggData; }
bool isChosen() { return machine().jackpot.size() == SLOTS; }

const EggReward* grandPrize() {
    for (const EggReward& option : machine().bigreward)
        if (option.id == machine().chooseitem) return &option;
    return nullptr;
}

const TwistedeggGrid* openedAt(size_t slot) {
    for (const TwistedeggGrid& opened : machine().gridlist)
        if (opened.pos == int64_t(slot) && isChosen()) return &opened;
    return nullptr;
}

bool holdsGrandPrize(const TwistedeggGrid* opened) {
    const EggReward* const grand = grandPrize();
    return opened && grand && machine().getbigreward == 1 && opened->itemid == grand->itemid &&
           opened->itemnum == grand->itemnum;
}

// What a slot shows. Until the player has chosen the grand prize, the pool lies open around the centre. Afterwards only
// opened slots show their prize.
std::optional<item::Award> prizeAt(size_t slot) {
    if (const TwistedeggGrid* opened = openedAt(slot)) return awardOf(opened->itemid, opened->itemnum);
    const size_t entry = slot < CENTRE ? slot - 1 : slot - 2;
    if (isChosen() || slot == CENTRE || entry >= machine().jackpot.size()) return std::nullopt;
    return awardOf(machine().jackpot[entry].itemid, machine().jackpot[entry].itemnum);
}

// The egg machine: covered slots are opened until the chosen grand prize comes out, then the next pass begins.
class UIActivityEgg : public GamePage {
    Words skin(const char* part) const {
        return {"res/icon/UIActivityEgg/activityegg_", part, "_", reader->picture, ".png"};
    }

    void uiInit() override {
        nodes["Image_big_bg"].setPicture({"res/images/UIActivityEgg/activityegg_bg_", reader->picture, ".png"});
        nodes["Image_1"].setPicture(skin("sbg"));
        nodes["Image_4"].setPicture(skin("frame"));
        nodes["Button_question"].onTap([] { g_openDlgWithName("UIActivityEggShow"); });
        nodes["Button_propadd"].onTap([] { g_showItemNotEnough(machine().costitemid); });
        nodes["Panel_choose"].onTap([this] {
            if (isOut())
                offerNextPass();
            else
                g_openDlgWithName("UIActivityEggReward");
        });
        offerLocalReport(nodes["Button_look"], machine().sinfo.effectid);
        drawOn<MSG_ACTIVITY_TWISTEDEGGINFO_RESP>();
        drawOnHoldings();
        send(MSG_ACTIVITY_TWISTEDEGGINFO_REQ{});
        _root.every(1, [this] { drawTime(); });
    }

    static bool isOut() { return isChosen() && machine().getbigreward == 1; }
    void drawTime() { nodes["Text_rebate_price"].setText(g_getLeaveTimeH(machine().endtime - g_server_time)); }

    void drawUI() override {
        if (machine().jackpot.empty()) return;
        drawTime();
        nodes["Text_turn"].setText(g_getStrById(2115 /*第%s轮*/, {machine().rounds}));
        drawHolding(nodes["Image_prop"], nodes["Text_propnum"], machine().costitemid);
        const EggReward* const grand = grandPrize();
        nodes["Panel_big_item"].clear();
        if (grand) showIcon(nodes["Panel_big_item"], itemIcon(grand->itemid, grand->itemnum));
        nodes["Image_use"].setVisible(isOut());
        nodes["Text_step"].setText(isOut()      ? "点击大奖进入下一轮"
                                   : isChosen() ? "打开扭蛋，找出大奖"
                                                : g_getStrById(2122 /*请先选择大奖*/));
        nodes["ListView_draw"].fillCells(SLOTS, [this](Node& cell, int index) { drawSlot(cell, size_t(index) + 1); });
    }

    void drawSlot(Node& cell, size_t slot) {
        constexpr int64_t GRAND = 66;
        const std::optional<item::Award> prize = prizeAt(slot);
        const bool grand = holdsGrandPrize(openedAt(slot));
        cell["Image_cover"].setVisible(!prize).setPicture(skin("lid"));
        cell["Image_cover_over"].setVisible(grand);
        cell["Panel_item_show"].clear();
        cell["Panel_effect"].clear();
        if (prize) showIcon(cell["Panel_item_show"], itemIcon(*prize));
        if (grand) loopEffect(cell["Panel_effect"], GRAND).setScale(.4f);
        if (openedAt(slot) && !grand) return g_showItemTips(cell, prize->configid);
        cell.onTap([this, slot, grand] {
            if (grand)
                offerNextPass();
            else
                getrewardFunc(slot);
        });
    }

    void offerNextPass() {
        const auto begun = [this] {
            machine().getbigreward = 0;
            drawUI();
        };
        confirm(g_getStrById(2172 /*进入下一轮后，本轮剩余奖…*/),
                [this, begun] { submit(MSG_ACTIVITY_TWISTEDEGGNEXT_REQ{}, begun); });
    }

    void getrewardFunc(size_t slot) {
        const int64_t token = machine().costitemid, diamonds = machine().costdiamod;
        if (isPending<MSG_ACTIVITY_TWISTEDEGGREWARD_REQ>()) return;
        if (!isChosen()) return g_showTipsById(2122 /*请先选择大奖*/);
        if (heldOf(token) >= machine().costitemnum) return openSlot(slot);
        if (diamonds <= 0 || g_player.diamond < diamonds) return g_showItemNotEnough(token);
        confirm(g_getStrById(2123 /*是否花费%s%s抽取？*/, {DIAMONDS, diamonds}), [this, slot] { openSlot(slot); },
                {.rich = true});
    }

    void openSlot(size_t slot) {
        submit(MSG_ACTIVITY_TWISTEDEGGREWARD_REQ{.pos = int64_t(slot)},
               [this](const MSG_ACTIVITY_TWISTEDEGGREWARD_RESP& answer) {
                   auto& won = machine().getbigrewardid;
                   won.insert(won.end(), answer.getbigrewardid.begin(), answer.getbigrewardid.end());
                   machine().gridlist = answer.gridlist;
                   machine().jackpot = answer.jackpot;
                   machine().costdiamod = answer.costdiamod;
                   machine().getbigreward = answer.getbigreward;
                   drawUI();
                   g_award(answer.award);
               },
               {.alone = true, .costs = true});
    }
};
SCREEN(UIActivityEgg)

// The choice of the grand prize.
class UIActivityEggReward : public UIBase {
    bool picked = false;
    Choice choice{[this] { picked = true; }};

    static bool isLocked(const EggReward& option) {
        const auto& won = machine().getbigrewardid;
        return option.rounds > machine().rounds + (machine().getbigreward == 1) ||
               std::count(won.begin(), won.end(), option.id);
    }

    static std::vector<EggReward> options() {
        const auto order = [](const EggReward& option) {
            return std::tuple(option.rounds, -g_tab<TAB_Item>(option.itemid)->Quality, option.id);
        };
        std::vector<EggReward> all = machine().bigreward;
        std::sort(all.begin(), all.end(), [&](const EggReward& a, const EggReward& b) { return order(a) < order(b); });
        return all;
    }

    void onInit() override {
        choice.choose(machine().chooseitem);
        choice.may = [](int64_t id) {
            const auto& all = machine().bigreward;
            return std::any_of(all.begin(), all.end(),
                               [id](const EggReward& one) { return one.id == id && !isLocked(one); });
        };
        nodes["ListView_choose"].fill(options(), [this](Node& cell, const EggReward& option) {
            showIcon(cell["Panel_item"], itemIcon(option.itemid, option.itemnum));
            cell["Text_itemname"].setText(g_getStrById(2115 /*第%s轮*/, {option.rounds}));
            cell["Image_lockback"].setVisible(isLocked(option));
            cell["Image_now_select"].setVisible(option.id == machine().chooseitem);
            choice.add(cell, option.id, [id = option.itemid] { openItemDetails(id); });
        });
        nodes["Button_confirm"].onTap([this] {
            if (picked)
                choose();
            else
                close();
        });
    }

    void choose() {
        submit(MSG_ACTIVITY_TWISTEDEGGCHOOSE_REQ{.chooseitem = choice.value()},
               [](const MSG_ACTIVITY_TWISTEDEGGCHOOSE_RESP& answer) {
                   machine().chooseitem = answer.chooseitem;
                   machine().rounds = answer.rounds;
                   machine().gridlist = answer.gridlist;
                   machine().jackpot = answer.jackpot;
                   if (UIBase* page = g_manager->find("UIActivityEgg")) page->drawUI();
                   send(MSG_ACTIVITY_TWISTEDEGGINFO_REQ{});
               },
               {.hide = true});
    }
};
SCREEN(UIActivityEggReward)

// What the machine holds, how much of it is drawn, and its rules.
class UIActivityEggShow : public UIBase {
    void onInit() override {
        std::vector<PoolLine> lines;
        std::map<int64_t, size_t> places;  // by item
        for (const EggReward& entry : machine().jackpot) {
            if (places.emplace(entry.itemid, lines.size()).second) lines.push_back({entry.itemid, entry.itemnum, 0, 0});
            lines[places[entry.itemid]].total++;
        }
        for (const TwistedeggGrid& opened : machine().gridlist)
            if (places.count(opened.itemid)) lines[places[opened.itemid]].drawn++;
        drawPoolAndRules(nodes, lines, machine().sinfo.des);
    }
};
SCREEN(UIActivityEggShow)
}  // namespace
