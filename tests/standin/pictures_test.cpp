#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "platform/device/folder.h"
#include "platform/paint/places.h"
#include "platform/xml.h"
#include "standin/drawn_pictures.h"
#include "standin/look_book.h"

TEST(Pictures, AreDrawnByTheirPath) {
    const auto same = [](const char* a, const char* b) {
        return drawnPicture(a, 1).paint().rgba == drawnPicture(b, 1).paint().rgba;
    };
    EXPECT_TRUE(same("res/icon/Item/item_8001.png", "res/icon/ItemSmall/itemsmall_8001.png")) << "gold is gold";
    EXPECT_FALSE(same("res/icon/Item/item_8001.png", "res/icon/Item/item_8002.png"));
    EXPECT_FALSE(same("quality_bg_4.png", "quality_bg_5.png"));
    EXPECT_TRUE(same("common_33.png", "res/icon/Race/race_1.png")) << "the first camp";

    const Drawing small = drawnPicture("quality_bg_3.png", .5f), large = drawnPicture("quality_bg_3.png", 2);
    EXPECT_EQ(small.width() * 4, large.width());
    for (const char* path : {"", "res/", ".png", "item_", "item_99999999999999999999.png", "skill_-3.png", "\xff\xfe"})
        EXPECT_GT(drawnPicture(path, 1).width(), 0) << path;
}

TEST(Pictures, PlacesFillTheScreen) {
    std::set<std::vector<uint8_t>> all;
    for (const char* path :
         {"res/images/UIFight/fight_bg_1.png", "res/images/UIFight/fight_bg_104.png",
          "res/images/UIMyHero/myhero_bg_3.png", "res/images/login_bg.png", "res/images/UILoading/loding_bg_2.png"}) {
        const Bitmap place = drawnPicture(path, .25f).paint();
        EXPECT_EQ(place.width, 180) << path;
        EXPECT_EQ(place.height, 320) << path;
        for (size_t i = 3; i < place.rgba.size(); i += 4)
            ASSERT_EQ(place.rgba[i], 255) << path << ": one sees through it at " << i / 4 % 180 << ", " << i / 720;
        all.insert(place.rgba);
    }
    EXPECT_EQ(all.size(), 5u);
}

TEST(Pictures, TheOwnLandOfTheContestBeginsAtTheFront) {
    const auto isOwn = [](const std::string& depths, int x, int y) {  // on the field, which begins at -140, 345
        const Bitmap land = drawnPicture("contest_front_" + depths + ".png", .25f).paint();
        return land.rgba[(size_t((y - 345) / 4) * size_t(land.width) + size_t((x + 140) / 4)) * 4 + 3] == 255;
    };
    EXPECT_TRUE(isOwn("588_676_768", 140, 700) && isOwn("588_676_768", 580, 900));
    EXPECT_FALSE(isOwn("588_676_768", 580, 700) || isOwn("588_676_768", 360, 500));
    EXPECT_TRUE(isOwn("768_676_588", 580, 700) && !isOwn("768_676_588", 140, 700));
}

TEST(Pictures, AreTheSameInStrips) {
    for (const char* path : {"scene/meadow", "place/town/ground", "place/town/sky/1",
                             "res/images/UIMyHero/myhero_bg_3.png", "res/images/login_bg.png", "look/herodraw_22516"}) {
        const Drawing drawing = drawnPicture(path, 1);
        EXPECT_GT(drawing.strips(), 1) << path;
        const Bitmap whole = drawing.paint();
        Bitmap parted{whole.width, whole.height, std::vector<uint8_t>(whole.rgba.size())};
        for (int from = 0, high = 1; from < whole.height; from += high, high = high * 2 % 97)
            drawing.paint({parted, from, std::min(from + high, whole.height)});
        EXPECT_TRUE(parted.rgba == whole.rgba) << path;
    }
}

static std::string reportsOf(const Fn& run) {
    std::string told;
    onReport = [&told](const std::string& problem) { told += problem + "\n"; };
    run();
    onReport = nullptr;
    return told;
}

TEST(Pictures, EverySceneIsAPlaceOfItsOwn) {
    std::set<std::pair<std::vector<uint8_t>, std::vector<std::string>>> all;  // with the heroes who stand there
    const auto drawAll = [&] {
        LookBook book;  // the shared one may have told its mistakes to an earlier test
        for (const std::string& file : filesIn("res/look", ".xml")) book.read(XmlFile(file));
        book.check();
        for (const std::string& name : book.sceneNames()) {
            const DrawnScene& scene = *book.scene(name);
            for (const std::string kind : {"scene/", "header/"}) {
                const bool isNew = all.insert({drawnPicture(kind + name, .1f).paint().rgba, scene.heroes}).second;
                EXPECT_TRUE(isNew || (kind != "scene/" && scene.main.empty())) << kind << name << " looks like another";
            }
        }
    };
    EXPECT_EQ(reportsOf(drawAll), "");
    EXPECT_EQ(reportsOf([] { drawnPicture("header/meadow", .1f); }), "") << "a bare land";
    EXPECT_EQ(reportsOf([] { drawnPicture("header/nowhere", .1f); }), "no <Scene> in res/look/ for header/nowhere\n");
}

TEST(Pictures, PlacesHoldWhatTheyName) {
    for (const std::string& file : filesIn("res/look/places", ".xml")) {
        const std::string place = file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1);
        EXPECT_FALSE(groupsOf(place).empty()) << file;  // it reports what is missing or stands twice
    }
    const std::vector<PlacedGroup> boats = putsOf("town/boats");
    ASSERT_GT(boats.size(), 5u);
    EXPECT_EQ(boats[1].group, "town/boat");
    EXPECT_LT(boats[1].at.a, 0) << "mirrored";
}

TEST(Pictures, AFeatureNamesItsOwnAsData) {
    LookBook book;
    const auto read = [&] {
        book.read(XmlFile("own",
                          "<Shapes><Picture family='Duel_rank' groups='medal-1 medal-2'/>\n"
                          "<Picture name='duel_rank_7' as='scene/duel'/>\n"
                          "<Picture family='duel_rank' groups='medal-9'/></Shapes>"));
        book.check();
    };
    EXPECT_EQ(reportsOf(read),
              "own:3: a second picture family duel_rank, the first is at own:1\n"
              "own:2: no scene duel\nown:3: no group medal-9\n");
    EXPECT_EQ(book.pathFor("res/images/Duel/duel_rank_1.png"), "icon:medal-1");
    EXPECT_EQ(book.pathFor("res/images/Duel/duel_rank_4.png"), "icon:medal-2");
    EXPECT_EQ(book.pathFor("res/images/Duel/duel_rank_7.png"), "scene/duel");
    EXPECT_EQ(book.pathFor("res/images/Duel/duel_1.png"), "res/images/Duel/duel_1.png");
}
