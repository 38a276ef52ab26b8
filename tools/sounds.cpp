// Writes and measures the described sounds; see tools/sounds.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "platform/device/score.h"

int main(int count, char** words) {
    if (count != 2) {
        fprintf(stderr, "usage: tools/sounds FOLDER\n");
        return 2;
    }
    printf("%-36s %7s %5s %7s %5s\n", "", "seconds", "peak", "rms dB", "seam");
    for (const auto& [path, score] : scores()) {
        const std::vector<int16_t> samples = render(score);
        const std::filesystem::path file = std::filesystem::path(words[1]) / (path + ".wav");
        std::error_code error;
        std::filesystem::create_directories(file.parent_path(), error);
        if (samples.empty() || !(std::ofstream(file, std::ios::binary) << waveFile(samples))) {
            fprintf(stderr, "%s cannot be written\n", file.c_str());
            return 1;
        }
        double peak = 0, energy = 0;
        for (const int16_t sample : samples) {
            peak = std::max(peak, std::abs(sample / 32768.));
            energy += std::pow(sample / 32768., 2);
        }
        printf("%-36s %7.2f %5.2f %7.1f %5.3f\n", path.c_str(), double(samples.size()) / SCORE_RATE, peak,
               10 * std::log10(energy / double(samples.size())), std::abs(samples.front() - samples.back()) / 32768.);
    }
}
