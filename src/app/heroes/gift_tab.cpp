#include "app/heroes/hero_tab.h"
#include "cache/aid.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "kit/slots.h"
#include "tables/global_value.h"
#include "tables/skill.h"

namespace {
// The skills that the hero has learned from books, and those chosen in its aid project.
class GiftTab : public HeroTab {
    SlotRow gifts{panel, "Panel_gift_", 3, [this](int64_t slot, Slot::State state) { touchGift(slot, state); }};
    SlotRow aids{panel, "Panel_aid_", 3, [this](int64_t slot, Slot::State state) { touchAid(slot, state); }};

public:
    explicit GiftTab(HeroScreen& screen) : HeroTab(screen, "Panel_gift") {
        panel["Button_gift_mark"].onTap([] { g_openRule(40 /*天赋技能*/); });
        panel["Button_previewing"].onTap([] { g_openDlgWithName("UIMyHeroSkill"); });
        panel["Button_skillshop"].onTap([] { openMall(Mall::Skills); });
        screen.root()["Button_aidproject"].onTap([this] { openFor("UIAidProject", DlgManager::_ui); });
        screen.drawOn<hero::MSG_HERO_LEARN_SKILL_RESP, hero::MSG_HERO_LEARN_UP_RESP, hero::MSG_HERO_LEARN_FORGET_RESP,
                      hero::MSG_HERO_AID_RESP, hero::MSG_HERO_AID_SLEECT_SKILL_RESP>();
    }

private:
    void draw() override {
        const List talents = g_tab<TAB_Hero>(hero->configid)->u_Talent;  // {kind of book, star}
        for (int64_t slot = 1; slot <= 3; slot++) {
            const List talent = talents[size_t(slot) - 1];
            const auto skill = g_tab<TAB_Skill>(inSlot(hero->learn_skill, slot));
            auto icon = skill ? skillIcon(skill->id) : nullptr;
            if (icon) (*icon)["Text_lv"].setText(skill->Level);
            gifts.draw(slot, !talent.size() ? Slot{Slot::Gone}
                             : hero->star < talent[1]
                                 ? Slot::closed(g_getStrById(23 /*%s星开启*/, {int64_t(talent[1])}))
                                 : Slot::holding(std::move(icon)));
        }
        panel["Panel_aid"].setVisible(hero->star >= globalValue(AID_STAR));
        drawGiftAid();
    }

    void drawGiftAid() {
        const AidChain chain(*hero);
        panel["Text_aid_level"].setText(g_getStrById(3298 /*援助+%s*/, {chain.current().Round}));
        for (int64_t slot = 1; slot <= 3; slot++) {
            const TAB_AidProject* crown =
                size_t(slot) <= chain.crowns.size() ? chain.crowns[size_t(slot) - 1] : nullptr;
            const bool reached = crown && chain.reached(*crown);
            const int64_t skill = reached ? chain.chosenSkill(*crown) : 0;
            aids.draw(slot, reached ? Slot::holding(skill ? skillIcon(skill) : nullptr)
                                    : Slot::closed(crown ? g_getStrById(3311 /*援助%s*/, {{"+", crown->Round}}) : ""));
            aids[slot].setDot(reached && !skill, -6, -6);
        }
    }

    void touchGift(int64_t slot, Slot::State state) {
        if (state == Slot::Empty)
            g_openDlgWithName("UIMyHeroGift", DlgManager::_window, {{"hero", hero}, {"index", slot}});
        if (state == Slot::Filled)
            g_openDlgWithName("UIMyHeroSkillUp", DlgManager::_window, {{"hero", hero}, {"giftIndex", slot}});
    }

    void touchAid(int64_t slot, Slot::State state) {
        if (state != Slot::Closed) return openFor("UIAidProjectSkill", DlgManager::_tips);
        if (const AidChain chain(*hero); size_t(slot) <= chain.crowns.size())
            g_showTipsById(3313 /*援助等级达到%s后解锁*/, {{"+", chain.crowns[size_t(slot) - 1]->Round}});
    }
};
}  // namespace

std::unique_ptr<HeroTab> giftTab(HeroScreen& screen) { return std::make_unique<GiftTab>(screen); }
