#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "frame/value.h"
#include "platform/node.h"
#include "tables/common.h"

extern std::string GAME_NAME;  // "marlo" for the edition of that name
inline bool marlo() { return GAME_NAME == "marlo"; }

// --- text ----------------------------------------------------------------------------------------------------------
using WordList = std::initializer_list<Words>;
std::string fillSlots(std::string_view text, WordList values);  // each "%s" takes the next value; cannot fail
std::string g_getStrById(int64_t id, WordList values = {});
std::string g_getBigNumString(int64_t number);                // 123K, never more than it is
std::optional<int64_t> g_wholeNumber(std::string_view text);  // of decimal digits alone; "" is 0
std::string g_str_i188n(const std::string& serverText);
int64_t globalValue(int64_t id);
int64_t within(int64_t number, int64_t least, int64_t most);  // least when there is no room
template <class T>
const T& orEmpty(const T* found) {
    static const T empty{};
    return found ? *found : empty;
}

// --- toasts --------------------------------------------------------------------------------------------------------
void g_openTips(const Words&);
void g_showTipsById(int64_t id, WordList values = {});

// --- looks ---------------------------------------------------------------------------------------------------------
Color g_getColor(int64_t quality);
constexpr Color RED{255, 0, 0}, GREEN{41, 190, 101};

// --- items ---------------------------------------------------------------------------------------------------------
namespace item {
struct Award;
}
std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count = 0, int64_t star = 0);
void g_showItemTips(Node& widget, int64_t configid);  // a tap on it shows the item's details
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
std::pair<int64_t, int64_t> g_getGuideNextId();  // 0 and 0 outside a guide step
void g_award(const std::vector<item::Award>&);   // the reward popup

// --- time ----------------------------------------------------------------------------------------------------------
extern int64_t g_server_time;
struct Date {
    int year, month, day, hour, minute, second;
};
Date g_FormatUnixTime2Date(int64_t time);
int64_t daysBetween(int64_t from, int64_t to);  // calendar days on the device's calendar
