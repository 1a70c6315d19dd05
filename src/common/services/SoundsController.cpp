/*
 * Plays cues on a shared set of sources and carries the volume settings to them. A Cue holds just
 * a name and a volume; when called, it looks up its clip and hands it to PlayClip, which picks a
 * source and starts it. Music has its own source: SetBGMusic stores the clip and PlayBGMusic
 * starts it. Volume, muting and enabling are separate switches on a source, and the methods differ
 * in which of them they touch and whether they reach the registered auxiliary sources.
 */
#include "common/services/SoundsController.h"

#include "common/base/Log.h"
#include "common/services/StateController.h"

#include "engine/scene/Members.h"
#include "engine/sound/AudioSource.h"

#include <limits>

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

REGISTER_COMPONENT(SoundsController, m_sfxSources, m_sfxSlots, m_bgMusicSource)

// --- cues

SoundsController::Cue::Cue(std::string_view clip, float volume) : m_clip(clip), m_volume(volume)
{
    // Both the set and the cue hold only views, so the name has to outlive them, as a string
    // literal does.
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
    if (m_sfxSources.empty())
        return {};
    const auto secondsLeft = [](const Source& each) { return each->SecondsLeft(); };
    const Source& source = *std::ranges::min_element(m_sfxSources, {}, secondsLeft);
    // A loop counts as endless and a missing clip as 0 seconds long. If the chosen source still
    // has 2 seconds to play, a clip of 1.5 seconds is refused, while one of 3 seconds replaces it.
    const double length = loop ? std::numeric_limits<double>::infinity() : clip ? clip->Length() : 0;
    if (source->IsPlaying() && source->SecondsLeft() >= length)
        return {};
    // The group of the source decides which setting applies. With a setting of 0.6 and a cue
    // volume of 0.5, the source plays at 0.3.
    const float volume = IsForEffects(*source) ? GetSFXSetting() : GetMusicSetting();
    source->SetVolume(volume * volumeOptional);
    Start(source, clip, loop);
    return source;
}

void SoundsController::Start(const Source& source, const ClipPointer& clip, bool loop)
{
    source->SetClip(clip);
    source->SetLooping(loop);
    // A muted source receives the clip but isn't started, and PlayClip still returns it.
    if (!source->IsMuted())
        source->Play();
}

void SoundsController::StopClip(const Source& audioSource)
{
    if (audioSource)
        audioSource->SetClip(nullptr);
}

void SoundsController::StopSfxClip(const ClipPointer& audioClip)
{
    const auto playing = std::ranges::find_if(m_sfxSources, [&](const Source& source) {
        return source->Clip() == audioClip && source->IsPlaying();
    });
    if (playing != m_sfxSources.end())
        StopClip(*playing);
}

void SoundsController::CleanAllSFXChannels()
{
    for (const Source& source : m_sfxSources)
        StopClip(source);
}

// --- music

void SoundsController::SetBGMusic(ClipPointer bgMusic)
{
    if (!bgMusic)
        StopClip(m_bgMusicSource);
    // Music that is already playing goes on, since PlayBGMusic starts the stored clip only when
    // the source is silent.
    m_music = std::move(bgMusic);
}

void SoundsController::PlayBGMusic(bool stop)
{
    if (stop)
        m_bgMusicSource->Stop();
    else if (!m_bgMusicSource->IsPlaying())
        Start(m_bgMusicSource, m_music, true);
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
    // Without a StateController the music is silent, whereas effects play at full volume.
    return state ? state->GetMusicSetting() : 0;
}

void SoundsController::SetVolume(const Source& source, float volume)
{
    if (!source)
        return;
    source->SetVolume(volume);
    // A volume of 0 also mutes, which keeps Start from playing on this source until the volume
    // rises again.
    source->SetMuted(volume == 0);
}

std::vector<SoundsController::Source> SoundsController::EffectSources() const
{
    std::vector<Source> sources = m_sfxSources;
    // The slots follow the settings for effects, though PlayClip never picks them.
    sources.insert(sources.end(), m_sfxSlots.begin(), m_sfxSlots.end());
    return sources;
}

void SoundsController::ChangeVolume(bool musicChannel, float newVolume)
{
    if (musicChannel) {
        if (!m_bgMusicSource)
            LogError("no music sound source assigned");
        return SetVolume(m_bgMusicSource, newVolume);
    }
    for (const Source& source : m_auxAudioSources)
        SetVolume(source, newVolume);
    for (const Source& source : EffectSources())
        SetVolume(source, newVolume);
    OnSFXVolumeChanged.Raise(newVolume);
}

void SoundsController::MuteAllChannels(bool mute)
{
    // Only the mute flags change, so the volumes are still there after unmuting. Auxiliary sources
    // are left alone.
    for (const Source& source : EffectSources())
        source->SetMuted(mute);
    m_bgMusicSource->SetMuted(mute);
}

void SoundsController::ChannelOnOff(bool musicChannel, bool channelOn)
{
    if (!musicChannel)
        return HandleSFX(channelOn);
    if (!m_bgMusicSource)
        return;
    // Unmuting has to precede PlayBGMusic, because Start doesn't play a muted source.
    m_bgMusicSource->SetMuted(!channelOn);
    if (channelOn)
        PlayBGMusic(false);
    else
        StopClip(m_bgMusicSource);
}

void SoundsController::AdjustMusicAndSFX()
{
    ChangeVolume(false, GetSFXSetting());
    const float music = GetMusicSetting();
    ChangeVolume(true, music);
    // Music that was muted at volume 0 may never have started, so raising the volume has to start
    // it. If it is already playing, this call changes nothing.
    if (music > 0 && m_bgMusicSource)
        PlayBGMusic(false);
}

void SoundsController::AdjustSFX(float value)
{
    for (const Source& source : EffectSources())
        source->SetVolume(value);
    OnSFXVolumeChanged.Raise(1);
}

void SoundsController::HandleSFX(bool channelOn)
{
    // The state is remembered for sources that AddIMSBannerAudioSource registers later.
    m_sfxChannelsOn = channelOn;
    for (const Source& source : EffectSources())
        source->SetEnabled(channelOn);
    for (const Source& source : m_auxAudioSources)
        if (source)
            source->SetEnabled(channelOn);
    OnSFXVolumeChanged.Raise(channelOn ? 1 : 0);
}

void SoundsController::AddIMSBannerAudioSource(const Source& audioSource)
{
    m_auxAudioSources.push_back(audioSource);
    audioSource->SetEnabled(m_sfxChannelsOn);
    SetVolume(audioSource, GetSFXSetting());
}

void SoundsController::RemoveIMSBannerAudioSource(const Source& audioSource)
{
    // Every equal entry goes, so one call is enough for a source that was added twice. Its volume
    // and enabled state stay as they are.
    std::erase(m_auxAudioSources, audioSource);
}

}
