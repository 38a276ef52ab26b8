#include "app/expedition/expedition_widgets.h"

#include "kit/popups.h"

namespace expedition {

Value blockArgument(const Block& block) {
    return Value{{"blockid", block.blockid}, {"type", block.type}, {"btype", int64_t(block.kind())}}.offered();
}

Block blockFrom(const Value& given) { return {given["blockid"].toInt(), given["type"].toInt()}; }

std::string propPicture(const Words& suffix) { return Words{"res/icon/UIExped/exped_prop_", suffix, ".png"}.text; }

std::string buildingPicture(const Block& block, bool opened) {
    if (block.kind() != Kind::MagicCircle) return propPicture(int64_t(block.kind()));
    if (block.event()->SubType == 1) return propPicture(opened ? "6_1" : "6");
    return propPicture(opened ? "6_21" : "6_20");
}

void drawFighter(Node& cell, std::unique_ptr<Node> icon, int64_t hpper) {
    setIconGrey(*icon, hpper == 0);
    showIcon(cell["Panel_heroicon"], std::move(icon));
    cell["LoadingBar_hp"].setPercent(percentOf(within(hpper, 0, FULL_HEALTH), FULL_HEALTH));
    cell["Image_dead"].setVisible(hpper == 0);
}

void drawRunHero(Node& cell, const hero::Hero& hero, bool reliefer) {
    std::unique_ptr<Node> icon = heroIcon(hero, {.reliefer = reliefer});
    setMark(*icon, Mark::Help, ExpeditionCache->lent(hero.id));
    drawFighter(cell, std::move(icon), ExpeditionCache->hpper(hero.id));
}

void showHeroDetails(const LentHero& shown) { openHeroSheet(shown.hero, DlgManager::_border, {shown.item}); }

}  // namespace expedition
