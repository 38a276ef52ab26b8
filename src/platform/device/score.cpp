#include "platform/device/score.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/words.h"
#include "platform/xml.h"

using Instrument = Score::Instrument;

// --- reading ---------------------------------------------------------------------------------------------------------
// "A4" is 440 Hz. "F#5" and "Bb2" have an accidental. Returns 0 if the name isn't a note.
static double pitchOf(std::string_view name) {
    constexpr int SEMITONES[] = {9, 11, 0, 2, 4, 5, 7};
    if (name.size() < 2 || name.size() > 3 || name[0] < 'A' || name[0] > 'G' || !isdigit(uint8_t(name.back())))
        return 0;
    const int sign = name.size() == 2 ? 0 : name[1] == '#' ? 1 : -1;
    return 440 * std::exp2((SEMITONES[name[0] - 'A'] + sign + 12 * (name.back() - '0') - 57) / 12.);
}

static double number(pugi::xml_attribute given, double missing, double least, double most) {
    const double value = given.as_double(missing);
    return std::isfinite(value) ? std::clamp(value, least, most) : missing;
}

static bool readVoice(pugi::xml_node voice, double beat, Score& score) {
    static const std::string_view names[] = {"pluck", "bell", "flute", "pad", "bass", "drum", "tick", "wind"};
    const auto known = std::find(std::begin(names), std::end(names), voice.attribute("play").value());
    if (known == std::end(names)) return false;
    const double level = number(voice.attribute("level"), 1, 0, 100);
    double at = 0;
    for (int time = std::clamp(voice.attribute("times").as_int(1), 1, 256); time > 0; time--) {
        std::istringstream words(voice.text().get());
        for (std::string word; words >> word;) {
            if (word == "|") continue;
            const size_t star = word.find('*');
            const double seconds = beat * (star == word.npos ? 1 : atof(&word[star + 1]));
            if (!(seconds >= .001 && at + seconds < 300)) return false;
            std::istringstream chord(word.substr(0, star));
            for (std::string note; std::getline(chord, note, '+') && note != "-";) {
                const size_t glide = note.find('>');
                const double from = pitchOf(note.substr(0, glide)),
                             to = glide == note.npos ? from : pitchOf(&note[glide + 1]);
                if (from == 0 || to == 0) return false;
                score.notes.push_back({Instrument(known - names), at, seconds, from, to, level});
            }
            at += seconds;
        }
    }
    score.seconds = std::max(score.seconds, at);
    return true;
}

void readScores(const XmlFile& file, Scores& into) {
    for (const pugi::xml_node sound : file.root().children("Sound")) {
        Score score{.peak = number(sound.attribute("peak"), .5, 0, .95),
                    .echo = number(sound.attribute("echo"), 0, 0, .6),
                    .loop = sound.attribute("loop").as_bool()};
        for (const pugi::xml_node voice : sound.children("Voice"))
            if (!readVoice(voice, number(sound.attribute("beat"), .1, 0, 60), score))
                report({file.place(voice), ": an instrument or a note that there is not"});
        if (!into.emplace(std::string("res/music/") + sound.attribute("name").value(), std::move(score)).second)
            report({file.place(sound), ": a second sound of this name"});
    }
}

const Scores& scores() {
    static FromFiles<Scores> all([] {
        Scores read;
        for (const std::string& path : filesIn("res/sounds", ".xml")) readScores(XmlFile(path), read);
        return read;
    });
    return *all;
}

// --- playing ---------------------------------------------------------------------------------------------------------
namespace {
struct Timbre {
    struct Partial {
        double times, level, fading;  // pitch relative to the note; volume; how much faster than the note it fades
    };

    // Seconds until full volume; loss of volume a second; seconds that it sounds beyond its end.
    double attack, fading, release;
    std::vector<Partial> partials;  // none: noise around the pitch
    double vibrato = 0;
};

const Timbre& timbreOf(Instrument instrument) {
    static const Timbre all[] = {
        {.004, 5, .35, {{1, 1, 0}, {2, .4, 5}, {3, .18, 10}, {4, .07, 16}}},
        {.003, 3.2, .9, {{1, 1, 0}, {2, .2, 2}, {3.98, .12, 8}}},
        {.06, .35, .14, {{1, 1, 0}, {2, .16, 0}, {3, .06, 0}}, .004},
        {.5, .05, .7, {{1, .6, 0}, {1.004, .5, 0}, {2, .1, 0}}},
        {.012, 2, .12, {{1, 1, 0}, {2, .45, 2}, {3, .15, 4}}},
        {.002, 16, .1, {{1, 1, 0}, {1.6, .3, 20}}},
        {.002, 38, .04, {}},
        {.09, 2.5, .16, {}},
    };
    return all[size_t(instrument)];
}

constexpr double TURN = 6.283185307179586, STEP = 1. / SCORE_RATE;

// Noise through a filter that follows the pitch.
class Hiss {
    uint32_t seed = 1;
    double low = 0, band = 0;

public:
    double next(double pitch) {
        seed = seed * 1664525 + 1013904223;
        const double width = 2 * std::sin(TURN / 2 * std::min(pitch, 4500.) * STEP);
        low += width * band;
        band += width * (int32_t(seed) / 2147483648. - low - .8 * band);
        return band / std::sqrt(width) * 1.5;
    }
};

void sound(const Score::Note& note, std::vector<float>& mix) {
    const Timbre& timbre = timbreOf(note.instrument);
    const size_t first = size_t(note.at * SCORE_RATE), count = size_t((note.seconds + timbre.release) * SCORE_RATE);
    std::vector<double> levels, losses;
    for (const Timbre::Partial& partial : timbre.partials) {
        levels.push_back(partial.level);
        losses.push_back(std::exp(-partial.fading * STEP));
    }
    const double loss = std::exp(-timbre.fading * STEP), glide = std::pow(note.to / note.from, STEP / note.seconds);
    double level = note.level, pitch = note.from, phase = 0;
    Hiss hiss;
    for (size_t i = 0; i < count; i++, level *= loss) {
        const double time = double(i) * STEP;
        if (time < note.seconds) pitch *= glide;
        phase += TURN * STEP * pitch * (timbre.vibrato > 0 ? 1 + timbre.vibrato * std::sin(TURN * 5 * time) : 1);
        double value = timbre.partials.empty() ? hiss.next(pitch) : 0;
        for (size_t k = 0; k < levels.size(); k++)
            value += (levels[k] *= losses[k]) * std::sin(phase * timbre.partials[k].times);
        const double edge =
            std::min({1., time / timbre.attack, (note.seconds + timbre.release - time) / timbre.release});
        mix[(first + i) % mix.size()] += float(value * level * edge);
    }
}
}  // namespace

std::vector<int16_t> render(const Score& score, const std::atomic<bool>& stop) {
    constexpr double ECHOES[] = {.13, .23, .37};
    double end = score.seconds;
    if (!score.loop) {
        for (const Score::Note& note : score.notes)
            end = std::max(end, note.at + note.seconds + timbreOf(note.instrument).release);
        if (score.echo > 0) end += ECHOES[2];
    }
    std::vector<float> mix(size_t(end * SCORE_RATE) + !score.loop);
    if (mix.empty()) return {};
    for (const Score::Note& note : score.notes) {
        if (stop) return {};
        sound(note, mix);
    }
    const std::vector<float> dry = mix;
    double level = score.echo;
    for (const double delay : ECHOES) {
        for (size_t i = 0; i < dry.size() && level > 0; i++)
            mix[(i + size_t(delay * SCORE_RATE)) % mix.size()] += float(dry[i] * level);
        level *= .6;
    }
    float loudest = 1e-6f;
    for (const float value : mix) loudest = std::max(loudest, std::abs(value));
    std::vector<int16_t> samples;
    for (const float value : mix) samples.push_back(int16_t(value / loudest * score.peak * INT16_MAX));
    return samples;
}

std::string waveFile(const std::vector<int16_t>& samples) {
    std::string file;
    const auto number = [&file](size_t value, int bytes) {
        for (int i = 0; i < bytes; i++) file += char(value >> 8 * i);
    };
    file += "RIFF";
    number(36 + 2 * samples.size(), 4);
    file += "WAVEfmt ";
    number(16, 4);
    number(1, 2);
    number(1, 2);
    number(SCORE_RATE, 4);
    number(2 * SCORE_RATE, 4);
    number(2, 2);
    number(16, 2);  // mono
    file += "data";
    number(2 * samples.size(), 4);
    for (const int16_t sample : samples) number(uint16_t(sample), 2);
    return file;
}
