#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/detail_popup.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/rich_text.h"
#include "tables/attribute.h"
#include "tables/equip.h"
#include "tables/global_value.h"
#include "tables/hero.h"
#include "tables/quality.h"
#include "tables/skill.h"

namespace {
constexpr int64_t REFINABLE = 5;  // the quality

struct RuneValue {
    int64_t id = 0, value = 0;
    bool isNew = false;
};

void drawAttItem(Node& cell, const RuneValue& one) {
    drawAttribute(cell, {one.id, one.value}, true);
    cell["Text_basic_num"].setColor(one.isNew ? Color{0x35, 0x82, 0x23} : Color{0x5E, 0x43, 0x24});
}

void previewRefining(std::vector<RuneValue>& values) {
    for (RuneValue& one : values)
        for (const List::Pair& refined : g_tab<TAB_RuneRefine>(1)->u_Attribute.pairs())
            if (refined.id == one.id && g_tab<TAB_Attribute>(one.id)->Percent == 1) one = {one.id, refined.count, true};
    if (values.size() >= 3) values[2].isNew = true;
}

int64_t nextSkill(int64_t id) {
    const int64_t group = g_tab<TAB_Skill>(id)->GroupID;
    for (const TAB_Skill& row : g_tabSrc<TAB_Skill>())
        if (row.GroupID == group && row.id > id) return row.id;
    return id;
}

// The details of a rune. Opened with `configid` and the rune as `data` or `netData`; `item` for another player's items,
// `hero` {runeIndex, heroData} on a hero, `refineData` to preview the refined rune, `showownner` to name its wearer,
// `isNotShowBtn` or `notuse` for no actions. As "UIStampTips" it is opened with the list {rune, mode} and only shows.
class UITipsRunes : public DetailPopup {
    const bool onlyShows;
    const item::Item rune = shownRune();
    const bool preview = _args.has("refineData");
    const TAB_Item& row =
        *g_tab<TAB_Item>(preview ? globalValue(REFINED_RUNE) : _args["configid"].toInt(rune.configid));

public:
    explicit UITipsRunes(bool stamp = false) : onlyShows(stamp) { _args.ignore(1); }

private:
    // The rune to show. A record with details is shown as it is: the player may own another rune with the same id.
    item::Item shownRune() const {
        const item::Item given = itemOf(onlyShows ? _args[0] : _args.has("data") ? _args["data"] : _args["netData"]);
        if (_args.has("item"))
            if (const item::Item owners = wornItem(given.id, _args["item"]); owners.configid) return owners;
        if (given.configid || !given.prop.empty() || anyOpen({"UIChat"})) return given;
        return wornItem(given.id, {});
    }

    void onInit() override {
        itemHeader(row.id);
        if (row.Quality == REFINABLE && rune.refinelv)
            nodes["Text_runes_name"].setText({row.s_Name, "+", rune.refinelv});
        const int64_t score = _args["score"].toInt(rune.score);
        nodes["Text_score"].setText(score).parent->setVisible(score || _args.has("score"));
        drawValues();
        drawSkills();
        if (_args["showownner"].toBool()) drawWearer();
        offerActions();
    }

    void drawValues() {
        std::vector<RuneValue> values;
        for (const item::Prop& prop : rune.prop) values.push_back({prop.id, prop.value});
        if (preview) previewRefining(values);
        nodes["Text_basic_des"].setText(g_getStrById(202 /*印记属性*/));
        nodes["ListView_basic"].setVisible(!values.empty()).fill(values, drawAttItem);
        nodes["Text_unrolled"].setVisible(values.empty());
        nodes["Text_basic_add"]
            .setVisible(preview && values.size() != 3)
            .setText(g_getStrById(2920 /*精炼至+2时获得第三条属性*/));
    }

    void drawSkills() {
        if (rune.skill.empty()) return;
        block("Panel_runes_skill")["ListView_skill"].fill(rune.skill, [this](Node& cell, int64_t id) {
            const auto skill = g_tab<TAB_Skill>(preview ? nextSkill(id) : id);
            cell["Text_runeskill_name"].setText(skill->s_Name);
            setRich(cell["Text_runeskill_des"], skill->s_Describe);
            cell["Image_skill"].setPicture({"res/icon/Skill/skill_", skill->Icon, ".png"}).onTap([skill] {
                g_openDlgWithName("UITipsSkill", DlgManager::_tips, Value::list({skill->id, skill->Level}));
            });
        });
        nodes["Button_runes_show"].onTap([] { g_openDlgWithName("UIMyHeroSkill", DlgManager::_tips); });
    }

    void drawWearer() {
        const HeroPtr wearer = HeroCache->getHeroInfo(rune.heroid);
        const Words name = wearer ? Words(g_tab<TAB_Hero>(wearer->configid)->s_Name) : Words(g_getStrById(517 /*无*/));
        block("Text_hero_own").setText(g_getStrById(2946 /*穿戴英雄：%s*/, {name}));
    }

    void offerActions() {
        const ItemPtr held = ItemCache->getItemInfo(rune.id);
        const bool overBag = anyOpen({"UIBag"});
        if (!held || onlyShows || _args["isNotShowBtn"].toBool() || _args["notuse"].toBool()) return;
        if (anyOpen({"UIEquipRuneList", "UISpaceHeroMessage", "UIReward", "UIEquipRuneSelect", "UIChat"})) return;
        if (!overBag && !anyOpen({"UIMyHero"})) return;

        if (row.Quality < REFINABLE)
            action("Button_compose", [this] {
                close();
                openWorkshop(WorkshopTab::Runes);
            });
        if ((row.Quality >= REFINABLE || rune.refinelv) && row.id != globalValue(REFINED_RUNE))
            action("Button_hardening", [this, held] { refine(held); });
        if (!rune.refinelv)
            action("Button_recast", [this, held] {
                close();
                recastRune(held);
            });
        if (overBag) {
            if (!rune.refinelv && !row.u_Decompose.pairs().empty())
                action("Button_resolve", [this] { askToResolve(); });
            action("Button_puton", [this] { leaveForRoster(); });
        } else if (_args.has("hero")) {
            action("Button_unloads", [this] { unloads(); });
            action("Button_change", [this] {
                const Value& place = _args["hero"];
                close();
                chooseRune(place["heroData"].to<hero::Hero>(), place["runeIndex"].toInt());
            });
        }
    }

    void refine(const ItemPtr& held) {
        if (g_checkCanJump(source::RuneRefining)) {
            close();
            refineRune(held);
        }
    }

    void unloads() {
        const Value& place = _args["hero"];
        g_submit(hero::MSG_HERO_DETTACH_RUNE_REQ{.heroid = place["heroData"].to<hero::Hero>()->id,
                                                 .index = place["runeIndex"].toInt()});
        close();
    }

    void askToResolve() {
        const List::Pair returned = row.u_Decompose.pairs().front();
        const auto askAgainIfPrecious = [this] {
            if (row.Quality < ORANGE_QUALITY) return resolve();
            confirm(g_getStrById(1359 /*这是一枚珍贵的印记，确定…*/), [this] { resolve(); }, {.rich = true});
        };
        confirm(g_getStrById(813 /*分解后可获得%s%s，确定吗？*/, {returned.id, returned.count}), askAgainIfPrecious,
                {.rich = true});
    }

    void resolve() {
        submit(item::MSG_ITEM_RESOLVE_REQ{.itemid = rune.id, .count = 1},
               [this](const item::MSG_ITEM_RESOLVE_RESP& answer) {
                   close();
                   g_award(answer.award);
               });
    }
};

Value sampleRune() {
    return std::make_shared<item::Item>(
        item::Item{.id = 77,
                   .configid = 1401113,
                   .prop = {{.id = 7, .value = 120}, {.id = 6, .value = 900}, {.id = 102, .value = 350}},
                   .skill = {6109011},
                   .refinelv = 2,
                   .score = 1280});
}
}  // namespace
SAMPLE(UITipsRunes, {{"configid", 1401113}, {"data", sampleRune()}, {"showownner", true}})
SCREEN(UITipsRunes)
SAMPLE(UIStampTips, Value::list({sampleRune(), 4}))
LAYOUT(UIStampTips, "UITipsRunes")
SCREEN_AS(UITipsRunes, "UIStampTips", true)
