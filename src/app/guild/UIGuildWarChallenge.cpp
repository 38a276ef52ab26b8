#include "app/guild/war.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/rewards.h"
#include "kit/team.h"
#include "tables/attribute.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/guild_war.h"

using namespace factionwar;

// Attacks the enemy's fort `data`, number `index` on the map, at one of three difficulties. If the fort is a ruin, the
// attack is for the guild's bonus.
class UIGuildWarChallenge : public UIBase {
    const Fort fort = *_args["data"].to<Fort>();
    const TAB_GuildWarAtk& rules = *g_tab<TAB_GuildWarAtk>(_args["index"].toInt());
    const int64_t bufflevel = _args["bufflevel"].toInt(), fightcount = _args["fightcount"].toInt();
    const int64_t tserverid = _args["tserverid"].toInt(), tfactionid = _args["tfactionid"].toInt();
    const bool ownView = _args["switchstr"].toText() == g_getStrById(OWN_VIEW);
    const bool canChallenge = _args["canChallenge"].toBool();

    void onInit() override {
        const int64_t attacks = canChallenge ? globalValue(GUILD_WAR_CHALLENGES) : 0;
        const bool ruin = fort.star >= FORT_STARS;
        drawTeam(nodes["Panel_fort"], readTeam(fort));
        nodes["Text_def"].setText(g_getStrById(1167 /*成功防守：%s次*/, {fort.defsussnum}));
        nodes["Text_challenge"].setText(
            g_getStrById(1198 /*挑战次数：%s/%s*/, {canChallenge ? attacks - fightcount : 0, attacks}));
        for (int64_t star = 1; star <= FORT_STARS; star++) nodes[{"Image_star_", star}].setVisible(star <= fort.star);
        nodes["Button_lookfor"].onTap([this] {
            g_openDlgWithName("UIGuildWarDef", DlgManager::_window,
                              {{"tserverid", tserverid}, {"tfactionid", tfactionid}, {"hold", fortArgument(fort)}});
        });
        nodes["Panel_select"].setVisible(!ruin);
        nodes["Panel_challenge"].setVisible(ruin);
        if (ruin)
            drawRuin();
        else
            drawDifficulties();
        const int64_t drop = fort.star ? int64_t(rules.u_WinDorpid[size_t(fort.star - 1)]) : rules.AbWinDorpid;
        showRewards(nodes["ListView_item"], dropRewards(drop), [](Node& cell, const item::Award& award, int) {
            g_showItemTips(cell, {{"configid", award.configid}, {"nogetway", true}});
        });
    }

    void drawDifficulties() {
        for (int64_t level = 1; level <= FORT_STARS; level++) {
            Node& panel = nodes[{"Panel_difficulty_", level}];
            panel["Text_difficulty"].setText(
                g_getStrById(1169 /*守军属性%s%s*/, {globalValue(GUILD_WAR_DIFFICULTIES, level - 1), "%"}));
            panel["Text_record"].setText(
                g_getStrById(1170 /*战绩+%s*/, {int64_t(rules.u_WinRecord[size_t(level - 1)])}));
            nodes[{"Button_fight", level}].setGrey(ownView || level + fort.star > FORT_STARS).onTap([this, level] {
                if (mayAttack()) attack(level);
            });
        }
    }

    void drawRuin() {
        const int64_t cap = globalValue(GUILD_WAR_BONUS_CAP);
        nodes["Text_lv"].setText(progressText(bufflevel, cap));
        nodes["LoadingBar_lv"].setPercent(percentOf(bufflevel, cap));
        nodes["Text_challenge_hold"].setText(
            g_getStrById(1221 /*废墟受攻次数：%s/%s*/, {fort.ruinsnum, globalValue(MOST_FORT_RUINS)}));
        nodes["Button_go"].setGrey(ownView).onTap([this] { offerRuin(); });
        const auto drawGain = [level = bufflevel, cap](Node& cell, const List::Pair& gain) {
            cell["Text_att_name"].setText(g_tab<TAB_Attribute>(gain.id)->s_Describe);
            cell["Text_att_now"].setText(attributeText(gain.id, level * gain.count));
            cell["Text_att_next"].setText(level >= cap ? g_getStrById(1230 /*已满级*/)
                                                       : attributeText(gain.id, (level + 1) * gain.count));
        };
        nodes["ListView_att"].fill(g_tab<TAB_ExtraAttributes>(WAR_BONUS)->u_AddAtt.pairs(), drawGain);
    }

    bool mayAttack() const {
        if (ownView) return false;
        const TextId refusal = fightcount >= globalValue(GUILD_WAR_CHALLENGES) ? 1772 /*挑战次数不足*/
                               : !canChallenge ? 1910 /*你在本场公会战中没有据点…*/
                                               : 0;
        if (refusal) g_showTipsById(refusal);
        return !refusal;
    }

    void offerRuin() {
        if (!mayAttack()) return;
        if (fort.ruinsnum >= globalValue(MOST_FORT_RUINS)) return g_showTipsById(2342 /*这片废墟已经承受不了更多…*/);
        confirm(g_getStrById(1200 /*这里只剩废墟，获胜可提升…*/), [this] { attack(0); });
    }

    // The battle is shown even if this popup is closed before the answer.
    void attack(int64_t difficulty) {
        // One battle at a time: a second one would replace the first, and its result would be lost.
        if (resumeBattle(FIGHT_TYPE_4002)) return close();
        const auto fought = [popup = ScreenRef(*this), holder = fort.name](const MSG_FACTIONWAR_CHANGELL_RESP& answer) {
            popup->close();
            playBattle(
                answer.data,
                {.type = FIGHT_TYPE_4002, .rival = holder, .description = answer.data.def.name, .award = answer.award});
        };
        g_submit(MSG_FACTIONWAR_CHANGELL_REQ{.factionid = tfactionid,
                                             .id = fort.id,
                                             .formationid = g_player.lineups[MAIN_LINEUP].formationid,
                                             .difficulty = difficulty},
                 fought, {.alone = true, .costs = true});
    }
};
SAMPLE(UIGuildWarChallenge, {{"data", sampleFort()}, {"index", 1}, {"canChallenge", true}})
SCREEN(UIGuildWarChallenge)
KIND(UIGuildWarChallenge, OfGuild)
