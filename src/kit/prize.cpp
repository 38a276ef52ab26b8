#include "kit/prize.h"

#include "frame/widgets.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "platform/clips/clip_player.h"
#include "proto/item.h"
#include "tables/common.h"
#include "tables/quality.h"

void drawPrize(Node& cell, const item::Award& award, Prize state, Fn claim, int64_t effect) {
    constexpr float ICON_SIDE = 120;  // the lights are made for icons of this size
    Node* const slot = cell.role("prize");
    if (!slot) return report({cell.name, " has no widget of role prize"});
    showIcon(*slot, itemIcon(award));
    if (Node* glow = cell.role("glow")) {
        glow->clear();
        if (state == Prize::Ready) loopEffect(*glow, effect).setScale(glow->arrangement().width / ICON_SIDE);
    }
    if (Node* taken = cell.role("taken"))
        taken->setVisible(state == Prize::Taken);
    else
        setMark(*slot, Mark::Got, state == Prize::Taken);
    if (state == Prize::Ready)
        cell.onTap(std::move(claim));
    else
        g_showItemTips(cell, award.configid);
}

void addItemEff(Node& cell, const TAB_Item& item) {
    Node& place = cell["Panel_show_effect"];
    place.clear();
    if (item.ItemType == IT_CARD) {
        loopEffect(place, SHINE);
        return;
    }
    std::string light;
    if (item.Quality == ORANGE_QUALITY) light = "org_";
    if (item.Quality == RED_QUALITY) light = "red_";
    Node& effect = holdEffect(place, 5, light.empty() ? "nor" : light + "1");
    if (!light.empty()) effect.after(1, [&effect, light] { ClipPlayer::of(effect)->play(light + "2", true); });
}
