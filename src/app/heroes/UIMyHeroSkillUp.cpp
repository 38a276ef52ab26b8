#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/growth.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/rich_text.h"
#include "tables/hero.h"

namespace {
// Raises or forgets the skill that `hero` has learned in its slot `giftIndex`.
class UIMyHeroSkillUp : public UIBase {
    const HeroPtr hero = _args["hero"].to<hero::Hero>();
    const int64_t slot = _args["giftIndex"].toInt();
    const TAB_LearnSkill& now =
        first([this](const auto& row) { return row.SkillId == inSlot(hero->learn_skill, slot); });
    const TAB_LearnSkill& next =
        first([this](const auto& row) { return row.ItemId == now.ItemId && row.Lv == now.Lv + 1; });
    const bool top = next.id < 0;
    GrowthButton raise{nodes["Button_Sure"],
                       [this] {
                           return GrowthStep{next.u_NeedItem.pairs(), top};
                       },
                       [this] { upgrade(); }};

    static const TAB_LearnSkill& first(const std::function<bool(const TAB_LearnSkill&)>& wanted) {
        const auto rows = g_tabSrc<TAB_LearnSkill>(wanted);
        return rows.empty() ? *g_tab<TAB_LearnSkill>(-1) : *rows[0];
    }

    void onInit() override {
        raise.costPanel = &nodes["ListView_cost"];
        drawSkillRow(nodes["Panel_now_skill"], now.SkillId);
        drawSkillRow(nodes["Panel_next_skill"].setVisible(!top), next.SkillId);
        nodes["Text_now_lv"].setText(levelText(now.Lv));
        nodes["Text_next_lv"].setText(levelText(next.Lv));
        nodes["Panel_full_skill"].setVisible(top);
        setRich(nodes["Text_sure"], g_getStrById(top ? 206 /*已满级*/ : 132 /*升级*/));
        nodes["Button_Close"].onTap([this] { askToForget(); });
        drawOn<item::MSG_ITEM_UPDATE_RESP>();
        drawUI();
    }

    void drawUI() override { raise.draw(); }

    void upgrade() {
        submit(hero::MSG_HERO_LEARN_UP_REQ{.heroid = hero->id, .index = slot}, [this] {
            close();
            announceSkill(next.SkillId);
        });
    }

    void askToForget() {
        const List::Pair price{now.u_Cost[0][0], now.u_Cost[0][1]}, back{now.u_Forget[0][0], now.u_Forget[0][1]};
        confirm(g_getStrById(802 /*遗忘将花费%s%s，并返还%s%s，…*/, {price.id, price.count, back.id, back.count}),
                [this, price] { forget(price); }, {.rich = true});
    }

    void forget(const List::Pair& price) {
        if (!holdsOr(Short::Offer, {price})) return;
        submit(hero::MSG_HERO_LEARN_FORGET_REQ{.heroid = hero->id, .index = slot},
               [this](const hero::MSG_HERO_LEARN_FORGET_RESP& answer) {
                   close();
                   g_award(answer.award);
               });
    }
};
}  // namespace
SAMPLE(UIMyHeroSkillUp,
       {{"hero", sampleHero([](hero::Hero& hero) { hero.learn_skill = {6109012}; })}, {"giftIndex", 1}})
SCREEN(UIMyHeroSkillUp)
