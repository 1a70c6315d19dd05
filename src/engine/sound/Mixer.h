#pragma once

#include "engine/sound/SoundClip.h"

#include <array>
#include <map>

namespace engine::sound {

// The machine's loudspeaker. Machines without one get a silent stand-in, so that nobody has to ask.
// Sources play through it; others only set the volume of a group of them, such as "SFX".
class Mixer {
public:
    static Mixer& Instance();

    float GroupVolume(const std::string& group) const;
    void SetGroupVolume(const std::string& group, float volume);

    Mix_Chunk* Unpack(std::string_view bytes); // null if they are no sound
    static float Length(const Mix_Chunk& samples);
    static void Free(Mix_Chunk* samples);

    // A number for what plays now. Numbers of what has ended do nothing.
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
