#include "platform/device/score.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cmath>

#include "client.h"
#include "frame/audio_utils.h"
#include "platform/device/sound.h"
#include "platform/xml.h"

TEST(Scores, AreHeardNeverClipAndMeetTheirOwnBeginning) {
    Client client;  // a mistake in one is reported
    ASSERT_FALSE(scores().empty());
    for (const auto& [path, score] : scores()) {
        SCOPED_TRACE(path);
        const std::vector<int16_t> samples = render(score);
        ASSERT_GT(samples.size(), 1000u);
        int peak = 0, jump = 0;
        for (size_t i = 1; i < samples.size(); i++) {
            peak = std::max(peak, std::abs(samples[i]));
            jump = std::max(jump, std::abs(samples[i] - samples[i - 1]));
        }
        EXPECT_TRUE(peak > 3000 && peak < 30000) << peak;
        EXPECT_LE(std::abs(samples.front() - samples.back()), score.loop ? jump / 2 : 100);
    }
}

TEST(Scores, StandInForFilesAndBattleSoundsGoByTheirKind) {
    Client client;
    AudioUtils::playMusic("test_none");
    AudioUtils::playMusic("afk");
    AudioUtils::playEffect("ui_11407", true);
    for (const char* name : {"HitSound_1", "HitSound_4", "114071"}) AudioUtils::playFightEffect(name);
    EXPECT_EQ(client.sounds(),
              "music res/music/bgm/afk\nres/music/effect/HitSound_1\nres/music/effect/HitSound_2\n"
              "res/music/effect/BigSound_1");
}

TEST(Scores, EndlessNumbersAreNone) {
    Client client;
    onReport = nullptr;
    Scores read;
    for (const char* number : {"inf", "-inf", "nan", "1e300", "1e-300", "-1"})
        for (const char* text : {"<Sound name='a' beat='%'><Voice play='bell'>C4</Voice></Sound>",
                                 "<Sound name='b' peak='%' echo='%'><Voice play='bell' level='%'>C4>C5</Voice></Sound>",
                                 "<Sound name='c'><Voice play='bell'>C4>C5*%</Voice></Sound>"}) {
            std::string sound = text;
            for (size_t at; (at = sound.find('%')) != sound.npos;) sound.replace(at, 1, number);
            readScores(XmlFile("sounds", "<Sounds>" + sound + "</Sounds>"), read);
            for (auto& [path, score] : std::exchange(read, {})) {
                EXPECT_LT(render(score).size(), 100 * size_t(SCORE_RATE)) << sound;
                for (const Score::Note& note : score.notes)
                    EXPECT_TRUE(std::isfinite(note.level + note.seconds + score.peak + score.echo)) << sound;
            }
        }
}

TEST(Scores, AreNotMadeForADeviceThatEnds) {
    Client client;
    for (const auto& [path, score] : scores()) EXPECT_TRUE(render(score, true).empty()) << path;
}

TEST(Scores, ReachTheDevice) {
    Client client;
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::unique_ptr<Sound> device = soundDevice();
    device->playMusic("res/music/bgm/fight", true);
    int channel = 0;
    for (int i = 0; i < 30000 && !(channel && Mix_PlayingMusic()); i++) {
        SDL_Delay(10);
        device->poll();
        if (!channel) channel = device->play("res/music/ui/win");
    }
    EXPECT_TRUE(channel && Mix_PlayingMusic());
    device->stopMusic();
    EXPECT_FALSE(Mix_PlayingMusic());
}
