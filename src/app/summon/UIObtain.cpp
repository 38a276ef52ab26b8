#include "app/summon/pools.h"
#include "app/summon/reveal.h"
#include "cache/HeroCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "tables/local_data.h"

// The result of a pull as cards that flip in turn, or lie open at once. Opened with `index`, the pool, `_type`, the
// number of pulls, and `configid`, the heroes.
class UIObtain : public UIBase, public PullResult {
    static constexpr int64_t FLASH = 2, RARE_CARD = 3;  // effects
    const int64_t pool = _args["index"].toInt();
    const int64_t count = _args["_type"].toInt();
    const HeroIds heroes = heroIdsOf(_args["configid"]);
    const bool ten = count == 10;
    const bool skips = g_is_ios_check || skipsReveals();
    Node& table = nodes[ten ? "Panel_ten" : "Panel_one"];

    struct Card {
        Node *place, *face;
        int64_t hero;
    };

    std::vector<Card> cards;
    size_t nextCard = 0;
    HeroIds queue;  // heroes to introduce if the cards don't flip
    size_t nextInQueue = 0;
    bool introducing = false;

    const HeroIds& pulled() const override { return heroes; }
    static int64_t starsOf(int64_t hero) { return g_tab<TAB_Hero>(hero)->InitialStar; }

    void onInit() override {
        g_closeDlgWithName("UIGuildTask");
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Button_again"].onTap([this] { again(); });
        nodes["Text_again"].setText(g_getStrById(119 /*再抽%s次*/, {count}));
        dealCards();
        drawUI();
        celebrate(nodes);
        AudioUtils::playEffect("callfirst");
        if (skips) return showAtOnce();
        playEffect(table, GATE_LIGHT, "lotteryStart", [this] { startFlips(); }).setZ(2);
    }

    void drawUI() override { drawAgainCost(nodes["Panel_cost"], pool, ten); }

    void dealCards() {
        table.setVisible(true);
        for (size_t i = 0; i < heroes.size() && i < (ten ? 10u : 1u); i++) {
            const int64_t hero = heroes[i], number = int64_t(i) + 1;
            Node& place = table[{"Panel_place_", number}];
            Node& face = dealCard(place, ten ? Words{"Panel_card_", number} : Words("Panel_card"), hero);
            face.setVisible(false).onTap([hero] { openItem(hero, DlgManager::_window); });
            cards.push_back({&place, &face, hero});
        }
    }

    void startFlips() {
        holdEffect(nodes["Panel_title_effect"].setVisible(true), REWARD_TITLE, "animation_1").setZ(-1);
        for (const Card& card : cards) (*card.place)["Image_back"].setVisible(true);
        playCardAction();
    }

    void playCardAction() {
        if (nextCard == cards.size()) {
            showButtons();
            return g_cheackNeedWeekGuide();
        }
        const Card& card = cards[nextCard++];
        (*card.place)["Image_back"].run(scaleTo(0, 1, .08));
        card.face->setVisible(true).setScale(0, 1);
        card.face->run(sequence({wait(.08), eased(scaleTo(1, .16), Ease::Back)}));
        shine(card, [this, hero = card.hero] {
            if (!deservesIntroduction(hero) || !introduce(hero)) playCardAction();
        });
        AudioUtils::playEffect("callsecond");
    }

    // A flash in the colour of the card's quality; five stars go on glowing.
    void shine(const Card& card, Fn then = nullptr) {
        const Words flash{"animation_", g_tab<TAB_Item>(card.hero)->Quality};
        playEffect(*card.place, FLASH, flash.text, std::move(then)).setZ(4);
        if (starsOf(card.hero) != 5) return;
        Node& glow = loopEffect(*card.place, RARE_CARD);
        if (ten) layBeneath(table, glow);
    }

    void showAtOnce() {
        showButtons();
        if (!ten) return startFlips();
        for (const Card& card : cards) {
            card.face->setVisible(true);
            if (starsOf(card.hero) >= 5) queue.push_back(card.hero);
            if (starsOf(card.hero) == 5) shine(card);
        }
        delayFunc([this] { showNewCall(); }, 1);
    }

    void showNewCall() {
        if (nextInQueue < queue.size()) introduce(queue[nextInQueue++]);
    }

    void showButtons() {
        for (const char* name : {"Panel_cost", "Button_again", "Button_sure"}) nodes[name].setVisible(true);
    }

    static bool deservesIntroduction(int64_t hero) {
        return starsOf(hero) == 5 || (starsOf(hero) == 4 && HeroCache->getHeroCount(hero) <= 1);
    }

    bool introduce(int64_t hero) {  // false if the hero has no picture
        if (!getHeroBaseInfo(hero)->PictureID) return false;
        introducing = true;
        g_openDlgWithName("UICallNew", DlgManager::_border, hero, 2);
        return true;
    }

    void introduced() override {
        if (!std::exchange(introducing, false)) return;
        delayFunc([this] {
            if (skips)
                showNewCall();
            else
                playCardAction();
        });
    }

    void again() {
        if (g_manager->refusesBlindTap()) return;  // pullAgain would refuse to pay, and the result would close unread
        pullAgain(ten);
        closeUI();
    }

    void closeUI() override {
        close();
        g_checkWeakGuideOver(name());
        if (!g_manager->find("UICall")) g_openDlgWithName("UICall", DlgManager::_ui);
    }
};
SAMPLE(UIObtain, {{"index", 2}, {"_type", 10}, {"configid", samplePull()}})
SCREEN(UIObtain)
