#pragma once
#include <memory>
#include <string>

// Plays music and sounds by their given paths. A sound without a file is made from its score. This base class is
// silent. It is the default until the game sets a `soundDevice`, so tests and tools make no sound.
class Sound {
public:
    virtual ~Sound() = default;
    virtual void playMusic(const std::string& path, bool loop) {}  // in place of the last one
    virtual void stopMusic() {}
    virtual void setMusicVolume(double part) {}              // 0 to 1
    virtual int play(const std::string& path) { return 0; }  // its number, for `stop`; 0 when nothing plays
    virtual void stop(int number) {}
    virtual void stopAll() {}  // all but the music
    virtual void pause() {}    // the application leaves the foreground
    virtual void resume() {}
    virtual void poll() {}  // once a frame: starts music that has been made meanwhile
};

extern std::unique_ptr<Sound> sound;   // the one in use
std::unique_ptr<Sound> soundDevice();  // opened when it is first used
