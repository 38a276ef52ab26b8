// Writes a screen, a layout or a page as PNG; see tools/shot.
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <set>

#include "cache/ActivityCache.h"
#include "cache/PlayerCache.h"
#include "driver.h"
#include "kit/main_screens.h"
#include "kit/popups.h"
#include "pages/lead_ups.h"
#include "pages/page.h"
#include "platform/device/files.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "platform/widgets/theme.h"
#include "practice/calendar.h"
#include "tables/player.h"

using Fill = void (*)(Stage&);

static std::map<std::string, Fill>& pages() {
    static std::map<std::string, Fill> all;
    return all;
}

Page::Page(const char* name, Fill fill) { pages()[name] = fill; }

static Bitmap drawn(Stage& stage, float density) {
    Canvas canvas;
    canvas.begin(stage.size(), density);
    draw(stage.root, canvas);
    canvas.end();
    return canvas.read();
}

struct Setting {
    std::string edition, when;
    bool veteran = false, bars = false;
    int day = 0;
    double late = 0;  // the delay of the server's answers, in seconds
    Size screen{720, 1280};
};

// Logs in as the veteran, or as a player with some progress. For newcomers half of the game is still locked.
static void logIn(Client& client, const Setting& scene) {
    client.stage().setSize(visibleSize(scene.screen.width, scene.screen.height));
    if (scene.veteran) {
        client.logInVeteran();
    } else {
        practice::Role& role = client.logIn().role();
        practice::ageServer(client.session(), 40);
        role.player.lv = 20;
        role.player.vipexp = g_tabSrc<TAB_VipPrivilege>()[3].VipExp;
        role.player.levelid = role.player.hangup_chapter = 1;
        role.player.funid = 0b1011;
        for (const int64_t defence : {6, 9}) {
            lineup::Lineup line = role.lineup(MAIN_LINEUP);
            line.lineuptype = defence;
            role.setLineup(line);
        }
        role.give({{6011512, 160}});
    }
    if (scene.day) client.skipToSeasonDay(scene.day);
    if (!scene.when.empty()) client.skipTo(scene.when);
    client.logInAnew();
    if (scene.bars) {
        ActivityCache->g_first_popup_opening = true;  // so that none opens over the page
        openMainScreens();
        client.advance(.5);
    }
    PlayerCache->consolePushInfo = {{.id = 1, .expiretime = g_server_time + 60, .content = "今晚八点开启双倍活动"}};
}

// Opens a screen so that it has something to show. But if a time was given on the command line, it isn't changed, even
// if the screen is empty then.
static Client& openFilled(Client& client, const std::string& screen, const Setting& scene) {
    if (scene.bars) {
        leadUpTo(screen, client);
        UIBase& opened = g_openDlgWithName(screen, DlgManager::_ui, sampleOf(screen));
        if (dynamic_cast<ActivityPage*>(&opened)) opened.root().setZ(ABOVE_ALL);  // as from the town's icons
        return client.advance(0);
    }
    const bool leadsUp = scene.veteran && scene.when.empty() && !scene.day;
    if (leadsUp) leadUpTo(screen, client);
    client.answersAfter(scene.late).openSample(screen);
    if (leadsUp) setOff(screen, client);
    return client;
}

static bool write(const std::string& file, const Bitmap& bitmap) {
    std::ofstream out(file, std::ios::binary);
    out << pngOf(bitmap);
    if (!out.flush()) {
        fprintf(stderr, "%s cannot be written\n", file.c_str());
        return false;
    }
    printf("%s\n", file.c_str());
    return true;
}

// Puts all screens side by side on as many sheets as needed.
static bool contactSheets(const std::string& file, const Setting& scene) {
    constexpr int COLUMNS = 8, ROWS = 3;
    constexpr float SMALL = .3f, GAP = 12, CAPTION = 28;
    const Size stage = visibleSize(scene.screen.width, scene.screen.height);
    const float wide = stage.width * SMALL, high = stage.height * SMALL;
    const std::vector<std::string> names = screenNames();
    bool written = true;
    for (size_t first = 0; first < names.size(); first += COLUMNS * ROWS) {
        const size_t last = std::min(names.size(), first + COLUMNS * ROWS),
                     used = (last - first + COLUMNS - 1) / COLUMNS;
        std::vector<Bitmap> screens;
        for (size_t i = first; i < last; ++i) {
            Client client(scene.edition.c_str());
            logIn(client, scene);
            openFilled(client, names[i], scene).advance(1);
            screens.push_back(drawn(client.stage(), SMALL));
        }
        const Size size{COLUMNS * (wide + GAP) + GAP, float(used) * (high + CAPTION + GAP) + GAP};
        Canvas canvas;
        canvas.begin(size, 1);
        canvas.rounded({0, 0, size.width, size.height}, 0, themeColor("n600").value_or(Color{}));
        for (size_t i = 0; i < screens.size(); ++i) {
            const float x = GAP + float(i % COLUMNS) * (wide + GAP),
                        y = size.height - float(i / COLUMNS + 1) * (high + CAPTION + GAP);
            canvas.picture(pictureFrom({wide, high}, [&screens, i](float) { return screens[i]; }),
                           {x, y + CAPTION, wide, high});
            const FittedText name = fitText(names[first + i], {16}, {wide, CAPTION}, false);
            canvas.text(name.text, {x, y + 8}, name.font, TextLook{});
        }
        canvas.end();
        const size_t sheet = first / (COLUMNS * ROWS) + 1, dot = std::min(file.rfind('.'), file.size());
        const std::string number = sheet > 1 ? "-" + std::to_string(sheet) : "";
        written &= write(file.substr(0, dot) + number + file.substr(dot), canvas.read());
    }
    return written;
}

// Collects the names of all visible pictures that an art pack can replace.
static void notePictures(const Node& node, std::set<std::string>& names) {
    if (!node.visible()) return;
    const std::string& name = node.picture();
    if (name.size() > 4 && name.compare(name.size() - 4, 4, ".png") == 0)
        names.insert(name);  // others are always drawn
    for (const auto& child : node.children) notePictures(*child, names);
}

int main(int count, char** words) {
    std::string name, arguments, file;
    bool listsPictures = false;
    Setting scene;
    double at = 1;
    std::vector<std::string> taps;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--veteran") {
            scene.veteran = true;
        } else if (word == "--bars") {
            scene.bars = true;
        } else if (word == "--sparse") {
            Client::sparse = true;
        } else if (word == "--pictures") {
            listsPictures = true;
        } else if (word == "--size" && i + 1 < count) {
            if (sscanf(words[++i], "%fx%f", &scene.screen.width, &scene.screen.height) != 2) {
                fprintf(stderr, "--size WIDTHxHEIGHT\n");
                return 1;
            }
        } else if (word == "--tap" && i + 1 < count) {
            taps.push_back(words[++i]);
        } else if (word == "-o" || word == "--edition" || word == "--at" || word == "--when" || word == "--day" ||
                   word == "--late") {
            if (++i == count) {
                fprintf(stderr, "%s needs a value\n", word.c_str());
                return 1;
            }
            if (word == "--at")
                at = atof(words[i]);
            else if (word == "--late")
                scene.late = atof(words[i]);
            else if (word == "--day") {
                scene.day = atoi(words[i]);
                if (scene.day < 1 || scene.day > practice::SEASON_DAYS) {
                    fprintf(stderr, "--day takes a day of the season, 1 to %d\n", practice::SEASON_DAYS);
                    return 1;
                }
            } else if (word == "--when")
                scene.when = words[i];
            else if (word == "--edition")
                scene.edition = words[i];
            else
                file = words[i];
        } else {
            (name.empty() ? name : arguments) = word;
        }
    }
    if (name.empty()) {
        printf("all\n");
        for (const auto& [page, fill] : pages()) printf("%s\n", page.c_str());
        for (const std::string& screen : screenNames()) printf("%s\n", screen.c_str());
        return 0;
    }
    if (file.empty()) file = name + ".png";
    if (name == "all") return contactSheets(file, scene) ? 0 : 1;

    Client client(scene.edition.c_str());
    logIn(client, scene);
    const std::string layout = "res/ccs/" + name + ".csb";
    if (const auto page = pages().find(name); page != pages().end()) {
        page->second(client.stage());
    } else if (isScreen(name)) {
        if (arguments.empty())
            openFilled(client, name, scene);
        else
            client.open(name, strToTable(arguments));
    } else if (!g_getdecode(layout).empty()) {
        client.stage().root.add(widgetFrom(layout)).setFill();
    } else {
        fprintf(stderr, "no screen, layout or page %s\n", name.c_str());
        return 1;
    }
    for (const std::string& widget : taps) client.advance(.5).tap(widget);
    client.advance(at);
    std::set<std::string> pictures;
    if (listsPictures) notePictures(client.stage().root, pictures);
    for (const std::string& picture : pictures)
        printf("%s%s\n", picture.find('/') == picture.npos ? "res/frames/" : "", picture.c_str());
    return write(file, drawn(client.stage(), 1)) ? 0 : 1;
}
