#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/most_of_drop.h"
#include "tables/guild.h"

// What the places of the damage ranking earn on the copy's stage `levelid`.
class UIGuildCopiesReward : public UIBase {
    const int64_t levelid = _args["levelid"].toInt();

    void onInit() override {
        std::vector<Band> bands;
        for (const List band : g_tab<TAB_GuildLevel>(levelid)->u_RewardDrop)
            bands.push_back({band[0], band[1], mostOfDrop(band[2])});
        drawBands(*this, bands);
    }

    void closeUI() override {
        close();
        g_openDlgWithName("UIGuildCopies", DlgManager::_ui);
    }
};
SAMPLE(UIGuildCopiesReward, {{"levelid", 1}})
SCREEN(UIGuildCopiesReward)
KIND(UIGuildCopiesReward, OfGuild)
