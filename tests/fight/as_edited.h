#pragma once
#include <map>

#include "cache/fight.h"
#include "client.h"
#include "kit/fight_mode.h"
#include "kit/line_scene.h"
#include "practice/fight.h"
#include "practice/role.h"

// A line-up. Tests compare the one that the scene shows with the one that the server has used in the battle.
struct LineupShown {
    std::map<int64_t, int64_t> heroes;  // config ids by place; 0 is the bench
    int64_t formation = 0, artifact = 0, companion = 0;
};

inline bool operator==(const LineupShown& a, const LineupShown& b) {
    return std::tie(a.heroes, a.formation, a.artifact, a.companion) ==
           std::tie(b.heroes, b.formation, b.artifact, b.companion);
}

inline std::ostream& operator<<(std::ostream& out, const LineupShown& one) {
    for (const auto& [place, configid] : one.heroes) out << place << ": " << configid << ", ";
    return out << "formation " << one.formation << ", artifact " << one.artifact << ", companion " << one.companion;
}

inline LineupShown lineupIn(const FightScene& scene) {
    const lineup::Lineup& line = scene.draft.line();
    LineupShown shown{{}, line.formationid, line.weaponid, line.heartenid};
    for (int slot = BENCH_SLOT; slot <= 9; slot++)
        if (const int64_t id = scene.draft.at(slot))
            shown.heroes[slot] =
                scene.type == FIGHT_TYPE_10002 ? id / 10000 : HeroCache->getHeroInfo(id, scene.type)->configid;
    return shown;
}

inline std::optional<LineupShown> fought;  // the player's line-up in his first battle since the last reset
inline const practice::OnFought noteFirst([](practice::Session&, const practice::Fight& fight) {
    if (fought) return;
    const battle::EntiyInfo& own = fight.data.atk;
    fought = LineupShown{{}, own.formationid};
    for (const battle::WarriorInfo& one : own.warrior)
        if (one.wtype == artifactType)
            fought->artifact = one.configid;
        else if (one.wtype == supporterType)
            fought->companion = one.configid;
        else
            fought->heroes[one.wtype == reinforcementType ? BENCH_SLOT : one.position] = one.configid;
});

// Changes every part of the line-up in the open scene, by taps.
inline void editByTaps(Client& client, int64_t type) {
    FightScene* const scene = dynamic_cast<FightScene*>(findLineScene(type));
    ASSERT_TRUE(scene && scene->state == FightScene::State::Editing) << type;
    const auto tap = [&](const std::string& widget) { client.tap(widget).advance(.5); };
    const auto tapFirst = [&](const char* list, const char* button) {
        for (int row = 0; row < client.widget(list).cells(); row++) {
            const std::string path = Words{list, "[", row, "]/", button}.text;
            if (client.shows(path)) {
                tap(path);
                return true;
            }
        }
        return false;
    };
    tap("Button_battle");
    const LineupShown before = lineupIn(*scene);
    tap("Button_formation");
    tap("ListView_array[1]");
    tap("Button_Sure");
    if (client.shows("Panel_support")) {
        tap("Panel_support");
        if (!tapFirst("ListView_show", "Button_date")) g_closeDlgWithName("UISupportLine");
    }
    if (client.shows("Panel_artifact_my")) {
        tap("Panel_artifact_my");
        for (int row = 0; client.isOpen("UIMagicChange") && row < client.widget("ListView_magic").cells(); row++)
            if (const std::string path = Words{"ListView_magic[", row, "]/Button_equip_", row + 1}.text;
                client.shows(path))
                tap(path);
        g_closeDlgWithName("UIMagicChange");
    }
    client.advance(.3);
    std::vector<int64_t> placed;
    for (const auto& [slot, hero] : lineupIn(*scene).heroes)
        if (slot) placed.push_back(slot);
    if (placed.size() > 1) {
        const Point from = client.widget(Words{"Panel_hero_", placed[0]}.text).centre();
        const Point to = client.widget(Words{"Panel_hero_", placed[1]}.text).centre();
        client.drag(Words{"Panel_hero_", placed[0]}.text, to.x - from.x, to.y - from.y).advance(.2);
    }
    EXPECT_FALSE(lineupIn(*scene) == before) << "nothing has changed";
}

// For battles that are requested outside of the scene: opens this line-up with editLineup, changes it and saves it.
inline LineupShown saveAsEdited(Client& client, int64_t line) {
    editLineup(line, "UIMyHeroBag");
    client.advance(.5);
    editByTaps(client, 0);
    const LineupShown shown = lineupIn(*dynamic_cast<FightScene*>(findLineScene(0)));
    client.tap("UILine/Button_challenge").advance(.5);
    if (UIBase* scene = dynamic_cast<UIBase*>(findLineScene(0))) scene->close();
    fought.reset();
    return shown;
}

// Changes the line-up in the open scene and starts the battle. It must be fought with the line-up that was shown.
// `confirm` does what is needed between the tap and the battle.
inline void fightAsEdited(Client& client, int64_t type, const Fn& confirm = {}) {
    editByTaps(client, type);
    FightScene* const scene = dynamic_cast<FightScene*>(findLineScene(type));
    ASSERT_TRUE(scene);
    const LineupShown shown = lineupIn(*scene);
    fought.reset();
    client.tap("Button_challenge").advance(.6);
    if (confirm) confirm();
    ASSERT_TRUE(fought) << "no battle for type " << type;
    EXPECT_EQ(*fought, shown) << "type " << type;
}
