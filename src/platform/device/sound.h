#pragma once
#include <memory>
#include <string>

// Music and sounds by given path. One without a file is made from its score; without that or without
// a device it is silence, which this class is by itself.
class Sound {
public:
    virtual ~Sound() = default;
    virtual void playMusic(const std::string& path, bool loop) {}  // in place of the last one
    virtual void stopMusic() {}
    virtual void setMusicVolume(double part) {}              // 0 to 1
    virtual int play(const std::string& path) { return 0; }  // its channel; 0 when nothing plays
    virtual void stop(int channel) {}
    virtual void stopAll() {}  // all but the music
    virtual void pause() {}    // the application leaves the foreground
    virtual void resume() {}
    virtual void poll() {}  // once a frame: music that was still being made begins
};
extern std::unique_ptr<Sound> sound;   // the running one
std::unique_ptr<Sound> soundDevice();  // opened with the first sound
