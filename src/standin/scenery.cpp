#include "standin/scenery.h"

#include "standin/pictures_figures.h"
#include "standin/scenery_pen.h"
#include "standin/scenes.h"

static void paintLogin(SceneryPen& pen) {
    pen.bands({{0, ink("2F3180")}, {538, ink("7B50A6")}, {998, ink("F08A84")}, {1280, ink("FFD79A")}});
    pen.stars(60, 720, 420, 8);
    pen.group("moon", 360, 250, 2.4f);
    pen.group("cloud", 96, 360, 1.1f, {{}, 0, .6f});
    pen.group("cloud", 640, 300, 1, {{}, 0, .6f});
    pen.group("cloud", 560, 480, .7f, {{}, 0, .5f});
    pen.ridge({{0, 560}, {140, 500}, {300, 560}, {450, 480}, {600, 545}, {720, 500}}, 660, ink("B27CB0"),
              ink("C68CA8"));
    pen.skyline(-6, 640, .86f, 22, 21, ink("8E5C9E"));
    pen.hill({{0, 640}, {180, 610}, {400, 640}, {560, 604}, {720, 632}}, 770, ink("6F63A8"), ink("8E78B4"), 4);
    const Inks blue{{{"leaf", ink("5C8FA0")}}};
    pen.group("landmarks/tower", 128, 700, .86f);
    pen.group("landmarks/mall", 592, 690, .84f);
    pen.group("tree", 214, 650, .4f, blue);
    pen.group("tree", 500, 644, .42f, blue);
    pen.group("landmarks/crystal", 354, 656, .7f);
    pen.hill({{0, 752}, {200, 724}, {420, 742}, {600, 716}, {720, 738}}, 880, ink("3F9C94"), ink("56B8A0"), 5);
    pen.hill({{0, 866}, {240, 842}, {480, 842}, {720, 866}}, 960, ink("F3CB90"), ink("D98F5E"), 5);
}

// A tablet shows the theatre larger: it stands higher there, clear of the strip with the server.
static float higher() { return onTablet() ? 50 : 0; }

// One hero of each camp before the curtain; y counts from the top.
static constexpr struct {
    const char* id;
    float x, y, size;
    bool left;
} COMPANY[] = {{"22516", 122, 862, .86f, false},
               {"42510", 598, 862, .86f, true},
               {"51502", 236, 884, .93f, false},
               {"11512", 484, 884, .93f, true},
               {"31511", 360, 906, 1.02f, false}};

static void paintForeground(SceneryPen& pen) {
    pen.rim({{0, 926}, {200, 904}, {360, 914}, {520, 904}, {720, 926}}, 4, ink("FFE3B0"));
    pen.ridge({{0, 926}, {200, 904}, {360, 914}, {520, 904}, {720, 926}}, 1014, ink("7A4668"), ink("49305E"));
    pen.box({0, 1010, 720, 320}, ink("49305E"), ink("1F1735"));
}

std::vector<Figures::Standing> loginCompany() {
    std::vector<Figures::Standing> all;
    for (const auto& hero : COMPANY)
        all.push_back(standingHero(hero.id, {hero.x, 1280 - hero.y + higher()}, hero.size, hero.left));
    return all;
}

PICTURES(login, "login_bg") {
    SceneryPen pen(720, 1280, density, higher());
    paintLogin(pen);
    pen.curtain(880, higher());
    for (const auto& hero : COMPANY)
        pen.ellipse(hero.x, hero.y + 2, 62 * hero.size, 13 * hero.size, ink("1A1030"), .3f);
    paintForeground(pen);
    return pen.drawing().take();
}

PICTURES(loading, "loding_bg") {
    const std::string ground = lookBook().pathFor("fight_bg_" + std::to_string(wanted.number));
    SceneryPen pen(720, 1280, density);
    pen.group(ground.substr(ground.find('/') + 1), 0, 0, 1);
    pen.curtain(1280);
    return pen.drawing().take();
}
