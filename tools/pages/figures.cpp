// All figures that come with the client, each as a whole and as a head.
#include <map>

#include "pages/page.h"
#include "platform/widgets/stage.h"
#include "platform/xml.h"
#include "tables/artifact.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/monster.h"

namespace {
struct Shown {
    std::string name, whole, head;
};

Shown figure(std::string_view name, const Words& model) {
    return {std::string(name), "herodraw_" + model.text, "herohead_" + model.text};
}

void showAll(Stage& stage, const std::vector<Shown>& all, size_t columns) {
    constexpr float WIDTH = 200, HEIGHT = 250;
    stage.setSize({float(columns) * WIDTH + 16, float((all.size() + columns - 1) / columns) * HEIGHT + 16});
    std::string sheet = "<Layout><Panel style='sheet' arrange='row' wrap='true' align='left' gap='0' padding='8'>";
    for (const auto& [name, whole, head] : all)
        sheet += "<Panel arrange='column' gap='0' width='200' height='250'><Image width='192' height='200' picture='" +
                 whole + "'/><Panel style='row' gap='4'><Image width='48' height='48' picture='" + head +
                 "'/><Text size='20' text='" + name + "'/></Panel></Panel>";
    stage.root.add(readLayout(XmlFile("figures", sheet + "</Panel></Layout>"))).setFill();
}
}  // namespace

// Heroes, their skins and the supporters.
PAGE(heroes) {
    std::vector<Shown> all;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) all.push_back(figure(hero.s_Name, {hero.id, 1}));
    std::map<std::string, std::string_view> skins;  // each has a row for every level
    for (const TAB_Skin& skin : g_tabSrc<TAB_Skin>())
        skins.emplace(Words{skin.HeroId, 1, skin.s_ModelId}.text, skin.s_Name);
    for (const auto& [model, name] : skins) all.push_back(figure(name, model));
    for (const TAB_Hearten& one : g_tabSrc<TAB_Hearten>())
        if (!one.ActIcon)
            all.push_back({std::string(one.s_Name), Words{"support_show_", one.Icon}.text,
                           Words{"support_head_", one.Icon}.text});
    showAll(stage, all, 10);
}

// Every model of TAB_Monster that is no hero's, under the first name that it has, and the artifacts.
PAGE(monsters) {
    std::map<std::pair<bool, int64_t>, std::string_view> names;  // the heroes' doubles come last
    for (const TAB_Monster& monster : g_tabSrc<TAB_Monster>()) {
        const int64_t model = monster.RoleShapesID;
        const bool isDouble = model % 10 == 9;
        if (isDouble || !g_tab<TAB_Hero>(model / 10)) names.emplace(std::pair(isDouble, model), monster.s_Name);
    }
    std::vector<Shown> all;
    for (const auto& [model, name] : names) all.push_back(figure(name, model.second));
    for (const TAB_Artifact& artifact : g_tabSrc<TAB_Artifact>())
        all.push_back({std::string(artifact.s_Name), Words{"look/artifact-", artifact.id}.text, "none"});
    showAll(stage, all, 12);
}
