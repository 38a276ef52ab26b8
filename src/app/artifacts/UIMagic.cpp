#include "app/artifacts/UIMagic.h"

#include "app/artifacts/artifact_widgets.h"
#include "app/artifacts/carousel.h"
#include "app/artifacts/training_panel.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "kit/gains.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "proto/adventure.h"
#include "proto/chapter.h"
#include "proto/mission.h"
#include "proto/shop.h"
#include "proto/tower.h"
#include "tables/source.h"

namespace {
// The artifact hub: the tasks that unlock one artifact after the other, and their training once all are owned.
class UIMagic : public UIBase, public ArtifactHub {
    static constexpr int64_t FEED_EFFECT = 51, SEAL_LEVEL = 3;
    static constexpr RuleId RULE = 6 /*神器说明*/;

    int64_t type = 1;             // the artifact that is shown
    std::optional<int64_t> next;  // the highest artifact before a claim, until the new list comes
    std::optional<ArtifactCarousel> carousel;
    TrainingPanel training{
        nodes["Panel_culture"], type, {[this] { feed(); }, [this] { raiseSkill(); }, [this] { refine(); }}};

    const Artifact& magicData() const { return orEmpty(ArtifactCache->find(type)); }

    void onInit() override {
        if (marlo()) carousel.emplace(nodes, [this](int64_t configid) { showArtifact(configid); });
        wireButtons();
        listenToProgress();
        addReddot(nodes["Button_seal"], [] { return ArtifactCache->reddotArtSeal(); }, {.dx = -12, .dy = -6});
        addReddot(nodes["Button_magically"], [] { return ArtifactCache->reddotCally(); }, {.dx = -12, .dy = -6});
        nextType();
    }

    void wireButtons() {
        nodes["Button_explain"].onTap([] { g_openRule(RULE); });
        nodes["Button_left"].onTap([this] { showArtifact(type > 1 ? type - 1 : ArtifactCache->reachable()); });
        nodes["Button_right"].onTap([this] { showArtifact(type < ArtifactCache->reachable() ? type + 1 : 1); });
        nodes["Button_seal"].onTap([this] { openSeal(); });
        nodes["Button_magically"].onTap([this] { openSkins(); });
        nodes["Button_go_on"].onTap([this] {
            close();
            g_jump_UIHook_check_cache();
        });
        if (marlo()) return;
        nodes["Button_model_show"].onTap([] { g_openDlgWithName("UIMagicShow", DlgManager::_ui); });
        nodes["Panel_model"].onTap([this] { openArtifactDetails(type, true); });
    }

    void listenToProgress() {
        on([this](const artifact::MSG_ARTIFACT_LIST_RESP&) { takeList(); });
        on([this](const mission::MSG_MISSION_UPDATE_RESP&) {
            if (!ArtifactCache->ownsAll()) drawTask();
        });
        drawOn<artifact::MSG_ARTIFACT_SEAL_RESP, artifact::MSG_ARTIFACT_SKIN_ACTIVATE_RESP,
               artifact::MSG_ARTIFACT_SKIN_LV_RESP, mission::MSG_MISSION_GET_LIST_RESP,
               shop::MSG_SHOP_SIMPLE_BUY_RESP>();
        startAnewOn<chapter::MSG_CHAPTER_FAST_RESP, shop::MSG_SHOP_BUY_GOODS_RESP, chapter::MSG_CHAPTER_CHALLENGE_RESP,
                    tower::MSG_TOWER_CHALLENGE_RESP, hero::MSG_HERO_CONTINUITY_CATCH_RESP,
                    hero::MSG_HERO_SENIOR_CATCH_RESP, hero::MSG_HERO_UP_LV_RESP, adventure::MSG_ADVENTURE_START_RESP>();
    }

    template <class... Answers>
    void startAnewOn() {
        (on([this](const Answers&) { showArtifact(type); }), ...);
    }

    // --- which artifact is shown ---
    void nextType() {
        const int64_t worn = g_player.lineups[MAIN_LINEUP].weaponid;
        showArtifact(ArtifactCache->ownsAll() && ArtifactCache->find(worn) ? worn : ArtifactCache->reachable());
    }

    void showArtifact(int64_t configid) override {
        type = configid;
        setOneKeyStop();
        training.switchPage(TrainingPanel::Level);
        drawUI();
    }

    void setOneKeyStop() override { training.setOneKeyStop(); }

    void drawUI() override {
        type = within(type, 1, ArtifactCache->reachable());
        const bool all = ArtifactCache->ownsAll();
        if (carousel)
            carousel->draw(type);
        else
            drawModel();
        nodes["Panel_task_all"].setVisible(!all);
        nodes["Panel_culture"].setVisible(all);
        nodes["Panel_entries"].setVisible(all);
        for (const char* arrow : {"Button_left", "Button_right"})
            nodes[arrow].setDot(ArtifactCache->reddotArtMainlineUp(type), -6, -6);
        if (all)
            training.draw();
        else
            drawTask();
    }

    void drawModel() {
        const ArtifactLook look = lookOf(type);
        const Artifact& own = magicData();
        const bool locked = !own.configid;
        showModel(nodes["Panel_model"], look.model, locked ? "black" : "animation_1", 1.45f, locked);
        std::string name = look.name;
        if (own.lv >= 1) name += "+" + std::to_string(own.lv);
        if (own.refinelv > 0) name += refineMark(own.refinelv);
        nodes["Text_magic_name"].setText(name);
        for (const char* arrow : {"Button_left", "Button_right"}) nodes[arrow].setVisible(ArtifactCache->count() > 0);
    }

    // --- unlocking ---
    void drawTask() {
        const TAB_Skill& skill = skillOfArtifact(type, 1);
        const char* const prefix = marlo() ? "obtain" : "magic";
        nodes[{"Image_", prefix, "_skill"}].setPicture(pictureOf(skill));
        nodes[{"Text_", prefix, "_skill_name"}].setText(skill.s_Name);
        nodes[{"Text_", prefix, "_skill_des"}].setText(skill.s_Describe);
        if (marlo()) nodes["Panel_magic_skill"].setVisible(type >= ArtifactCache->reachable());

        const bool done =
            drawArtifactTasks(*this, unlockTasks(type), [this](const ArtifactTask& task) { claim(task); });
        nodes["ListView_task"].setVisible(!done);
        nodes["Panel_obtain"].setVisible(done);
        drawAttributes(nodes["ListView_magic_ob"], attributesOf(artifactLevel(1).u_Attribute.pairs()));
    }

    void claim(const ArtifactTask& task) {
        submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = task.key, .datatype = task.datatype},
               [this, before = ArtifactCache->highest()](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
                   next = before;
                   g_award(answer.award);
               });
    }

    void takeList() {
        const std::optional<int64_t> before = std::exchange(next, std::nullopt);
        const int64_t newest = ArtifactCache->highest();
        if (!before || newest <= *before) return drawUI();
        nextType();
        g_openDlgWithName("UIMagicActivate", DlgManager::_border, {{"magicId", newest}, {"skinId", 0}});
    }

    // --- training ---
    void feed() {
        const auto fed = [this, clonedata = magicData()](const artifact::MSG_ARTIFACT_UP_LV_RESP& answer) {
            celebrateLevel(clonedata);
            drawUI();
            if (clonedata.configid != type) return;
            training.fed();
            Attributes gains;
            for (const hero::Attribute& gain : answer.att) gains.push_back({gain.id, gain.value});
            if (!gains.empty()) flashGains(gains);
        };
        if (submit(artifact::MSG_ARTIFACT_UP_LV_REQ{.configid = type}, fed, {.undo = [this] { setOneKeyStop(); }}))
            playEffect(nodes["Panel_effect_up"], FEED_EFFECT).setZ(3);
    }

    static void celebrateLevel(const Artifact& before) {
        const Artifact& now = orEmpty(ArtifactCache->find(before.configid));
        if (now.lv <= before.lv) return;
        g_openDlgWithName("UIMagicLevelUp", DlgManager::_window,
                          Value::list({std::make_shared<Artifact>(before), std::make_shared<Artifact>(now)}));
    }

    void raiseSkill() {
        submit(artifact::MSG_ARTIFACT_SKILL_LV_REQ{.configid = type}, [this] { drawUI(); },
               {.toast = 1659 /*升级成功*/});
    }

    void refine() {
        submit(artifact::MSG_ARTIFACT_REFINE_REQ{.configid = type}, [this, configid = type] {
            const List gain = artifactRefine(orEmpty(ArtifactCache->find(configid)).refinelv).u_Attribute;
            if (gain[1] > 0 && configid == type) flashGains({{gain[0], gain[1]}});
            drawUI();
        });
    }

    void openSeal() {
        if (magicData().lv < SEAL_LEVEL) return g_showTipsById(1900 /*神器达到3级后开启圣印*/);
        g_openDlgWithName("UIMagicSeal", DlgManager::_window, std::make_shared<Artifact>(magicData()));
    }

    void openSkins() {
        const int64_t level = g_tab<TAB_Source>(source::ArtifactSkins)->NeedPlayerLv;
        if (g_player.lv < level) return g_showTipsById(7 /*%s级开启*/, {level});
        g_openDlgWithName("UIMagicMagically", DlgManager::_window, type);
    }
};
}  // namespace
SCREEN(UIMagic)
