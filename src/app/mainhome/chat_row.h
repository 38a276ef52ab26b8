#pragma once
#include <optional>

#include "cache/ChatCahe.h"
#include "cache/GuildCache.h"

class Node;

// A chat line as the window shows it. Its content comes from other players and isn't trusted: markup in the words has
// no effect, and the screen of a share gets only numbers and plain words.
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

std::optional<ChatRow> createChatInfo(const ChatLinePtr&);  // empty if the line has no row
ChatRow createGuildPack(const RedPack&);
ChatRow createBroadcast(const std::string& content);
std::string oneLine(std::string_view playersWords, size_t mostLetters);

// Draws a row into a cell of one of the window's lists, and wires its taps. Defined in chat_row_view.cpp.
void drawChatRow(Node& cell, const ChatRow&);
