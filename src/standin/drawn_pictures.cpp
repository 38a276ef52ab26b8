#include "standin/drawn_pictures.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <utility>

#include "platform/device/from_files.h"
#include "platform/paint/canvas.h"
#include "standin/look_book.h"
#include "standin/picture_family.h"
#include "standin/pictures_figures.h"
#include "standin/place_pictures.h"
#include "standin/scenery.h"
#include "standin/scenes.h"

// Things and signs for pictures that belong to a place or a feature: the first word that the path contains decides, and
// the number among its groups.
static std::string groupFor(const std::string& path, const Wanted& wanted) {
    static const std::pair<const char*, std::vector<const char*>> places[] = {
        {"open_system",
         {"sign-city",     "sign-heroes",      "sign-battle",    "building-summon", "building-forge", "sign-guild",
          "sign-artifact", "sign-task",        "item-cup",       "medal-1",         "sign-rank",      "sign-friend",
          "building-shop", "building-mall",    "building-tower", "building-portal", "building-wheel", "sign-adventure",
          "item-cup",      "sign-fire",        "building-lab",   "building-temple", "building-gate",  "item-scroll",
          "item-heart",    "building-crystal", "building-arena"}},
        {"champion", {"item-cup", "sign-rank", "sign-battle"}},
        {"supremefight", {"item-cup", "sign-rank", "sign-battle"}},
        {"honor", {"medal-1", "medal-2", "medal-3"}},
        {"guild", {"sign-guild"}},
        {"mail", {"sign-mail"}},
        {"main_boss", {"emblem-mask"}},
        {"main_notice", {"sign-notice"}},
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

// The background of a whole page. Unlike other pictures it has no clear margin, where the town would show.
static Drawing page(const std::string& group, float density) {
    PictureSheet sheet(720, 1280, density);
    sheet.group(group, 0, 0, 1.005f);  // the last column of pixels may be cut, and is to be full, too
    return sheet.take();
}

// For pictures that nobody has named: by the words in their paths.
static Drawing guessed(std::string path, const Wanted& wanted, float density) {
    std::transform(path.begin(), path.end(), path.begin(), [](char c) { return char(tolower(c)); });
    const auto has = [&path](const char* word) { return path.find(word) != path.npos; };
    if (has("images/") && wanted.family.find("_bg") != path.npos) return page("page", density);
    if (has("title")) return tightPicture("ribbon", density, false);
    if (has("circle_bg")) return tightPicture("ring-dark", density, false);
    if (has("circle_process")) return tightPicture("ring-full", density, false);
    const std::string group = groupFor(path, wanted);
    return group.empty() ? Drawing() : fittedPicture(group, density);
}

static Drawing unknown(float density) {
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    sheet.group("card", 0, 0, 1);
    sheet.group("sign-notice", ICON_SIDE / 2, ICON_SIDE / 2, .66f, {}, true);
    return sheet.take();
}

static bool hasRim(const std::string& group) {
    for (const char* start : {"item-", "sign-", "attribute-", "skill-", "artifact-", "building-"})
        if (group.rfind(start, 0) == 0) return true;
    return false;
}

static const Figures& figuresOf(std::string_view given) {
    static FromFiles<std::map<std::string, Figures, std::less<>>> all;
    std::map<std::string, Figures, std::less<>>& known = *all;
    static bool wide = onTablet();
    if (std::exchange(wide, onTablet()) != wide) {  // the window has another shape
        known.clear();
        dropPictures();
    }
    if (const auto found = known.find(given); found != known.end()) return found->second;
    const std::string path = lookBook().pathFor(given);
    if (const PlacePicture place(path); place)
        return known[std::string(given)] = {false, place.movingIn(), place.middle()};
    const Wanted wanted(path);
    return known[std::string(given)] = {isPortrait(wanted),
                                        wanted.family == "login_bg" ? loginCompany() : sceneFigures(path),
                                        sceneMiddle(path), sceneAbove(path)};
}

static Drawing knownPicture(std::string_view given, float density) {
    const std::string path = lookBook().pathFor(given);
    const Wanted wanted(path);
    if (path == "none") return clearPicture();
    if (const PlacePicture place(path); place) return place.draw(density);
    if (path.rfind("icon:", 0) == 0) return fittedPicture(path.substr(5), density);
    if (const DrawnIcon* icon = lookBook().icon(wanted.name)) return iconPicture(*icon, density);
    if (Drawing scene = drawnScene(path, density); scene.width() > 0) return scene;
    if (wanted.family == "page" || wanted.name == "shop") return page(wanted.family, density);
    if (hasShapes(wanted.name)) return tightPicture(wanted.name, density, hasRim(wanted.name));
    if (Drawing own = PictureFamily::draw(wanted, density); own.width() > 0) return own;
    return path.rfind("look/", 0) == 0 ? Drawing() : guessed(path, wanted, density);
}

Drawing drawnPicture(std::string_view path, float density) {
    density = std::clamp(density, .05f, 16.f);
    Drawing known = knownPicture(path, density);
    return known.width() > 0 ? known : unknown(density);
}

bool isDrawn(std::string_view path) { return knownPicture(path, .05f).width() > 0; }

static const bool inPlace = (drawMissing = drawnPicture, figuresIn = figuresOf, true);
