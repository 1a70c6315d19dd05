#include "common/services/SoundsController.h"

#include "common/base/Log.h"
#include "common/services/StateController.h"

#include "engine/scene/Members.h"
#include "engine/sound/AudioSource.h"

namespace common {

using engine::sound::SoundClip;

namespace {

// Cues are also constants, which exist before main.
std::set<std::string_view>& KnownClips()
{
    static std::set<std::string_view> names;
    return names;
}

bool IsForEffects(const engine::sound::AudioSource& source)
{
    return source.Group().find("SFX") != std::string::npos;
}

}

REGISTER_COMPONENT(SoundsController, m_SFX_Sources, m_SFX_Slots, m_BG_Music_Source)

// --- cues

SoundsController::Cue::Cue(std::string_view clip, float volume) : m_clip(clip), m_volume(volume)
{
    KnownClips().insert(clip);
}

const std::set<std::string_view>& SoundsController::ClipNames()
{
    return KnownClips();
}

SoundsController::ClipPointer SoundsController::Cue::Clip() const
{
    return SoundClip::Find(m_clip);
}

SoundsController::Source SoundsController::Cue::Play(bool loop) const
{
    const auto sounds = Instance();
    return sounds ? sounds->PlayClip(Clip(), loop, m_volume) : Source();
}

void SoundsController::Cue::After(double seconds) const
{
    if (const auto sounds = Instance())
        sounds->PlayClipWithDelay(*this, seconds);
}

void SoundsController::Cue::Stop() const
{
    if (const auto sounds = Instance())
        sounds->StopSfxClip(Clip());
}

Task<> SoundsController::PlayClipWithDelay(const Cue& cue, double delay)
{
    co_await Seconds(delay);
    cue();
}

// --- effects

SoundsController::Source SoundsController::PlayClip(const ClipPointer& clip, bool loop, float volumeOptional)
{
    if (m_SFX_Sources.empty())
        return {};
    const auto free = std::find_if(m_SFX_Sources.begin(), m_SFX_Sources.end() - 1,
                                   [](const Source& source) { return !source->IsPlaying(); });
    const Source& source = *free;
    const float volume = IsForEffects(*source) ? GetSFXSetting() : GetMusicSetting();
    source->SetVolume(volume * volumeOptional);
    Start(source, clip, loop);
    return source;
}

void SoundsController::Start(const Source& source, const ClipPointer& clip, bool loop)
{
    source->SetClip(clip);
    source->SetLooping(loop);
    if (!source->IsMuted())
        source->Play();
}

void SoundsController::StopClip(const Source& audio_source)
{
    if (audio_source)
        audio_source->SetClip(nullptr);
}

void SoundsController::StopSfxClip(const ClipPointer& audio_clip)
{
    const auto playing = std::ranges::find_if(m_SFX_Sources, [&](const Source& source) {
        return source->Clip() == audio_clip && source->IsPlaying();
    });
    if (playing != m_SFX_Sources.end())
        StopClip(*playing);
}

void SoundsController::CleanAllSFXChannels()
{
    for (const Source& source : m_SFX_Sources)
        StopClip(source);
}

// --- music

void SoundsController::SetBGMusic(ClipPointer bg_music)
{
    if (!bg_music)
        StopClip(m_BG_Music_Source);
    m_music = std::move(bg_music);
}

void SoundsController::PlayBGMusic(bool stop)
{
    if (stop)
        m_BG_Music_Source->Stop();
    else if (!m_BG_Music_Source->IsPlaying())
        Start(m_BG_Music_Source, m_music, true);
}

// --- volumes

float SoundsController::GetSFXSetting()
{
    const auto state = StateController::Instance();
    return state ? state->GetSFXSetting() : 1;
}

float SoundsController::GetMusicSetting()
{
    const auto state = StateController::Instance();
    return state ? state->GetMusicSetting() : 0;
}

void SoundsController::SetVolume(const Source& source, float volume)
{
    if (!source)
        return;
    source->SetVolume(volume);
    source->SetMuted(volume == 0);
}

std::vector<SoundsController::Source> SoundsController::EffectSources() const
{
    std::vector<Source> sources = m_SFX_Sources;
    sources.insert(sources.end(), m_SFX_Slots.begin(), m_SFX_Slots.end());
    return sources;
}

void SoundsController::ChangeVolume(bool music_channel, float new_volume)
{
    if (music_channel) {
        if (!m_BG_Music_Source)
            LogError("no music sound source assigned");
        return SetVolume(m_BG_Music_Source, new_volume);
    }
    for (const Source& source : m_aux_audio_sources)
        SetVolume(source, new_volume);
    for (const Source& source : EffectSources())
        SetVolume(source, new_volume);
    OnSFXVolumeChanged.Raise(new_volume);
}

void SoundsController::MuteAllChannels(bool mute)
{
    for (const Source& source : EffectSources())
        source->SetMuted(mute);
    m_BG_Music_Source->SetMuted(mute);
}

void SoundsController::ChannelOnOff(bool music_channel, bool channel_on)
{
    if (!music_channel)
        return HandleSFX(channel_on);
    if (!m_BG_Music_Source)
        return;
    m_BG_Music_Source->SetMuted(!channel_on);
    if (channel_on)
        PlayBGMusic(false);
    else
        StopClip(m_BG_Music_Source);
}

void SoundsController::AdjustMusicAndSFX()
{
    ChangeVolume(false, GetSFXSetting());
    const float music = GetMusicSetting();
    ChangeVolume(true, music);
    if (music > 0 && m_BG_Music_Source)
        PlayBGMusic(false);
}

void SoundsController::AdjustSFX(float value)
{
    for (const Source& source : EffectSources())
        source->SetVolume(value);
    OnSFXVolumeChanged.Raise(1);
}

void SoundsController::HandleSFX(bool channel_on)
{
    m_sfx_channels_on = channel_on;
    for (const Source& source : EffectSources())
        source->SetEnabled(channel_on);
    for (const Source& source : m_aux_audio_sources)
        if (source)
            source->SetEnabled(channel_on);
    OnSFXVolumeChanged.Raise(channel_on ? 1 : 0);
}

void SoundsController::AddIMSBannerAudioSource(const Source& audioSource)
{
    m_aux_audio_sources.push_back(audioSource);
    audioSource->SetEnabled(m_sfx_channels_on);
    SetVolume(audioSource, GetSFXSetting());
}

void SoundsController::AddToipcalAudioSource(const Source& audioSource)
{
    m_aux_audio_sources.push_back(audioSource);
    audioSource->SetVolume(GetSFXSetting());
}

void SoundsController::RemoveIMSBannerAudioSource(const Source& audioSource)
{
    std::erase(m_aux_audio_sources, audioSource);
}

}
