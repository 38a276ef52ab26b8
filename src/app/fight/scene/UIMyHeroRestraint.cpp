#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/attribute.h"
#include "tables/lineup.h"

// The camp bonuses of one side, active ones first. `raceTypes` lists the camp of each fighter.
class UIMyHeroRestraint : public UIBase {
    using Tiers = std::vector<const TAB_ArrangmentAtt*>;
    const std::vector<int64_t> camps = campsOf(_args["raceTypes"]);
    std::map<int64_t, const TAB_ArrangmentAtt*> active = activeHalos(camps);  // by group

    static std::vector<int64_t> campsOf(const Value& list) {
        std::vector<int64_t> camps;
        for (const Value& camp : list.items()) camps.push_back(camp.toInt());
        return camps;
    }

    void onInit() override {
        constexpr int64_t MIXED_CAMPS = 6;
        std::vector<Tiers> groups;
        for (int64_t group = 1; group <= MIXED_CAMPS; group++) {
            const Tiers tiers = g_tabSrc<TAB_ArrangmentAtt>([=](auto& row) { return row.GroupId == group; });
            if (tiers.empty()) continue;
            groups.push_back(tiers);
            if (group == MIXED_CAMPS && active.count(group)) active[group] = tiers[0];  // the other row only explains
        }
        std::stable_partition(groups.begin(), groups.end(), [this](auto& tiers) { return isMet(tiers); });
        nodes["ListView_activate_att"].fill(groups, [this](Node& cell, const Tiers& tiers) { drawGroup(cell, tiers); });

        std::string total = g_getStrById(230 /*阵容加成：*/);
        for (const auto& [attribute, value] : haloBonus(camps))
            total.append(g_tab<TAB_Attribute>(attribute)->s_Describe)
                .append("+" + attributeText(attribute, value, true));
        nodes["Text_totalbonus"].setText(total);
    }

    bool isMet(const Tiers& tiers) const { return active.count(tiers[0]->GroupId); }

    void drawGroup(Node& cell, const Tiers& tiers) {
        const bool met = isMet(tiers);
        cell["Image_type_icon"].setPicture({"res/icon/Race/race_", tiers[0]->GroupId, ".png"}).setGrey(!met);
        cell["Text_activate_name"].setText(tiers[0]->s_Name);
        cell["Image_activate"].setVisible(met);
        const TAB_ArrangmentAtt* reached = met ? active[tiers[0]->GroupId] : nullptr;
        cell["ListView_type_att"].fill(tiers, [reached](Node& line, const TAB_ArrangmentAtt* tier) {
            setRich(line["Text_type_att"], tier == reached ? tier->s_AttShow : tier->s_AttShowLock,
                    {.bold = tier == reached});
        });
    }
};
SCREEN(UIMyHeroRestraint)
KIND(UIMyHeroRestraint, OfScene)
SAMPLE(UIMyHeroRestraint, {{"raceTypes", Value::list({1, 1, 1, 2, 2})}})
