#include "app/guild/guild_widgets.h"
#include "cache/guild_skills.h"
#include "frame/gains.h"
#include "kit/cost.h"
#include "kit/returns_popup.h"
#include "tables/common.h"

// Resets one tree of the guild's skills, for diamonds. Opened with a list: the page, anything, the tree.
class UIGuildSkillReset : public ReturnsPopup {
    const SkillTree tree{_args[2].toInt(), _args[0].toInt()};
    const int64_t price = resetPrice(SkillTree(RoutineSkills, tree.page));
    Awards refund;
    int secondsLeft = 3;  // until it can be confirmed

    void onInit() override {
        _args.ignore(1);
        addReturns(refund, tree.refund());
        showReturns(question(), refund);
        nodes.every(1, [this] {
            secondsLeft = std::max(secondsLeft - 1, 0);
            drawUI();
        });
        drawUI();
    }

    std::string question() const {
        const std::string heroType = g_getStrById(502 /*战士*/ + within(tree.page, 1, SKILL_PAGES) - 1);
        if (tree.type == RoutineSkills)
            return g_getStrById(515 /*是否花费%s%s，重置%s的公会…*/, {DIAMONDS, price, heroType, "%", "%"});
        return fillSlots(
            "是否花费#I(T0)res/icon/ItemSmall/itemsmall_%s.png#C(#FFFFFF)%s，重置%s的战斗技能？将返还以下材料",
            {DIAMONDS, price, heroType});
    }

    void drawUI() override {
        nodes["Text_confirm"].setText(secondsLeft ? Words{secondsLeft, "s"} : Words(g_getStrById(514 /*重置*/)));
        nodes["Button_confirm"].setGrey(secondsLeft);
    }

    void giveUp() override {
        if (secondsLeft || !holdsOr(Short::Offer, {{DIAMONDS, price}})) return;
        const auto reset = [own = ScreenRef(*this), returned = refund] {
            g_award(returned);  // first, so that it opens above the page with the skills
            own->close();
        };
        g_submit(player::MSG_PLAYER_TRICKRESET_REQ{.skilltype = tree.type, .profession = tree.page}, reset);
    }
};
SAMPLE(UIGuildSkillReset, Value::list({1, {}, 0}))
SCREEN(UIGuildSkillReset)
KIND(UIGuildSkillReset, OfGuild)
