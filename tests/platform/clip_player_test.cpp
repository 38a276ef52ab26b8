#include "platform/clips/clip_player.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "kit/cue.h"
#include "platform/clips/clip_model.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"

namespace {
// A fighter on the stage. Records the events of its clips as "time event".
struct Played {
    Stage stage;
    Node& node;
    std::string told;

    explicit Played(std::string_view id = "225161") : node(stage.root.add(ClipPlayer::make(ClipKind::Anim, id))) {
        player().onEvent = [this](const std::string& event) { note(event); };
        player().onComplete = [this] { note("end"); };
    }

    ClipPlayer& player() { return *ClipPlayer::of(node); }

    void note(const std::string& what) {
        char text[60];
        snprintf(text, sizeof text, "%.2f %s, ", player().time(), what.c_str());
        told += text;
    }

    std::string after(double seconds, double frame) {
        for (double now = 0; now < seconds - 1e-9; now += frame) stage.frame(frame);
        return std::exchange(told, "");
    }
};
}  // namespace

TEST(ClipPlayer, ToldTheSameHoweverLongAFrameIs) {
    for (const double frame : {.01, .1, 1.9}) {
        Played played;
        played.player().play("att").queue("behit").queue("nowhere").queue("holdon", true);
        EXPECT_EQ(played.after(1.9, frame), "0.30 faqi_1, 0.55 back, 0.00 end, 0.00 end, ") << frame;
        EXPECT_EQ(played.player().clip(), "nowhere") << "what is missing takes its time too";
        EXPECT_EQ(played.after(1.9, frame), "0.00 end, 0.00 end, ") << frame;
        EXPECT_EQ(played.player().clip(), "holdon");
    }
    Played fast;
    fast.player().speed(1.5).play("att");
    EXPECT_EQ(fast.after(.2, .1), "0.30 faqi_1, ");
}

TEST(ClipPlayer, ACueComesOnceWhetherTheClipHasItOrNot) {
    const std::pair<const char*, const char*> cases[] = {{"faqi_1", "0.30 faqi_1, 0.30 cue, 0.55 back, 0.00 end, "},
                                                         {"lacking", "0.30 faqi_1, 0.55 back, 0.00 cue, 0.00 end, "}};
    for (const auto& [event, told] : cases) {
        Played played;
        played.player().play("att", true);
        onCue(played.node, event, [&] { played.note("cue"); });
        const std::string rounds = played.after(3, .1);
        EXPECT_EQ(rounds.find(told), 0u) << rounds;
        EXPECT_EQ(rounds.find("cue"), rounds.rfind("cue"));
    }
}

TEST(ClipPlayer, HandlersMayDoAnything) {
    Played played;
    int rounds = 0;
    played.player().onEvent = [&](const std::string&) { played.player().play("go"); };
    played.player().onComplete = [&] {
        if (++rounds == 1) played.player().play("behit");
        if (rounds == 2) played.node.setPainter(std::make_unique<ClipPlayer>(ClipKind::Effect, "3"));
    };
    played.player().play("att");
    played.after(.3, .3);
    EXPECT_EQ(played.player().clip(), "go");
    played.after(5, 1);
    EXPECT_EQ(rounds, 2);
    EXPECT_EQ(played.player().clip(), "") << "a player that ends in its own handler";
}

TEST(ClipPlayer, ShowsEveryHeroAndEffect) {
    const auto pixels = [](ClipKind kind, std::string_view id, std::string_view clip, bool mirrored = false) {
        Stage stage;
        Node& node = stage.root.add(ClipPlayer::make(kind, id));
        node.setPosition(100, 60);
        node.setScale(.3f);
        ClipPlayer::of(node)->mirrored(mirrored).play(clip);
        stage.frame(.12);
        Canvas canvas;
        canvas.begin({200, 200}, 1);
        canvas.transform(node.toParent());
        node.painter()->paint(canvas, node);
        canvas.end();
        return canvas.read().rgba;
    };
    const auto nothing = pixels(ClipKind::Anim, "112021", "death").size();
    EXPECT_EQ(nothing, 200u * 200 * 4);
    const auto hero = pixels(ClipKind::Anim, "112021", "holdon");
    EXPECT_NE(hero, std::vector<uint8_t>(hero.size()));
    EXPECT_NE(hero, pixels(ClipKind::Anim, "112021", "holdon", true));
    EXPECT_NE(hero, pixels(ClipKind::Anim, "114071", "holdon"));
    EXPECT_NE(hero, pixels(ClipKind::Anim, "112021", "behit"));
    for (const ClipKind kind : {ClipKind::Effect, ClipKind::Buff, ClipKind::Interface})
        EXPECT_NE(pixels(kind, "12", "animation"), std::vector<uint8_t>(hero.size())) << int(kind);
    Node left;
    left.setPainter(std::make_unique<ClipPlayer>(ClipKind::Anim, "112021"));
    EXPECT_EQ(ClipPlayer::of(left)->mirrored(true).anchor("hand").x, -90);
    const Rect box = ClipPlayer::of(left)->box();
    EXPECT_GT(box.height, 400);
    EXPECT_LT(box.height, 700);
}

// After an effect, only the area where it was visible is cleared. Nothing of it may stay outside.
TEST(ClipPlayer, EffectsLeaveNothingBehind) {
    struct Shown {
        ClipKind kind;
        std::string id;
        ClipUse use = ClipUse::None;
    };

    std::vector<Shown> all{{ClipKind::Buff, "200003"}, {ClipKind::Anim, "225161"}};
    for (const ClipUse use : {ClipUse::Cast, ClipUse::Hit}) all.push_back({ClipKind::Effect, "22516110111", use});
    for (const auto& file : std::filesystem::directory_iterator("res/uieffect")) {
        const std::string name = file.path().stem().string();
        all.push_back({ClipKind::Interface, name.substr(name.rfind('_') + 1)});
    }
    EXPECT_GT(all.size(), 30u);
    Canvas canvas;
    const auto frame = [&canvas](const std::function<void()>& draw) {
        canvas.begin({600, 600}, 1);
        draw();
        canvas.end();
    };
    frame([] {});
    const Bitmap clear = canvas.read();
    for (const Shown& one : all) {
        const auto own = ClipModel::own(one.kind, one.id);
        const auto model = own && !own->parts.empty() ? own : ClipModel::standIn(one.kind, one.id, one.use);
        for (const auto& clip : model->clips) {
            const auto node = ClipPlayer::make(one.kind, one.id, one.use);
            ClipPlayer::of(*node)->play(clip.first, true);
            for (int i = 0; i < 3; ++i) {
                node->painter()->step(.23);
                frame([&] {
                    canvas.transform(moved(300, 200) * scaled(.5f, .5f));
                    node->painter()->paint(canvas, *node);
                });
                canvas.redraw();  // draws everything anew
                frame([] {});
                EXPECT_TRUE(canvas.read().rgba == clear.rgba) << one.id << " " << clip.first << " " << i;
            }
        }
    }
}
