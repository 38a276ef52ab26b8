#include "app/campaign/chapter_of_map.h"
#include "cache/ChapterCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/stand.h"

namespace {
// The stages of a chapter that share a StageId.
struct Area {
    int64_t chapter, number;
    std::string_view name;
    int64_t stages = 0, cleared = 0;
};

std::vector<Area> campaignAreas() {
    std::vector<Area> areas;
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>()) {
        if (stage.id == 0) continue;
        if (areas.empty() || areas.back().chapter != stage.ChapterId || areas.back().number != stage.StageId)
            areas.push_back({stage.ChapterId, stage.StageId, stage.s_StageName});
        areas.back().stages++;
        areas.back().cleared += stage.id <= seenStage();
    }
    return areas;
}
}  // namespace

// The campaign at a glance: its chapters on a map, its areas in a strip below. With `needGuide` it flies to the chapter
// that the player has just entered, and closing it opens no other screen.
class UIMap : public UIBase {
    static constexpr int MOST_CHAPTERS = 15;
    const bool needGuide = _args["needGuide"].toBool();
    bool arriving = needGuide;  // until the flight ends, his new chapter looks locked
    std::vector<Area> areas;
    int current = 0;                               // the index of the player's area
    int64_t chapter = 1, position = 0, total = 0;  // his chapter, and how far he is in it

    void onInit() override {
        nodes["Text_map_title"].setText(g_getStrById(1597 /*世界地图*/));
        stand(nodes["Panel_hero"], g_player.modelid, .2f);
        follow(nodes["Panel_strip"], seenStage, [this](int64_t) { drawCampaign(); });
        if (needGuide)
            flyOver();
        else
            showOwnChapter();
    }

    void closeUI() override {
        close();
        if (!needGuide && !g_manager->find("UIHook")) g_openDlgWithName("UIHook", DlgManager::_view);
    }

    void drawCampaign() {
        areas = campaignAreas();
        findPlayer();
        for (int number = 1; number <= MOST_CHAPTERS; number++) drawChapter(number);
        drawScrollView();
    }

    void findPlayer() {
        if (areas.empty()) return;
        for (size_t i = 0; i < areas.size(); i++)
            if (areas[i].cleared) current = int(i);
        const Area& own = areas[size_t(current)];
        chapter = own.chapter;
        position = (own.number - 1) * own.stages + own.cleared;
        total =
            own.stages * std::count_if(areas.begin(), areas.end(), [&](auto& area) { return area.chapter == chapter; });
    }

    void describe(int64_t number) const {
        g_openDlgWithName("UIMapDes", DlgManager::_window, {{"mapId", number}, {"needGuide", needGuide}});
    }

    void drawChapter(int64_t number) {
        const TAB_Chapter& row = chapterOfMap(number);
        const bool locked = number > chapter - arriving || size_t(number) > g_tabSrc<TAB_Chapter>().size();
        if (Node* lock = nodes.find(Words{"Image_lock_", number}.text)) lock->setVisible(locked);
        Node* const found = nodes.find(Words{"Panel_maps_now_", number}.text);
        if (!found) return;
        Node& panel = found->setVisible(!locked).onTap([this, number] { describe(number); });
        const bool finished = number < chapter;
        panel["Text_map_name"].setText(row.s_Name);
        panel["Image_maptitle"].setGrey(finished);
        panel["Image_chapter_over"].setVisible(finished);
        panel["LoadingBar_map"].setVisible(!finished).setPercent(percentOf(position, total));
        panel["Text_maopro"].setVisible(!finished).setText(g_getStrById(1264 /*%s/%s*/, {position, total}));
    }

    void showOwnChapter() {
        Node& view = nodes["ScrollView_map"];
        const Node* const own = nodes.find(Words{"Panel_maps_now_", chapter}.text);
        constexpr float SHORE = 36;  // so much of the island beyond the chapter stays in view
        const float seen = view.size().width, hidden = nodes["Image_map_bg"].size().width - seen;
        if (!own || hidden <= 0) return;
        view.scrollTo(Point{(own->position().x + own->size().width + SHORE - seen) / hidden * 100, 0});
    }

    // The figure stands still; the strip is moved until the player's area lies under it.
    void drawScrollView() {
        Node& strip = nodes["ListView_all"];
        strip.fill(areas, [this](Node& page, const Area& area, int index) { drawArea(page, area, index); });
        strip.scrollTo(percentOf(current, int64_t(areas.size()) - 1));
    }

    void drawArea(Node& page, const Area& area, int index) const {
        constexpr Color ORANGE{255, 165, 0}, WHITE{255, 255, 255};
        const bool reached = index <= current;
        // Each half of a page is half the way to a neighbour.
        const double ahead = 2 * (needGuide ? 0 : percentOf(position, total)) - 200 * (index - current);
        page["Image_left_pro"].setVisible(index > 0).setPercent(std::clamp(ahead + 100, 0., 100.));
        page["Image_right_pro"].setVisible(size_t(index) + 1 < areas.size()).setPercent(std::clamp(ahead, 0., 100.));
        page["Text_name_show"].setText(area.name).setColor(reached ? ORANGE : WHITE);
        page["Image_light"].setVisible(reached);
        page["Panel_effect"].clear();
        if (index == current) loopEffect(page["Panel_effect"], SELECTED_GLOW);
    }

    void flyOver() {
        constexpr int64_t BALLOON = 106;
        Node *const start = nodes.find(Words{"Panel_fly_", chapter - 1}.text), *const target = nodes.find(
                                                                                   Words{"Panel_fly_", chapter}.text);
        if (!start || !target) return arrive();
        showControls(false);
        loopEffect(*start, BALLOON);
        const Point from = start->position(), to = target->position();
        const float width = nodes["Image_map_bg"].size().width;
        Node& view = nodes["ScrollView_map"];
        view.scrollTo(Point{from.x / width * 100, 0});
        view.scrollTo(Point{to.x / width * 100, 0}, 2);
        start->setScale(to.x > from.x ? -1 : 1, 1);
        start->run(sequence({eased(moveTo(to, 2.4), Ease::InOut), wait(.3), scaleTo(0, 1), call([this, start] {
                                 start->clear();
                                 showControls(true);
                                 describe(chapter);
                             })}));
        delayFunc([this] { arrive(); }, 3);
    }

    void arrive() {
        arriving = false;
        drawChapter(chapter);
    }

    void showControls(bool shown) {
        for (const char* panel : {"Panel_strip", "Button_back"}) nodes[panel].setVisible(shown);
    }
};
SCREEN(UIMap)
