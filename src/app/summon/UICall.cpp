#include <random>

#include "app/summon/pools.h"
#include "app/summon/reveal.h"
#include "cache/ActivityCache.h"
#include "cache/HeroCache.h"
#include "cache/HistoryCache.h"
#include "cache/PlayerCache.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/recharge_entry.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "platform/clips/clip_player.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace {
struct PoolLook {
    const char *label, *title, *skin;
    int titlePicture, marloTitlePicture;
    TextId description;
};

constexpr PoolLook LOOKS[] = {{"Text_nomel_call", "普通召唤", "pf_2", 10, 6, 1574 /*使用初级召唤券，可获得1…*/},
                              {"Text_high_call", "高级召唤", "pf_3", 11, 7, 1576 /*使用高级召唤券，可获得3…*/},
                              {"Text_friend_call", "友情召唤", "pf_1", 9, 8, 1575 /*使用好友赠送的友情点召唤…*/}};
constexpr int64_t GIFT_PICTURE = 2;
constexpr int64_t RISING_STARS = 86, FULL_BOX = 115;               // effects
constexpr int64_t ONE_SENIOR_PULL = 220, TEN_SENIOR_PULLS = 2000;  // in diamonds
constexpr int64_t FRIENDSHIP_A_PULL = 100;

// Silhouettes of heroes take turns in the gate.
void showGuests(Node& guest) {
    static constexpr const char* GUESTS[] = {"22514", "52501", "42509", "22516", "52510", "44507"};
    constexpr double SECONDS = 7, FADE = .4;
    const auto next = [&guest, turn = size_t(0)]() mutable {
        guest.setPicture({"look/unknown_", GUESTS[turn++ % std::size(GUESTS)]});
    };
    guest.run(repeat(sequence({call(next), fadeTo(1, FADE), wait(SECONDS - 2 * FADE), fadeTo(0, FADE)})));
}
}  // namespace

// The summoning hall: three pools, their pulls and the points box. `direction` is the pool that is shown first.
class UICall : public UIBase, public SummonHall {
    const int64_t direction = within(_args["direction"].toInt(SeniorPool), NormalPool, FriendPool);
    Tabs pools{nodes, [this](int64_t) { changeCall(); }};
    Node* altar = nullptr;
    int64_t drawnAt = 0;  // server time that the countdowns show
    bool pulling = false;

    int64_t pool() const { return pools.page(); }

    void onInit() override {
        marloCoins(*this);
        nodes["Button_call_one"].onTap([this] { callOne(); });
        nodes["Button_call_ten"].onTap([this] { callTen(); });
        nodes["Button_box"].onTap([this] { clickBox(); });
        nodes["Button_mark"].onTap([] { g_openDlgWithName("UICallTips"); });
        nodes["Button_recommend"].onTap([] { g_openDlgWithName("UIStronger", DlgManager::_ui); });
        nodes["CheckBox_jump"].setChecked(skipsReveals()).onChecked(setSkipsReveals);
        startEffects();
        pools.select(direction);

        addReddot(nodes["Button_select"], [] { return PlayerCache->reddotCallNormal(); }, {RedDot::Plain, -3, -3});
        addReddot(nodes["Button_select_high"], [] { return PlayerCache->reddotCallSenior(); }, {RedDot::Plain, -3, -3});
        addReddot(nodes["Button_box"], [] { return PlayerCache->reddotCallBoxrate(); }, {RedDot::Daily, -6, -6});
        AudioUtils::playEffect("callcharacter");
        if (!marlo()) showCallActivity();
        drawOn<player::MSG_PLAYER_UPDATE_RESP, player::MSG_PLAYER_ENTER_SECEN_RESP, item::MSG_ITEM_CREATE_RESP,
               item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP, hero::MSG_HERO_ACCRUED_CATCH_RESP>();
    }

    void startEffects() {
        Node& place = nodes["Panel_effect"];
        if (g_is_ios_check) {
            altar = &loopEffect(place, ALTAR, "holdon");
        } else if (marlo()) {
            altar = &loopEffect(place, GATE_LIGHT);
        } else {
            altar = &holdEffect(place, GATE_LIGHT, "introPage");
            ClipPlayer::of(*altar)->queue("holdon", true);
        }
        loopEffect(nodes["Panel_effect_black"], RISING_STARS);
        showGuests(nodes["Image_guest"]);
    }

    void showCallActivity() {
        const auto gifts = ActivityCache->getGmdataByPicidAndActid(activities::Offers, GIFT_PICTURE);
        if (!gifts || ActivityCache->getActivityDesp(activities::Offers, GIFT_PICTURE)->LvOpen > g_player.lv) return;
        Node& button = nodes["Button_gift"].setVisible(true).onTap([this, gifts] {
            showReddot();
            openSummonGifts(gifts);
        });
        addReddot(button, [] { return ActivityCache->reddotActivityidExtraCall(); }, {RedDot::Daily, -16, -16});
    }

    // --- what it shows ---

    void changeCall() {
        const PoolLook& look = LOOKS[pool() - 1];
        for (const PoolLook& tab : LOOKS) {
            const Color color = &tab == &look ? Color{113, 49, 11} : Color{242, 226, 176};
            nodes[tab.label].setColor(marlo() ? Color{255, 255, 255} : color);
        }
        nodes["Image_call_title"]
            .setPicture({"ui_call_", marlo() ? look.marloTitlePicture : look.titlePicture, ".png"})
            .setText(look.title);
        setRich(nodes["Text_1"], g_getStrById(look.description));
        if (!g_is_ios_check) ClipPlayer::of(*altar)->skin(look.skin);
        drawUI();
    }

    void drawUI() override {
        drawnAt = g_server_time;
        changeBackground();
        drawCountdown(nodes["Text_times"], NormalPool);
        drawCountdown(nodes["Text_times_high"], SeniorPool);
        setBoxProess();
    }

    void update() override {
        if (drawnAt == g_server_time) return;
        for (const int64_t timed : {NormalPool, SeniorPool})
            if (drawnAt <= freeAt(timed) && isFree(timed)) PushManager::push();
        drawUI();
    }

    void changeBackground() {
        const List::Pair ten = pullPrice(pool(), true, 10);
        Node& single = nodes["Imaget_call_one_bg"];
        drawPrice(single, pullPrice(pool(), false));
        single["Image_expends_icon"].setVisible(!isFree(pool()));
        if (isFree(pool())) single["Text_cost_num"].setText(g_getStrById(120 /*免费*/));
        drawPrice(nodes["Imaget_call_ten_bg"], ten);
        nodes["Imaget_call_one_show"].setVisible(pool() != FriendPool && !isFree(pool()));
        nodes["Image_sale"].setVisible(ten.id == DIAMONDS);
        nodes["Panel_effect_black"].setVisible(pool() == SeniorPool);
        nodes["Panel_first_reward"].setVisible(pool() == SeniorPool);
        drawHeld(nodes["Panel_held"]["Image_expends_icon"], nodes["Text_expends_num"], poolItem(pool()));
    }

    static int64_t freeAt(int64_t pool) {
        const int64_t last = pool == NormalPool ? g_player.normal_free_time : g_player.senior_free_time;
        return last + poolRow(pool, false)->FreeGive;
    }

    static bool isFree(int64_t pool) { return pool != FriendPool && g_server_time >= freeAt(pool); }

    void drawCountdown(Node& label, int64_t timed) {
        const bool free = isFree(timed);
        // Only for the open pool: beside its buttons, the countdown of another pool could be misread.
        label.setVisible(timed == pool() && (marlo() || !free));
        label.setText(free ? g_getStrById(120 /*免费*/)
                           : g_getLeaveTimeH(freeAt(timed) - g_server_time) + g_getStrById(134 /*后免费*/));
    }

    static bool isBoxFull() { return g_player.catch_score >= globalValue(SUMMON_BOX_POINTS); }

    void setBoxProess() {
        Node& glow = nodes["Panel_box_effect"];
        if (!isBoxFull())
            glow.clear();
        else if (glow.children.empty())
            loopEffect(glow, FULL_BOX);
        nodes["Image_box"].setVisible(!isBoxFull());
        nodes["LoadingBar_box"].setPercent(percentOf(g_player.catch_score, globalValue(SUMMON_BOX_POINTS)));
        nodes["Text_rate"].setText(savedText(g_player.catch_score, globalValue(SUMMON_BOX_POINTS)));
    }

    void clickBox() {
        showReddot();
        g_openDlgWithName("UICallKeep", DlgManager::_window, Value::list({isBoxFull()}));
    }

    // --- pulls. The checks go by fixed prices, only the labels by the table ---

    void callOne() override {
        if (!mayPull(1)) return;
        if (pool() == NormalPool) {
            if (isFree(NormalPool) || affords(poolItem(NormalPool), 1))
                pull<hero::MSG_HERO_NORMAL_CATCH_REQ, hero::MSG_HERO_NORMAL_CATCH_RESP>(1);
        } else if (pool() == SeniorPool) {
            seniorOne();
        } else if (affords(poolItem(FriendPool), FRIENDSHIP_A_PULL)) {
            pull<hero::MSG_HERO_FRIEND_SINGLE_REQ, hero::MSG_HERO_FRIEND_SINGLE_RESP>(1);
        }
    }

    void callTen() override {
        if (!mayPull(10)) return;
        if (pool() == NormalPool) {
            if (affords(poolItem(NormalPool), 10))
                pull<hero::MSG_HERO_NORMAL_CONTINUITY_REQ, hero::MSG_HERO_NORMAL_CONTINUITY_RESP>(10);
        } else if (pool() == SeniorPool) {
            seniorTen();
        } else if (affords(poolItem(FriendPool), 10 * FRIENDSHIP_A_PULL)) {
            pull<hero::MSG_HERO_FRIEND_CONTINUITY_REQ, hero::MSG_HERO_FRIEND_CONTINUITY_RESP>(10);
        }
    }

    void seniorOne() {
        const Fn send = [this] { pull<hero::MSG_HERO_SENIOR_CATCH_REQ, hero::MSG_HERO_SENIOR_CATCH_RESP>(1); };
        if (isFree(SeniorPool) || heldOf(SENIOR_SCROLL) >= 1) return send();
        offerForDiamonds(ONE_SENIOR_PULL, 1, send);
    }

    void seniorTen() {
        const Fn send = [this] { pull<hero::MSG_HERO_CONTINUITY_CATCH_REQ, hero::MSG_HERO_CONTINUITY_CATCH_RESP>(10); };
        if (heldOf(SENIOR_SCROLL) >= 10) return send();
        if (heldOf(SENIOR_SCROLL) < 2) return offerForDiamonds(TEN_SENIOR_PULLS, 10, send);
        askFirst(g_getStrById(2181 /*召唤券不足，是否用%s%s补足…*/, {DIAMONDS, topUp()}), [send] {
            if (affords(DIAMONDS, topUp())) send();
        });
    }

    static int64_t topUp() { return (10 - heldOf(SENIOR_SCROLL)) * int64_t(poolRow(SeniorPool, true)->u_Instead[1]); }

    void offerForDiamonds(int64_t price, int64_t count, const Fn& send) {
        if (!affords(DIAMONDS, price)) return;
        askFirst(g_getStrById(1626 /*是否花费%s%s（拥有%s）%s 召…*/,
                              {DIAMONDS, price, g_getBigNumString(g_player.diamond), "", count}),
                 send);
    }

    void askFirst(const std::string& question, Fn ok) {
        confirm(question, std::move(ok), {.rich = true, .key = 989898989});
    }

    bool mayPull(int64_t count) {
        if (pulling) return false;
        if (int64_t(HeroCache->heroInfo.size()) + count <= g_player.maxHeros) return true;
        confirm(g_getStrById(3332 /*英雄栏位不足，前往研究所…*/), [] { goToPlace(source::Resolving); });
        return false;
    }

    static bool affords(int64_t item, int64_t price) {
        if (heldOf(item) >= price) return true;
        g_showItemNotEnough(item);
        return false;
    }

    template <class Request, class Response>
    void pull(int64_t count) {
        if (std::exchange(pulling, true)) return;
        const auto show = [this, count, from = pool()](const Response& answer) {
            showResult(answer.award, from, count);
        };
        pulling = submit(Request{}, show, {.undo = [this] { pulling = false; }, .costs = true});
    }

    void showResult(const std::vector<item::Award>& award, int64_t from, int64_t count) {
        pulling = false;
        HeroIds heroes;
        for (const item::Award& line : award)
            if (line.configid) heroes.push_back(line.configid);
        if (count == 1 && !heroes.empty()) heroes = {heroes.back()};
        for (const int64_t id : heroes)
            if (!HistoryCache->haveHero(id)) HistoryCache->addHeroHistory(id);
        pools.select(from);  // "again" pulls from the current pool, and the player may have left it meanwhile
        if (!marlo()) return showCards(std::move(heroes), count);
        g_openDlgWithName(
            "UICallShow", DlgManager::_window,
            {{"heroconfigIds", listOf(heroes)}, {"callType", count == 1 ? SingleCall : TenCall}, {"callIndex", from}});
    }

    void showCards(HeroIds heroes, int64_t count) {
        if (int64_t(heroes.size()) != count) return g_openTips(count == 1 ? "抽取为空" : "抽取的数目没有10个");
        std::shuffle(heroes.begin(), heroes.end(), std::mt19937(uint32_t(g_server_time)));
        g_openDlgWithName("UIObtain", DlgManager::_window,
                          {{"index", pool()}, {"_type", count}, {"configid", listOf(heroes)}});
        if (count == 1 && !skipsReveals()) g_closeDlgWithName("UIWeakGuide");
    }
};
SCREEN(UICall)
