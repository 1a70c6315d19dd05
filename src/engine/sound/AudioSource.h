#pragma once

#include "engine/sound/SoundClip.h"

namespace engine::sound {

// Plays one clip at a time. When a clip ends is a matter of the clock, not of the loudspeaker: the game
// runs the same on a machine without one.
class AudioSource {
public:
    AudioSource() = default;
    AudioSource(const AudioSource&) = delete;
    AudioSource& operator=(const AudioSource&) = delete;
    ~AudioSource() { Stop(); }

    // From the start, in place of what plays. Without a clip there is nothing to play.
    void Play();
    void Stop();
    bool IsPlaying() const;

    const ClipPointer& Clip() const { return m_clip; }
    void SetClip(ClipPointer clip); // what plays stops
    bool IsLooping() const { return m_isLooping; }
    void SetLooping(bool looping); // what plays starts again
    const std::string& Group() const { return m_group; }
    void SetGroup(std::string group) { m_group = std::move(group); } // from the next clip on

    float Volume() const { return m_volume; }
    void SetVolume(float volume);
    bool IsMuted() const { return m_isMuted; }
    void SetMuted(bool muted);
    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool enabled);

    // What is heard of the volume: nothing while muted or not enabled.
    float Loudness() const { return m_isMuted || !m_isEnabled ? 0 : m_volume; }

private:
    void ApplyLoudness();

    ClipPointer m_clip;
    std::string m_group;
    float m_volume = 1;
    bool m_isLooping = false;
    bool m_isMuted = false;
    bool m_isEnabled = true;
    double m_end = 0;
    int m_voice = 0;
};

}
