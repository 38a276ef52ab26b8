// The recommendation of a skin, and the pages that sell one or several.
#include "app/activity/gifts/offer_page.h"
#include "cache/SkinCache.h"
#include "cache/skin_notice.h"
#include "kit/attributes.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/local_data.h"

namespace {
int64_t modelOf(int64_t hero) { return getHeroBaseInfo(hero, g_tab<TAB_Hero>(hero)->InitialStar)->RoleShapesID; }

RowOf<TAB_Skin> skinOf(const Rule& offer) {
    return g_tab<TAB_Skin>(g_tab<TAB_Item>(firstOf(offer.award).configid)->u_SkinID[0]);
}

std::string pictureKey(const Rule& offer) {
    return Words{modelOf(skinOf(offer)->HeroId), skinOf(offer)->s_ModelId}.text;
}

Words skinPicture(const Rule& offer) { return {"res/images/UIRemSkinBuy/remskinbuy_", pictureKey(offer), ".png"}; }

// Recommends a skin. The record's first rule names the hero, and the place that the button leads to.
class UIRemSkin : public ActBase {
    enum Condition : size_t { HERO = 1, PLACE = 3 };

    void uiInit() override {
        dismissSkinNotice(false);
        nodes["CheckBox_1"].onChecked(dismissSkinNotice);
    }

    void drawUI() override {
        const Rule rule = reader->rule.empty() ? Rule() : reader->rule[0];
        const int64_t model = modelOf(conditionOf(rule, HERO));
        const std::string key = Words{model, g_tab<TAB_Skin>(model)->s_ModelId}.text;
        nodes["Image_rem"].setPicture({"res/images/UIRemSkin/remskin_", key, ".png"});
        nodes["Text_name"].setText(rule.describe);
        nodes["Button_go"].setPicture({"res/images/UIRemSkin/remskin_btn_", key, ".png"});
        nodes["Button_go"].onTap([source = conditionOf(rule, PLACE)] { goToPlace(source); });
    }
};

// Sells one skin, and shows what it adds to its hero.
class UIRemSkinBuy : public OfferPage {
protected:
    size_t selectindex = 0;  // among the rules, from 0

    void drawUI() override {
        if (selectindex >= reader->rule.size()) selectindex = 0;
        const Rule offer = reader->rule.empty() ? Rule() : reader->rule[selectindex];
        const auto skin = skinOf(offer);
        nodes["Text_time_des"].setText(g_getStrById(402 /*剩余时间：*/));
        countdown(nodes["Text_last_time"], reader->endtime,
                  {.over = 1841 /*活动已结束*/, .ended = [this] { drawUI(); }});
        nodes["Image_bg"].setVisible(bool(skin)).setPicture(skinPicture(offer));
        nodes["Image_bg_1"].setPicture({"res/images/UIRemSkinBuy/remskinbuy_bg_", pictureKey(offer), ".png"});
        nodes["Text_skin_name"].setText(skin->s_Name);
        const bool owned = SkinCache->isOwned(firstOf(offer.award).configid);
        nodes["Text_hero_name"].setText({g_tab<TAB_Hero>(skin->HeroId)->s_Name, owned ? "　已拥有" : ""});
        showRewards(nodes["ListView_reward"], awardsOf(offer.award));
        drawBonuses(skin->u_Attribute.pairs());
        drawOffer(nodes["Button_buy"], nodes["Text_buy"], offerFor(offer));
        nodes["Button_look"].setVisible(bool(skin)).onTap([skin] { openSkin(skin->id); });
    }

private:
    void drawBonuses(const std::vector<List::Pair>& bonuses) {
        constexpr size_t PANELS = 3;
        for (size_t i = 0; i < PANELS; i++) {
            Node& panel = nodes[{"Panel_att_", i + 1}].setVisible(i < bonuses.size());
            if (panel.visible()) drawAttribute(panel, {bonuses[i].id, bonuses[i].count}, true);
        }
    }
};

// "Panel_bg" shows the chosen skin; "Panel_bg_0" stands beside it with the neighbour that is sliding in.
class UIRemSkinBuyMore : public UIRemSkinBuy {
    Node &shown = nodes["Panel_bg"], &incoming = nodes["Panel_bg_0"], &strip = nodes["ListView_heroskin"];
    bool ismoving = false;
    int dragged = 0;  // towards the previous offer (-1) or the next one (1)

    void uiInit() override {
        strip.setVisible(true);
        nodes["Button_left"].onTap([this] { flippage(-1); });
        nodes["Button_right"].onTap([this] { flippage(1); });
        shown.onTouch([this](const Touch& touch) { touchHandler(touch); });
    }

    void drawUI() override {
        UIRemSkinBuy::drawUI();
        nodes["Button_left"].setVisible(hasNeighbour(-1));
        nodes["Button_right"].setVisible(hasNeighbour(1));
        strip.fill(reader->rule, [this](Node& cell, const Rule& offer, int index) {
            cell["Image_skinicon"].setPicture({"res/icon/HeroRoundHead/heroroundhead_", pictureKey(offer), ".png"});
            cell["Image_grey"].setVisible(size_t(index) != selectindex);
            cell.onTap([this, index] { selectSkin(size_t(index)); });
        });
    }

    bool hasNeighbour(int direction) const { return selectindex + size_t(direction) < reader->rule.size(); }

    void selectSkin(size_t index) {
        if (ismoving) return;
        selectindex = index;
        shown.setPosition(0, 0);
        incoming.setVisible(false);
        drawUI();
    }

    void turn(int direction) {
        constexpr int IN_VIEW = 4;
        selectSkin(selectindex + size_t(direction));
        strip.showRow(std::max(0, int(selectindex) + 1 - IN_VIEW));
    }

    void bringIn(int direction, float offset) {
        incoming["Image_bg_0"].setPicture(skinPicture(reader->rule[selectindex + size_t(direction)]));
        shown.setPosition(offset, 0);
        incoming.setVisible(true).setPosition(offset + float(direction) * shown.size().width, 0);
    }

    void flippage(int direction) {
        constexpr double SLIDE = .3;
        if (ismoving || !hasNeighbour(direction)) return;
        ismoving = true;
        nodes["Button_buy"].setTouchable(false);  // while the pages slide, a tap would still buy the old skin
        bringIn(direction, 0);
        shown.run(moveTo({-float(direction) * shown.size().width, 0}, SLIDE));
        incoming.run(moveTo({0, 0}, SLIDE));
        incoming.after(SLIDE, [this, direction] {
            shown.stopAll();
            ismoving = false;
            nodes["Button_buy"].setTouchable(true);
            turn(direction);
        });
    }

    void touchHandler(const Touch& touch) {
        if (ismoving) return;
        if (touch.phase == Touch::Began) return void(dragged = 0);
        if (touch.phase != Touch::Moved) return turn(std::exchange(dragged, 0));
        const float dx = touch.at.x - touch.started.x;
        const int direction = dx > 0 ? -1 : 1;
        if (dx == 0 || std::abs(dx) >= shown.size().width || !hasNeighbour(direction)) return;
        dragged = direction;
        bringIn(direction, dx);
    }
};
}  // namespace

SCREEN(UIRemSkin)
SCREEN(UIRemSkinBuy)
LAYOUT(UIRemSkinBuyMore, "UIRemSkinBuy")
SCREEN(UIRemSkinBuyMore)
