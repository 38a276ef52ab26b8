#include "app/artifacts/artifact_widgets.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "proto/mission.h"
#include "tables/attribute.h"
#include "tables/common.h"

namespace {
// The skins, one kind at a time: activate, raise and wear them. The argument is the artifact that will wear them.
class UIMagicMagically : public UIBase {
    const int64_t configid = _args.toInt();
    const std::vector<const TAB_ArtifactTrans*> kinds = listedSkins();
    const TAB_ArtifactTrans* row = &permanentSkin(1);
    int64_t position = 0;  // in `kinds`
    bool chosen = false;   // the first skin to show is chosen once the player's skins are known

    void onInit() override {
        if (marlo()) nodes["Panel_touch"].onTap([] {});
        nodes["Button_left"].onTap([this] { browse(-1); });
        nodes["Button_right"].onTap([this] { browse(1); });
        nodes["Button_fuse"].onTap([] { g_openDlgWithName("UIMagicSmelt"); });
        nodes["Button_get_activate"].onTap([this] { activate(); });
        nodes["Button_back_activate"].onTap([this] {
            if (marlo())
                closeUI();
            else
                drawLevelView();
        });
        nodes["Button_click_lvup"].onTap([this] {
            if (isTimed())
                select(permanentSkin(row->TransType));
            else
                levelUp();
        });
        nodes["Button_magically"].onTap([this] { wear(); });

        on([this](const artifact::MSG_ARTIFACT_SKIN_LIST_RESP&) {
            select(std::exchange(chosen, true) ? ofShownKind() : firstChoice());
        });
        on([this](const artifact::MSG_ARTIFACT_SKIN_UPDATE_RESP&) { select(ofShownKind()); });
        on([](const artifact::MSG_ARTIFACT_SKIN_DELETE_RESP&) { send(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{}); });
        drawOn<artifact::MSG_ARTIFACT_LIST_RESP, mission::MSG_MISSION_UPDATE_RESP>();
        drawUI();
        submit(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{}, [this] { show(); }, {.hide = true});
    }

    // --- which skin is shown ---
    bool isTimed() const { return row->EffTime > 0; }

    const ArtifactSkin* owned() const {
        for (const ArtifactSkin& held : ArtifactCache->callyData)
            if (held.configid == row->id) return &held;
        return nullptr;
    }

    const TAB_ArtifactTrans& ofShownKind() const {
        const ArtifactSkin* const held = ArtifactCache->skinOfKind(row->TransType);
        return held ? *g_tab<TAB_ArtifactTrans>(held->configid) : permanentSkin(row->TransType);
    }

    // The player's skin of the first kind, else any of his, else one that tasks give.
    const TAB_ArtifactTrans& firstChoice() const {
        const std::vector<ArtifactSkin>& skins = ArtifactCache->callyData;
        const ArtifactSkin* held = ArtifactCache->skinOfKind(row->TransType);
        if (!held && !skins.empty())
            held = &*std::min_element(skins.begin(), skins.end(), g_sort_table_min(&ArtifactSkin::configid));
        if (held) return *g_tab<TAB_ArtifactTrans>(held->configid);

        const TAB_ArtifactTrans* byTasks = nullptr;
        for (const TAB_ArtifactTrans* kind : kinds)
            if (kind->GroupID > 0 && (!byTasks || kind->u_ActCost.size() < byTasks->u_ActCost.size())) byTasks = kind;
        return byTasks ? *byTasks : permanentSkin(1);
    }

    void select(const TAB_ArtifactTrans& skin) {
        row = &skin;
        for (size_t i = 0; i < kinds.size(); i++)
            if (kinds[i]->TransType == skin.TransType) position = int64_t(i);
        drawUI();
    }

    void browse(int64_t by) {
        if (kinds.empty()) return;
        const int64_t count = int64_t(kinds.size());
        const TAB_ArtifactTrans& entry = *kinds[size_t((position + by + count) % count)];
        const ArtifactSkin* const held = ArtifactCache->skinOfKind(entry.TransType);
        select(held ? *g_tab<TAB_ArtifactTrans>(held->configid) : entry);
    }

    // --- drawing ---
    void drawUI() override {
        nodes["Text_magic_name"].setText(row->s_TransName);
        nodes["Text_magic_skill_des"].setText(fillSlots(row->s_TransDes, {bonusText()}));
        nodes["Text_magic_time"].setText(timeText());
        showModel(nodes["Panel_model"], row->RoleShapesID, "holdon", 1.2f);
        drawArrowDots();
        if (owned())
            drawLevelView();
        else if (row->u_ActCost.size())
            drawItemView();
        else
            drawTaskView();
    }

    std::string bonusText() const {
        std::string text;
        for (const auto& [id, value] : row->u_Attribute.pairs()) {
            const auto attribute = g_tab<TAB_Attribute>(id);
            const char* const sign = attribute->Percent == 2 ? "" : "+";
            text += Words{text.empty() ? "" : ",", attribute->s_Describe, sign, attributeText(id, value)}.text;
        }
        return text;
    }

    std::string timeText() const {
        const ArtifactSkin* const held = owned();
        if (!held) return g_getStrById(1924 /*暂无*/);
        return isTimed() ? g_getTimeLoadString(held->start_time + held->exist_time).first : g_getStrById(1920 /*永久*/);
    }

    void drawArrowDots() {
        bool before = false, behind = false;
        for (const int64_t ready : {ArtifactCache->reddotGettask(), ArtifactCache->reddotItemActive()}) {
            before |= ready && ready < row->id;
            behind |= ready > row->id;
        }
        nodes["Button_left"].setDot(before, -6, -6);
        nodes["Button_right"].setDot(behind, -6, -6);
    }

    void showView(std::string_view wanted) {
        for (const char* view : {"Panel_level_up", "Panel_get_activate", "Panel_get_change"})
            nodes[view].setVisible(view == wanted);
    }

    void drawLevelView() {
        showView("Panel_level_up");
        nodes["Text_now_level"].setText(g_getStrById(1214 /*%s级*/, {row->Level}));
        drawAttributes(nodes["ListView_magic_all_ob"], attributesOf(row->u_Attribute.pairs()));
        const bool rises = !isTimed() && row->u_Cost.size() && permanentSkin(row->TransType, row->Level + 1).id > 0;
        nodes["Panel_cost"].setVisible(rises);
        if (rises) drawCost(nodes["Panel_cost"], {{row->u_Cost[0], row->u_Cost[1]}});
        nodes["Button_click_lvup"]
            .setVisible(rises || isTimed())
            .setText(g_getStrById(isTimed() ? 1975 /*永久激活*/ : 132 /*升级*/));

        const int64_t wearer = wearerId();
        nodes["Button_magically"].setText(g_getStrById(wearer == configid ? 1974 /*取下*/ : 563 /*幻化*/));
        nodes["Text_over_magically"].setVisible(wearer).setText(
            g_getStrById(1976 /*%s佩戴中*/, {lookOf(wearer, 0).name}));
    }

    void drawItemView() {
        showView("Panel_get_activate");
        const int64_t item = row->u_ActCost[0];
        const auto drawHeld = [this, needed = int64_t(row->u_ActCost[1])](int64_t held) {
            nodes["LoadingBar_activate"].setPercent(std::min(percentOf(held, needed), 100.));
            nodes["Text_activate_num"].setText(progressText(held, needed));
        };
        follow(
            nodes["Text_activate_num"], [item] { return heldOf(item); }, drawHeld);
        showIcon(nodes["Panel_activate_item"], itemIcon(item));
        g_showItemTips(nodes["Panel_activate_item"], item);
        nodes["Button_back_activate"].setVisible(marlo() || isTimed());
    }

    void drawTaskView() {
        showView("Panel_get_change");
        drawArtifactTasks(*this, skinTasks(row->id), [this](const ArtifactTask& task) { claim(task); });
    }

    // --- requests ---
    void claim(const ArtifactTask& task) {
        submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = task.key, .datatype = task.datatype},
               [this](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
                   g_award(answer.award);
                   drawUI();
               });
    }

    void activate() {
        if (heldOf(row->u_ActCost[0]) < row->u_ActCost[1]) return g_showTipsById(2176 /*材料不足，无法激活*/);
        submit(artifact::MSG_ARTIFACT_SKIN_ACTIVATE_REQ{.configid = row->id},
               [skinId = row->id](const artifact::MSG_ARTIFACT_SKIN_ACTIVATE_RESP& answer) {
                   send(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{});
                   g_award(answer.award);
                   g_openDlgWithName("UIMagicActivate", DlgManager::_border, {{"magicId", 0}, {"skinId", skinId}});
               });
    }

    void levelUp() {
        const int64_t item = row->u_Cost[0];
        if (heldOf(item) < row->u_Cost[1]) return g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(item)->s_Name});
        submit(artifact::MSG_ARTIFACT_SKIN_LV_REQ{.configid = row->id}, [this] { drawUI(); },
               {.toast = 1659 /*升级成功*/});
    }

    int64_t wearerId() const { return orEmpty(ArtifactCache->wearerOf(row->id)).configid; }

    void wear() {
        const int64_t wearer = wearerId();
        const auto change = [this, skinid = wearer == configid ? 0 : row->id] {
            submit(artifact::MSG_ARTIFACT_SKIN_CHANG_REQ{.artifactid = configid, .skinid = skinid});
        };
        if (!wearer || wearer == configid) return change();
        confirm(g_getStrById(2175 /*确定让%s佩戴【%s】吗？正在…*/, {lookOf(configid, 0).name, row->s_TransName}),
                change);
    }
};
}  // namespace
SAMPLE(UIMagicMagically, Value(1))
SCREEN(UIMagicMagically)
