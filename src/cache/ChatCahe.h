#pragma once
#include <map>

#include "cache/player_card.h"
#include "frame/state.h"
#include "proto/chat.h"

enum Channel : int64_t {
    WorldChannel = 1,
    ServersChannel,
    GuildChannel,
    SystemChannel,
    PrivateChannel,
    EnlistChannel,
    ProvinceChannel
};

const std::vector<int64_t>& getChannelId(int64_t page);  // the channels of a page of the chat window, 1 to 6
int64_t pageOfChannel(int64_t channel);                  // 0 for an unknown one
int64_t channelLevel(int64_t channel);                   // the player level that opens it

struct ChatLine : chat::ChatInfo {
    int64_t toplayerid = 0;  // the addressee of a private line
    bool isnew = false;      // said by another player, and not seen yet
};

using ChatLinePtr = std::shared_ptr<ChatLine>;

struct Conversation {
    int64_t chatPlayerId = 0;       // the partner
    std::vector<ChatLinePtr> info;  // oldest first; beginConversation adds a line without text

    int64_t newTime() const { return info.empty() ? 0 : info.back()->create_time; }
    PlayerCard partner() const;  // as the newest line describes him
};

// The lines of all channels, and which of them are unread. The device stores them for each role. A page of the window
// keeps 100 lines, a conversation PRIVATE_CHAT_LINES. Beyond 200 conversations the one silent for longest is deleted.
struct ChatState : Listener {
    std::vector<ChatLinePtr> chatAllInfo;  // all channels except the private one, oldest first
    std::map<int64_t, Conversation> chatPrivateAllInfo;
    std::map<int64_t, std::vector<ChatLinePtr>> chatUnreadNum;  // by channel

    ChatState();
    void reloadLocalChatInfo();  // when a role enters
    void saveLocalChatInfo() const;

    std::vector<const Conversation*> chatPrivateSortInfo() const;  // newest first
    const Conversation* getPrivateInfo(int64_t playerId) const;    // null when there is none
    void beginConversation(const PlayerCard& partner);
    void removePrivatePlayerInfo(int64_t playerid);
    void forgetChannel(int64_t channel);
    void setInfoRead(int64_t playerid);
    void setChatInfoRead(int64_t channel);
    void showPage(int64_t page);  // the page on screen, 0 for none: its channels count as read

    int64_t reddotUnreadAllNum() const;
    int64_t reddotUnreadChalNum(const std::vector<int64_t>& channels) const;

private:
    std::string _owner;  // prefix of the role's keys on the device; "" until a role has entered
    int64_t _shownPage = 0;

    void initChatinfo(const chat::MSG_CHAT_INIT_RESP&);
    bool addChatInfo(const ChatLinePtr&);  // false if the line isn't kept: a duplicate, or older than all others
    void addPrivateChatInfo(int64_t partner, const ChatLinePtr&);
    void addUnreadAllNum(const ChatLinePtr&);
    void remUnreadAllNum(const ChatLinePtr&);
};

extern Module<ChatState> ChatCahe;
