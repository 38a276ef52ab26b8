#include "cache/ResonanceCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "proto/resonate.h"
#include "tables/lineup.h"

// Before heroes are consumed, names their line-ups and takes them out after OK. g_unloadHeroes opens it. `heroids` are
// the heroes. `callfun` runs after the requests were sent. `allline` includes line-ups of every kind. `from` is
// "UIResonance" if the resonance tower asks.
class UISureAgainUnloads : public UIBase {
    const std::vector<int64_t> heroids = idsOf(_args["heroids"]);
    const bool allline = _args["allline"].toBool();
    const Value callfun = _args["callfun"];

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { sureFunc(); });
        nodes["ListView_line"].fill(places(),
                                    [](Node& cell, const std::string& place) { cell["Text_line"].setText(place); });
    }

    static std::vector<int64_t> idsOf(const Value& list) {
        std::vector<int64_t> ids;
        for (const Value& id : list.items()) ids.push_back(id.toInt());
        return ids;
    }

    static const LineType* known(int64_t type) {
        for (const LineType& line : GameLineTypeCK)
            if (line.type == type) return &line;
        return nullptr;
    }

    static bool isShown(int64_t type) { return known(type) && known(type)->shown; }

    std::string nameOf(int64_t type) const {
        return isShown(type) ? g_getStrById(known(type)->name) : allline ? g_getStrById(3320 /*防守阵容*/) : "";
    }

    std::vector<std::string> places() const {  // each once
        std::vector<std::string> names;
        const auto add = [&](const std::string& name) {
            if (!name.empty() && std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
        };
        for (int64_t id : heroids)
            for (const lineup::Lineup& line : g_player.lineups)
                if (holds(line, id)) add(nameOf(line.lineuptype));
        if (_args["from"].toText() != "UIResonance")
            for (int64_t id : heroids)
                if (ResonanceCache->isResonateHero(id)) add(g_getStrById(651 /*共鸣塔*/));
        return names;
    }

    bool leaves(int64_t id) const { return std::find(heroids.begin(), heroids.end(), id) != heroids.end(); }

    void sureFunc() {
        std::vector<lineup::Lineup*> toSave;
        for (lineup::Lineup& line : g_player.lineups) {
            if (!(allline || known(line.lineuptype)) ||
                std::none_of(heroids.begin(), heroids.end(), [&](int64_t id) { return holds(line, id); }))
                continue;
            if (std::any_of(line.heroid.begin(), line.heroid.end(), [&](int64_t id) { return id > 0 && !leaves(id); }))
                toSave.push_back(&line);
            else if (isShown(line.lineuptype)) {  // the line-up would be left empty
                g_openTips({nameOf(line.lineuptype), g_getStrById(413 /*请至少上阵一名英雄*/)});
                return close();
            }
        }
        for (int64_t id : heroids) send(resonate::MSG_RESONATE_DEATTACH_REQ{.heroid = id});
        for (lineup::Lineup* line : toSave) {
            for (int64_t& id : line->heroid)
                if (leaves(id)) id = 0;
            send(lineup::MSG_LINEUP_SAVE_REQ{.lineuptype = line->lineuptype,
                                             .formationid = line->formationid,
                                             .weaponid = line->weaponid,
                                             .heartenid = line->heartenid,
                                             .heroid = line->heroid,
                                             .relieferid = leaves(line->relieferid) ? 0 : line->relieferid});
        }
        callfun.call();
        close();
    }
};

static Value firstLine() {
    const std::vector<int64_t>& ids = g_player.lineups[MAIN_LINEUP].heroid;
    return Value::list({ids.begin(), ids.end()});
}
SAMPLE(UISureAgainUnloads, {{"heroids", firstLine()}})
SCREEN(UISureAgainUnloads)
