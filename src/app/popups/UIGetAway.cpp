#include "cache/ActivityCache.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "tables/global_value.h"

// Where an item comes from, open places first, each with a button that goes there. Opened with a list: the item and,
// where a hero of a certain star is missing, {star}.
class UIGetAway : public UIBase {
    struct Away {
        int64_t id;
        bool open;
        const TAB_Source* source;
    };

    const int64_t itemid = _args[0].toInt();
    const RowOf<TAB_Item> item = g_tab<TAB_Item>(itemid);
    const int64_t star = _args[1]["star"].toInt();
    const bool jumpPlus = item->ItemType == IT_HERO_ITEM && star != item->Star && (star == 5 || star == 6);

    void onInit() override {
        const std::vector<Away> ways = sources();
        if (ways.empty()) {
            close();
            return g_showTipsById(312 /*%s不足*/, {item->s_Name});
        }
        nodes["Panel_item"].show(itemIcon(itemid, {.star = item->Star}));
        nodes["Text_goods_name"].setText(item->s_Name);
        if (marlo()) nodes["Text_goods_name"].setColor(g_getColor(item->Quality + 1));
        nodes["Text_goods_des"].setText(item->s_Describe);
        follow(
            nodes["Text_have_num"], [this] { return heldOf(itemid); },
            [this](int64_t held) {
                nodes["Text_have_num"].setText(g_getStrById(310 /*拥有：%s*/, {g_getBigNumString(held)}));
            });
        nodes["ListView_get_away"].fill(ways, [this](Node& cell, const Away& way) { updateItem(cell, way); });
    }

    std::vector<Away> sources() const {
        std::vector<int64_t> ids;
        for (size_t i = 0; i < item->u_SourceID.size(); i++) ids.push_back(item->u_SourceID[i]);
        if (jumpPlus && !ids.empty()) ids.push_back(source::Research);
        std::vector<Away> ways;
        for (const int64_t id : ids) {
            const TAB_Source& source = *g_tab<TAB_Source>(id);
            const Gate gate = closedGate(source, playerProgress());
            ways.push_back({id, gate == Gate::Open || gate == Gate::Guild, &source});
        }
        std::stable_sort(ways.begin(), ways.end(), [](const Away& a, const Away& b) {
            return std::pair(a.open, a.source->Recommend == 1) > std::pair(b.open, b.source->Recommend == 1);
        });
        return ways;
    }

    void updateItem(Node& cell, const Away& way) {
        const TAB_Source& source = *way.source;
        cell["Image_func_icon"].setPicture({"res/icon/UIOpenSystem/open_system_icon_", source.Icon, ".png"});
        cell["Text_name"].setText(source.s_Name);
        cell["Text_des"].setText(source.s_Describe);
        cell["Image_2"].setVisible(source.Recommend == 1);
        cell["Text_go"].setText(g_getStrById(150 /*前往*/));
        cell["Button_go"].setBright(way.open).setVisible(source.WhetherGo == 1).onTap([this, way] { go(way); });
    }

    void go(const Away& way) {
        if (g_player.svropenday < way.source->NeedDay)
            return g_showTipsById(2343 /*开服第%s天开启*/, {way.source->NeedDay});
        if (way.id == source::Purgatory) return goToPurgatory();
        if (way.id != source::Research || !jumpPlus) return void(goToPlace(way.id));
        if (g_checkCanJump(*way.source) && touchMainBar(way.source->s_Belong)) openResearch(itemid, star);
    }

    void goToPurgatory() {
        const int64_t needed = globalValue(PURGATORY_FLOOR);
        if (g_player.tower_process < needed) return g_showTipsById(2002 /*无限之塔通关%s层后开启*/, {needed});
        g_openUIBySouceType(source::Purgatory);
    }
};
SAMPLE(UIGetAway, Value::list({1007}))
SCREEN(UIGetAway)
