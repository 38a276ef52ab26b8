// Lets the restless or the sensible player loose on the practice game; see tools/play.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>

#include "pages/lead_ups.h"
#include "platform/sdl/window.h"
#include "restless.h"
#include "sensible.h"
#include "sources.h"
#include "tables/load.h"

static void printDays(uint64_t seed, int days, bool trace) {
    struct Pause {
        int64_t value = 0;
        int since = 0, longest = 0, begun = 0;

        void see(int64_t now, int day) {
            if (now != std::exchange(value, now)) since = day;
            if (day - since > longest) {
                longest = day - since;
                begun = since;
            }
        }
    };

    loadTables({"src/data"});
    SensiblePlayer player(seed, Client::sparse);
    std::map<std::string, Pause> pauses;
    for (int day = 1; day <= days; day++) {
        const SensiblePlayer::Day now = player.playDay();
        printf("day %2d  level %3d  stage %3d (lost %2d)  power %8d ", day, int(now.level), int(now.stage),
               int(now.lost), int(now.power));
        pauses["stage"].see(now.stage, day);
        for (const auto& [name, value] : now.grown) {
            if (!value) continue;
            Pause& pause = pauses[name];
            pause.see(value, day);
            printf(pause.since == day ? "  %s *%d" : "  %s %d", name.c_str(), int(value));
        }
        printf("\n");
        fflush(stdout);
        for (const std::string& line : player.story)
            if (trace && day == 1) printf("    %s\n", line.c_str());
        if (trace)
            for (const std::string& line : player.wants()) printf("    %s\n", line.c_str());
    }
    printf("stood still, in days:");
    for (const auto& [name, pause] : pauses)
        if (pause.longest > 1) printf("  %s %d from day %d", name.c_str(), pause.longest, pause.begun);
    printf("\n");
    if (!trace) return;
    for (const auto& [item, ways] : player.gained) {
        std::vector<std::pair<int64_t, std::string>> most;
        for (const auto& [request, count] : ways) most.emplace_back(-count, request);
        std::sort(most.begin(), most.end());
        printf("%d %s spent %lld gained", int(item), std::string(g_tab<TAB_Item>(item)->s_Name).c_str(),
               (long long)player.spent[item]);
        for (size_t i = 0; i < std::min<size_t>(most.size(), 6); i++)
            printf(" %lld by %s", -(long long)most[i].first, most[i].second.c_str());
        printf("\n");
    }
}

// The names of all screens that the code or a table could open.
static std::set<std::string> namedScreens() {
    std::set<std::string> all;
    for (const SourceFile& file : sourcesIn("src"))
        for (const SourceFile::Literal& literal : file.literals) all.emplace(literal.text);
    for (const auto& table : std::filesystem::directory_iterator("src/data")) {
        std::ifstream file(table.path());
        for (std::string word; std::getline(file, word, ',');)  // "UIMail" or "g_openDlgWithName('UIMail'"
            if (const size_t at = word.find("UI"); at != word.npos && at > 0)
                all.insert(word.substr(at, word.find_first_of("'\"", at) - at));
    }
    return all;
}

int main(int count, char** words) {
    RestlessPlayer::Options options{.steps = 10000, .compares = true};
    bool sensible = false;
    Size screen;
    for (int i = 1; i < count; i++) {
        const std::string name = words[i];
        const bool valued = i + 1 < count;
        if (name == "--veteran") {
            options.veteran = true;
        } else if (name == "--sensible") {
            sensible = true;
            options.days = 30;
        } else if (name == "--sparse") {
            Client::sparse = true;
        } else if (name == "--trace") {
            options.trace = true;
        } else if (name == "--seed" && valued) {
            options.seed = strtoull(words[++i], nullptr, 10);
        } else if (name == "--steps" && valued) {
            options.steps = atoi(words[++i]);
        } else if (name == "--days" && valued) {
            options.days = atoi(words[++i]);
        } else if (name == "--edition" && valued) {
            options.edition = words[++i];
        } else if (name == "--size" && valued && sscanf(words[++i], "%fx%f", &screen.width, &screen.height) == 2) {
            options.stage = visibleSize(screen.width, screen.height);
        } else {
            fprintf(stderr, "%s?\n", name.c_str());
            return 2;
        }
    }
    if (sensible) {
        printDays(options.seed, options.days, options.trace);
        return 0;
    }
    if (options.veteran) options.leadUp = leadUpTo;
    RestlessPlayer player(options);
    player.play();
    printf("fought:");
    for (const auto& [ground, battles] : player.fought) printf(" %d x%d", int(ground), battles);
    const std::set<std::string> named = namedScreens();
    for (const bool canOpen : {true, false}) {
        printf(canOpen ? "\nnever reached:" : "\nnamed by no code and no table:");
        for (const std::string& screen : screenNames())
            if (!player.reached.count(screen) && named.count(screen) == canOpen) printf(" %s", screen.c_str());
    }
    printf("\nreached %zu of %zu screens\n", player.reached.size(), screenNames().size());
    for (const auto& [problem, steps] : player.problems) printf("PROBLEM %s\n    %s\n", problem.c_str(), steps.c_str());
    return !player.problems.empty();
}
