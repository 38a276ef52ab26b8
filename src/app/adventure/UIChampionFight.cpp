#include "app/adventure/hero_cells.h"
#include "app/adventure/invasion.h"
#include "cache/ActivityCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "tables/fight.h"

using namespace invasion;
using namespace planewar;

// The cell in the form that the line-up scene expects: the boss of a mine is in `rival`.
static Grid withBoss(Grid cell) {
    if (cell.gtype != gt_mine) return cell;
    const auto [id, slot] = mineBoss(cell);
    const auto boss = g_tab<TAB_Monster>(id);
    constexpr int64_t INITIAL_LIFE = 2;
    int64_t full = 0;
    for (const List::Pair& attribute : boss->u_InitialAttribute.pairs())
        if (attribute.id == INITIAL_LIFE) full = attribute.count;
    cell.rival = {.name = std::string(boss->s_Name), .power = boss->MonsterFightValue};
    cell.rival.heros = {{.configid = id,
                         .lv = boss->Level,
                         .star = boss->InitialStar,
                         .position = slot,
                         .value = {0, cell.monstercurhp, full}}};
    return cell;
}

static std::string percentText(int64_t hundredths) {
    char text[40];
    snprintf(text, sizeof text, "%.10g%%", double(hundredths) / 100);
    return text;
}

// Both sides before a battle of the invasion, at the location that is its one argument.
class UIChampionFight : public UIBase {
    static constexpr int64_t SKIPS_FROM_LEVEL = 40, FULL_TEAM = 5, SLOTS = 9;
    const Grid cell = withBoss(cellAt(_args[0].toInt()));
    const bool mine = cell.gtype == gt_mine;
    Node &own = nodes["Panel_my"], &foe = nodes["Panel_enemies"];

    static const lineup::Lineup& line() { return g_player.lineups[INVASION_LINEUP]; }

    static HeroPtr living(int64_t id) {
        const HeroPtr hero = id ? PlanewarCache->getHeroInfo(id) : nullptr;
        return hero && healthOf(*hero) > 0 ? hero : nullptr;
    }

    Node& furnished(Node& place) { return place.show(nodes["Panel_myhero"].clone()); }

    void onInit() override {
        nodes["CheckBox_jump"].setChecked(skipsInvasionBattles()).onChecked(setSkipsInvasionBattles);
        nodes["Panel_jump"].setVisible(g_player.lv >= SKIPS_FROM_LEVEL);
        nodes["Button_form"].setVisible(cell.status == gs_select).onTap([this] { goToFight(); });
        nodes["Button_challenge"].setVisible(cell.status == gs_select).onTap([this] { challenge(); });
        own["Text_name"].setText(g_player.name);
        g_setPlayerIcon(own["Image_head"], g_player.configid, g_player.head_frame);
        drawFoe();
        drawRewards();
        drawRelics({});
        submit(MSG_PLANEWAR_HIREHEROLIST_REQ{}, [this] { drawOwn(); });
        submit(MSG_PLANEWAR_RELICSLIST_REQ{},
               [this](const MSG_PLANEWAR_RELICSLIST_RESP& answer) { drawRelics(answer.relicsid); });
    }

    void drawOwn() {
        int64_t power = 0;
        const auto place = [&](Node& holder, int64_t id, IconOf how) {
            const HeroPtr hero = living(id);
            if (!hero) return holder.clear();
            drawInvader(furnished(holder).onTap([hero] { lookAtHero(hero); }), *hero, how);
            power += hero->fight;
        };
        for (int64_t slot = 1; slot <= SLOTS; slot++)
            place(own[{"Panel_hero_line_", slot}], inSlot(line().heroid, slot), {});
        place(own["Panel_my_help"], line().relieferid, {.reliefer = true});
        own["Image_no_hero"].setVisible(!living(line().relieferid));
        own["Text_power_num"].setText(power);
    }

    void drawFoe() {
        const Rival& rival = cell.rival;
        foe["Text_name"].setText(rival.name);
        foe["Text_power_num"].setText(rival.power);
        const int64_t strength = mine ? 10000 : g_tab<TAB_ConquerChallenger>(cell.configid)->Coefficient;
        foe["Text_combat_value"].setText(g_getStrById(939 /*敌方强度：%s*/, {"\n" + percentText(strength)}));
        if (mine)
            foe["Image_head"].setPicture(
                {"res/icon/HeroHead/herohead_", g_tab<TAB_Monster>(mineBoss(cell).id)->Icon, ".png"});
        else
            g_setPlayerIcon(foe["Image_head"], rival.headid, rival.headframe);

        for (const WarHero& one : rival.heros)
            if (one.position >= 1 && one.position <= SLOTS)
                drawFighter(foe[{"Panel_hero_line_", SLOTS + one.position}], one, {.monster = mine});
        foe["Image_no_hero"].setVisible(rival.reliefer.configid <= 0);
        if (rival.reliefer.configid > 0 && inSlot(rival.reliefer.value, 2) > 0)
            drawFighter(foe["Panel_other_help"], rival.reliefer, {.reliefer = true});
    }

    void drawFighter(Node& place, const WarHero& one, IconOf how) {
        drawWounded(furnished(place), {.configid = one.configid, .lv = one.lv, .star = one.star}, inSlot(one.value, 2),
                    inSlot(one.value, 3), how);
    }

    void drawRewards() {
        std::vector<item::Award> rewards = dropRewards(mine ? g_tab<TAB_ConquerCave>(cell.configid)->Dropid
                                                            : g_tab<TAB_ConquerChallenger>(cell.configid)->Dropid);
        if (ActivityCache->getActAvailability(activities::InvasionFestival, 1))
            for (item::Award& reward : rewards)
                if (g_tab<TAB_Item>(reward.configid)->ItemType == IT_BADGE) reward.count += reward.count / 10;
        showRewards(nodes["ListView_reward"], rewards);
    }

    void drawRelics(const std::vector<int64_t>& relics) {
        for (const int64_t counter : {1, 2, 3}) {
            const auto counts = [counter](int64_t id) { return relicRow(id)->Quality == counter + 1; };
            own[{"Image_gain_", counter}]["Text_have_gain"].setText(
                std::count_if(relics.begin(), relics.end(), counts));
        }
        own["Text_combat_value"].setText(g_getStrById(938 /*遗物数量：%s*/, {relics.size()}));
    }

    bool knowsHeroes() const { return !isPending<MSG_PLANEWAR_HIREHEROLIST_REQ>(); }

    void goToFight() {
        if (!knowsHeroes()) return;  // the scene would drop heroes that aren't known yet
        PlanewarCache->MonsterFightValue = cell.rival.power;
        openScene({{"_type", FIGHT_TYPE_3002},
                   {"line_type", INVASION_LINEUP},
                   {"g_type", cell.gtype},
                   {"levelData", std::make_shared<Grid>(cell)},
                   {"rightname", cell.rival.name},
                   {"position", cell.location}});
        close();
    }

    void challenge() {
        if (!knowsHeroes()) return;
        const std::vector<int64_t>& placed = line().heroid;
        if (std::none_of(placed.begin(), placed.end(), living)) return g_showTipsById(1695 /*请选择可以战斗的英雄*/);
        const auto fight = [this] {
            PlanewarCache->MonsterFightValue = cell.rival.power;
            if (PlanewarCache->challenge(cell)) close();
        };
        if (std::count_if(placed.begin(), placed.end(), [](int64_t id) { return id != 0; }) >= FULL_TEAM)
            return fight();
        confirm(g_getStrById(1696 /*上阵的英雄不足5名，确定…*/), fight);
    }
};
SAMPLE(UIChampionFight, Value::list({sampleLocation(gt_targrt)}))
SCREEN(UIChampionFight)
