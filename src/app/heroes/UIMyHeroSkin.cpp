#include "cache/ItemCache.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/growth.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/jump.h"

namespace {
// The default look of `heroData` and its skin, which the player can wear, upgrade and dissolve, or go and buy.
class UIMyHeroSkin : public UIBase {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const std::vector<const TAB_Skin*> rows = SkinState::skinsOf(hero->configid);
    const TAB_Skin* skin = nullptr;  // the skin that the page shows
    bool skinChosen = true;
    GrowthButton raise{nodes["Button_lv_up"], [this] { return nextStep(); }, [this] { levelUp(); }};

    void onInit() override {
        nodes["Button_get"].onTap([] { goToPlace(source::SkinShop); });
        nodes["Button_use_center"].onTap([this] { useItem(); });
        nodes["Button_change"].onTap([this] { wear(skin->id); });
        nodes["Button_change_center"].onTap([this] {
            if (hero->skinid > 0)
                wear(0);
            else
                g_showTipsById(2054 /*已经是默认造型了*/);
        });
        for (const char* button : {"Button_decom", "Button_dec_center"}) nodes[button].onTap([this] { resolve(); });
        nodes["Button_chake"].onTap([this] {
            g_openDlgWithName("UIMyHeroSkinMax", DlgManager::_window, {{"Max", true}, {"heroid", hero->configid}});
        });
        nodes["CheckBox_noshow"].setChecked(SkinState::paysOtherwise()).onChecked([this](bool on) {
            SkinState::setPaysOtherwise(on);
            drawUI();
        });
        // also for the request of UIMyHeroSkinMax
        on([](const skin::MSG_SKIN_CHANG_RESP&) { g_showTipsById(1969 /*更换成功*/); });
        drawOn<skin::MSG_SKIN_LIST_RESP, skin::MSG_SKIN_DELETE_RESP, item::MSG_ITEM_UPDATE_RESP>();
        nodes["Text_time"].setText(g_getStrById(1859 /*有效期：*/));
        _root.every(1, [this] { drawTime(); });
        drawUI();
    }

    // The worn skin, else an owned one, else the first permanent one.
    const TAB_Skin* listedSkin() const {
        if (const auto worn = g_tab<TAB_Skin>(hero->skinid)) return &*worn;
        for (const TAB_Skin* row : rows)
            if (const skin::Skin* held = SkinCache->getSkinsByHeroid(hero->configid, row->SkinType))
                return &*g_tab<TAB_Skin>(held->configid);
        for (const TAB_Skin* row : rows)
            if (row->EffTime < 0) return row;
        return nullptr;
    }

    const skin::Skin* owned() const { return skin ? SkinCache->getSkinByConfigid(skin->id) : nullptr; }
    bool timed() const { return skin && skin->EffTime > 0; }

    const TAB_Skin* nextLevel() const {
        for (const TAB_Skin* row : rows)
            if (skin && row->Level == skin->Level + 1) return row;
        return nullptr;
    }

    GrowthStep nextStep() const {
        if (!skin) return {.top = true};
        return {SkinState::levelCost(*skin), !nextLevel(), timed() ? g_getStrById(1966 /*限时皮肤不能升级*/) : ""};
    }

    ItemPtr usableItem() const {  // a permanent skin rather than a limited one
        ItemPtr permanent, limited;
        for (const ItemPtr& item : ItemCache->itemInfo) {
            const auto row = g_tab<TAB_Item>(item->configid);
            const auto gives = g_tab<TAB_Skin>(row->u_SkinID[0]);
            if (row->ItemType == IT_SKIN && gives->HeroId == hero->configid)
                (gives->EffTime > 0 ? limited : permanent) = item;
        }
        return permanent ? permanent : limited;
    }

    void drawUI() override {
        skin = listedSkin();
        const bool chosen = skin && skinChosen;
        std::vector<int64_t> looks{0};
        if (skin) looks.push_back(skin->id);
        nodes["ListView_skin"].fill(looks, [this, chosen](Node& cell, int64_t look) {
            showIcon(cell["Panel_item"], itemIcon(hero->configid, {.skinid = look}));
            setIconGrey(cell, look && !owned());
            setMark(cell, Mark::InLineup, look == hero->skinid);
            cell["Panel_choice_effect"].setVisible(chosen == (look != 0));
            cell.onTap([this, look] {
                skinChosen = look != 0;
                drawUI();
            });
        });
        standHero(nodes["Panel_skin"], hero->configid, hero->star, chosen ? skin->id : 0, .5f);
        nodes["Text_skin_name"].setText(chosen ? skin->s_Name : g_tab<TAB_Hero>(hero->configid)->s_Name);
        nodes["Text_no"].setVisible(!chosen);
        nodes["Panel_about"].setVisible(chosen);
        drawButtons(chosen);
        if (chosen) drawSkin();
    }

    void drawSkin() {
        const bool grows = owned() && !timed();
        int64_t top = 0;
        for (const TAB_Skin* row : rows) top = std::max(top, row->Level);
        nodes["Text_skin_lv"].setVisible(grows).setText(g_getStrById(1931 /*皮肤等级：%s/%s*/, {skin->Level, top}));
        drawTime();

        Attributes attributes = attributesOf(skin->u_Attribute.pairs());
        attributes.resize(std::min<size_t>(attributes.size(), 4));
        if (const TAB_Skin* next = grows ? nextLevel() : nullptr)
            for (size_t i = 0; i < attributes.size(); i++)
                attributes[i].next = std::max<int64_t>(next->u_Attribute[i][1], attributes[i].value);
        drawAttributes(nodes["ListView_attr"], attributes);
    }

    void drawTime() {
        const skin::Skin* const held = owned();
        Node& label = nodes["Text_time_sec"].setColor(held && held->exist_time ? Color{0x19, 0xCA, 0x1C}
                                                                               : Color{0x4B, 0x49, 0x4C});
        if (held && held->exist_time)
            label.setText(g_getTimeLoadString(held->start_time + held->exist_time).first);
        else
            label.setText(g_getStrById(held ? 1920 /*永久*/ : 1924 /*暂无*/));
    }

    void drawButtons(bool chosen) {
        const bool held = chosen && owned(), worn = held && hero->skinid == skin->id, lacking = chosen && !held;
        nodes["Button_change_center"].setVisible(!chosen);
        nodes["Button_chake"].setVisible(chosen && !(held && timed()));
        nodes["Button_decom"].setVisible(held && (!worn || nextLevel())).setGrey(timed());
        nodes["Button_dec_center"].setVisible(worn && !nextLevel());
        nodes["Button_lv_up"].setVisible(worn && nextLevel());
        nodes["Button_change"].setVisible(held && !worn);
        nodes["Button_use_center"].setVisible(lacking && usableItem());
        nodes["Button_get"].setVisible(lacking && !usableItem());
        raise.draw();
        const Cost cost = nextStep().cost;
        nodes["Panel_price"].setVisible(worn && !timed() && !cost.empty());
        drawCost(nodes["Image_fragment_bg"], cost);
    }

    // Until SkinCache has the new list, the page may show an outdated skin level. No request is sent meanwhile.
    static bool isStale() { return g_isPending<skin::MSG_SKIN_LIST_REQ>(); }

    void wear(int64_t skinid) {
        if (!isStale()) submit(skin::MSG_SKIN_CHANG_REQ{.heroid = hero->configid, .configid = skinid});
    }

    void levelUp() {
        if (isStale()) return;
        submit(skin::MSG_SKIN_UPLV_REQ{.configid = skin->id, .choose = SkinState::paysOtherwise() ? 2 : 1},
               {.toast = 1659 /*升级成功*/});
    }

    void resolve() {
        if (isStale()) return;
        if (timed()) return g_showTipsById(1965 /*限时皮肤不能分解*/);
        const List back = skin->u_Resolve;  // {item, count}
        confirm(g_getStrById(1932 /*皮肤将消失，分解后可获得…*/, {g_tab<TAB_Item>(back[0])->s_Name, int64_t(back[1])}),
                [this, id = skin->id] {
                    submit(skin::MSG_SKIN_RESOLVE_REQ{.configid = id},
                           [](const skin::MSG_SKIN_RESOLVE_RESP& answer) { g_award(answer.award); });
                });
    }

    void useItem() {
        const ItemPtr item = usableItem();
        if (!item) return drawUI();
        g_openDlgWithName("UIMyHeroSkinMax", DlgManager::_window,
                          {{"configid", int64_t(g_tab<TAB_Item>(item->configid)->u_SkinID[0])},
                           {"id", item->id},
                           {"use", true},
                           {"heroid", hero->id}});
    }
};
}  // namespace
SAMPLE(UIMyHeroSkin, {{"heroData", sampleHero([](hero::Hero& hero) { hero.configid = 11512; })}})
SCREEN(UIMyHeroSkin)
