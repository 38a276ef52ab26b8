#include "app/guild/guild_widgets.h"
#include "kit/rank_list.h"
#include "tables/global_value.h"

using faction::Member;

// The two members who stand first to inherit the lead.
class UIGuildInheritRank : public UIBase {
    void onInit() override {
        nodes["ListView_man"].fill(heirs(), [](Node& row, const Member& member, int index) {
            drawPlace(row, index + 1);
            row["Text_name"].setText(member.name);
            row["Text_level"].setText(member.lv);
            row["Text_active"].setText({g_getStrById(395 /*活跃：*/), member.enliven});
            row["Text_pos"].setText(postName(member.authority));
        });
    }

    static std::vector<Member> heirs() {
        std::vector<Member> all;
        for (const Member& member : GuildCache->members())
            if (member.playerid != myGuild().chairmanid) all.push_back(member);
        const auto score = [](const Member& one) {
            return one.enliven + one.lv * globalValue(GUILD_HEIR_LEVEL_WEIGHT);
        };
        std::stable_sort(all.begin(), all.end(), [&](const Member& a, const Member& b) { return score(a) > score(b); });
        all.resize(std::min<size_t>(all.size(), 2));
        return all;
    }
};
SCREEN(UIGuildInheritRank)
KIND(UIGuildInheritRank, OfGuild)
