#include "platform/clips/clip.h"

#include <gtest/gtest.h>

#include <utility>

#include "platform/clips/clip_costume.h"

static std::string shown(const ClipInfo& clip) {
    char text[40];
    snprintf(text, sizeof text, "%.2f%s", clip.length, clip.loop ? " loop" : "");
    std::string all = text;
    for (const ClipEvent& event : clip.events) {
        snprintf(text, sizeof text, ", %.2f ", event.at);
        all += text + event.name;
    }
    return all;
}

TEST(Clip, BattlesFindTheirEventsWithoutAnyFile) {
    const struct {
        ClipKind kind;
        ClipUse use;
        const char *name, *expected;
    } cases[] = {
        {ClipKind::Anim, ClipUse::None, "holdon", "1.00 loop"},
        {ClipKind::Anim, ClipUse::None, "att", "0.70, 0.30 faqi_1, 0.55 back"},
        {ClipKind::Anim, ClipUse::None, "superskill2",
         "1.20, 0.40 chufa_1_3_3, 0.55 chufa_1_3_2, 0.70 chufa_1_3_1, 0.80 shakestart_2, 1.00 back"},
        {ClipKind::Anim, ClipUse::None, "linkg", "0.15"},
        {ClipKind::Effect, ClipUse::Cast, "animation_7", "0.50, 0.25 qishou_1_1_1"},
        {ClipKind::Effect, ClipUse::Hit, "animation_2", "0.35, 0.10 hit_1_1_1"},
        {ClipKind::Effect, ClipUse::Support, "animation_0", "1.00, 0.40 faqi_1, 0.80 back"},
        {ClipKind::Effect, ClipUse::None, "animation_2", "0.35"},
        {ClipKind::Buff, ClipUse::None, "animation", "1.00 loop"},
        {ClipKind::Interface, ClipUse::None, "animation_1", "0.60"},
    };

    for (const auto& c : cases) EXPECT_EQ(shown(clipInfo(c.kind, "424242", c.name, c.use)), c.expected) << c.name;
    EXPECT_EQ(shown(clipInfo(ClipKind::Interface, "58", "animation_2")), "0.60, 0.10 show, 0.50 end");
}

// A broken file shows what it can and says where the rest is wrong.
TEST(Clip, BrokenModelsAreReportedWithTheirPlace) {
    std::string reports;
    const auto before = std::exchange(onReport, [&](const std::string& problem) { reports += problem + "\n"; });
    const auto model = ClipModel::read(
        "<Model>\n"
        "<Part name='arm' in='body'/>\n"
        "<Part name='hand' in='arm' x='much'/>\n"
        "<Clip name='att' length='1' events='.5 faqi_1 .7'>\n"
        "<Key at='.5' pose='none' leg='3' arm='7' ease='wild'/></Clip>\n"
        "<Clip name='go' length='-1'/>\n"
        "</Model>",
        "x.clip");
    ClipModel::read("<Model><Part", "y.clip");
    onReport = before;
    EXPECT_EQ(reports,
              "x.clip:2: no part above is called body\n"
              "x.clip:3: no number: much\n"
              "x.clip:4: events are pairs of time and name\n"
              "x.clip:5: no part to move: leg\n"
              "x.clip:5: no way to ease: wild\n"
              "x.clip:5: no pose none\n"
              "y.clip:1: Error parsing start element tag\n");
    ASSERT_EQ(model->parts.size(), 2u);
    EXPECT_EQ(model->parts[1].parent, 0);
    EXPECT_EQ(shown(model->clip("att")->info), "1.00, 0.50 faqi_1");
    EXPECT_EQ(model->clip("att")->keys.at(0).moves.at(0).value, 7);
    EXPECT_GT(model->clip("go")->info.length, 0) << "or a loop would never end";
}

TEST(Clip, HeroesKeepTheirLookInEveryPicture) {
    const auto model = ClipModel::standIn(ClipKind::Anim, "");
    const auto look = [&](std::string_view id) {
        const Costume costume = costumeOf(*model, ClipKind::Anim, id);
        std::string all = costume.fill("{camp} {profession} {weapon} {hairstyle} {look}");
        for (const auto& [slot, color] : costume.inks.slots) all += " " + std::to_string(color.r + 256 * color.g);
        return all;
    };
    EXPECT_EQ(look("22517").substr(0, 10), "2 2 staff ") << "without a costume: by its number";
    EXPECT_EQ(look("225161"), look("22516")) << "a model and the hero's own number";
    EXPECT_NE(look("225161_1"), look("225161")) << "a skin";
    EXPECT_NE(look("225161_7"), look("225161")) << "a skin that has no costume";
    EXPECT_NE(look("225169"), look("225161")) << "the double";
    EXPECT_NE(look("22517"), look("22516"));
    EXPECT_NE(look("7").find("1"), std::string::npos) << "any number has a look";
    EXPECT_EQ(clipAnchor(ClipKind::Anim, "22516", "head").y, 340);
}
