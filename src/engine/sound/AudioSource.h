#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"

namespace engine::sound {

// Plays one clip at a time, while its object is shown. When a clip ends is a matter of the clock, not
// of the loudspeaker: the game runs the same on a machine without one. Switched off, a source is
// silent and keeps its time.
//
//     <sound name="Music" clip="table/Waves" group="Music" loop="true" playWhenShown="true"/>
class AudioSource final : public Component {
    COMPONENT(AudioSource)

public:
    // From the start, in place of what plays. Without a clip there is nothing to play.
    void Play();
    void Stop();
    bool IsPlaying() const;

    const ClipPointer& Clip() const { return m_clip; }
    void SetClip(ClipPointer clip); // what plays stops
    bool IsLooping() const { return m_isLooping; }
    void SetLooping(bool looping); // what plays starts again
    // The mixer's group, such as "SFX".
    const std::string& Group() const { return m_group; }

    float Volume() const { return m_volume; }
    void SetVolume(float volume);
    bool IsMuted() const { return m_isMuted; }
    void SetMuted(bool muted);
    // What is heard of the volume: nothing while muted or switched off.
    float Loudness() const { return m_isMuted || !IsEnabled() ? 0 : m_volume; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { Stop(); }

private:
    void ApplyLoudness();

    ClipPointer m_clip;
    std::string m_group;
    float m_volume = 1;
    bool m_isLooping = false;
    bool m_isMuted = false;
    bool m_playWhenShown = false;
    double m_end = 0;
    int m_voice = 0;
};

}
