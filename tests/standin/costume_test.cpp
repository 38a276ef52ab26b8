#include <gtest/gtest.h>

#include <bitset>
#include <map>

#include "driver.h"
#include "platform/clips/clip_draw.h"
#include "tables/hero.h"

namespace {
constexpr int SIDE = 64;
using Outline = std::bitset<SIDE * SIDE>;

Outline outlineOf(const std::string& model, std::string_view pose = "ready") {
    Drawing drawing(SIDE, SIDE);
    drawModel(drawing, moved(SIDE / 2, SIDE) * scaled(.2f, .2f), ClipKind::Body, model, pose);
    Outline outline;
    const Bitmap painted = drawing.paint();
    for (size_t i = 0; i < outline.size(); ++i) outline[i] = painted.rgba[4 * i + 3] > 200;
    return outline;
}
}  // namespace

TEST(Costumes, HeroesAndSkinsDifferByTheirOutlines) {
    Client client;
    const auto& costumes = ClipModel::standIn(ClipKind::Body, "")->skins;
    std::map<std::string, Outline> all;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) all[std::to_string(hero.id)];
    for (const TAB_Skin& skin : g_tabSrc<TAB_Skin>()) all[Words{skin.HeroId, skin.s_ModelId}.text];
    for (auto& [model, outline] : all) {
        EXPECT_TRUE(costumes.count(model)) << model;
        outline = outlineOf(model);
    }
    for (auto one = all.begin(); one != all.end(); ++one)
        for (auto other = all.begin(); other != one; ++other)
            EXPECT_GT((one->second ^ other->second).count(), one->second.count() / 14)
                << one->first << " " << other->first;
}

// A group that is missing is reported, which fails the test.
TEST(Costumes, NameOnlyWhatIsDrawn) {
    Client client;
    for (const auto& [model, values] : ClipModel::standIn(ClipKind::Body, "")->skins)
        for (const char* pose : {"ready", "hit"}) EXPECT_TRUE(outlineOf(model, pose).any()) << model;
}
