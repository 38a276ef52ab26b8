#include "kit/team.h"

#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "tables/artifact.h"

void showHeroOf(const Team& team, const hero::Hero& hero) {
    const bool named = !team.who.name.empty() && team.who.level > 0;  // some logs have heroes, but no player
    if (named && !team.who.id && !team.who.zoneId) return g_showTipsById(1784 /*对方行踪神秘，无法查看*/);
    openHeroSheet(std::make_shared<hero::Hero>(hero), DlgManager::_border,
                  {std::make_shared<std::vector<item::Item>>(team.items),
                   std::make_shared<std::vector<totem::Totem>>(team.totems)});
}

static void drawHero(Node& slot, const hero::Hero* hero, bool reliefer, const HeroTap& tap) {
    if (!hero) return slot.onTap(nullptr).setTouchable(false).clear();
    hero::Hero shown = *hero;
    shown.id = 0;  // otherwise it would count as the player's own hero of that id
    showIcon(slot, heroIcon(shown, {.reliefer = reliefer}));
    slot.onTap([tap, hero = *hero] { tap(hero); });
}

// Slots 1 to 3 are the nearest to the enemy, from the top.
static void makeGrid(Node& square, bool facesRight) {
    if (square.children.size() == 9) return;
    square.clear();  // an operator's layout may have filled it
    constexpr float GAP = 4;
    const float side = (std::max(square.arrangement().width, square.size().width) - 2 * GAP) / 3;
    for (int index = 0; index < 9; index++) {
        const int column = facesRight ? 2 - index / 3 : index / 3, line = 2 - index % 3;
        Node& slot = square.add(std::make_unique<Node>());
        slot.name = Words{"Panel_hero_line_", index + (facesRight ? 1 : 10)}.text;
        slot.setStyle("team.slot")
            .setSize(side, side)
            .setPosition(float(column) * (side + GAP), float(line) * (side + GAP));
    }
}

static int64_t artifactIcon(const Team& team) {
    const auto skin = g_tab<TAB_ArtifactTrans>(team.artifactSkin);
    return skin ? skin->Icon : g_tab<TAB_Artifact>(team.artifact)->Icon;
}

void drawTeam(Node& panel, const Team& team, HeroTap tap) {
    if (!tap) tap = [kept = std::make_shared<Team>(team)](const hero::Hero& hero) { showHeroOf(*kept, hero); };
    drawPlayer(panel, team.who);
    Node* const left = panel.role("gridLeft");
    Node* const grid = left ? left : panel.role("grid");
    if (grid) makeGrid(*grid, !left);
    for (int slot = 1; slot <= 9; slot++)
        if (Node* place = grid ? grid->children[size_t(slot - 1)].get() : panel.role(Words{"slot", slot}.text))
            drawHero(*place, team.inSlot(slot), false, tap);
    const int64_t reinforcement = team.reliefer.configid;
    if (Node* help = panel.role("help")) drawHero(*help, reinforcement > 0 ? &team.reliefer : nullptr, true, tap);
    if (Node* list = panel.role("heroes"))
        list->fill(team.strip(), [tap, reinforcement](Node& cell, const hero::Hero& hero) {
            drawHero(cell, &hero, hero.configid == reinforcement, tap);
        });
    if (Node* artifact = panel.role("artifact"))
        artifact->setVisible(team.artifact > 0).setPicture({"res/icon/Magic/magic_", artifactIcon(team), ".png"});
}
