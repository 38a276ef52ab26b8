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
int64_t channelLevel(int64_t channel);                   // from which a player takes part

struct ChatLine : chat::ChatInfo {
    int64_t toplayerid = 0;  // the addressee of a private line
    bool isnew = false;      // pushed by another player, and not seen yet
};
using ChatLinePtr = std::shared_ptr<ChatLine>;

struct Conversation {
    int64_t chatPlayerId = 0;       // the partner
    std::vector<ChatLinePtr> info;  // oldest first; one without words only begins the conversation

    int64_t newTime() const { return info.empty() ? 0 : info.back()->create_time; }
    PlayerCard partner() const;  // as the newest line tells him
};

// The lines of all channels and what is unread of them. The device keeps them for each role. A page of the window has
// at most 100 lines and a conversation PRIVATE_CHAT_LINES; of more than 200 conversations the one that was silent
// longest goes.
struct ChatState : Listener {
    std::vector<ChatLinePtr> chatAllInfo;  // of all but the private channel, oldest first
    std::map<int64_t, Conversation> chatPrivateAllInfo;
    std::map<int64_t, std::vector<ChatLinePtr>> chatUnreadNum;  // by channel
    ChatLinePtr arrived;  // what the channel answer that is being delivered has added; null where it was dropped

    ChatState();
    void reloadLocalChatInfo();  // when a role enters
    void saveLocalChatInfo() const;

    std::vector<const Conversation*> chatPrivateSortInfo() const;  // newest first
    const Conversation* getPrivateInfo(int64_t playerId) const;    // null when there is none
    void beginConversation(const PlayerCard& partner);
    void removePrivatePlayerInfo(int64_t playerid);
    void setInfoRead(int64_t playerid);
    void setChatInfoRead(int64_t channel);
    void showPage(int64_t page);  // of the window, 0 for none: its channels have nothing unread while it is shown

    int64_t reddotUnreadAllNum() const;
    int64_t reddotUnreadChalNum(const std::vector<int64_t>& channels) const;

private:
    std::string _owner;  // what the keys on the device begin with; "" until a role has entered
    int64_t _shownPage = 0;

    void initChatinfo(const chat::MSG_CHAT_INIT_RESP&);
    bool addChatInfo(const ChatLinePtr&);  // false for one that is there already
    void addPrivateChatInfo(int64_t partner, const ChatLinePtr&);
    void addUnreadAllNum(const ChatLinePtr&);
    void remUnreadAllNum(const ChatLinePtr&);
};
extern Module<ChatState> ChatCahe;
