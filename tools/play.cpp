// Lets the restless player loose on the practice game; see tools/play.
#include <cstdio>

#include "restless.h"

int main(int count, char** words) {
    RestlessPlayer::Options options{.steps = 10000};
    for (int i = 1; i < count; i++) {
        const std::string name = words[i];
        const bool valued = i + 1 < count;
        if (name == "--veteran")
            options.veteran = true;
        else if (name == "--trace")
            options.trace = true;
        else if (name == "--seed" && valued)
            options.seed = strtoull(words[++i], nullptr, 10);
        else if (name == "--steps" && valued)
            options.steps = atoi(words[++i]);
        else if (name == "--days" && valued)
            options.days = atoi(words[++i]);
        else if (name == "--edition" && valued)
            options.edition = words[++i];
        else
            return fprintf(stderr, "%s?\n", name.c_str()), 2;
    }
    RestlessPlayer player(options);
    player.play();
    printf("never reached:");
    for (const std::string& screen : screenNames())
        if (!player.reached.count(screen)) printf(" %s", screen.c_str());
    printf("\nreached %zu of %zu screens\n", player.reached.size(), screenNames().size());
    for (const auto& [problem, steps] : player.problems) printf("PROBLEM %s\n    %s\n", problem.c_str(), steps.c_str());
    return !player.problems.empty();
}
