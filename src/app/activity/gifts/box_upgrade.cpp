// Tasks that give boxes, and a purchase that adds better ones. A task's `cost` holds the better ones: it is no price.
#include "app/activity/gifts/offer_page.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "tables/common.h"

namespace {
enum Box : int64_t { PlainBox = 1, UpgradedBox = 2 };

class BoxUpgrade : public SalePage {
protected:
    const Rule& upgrade() const { return orEmpty(reader->lastRule(RULE_1035)); }
    bool isUpgraded() const { return upgrade().progress != 0; }

    std::vector<Rule> tasks() const {
        return sortedRules(rulesWhere(*reader, [](const Rule& rule) { return rule.ruletype != RULE_1035; }), taskOrder);
    }

    std::vector<item::Award> contentsOf(Box box) const {
        const std::vector<Rule> all = tasks();
        if (all.empty()) return {};
        const int64_t item = firstOf(box == PlainBox ? all[0].award : all[0].cost).configid;
        return dropRewards(g_tab<TAB_Item>(item)->DropID);
    }

    void drawUpgradedBox(Node& image) const {
        image.setPicture({"res/icon/UIActivityUpGift/activityup_", reader->picture, "_2.png"}).setGrey(!isUpgraded());
    }

    void drawGlow() {
        nodes["Panel_effect"].clear();
        if (isUpgraded()) loopEffect(nodes["Panel_effect"], SHINE);
    }

    void lookBox(Node& button, Box box) {
        button.onTap([this, box] {
            g_openDlgWithName("UIActivityUpGiftPreview", DlgManager::_window, {{"gmid", gmid}, {"box", int64_t(box)}});
        });
    }
};

// The tasks and the boxes that they have given.
class UIActivityUpGift : public BoxUpgrade {
    void uiInit() override {
        nodes["Button_question"].onTap([this] { g_openRuleText(reader->des, DlgManager::_border); });
        nodes["Button_up_gift"].onTap([this] {
            g_openDlgWithName("UIActivityUpGiftNow", DlgManager::_window, {{"gmid", gmid}});
        });
        lookBox(nodes["Image_gift_1"]["Button_look"], PlainBox);
        lookBox(nodes["Image_gift_2"]["Button_look"], UpgradedBox);
    }

    void drawUI() override {
        if (reader->picture == 2) nodes["Text_part"].setText(g_getStrById(3323 /*豪华宝箱可开出*/));
        countdown(nodes["Text_time"], reader->endtime, {.text = 1405 /*剩余时间：%s*/});
        drawBoxes();
        int64_t boxCount = 0;
        for (const Rule& task : tasks())
            if (claimed(task)) boxCount += firstOf(task.cost).count;
        nodes["Text_num"].setText(boxCount);
        nodes["ListView_reward"].fill(tasks(), [this](Node& row, const Rule& task) { drawTask(row, task); });
    }

    void drawBoxes() {
        Node &plain = nodes["Image_gift_1"], &better = nodes["Image_gift_2"];
        plain["Image_2"].setVisible(!isUpgraded());
        better["Image_2"].setVisible(isUpgraded());
        better["Image_poke"].setVisible(isUpgraded());
        drawUpgradedBox(better["Image_jihuo"]);
        drawGlow();
        nodes["Button_up_gift"].setVisible(!isUpgraded());
        showRewards(nodes["Image_left_bg"]["ListView_goods"], contentsOf(PlainBox));
        showRewards(nodes["Image_right_bg"]["ListView_goods"], contentsOf(UpgradedBox));
    }

    void drawTask(Node& row, const Rule& task) {
        row["Text_rule"].setText(task.describe);
        row["Text_rate"].setText(g_getStrById(1262 /*进度：%s*/, {progressText(task.progress, conditionOf(task))}));
        std::vector<item::Award> rewards = awardsOf(task.cost);
        const int better = int(rewards.size());
        for (const item::Award& one : awardsOf(task.award)) rewards.push_back(one);
        showRewards(row["ListView_rewards"], rewards, [this, better](Node& cell, const item::Award&, int index) {
            cell["Image_1"].setVisible(index < better);
            setMark(cell["Panel_item"], Mark::Locked, index < better && !isUpgraded());
        });

        const bool open = !claimed(task) && !reached(task);
        row["Button_go"].setVisible(open).setGrey(goalOf(task).waits).onTap([this, task] { go(task); });
        row["Text_get"].setText(claimed(task) ? g_getStrById(561 /*已领取*/) : "领取");
        row["Button_get"].setVisible(!open).setGrey(claimed(task)).onTap([this, task] {
            if (!claimed(task)) claim(task);
        });
    }
};

// Sells the better boxes, and compares the contents of both.
class UIActivityUpGiftNow : public BoxUpgrade {
    void uiInit() override {
        lookBox(nodes["Button_look_1"], UpgradedBox);
        lookBox(nodes["Button_look_2"], PlainBox);
    }

    void drawUI() override {
        drawUpgradedBox(nodes["Image_gift_1"]);
        showRewards(nodes["ListView_goods_1"], contentsOf(PlainBox));
        showRewards(nodes["ListView_goods_2"], contentsOf(UpgradedBox));
        drawOffer(nodes["Button_go"], nodes["Text_go"], soldOnce(upgrade(), isUpgraded()));
        const std::vector<std::string_view> pieces = splitText(reader->des, "|");
        nodes["ListView_des"].fill(std::vector<std::string>(pieces.begin(), pieces.end()),
                                   [](Node& row, const std::string& piece) { row["Text_rule"].setText(piece); });
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP&) override { close(); }
};

// Opened with `gmid` and `box`.
class UIActivityUpGiftPreview : public BoxUpgrade {
    const Box box = _args["box"].toInt() == UpgradedBox ? UpgradedBox : PlainBox;

    void uiInit() override {
        nodes["Button_go"].onTap([this] { close(); });
    }

    void drawUI() override {
        nodes["Image_gift_1"].setVisible(box == PlainBox);
        drawUpgradedBox(nodes["Image_gift"].setVisible(box == UpgradedBox));
        if (box == UpgradedBox) drawGlow();
        showRewards(nodes["ListView_goods"], contentsOf(box));
    }
};
}  // namespace

SCREEN(UIActivityUpGift)
SAMPLE(UIActivityUpGiftNow, {{"gmid", 105301}})
SCREEN(UIActivityUpGiftNow)
SAMPLE(UIActivityUpGiftPreview, {{"gmid", 105301}, {"box", 2}})
SCREEN(UIActivityUpGiftPreview)
