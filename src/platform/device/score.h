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
        double from, to;     // its pitch in Hz, which glides where the two differ
        double level;
    };
    std::vector<Note> notes;
    double seconds = 0;
    double peak = .5;  // of the whole, 1 being the loudest possible
    double echo = 0;
    bool loop = false;  // what rings beyond the end sounds at the beginning
};
using Scores = std::map<std::string, Score, std::less<>>;  // by path: "res/music/ui/click"
const Scores& scores();
void readScores(const class XmlFile&, Scores& into);

constexpr int SCORE_RATE = 32000;  // samples a second
// Gives the same samples every time. Takes long, so it may run on any thread, and be stopped: it then gives nothing.
std::vector<int16_t> render(const Score&, const std::atomic<bool>& stop = false);
std::string waveFile(const std::vector<int16_t>& samples);
