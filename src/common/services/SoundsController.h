#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"
#include "engine/sound/SoundClip.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine::sound {
class AudioSource;
}

namespace common {

// Plays the game's sounds and music. The effects share five audio sources, and the player's settings give the
// volumes. Each game adds its own cues.
class SoundsController : public Component,
                         public SingleInstance<SoundsController, engine::InstancePolicy::FirstStays> {
    COMPONENT(SoundsController)

public:
    using Source = Ref<engine::sound::AudioSource>;
    using ClipPointer = engine::sound::ClipPointer;

    // A named sound from the table of sounds. Calling it plays it, or does nothing without a controller:
    //     sounds->playKnock();
    class Cue {
    public:
        Cue(std::string_view clip, float volume = 1);

        Source operator()() const { return Play(false); }
        Source Loop() const { return Play(true); }
        void After(double seconds) const;
        void Stop() const; // stops it if it is playing

        ClipPointer Clip() const;

    private:
        Source Play(bool loop) const;

        std::string_view m_clip;
        float m_volume;
    };
    // One of two sounds.
    struct Choice {
        Cue yes;
        Cue no;

        Choice(std::string_view yes, std::string_view no) : yes(yes), no(no) {}
        Source operator()(bool which) const { return which ? yes() : no(); }
    };
    static const std::set<std::string_view>& ClipNames(); // of all cues

    // --- effects
    // Plays on the first free source. If all are busy, the sound that would end first gives way, so that a
    // click ends no fanfare. If that is the new one, it isn't played, and the result is null.
    Source PlayClip(const ClipPointer& clip, bool loop, float volumeOptional);
    void StopClip(const Source& audioSource);
    void StopSfxClip(const ClipPointer& audioClip);
    void CleanAllSFXChannels();

    // --- music
    void SetBGMusic(ClipPointer bgMusic);
    void PlayBGMusic(bool stop);

    // --- volumes, 0 to 1
    void ChangeVolume(bool musicChannel, float newVolume);
    void MuteAllChannels(bool mute);
    void ChannelOnOff(bool musicChannel, bool channelOn);
    void AdjustMusicAndSFX(); // as the player has set them
    void AdjustSFX(float value);
    void HandleSFX(bool channelOn);
    Event<float> OnSFXVolumeChanged;

    // The audio sources of banners, popups and ambiences follow the volume settings while they are registered
    // here.
    void AddIMSBannerAudioSource(const Source& audioSource);
    void RemoveIMSBannerAudioSource(const Source& audioSource);

protected:
    static float GetSFXSetting();
    static float GetMusicSetting();
    static void SetVolume(const Source& source, float volume); // 0 mutes it
    static void Start(const Source& source, const ClipPointer& clip, bool loop);
    virtual std::vector<Source> EffectSources() const; // that follow the setting for effects

    Source m_bgMusicSource;

private:
    Task<> PlayClipWithDelay(const Cue& cue, double delay);

    std::vector<Source> m_sfxSources;
    std::vector<Source> m_sfxSlots; // of the slot machine
    std::vector<Source> m_auxAudioSources;
    bool m_sfxChannelsOn = true;
    ClipPointer m_music;
};

}
