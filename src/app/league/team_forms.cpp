// Founding a team, and changing its conditions and its name.
#include "app/league/league_widgets.h"
#include "frame/frame.h"
#include "tables/league.h"

namespace {
// The conditions for joining a team: least power and least level, each from a drop-down list, and whether applicants
// need the captain's approval.
class ConditionForm : public UIBase {
protected:
    int64_t needpower = 0, needlv = 0;
    bool verify = false;

    void onInit() override {
        for (const Kind kind : {Power, Level}) {
            Node& area = areaOf(kind);
            area.role("unfold")->onTap([this, kind] { unfold(_unfolded == kind ? None : kind); });
            area.role("fold")->onTap([this] { unfold(None); });
        }
        nodes["Panel_box"].onTap([this] {
            verify = !verify;
            drawUI();
        });
        nodes["Button_get"].onTap([this] { handIn(); });
        drawUI();
    }

    virtual void handIn() = 0;

private:
    enum Kind : int64_t { None, Power, Level };  // the types of TAB_GroupMenu
    Kind _unfolded = None;

    Node& areaOf(Kind kind) { return nodes[kind == Power ? "Panel_power" : "Panel_level"]; }

    void unfold(Kind kind) {
        _unfolded = kind;
        drawUI();
    }

    void drawUI() override {
        drawCondition(Power, needpower);
        drawCondition(Level, needlv);
        nodes["CheckBox_choose"].setChecked(verify);
    }

    void drawCondition(Kind kind, int64_t& chosen) {
        Node& area = areaOf(kind);
        area.role("value")->setText(league::conditionText(chosen));
        area.role("menu")->setVisible(_unfolded == kind);
        const auto rows = g_tabSrc<TAB_GroupMenu>([kind](const TAB_GroupMenu& row) { return row.Type == kind; });
        area.role("choices")->fill(rows, [this, &chosen](Node& cell, const TAB_GroupMenu* row) {
            cell["Text_region_name"].setText(league::conditionText(row->Param));
            cell["Image_region_select"].setVisible(row->Param == chosen);
            cell["Image_touch"].onTap([this, &chosen, row] {
                chosen = row->Param;
                unfold(None);
            });
        });
    }
};
}  // namespace

class UIHeroRaceCreate : public ConditionForm {
    void handIn() override {
        const std::string name = nodes["TextField_create"].text();
        if (name.empty()) return g_showTipsById(2368 /*请输入队伍名*/);
        g_submit(team::MSG_TEAM_CREATE_REQ{.name = name, .needlv = needlv, .needpower = needpower, .verify = verify},
                 {.alone = true});
        close();
    }
};
SCREEN(UIHeroRaceCreate)

class UIHeroRaceTerm : public ConditionForm {
    void onInit() override {
        const team::Team& own = TeamCache->myTeamInfo;
        needpower = own.needpower;
        needlv = own.needlv;
        verify = own.verify == 1;
        ConditionForm::onInit();
    }

    void handIn() override {
        send(team::MSG_TEAM_CONDITION_REQ{.needlv = needlv, .needpower = needpower});
        send(team::MSG_TEAM_VERIFY_REQ{.verify = verify});
        close();
    }
};
SCREEN(UIHeroRaceTerm)

class UIHeroRaceNameChange : public UIBase {
    void onInit() override {
        nodes["Button_sure"].onTap([this] { changeName(); });
    }

    void changeName() {
        const std::string name = nodes["TextField_name"].text();
        if (name.empty()) return g_showTipsById(2368 /*请输入队伍名*/);
        send(team::MSG_TEAM_CHANGE_NAME_REQ{.name = name});
        close();
    }
};
SCREEN(UIHeroRaceNameChange)
