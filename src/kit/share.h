#pragma once
#include "frame/value.h"
#include "proto/hero.h"
#include "proto/totem.h"

class Node;

// What a chat line can carry besides words: the `_type` of its record, with the data for each.
enum ShareKind : int64_t {
    ShareHero = 1,       // heroShare(); or {context}: a call to the guild copy
    ShareAdventure = 2,  // {context, id}
    ShareBattle = 3,     // battleShare(); or {str, battleid, instance, server_type = 2} with words of its own
    ShareGuild = 4,      // recruitment; its `context` stands beside `_type`
    ShareText = 5,       // "sentence|achievement id", sent as words
    ShareSkin = 6,       // {skinid}
    ShareSupreme = 9     // the record of the supreme competition, as toValue gives it
};

// Opens the popup in which the player chooses the channel. With `at` it hangs below that widget.
void shareToChat(ShareKind, const Value& data, const Node* at = nullptr);
// Posts without asking. `data` must consist of plain values: objects can't be sent.
void g_shareMsg(const Value& data, int64_t kind, int64_t channel, int64_t playerid);

// An owned hero with the runes and treasures that it wears.
Value heroShare(const hero::Hero&, const std::vector<totem::Totem>& totems = {}, int64_t facSkillLv = 0);
// The chat shows it as "`def_name` against `atk_name`".
Value battleShare(const std::string& atk_name, const std::string& def_name, int64_t battleid, int64_t instance);
