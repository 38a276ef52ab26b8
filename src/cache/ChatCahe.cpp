#include "cache/ChatCahe.h"

#include <algorithm>

#include "cache/FriendCache.h"
#include "cache/GuildCache.h"
#include "cache/player.h"
#include "cache/player_card.h"
#include "frame/game_user_default.h"
#include "frame/record_value.h"
#include "frame/reddot.h"
#include "frame/texts.h"
#include "frame/time.h"
#include "tables/city.h"
#include "tables/global_value.h"

Module<ChatState> ChatCahe;

using Lines = std::vector<ChatLinePtr>;
constexpr int64_t PAGES = 6;

const std::vector<int64_t>& getChannelId(int64_t page) {
    static const std::vector<int64_t> channels[] = {{},
                                                    {ServersChannel},
                                                    {WorldChannel, EnlistChannel},
                                                    {GuildChannel},
                                                    {PrivateChannel},
                                                    {SystemChannel},
                                                    {ProvinceChannel}};
    return channels[page >= 1 && page <= PAGES ? page : 0];
}

int64_t pageOfChannel(int64_t channel) {
    static constexpr int64_t PAGE_OF[] = {0, 2, 1, 3, 5, 4, 2, 6};
    return channel >= WorldChannel && channel <= ProvinceChannel ? PAGE_OF[channel] : 0;
}

int64_t channelLevel(int64_t channel) { return g_tab<TAB_Chat>(channel)->Level; }
static bool takesPart(int64_t channel) { return g_tab<TAB_Chat>(channel) && g_player.lv >= channelLevel(channel); }

PlayerCard Conversation::partner() const {
    PlayerCard card;
    if (!info.empty()) {
        const ChatLine& line = *info.back();
        const bool own = line.playerid == g_player.id;
        card.name = own ? line.targername : line.name;
        card.level = own ? line.targerlv : line.lv;
        card.head = own ? line.targerheadid : line.headid;
        card.frame = own ? line.targerheadframe : line.headframe;
    }
    card.id = chatPlayerId;
    if (!card.head) card.head = 1;
    return card;
}

// Cuts long texts, because the server doesn't limit what other players send.
static ChatLinePtr singleFormat(const chat::ChatInfo& told, int64_t toplayerid, bool isnew) {
    constexpr size_t LONGEST_WORDS = 2000, LONGEST_SHARE = 32000, LONGEST_NAME = 200;
    auto line = std::make_shared<ChatLine>(ChatLine{told, toplayerid, isnew});
    const auto limit = [](std::string& text, size_t most) {
        if (text.size() > most) std::string(text, 0, most).swap(text);
    };
    limit(line->context, LONGEST_WORDS);
    limit(line->param, LONGEST_SHARE);
    for (std::string* name : {&line->name, &line->targername, &line->servername}) limit(*name, LONGEST_NAME);
    return line;
}

static bool isAmong(const Lines& lines, const ChatLine& line) {
    return std::any_of(lines.begin(), lines.end(), [&line](const ChatLinePtr& known) {
        return known->create_time == line.create_time && known->playerid == line.playerid &&
               known->channel == line.channel && known->context == line.context && known->param == line.param;
    });
}

static void insertByTime(Lines& lines, const ChatLinePtr& line) {
    const auto earlier = [](const ChatLinePtr& a, const ChatLinePtr& b) { return a->create_time < b->create_time; };
    lines.insert(std::upper_bound(lines.begin(), lines.end(), line, earlier), line);
}

ChatState::ChatState() {
    on([this](const chat::MSG_CHAT_INIT_RESP& answer) { initChatinfo(answer); });
    on([this](const chat::MSG_CHAT_CHANNEL_RESP& push) {
        const int64_t sender = push.chat.playerid;
        if (!push.chat.channel || FriendCache->isInBlackList(sender)) return;
        const bool own = isMe(readPlayer(push.chat));
        const ChatLinePtr line = singleFormat(push.chat, push.playerid, !own);
        if (line->channel == PrivateChannel)
            addPrivateChatInfo(own ? line->targerid : sender, line);
        else if (!addChatInfo(line))
            return;
        if (!own) addUnreadAllNum(line);
        tell("UIChat.addChat", line);
    });
}

void ChatState::initChatinfo(const chat::MSG_CHAT_INIT_RESP& answer) {
    for (const chat::ChatInfo& told : answer.chat) addChatInfo(singleFormat(told, 0, false));
    for (const chat::PRIVATECHAT& talk : answer.chatlist)
        for (const chat::ChatInfo& told : talk.chatlist) {
            const ChatLinePtr line = singleFormat(told, g_player.id, told.playerid != g_player.id);
            line->channel = PrivateChannel;
            if (line->playerid != g_player.id) line->playerid = talk.playerid;
            const Conversation* known = getPrivateInfo(talk.playerid);
            if (known && isAmong(known->info, *line)) continue;
            addUnreadAllNum(line);
            addPrivateChatInfo(talk.playerid, line);
        }
}

bool ChatState::addChatInfo(const ChatLinePtr& line) {
    constexpr ptrdiff_t MOST = 100;
    if (isAmong(chatAllInfo, *line)) return false;
    insertByTime(chatAllInfo, line);
    const auto samePage = [page = pageOfChannel(line->channel)](const ChatLinePtr& other) {
        return pageOfChannel(other->channel) == page;
    };
    if (std::count_if(chatAllInfo.begin(), chatAllInfo.end(), samePage) <= MOST) return true;
    const auto oldest = std::find_if(chatAllInfo.begin(), chatAllInfo.end(), samePage);
    const bool kept = *oldest != line;
    remUnreadAllNum(*oldest);
    chatAllInfo.erase(oldest);
    return kept;
}

void ChatState::addPrivateChatInfo(int64_t partner, const ChatLinePtr& line) {
    constexpr size_t MOST_CONVERSATIONS = 200;
    if (!getPrivateInfo(partner) && chatPrivateAllInfo.size() >= MOST_CONVERSATIONS)
        removePrivatePlayerInfo(chatPrivateSortInfo().back()->chatPlayerId);
    Conversation& talk = chatPrivateAllInfo[partner];
    talk.chatPlayerId = partner;
    insertByTime(talk.info, line);
    if (int64_t(talk.info.size()) <= std::max<int64_t>(globalValue(PRIVATE_CHAT_LINES), 1)) return;
    remUnreadAllNum(talk.info.front());
    talk.info.erase(talk.info.begin());
}

void ChatState::beginConversation(const PlayerCard& partner) {
    if (getPrivateInfo(partner.id) || FriendCache->isInBlackList(partner.id)) return;
    const chat::ChatInfo opening{.playerid = partner.id,
                                 .name = partner.name,
                                 .lv = partner.level,
                                 .channel = PrivateChannel,
                                 .create_time = g_server_time,
                                 .headframe = partner.frame,
                                 .targerid = partner.id,
                                 .headid = partner.head};
    addPrivateChatInfo(partner.id, singleFormat(opening, partner.id, false));
}

void ChatState::removePrivatePlayerInfo(int64_t playerid) {
    if (const Conversation* talk = getPrivateInfo(playerid))
        for (const ChatLinePtr& line : talk->info) remUnreadAllNum(line);
    chatPrivateAllInfo.erase(playerid);
    PushManager::push();
}

const Conversation* ChatState::getPrivateInfo(int64_t playerId) const {
    const auto found = chatPrivateAllInfo.find(playerId);
    return found == chatPrivateAllInfo.end() ? nullptr : &found->second;
}

std::vector<const Conversation*> ChatState::chatPrivateSortInfo() const {
    std::vector<const Conversation*> all;
    for (const auto& [partner, talk] : chatPrivateAllInfo) all.push_back(&talk);
    std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->newTime() > b->newTime(); });
    return all;
}

// --- what is unread ------------------------------------------------------------------------------------------------
void ChatState::addUnreadAllNum(const ChatLinePtr& line) {
    if (!takesPart(line->channel) || pageOfChannel(line->channel) == _shownPage) return;
    Lines& unread = chatUnreadNum[line->channel];
    constexpr size_t MOST = 9999;
    if (unread.size() < MOST) unread.push_back(line);
}

void ChatState::remUnreadAllNum(const ChatLinePtr& line) {
    Lines& unread = chatUnreadNum[pageOfChannel(line->channel) ? line->channel : 0];
    unread.erase(std::remove(unread.begin(), unread.end(), line), unread.end());
}

void ChatState::showPage(int64_t page) {
    _shownPage = page;
    for (const int64_t channel : getChannelId(page)) chatUnreadNum.erase(channel);
    PushManager::push();
}

int64_t ChatState::reddotUnreadAllNum() const {
    int64_t sum = 0;
    for (const auto& [channel, lines] : chatUnreadNum) sum += takesPart(channel) ? int64_t(lines.size()) : 0;
    return sum;
}

int64_t ChatState::reddotUnreadChalNum(const std::vector<int64_t>& channels) const {
    int64_t sum = 0;
    for (const int64_t channel : channels)
        if (const auto found = chatUnreadNum.find(channel); found != chatUnreadNum.end())
            sum += int64_t(found->second.size());
    return sum;
}

void ChatState::forgetChannel(int64_t channel) {
    chatUnreadNum.erase(channel);
    chatAllInfo.erase(std::remove_if(chatAllInfo.begin(), chatAllInfo.end(),
                                     [channel](const ChatLinePtr& line) { return line->channel == channel; }),
                      chatAllInfo.end());
}

void ChatState::setInfoRead(int64_t playerid) {
    if (const Conversation* talk = getPrivateInfo(playerid))
        for (const ChatLinePtr& line : talk->info) line->isnew = false;
}

void ChatState::setChatInfoRead(int64_t channel) {
    for (const ChatLinePtr& line : chatAllInfo) line->isnew &= line->channel != channel;
    if (channel == PrivateChannel)
        for (const auto& [partner, talk] : chatPrivateAllInfo) setInfoRead(partner);
}

// --- on the device -------------------------------------------------------------------------------------------------
static Value stored(const Lines& lines) {
    std::vector<Value> items;
    for (const ChatLinePtr& line : lines)
        items.push_back(
            {{"chat", toValue<chat::ChatInfo>(*line)}, {"toplayerid", line->toplayerid}, {"isnew", line->isnew}});
    return Value::list(std::move(items));
}

static ChatLinePtr loaded(const Value& item) {
    return singleFormat(fromValue<chat::ChatInfo>(item["chat"]), item["toplayerid"].toInt(), item["isnew"].toBool());
}

void ChatState::reloadLocalChatInfo() {
    const std::string owner = Words{g_serverid, "_", g_player.id, "_"}.text;
    if (owner == _owner) return;
    saveLocalChatInfo();
    _owner = owner;
    chatAllInfo.clear();
    chatPrivateAllInfo.clear();
    chatUnreadNum.clear();
    const Value lines = GameUserDefault::getLocalData(_owner + "chat_all");
    for (const Value& item : lines.items()) addChatInfo(loaded(item));
    if (!GuildCache->myGuildData.id) forgetChannel(GuildChannel);  // expelled while he was away
    const Value talks = GameUserDefault::getLocalData(_owner + "chat_private_all");
    for (const Value& talk : talks.items())
        for (const Value& item : talk["info"].items()) addPrivateChatInfo(talk["chatPlayerId"].toInt(), loaded(item));
}

void ChatState::saveLocalChatInfo() const {
    if (_owner.empty()) return;
    std::vector<Value> talks;
    for (const auto& [partner, talk] : chatPrivateAllInfo)
        talks.push_back({{"chatPlayerId", partner}, {"info", stored(talk.info)}});
    GameUserDefault::saveLocalData(_owner + "chat_private_all", Value::list(std::move(talks)));
    GameUserDefault::saveLocalData(_owner + "chat_all", stored(chatAllInfo));
}
