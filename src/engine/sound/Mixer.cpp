#include "engine/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace engine::sound {

namespace {

constexpr int frequency = 44100;
constexpr int frameSize = 2 * sizeof(int16_t); // left and right
constexpr int bufferFrames = 1024;
constexpr int fadeMilliseconds = 10; // avoids a click when a sound is stopped

bool OpenDevice()
{
    return Mix_OpenAudioDevice(frequency, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
}

}

Mixer& Mixer::Instance()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    if (!OpenDevice()) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        OpenDevice();
    }
    Mix_AllocateChannels(int(m_channels.size()));
}

Mixer::~Mixer()
{
    Mix_CloseAudio();
}

float Mixer::GroupVolume(const std::string& group) const
{
    auto found = m_groupVolumes.find(group);
    return found == m_groupVolumes.end() ? 1 : found->second;
}

void Mixer::SetGroupVolume(const std::string& group, float volume)
{
    m_groupVolumes[group] = volume;
    for (size_t channel = 0; channel < m_channels.size(); channel++)
        ApplyVolume(int(channel));
}

int Mixer::Play(const SoundClip& clip, bool loop, const std::string& group, float volume)
{
    int channel = Mix_GroupAvailable(-1);
    if (channel < 0)
        return 0;
    m_channels[size_t(channel)] = {++m_lastNumber, group, volume};
    ApplyVolume(channel);
    Mix_PlayChannel(channel, clip.Samples(), loop ? -1 : 0);
    return m_lastNumber;
}

void Mixer::Stop(int voice)
{
    if (int channel = ChannelOf(voice); channel >= 0)
        Mix_FadeOutChannel(channel, fadeMilliseconds);
}

void Mixer::SetVolume(int voice, float volume)
{
    if (int channel = ChannelOf(voice); channel >= 0) {
        m_channels[size_t(channel)].volume = volume;
        ApplyVolume(channel);
    }
}

int Mixer::ChannelOf(int voice) const
{
    for (size_t channel = 0; voice && channel < m_channels.size(); channel++) {
        if (m_channels[channel].number == voice)
            return int(channel);
    }
    return -1;
}

void Mixer::ApplyVolume(int channel)
{
    const Voice& voice = m_channels[size_t(channel)];
    Mix_Volume(channel, int(voice.volume * GroupVolume(voice.group) * MIX_MAX_VOLUME));
}

Mix_Chunk* Mixer::Unpack(std::string_view bytes)
{
    return Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
}

float Mixer::Length(const Mix_Chunk& samples)
{
    return float(samples.alen) / (frequency * frameSize);
}

void Mixer::Free(Mix_Chunk* samples)
{
    Mix_FreeChunk(samples);
}

}
