#pragma once

#include "engine/sound/SoundClip.h"

#include <array>
#include <map>

namespace engine::sound {

// The audio device. On a machine without one it is silent, so callers need not check. Audio sources play
// through it; other code only sets the volume of a group, such as "SFX".
class Mixer {
public:
    static Mixer& Instance();

    float GroupVolume(const std::string& group) const;
    void SetGroupVolume(const std::string& group, float volume);

    Mix_Chunk* Unpack(std::string_view bytes); // null if they cannot be decoded
    static float Length(const Mix_Chunk& samples);
    static void Free(Mix_Chunk* samples);

    // Returns the id of the new voice. Calls with the id of a finished voice do nothing.
    int Play(const SoundClip& clip, bool loop, const std::string& group, float volume);
    void Stop(int voice);
    void SetVolume(int voice, float volume);

private:
    struct Voice {
        int number = 0;
        std::string group;
        float volume = 0;
    };

    Mixer();
    ~Mixer();
    int ChannelOf(int voice) const;
    void ApplyVolume(int channel);

    std::array<Voice, 64> m_channels;
    std::map<std::string, float> m_groupVolumes;
    int m_lastNumber = 0;
};

}
