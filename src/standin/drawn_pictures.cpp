#include "standin/drawn_pictures.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>

#include "platform/clips/clip_draw.h"
#include "platform/paint/canvas.h"
#include "platform/paint/color.h"
#include "platform/paint/shapes.h"
#include "platform/widgets/theme.h"
#include "standin/drawn_stars.h"
#include "standin/scenery.h"
#include "tables/common.h"

namespace {
// "res/icon/Item/item_8002.png" names picture 8002 of "item".
struct Wanted {
    std::string name;    // "item_8002"
    std::string family;  // "item", in small letters
    int64_t number = 0;

    explicit Wanted(std::string_view path) {
        name = path.substr(path.rfind('/') + 1);
        name.resize(std::min(name.find('.'), name.size()));
        size_t digits = name.size();
        while (digits > 0 && isdigit(uint8_t(name[digits - 1])) && name.size() - digits < 12) --digits;
        if (digits < name.size()) number = strtoll(name.c_str() + digits, nullptr, 10);
        while (digits > 0 && name[digits - 1] == '_') --digits;
        family = name.substr(0, digits);
        std::transform(family.begin(), family.end(), family.begin(), [](char c) { return char(tolower(c)); });
    }
    std::string model() const {  // "22516_1": heroes and what they wear
        const size_t digit = name.find_first_of("0123456789");
        return digit == std::string::npos ? "0" : name.substr(digit);
    }
    size_t among(size_t count) const { return size_t(number % int64_t(count)); }
};

// A picture in design units, y downwards.
class Sheet {
public:
    Sheet(float width, float height, float density)
        : _density(density), _drawing(int(std::lround(width * density)), int(std::lround(height * density))) {}

    // A group with its 0,0 at x, y. Drawn things have a rim of paper, pieces of the interface have none.
    void group(const std::string& name, float x, float y, float size, const Inks& inks = {}, bool rim = false) {
        const Transform place = scaled(_density, _density) * moved(x, y) * scaled(size, size);
        if (rim) _drawing.rim(name, place);
        _drawing.draw(name, place, inks);
    }
    void model(const std::string& id, const char* pose, float x, float y, float size) {
        drawModel(_drawing, scaled(_density, _density) * moved(x, y) * scaled(size, size), ClipKind::Body, id, pose);
    }
    Bitmap bitmap() const { return _drawing.bitmap(); }

private:
    const float _density;
    Drawing _drawing;
};

constexpr float iconSide = 98;  // of what stands in a cell of 120

// Many items look like one of a hundred things: each of those is drawn once in a size.
Bitmap icon(const std::string& group, float size, float density) {
    static std::map<std::pair<std::string, float>, Bitmap> drawn;
    if (drawn.size() > 300) drawn.clear();
    Bitmap& known = drawn[{group, density}];
    if (known.width) return known;
    Sheet sheet(iconSide, iconSide, density);
    sheet.group(group, iconSide / 2, iconSide / 2, size, {}, true);
    return known = sheet.bitmap();
}

Bitmap tight(const std::string& group, float density, const Inks& inks = {}, bool rim = true) {
    const ShapeBox box = shapeBox(group, rim);
    constexpr float margin = 1;  // for smooth edges
    Sheet sheet(box.right - box.left + 2 * margin, box.bottom - box.top + 2 * margin, density);
    sheet.group(group, margin - box.left, margin - box.top, 1, inks, rim);
    return sheet.bitmap();
}

// Cuts the corners, in pixels.
void roundOff(Bitmap& bitmap, float radius) {
    const float right = float(bitmap.width) - radius, bottom = float(bitmap.height) - radius;
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x) {
            const float px = float(x) + .5f, py = float(y) + .5f;
            const float dx = std::max({radius - px, px - right, 0.f}), dy = std::max({radius - py, py - bottom, 0.f});
            const float inside = std::clamp(radius - std::hypot(dx, dy) + .5f, 0.f, 1.f);
            if (inside >= 1) continue;
            uint8_t* pixel = &bitmap.rgba[(size_t(y) * size_t(bitmap.width) + size_t(x)) * 4];
            for (int i = 0; i < 4; ++i) pixel[i] = uint8_t(float(pixel[i]) * inside + .5f);
        }
}

Bitmap head(const std::string& model, float radius, float density) {
    const bool hat = costumeOf({}, ClipKind::Body, model).trait("camp") == "2";
    Sheet sheet(iconSide, iconSide, density);
    sheet.model(model, "bust", 47, hat ? 139.5f : 143.5f, hat ? .53f : .57f);
    Bitmap bitmap = sheet.bitmap();
    roundOff(bitmap, radius * density);
    return bitmap;
}

// `reach`: how much further to the right than a hero at rest a weapon goes.
Bitmap portrait(const std::string& model, const char* pose, float density, float reach = 0) {
    constexpr float size = 400 / 240.f;  // puppets are 240 high, their hats, weapons and rims come on top
    Sheet sheet(480 + reach, 500, density);
    sheet.model(model, pose, 220, 480, size);
    return sheet.bitmap();
}

Bitmap cell(const Wanted& wanted, float density) {
    const int64_t quality = std::clamp<int64_t>(wanted.number > 99 ? wanted.number - 99 : wanted.number, 0, 7);
    const Inks inks{{{"quality", themeColor("quality" + std::to_string(quality)).value_or(Color{})}}};
    Sheet sheet(120, 120, density);
    if (wanted.family.find("frame") != std::string::npos) {
        sheet.group("cell-frame", 0, 0, 1, inks);
    } else {
        sheet.group("cell", 0, 0, 1, inks);
        if (quality >= 4) sheet.group("cell-rays", 0, 0, 1);
    }
    if (quality >= 5) sheet.group("cell-gems", 0, 0, 1);
    return sheet.bitmap();
}

Bitmap campMark(int64_t camp, float density) {
    Sheet sheet(104, 108, density);
    if (camp < 1 || camp > 5) {
        sheet.group("mark-camps", 52, 52, 1);
    } else {
        const std::string number = std::to_string(camp);
        const Inks inks{{{"ground", themeColor("camp" + number).value_or(Color{})}, {"sign", {0xFF, 0xFB, 0xEA}}}};
        sheet.group("mark-camp", 52, 52, 1, inks);
        sheet.group("camp-" + number, 52, 52, .56f, inks);
    }
    return sheet.bitmap();
}

const TAB_Item& itemWithIcon(int64_t icon) {  // the empty row when there is none
    const auto own = g_tab<TAB_Item>(icon);
    if (own && own->Icon == icon) return *own;
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        if (row.Icon == icon) return row;
    return *g_tab<TAB_Item>(-1);
}

// Items of the large families look like what they are called: the first word that the name contains decides.
const char* groupByName(std::string_view name) {
    static constexpr std::pair<std::string_view, const char*> words[] = {
        {"金币", "item-chest"}, {"经验", "item-exp"},   {"幻化", "item-lamp"},   {"称号", "item-cup"},
        {"召唤", "item-card2"}, {"替身", "item-card1"}, {"自选", "item-chest3"}, {"礼", "item-gift"},
        {"币", "item-gcoin"},   {"券", "item-ticket"},  {"积分", "item-acoin"},  {"点", "item-heart"},
        {"石", "item-stone"},   {"晶", "item-stone2"},  {"粉", "item-flask"},    {"尘", "item-flask2"},
        {"颜料", "item-flask"}, {"卷", "item-scroll"},  {"信", "item-scroll"},   {"证", "item-scroll"},
        {"书", "item-book"},    {"册", "item-book2"},   {"羽", "item-feather"},  {"章", "item-cup"},
        {"贡献", "sign-guild"}, {"公会", "sign-guild"}, {"活跃", "sign-fire"},   {"荣誉", "item-cup"}};
    for (const auto& [word, group] : words)
        if (name.find(word) != name.npos) return group;
    return nullptr;
}

std::string itemGroup(const Wanted& wanted, const TAB_Item& item) {
    const int64_t type = item.id > 0 ? item.ItemType : wanted.number;  // items are numbered after their types
    const auto from = [&](std::initializer_list<const char*> names) {
        return std::string("item-") + names.begin()[wanted.among(names.size())];
    };
    static constexpr std::pair<int, const char*> own[] = {
        {8001, "gold"},  {8002, "diamond"}, {8005, "exp"},    {1002, "card1"},  {1003, "card2"},
        {1008, "card3"}, {1004, "scroll"},  {1005, "scroll"}, {1006, "scroll"}, {1007, "ticket"},
        {4001, "sword"}, {4002, "armour"},  {4003, "amulet"}, {4004, "boots"}};
    for (const auto& [number, name] : own)
        if (number == type) return std::string("item-") + name;
    const int64_t family = type / 1000;
    if (family == 2) return "sign-skin";
    if (family == 1 || family == 3 || family == 8)
        if (const char* group = groupByName(item.s_Name)) return group;
    switch (family) {
        case 1:
            return from({"stone", "stone2", "flask", "flask2", "key", "feather", "dice"});
        case 3:
            return from({"gift", "gift2", "chest", "chest2", "chest3"});
        case 7:
            return from({"rune0", "rune1", "rune2", "rune3"});
        case 8:
            return from({"gcoin", "acoin", "heart"});
        case 9:
            return from({"book", "book2"});
        case 10:
            return from({"cup", "lamp", "bell", "mirror"});
        default:
            return from({"card1", "card2", "card3"});
    }
}

// Things and signs for pictures that belong to a place or a feature: the first word that the path contains decides, and
// the number among its groups.
std::string groupFor(const std::string& path, const Wanted& wanted) {
    static const std::pair<const char*, std::vector<const char*>> places[] = {
        {"open_system",
         {"sign-city",     "sign-heroes",     "sign-battle",    "building-summon", "building-forge", "sign-guild",
          "sign-artifact", "sign-task",       "building-arena", "sign-line",       "sign-rank",      "sign-friend",
          "building-shop", "building-mall",   "building-tower", "building-portal", "building-wheel", "sign-adventure",
          "item-cup",      "sign-fire",       "building-lab",   "building-temple", "building-gate",  "item-scroll",
          "item-heart",    "building-crystal"}},
        {"champion", {"item-cup", "sign-rank", "sign-battle"}},
        {"supremefight", {"item-cup", "sign-rank", "sign-battle"}},
        {"honor", {"medal-1", "medal-2", "medal-3"}},
        {"guild", {"sign-guild"}},
        {"mail", {"sign-mail"}},
        {"video", {"sign-battle"}},
        {"chat", {"sign-chat"}},
        {"friend", {"sign-friend"}},
        {"rank", {"sign-rank", "item-cup"}},
        {"line", {"sign-line"}},
        {"skin", {"sign-skin"}},
        {"lock", {"sign-lock"}},
        {"egg", {"item-gift2", "item-gift"}},
        {"recharge", {"item-diamond", "item-chest3", "item-gift"}},
        {"fund", {"item-gold", "item-diamond"}},
        {"activ", {"sign-calendar", "item-gift", "sign-fire", "item-ticket", "item-chest2", "item-lamp"}},
        {"daily", {"sign-task", "sign-calendar"}},
        {"task", {"sign-task"}},
        {"collect", {"sign-heroes", "item-book"}},
        {"fight", {"sign-battle"}},
        {"war", {"sign-battle", "item-cup"}},
        {"exped", {"sign-adventure", "item-flask", "item-key", "item-scroll"}},
        {"maze", {"item-chest", "item-key", "sign-battle", "item-lamp"}},
        {"adventure", {"sign-adventure", "building-gate", "building-tower", "building-temple"}},
        {"tower", {"building-tower"}},
        {"island", {"building-gate", "sign-adventure"}},
        {"magic", {"artifact-1", "artifact-2", "artifact-3", "artifact-4", "artifact-5"}},
        {"treasure", {"item-cup", "item-lamp", "item-bell", "item-mirror"}},
        {"sacristy", {"artifact-4", "artifact-2", "artifact-5"}},
        {"card", {"item-card1", "item-card2", "item-card3"}},
        {"role", {"sign-user"}},
        {"head", {"sign-user"}}};
    for (const auto& [word, groups] : places)
        if (path.find(word) != std::string::npos) return groups[wanted.among(groups.size())];
    return "";
}

// The states of fighters: the number of the icon beside their health, and that of the kind, which pops up large.
const char* buffGroup(const Wanted& wanted) {
    static constexpr struct {
        int icon, kind;
        const char* group;
    } signs[] = {{1, 3, "attribute-3"}, {2, 4, "skill-6"},   {3, 5, "item-boots"}, {4, 6, "skill-7"},
                 {11, 21, "skill-1"},   {12, 22, "fx-drop"}, {13, 23, "fx-chain"}, {14, 24, "mark-down"},
                 {15, 25, "skill-10"},  {16, 31, "skill-9"}, {17, 32, "fx-mute"},  {5, 108, "skill-11"}};
    for (const auto& sign : signs)
        if (wanted.number == (wanted.family == "buff" ? sign.icon : sign.kind)) return sign.group;
    return nullptr;
}

Bitmap page(float density) {
    Sheet sheet(720, 1280, density);
    sheet.group("page", 0, 0, 1);
    return sheet.bitmap();
}

Bitmap unknown(const std::string& path, const Wanted& wanted, float density) {
    Sheet sheet(iconSide, iconSide, density);
    if (const std::string group = groupFor(path, wanted); !group.empty()) {
        const ShapeBox box = shapeBox(group);
        const float width = box.right - box.left, height = box.bottom - box.top,
                    size = (iconSide - 6) / std::max(width, height);
        sheet.group(group, iconSide / 2 - size * (box.left + width / 2), iconSide / 2 - size * (box.top + height / 2),
                    size, {}, true);
        return sheet.bitmap();
    }
    sheet.group("card", 0, 0, 1);
    sheet.group("sign-notice", iconSide / 2, iconSide / 2, .66f, {}, true);
    return sheet.bitmap();
}
}  // namespace

Bitmap drawnPicture(std::string_view path, float density) {
    density = std::clamp(density, .05f, 16.f);
    const Wanted wanted(path);
    const std::string& family = wanted.family;
    const auto is = [&](std::string_view start) { return family.compare(0, start.size(), start) == 0; };
    const auto numbered = [&](const char* group, size_t count) { return group + std::to_string(wanted.among(count)); };

    if (family == "page") return page(density);
    if (Bitmap place = drawnScenery(family, wanted.number, density); place.width > 0) return place;
    if (path.find("images/") != path.npos && family.find("_bg") != family.npos) return page(density);
    if (is("stars-")) return drawnStars(wanted.number, density);
    if (hasShapes(wanted.name)) {
        const bool thing =
            is("item-") || is("sign-") || is("attribute-") || is("skill-") || is("artifact-") || is("building-");
        return tight(wanted.name, density, {}, thing);
    }
    if (family == "ui_myhero" && wanted.number > 99 && wanted.number < 107) return cell(wanted, density);
    if (is("quality") || is("tipsquality")) return cell(wanted, density);
    if (family == "common" && wanted.number >= 28 && wanted.number <= 31)
        return tight("mark-profession" + std::to_string(wanted.number - 27), density, {}, false);
    if (family == "common" && wanted.number >= 32 && wanted.number <= 37) return campMark(wanted.number - 32, density);
    if (family == "common" && wanted.number >= 358 && wanted.number <= 360) {  // grades of treasures
        static constexpr std::u32string_view grades[] = {U"Ⅰ", U"Ⅱ", U"Ⅲ"};
        const size_t grade = size_t(wanted.number - 358);
        return drawnBadge(grades[grade], *themeColor("quality" + std::to_string(grade + 3)), density);
    }
    if (family == "ui_fightdata") return tight(wanted.number == 1 ? "mark-tick" : "mark-cross", density, {}, false);
    if (family == "double") return drawnBadge(U"×2", *themeColor("r500"), density);
    if (family == "common") {  // won, lost, better, worse, fallen
        static constexpr std::pair<int, const char*> marks[] = {
            {244, "mark-tick"}, {245, "mark-cross"}, {209, "mark-up"}, {210, "mark-down"}, {203, "mark-cross"}};
        for (const auto& [number, mark] : marks)
            if (wanted.number == number) return tight(mark, density, {}, false);
    }
    if ((family == "number" || family == "rank") && wanted.number >= 1 && wanted.number <= 3)
        return tight("medal-" + std::to_string(wanted.number), density, {}, false);
    if (family == "race") return campMark(wanted.number, density);
    if (family == "item" || family == "itemsmall" || family == "item_big") {
        const TAB_Item& item = itemWithIcon(wanted.number);
        if (item.ItemType == IT_HERO_ITEM || item.ItemType == IT_HERO_FRAGMENT)
            return head(wanted.model(), 11, density);
        return icon(itemGroup(wanted, item), .79f, density);
    }
    if (family == "buff" || family == "buff_image") {
        const char* group = buffGroup(wanted);
        if (!group && family != "buff") return {1, 1, {0, 0, 0, 0}};
        return tight(group ? group : numbered("skill-", 12), density);
    }
    if (family == "skill" || family == "magic_skill") return icon(numbered("skill-", 12), .72f, density);
    if (family == "attribute") {
        const std::string own = "attribute-" + std::to_string(wanted.number);
        return tight(hasShapes(own) ? own : "attribute-999", density);
    }
    if (family == "magic") return icon("artifact-" + std::to_string(1 + (wanted.number + 4) % 5), .79f, density);
    if (family == "box_open") return icon("item-chesto", .79f, density);
    if (family == "box") {
        static constexpr const char* chests[] = {"item-chest", "item-chest2", "item-chest3"};
        return icon(chests[wanted.among(3)], .79f, density);
    }
    std::string small(path);
    std::transform(small.begin(), small.end(), small.begin(), [](char c) { return char(tolower(c)); });
    if (family == "title" || small.find("title") != small.npos) return tight("ribbon", density, {}, false);
    if (family == "headframe") return tight("ring", density, {}, false);
    if (small.find("circle_bg") != small.npos) return tight("ring-dark", density, {}, false);
    if (small.find("circle_process") != small.npos) return tight("ring-full", density, {}, false);
    // The campaign's places: one picture lies behind the other two.
    if (family == "map_up") return drawnScenery("fight_bg", wanted.number, density);
    if (family == "map_front" || family == "map_down") return {1, 1, {0, 0, 0, 0}};
    // "herohead_22516_1" is what 22516 looks like in a skin
    std::string figure = family.substr(0, std::min(family.find_first_of("0123456789"), family.size()));
    if (!figure.empty() && figure.back() == '_') figure.pop_back();
    if (figure == "heroroundhead" || figure == "headcircle") return head(wanted.model(), iconSide / 2, density);
    if (figure == "herohead" || figure == "heroheadbig" || figure == "activityherohead" || figure == "herorewardhead")
        return head(wanted.model(), 11, density);
    if (figure == "bigmove") return portrait(wanted.model(), "strike", density, 100);
    if (figure == "herodraw" || figure == "heromvp" || figure == "herosee" || figure == "hero_body")
        return portrait(wanted.model(), "ready", density);
    if (family == "role") return portrait(wanted.number == 2 ? "144041" : "131011", "ready", density);
    if (is("support")) {  // supporters: the fourth profession, any camp
        const int64_t number = std::llabs(wanted.number) % 1000;
        const std::string model = std::to_string(10000 * (1 + number % 5) + 4000 + number);
        return is("support_head") ? head(model, 11, density) : portrait(model, "ready", density);
    }
    return unknown(small, wanted, density);
}

static const bool inPlace = (drawMissing = drawnPicture, true);
