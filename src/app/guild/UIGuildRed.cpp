#include "app/guild/guild_widgets.h"
#include "cache/RechargeCache.h"
#include "kit/amount.h"
#include "kit/countdown.h"
#include "kit/dates.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/offer.h"
#include "kit/rank_list.h"
#include "kit/rewards.h"
#include "kit/tabs.h"
#include "kit/tall_scene.h"
#include "tables/common.h"

using namespace faction;

// Red envelopes: buying one for the guild, grabbing a share, and who has sent the most. setData with `selectRob`
// shows those to grab.
class UIGuildRed : public UIBase {
    enum Page : int64_t { Send = 1, Rob, Rank };
    static constexpr int64_t OPENING = 52;  // the effect

    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};
    size_t selectSendRedIndex = 0;
    std::vector<int64_t> robCells;  // ids of the listed envelopes; new ones come last, so that no other one moves

    void onInit() override {
        for (const int64_t page : {Send, Rob, Rank}) tabs.button(page).setText(g_getStrById(387 /*发红包*/ + page - 1));
        for (const char* panel : {"Panel_red_no", "Panel_rank_no"})
            nodes[panel]["Text_go"].onTap([this] { tabs.select(Send); });
        nodes["Panel_rank_no"].setVisible(false);
        nodes["Panel_red_show"].onTap([this] { nodes["Panel_red_show"].setVisible(false); });
        addReddot(nodes["Button_rob"], [] { return GuildCache->reddotRedbag(); }, {.dx = -12, .dy = -10});
        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP, MSG_FACTION_REDENVELOPE_RESP>();
        on([this](const MSG_FACTION_REDENVELOPE_RANK_RESP& answer) { drawRank(answer.note); });
        send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{});
        tabs.select(GuildCache->reddotRedbag() ? Rob : Send);
    }

    void setData(const Value& data) override {
        if (data["selectRob"].toBool()) tabs.select(Rob);
    }

    void midnightRefresh() override { send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{}); }

    void showPage(int64_t page) {
        nodes["Panel_issue"].setVisible(page == Send);
        nodes["Panel_rob"].setVisible(page == Rob);
        nodes["Panel_rank"].setVisible(page == Rank);
        if (page == Rob) robCells.clear();
        if (page == Rank) send(MSG_FACTION_REDENVELOPE_RANK_REQ{});
        drawUI();
    }

    void drawUI() override {
        if (tabs.page() == Send) drawSendRed();
        if (tabs.page() == Rob) showRob();
    }

    static Words currencyPicture(int64_t item) { return {"res/icon/Item/item_", g_tab<TAB_Item>(item)->Icon, ".png"}; }

    static void drawEnvelope(Node& cell, const GiftPack& pack) {
        cell["Image_envelope"].setPicture({"res/icon/UIGuild/guild_red_", pack.icon, ".png"});
        cell["Image_type"].setPicture({"ui_guildred_", pack.icon, ".png"});
        cell["Text_name"].setText(pack.title);
    }

    // --- sending ---
    void drawSendRed() {
        const std::vector<GiftPack> packs = RechargeCache->getGuildRedPack();
        showTallScene(nodes["Panel_issue"]);
        nodes["ListView_red"].fill(packs, [this](Node& cell, const GiftPack& pack, int index) {
            drawEnvelope(cell, pack);
            cell["Text_buy_num"].setText(limitText(pack.buycount, pack.buymax));
            for (const char* mark : {"Image_soldout", "Image_mask"})
                cell[mark].setVisible(pack.buycount >= pack.buymax);
            cell["Image_select"].setVisible(size_t(index) == selectSendRedIndex);
            cell.onTap([this, index] {
                selectSendRedIndex = size_t(index);
                drawUI();
            });
        });
        nodes["Panel_pack"].setVisible(selectSendRedIndex < packs.size());
        if (selectSendRedIndex < packs.size()) drawPack(packs[selectSendRedIndex]);
    }

    static const TAB_GuildRedEnvelope& kindOf(const GiftPack& pack) {
        for (const TAB_GuildRedEnvelope& kind : g_tabSrc<TAB_GuildRedEnvelope>())
            if (kind.TypeId == pack.rechargetype) return kind;
        return *g_tab<TAB_GuildRedEnvelope>(-1);
    }

    void drawPack(const GiftPack& pack) {
        const TAB_GuildRedEnvelope& kind = kindOf(pack);
        nodes["Image_currency_1"].setPicture(currencyPicture(kind.ItemId));
        nodes["Text_currency_num_1"].setText(exactText(kind.ItemCount));
        nodes["Image_currency_2"].setPicture(currencyPicture(kind.ItemFixedId));
        nodes["Text_currency_num_2"].setText(exactText(kind.ItemFixedCount));
        nodes["Text_red_num"].setText(kind.Issued);
        nodes["Text_wishes"].setText(pack.describe);
        showRewards(nodes["ListView_reward"], awardsOf(pack.award));

        const bool soldOut = pack.buycount >= pack.buymax;
        nodes["Text_buy"].setText({offerOf(pack).priceText(), " ", g_getStrById(387 /*发红包*/)});
        nodes["Button_buy"].setGrey(soldOut).onTap([soldOut, offer = offerOf(pack)] {
            if (soldOut) return g_showTipsById(1091 /*今日购买次数已用完*/);
            buy(offer);
        });
    }

    // --- grabbing ---
    static GiftPack packOf(const RedPack& envelope) {
        const auto kind = g_tab<TAB_GuildRedEnvelope>(envelope.configid);
        for (const GiftPack& pack : RechargeCache->getGuildRedPack())
            if (pack.rechargetype == kind->TypeId) return pack;
        return {.icon = 1, .title = std::string(kind->s_Name)};
    }

    std::vector<item::Award> grabbed;  // shown when the envelope's opening animation has ended

    void showRob() {
        std::vector<RedPack> all = GuildCache->redPacks, listed;
        std::stable_sort(all.begin(), all.end(), g_sort_table_min(&RedPack::robSort));
        for (const RedPack& envelope : all)
            if (envelope.endTime > g_server_time && !std::count(robCells.begin(), robCells.end(), envelope.id))
                robCells.push_back(envelope.id);
        for (const int64_t id : robCells)
            if (const RedPack* envelope = GuildCache->redPack(id)) listed.push_back(*envelope);
        nodes["Panel_red_no"].setVisible(listed.empty());
        nodes["ListView_rob"].fill(listed, [this](Node& cell, const RedPack& envelope) {
            drawEnvelope(cell, packOf(envelope));
            cell["Text_buy_num"].setText({"来自 ", envelope.playername});
            cell["Image_get"].setVisible(envelope.robSort == RedPack::Grabbed);
            cell["Image_over"].setVisible(envelope.robSort == RedPack::Empty);
            cell["Image_mask"].setVisible(envelope.robSort != RedPack::Open);
            cell.onTap([this, envelope] {
                if (envelope.canGrab())
                    grab(envelope.id);
                else
                    showDetail(envelope.id);
            });
        });
    }

    void grab(int64_t id) {
        submit(MSG_FACTION_REDENVELOPE_ROB_REQ{.redenvelopeid = id},
               [this, id](const MSG_FACTION_REDENVELOPE_ROB_RESP& answer) {
                   grabbed.insert(grabbed.end(), answer.award.begin(), answer.award.end());
                   playEffect(nodes["Panel_get_effect"], OPENING, "animation", [this, id] {
                       showDetail(id);
                       showGrabbed();
                   });
               },
               {.alone = true});
    }

    void showGrabbed() { g_award(std::exchange(grabbed, {})); }
    void onExit() override { showGrabbed(); }

    void showDetail(int64_t id) {
        const RedPack* const envelope = GuildCache->redPack(id);
        if (!envelope) return;
        const GiftPack pack = packOf(*envelope);
        Node& panel = nodes["Panel_red_show"].setVisible(true);
        g_setPlayerIcon(panel["Image_hero_head"], envelope->headid, envelope->headframe);
        panel["Text_player_give"].setText({envelope->playername, g_getStrById(400 /*的红包%s*/, {""})});
        panel["Text_name_get"].setText(pack.title);
        panel["Text_red_des"].setText(pack.describe);
        panel["Text_surplus_num"].setText({envelope->sharesLeft(), "/", envelope->maxNum});
        countdown(panel["Text_surplus_time_num"], envelope->endTime);

        const std::vector<Grab>& grabs = envelope->member;
        const auto most = std::max_element(grabs.begin(), grabs.end(), g_sort_table_min(&Grab::num));
        const int64_t best = envelope->sharesLeft() ? -1 : most - grabs.begin();
        const int64_t item = g_tab<TAB_GuildRedEnvelope>(envelope->configid)->ItemId;
        panel["ListView_player_rob"].fill(grabs, [best, item](Node& row, const Grab& grab, int index) {
            drawGrab(row, grab, item);
            row["Image_best"].setVisible(index == best);
        });
    }

    static void drawGrab(Node& row, const Grab& grab, int64_t item) {
        g_setPlayerIcon(row["Image_head"], grab.headid, grab.headframe);
        row["Image_my"].setVisible(grab.id == g_player.id);
        row["Text_playername_get"].setText(grab.name);
        row["Text_time_get"].setText(momentText(grab.create_time));
        row["Image_currency_rob_1"].setPicture(currencyPicture(item));
        row["Image_currency_rob_num_1"].setText(grab.num);
    }

    // --- the senders ---
    void drawRank(const std::vector<EnvelopeRank>& senders) {
        nodes["Panel_rank_no"].setVisible(senders.empty());
        nodes["ListView_rank"].fill(senders, [](Node& row, const EnvelopeRank& sender, int index) {
            drawPlace(row, index + 1);
            g_setPlayerIcon(row["Image_head"], sender.headid, sender.headframe);
            row["Image_first"].setVisible(sender.playerid == g_player.id);
            row["Text_player_name"].setText(sender.playername);
            row["Text_title_value_num"].setText(sender.total);
            row["Text_title_red_num"].setText(sender.count);
        });
    }
};
SCREEN(UIGuildRed)
KIND(UIGuildRed, OfGuild)
