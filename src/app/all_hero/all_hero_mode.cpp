#include "cache/CompetitionCache.h"
#include "cache/PlayerCache.h"
#include "kit/battle_overlays.h"
#include "kit/fight_mode.h"
#include "kit/line_scene.h"
#include "kit/replay.h"
#include "kit/side_bar.h"
#include "tables/local_data.h"
#include "tables/national.h"

static constexpr int64_t PER_HERO = CompetitionState::PER_HERO;

// Fetches the next battle of the series. The scene plays it; while no scene is open, FightCache counts its time. If no
// battle comes, the series ends.
static void fetchNext(const RunningBattlePtr& series) {
    const int64_t id = series->next().toInt();
    const auto isDue = [series, id] {
        return FightCache->find(series->type) == series && !series->isLast() && series->next().toInt() == id;
    };
    const auto watcher = [series] {
        FightScene* const scene = FightScene::of(series->type);
        return scene && scene->battle == series ? scene : nullptr;
    };
    const auto play = [=](const battle::BattleData& record) {
        if (!isDue()) return;
        series->moveOn(getBattleData(record));
        if (watcher())
            watcher()->playBattle(series);
        else
            FightCache->calFightTimes(series);
    };
    const auto end = [=] {
        if (isDue()) {
            if (watcher())
                watcher()->finish();
            else
                FightCache->openFightResult(series->type);
        }
    };
    fetchBattle({id}, play, end);
}

// The all-hero arena, with up to three teams: `linein` edits and saves them, `fightin` challenges the matched rival
// `rightname`. Only the first battle of the series comes with the answer; the others are fetched one by one.
class AllHeroArena : public FightMode {
    using FightMode::FightMode;
    const bool linein = args["linein"].toBool(), fightin = args["fightin"].toBool();
    const RowOf<TAB_NationalArena> tier = g_tab<TAB_NationalArena>(CompetitionCache->getMyRank());
    const competition::RivalInfo rival = CompetitionCache->RivalInfo;
    bool begun = false;  // the countdown has started the match

    void onInit() override {
        scene.on([](const competition::MSG_COMPETITION_HERO_RESP&) {
            g_openDlgWithName("UIAllHeroMessage", DlgManager::_border);
        });
        scene.on([this](const competition::MSG_COMPETITION_SAVELINE_RESP&) { scene.drawUI(); });
    }

    bool fights() const override { return fightin || scene.battle; }

    // --- the teams ---

    bool hasTeams() const override { return true; }
    bool lendsArtifacts() const override { return true; }
    Bench bench() const override { return Bench::Open; }

    static CompetitionState::Line savedTeam(int64_t index) {
        const auto& teams = CompetitionCache->def_line;
        auto team =
            size_t(index) < teams.size() ? teams[size_t(index)] : CompetitionState::Line{PlayerState::getEmptyLine()};
        team.index = index;
        team.lineuptype = ALL_HERO_LINEUP;
        return team;
    }

    std::vector<LinePage> pages() const override {
        std::vector<LinePage> teams;
        for (int64_t index = 0; index < std::clamp<int64_t>(tier->TeamNum, 1, 3); index++)
            teams.push_back({savedTeam(index)});
        return teams;
    }

    lineup::Lineup saved(const lineup::Lineup& edited) const override { return savedTeam(edited.index); }

    std::vector<HeroPtr> heroes() const override {
        std::vector<HeroPtr> all;
        for (const TAB_NationalHero& row : g_tabSrc<TAB_NationalHero>())
            if (row.Rank == tier->id) all.push_back(hero(row.Heroid * PER_HERO + row.Rank));
        return all;
    }

    std::vector<HeroPtr> strongest(int64_t campFilter) const override {
        auto rows = g_tabSrc<TAB_NationalHero>([&](const TAB_NationalHero& row) {
            const size_t team = scene.draft.pageOf(row.Heroid * PER_HERO + row.Rank).value_or(scene.draft.page());
            return row.Rank == tier->id && team == scene.draft.page() &&
                   (campFilter == ALL_CAMPS || g_tab<TAB_Hero>(row.Heroid)->HeroRace == campFilter);
        });
        std::stable_sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->HeroFight > b->HeroFight; });
        std::vector<HeroPtr> free;
        for (const TAB_NationalHero* row : rows) free.push_back(hero(row->Heroid * PER_HERO + row->Rank));
        return free;
    }

    void showDetails(const HeroPtr& hero) const override {
        send(competition::MSG_COMPETITION_HERO_REQ{.heroid = hero->configid, .score = CompetitionCache->score});
    }

    Foes foes() const override {
        if (!fightin) return {rightname};
        const size_t page = scene.draft.page();
        const competition::LINEINFO team = page < rival.lines.size() ? rival.lines[page] : competition::LINEINFO();
        Foes foes{rightname, {}, team.power};
        const auto add = [&, rivalsTier = tierOfScore(rival.info.score)](int64_t configid, int64_t place) {
            if (const HeroPtr standard = hero(configid * PER_HERO + rivalsTier))
                foes.warriors.push_back(standingWarrior(*standard, place));
        };
        for (size_t slot = 0; slot < std::min<size_t>(team.heroid.size(), 9); slot++)
            add(team.heroid[slot], 10 + int64_t(slot));
        add(team.reliefer, BENCH_SLOT);
        return foes;
    }

    void drawSides(SideBar& own, SideBar& other) const override {
        const size_t page = scene.draft.page();
        if (scene.battle) {
            other.power = std::to_string(powerOf(scene.battle->table->def.warrior));
        } else {  // only the server knows the power of a team
            const bool unknown =
                scene.draft.isChanged(page) || g_isPending<competition::MSG_COMPETITION_SAVELINE_REQ>();
            own.power = unknown ? "???" : std::to_string(savedTeam(int64_t(page)).power);
        }
    }

    bool save() override {
        if (!linein && !fightin) return true;
        const std::vector<LinePage>& teams = scene.draft.pages;
        if (!std::all_of(teams.begin(), teams.end(), [](const LinePage& team) { return hasHero(team.line); })) {
            g_showTipsById(2846 /*每支队伍至少需要一名英雄*/);
            return false;
        }
        const auto refused = std::make_shared<bool>();
        for (const LinePage& team : teams) {
            competition::LINEINFO line{.formationid = team.line.formationid,
                                       .reliefer = team.line.relieferid / PER_HERO,
                                       .index = team.line.index + 1,
                                       .artifactid = team.line.weaponid};
            for (const int64_t id : team.line.heroid) line.heroid.push_back(id / PER_HERO);
            const auto saved = [refused, confirms = !fightin && &team == &teams.back()] {
                if (confirms && !*refused) g_showTipsById(1102 /*阵容已保存*/);
            };
            const auto undo = [refused, former = savedTeam(team.line.index)] {
                *refused = true;
                auto& known = CompetitionCache->def_line;
                if (size_t(former.index) < known.size()) known[size_t(former.index)] = former;
            };
            if (!g_submit(competition::MSG_COMPETITION_SAVELINE_REQ{.lines = line}, saved, {.undo = undo})) continue;
            line.power = savedTeam(team.line.index).power;
            CompetitionCache->takeLine(line);  // the scene may be opened again before the answer comes
        }
        return true;
    }

    void onFight() override {
        if (!fightin) return;
        const auto decided = [](const RunningBattlePtr& series) {
            if (series) return take(series);
            if (FightScene* const open = FightScene::of(FIGHT_TYPE_10002)) open->leave();
        };
        if (CompetitionCache->challenge(decided, [] { refused(FIGHT_TYPE_10002); }))
            scene.state = FightScene::State::Asked;
    }

    // When the countdown ends, the match begins with the teams as they stand. If one is empty, the saved ones fight.
    void update() override {
        if (!fightin || scene.state != FightScene::State::Editing || !CompetitionCache->hasRival()) return;
        const int64_t left = CompetitionCache->secondsToMatch();
        scene.root()["Text_challenge"].setText(left > 0 ? Words{"挑战 ", left} : "挑战");
        if (left > 0 || std::exchange(begun, true)) return;
        for (const char* editor : {"UILineArray", "UIMagicChange", "UIAllHeroMessage"}) g_closeDlgWithName(editor);
        g_manager->bringToFront(scene);
        findLineScene(scene.type)->changeFunc();
        if (scene.state == FightScene::State::Editing && CompetitionCache->hasTeam()) onFight();
    }

    // --- the series ---

    void battleShown(bool inPlace) override {
        if (inPlace || scene.resumed) playStartEffect(171);
        std::vector<Value> outcomes;
        for (const Value& entry : scene.battle->datalist)
            outcomes.push_back({{"returncode", entry.holds<BattleTable>() ? entry.to<BattleTable>()->returncode : 0}});
        if (auto* hud = dynamic_cast<CombatHud*>(scene.overlay("UICombat")))
            hud->setBattleIndex(scene.battle->dataIndex, Value::list(outcomes));
    }

    void recordOver() override {
        if (scene.battle->isLast() || scene.battle->next().holds<BattleTable>())
            playNextOfSeries();
        else
            fetchNext(scene.battle);
    }

public:
    static bool goesOn(const RunningBattlePtr& battle) {
        if (battle->isLast() || battle->next().holds<BattleTable>()) return goOnWithSeries(battle);
        fetchNext(battle);
        return true;
    }

    static void showResult(const RunningBattle& battle, bool) {
        openResult("UIAllHeroWin",
                   {{"fight_type", battle.type},
                    {"battleData", CompetitionCache->battleData ? Value(CompetitionCache->battleData) : Value()},
                    {"award", battle.awardValue()}});
    }
};
FIGHT_MODE(AllHeroArena, FIGHT_TYPE_10002)
