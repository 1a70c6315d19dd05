#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/sound/SoundClip.h"

namespace engine::sound {

// Plays one clip at a time, while its object is shown. The clock, not the audio device, decides when a clip
// ends, so the game behaves the same on a machine without one. A disabled source is silent, but its clip
// keeps advancing.
//
//     <sound name="Music" clip="quest-music" group="Music" loop="true" playWhenShown="true"/>
class AudioSource final : public Component {
    COMPONENT(AudioSource)

public:
    // Plays from the start, and replaces what is playing. It does nothing without a clip.
    void Play();
    void Stop();
    bool IsPlaying() const { return SecondsLeft() > 0; }
    double SecondsLeft() const; // infinite for a loop

    const ClipPointer& Clip() const { return m_clip; }
    void SetClip(ClipPointer clip); // stops the playback
    bool IsLooping() const { return m_loop; }
    void SetLooping(bool looping); // restarts the playback
    // The mixer's group, such as "SFX".
    const std::string& Group() const { return m_group; }

    float Volume() const { return m_volume; }
    void SetVolume(float volume);
    bool IsMuted() const { return m_muted; }
    void SetMuted(bool muted);
    // Returns the effective volume, which is 0 while the source is muted or disabled.
    float Loudness() const { return m_muted || !IsEnabled() ? 0 : m_volume; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { Stop(); }

private:
    void ApplyLoudness();
    Routine PlayWhenDecoded();

    ClipPointer m_clip;
    std::string m_group;
    float m_volume = 1;
    bool m_loop = false;
    bool m_muted = false;
    bool m_playWhenShown = false;
    double m_end = 0;
    int m_voice = 0;
    Routine m_decoding;
};

}
