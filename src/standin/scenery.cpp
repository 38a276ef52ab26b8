#include "standin/scenery.h"

#include <algorithm>
#include <cmath>

#include "platform/clips/clip_draw.h"
#include "standin/scenery_pen.h"

namespace {
struct BattleGround {
    const char *sky[4], *farRidge, *nearRidge, *floor[3], *prop, *propColor;
};
constexpr BattleGround grounds[] = {{{"2E2F74", "6B4BA0", "D97F92", "FFC48A"},
                                     "9A6BA6",
                                     "54508F",
                                     {"9AD8A8", "62B8A0", "2C4F78"},
                                     "far-pine",
                                     "5A4A8A"},
                                    {{"35357F", "7C55A8", "EE8A86", "FFD396"},
                                     "A873AE",
                                     "6F63A8",
                                     {"F2D09A", "DB9C68", "5A3560"},
                                     "far-house",
                                     "8C5C9C"},
                                    {{"23407E", "4F7FC0", "9CC4E8", "F6E4E8"},
                                     "8FA8D8",
                                     "6F8CC8",
                                     {"F4FAFF", "BFD9F2", "4A6AA8"},
                                     "far-pine",
                                     "6B86C0"},
                                    {{"4A2A5E", "A8486A", "F08A5A", "FFD98A"},
                                     "C0606A",
                                     "A04A5E",
                                     {"F0B878", "CE7C54", "5E2C4E"},
                                     "far-rock",
                                     "8A3E58"},
                                    {{"12213F", "1F5566", "3E9A8C", "BCE8B0"},
                                     "2F6F78",
                                     "235864",
                                     {"8CCBA6", "4A978E", "1C3A52"},
                                     "far-pillar",
                                     "2F6A70"},
                                    {{"150F26", "3A1A52", "8E2F62", "F0705A"},
                                     "5A2452",
                                     "3A1C48",
                                     {"9A5A86", "6A3A70", "21143A"},
                                     "far-spike",
                                     "3E1C4A"}};

void paintGround(SceneryPen& pen, const BattleGround& ground) {
    const Color sky = ink(ground.sky[3]), middle = ink(ground.floor[1]);
    pen.bands(
        {{0, ink(ground.sky[0])}, {256, ink(ground.sky[1])}, {435, ink(ground.sky[2])}, {538, ink(ground.sky[3])}});
    pen.stars(40, 720, 300, 12);
    pen.group("moon", 540, 262, .92f);
    pen.group("cloud", 140, 300, 1, {{}, 0, .5f});
    pen.group("cloud", 400, 240, .6f, {{}, 0, .4f});
    pen.ridge({{0, 440}, {140, 360}, {300, 430}, {460, 350}, {600, 420}, {720, 370}}, 600, ink(ground.farRidge),
              mix(ink(ground.farRidge), sky, .35f));
    for (int i = 0; i < 13; ++i)
        pen.group(ground.prop, float(i * 62 - 10), float(502 + i % 3 * 8), .62f + .12f * float(i % 4),
                  {{{"far", ink(ground.propColor)}}});
    pen.rim({{0, 500}, {180, 486}, {380, 504}, {560, 484}, {720, 500}}, 4);
    pen.ridge({{0, 500}, {180, 486}, {380, 504}, {560, 484}, {720, 500}}, 620, ink(ground.nearRidge),
              mix(ink(ground.nearRidge), middle, .3f));
    const std::vector<Point> edge = {{0, 556}, {200, 540}, {360, 548}, {520, 540}, {720, 556}};
    pen.rim(edge, 5);
    pen.ridge(edge, 794, ink(ground.floor[0]), middle);
    pen.box({0, 790, 720, 490}, middle, ink(ground.floor[2]));
    pen.ellipse(360, 810, 384, 226, {0xFF, 0xFB, 0xE0}, .2f);
    pen.ellipse(360, 810, 306, 176, {0xFF, 0xFB, 0xE0}, .16f);
    for (const auto& [x, y, size] : std::initializer_list<std::tuple<float, float, float>>{
             {40, 700, 1}, {690, 706, 1}, {30, 960, 1.2f}, {664, 980, 1.3f}, {264, 1004, 1}, {220, 984, .9f}})
        pen.group("tuft", x, y, size, {{{"leaf", shade(middle, -.3f)}}});
}

// A round stage in the spotlight, for one hero: his feet stand at 360, 506.
void paintStage(SceneryPen& pen, int64_t camp) {
    static constexpr const char* camps[] = {"25B7CE", "8A63EE", "F0643C", "F0AE2C", "C73A72"};
    const Color color = ink(camps[std::clamp<int64_t>(camp, 1, 5) - 1]);
    constexpr Color light{0xFF, 0xF3, 0xD0};
    constexpr float floor = 506;
    pen.bands({{0, shade(color, -.78f)},
               {333, shade(color, -.42f)},
               {640, shade(color, .06f)},
               {794, shade(color, -.3f)},
               {1280, shade(color, -.6f)}});
    pen.glow(360, floor - 230, 330, light, .5f);
    pen.group("camp-" + std::to_string(std::clamp<int64_t>(camp, 1, 5)), 360, floor - 250, 4.6f,
              {{{"sign", {}}, {"ground", shade(color, -.3f)}}, 0, .1f});
    for (const int i : {-2, -1, 0, 1, 2})  // spotlights, fainter towards the floor
        for (float end = .3f; end < 1.01f; end += .05f) {
            const float down = -60 + (floor + 60) * end, middle = 360 + float(i * 153) * end, half = 46 * end;
            pen.shape("M360 -60L" + spot(middle - half, down) + "L" + spot(middle + half, down) + "Z", light, .015f);
        }
    pen.ellipse(360, floor + 34, 330, 64, shade(color, -.7f), .55f);
    pen.ellipse(360, floor + 22, 300, 56, ink("8A4B12"));
    pen.ellipse(360, floor + 16, 300, 56, ink("FFE9A8"), 1, ink("D98E34"));
    pen.ellipse(360, floor + 8, 284, 50, shade(color, .45f), 1, shade(color, -.05f));
    pen.ellipseLine(360, floor + 8, 230, 38, 3, {0xFF, 0xF6, 0xDC}, .55f);
}

void paintLogin(SceneryPen& pen) {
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
    pen.group("building-tower", 116, 664, .66f, {}, true);
    pen.group("building-mall", 604, 660, .6f, {}, true);
    pen.group("tree", 214, 650, .4f, blue, true);
    pen.group("tree", 500, 644, .42f, blue, true);
    pen.group("building-crystal", 354, 650, .5f, {}, true);
    pen.hill({{0, 752}, {200, 724}, {420, 742}, {600, 716}, {720, 738}}, 880, ink("3F9C94"), ink("56B8A0"), 5);
    pen.hill({{0, 866}, {240, 842}, {480, 842}, {720, 866}}, 960, ink("F3CB90"), ink("D98F5E"), 5);
}

// One hero of each camp before the curtain.
void paintCompany(SceneryPen& pen) {
    const struct {
        const char* id;
        float x, y, size;
        bool left;
    } company[] = {{"22516", 122, 862, .86f, false},
                   {"44515", 598, 862, .86f, true},
                   {"51502", 236, 884, .93f, false},
                   {"13514", 484, 884, .93f, true},
                   {"31516", 360, 906, 1.04f, false}};
    for (const auto& hero : company) {
        pen.ellipse(hero.x, hero.y + 2, 62 * hero.size, 13 * hero.size, ink("1A1030"), .3f);
        drawModel(pen.drawing(), pen.place(hero.x, hero.y, hero.left ? -hero.size : hero.size, hero.size),
                  ClipKind::Anim, hero.id);
    }
}

void paintForeground(SceneryPen& pen) {
    pen.rim({{0, 926}, {200, 904}, {360, 914}, {520, 904}, {720, 926}}, 4, ink("FFE3B0"));
    pen.ridge({{0, 926}, {200, 904}, {360, 914}, {520, 904}, {720, 926}}, 1014, ink("7A4668"), ink("49305E"));
    pen.box({0, 1010, 720, 270}, ink("49305E"), ink("1F1735"));
}
}  // namespace

Bitmap drawnScenery(std::string_view family, int64_t number, float density) {
    if (family == "city-") return drawnCity(number, density);
    if (family == "garland") return drawnGarland(density);
    // Some modes have pictures of their own; they are fought on the same grounds.
    static constexpr std::pair<std::string_view, int> others[] = {
        {"arena_bg", 1}, {"supremefight_bg", 4}, {"expedcity_bg", 0}, {"chaosmain_bg", 5}};
    for (const auto& [name, first] : others)
        if (family == name) return drawnScenery("fight_bg", number + first, density);
    if (family != "fight_bg" && family != "myhero_bg" && family != "login_bg" && family != "loding_bg") return {};
    const BattleGround& ground = grounds[size_t(std::max<int64_t>(number, 0) % 6)];
    SceneryPen pen(720, 1280, density);
    if (family == "fight_bg") {
        paintGround(pen, ground);
    } else if (family == "myhero_bg") {
        paintStage(pen, number);
    } else if (family == "login_bg") {
        paintLogin(pen);
        pen.curtain(880);
        paintCompany(pen);
        paintForeground(pen);
    } else {
        paintGround(pen, ground);
        pen.curtain(1280);
    }
    return pen.drawing().bitmap();
}
