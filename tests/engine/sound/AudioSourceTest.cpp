#include "engine/sound/AudioSource.h"

#include "engine/WorldTest.h"
#include "engine/sound/Mixer.h"

namespace engine::sound {

namespace {

// Mono, 8 bits, 8000 samples a second: the mixer has to bring it into its own form.
std::string MakeWave(float seconds)
{
    auto number = [](uint32_t value, int size) {
        std::string bytes;
        for (int i = 0; i < size; i++)
            bytes += char(value >> 8 * i);
        return bytes;
    };
    uint32_t count = uint32_t(seconds * 8000);
    return "RIFF" + number(36 + count, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) + "data" + number(count, 4) +
           std::string(count, '\x80');
}

class AudioSourceTest : public WorldTest {
protected:
    ClipPointer half = SoundClip::Load("half", MakeWave(0.5f));
    ClipPointer whole = SoundClip::Load("whole", MakeWave(1));
    AudioSource source;
};

TEST_F(AudioSourceTest, ClipsKnowTheirNameAndLength)
{
    EXPECT_EQ(half->Name(), "half");
    EXPECT_NEAR(half->Length(), 0.5, 0.001);
    EXPECT_THROW(SoundClip::Load("broken", "no sound at all"), Error);
    EXPECT_THROW(SoundClip::Load("empty", ""), Error);
}

TEST_F(AudioSourceTest, PlaysOneClipForItsLength)
{
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "there is no clip";

    source.SetClip(whole);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    world.Run(0.9);
    EXPECT_TRUE(source.IsPlaying());
    source.SetClip(half);
    source.Play();
    world.Run(0.4);
    EXPECT_TRUE(source.IsPlaying());
    world.Run(0.2);
    EXPECT_FALSE(source.IsPlaying());

    source.Play();
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
    source.Stop();
}

TEST_F(AudioSourceTest, LoopingMayBeSwitchedAfterTheStart)
{
    source.SetClip(half);
    source.Play();
    source.SetLooping(true);
    world.Run(60);
    EXPECT_TRUE(source.IsPlaying());
    source.SetLooping(false);
    world.Run(0.6);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioSourceTest, SilenceKeepsTheVolume)
{
    source.SetVolume(0.4f);
    source.SetMuted(true);
    source.SetEnabled(false);
    source.SetClip(half);
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.Loudness(), 0);
    source.SetMuted(false);
    EXPECT_EQ(source.Loudness(), 0);
    source.SetEnabled(true);
    EXPECT_FLOAT_EQ(source.Loudness(), 0.4f);
    source.SetVolume(7);
    EXPECT_FLOAT_EQ(source.Volume(), 1);
}

TEST_F(AudioSourceTest, MoreSourcesThanTheMixerCarriesAllKeepTime)
{
    std::vector<AudioSource> crowd(100);
    for (AudioSource& one : crowd) {
        one.SetClip(half);
        one.Play();
    }
    EXPECT_TRUE(crowd.back().IsPlaying());
    world.Run(0.6);
    EXPECT_FALSE(crowd.back().IsPlaying());
}

}

}
