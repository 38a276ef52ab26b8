#include "cache/fight.h"

#include "cache/FightCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/state.h"

bool g_need_change_hook_formation = false;

UIBase& openScene(const Value& args) {
    if (UIBase* open = g_manager->findMore("UILine", args["_type"].toInt())) {
        g_manager->bringToFront(*open);
        return *open;
    }
    return g_openDlgWithNameMore("UILine", DlgManager::_ui, args);
}

RunningBattlePtr battleOf(const battle::BattleData& record, const Fight& fight) {
    auto battle = std::make_shared<RunningBattle>();
    battle->type = fight.type;
    battle->table = getBattleData(record);
    battle->fight_des = fight.description;
    battle->rightName = fight.rival.empty() ? record.def.name : fight.rival;
    battle->award = fight.award;
    battle->otherData = fight.more;
    battle->unseen = fight.unseen;
    return battle;
}

RunningBattlePtr battleOf(const std::vector<battle::BattleData>& series, const Fight& fight) {
    RunningBattlePtr battle = battleOf(series.empty() ? battle::BattleData() : series[0], fight);
    battle->datalist = {battle->table};
    for (size_t i = 1; i < series.size(); i++) battle->datalist.push_back(getBattleData(series[i]));
    return battle;
}

static void play(const RunningBattlePtr& battle, const Fight& fight) {
    g_closeMoreDlgWithName("UILine", fight.type);
    FightCache->calFightTimes(battle);
    if (!resumeBattle(fight.type, fight.lineup, fight.args)) showResult(*battle, true);  // the record has no ground
}

void playBattle(const battle::BattleData& record, const Fight& fight) { play(battleOf(record, fight), fight); }

void playBattle(const std::vector<battle::BattleData>& series, const Fight& fight) {
    if (!series.empty()) play(battleOf(series, fight), fight);
}

void fightInBackground(const battle::BattleData& record, const Fight& fight) {
    FightCache->calFightTimes(battleOf(record, fight));
}

bool resumeBattle(int64_t type, int64_t lineType, const Value& args) {
    if (!FightCache->find(type)) return false;
    openScene(args.with("_type", type).with("line_type", lineType));
    return true;
}

void editLineup(int64_t lineType, const std::string& from, int64_t page) {
    const Value args{{"_type", 0}, {"line_type", lineType}, {"page", page}};
    openScene(from.empty() ? args : args.with("uifrom", from));
}

namespace {
struct Saving : Listener {
    std::map<int64_t, std::shared_ptr<const lineup::Lineup>> lines;  // line-ups that are being saved, by type
};
}  // namespace

static Module<Saving> saving;

const lineup::Lineup& savedLineup(int64_t lineType) {
    const auto sent = saving->lines.find(lineType);
    return sent == saving->lines.end() ? g_player.lineups.at(size_t(lineType)) : *sent->second;
}

lineup::Lineup startingLineup(int64_t lineType) {
    const lineup::Lineup& saved = savedLineup(lineType);
    if (lineType == MAIN_LINEUP || hasHero(saved)) return saved;
    lineup::Lineup copy = startingLineup(lineType == SUPREME_PEAK_LINEUP ? SUPREME_LINEUP : MAIN_LINEUP);
    copy.lineuptype = lineType;
    return copy;
}

void seedLineup(int64_t lineType) {
    if (hasHero(savedLineup(lineType))) return;
    if (const lineup::Lineup copy = startingLineup(lineType); hasHero(copy)) saveLineup(copy);
}

bool hasHero(const lineup::Lineup& line) {
    return std::any_of(line.heroid.begin(), line.heroid.end(), [](int64_t id) { return id > 0; });
}

void saveLineup(const lineup::Lineup& line, const std::string& toast) {
    const auto sent = std::make_shared<const lineup::Lineup>(line);
    const auto answered = [sent] {
        const auto last = saving->lines.find(sent->lineuptype);
        if (last != saving->lines.end() && last->second == sent) saving->lines.erase(last);
    };
    const auto saved = [line, toast, answered] {
        answered();
        g_player.lineups.at(size_t(line.lineuptype)) = line;  // don't wait for the server's new list
        if (!toast.empty()) g_openTips(toast);
    };
    const lineup::MSG_LINEUP_SAVE_REQ request{.lineuptype = line.lineuptype,
                                              .formationid = line.formationid,
                                              .weaponid = line.weaponid,
                                              .heartenid = line.heartenid,
                                              .heroid = line.heroid,
                                              .relieferid = line.relieferid};
    if (g_submit(request, saved, {.undo = answered})) saving->lines[line.lineuptype] = sent;
}
