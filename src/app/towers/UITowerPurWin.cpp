#include "app/towers/floors.h"
#include "frame/frame.h"
#include "kit/result.h"
#include "kit/rewards.h"

// The floor `layer` of the purgatory tower is won, with the conditions `startype` met. Rewards of its first clear say
// `isFirst`.
class UITowerPurWin : public ResultScreen {
    const int64_t layer = _args["layer"].toInt();

    void onInit() override {
        drawResult({});
        std::vector<int64_t> met;
        for (const Value& condition : _args["startype"].items()) met.push_back(condition.toInt());
        drawConditions(nodes, layer, met);
        showRewards(nodes["ListView_reward"], end.award,
                    [lines = _args["award"]](Node& cell, const item::Award&, int index) {
                        cell["Image_21"].setVisible(lines[index]["isFirst"].toInt() == 1);
                    });
    }
};
SAMPLE(UITowerPurWin, {{"layer", 2},
                       {"startype", Value::list({1, 202})},
                       {"award", Value::list({{{"configid", DIAMONDS}, {"count", 30}, {"isFirst", 1}},
                                              {{"configid", 8023}, {"count", 30}, {"isFirst", 0}}})}})
SCREEN(UITowerPurWin)
KIND(UITowerPurWin, Result)
