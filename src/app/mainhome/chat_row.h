#pragma once
#include <optional>

#include "cache/ChatCahe.h"
#include "cache/GuildCache.h"

class Node;

// A chat line as the window shows it. All of a line comes from other players: its words never bring markup, and its
// share only ever gives numbers and plain words to the one screen that its kind names.
struct ChatRow {
    enum Kind : uint8_t {
        Text,
        Face,         // `number` names it
        Achievement,  // `number`
        Item,         // `number`; a rune has its bag record in `share`
        Hero,
        GuildCall,
        Battle,
        Skin,
        Supreme,
        Recruitment,
        GuildInvitation,
        AdventureInvitation,
        Envelope,
        System
    };
    Kind kind = Text;
    ChatLinePtr line;
    std::string text;  // rich
    int64_t number = 0;
    Value share;
};

constexpr int64_t FACE_COUNT = 24;
constexpr const char* OWN_COLOUR = "#C(#5F4A2F)";  // before the words that this client sends
std::string facePicture(int64_t number);
std::string chatCode(int64_t number);  // "#05#": a face, or from 101 an item

std::optional<ChatRow> createChatInfo(const ChatLinePtr&);  // nothing for a line that has no row
ChatRow createGuildPack(const RedPack&);
ChatRow createBroadcast(const std::string& content);
std::string oneLine(std::string_view playersWords, size_t mostLetters);

// chat_row_view.cpp: into a cell of one of the window's lists, with what its taps open.
void drawChatRow(Node& cell, const ChatRow&);
