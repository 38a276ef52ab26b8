#include "app/adventure/hero_cells.h"
#include "app/adventure/invasion.h"
#include "frame/frame.h"
#include "tables/hero.h"

// The heroes that a cell of the invasion offers for hire. Its one argument is that cell, a shared planewar::Grid.
class UIChampionHelp : public UIBase {
    const planewar::Grid cell = *_args[0].to<planewar::Grid>();
    std::optional<int64_t> chosen;

    void onInit() override {
        nodes["Button_sure"].setVisible(cell.status == invasion::gs_select).onTap([this] { hire(); });
        drawUI();
    }

    void drawUI() override {
        nodes["Button_sure"].setBright(chosen.has_value());
        nodes["ListView_help_hero"].fill(cell.hirehero, [this](Node& row, const hero::Hero& hero) {
            showIcon(row["Panel_myhero_item"], heroIcon(hero));
            row["Text_hero_name"].setText(g_tab<TAB_Hero>(hero.configid)->s_Name);
            row["Text_power_num"].setText(hero.fight);
            row["Button_look"].onTap([hero] { openHeroDetails(std::make_shared<hero::Hero>(hero)); });
            const auto choose = [this, id = hero.id] {
                chosen = id;
                drawUI();
            };
            row.onTap(choose);
            row["CheckBox_find"].setChecked(chosen == hero.id).onChecked([choose](bool) { choose(); });
        });
    }

    void hire() {
        if (!chosen) return g_showTipsById(1118 /*请选择英雄*/);
        submit(planewar::MSG_PLANEWAR_SELETE_REQ{.selectpos = cell.location, .param = *chosen}, [this] { close(); },
               {.alone = true});
    }
};
SAMPLE(UIChampionHelp, Value::list({std::make_shared<planewar::Grid>(cellAt(sampleLocation(invasion::gt_hire)))}))
SCREEN(UIChampionHelp)
