#include "app/league/league_widgets.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "tables/artifact.h"

using namespace league;

// The members' line-ups in fighting order, and which of them rivals can't see.
class UIHeroRaceArray : public UIBase {
    FightingOrder order;

    void onInit() override {
        nodes["Button_cancel"].onTap([] { editLineup(LEAGUE_LINEUP, "UIHeroRaceMain"); });
        nodes["Button_save"].onTap([this] {
            if (!checkMayChange()) return;
            submit(order.request(), [] { g_showTipsById(1028 /*%s阵容已保存*/, {g_getStrById(69 /*队伍*/)}); });
        });
        for (size_t position = 2; position <= TEAM_SIZE; position++)
            nodes[{"Button_replace_", position}].onTap([this, position] {
                FightingOrder changed = order;
                changed.moveUp(position);
                change(changed);
            });
        drawOn<team::MSG_TEAM_UPDATE_RESP, team::MSG_TEAM_EXIT_RESP>();
        drawUI();
    }

    static bool checkMayChange() {
        if (!TeamCache->myTeamInfo.signup) {
            g_showTipsById(2919 /*尚未报名*/);
            return false;
        }
        return checkCaptainRights();
    }

    void hideMember(int64_t playerid) {
        FightingOrder changed = order;
        changed.hidden = playerid;
        change(changed);
    }

    // Shows the new order before the answer: a player who still saw the old one would tap again and change it back.
    void change(const FightingOrder& changed) {
        if (!checkMayChange() || !submit(changed.request(), {.once = true})) return;
        order = changed;
        drawOrder();
    }

    void drawUI() override {
        if (!isPending<team::MSG_TEAM_SAVE_LINE_REQ>()) order = FightingOrder::stored();
        if (!TeamCache->isSignedUp()) order.hidden = 0;
        drawOrder();
    }

    void drawOrder() {
        bool anybody = false;
        for (size_t index = 0; index < TEAM_SIZE; index++) {
            const team::Member* member =
                index < order.playerIds.size() ? TeamCache->member(order.playerIds[index]) : nullptr;
            Node& panel = nodes[{"Panel_lineup_", index + 1}].setVisible(member != nullptr);
            if (member) {
                drawMember(panel, *member);
                anybody = true;
            }
        }
        nodes["Panel_no_team"].setVisible(!anybody);
    }

    void drawMember(Node& panel, const team::Member& member) {
        const int64_t id = member.actor.playerid, weapon = member.lineup.weaponid;
        drawTeam(panel, mateOf(member));
        panel["Panel_check_box"].onTap([this, id] { hideMember(id); });
        panel["CheckBox_hide"].setChecked(id == order.hidden);
        panel["Image_hero_line_10"].setVisible(member.lineup.relieferid != 0);
        const bool skinned = member.artifact.configid == weapon && member.artifact.skinid > 0;
        const int64_t icon =
            skinned ? g_tab<TAB_ArtifactTrans>(member.artifact.skinid)->Icon : g_tab<TAB_Artifact>(weapon)->Icon;
        panel["Image_magic_icon"].setVisible(weapon != 0).setPicture({"res/icon/Item/item_", icon, ".png"});
    }
};
SCREEN(UIHeroRaceArray)
