#include "app/expedition/expedition_widgets.h"
#include "cache/FightCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "kit/line_scene.h"
#include "kit/openers.h"
#include "kit/result.h"
#include "tables/fight.h"
#include "tables/monster.h"

using namespace expedition;

// Both sides before the battle for `block`.
class UIExpedFight : public UIBase {
    const Block block = blockFrom(_args["block"]);
    const RowOf<TAB_ExpeditionMonster> monster = block.monster();
    bool selecting = record().canjump == 1;  // the battle is skipped

    const ExpeditionBlock& record() const { return orEmpty(ExpeditionCache->record(block.blockid)); }

    void onInit() override {
        nodes["Text_enemy_name"].setText(monster->s_Name);
        nodes["Text_no"].setVisible(false);
        nodes["Text_jump"].setVisible(selecting);
        nodes["CheckBox_1"].setVisible(selecting).setChecked(selecting).onChecked([this](bool on) { selecting = on; });
        nodes["Button_team"].onTap([this] { openLine(selecting); });
        nodes["Button_fight"].onTap([this] { fight(); });
        on([this](const MSG_EXPEDITION_HERO_LIST_RESP&) { showBattleInfo(); });
        submit(MSG_EXPEDITION_ASSISTANCE_LIST_REQ{});
        submit(MSG_EXPEDITION_HERO_LIST_REQ{});
    }

    static std::vector<HeroPtr> fighters() {
        const lineup::Lineup& line = g_player.lineups[EXPEDITION_LINEUP];
        std::vector<int64_t> ids = line.heroid;
        ids.push_back(line.relieferid);
        std::vector<HeroPtr> living;
        for (const int64_t id : ids) {
            const HeroPtr hero = id > 0 ? HeroCache->getHeroInfo(id, FIGHT_TYPE_14001) : nullptr;
            if (hero && ExpeditionCache->hpper(id) != 0) living.push_back(hero);
        }
        return living;
    }

    void showBattleInfo() {
        const std::vector<HeroPtr> own = fighters();
        nodes["Text_no"].setVisible(own.empty());
        nodes["ListView_mine"].setVisible(!own.empty()).fill(own, [](Node& cell, const HeroPtr& hero) {
            drawRunHero(cell, *hero, hero->id == g_player.lineups[EXPEDITION_LINEUP].relieferid);
        });
        const auto drawFoe = [units = record().item](Node& cell, const List::Pair& foe, int index) {
            const int64_t hpper = size_t(index) < units.size() ? units[size_t(index)].hpper : FULL_HEALTH;
            drawFighter(cell, itemIcon(foe.id, {.star = g_tab<TAB_Monster>(foe.id)->InitialStar, .monster = true}),
                        hpper);
        };
        nodes["ListView_enemy"].fill(monster->u_Monster.pairs(), drawFoe);
    }

    void openLine(bool skips) {
        close();
        openScene({{"_type", FIGHT_TYPE_14001},
                   {"line_type", EXPEDITION_LINEUP},
                   {"blockid", block.blockid},
                   {"Monsterid", monster->id},
                   {"selecting", skips}});
    }

    void fight() {
        if (selecting && fighters().empty()) return openLine(true);
        if (selecting) return skipBattle();
        openLine(false);
        if (LineScene* scene = findLineScene(FIGHT_TYPE_14001)) scene->changeFunc();
    }

    void skipBattle() {  // shows the result even if the popup has closed
        const auto settled = [name = std::string(monster->s_Name)](const MSG_EXPEDITION_CHALLENGE_RESP& answer) {
            g_closeDlgWithName("UIExpedFight");
            const RunningBattle battle{FIGHT_TYPE_14001, getBattleData(answer.data), name, name};
            if (!battle.won()) return showDefeat(battle);
            g_openDlgWithNameMore("UIExpedWin", DlgManager::_window, battle.endRecord().offered());
        };
        g_submit(MSG_EXPEDITION_CHALLENGE_REQ{.blockid = block.blockid}, settled, {.alone = true});
    }
};
SAMPLE(UIExpedFight, {{"block", blockArgument({60, 29})}})
SCREEN(UIExpedFight)

// A won battle gives nothing by itself: the buff waits on its block.
class UIExpedWin : public ResultScreen {
    void onInit() override { drawResult({}); }

    void showFightData() override {
        ResultScreen::showFightData();
        close();
    }
};
SAMPLE(UIExpedWin, {{"fight_des", "远征岩苔"}})
SCREEN(UIExpedWin)
KIND(UIExpedWin, Result)
