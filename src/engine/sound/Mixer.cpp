#include "engine/sound/Mixer.h"

#include "engine/core/Clock.h"
#include "engine/core/Console.h"
#include "engine/core/Error.h"
#include "engine/sound/Outputs.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <atomic>

namespace engine::sound {

namespace {

constexpr int frequency = 44100;
constexpr int frameSize = 2 * sizeof(int16_t); // left and right
constexpr int bufferFrames = 1024;
constexpr int standInBufferFrames = 128; // closing a device waits for three buffers
constexpr int fadeMilliseconds = 10;     // avoids a click when a sound is stopped
constexpr double recoverySeconds = 3;
constexpr double oneMoment = 0.05; // for the ear

// Whether the device is lost, or only a silent stand-in. The device's own thread reports the loss.
std::atomic<bool> isSilent = false;

int WatchForLoss(void*, SDL_Event* event)
{
    if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0 && !event->adevice.iscapture)
        isSilent = true;
    return 0;
}

bool OpenDevice(int frames)
{
    return Mix_OpenAudioDevice(frequency, AUDIO_S16SYS, 2, frames, nullptr, 0) == 0;
}

// Quitting the library more often than it was begun would also end the window's event queue, which counts its
// users together with it.
void EndDriver()
{
    if (SDL_WasInit(SDL_INIT_AUDIO))
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool IsOpen()
{
    return Mix_QuerySpec(nullptr, nullptr, nullptr) > 0;
}

}

Mixer& Mixer::Instance()
{
    static Mixer mixer;
    return mixer;
}

Mixer::Mixer()
{
    Open(true);
}

Mixer::~Mixer()
{
    Mix_CloseAudio();
}

// Clips can only be decoded while a device is open, so a silent one stands in for a missing one.
//
// The library itself prints errors when it looks for a sound card in vain, and crashes on a sound server
// without outputs. So it only gets a driver that has an output, or the one that the caller of the program has
// chosen.
void Mixer::Open(bool takesSoundCard)
{
    const char* const chosen = SDL_getenv("SDL_AUDIODRIVER");
    const bool isChosen = chosen && *chosen;
    const std::optional<bool> hasServer = isChosen ? false : HasServerOutput();
    // Without the server's answer, the sound card isn't tried either: it often leads to the same server.
    const char* const driver = isChosen                           ? chosen
                               : !hasServer                       ? nullptr
                               : *hasServer                       ? "pulseaudio"
                               : takesSoundCard && HasSoundCard() ? "alsa"
                                                                  : nullptr;
    const auto open = [](const char* name, int frames) {
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name, SDL_HINT_OVERRIDE);
        return OpenDevice(frames);
    };
    const bool wasStandIn = std::exchange(m_isStandIn, !driver || !open(driver, bufferFrames));
    isSilent = m_isStandIn;
    if (m_isStandIn) {
        if (!wasStandIn)
            console::Error(std::string("There is no sound: ") +
                           (driver      ? SDL_GetError()
                            : hasServer ? "neither a sound server nor a sound card has an output"
                                        : "the sound server does not answer"));
        EndDriver();
        open("dummy", standInBufferFrames);
    }
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    SDL_DelEventWatch(WatchForLoss, nullptr);
    SDL_AddEventWatch(WatchForLoss, nullptr);
    Mix_AllocateChannels(int(m_channels.size()));
}

void Mixer::RecoverIfDue(double now)
{
    static double lastAttempt = -recoverySeconds;
    if (!isSilent || now - lastAttempt < recoverySeconds)
        return;
    lastAttempt = now;
    Instance().Recover();
}

void Mixer::Recover()
{
    Close();
    Open(false); // The card could be taken away from a server that is just starting.
    PlayLoops();
}

void Mixer::Close()
{
    for (size_t channel = 0; channel < m_channels.size(); channel++)
        if (m_channels[channel].loop && Mix_Playing(int(channel)))
            m_interruptedLoops[int(channel)] = Mix_GetChunk(int(channel));
    Mix_AllocateChannels(0); // The library would go on using them.
    Mix_CloseAudio();
    EndDriver();
}

void Mixer::PlayLoops()
{
    for (const auto& [channel, samples] : std::exchange(m_interruptedLoops, {}))
        if (m_channels[size_t(channel)].loop) {
            ApplyVolume(channel);
            Mix_PlayChannel(channel, samples, -1);
        }
}

void Mixer::Rest()
{
    Instance().Close();
}

void Mixer::GoOn()
{
    if (!IsOpen()) // A clip may have been decoded meanwhile.
        Instance().Open(true);
    Instance().PlayLoops();
}

int Mixer::Play(const ClipPointer& clip, bool loop, const std::string& group, float volume)
{
    ReleaseEndedClips();
    Voice voice{0, clip, group, volume, loop, Clock::RealNow()};
    int channel = Mix_GroupAvailable(-1);
    if (channel < 0 || HasJustStarted(voice))
        return 0;
    voice.number = ++m_lastNumber;
    m_channels[size_t(channel)] = std::move(voice);
    ApplyVolume(channel);
    Mix_PlayChannel(channel, clip->Samples(), loop ? -1 : 0);
    return m_lastNumber;
}

// A loop is never the copy of another, because each is stopped by itself.
bool Mixer::HasJustStarted(const Voice& copy) const
{
    for (size_t channel = 0; channel < m_channels.size(); channel++) {
        const Voice& voice = m_channels[channel];
        if (voice.clip == copy.clip && copy.start - voice.start < oneMoment && voice.group == copy.group &&
            voice.volume >= copy.volume && !voice.loop && !copy.loop && Mix_Playing(int(channel)) &&
            Mix_FadingChannel(int(channel)) != MIX_FADING_OUT)
            return true;
    }
    return false;
}

void Mixer::ReleaseEndedClips()
{
    for (size_t channel = 0; channel < m_channels.size(); channel++)
        if (!Mix_Playing(int(channel)))
            m_channels[channel].clip = nullptr;
}

void Mixer::Stop(int voice)
{
    if (int channel = ChannelOf(voice); channel >= 0) {
        m_channels[size_t(channel)].loop = false;
        // A sound that has hardly been heard may be replaced by a copy.
        if (m_channels[size_t(channel)].start == Clock::RealNow())
            Mix_HaltChannel(channel);
        else
            Mix_FadeOutChannel(channel, fadeMilliseconds);
    }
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
    Mix_Volume(channel, int(voice.volume * MIX_MAX_VOLUME));
}

void Mixer::MakeReady()
{
    if (!IsOpen())
        Open(true);
}

Mix_Chunk* Mixer::Unpack(const std::string& name, std::string_view bytes)
{
    // SDL keeps an error text for each thread, and frees only those of its own threads.
    const struct ErrorText {
        ~ErrorText() { SDL_TLSCleanup(); }
    } text;
    SDL_ClearError();
    // Even the stand-in needs a thread, which a busy machine can refuse.
    Mix_Chunk* samples =
        IsOpen() ? Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1) : nullptr;
    if (!samples)
        throw Error("the sound \"" + name + "\" can't be read: " + SDL_GetError());
    return samples;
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
