// How the player meets his first companion: the introduction, the chapters and their stories.
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "kit/companion_widgets.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "kit/story.h"

using namespace hearten;

static constexpr int64_t CLOSING_STORY = 0;
static int64_t chapterCount() { return int64_t(g_tabSrc<TAB_HeartenOpen>().size()); }
static bool isClaimed(int64_t chapter) { return HeartenCache->rewarded.count(chapter); }

// Introduces the companion: a gift a day, and it joins after the last chapter.
class UISupportImport : public UIBase {
    static constexpr int64_t CLAIMS_TO_UNLOCK = 5;
    static int64_t claims() { return int64_t(HeartenCache->rewarded.size()); }

    void onInit() override {
        if (HeartenCache->watchedCount() < claims())  // they were watched on another device
            for (const int64_t chapter : HeartenCache->rewarded) HeartenCache->markWatched(chapter);
        offer("Button_reword", &HeartenState::reddotDailyReward, [this] { claimGift(); });
        offer("Button_get", &HeartenState::reddotSupImportActivate, [this] { unlock(); });
        offer("Button_go", &HeartenState::reddotHeartenOpen, [this] { leaveFor("UISupportPlotMain"); });
        drawOn<MSG_HEARTEN_LIST_RESP>();
        drawUI();
    }

    void offer(const char* button, bool (HeartenState::*dot)() const, Fn tapped) {
        addReddot(nodes[button].onTap(std::move(tapped)), [dot] { return ((*HeartenCache).*dot)(); },
                  {.dx = -6, .dy = -6});
    }

    void drawUI() override {
        const int64_t all = chapterCount(), shown = std::min(std::max(HeartenCache->watchedCount(), claims()), all);
        const auto title = [](int64_t chapter) { return std::string(g_tab<TAB_HeartenOpen>(chapter)->s_StoryName); };
        nodes["Text_frequency"].setText(g_getStrById(1264 /*%s/%s*/, {shown, all}));
        nodes["LoadingBar_favor"].setPercent(percentOf(shown, all));
        nodes["Panel_schedule"].setVisible(shown < all);
        nodes["Button_get"].setVisible(shown == all && claims() >= CLAIMS_TO_UNLOCK);
        nodes["Text_profile"].setText(g_getStrById(1526 /*剧院门口总亮着一盏旧灯笼…*/));
        nodes["Text_plot_now"].setText(g_getStrById(1514 /*当前篇章：%s*/, {title(std::min(shown + 1, all))}));
        nodes["Text_plot_next"].setText(
            g_getStrById(1515 /*下一篇章：%s*/, {shown + 1 < all ? title(shown + 2) : g_getStrById(517 /*无*/)}));
        nodes["Image_gift_get"].setVisible(HeartenCache->daily_awarded == 1);
        PushManager::push();
    }

    void claimGift() {
        if (HeartenCache->daily_awarded == 1) return g_showTipsById(1528 /*今天的礼物已经领过了，明…*/);
        g_submit(MSG_HEARTEN_DAILY_REQ{}, [](const MSG_HEARTEN_DAILY_RESP& answer) {
            HeartenCache->daily_awarded = 1;
            if (UIBase* open = g_manager->find("UISupportImport")) open->drawUI();
            g_award(answer.award);
        });
    }

    void unlock() {
        if (claims() < CLAIMS_TO_UNLOCK) return g_showTipsById(849 /*请先领取奖励*/);
        leaveFor("UISupportFinish", {{"StoryGroup", CLOSING_STORY}});
    }

    void leaveFor(const char* screen, const Value& args = {}) {
        close();
        g_openDlgWithName(screen, DlgManager::_window, args);
        PushManager::push();
    }
};
SCREEN(UISupportImport)

// The chapters, one of them unfolded: `heartennum`, or the next one to watch or to claim.
class UISupportPlotMain : public UIBase {
    const int64_t wanted = _args["heartennum"].toInt();
    int64_t unfolded = 0;

    static bool isReached(int64_t chapter) { return g_player.lv >= g_tab<TAB_HeartenOpen>(chapter)->Level; }

    static int64_t firstUnclaimed() {
        int64_t chapter = 1;
        while (chapter < chapterCount() && HeartenCache->isWatched(chapter) && isClaimed(chapter)) chapter++;
        return chapter;
    }

    void onInit() override {
        unfoldNear(wanted ? wanted : firstUnclaimed());
        followGates(_root, [this] {
            HeartenState::markOpenChaptersSeen();
            drawUI();
        });
    }

    void unfoldNear(int64_t chapter) {
        if (chapter >= chapterCount())
            unfold(chapterCount());
        else if (const int64_t open = isReached(chapter) ? chapter : chapter - 1; open >= 1)
            unfold(open);
    }

    void unfold(int64_t chapter) {
        if (!isReached(chapter)) return g_showTipsById(1518 /*%s级开启*/, {g_tab<TAB_HeartenOpen>(chapter)->Level});
        unfolded = chapter;
    }

    void drawUI() override {
        const auto all = g_tabSrc<TAB_HeartenOpen>([](const TAB_HeartenOpen&) { return true; });
        nodes["ListView_list"].fill(all, [this](Node& cell, const TAB_HeartenOpen* chapter) {
            drawTitle(cell["Panel_title"], *chapter);
            Node& details = cell["Panel_script"].setVisible(chapter->id == unfolded);
            if (details.visible()) drawDetails(details, *chapter);
        });
        PushManager::push();
    }

    void drawTitle(Node& title, const TAB_HeartenOpen& chapter) {
        const bool open = isReached(chapter.id);
        title["Text_catalog"].setText(open ? Words(chapter.id) : Words(""));
        title["Text_open"].setText(open ? "" : g_getStrById(1518 /*%s级开启*/, {chapter.Level}));
        title["Image_lock"].setVisible(!open);
        title["Text_script"].setText(chapter.s_StoryName);
        title.setDot(open && HeartenCache->redddotSupImportOpra(chapter.id), -10, -10).onTap([this, id = chapter.id] {
            unfold(id);
            drawUI();
        });
    }

    void drawDetails(Node& details, const TAB_HeartenOpen& chapter) {
        const int64_t id = chapter.id;
        const bool claimed = isClaimed(id), due = HeartenCache->redddotSupImportOpraReward(id);
        details["Text_profile"].setText(chapter.s_StorySummary);
        details["ListView_prop"].fill(dropRewards(chapter.FirstCLear), [claimed](Node& cell, const item::Award& award) {
            showIcon(cell["Panel_item_show"], itemIcon(award));
            g_showItemTips(cell["Panel_item_show"], award.configid);
            cell["Image_get"].setVisible(claimed);
        });
        details["Button_review"].setVisible(claimed).onTap([this, id] { watch(id); });
        details["Button_go"].setVisible(!claimed && !due).onTap([this, id] { watch(id); });
        details["Button_receive"].setVisible(due).setDot(due, -6, -6).onTap([this, id] { claim(id); });
    }

    void watch(int64_t chapter) {
        g_openDlgWithName("UISupportFinish", DlgManager::_window, {{"StoryGroup", chapter}, {"heartennum", chapter}});
        close();
    }

    void claim(int64_t chapter) {
        const auto goOn = bound([this] {
            unfoldNear(firstUnclaimed());
            drawUI();
        });
        g_submit(MSG_HEARTEN_REWARD_REQ{.configid = chapter}, [chapter, goOn](const MSG_HEARTEN_REWARD_RESP& answer) {
            HeartenCache->rewarded.insert(chapter);
            g_award(answer.award);
            goOn();
        });
    }
};
SCREEN(UISupportPlotMain)

// Tells the story `StoryGroup`. After a chapter's story the list of chapters opens on `heartennum`. After the closing
// story the first companion joins.
class UISupportFinish : public UIBase {
    const int64_t group = _args["StoryGroup"].toInt(), chapter = _args["heartennum"].toInt();
    Story story{lines(), [this](const StoryLine& line) { showStep(*g_tab<TAB_HeartenStory>(line.id)); },
                [this] { end(); }};

    std::vector<StoryLine> lines() const {
        std::vector<StoryLine> all;
        for (const TAB_HeartenStory& step : g_tabSrc<TAB_HeartenStory>())
            if (step.StoryGroup == group) all.push_back({.id = step.id, .voice = std::string(step.s_Sound)});
        return all;
    }

    void onInit() override {
        for (const char* next : {"Panel_touch", "Button_select_1", "Button_select_2"})
            nodes[next].onTap([this] { story.next(); });
        story.start();
    }

    void onExit() override {
        if (story.line()) AudioUtils::stopEffect();
    }

    void showStep(const TAB_HeartenStory& step) {
        const bool choice = step.Type == 2;
        if (!hasText(step.s_Sound)) AudioUtils::stopEffect();
        nodes["Image_7"].setPicture({"res/images/UISupportFinish/supportfinish_bg_", step.Background, ".png"});
        nodes["Panel_touch"].setTouchable(!choice);
        nodes["Panel_select"].setVisible(choice);
        nodes["Panel_plot"].setVisible(!choice);
        if (choice)
            showChoice(step);
        else
            showLine(step);
    }

    void showChoice(const TAB_HeartenStory& step) {
        nodes["Text_next"].setText(g_getStrById(1385 /*请选择*/));
        nodes["Button_select_1"]["Text_select"].setText(step.s_Des1);
        nodes["Button_select_2"]["Text_select"].setText(step.s_Des2);
    }

    void showLine(const TAB_HeartenStory& step) {
        enum { Nobody = 0, TheCompanion = 1, Stranger = 3 };
        const bool named = hasText(step.s_RoleName);
        const bool other = step.RoleDrawing == TheCompanion || step.RoleDrawing == Stranger;
        const auto portrait = [](const char* name) { return Words{"res/icon/Support/support_", name, ".png"}; };
        nodes["Text_guide_name"].setText(named ? step.s_RoleName : "").parent->setVisible(named);
        nodes["Text_guide_des"].setText(step.s_Des1);
        nodes["Image_pic"].setVisible(other).setPicture(portrait(step.RoleDrawing == Stranger ? "npc_1" : "daily_1"));
        nodes["Image_pic_my"].setVisible(!other && step.RoleDrawing != Nobody);
        nodes["Image_pic_my"].setPicture(portrait(g_player.gender == 1 ? "boy" : "girl"));
    }

    void end() {
        delayFunc([this] { close(); });
        if (group == CLOSING_STORY) return activate();
        HeartenCache->markWatched(group);
        g_openDlgWithName("UISupportPlotMain", DlgManager::_ui, {{"heartennum", chapter}});
    }

    static void activate() {
        g_submit(MSG_HEARTEN_OPEN_REQ{}, [] {
            const Value first = companionValue(HeartenState::crtInitHearten(FIRST_COMPANION));
            g_openDlgWithName("UISupportLvUp", DlgManager::_window, {{"hearten", first}, {"activate", true}});
        });
    }
};
SCREEN(UISupportFinish)
SAMPLE(UISupportFinish, {{"StoryGroup", 2}, {"heartennum", 2}})
