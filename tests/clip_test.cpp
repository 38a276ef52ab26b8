#include "platform/clip.h"

#include <gtest/gtest.h>

#include "platform/clip_model.h"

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
         "1.20, 0.40 chufa_1_3_3, 0.55 chufa_1_3_2, 0.70 chufa_1_3_1, 1.00 back"},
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
