#include "app/mainhome/chat_picker.h"
#include "app/mainhome/chat_row.h"
#include "cache/FriendCache.h"
#include "cache/GuildCache.h"
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/amount.h"
#include "kit/blank.h"
#include "kit/choice.h"
#include "kit/follow.h"
#include "kit/players.h"
#include "tables/global_value.h"

namespace {
enum Page : int64_t { Crossing = 1, World, Guild, Private, System, Province };

struct PageRule {
    const char *list, *timeKey;
    int64_t channel;
    GlobalValue cooldown, stage, vip;  // seconds between two messages; stage or VIP level needed to speak
};

constexpr PageRule PAGE_RULES[] = {
    {"ListView_crossing", "lastCrossingTime", ServersChannel, SERVERS_CHAT_PAUSE, SERVERS_CHAT_STAGE, SERVERS_CHAT_VIP},
    {"ListView_world", "lastWordTime", WorldChannel, WORLD_CHAT_PAUSE, WORLD_CHAT_STAGE, WORLD_CHAT_VIP},
    {"ListView_sociaty", "lastSociatyTime", GuildChannel, GUILD_CHAT_PAUSE, WORLD_CHAT_STAGE, WORLD_CHAT_VIP},
    {"ListView_private", "lastPrivateTime", PrivateChannel, GUILD_CHAT_PAUSE, {}, SERVERS_CHAT_VIP},
    {"ListView_system", "lastSystemTime", SystemChannel, {}, {}, {}},
    {"ListView_province", "lastProvinceTime", ProvinceChannel, PROVINCE_CHAT_PAUSE, SERVERS_CHAT_STAGE,
     SERVERS_CHAT_VIP}};

int64_t levelOfPage(int64_t page) { return channelLevel(PAGE_RULES[page - 1].channel); }
bool isUnlocked(int64_t page) { return g_player.lv >= levelOfPage(page); }
int64_t unreadOn(int64_t page) { return isUnlocked(page) ? ChatCahe->reddotUnreadChalNum(getChannelId(page)) : 0; }
}  // namespace

// The chat window. Opened with `index`, its page (else the first one with unread lines), and `id` {id, name}, the
// partner of the private page. Opened again with `id`, it turns to that partner.
class UIChat : public UIBase {
    const int64_t index = _args["index"].toInt();
    Node& input = nodes["TextField_content"];
    ChatPicker picker{nodes, input};
    Tabs tabs{nodes["Panel_tabs"], [this](int64_t) { changeType(); }, [](int64_t page) { return mayShow(page); }};
    PlayerCard partner = partnerIn(_args);  // of the private page; id 0: none
    std::set<int64_t> deletable;            // partners whose entry has been held
    std::vector<ChatRow> rows;              // of the page that is shown
    bool grown = false;                     // rows were added since the list was filled
    float listHeight = 0;
    bool talksChanged = false;
    int64_t lastSend = 0;  // on the page that is shown

    static PlayerCard partnerIn(const Value& args) {
        return {.id = args["id"]["id"].toInt(), .name = args["id"]["name"].toText()};
    }

    int64_t page() const { return tabs.page(); }
    const PageRule& rule() const { return PAGE_RULES[page() - 1]; }
    Node& list() { return nodes[rule().list]; }
    std::string timeKey() const { return Words{g_player.id, rule().timeKey}.text; }

    void onInit() override {
        nodes["Button_send_chat"].onTap([this] { sendChatMsg(); });
        input.onEnter([this] { sendChatMsg(); });
        constexpr TextId LABELS[] = {316 /*跨服*/, 317 /*世界*/, 5 /*公会*/, 281 /*私聊*/, 318 /*系统*/, 1856 /*同省*/};
        for (int64_t page = Crossing; page <= Province; page++) {
            tabs.button(page).setText(g_getStrById(LABELS[page - 1]));
            addReddot(tabs.button(page), [page] { return unreadOn(page); },
                      {.pushType = RedDot::Number, .dx = -10, .dy = -6});
        }
        tabs.button(Crossing).setGrey(g_is_ios_check);
        Node& guild = tabs.button(Guild);
        follow(
            guild, [] { return int64_t(GuildCache->myGuildData.id); },
            [this, &guild](int64_t id) {
                guild.setGrey(!id);
                if (id || page() != Guild) return;
                input.setText("");  // it was for the guild alone
                tabs.select(World);
            });
        tabs.button(Province).setVisible(FAXINGNAME != "jov" && FAXINGNAME != "jov2");
        // After a lost connection: this brings what was said meanwhile.
        on([this](const chat::MSG_CHAT_INIT_RESP&) { changeType(); });
        on([this](const nfriend::MSG_NFRIEND_UPDATE_RESP& push) {  // removes the lines of a blacklisted player
            if (push.player.ftype == FriendState::Blacklisted && page() != Private) loadRows();
        });
        on([this](const faction::MSG_FACTION_REDENVELOPE_RESP& push) {  // also comes when a member grabs a share
            if (page() == Guild && push.envelope.member.empty()) loadRows();
        });
        const int64_t first = index >= Crossing && index <= Province ? index : pageWithNews();
        tabs.select(mayShow(first) ? first : World);
        followGates(_root, [this] {
            if (rows.empty()) changeType();  // a new level may have unlocked the page
        });
    }

    void onExit() override {
        ChatCahe->showPage(0);
        ChatCahe->saveLocalChatInfo();
    }

    void openedAgain(DlgManager::Layer, const Value& args, int) override {
        if (!partnerIn(args).id) return;
        partner = partnerIn(args);
        tabs.select(Private);
    }

    // --- pages ---
    static int64_t pageWithNews() {
        for (const int64_t page : {Province, Crossing, World, Guild, Private, System})
            if (unreadOn(page) && !(page == Crossing && g_is_ios_check)) return page;
        return World;
    }

    static bool mayShow(int64_t page) {
        if (page == Crossing && g_is_ios_check) {
            g_showTipsById(161 /*暂未开放*/);
            return false;
        }
        if (page == Guild && !GuildCache->myGuildData.id) {
            g_showTipsById(324 /*暂无公会*/);
            return false;
        }
        return true;
    }

    void changeType() {
        for (const PageRule& other : PAGE_RULES) nodes[other.list].setVisible(&other == &rule());
        nodes["Panel_private"].setVisible(page() == Private && isUnlocked(Private));
        picker.lower();
        lastSend = GameUserDefault::getInteger(timeKey());
        if (lastSend > g_server_time) lastSend = 0;
        ChatCahe->showPage(page());
        if (page() == Private) return showPrivate();
        ChatCahe->setChatInfoRead(rule().channel);
        loadRows();
    }

    void drawUI() override {
        const bool unlocked = isUnlocked(page());
        nodes["Image_no_list"].setVisible(rows.empty());
        nodes["Text_no_list_des"].setText(unlocked ? g_getStrById(313 /*还没有消息*/)
                                                   : g_getStrById(1889 /*%s级开启该频道*/, {levelOfPage(page())}));
        const std::string refusal = whySilent();
        nodes["Image_can_not_say"].setVisible(!refusal.empty());
        nodes["Text_can_say"].setText(refusal);
        nodes["Panel_input"].setVisible(refusal.empty() && (page() != Private || partner.id));
        drawCountdown();
    }

    std::string whySilent() const {
        if (page() == System) return g_getStrById(328 /*系统频道不能发言*/);
        if (!isUnlocked(page())) return g_getStrById(1890 /*%s级开启该频道*/, {levelOfPage(page())});
        const int64_t vip = globalValue(rule().vip);
        if (g_player.vipLv >= vip) return "";
        if (page() == Private) return g_getStrById(3205 /*贵族%s可以发言*/, {vip});
        const int64_t stage = globalValue(rule().stage);
        return g_player.levelid >= stage ? "" : g_getStrById(2238 /*通关%s关或贵族%s可以发言*/, {stage, vip});
    }

    // --- rows ---
    void add(const ChatLinePtr& line) {
        if (auto row = createChatInfo(line)) rows.push_back(std::move(*row));
    }

    void loadRows() {
        rows.clear();
        if (isUnlocked(page())) gatherRows();
        fillList();
    }

    void gatherRows() {
        if (page() == Private) {
            if (const Conversation* talk = ChatCahe->getPrivateInfo(partner.id))
                for (const ChatLinePtr& line : talk->info) add(line);
            return;
        }
        if (page() == System)
            for (const player::Broadcast& told : PlayerCache->consolePushInfoNoRemove)
                rows.push_back(createBroadcast(told.content));
        for (const ChatLinePtr& line : ChatCahe->chatAllInfo)
            if (pageOfChannel(line->channel) == page() && !FriendCache->isInBlackList(line->playerid) &&
                (page() != Province || line->province == g_player.province))
                add(line);
        if (page() != Guild) return;
        for (const RedPack& pack : GuildCache->redPacks) rows.push_back(createGuildPack(pack));
        std::stable_sort(rows.begin(), rows.end(),
                         [](const ChatRow& a, const ChatRow& b) { return a.line->create_time < b.line->create_time; });
    }

    void fillList() {
        grown = false;
        drawUI();
        list().fill(rows, drawChatRow);
        list().showRow(int(rows.size()) - 1);
    }

public:
    // ChatCahe calls this. With a handler for the message, the window would be opened anew if the answer to what the
    // player has said is lost with the connection.
    void addChat(const Value& arrived) {
        constexpr size_t MOST = 300, DROPPED = 100;  // so that a window that stays open doesn't grow forever
        const ChatLinePtr line = arrived.to<ChatLine>();
        if (pageOfChannel(line->channel) != page() || !isUnlocked(page())) return;
        if (page() == Private) {
            talksChanged = true;
            nodes["ListView_private_list"].scrollTo(0);  // this conversation is the newest now, and comes first
            const int64_t with = line->playerid == g_player.id ? line->targerid : line->playerid;
            if (!partner.id) return selectPrivatePlayer({.id = with});
            if (with != partner.id) return;
        }
        line->isnew = false;
        add(line);
        if (rows.size() > MOST) rows.erase(rows.begin(), rows.begin() + DROPPED);
        grown = true;
    }

private:
    bool showsNewest() {
        Node* const last = list().cell(list().cells() - 1);
        return !list().cells() || (last && last->toStage({}).y >= list().toStage({}).y - 4);
    }

    // Fills the lists at most once a frame. New cross-server lines wait while the player reads older ones.
    void update() override {
        if (grown && (page() != Crossing || showsNewest())) fillList();
        if (const float height = list().size().height; height < std::exchange(listHeight, height))
            list().showRow(list().cells() - 1);  // the rising picker makes the list shorter
        if (talksChanged) drawPrivateList();
        drawCountdown();
    }

    // --- the private page ---
    void showPrivate() {
        const auto newest = ChatCahe->chatPrivateSortInfo();
        deletable.clear();
        selectPrivatePlayer(partner.id || newest.empty() ? partner : newest.front()->partner());
        const auto chosen = std::find_if(newest.begin(), newest.end(),
                                         [this](const Conversation* talk) { return talk->chatPlayerId == partner.id; });
        nodes["ListView_private_list"].showRow(chosen == newest.end() ? 0 : int(chosen - newest.begin()));
    }

    void selectPrivatePlayer(const PlayerCard& chosen) {
        const Conversation* talk = ChatCahe->getPrivateInfo(chosen.id);
        partner = talk ? talk->partner() : chosen;
        ChatCahe->setInfoRead(partner.id);
        drawPrivateList();
        loadRows();
    }

    void drawPrivateList() {
        talksChanged = false;
        std::vector<PlayerCard> partners;
        if (partner.id && !ChatCahe->getPrivateInfo(partner.id)) partners.push_back(partner);
        for (const Conversation* talk : ChatCahe->chatPrivateSortInfo()) partners.push_back(talk->partner());
        nodes["Button_add_chat"].setVisible(ChatCahe->chatPrivateAllInfo.empty()).onTap([this] { openFriend(); });
        nodes["ListView_private_list"].fill(partners, [this](Node& cell, const PlayerCard& card) {
            const Conversation* talk = ChatCahe->getPrivateInfo(card.id);
            if (card.head)
                g_setPlayerIcon(cell["Image_head"], card.head, card.frame);
            else
                cell["Image_head"].setPicture("look/sign-user").clear();
            cell["Text_chat_form"].setText(oneLine(card.name, 16));
            cell["Text_friend_lv"].setVisible(card.level > 0).setText(levelText(card.level));
            cell["Image_mask"].setVisible(card.id != partner.id);
            cell.setDot(talk && !talk->info.empty() && talk->info.back()->isnew, -12, -12);
            cell["Button_del"].setVisible(talk && deletable.count(card.id)).onTap([this, card] {
                deletePrivateChat(card.id);
            });
            onHold(
                cell, .4, [this, card] { selectPrivatePlayer(card); },
                [this, card] {
                    deletable.insert(card.id);
                    talksChanged = true;
                });
        });
    }

    void openFriend() {
        close();
        g_openDlgWithName("UIFriend");
    }

    void deletePrivateChat(int64_t playerid) {
        const auto forget = bound([this, playerid] {
            deletable.clear();
            const bool chosen = partner.id == playerid;
            if (chosen) partner = {};  // showPrivate chooses the newest conversation
            if (page() == Private) chosen ? showPrivate() : drawPrivateList();
        });
        const auto remove = [playerid, forget] {
            g_submit(chat::MSG_CHAT_DELETE_REQ{.playerid = playerid}, [playerid, forget] {
                ChatCahe->removePrivatePlayerInfo(playerid);
                forget();
            });
        };
        confirm(g_getStrById(329 /*确定删除这段对话吗？*/), remove, {.rich = true, .layer = DlgManager::_border});
    }

    // --- sending ---
    int64_t secondsToWait() const {
        return lastSend && rule().cooldown ? lastSend + globalValue(rule().cooldown) - g_server_time : 0;
    }

    void drawCountdown() {
        const int64_t left = secondsToWait();
        nodes["Button_send_chat"].setGrey(left > 0).setTouchable(left <= 0);
        nodes["Text_send_chat"].setText(left > 0 ? Words{left, "s"} : Words(g_getStrById(314 /*发送*/)));
    }

    void sendChatMsg() {
        picker.lower();
        if (secondsToWait() > 0) return g_showTipsById(325 /*说话太快了，休息一下吧*/);
        if (isBlank(input.text())) return g_showTipsById(323 /*请输入聊天内容*/);
        if (page() == Private && FriendCache->isInBlackList(partner.id))
            return g_showTipsById(1971 /*对方在你的黑名单中*/);
        if (page() == Private && partner.id == g_player.id) return g_openTips("不能和自己私聊");
        chat::MSG_CHAT_CHANNEL_REQ line{.channel = rule().channel, .playerid = partner.id};
        std::string words = OWN_COLOUR + withoutBanned(input.text());
        if (const std::string rune = picker.takeRune(); rune.empty()) {
            line.context = words;
        } else {
            std::replace(words.begin(), words.end(), '@', ' ');  // '@' separates the words from the rune's record
            line.param = words + "@" + rune;
        }
        send(line);
        lastSend = g_server_time;
        GameUserDefault::setString(timeKey(), std::to_string(lastSend));
        input.setText("");
        drawCountdown();
    }
};
SCREEN(UIChat)
ORDER(UIChat, addChat)
