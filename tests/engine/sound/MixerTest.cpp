/*
 * Runs the one shared mixer on SDL and checks how it copes with a lost device, a resting game, and
 * sounds that stop or start together. The mixer outlives the single test, so the fixture puts the
 * driver back and lets the device recover after each one. A test steers it from outside: the
 * environment names the audio driver, a pushed event reports the loss, RecoverAfter moves the time
 * for the next try, and Clock::BeginFrame counts the frames that decide about copies.
 */
#include "engine/sound/Mixer.h"

#include "engine/content/Assets.h"
#include "support/TemporaryFolder.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <chrono>
#include <fstream>
#include <iterator>
#include <thread>

namespace engine::sound {

namespace {

class MixerTest : public testing::Test {
protected:
    // The order matters: the driver's name is put back before the device is lost, so that the
    // recovery opens the device with it. The long time makes sure that a new try is due.
    ~MixerTest() override
    {
        SDL_setenv("SDL_AUDIODRIVER", m_driver.c_str(), 1);
        LoseDevice();
        RecoverAfter(1000);
    }

    // The time goes on from test to test, as the mixer does.
    static void RecoverAfter(double seconds)
    {
        static double now = 0;
        // The mixer gets the running total, not the step: 100 and then 1 arrive as 100 and 101
        // when the count starts at 0.
        Mixer::RecoverIfDue(now += seconds);
    }

    // As the library does when the connection to the sound server ends.
    static void LoseDevice()
    {
        SDL_Event event{};
        event.type = SDL_AUDIODEVICEREMOVED;
        event.adevice.which = 2;
        // SDL copies the event into its queue, so the local one may go.
        SDL_PushEvent(&event);
    }

private:
    // Read before the test body changes the variable, and copied, since the pointer may not
    // survive that change.
    const std::string m_driver = SDL_getenv("SDL_AUDIODRIVER");
};

// Silence is written as zeros, so one other byte is enough. A file that isn't there yet reads as
// empty and gives false, which lets the caller poll for it.
bool HoldsSound(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary);
    return std::any_of(std::istreambuf_iterator<char>(stream), {}, [](char byte) { return byte != 0; });
}

TEST_F(MixerTest, SoundComesBackWithTheServer)
{
    const TemporaryFolder folder;
    const std::string heard = folder.path + "/heard";
    SDL_setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    const auto clip = SoundClip::Find("coins");
    // A loop, so that there is still something to hear whenever the device returns.
    const int loop = Mixer::Instance().Play(clip, true, "", 1);

    // SDL has no driver of this name, so opening the device fails.
    SDL_setenv("SDL_AUDIODRIVER", "absent", 1);
    LoseDevice();
    RecoverAfter(100);
    EXPECT_GT(SoundClip::Find("deal")->Length(), 0) << "clips are decoded without a device too";

    SDL_setenv("SDL_AUDIODRIVER", "disk", 1); // it writes what would be heard into the file
    // One second after the failed try is too soon for another. The next call makes it three
    // seconds, and then the device must open.
    RecoverAfter(1);
    EXPECT_FALSE(std::filesystem::exists(heard)) << "it is not looked for in every frame";
    RecoverAfter(2);
    // The disk driver writes on a thread of its own in real time, so the test waits for it, but
    // not for ever.
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!HoldsSound(heard) && std::chrono::steady_clock::now() < limit)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(HoldsSound(heard));
    Mixer::Instance().Stop(loop);
}

TEST_F(MixerTest, TheWindowKeepsItsEventsWithoutASoundCard)
{
    // SDL counts the users of a subsystem. This call stands for the window's share, which must be
    // left after the mixer has failed several times and rested.
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    SDL_setenv("SDL_AUDIODRIVER", "absent", 1);
    LoseDevice();
    for (int i = 0; i < 5; ++i)
        RecoverAfter(10);
    Mixer::Rest();
    EXPECT_NE(SDL_WasInit(SDL_INIT_EVENTS), 0U);
    Mixer::GoOn();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(MixerTest, AStoppedSoundFadesOutWithoutItsOwner)
{
    Mixer& mixer = Mixer::Instance();
    const auto played = [&mixer](int& voice) {
        // Made here and not with SoundClip::Find, so that no one else shares it. Only a weak
        // pointer leaves the lambda, and from then on the mixer alone keeps the clip alive.
        const auto clip = std::make_shared<const SoundClip>(
            "search", [] { return content::ReadAsset("sounds/search.wav").value_or(""); });
        voice = mixer.Play(clip, true, "", 1);
        Clock::BeginFrame(Clock::step);
        return std::weak_ptr(clip);
    };
    const auto playAnother = [&mixer] {
        Clock::BeginFrame(Clock::step);
        mixer.Play(SoundClip::Find("coins"), false, "", 1);
    };
    int voice = 0;
    const auto fading = played(voice);
    mixer.Stop(voice);
    // The samples are still being read while the sound fades, so the clip must not be freed yet.
    EXPECT_FALSE(fading.expired());
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!fading.expired() && std::chrono::steady_clock::now() < limit) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        playAnother();
    }
    EXPECT_TRUE(fading.expired());
}

TEST_F(MixerTest, NoDeviceIsOpenWhileTheGameRests)
{
    Mixer& mixer = Mixer::Instance();
    const auto playLoop = [&](const char* name) { return mixer.Play(SoundClip::Find(name), true, "", 1); };
    const int stopped = playLoop("coins");
    const int music = playLoop("deal");
    Mixer::Rest();
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0);
    // Stopping works without a device too: the voice is forgotten and doesn't come back with the
    // others.
    mixer.Stop(stopped);
    Mixer::GoOn();
    // Counts the busy channels of the whole mixer, so a sound left over from another test would
    // spoil the number.
    EXPECT_EQ(Mix_Playing(-1), 1) << "only the music goes on";
    mixer.Stop(music);
}

TEST_F(MixerTest, CopiesThatStartTogetherAreHeardOnce)
{
    Mixer& mixer = Mixer::Instance();
    const auto play = [&mixer, clip = SoundClip::Find("coins")](bool loop = false) {
        return mixer.Play(clip, loop, "", 1);
    };
    Clock::BeginFrame(Clock::step);
    const int first = play();
    EXPECT_NE(first, 0);
    // Zero means that no sound was started, here because the same clip began in this very frame.
    EXPECT_EQ(play(), 0);
    const int loop = play(true);
    EXPECT_NE(loop, 0) << "a loop goes on when the others have ended";
    mixer.Stop(first);
    EXPECT_NE(play(), 0) << "it replaces the first one";
    Clock::BeginFrame(Clock::step);
    EXPECT_EQ(play(), 0) << "the ear can't tell this frame from the last one";
    // Five frames have now begun since the last copy was started, which is far enough apart for a
    // new one.
    for (int frame = 0; frame < 4; ++frame)
        Clock::BeginFrame(Clock::step);
    EXPECT_NE(play(), 0);
    mixer.Stop(loop);
}

}

}
