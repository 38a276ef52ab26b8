#include "app/artifacts/carousel.h"

#include <cmath>

#include "app/artifacts/artifact_widgets.h"

static constexpr float SHORTEST_SWIPE = 20;

ArtifactCarousel::ArtifactCarousel(Node& hub, std::function<void(int64_t)> swiped) : _hub(hub) {
    hub["Panel_move"].onTouch([this, swiped = std::move(swiped)](const Touch& touch) {
        const float moved = touch.at.x - touch.started.x;
        if (touch.phase != Touch::Ended || std::abs(moved) < SHORTEST_SWIPE) return;
        const int64_t page = _page + (moved < 0 ? 1 : -1);
        if (page >= 1 && page <= ArtifactCache->reachable()) swiped(page);
    });
}

static void drawPage(Node& page, int index) {
    const int64_t configid = index + 1;
    const bool locked = !ArtifactCache->find(configid);
    const ArtifactLook plain = lookOf(configid, 0);
    page["Text_magic_name"].setText(plain.name);
    showModel(page["Panel_model"], lookOf(configid).model, locked ? "gray" : "holdon", 1.25f, locked);
    page["Image_activate"].setVisible(locked);
    page["Image_attdes"].setPicture(plain.skillPicture());
    page["Button_look"].onTap([configid] { openArtifactDetails(configid, true); });
}

void ArtifactCarousel::draw(int64_t configid) {
    const int64_t last = ArtifactCache->reachable();
    Node& pages = _hub["PageView_magic_pet"];
    pages.fillCells(size_t(last), drawPage);
    if (configid != _page) pages.showRow(int(configid) - 1, _page ? .2 : 0);
    _page = configid;
    _hub["Button_left"].setVisible(_page > 1);
    _hub["Button_right"].setVisible(_page < last);
    drawSkills();
}

void ArtifactCarousel::drawSkills() {
    const Artifact* const newest = ArtifactCache->find(ArtifactCache->highest());
    const int64_t level = newest ? newest->skilllv : 1;
    _hub["Text_allskill_lv"].setText({g_getStrById(20 /*等级：*/), level});
    _hub["ListView_skill_show"].fillCells(g_tabSrc<TAB_Artifact>().size(), [level](Node& cell, int index) {
        const TAB_Artifact& row = g_tabSrc<TAB_Artifact>()[size_t(index)];
        cell["Text_skillshow_name"].setText(row.s_Name);
        cell["Image_skill_icon"].setPicture(pictureOf(skillOfArtifact(row.id, 1))).onTap([&row, level] {
            openSkillDetails(row.id, level);
        });
    });
}
