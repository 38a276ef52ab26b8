#include "battle/battle_standing.h"
#include "battle/fighter.h"
#include "battle/make_battle.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/battle_overlays.h"
#include "kit/tabs.h"
#include "tables/skill.h"

// Explains the buffs of one warrior. The tabs show all of them, the helpful or the harmful ones. Opened with
// `costerid`, the warrior, and `standing`, which UIBuff keeps up to date.
class UIBuffShow : public UIBase, public BuffInspector {
    const int64_t costerid = _args["costerid"].toInt();
    const std::shared_ptr<BattleStanding> standing = _args["standing"].to<BattleStanding>();
    Tabs tabs{nodes, [this](int64_t) { drawUI(); }};

    void onInit() override { tabs.select(1); }
    bool shows(const BattleTable& battle) const override { return standing->isOf(battle); }

    void updateAction(int64_t round, int64_t volley, int64_t action) override {
        standing->follow({round, volley, action});
        drawUI();
    }

    void drawUI() override {
        const int64_t kind = tabs.page() - 1;
        std::vector<battle::Buffer> kept;
        for (const battle::Buffer& buff : standing->of(costerid).buffs) {
            const int64_t its = g_tab<TAB_Buffer>(buff.configid)->Flagshow;  // 1 helps, 2 harms, others are hidden
            if (kind ? its == kind : its == 1 || its == 2) kept.push_back(buff);
        }
        const std::vector<BuffIcon> buffs = buffIcons(kept);
        nodes["ListView_atk"].fill(buffs, [](Node& row, const BuffIcon& buff) {
            const auto effect = g_tab<TAB_EffectShow>(buff.group);
            row["Image_buff_icon"].setPicture({"buff_", buff.icon, ".png"});
            row["Text_buff_name"].setText({effect->s_EffectName, timesText(buff.layers)});
            row["Text_buff_des"].setText(effect->s_Describe);
        });
    }
};
SCREEN(UIBuffShow)
SAMPLE(UIBuffShow, {{"costerid", 1},
                    {"standing", std::make_shared<BattleStanding>(getBattleData(makeBattle(1, {1001, 12, AllFeatures})),
                                                                  BattlePosition{2, 15, 1})}})
