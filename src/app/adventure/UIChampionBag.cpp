#include "app/adventure/invasion.h"
#include "frame/frame.h"

// The relics that the player has gathered in this invasion, the best first.
class UIChampionBag : public UIBase {
    void onInit() override {
        submit(planewar::MSG_PLANEWAR_RELICSLIST_REQ{}, [this](const planewar::MSG_PLANEWAR_RELICSLIST_RESP& answer) {
            std::vector<RowOf<TAB_ConquerSkill>> relics;
            for (const int64_t id : answer.relicsid)
                if (const auto relic = relicRow(id)) relics.push_back(relic);
            std::stable_sort(relics.begin(), relics.end(), g_sort_table_max(&TAB_ConquerSkill::Quality));
            nodes["ListView_sys"].fill(
                relics, [](Node& card, const RowOf<TAB_ConquerSkill>& relic) { drawRelic(card, relic->SkillId); });
        });
    }
};
SCREEN(UIChampionBag)
