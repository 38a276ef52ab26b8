#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/TreasureCache.h"
#include "cache/treasures.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/attributes.h"
#include "kit/detail_popup.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "tables/attribute.h"
#include "tables/skill.h"

namespace {
constexpr Color PLAIN{0x5E, 0x43, 0x24}, ACTIVE{13, 163, 44};
enum Gate : int64_t { Selling = 155, Washing, Composing, Converting, Wearing };  // rows of TAB_Source

Words attributePicture(int64_t icon) { return {"res/icon/UIAttribute/attribute_", icon, ".png"}; }

Color rollColor(const TAB_TreasureRandomAtt& range, int64_t value) {
    const double luck = (double(value) - double(range.AttMin)) / double(range.AttMax - range.AttMin) * 10000;
    if (luck < range.u_AttColor[0].real()) return {0x1A, 0x62, 0xD8};
    return luck <= range.u_AttColor[1].real() ? Color{0xBE, 0x69, 0xFF} : Color{0xF6, 0x9D, 0x1E};
}

// The details of a treasure. Opened with `configid` and the treasure as `data` or `netData`; `heroData` and `item` for
// that of another player, `scheme` {configid, itemid} for one in a scheme, `uiFrom` "no" for no actions.
class UITipsTreasure : public DetailPopup {
    const int64_t configid = _args["configid"].toInt();
    const TAB_Treasure& row = *g_tab<TAB_Treasure>(configid);
    const item::Item data = itemOf(_args.has("data") ? _args["data"] : _args["netData"]);
    const Value scheme = _args["scheme"];

    void onInit() override {
        itemHeader(configid);
        nodes["Text_equip_name"].setText(treasureName(configid));
        nodes["Text_suit_name"].setText(suitTitle());
        nodes["Image_blue_ball"].setPicture(suitPicture(row.Type));
        nodes["Button_question"].onTap([] { g_openRule(73 /*宝具说明*/, DlgManager::_tips); });
        nodes["Button_preview"].setVisible(row.Grade > 1).onTap([this] { showRanges(); });
        drawAttributes(nodes["ListView_basic"], {{row.u_BaseAtt[0], row.u_BaseAtt[1]}});
        std::vector<item::Prop> rolls = data.prop;
        rolls.resize(std::max<size_t>(rolls.size(), 2));
        nodes["ListView_random"].fill(
            rolls, [this](Node& cell, const item::Prop& roll, int index) { drawRoll(cell, roll, index); });
        drawSuit();
        textBlock("Panel_describe", g_tab<TAB_Item>(configid)->s_Describe);
        if (const ItemPtr own = ownTreasure()) offerActions(own);
    }

    std::string suitTitle() const { return suitName(row.Type) + g_getStrById(2776 /*套装*/); }

    void showRanges() {
        const Point at = nodes["Button_preview"].centre();
        Value ids = Value::list({});
        for (const int64_t id : row.u_RandomAtt[0]) ids = ids.with(Value(id));
        g_openDlgWithName("UITipsTreasureType", DlgManager::_tips,
                          {{"att", Value::list({ids})}, {"pos", {{"x", double(at.x)}, {"y", double(at.y)}}}});
    }

    void drawRoll(Node& cell, const item::Prop& roll, int index) const {
        const bool open = row.Grade >= 3 || (row.Grade == 2 && index == 0);
        const auto range = g_tab<TAB_TreasureRandomAtt>(roll.id);
        const auto attribute = g_tab<TAB_Attribute>(range->AttType);
        cell["Image_att_type"].setVisible(open).setPicture(attributePicture(attribute->Icon));
        cell["Text_basic_name"].setText(
            !open   ? Words(g_getStrById(index ? 2739 /*合成更高品阶后获得第二条…*/ : 2738 /*合成更高品阶后获得随机属…*/))
            : range ? Words(attribute->s_Describe)
                    : Words(g_getStrById(2740 /*随机属性*/)));
        cell["Text_basic_num"]
            .setVisible(open && range)
            .setText({attributeText(range->AttType, roll.value, true), roll.value == range->AttMax ? " (MAX)" : ""})
            .setColor(rollColor(*range, roll.value));
    }

    // The stars of all treasures of this kind that the wearer has on, this one included. Empty if nobody wears it.
    std::vector<int64_t> starsWorn() const {
        const HeroPtr wearer =
            _args.has("heroData") ? _args["heroData"].to<hero::Hero>() : HeroCache->getHeroInfo(data.heroid);
        if (!wearer) return {};
        std::vector<int64_t> stars{row.Star};
        for (const int64_t id : wearer->treasure_hole) {
            const auto other = g_tab<TAB_Treasure>(wornItem(id, _args["item"]).configid);
            if (id != data.id && other && other->Type == row.Type) stars.push_back(other->Star);
        }
        return stars;
    }

    void drawSuit() {
        const std::vector<int64_t> stars = starsWorn();
        const int64_t active =
            std::count_if(stars.begin(), stars.end(), [this](int64_t star) { return star >= row.Star; });
        nodes["Text_suits_des"].setText(suitTitle());
        nodes["Text_suits_have"].setText({"(", stars.size(), "/4)"});
        nodes["ListView_suits"].fill(suitSteps(row.Type, row.Star), [this, active](Node& cell, const SuitStep& step) {
            const bool reached = active >= step.pieces;
            cell["Text_suits_activate"].setText(g_getStrById(2521 /*%s件%s星*/, {step.pieces, row.Star}));
            cell["Image_light"].setVisible(reached);
            cell["Panel_skill_1"].setVisible(step.kind == SuitStep::OfSkill);
            if (step.kind == SuitStep::OfSkill)
                drawSuitSkill(cell, step.id);
            else
                drawSuitAttribute(cell, step);
            for (const char* text : {"Text_suits_activate", "Text_suits_name", "Text_suits_num"})
                cell[text].setColor(reached ? ACTIVE : PLAIN);
        });
    }

    static void drawSuitAttribute(Node& cell, const SuitStep& step) {
        const auto attribute = g_tab<TAB_Attribute>(step.id);
        cell["Image_att_type_suit"].setVisible(true).setPicture(attributePicture(attribute->Icon));
        cell["Text_suits_name"].setText(attribute->s_Describe);
        cell["Text_suits_num"].setText(attributeText(step.id, step.value, true));
    }

    static void drawSuitSkill(Node& cell, int64_t id) {
        const auto skill = g_tab<TAB_Skill>(id);
        cell["Image_att_type_suit"].setVisible(skill->SmallIcon).setPicture(attributePicture(skill->SmallIcon));
        cell["Text_suits_name"].setText(g_getStrById(2777 /*套装技能：*/));
        cell["Text_suits_num"].setText({"[", skill->s_Name, "]"});
        showIcon(cell["Panel_skill"], skillIcon(id, {.hideLv = true}));
        setRich(cell["Text_skill_des"], skill->s_Describe);
    }

    // The player's own treasure, if he can use it from here, else null. Another player's treasure may have the same id.
    ItemPtr ownTreasure() const {
        if (_args["uiFrom"].toText() == "no" || _args.has("item")) return nullptr;
        if (anyOpen({"UIReward", "UIChat", "UISpaceHeroMessage", "UITipsSelect"})) return nullptr;
        const ItemPtr held = ItemCache->getItemInfo(data.id);
        return held && held->configid == configid && held->heroid == data.heroid ? held : nullptr;
    }

    Node& gatedAction(const char* button, Gate gate, Fn run) {
        return action(button, [gate, run] {
            if (g_checkCanJump(gate)) run();
        });
    }

    void offerActions(const ItemPtr& own) {
        if (own->heroid || scheme) {
            action("Button_off", [this] { takeOff(); });
            action("Button_change", [this, own] {
                close();
                chooseTreasure(own, scheme.to<treasure::Scheme>());
            });
        } else {
            gatedAction("Button_sell", Selling, [this, own] { confirmSale(own, bound([this] { sell(); })); });
            gatedAction("Button_dress", Wearing, [this] { leaveForRoster(); });
        }
        if (!scheme) offerWorkshop(own);
    }

    void offerWorkshop(const ItemPtr& own) {
        const auto rule = g_tab<TAB_TreasureRule>(1);
        const bool washes = row.Grade >= rule->WashGrade;
        const auto handTo = [this, own](void (*open)(const ItemPtr&)) {
            return [this, own, open] {
                close();
                open(own);
            };
        };
        gatedAction("Button_wash", Washing, handTo(openTreasureWash)).setGrey(!washes);
        if (!washes) nodes["Text_wash"].setText(g_getStrById(2731 /*该宝具不能洗炼*/));
        gatedAction("Button_add", Composing, [this] {
            close();
            g_closeDlgWithName("UIMyHeroTreasureSuit");  // it would cover the workshop
            openWorkshop(WorkshopTab::Treasures);
        });
        if (row.Grade >= rule->ExchangeGrade) gatedAction("Button_turn", Converting, handTo(openTreasureChange));
    }

    void sell() {
        submit(treasure::MSG_TREASURE_SELL_REQ{.itemid = {data.id}},
               [this](const treasure::MSG_TREASURE_SELL_RESP& answer) {
                   close();
                   g_award(answer.award);
               });
    }

    void takeOff() {
        if (scheme)
            leaveScheme();
        else
            g_submit(hero::MSG_HERO_DETTACH_TREASURE_REQ{.heroid = data.heroid, .index = row.Position});
        close();
    }

    void leaveScheme() const {
        const int64_t number = scheme.to<treasure::Scheme>()->configid;
        std::vector<int64_t> rest = orEmpty(TreasureCache->scheme(number)).itemid;
        for (int64_t& id : rest)
            if (wornItem(id, {}).configid == configid) id = 0;
        if (!rest.empty()) TreasureCache->saveScheme(number, rest);
    }
};
}  // namespace
SAMPLE(UITipsTreasure,
       {{"configid", 101331}, {"data", toValue(item::Item{.prop = {{.id = 9, .value = 600}}})}, {"uiFrom", "no"}})
SCREEN(UITipsTreasure)
