/*
 * Plays a clip through the mixer while keeping the end time itself. Play sets m_end, from which
 * SecondsLeft and IsPlaying follow, and Stop resets it to 0. The voice number only serves to
 * address the mixer, and changes of volume, muting or enabling reach a playing voice through
 * ApplyLoudness.
 */
#include "engine/sound/AudioSource.h"

#include "engine/core/Clock.h"
#include "engine/scene/InBackground.h"
#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"
#include "engine/sound/Mixer.h"

#include <limits>

namespace engine::sound {

REGISTER_COMPONENT(AudioSource, m_clip, m_group, m_volume, m_loop, m_muted, m_playWhenShown, Play, Stop)
static const NodeKind soundKind("sound", "AudioSource");

void AudioSource::Play()
{
    Stop();
    if (!m_clip || !Object()->IsShown())
        return;
    const double length = m_loop ? std::numeric_limits<double>::infinity() : m_clip->Length();
    m_end = Clock::RealNow() + length;
    // The mixer finds no channel for voice 0, so stopping or changing the volume is harmless while
    // a loop is still being decoded.
    m_voice = 0;
    if (m_loop && !m_clip->IsDecoded() && IsBackgroundStarted())
        m_decoding = PlayWhenDecoded();
    else
        m_voice = Mixer::Instance().Play(m_clip, m_loop, m_group, Loudness());
}

// Nobody hears whether a loop, such as music, begins a little later.
Routine AudioSource::PlayWhenDecoded()
{
    const ClipPointer clip = m_clip;
    try {
        const auto decoding = InBackground(*this, clip->Decoder());
        clip->Take(co_await decoding);
    } catch (const std::exception&) {
        // The device has closed meanwhile, or else the mixer reports the reason.
    }
    // Loudness is read only now, so changes made during the decoding count.
    m_voice = Mixer::Instance().Play(clip, m_loop, m_group, Loudness());
}

void AudioSource::Stop()
{
    // Otherwise a pending decoding would start the loop after the stop.
    m_decoding.Stop();
    if (IsPlaying()) // a clip that has ended by the clock may finish sounding
        Mixer::Instance().Stop(m_voice);
    m_end = 0;
}

double AudioSource::SecondsLeft() const
{
    return std::max(m_end - Clock::slack - Clock::RealNow(), 0.0);
}

void AudioSource::SetClip(ClipPointer clip)
{
    Stop();
    m_clip = std::move(clip);
}

void AudioSource::SetLooping(bool looping)
{
    if (std::exchange(m_loop, looping) != looping && IsPlaying())
        Play();
}

void AudioSource::SetVolume(float volume)
{
    m_volume = std::clamp(volume, 0.f, 1.f);
    ApplyLoudness();
}

void AudioSource::SetMuted(bool muted)
{
    m_muted = muted;
    ApplyLoudness();
}

void AudioSource::OnEnabled()
{
    // A source that was only disabled is still playing, silently, and must not start over.
    if (m_playWhenShown && !IsPlaying())
        Play();
    ApplyLoudness();
}

void AudioSource::OnDisabled()
{
    if (IsEnabled()) // it was hidden, not disabled
        Stop();
    ApplyLoudness();
}

void AudioSource::ApplyLoudness()
{
    if (IsPlaying())
        Mixer::Instance().SetVolume(m_voice, Loudness());
}

}
