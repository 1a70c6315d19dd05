#include "engine/sound/AudioSource.h"

#include "engine/core/Clock.h"
#include "engine/sound/Mixer.h"

#include <limits>

namespace engine::sound {

void AudioSource::Play()
{
    Stop();
    if (!m_clip)
        return;
    m_end = m_isLooping ? std::numeric_limits<double>::infinity() : Clock::RealNow() + m_clip->Length();
    m_voice = Mixer::Instance().Play(*m_clip, m_isLooping, m_group, Loudness());
}

void AudioSource::Stop()
{
    // What has ended by the clock may still ring out.
    if (IsPlaying())
        Mixer::Instance().Stop(m_voice);
    m_end = 0;
}

bool AudioSource::IsPlaying() const
{
    return m_end > Clock::RealNow();
}

void AudioSource::SetClip(ClipPointer clip)
{
    Stop();
    m_clip = std::move(clip);
}

void AudioSource::SetLooping(bool looping)
{
    if (looping == m_isLooping)
        return;
    m_isLooping = looping;
    if (IsPlaying())
        Play();
}

void AudioSource::SetVolume(float volume)
{
    m_volume = std::clamp(volume, 0.f, 1.f);
    ApplyLoudness();
}

void AudioSource::SetMuted(bool muted)
{
    m_isMuted = muted;
    ApplyLoudness();
}

void AudioSource::SetEnabled(bool enabled)
{
    m_isEnabled = enabled;
    ApplyLoudness();
}

void AudioSource::ApplyLoudness()
{
    if (IsPlaying())
        Mixer::Instance().SetVolume(m_voice, Loudness());
}

}
