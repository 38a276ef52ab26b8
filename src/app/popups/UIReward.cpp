#include "cache/CardCache.h"
#include "cache/ItemCache.h"
#include "cache/held.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/cards.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/hero_view.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/prize.h"
#include "kit/rewards.h"
#include "platform/device/files.h"
#include "platform/widgets/stage.h"
#include "tables/hero.h"

// Shows the rewards that the player has just received. g_award opens it with their list. The summons of another
// dimension passes {award, isShow}, which adds a button for the next summon. A list that arrives while another one is
// visible waits. The popup stays open until the player has closed all lists: other code waits for that.
class UIReward : public UIBase {
public:
    explicit UIReward(bool wide = false) : _wide(wide) {}  // `wide`: five rewards in a row, for long lists

private:
    struct Waiting {
        DlgManager::Layer layer;
        Value args;
        int z;
    };

    const bool _wide;
    const std::string _name = name();
    const std::vector<item::Award> _rewards = rewardsOf(_args);
    const bool _few = _rewards.size() < (_wide ? 5 : 4);  // few rewards stand in the middle, each with a light effect
    const double _opened = Stage::current()->now();
    std::vector<Waiting> _waiting;

    void onInit() override {
        g_closeDlgWithName("UIGuildTask");
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Button_go"].onTap([this] { hightCall(); });
        const int64_t held = heldOf(SUMMON_CRYSTAL);
        nodes["Image_cost_icon"].setPicture({"res/icon/Item/item_", SUMMON_CRYSTAL, ".png"});
        nodes["Text_num"].setText({g_getBigNumString(held), "/", 1});
        if (held <= 0) nodes["Text_num"].setColor({0xDC, 0x14, 0x3C});
        nodes["Panel_high_call"].setVisible(_args["isShow"].toBool() && g_manager->find("UIHighCall"));

        const std::string heading = _args["heading"].toText();
        nodes["Text_gongxi"].setText(heading).setVisible(!heading.empty());
        Node& list = nodes["ListView_reward"];
        showRewards(list, _rewards, [this](Node& cell, const item::Award& award, int index) {
            const auto item = g_tab<TAB_Item>(award.configid);
            if (item->ButtonType == BT_TREASURE && !_wide) g_setBaoWuName(cell["Text_name"], award.configid);
            if (_few)
                addItemEff(cell, *item);
            else
                appear(cell, index);
            if (item->ItemType == IT_FLOOR_KEY) setMark(cell, Mark::Floor);
            showDetails(cell, award);
        });
        if (_rewards.size() > 4) list.after(1, [&list] { list.scrollTo(100, .3); });
        holdEffect(nodes["Panel_title_effect"], REWARD_TITLE, "animation_1");
        const bool ownTitle = !g_getdecode("res/uieffect/uieffect_6.clip").empty();  // the default effect has no words
        nodes["Text_title"].setVisible(_wide || !ownTitle);
        celebrate(_root);
        AudioUtils::playEffect("ui_getgoodsmall");
    }

    // The cells appear one after the other, each with a little jump. A cell that is drawn later appears at once.
    void appear(Node& cell, int index) {
        constexpr int APPEARING = 1;
        const double due = _opened + index * .05 - Stage::current()->now();
        cell.stop(APPEARING);
        cell.setOpacity(due < 0 ? 1 : 0).setScale(1).setAnchor(.5f, .5f);
        if (due >= 0)
            cell.run(sequence({wait(due), call([&cell] { cell.setOpacity(1); }), scaleTo(1.1f, .1), scaleTo(1, .1)}),
                     APPEARING);
    }

    void showDetails(Node& cell, const item::Award& award) {
        const auto item = g_tab<TAB_Item>(award.configid);
        const ItemPtr held = ItemCache->getItemInfo(award.id);
        if (item->ItemType == IT_CARD)
            cell.onTap([card = item->TotemID] { openCardDetails(CardCache->getCard(card)); });
        else if (item->ItemType == IT_HERO_ITEM && _few)
            cell.onTap([item] { previewHero(item->HeroID, item->Star); });
        else if (item->ButtonType == BT_RUNE && held && (_few || !_wide))
            cell.onTap([held] { openRune(held, RuneView::Usable, DlgManager::_tips); });
        else if (item->ButtonType == BT_TREASURE && held && !_wide)
            g_showItemTips(cell, {{"configid", award.configid}, {"netData", held}});
        else if (_few)
            g_showItemTips(cell,
                           {{"configid", award.configid}, {"star", award.star > 0 ? Value(award.star) : Value()}});
    }

    void hightCall() {
        if (UIBase* summon = g_manager->find("UIHighCall")) summon->setData({{"callHero", true}});
        closeUI();
    }

    void closeUI() override {
        if (!_wide) showSkin();
        close();
        if (g_manager->find(name())) return;  // it shows the next list
        g_checkWeakGuideOver(name());
        if (!_wide && g_IsInGuide()) g_checkLearnTaskEnd(name());
        if (!g_manager->find("UIEquip")) tell("UICity.drawTask");
    }

    void showSkin() {  // asks whether to put on the first skin among the rewards
        for (const item::Award& award : _rewards) {
            if (!g_tab<TAB_Item>(award.configid)->u_SkinID.size()) continue;
            const ItemPtr held = ItemCache->getItemInfoByConfigid(award.configid);
            return offerSkin(award.configid, held ? held->id : 0);
        }
    }

    void openedAgain(DlgManager::Layer layer, const Value& args, int z) override {
        if (!rewardsOf(args).empty()) _waiting.push_back({layer, args, z});
    }

    void onExit() override {
        for (const Waiting& next : _waiting) g_openDlgWithName(_name, next.layer, next.args, next.z);
    }
};
SCREEN(UIReward)
SCREEN_AS(UIReward, "UIRewardNew", true)
LAYOUT(UISupremeFinalGuessWin, "UIReward")  // the winnings of a bet, with `heading` above them
SCREEN_AS(UIReward, "UISupremeFinalGuessWin", false)
KIND(UIReward, Result)
KIND(UIRewardNew, Result)
KIND(UISupremeFinalGuessWin, Result)

static Value sample(int count) {
    static constexpr int64_t THINGS[][2] = {{SENIOR_SCROLL, 10}, {11512, 1},      {BREAK_STONE, 200}, {HERO_EXP, 50000},
                                            {GOLD, 200000},      {DIAMONDS, 300}, {3402, 1},          {1401111, 2}};
    std::vector<Value> list;
    for (int i = 0; i < count; i++) list.push_back({{"configid", THINGS[i % 8][0]}, {"count", THINGS[i % 8][1]}});
    return Value::list(std::move(list));
}
SAMPLE(UIReward, sample(8))
SAMPLE(UIRewardNew, sample(12))
SAMPLE(UISupremeFinalGuessWin, {{"award", sample(1)}, {"heading", g_getStrById(2551 /*恭喜你猜中了第%s轮*/, {4})}})
