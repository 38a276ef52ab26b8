#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A sound that has no file is played from its description in res/sounds/; the README there tells how one is written.
struct Score {
    enum class Instrument : uint8_t { Pluck, Bell, Flute, Pad, Bass, Drum, Tick, Wind };

    struct Note {
        Instrument instrument;
        double at, seconds;  // it may ring on after them
        double from, to;     // pitch in Hz; it glides if they differ
        double level;
    };

    std::vector<Note> notes;
    double seconds = 0;
    double peak = .5;  // volume of the loudest moment; 1 is the maximum
    double echo = 0;
    bool loop = false;  // sound beyond the end is mixed into the beginning
};

using Scores = std::map<std::string, Score, std::less<>>;  // by path: "res/music/ui/click"
const Scores& scores();
void readScores(const class XmlFile&, Scores& into);

constexpr int SCORE_RATE = 32000;  // samples a second
// Always returns the same samples. It takes long, so run it on any thread. When `stop` is set, it ends early and
// returns nothing.
std::vector<int16_t> render(const Score&, const std::atomic<bool>& stop = false);
std::string waveFile(const std::vector<int16_t>& samples);
