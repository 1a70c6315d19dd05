#pragma once

#include "engine/sound/SoundClip.h"

#include <array>
#include <map>

namespace engine::sound {

// The audio device. On a machine without one it is silent, so callers need not check. Audio sources play
// through it.
class Mixer {
public:
    static Mixer& Instance();

    // Call this every frame with the real time. If the sound server has stopped, or started later than the
    // game, it is looked for every few seconds, and then looping sounds go on.
    static void RecoverIfDue(double now);
    // Ends all sounds and closes the device, which would keep a resting machine awake.
    static void Rest();
    // Opens the device again. Looping sounds that nobody has stopped meanwhile begin anew.
    static void GoOn();

    void MakeReady(); // to decode clips, which needs an open device
    // Decodes a clip on any thread. Throws an Error with the reason if that fails.
    static Mix_Chunk* Unpack(const std::string& name, std::string_view bytes);
    static float Length(const Mix_Chunk& samples);
    static void Free(Mix_Chunk* samples);

    // Returns the id of the new voice. Calls with the id of a finished voice do nothing. Copies of a sound
    // that start within a few frames would add up to a bang, so only the first one gets a voice; the others
    // get 0.
    int Play(const ClipPointer& clip, bool loop, const std::string& group, float volume);
    void Stop(int voice);
    void SetVolume(int voice, float volume);

private:
    struct Voice {
        int number = 0;
        ClipPointer clip{}; // is kept while its channel plays, because freeing it would cut the fade-out off
        std::string group{};
        float volume = 0;
        bool loop = false; // and not stopped yet
        double start = 0;  // in real time
    };

    Mixer();
    ~Mixer();
    void Open(bool takesSoundCard);
    void Recover();
    void Close();
    void PlayLoops();
    int ChannelOf(int voice) const;
    bool HasJustStarted(const Voice& copy) const;
    void ReleaseEndedClips();
    void ApplyVolume(int channel);

    std::array<Voice, 64> m_channels;
    std::map<int, Mix_Chunk*> m_interruptedLoops; // by channel, while the device is closed
    int m_lastNumber = 0;
    bool m_isStandIn = false;
};

}
