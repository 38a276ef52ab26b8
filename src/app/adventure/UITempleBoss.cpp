#include "app/adventure/temple.h"
#include "cache/AdventureCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/attributes.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "tables/adventure.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/skill.h"

using namespace temple;

// One seat of the hall of heroes, `boss` (a shared Seat). The hall adds `arenarank` and `faildtime` from the server.
class UITempleBoss : public UIBase {
    static constexpr std::pair<const char*, int64_t> COUNTS[] = {{"one", 1}, {"five", 5}, {"ten", 10}};
    Seat seat = *_args["boss"].to<Seat>();
    const int64_t arenarank = _args["arenarank"].toInt(), faildtime = _args["faildtime"].toInt();
    const RowOf<TAB_Temple> row = g_tab<TAB_Temple>(seat.pos);
    int64_t count = 1;  // evolutions that the challenge adds to the guard; 0: none chosen

    void onInit() override {
        nodes["Button_challenge"].onTap([this] { challenge(); });
        nodes["Button_tips"].onTap([this] {
            g_openDlgWithName("UITempleRecords", DlgManager::_window, std::make_shared<std::vector<Log>>(seat.loglist));
        });
        nodes["Button_goto"].onTap([this] {
            close();
            g_openDlgWithName("UIArena", DlgManager::_ui);
        });
        submit(MSG_TEMPLE_BOSSINFO_REQ{.pos = seat.pos},
               [this](const MSG_TEMPLE_BOSSINFO_RESP& answer) {
                   seat = answer.bossdata;
                   seat.pos = row->id;
                   show();
                   drawSeat();
               },
               {.hide = true});
    }

    void drawSeat() {
        standOnSeat(nodes["Panel_hero"], seat, .5f);
        drawHonour(nodes, row->GetTitle);
        setRich(nodes["Text_boss_name"], g_getStrById(706 /*守卫进化%s次*/, {seat.evolutioncount}));
        drawHolder();
        drawSkills(nodes["ListView_initiative_skill"], row->u_Show[1], false);
        drawSkills(nodes["ListView_passivity_skill"], row->u_Show[2], true);
        const Attributes bonuses = attributesOf(g_tab<TAB_RoleTitle>(row->GetTitle)->u_AddAttribute.pairs());
        drawAttributes(nodes["ListView_att_add"].setVisible(!bonuses.empty()), bonuses);
        nodes["Text_no"].setVisible(bonuses.empty());
        drawCounts();

        const bool own = seat.info.id == g_player.id;
        nodes["Text_notice"]
            .setText(g_getStrById(713 /*需要道场排名第%s名，当前…*/, {row->NeedArena, arenarank}))
            .setVisible(!(own && marlo()));
        nodes["Button_challenge"].setVisible(!own);
        nodes["Text_occupation"].setVisible(own);
    }

    void drawHolder() {
        const Holder& holder = seat.info;
        nodes["Text_now_have"].setVisible(holder.id != 0);
        nodes["Panel_player"].setVisible(holder.id != 0);
        if (!holder.id) return;
        g_setPlayerIcon(nodes["Image_player_hero"].onTap([id = holder.id] { g_look_other_player(id); }), holder.headid,
                        holder.headframe);
        nodes["Text_player_lv"].setText(levelText(holder.lv));
        nodes["Text_player_name"].setText(holder.name);
    }

    static void drawSkills(Node& list, const List& skills, bool passive) {
        list.fill(std::vector<int64_t>(skills.begin(), skills.end()), [passive](Node& cell, int64_t id) {
            const auto skill = g_tab<TAB_Skill>(id);
            cell["Image_skill"].setPicture({"res/icon/Skill/skill_", skill->Icon, ".png"});
            cell["Text_lv"].setText(passive ? skill->Level : 1);
            cell.onTap([skill] { openSkill(skill->id, skill->Level); });
        });
    }

    void drawCounts() {
        for (const auto& [word, times] : COUNTS) {
            nodes[{"Text_", word}].setText(g_getStrById(710 /*%s次*/, {times}));
            nodes[{"CheckBox_", word}].setChecked(count == times).onChecked([this, times = times](bool on) {
                count = on ? times : 0;
                drawCounts();
            });
        }
    }

    void challenge() {
        const int64_t freeAt = faildtime + row->CdTime;
        if (arenarank > row->NeedArena) return g_showTipsById(915 /*道场排名达到第%s名后可挑…*/, {row->NeedArena});
        if (freeAt > g_server_time)
            return g_showTipsById(719 /*刚刚战败，%s后可再次挑战*/, {g_getTimeLoadString(freeAt).first});
        if (!count) return g_showTipsById(923 /*请先选择挑战次数*/);
        if (AdventureCache->holdsSeat())
            return confirm(g_getStrById(720 /*你已占有一席，挑战成功后…*/), [this] { enterScene(); }, {.rich = true});
        enterScene();
    }

    void enterScene() {
        const int64_t bosslv = (seat.evolutioncount + count) / 2 + globalValue(TEMPLE_GUARD_LEVEL);
        const Value guard{{"pos", seat.pos}, {"count", count}, {"rightname", seatName(seat)}, {"bosslv", bosslv}};
        openScene({{"_type", FIGHT_TYPE_3003}, {"line_type", MAIN_LINEUP}, {"args", guard}});
        close();
    }
};
SAMPLE(UITempleBoss, {{"boss", std::make_shared<Seat>(Seat{.pos = 2})}, {"arenarank", 24}})
SCREEN(UITempleBoss)
