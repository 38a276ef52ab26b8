#include "app/island/treasure_war.h"
#include "cache/star_conditions.h"
#include "kit/result.h"
#include "kit/rewards.h"

// A won challenge of the treasure war, opened with its record.
class UIWarEnd : public ResultScreen {
    const int64_t stage = _args["stage"].toInt();
    const TAB_TreasureLevel& level = treasureLevel(stage, _args["level"].toInt());
    const Value datalist = _args["datalist"];

    void onInit() override {
        end.setBattle(datalist[int(datalist.size()) - 1].to<BattleTable>());  // the last battle decides
        drawResult({});
        showRewards(nodes["ListView_reward"], end.award,
                    [first = _args["thefirst"].toBool()](Node& cell, const item::Award&, int) {
                        cell["Image_21"].setVisible(first);
                    });
        drawStars();
        nodes["Button_back"].onTap([this] { backToStage(); });
    }

    void drawStars() {
        std::vector<int64_t> met;
        for (const Value& id : _args["startype"].items()) met.push_back(id.toInt());
        int number = 0;
        for (const ConditionLine& line : conditionLines(level.u_StarType, met)) {
            nodes[{"Text_cond_", ++number}].setText(line.text);
            nodes[{"Image_star_light_", number}].setVisible(line.met);
        }
    }

    void backToStage() {
        const bool moveOn = level.Level == LAST_WAR_LEVEL && TreasureCache->hasStarsFor(stage + 1);
        close();
        if (!g_manager->find("UIWarMain")) openWarStage(moveOn ? stage + 1 : stage);
    }

    void showFightData() override {
        if (datalist.size() > 1) {
            g_openDlgWithName("UIWarVideoList", DlgManager::_window,
                              {{"otherdata", _args}, {"level", std::make_shared<TAB_TreasureLevel>(level)}});
            return;
        }
        Statistics statistics = warStatistics(*end.table, level);
        statistics.table = end.table;
        statistics.otherdata = _args;
        openStatistics(statistics);
    }
};
SAMPLE(UIWarEnd, sampleWarRecord())
SCREEN(UIWarEnd)
KIND(UIWarEnd, Result)
