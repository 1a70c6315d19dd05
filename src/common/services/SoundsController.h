#pragma once

#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::sound {
class AudioSource;
}

namespace common {

// Plays the game's sounds and its music. Five sources share the effects; the player's settings give their
// volumes. Each game adds its cues.
class SoundsController : public Component,
                         public SingleInstance<SoundsController, engine::InstancePolicy::FirstStays> {
    COMPONENT(SoundsController)

public:
    using Source = Ref<engine::sound::AudioSource>;
    using ClipPointer = engine::sound::ClipPointer;

    // A sound with its name in the table of sounds. To call it is to play it:
    //     sounds->PlayKnock();
    class Cue {
    public:
        Cue(SoundsController* sounds, std::string_view clip, float volume = 1);

        Source operator()() const { return Play(false); }
        Source Loop() const { return Play(true); }
        void After(double seconds) const;
        void Stop() const; // where it plays, once

        ClipPointer Clip() const;

    private:
        Source Play(bool loop) const;

        SoundsController* m_sounds;
        std::string_view m_clip;
        float m_volume;
    };
    // One of two sounds.
    struct Choice {
        Cue yes;
        Cue no;

        Choice(SoundsController* sounds, std::string_view yes, std::string_view no)
            : yes(sounds, yes), no(sounds, no)
        {
        }
        Source operator()(bool which) const { return which ? yes() : no(); }
    };
    const std::vector<std::string_view>& ClipNames() const { return m_clipNames; } // of all cues

    // --- effects
    // On the first source that is free; the last one is taken even if it isn't.
    Source PlayClip(const ClipPointer& clip, bool loop, float volumeOptional);
    void StopClip(const Source& audio_source);
    void StopSfxClip(const ClipPointer& audio_clip);
    void CleanAllSFXChannels();

    // --- music
    void SetBGMusic(ClipPointer bg_music);
    void PlayBGMusic(bool stop);

    // --- volumes, 0 to 1
    void ChangeVolume(bool music_channel, float new_volume);
    void MuteAllChannels(bool mute);
    void ChannelOnOff(bool music_channel, bool channel_on);
    virtual void AdjustMusicAndSFX(); // as the player has set them
    virtual void AdjustSFX(float value);
    virtual void HandleSFX(bool channel_on);
    Event<float> OnSFXVolumeChanged;

    // Sources of banners and popups obey the settings too, as long as they are listed here.
    void AddIMSBannerAudioSource(const Source& audioSource);
    void AddToipcalAudioSource(const Source& audioSource);
    void RemoveIMSBannerAudioSource(const Source& audioSource);

protected:
    static float GetSFXSetting();
    static float GetMusicSetting();
    static void SetVolume(const Source& source, float volume); // 0 mutes it
    static void Start(const Source& source, const ClipPointer& clip, bool loop);

    Source m_BG_Music_Source;

private:
    std::vector<Source> EffectSources() const;
    Task<> PlayClipWithDelay(const Cue& cue, double delay);

    std::vector<Source> m_SFX_Sources;
    std::vector<Source> m_SFX_Slots; // of the slot machine
    std::vector<Source> m_aux_audio_sources;
    bool m_sfx_channels_on = true;
    ClipPointer m_music;
    std::vector<std::string_view> m_clipNames;
};

}
