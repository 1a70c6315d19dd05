/*
 * Drives an audio source through a simulated world and checks when it counts as playing and how
 * loud it is. The fixture builds two silent clips in memory and one source without a clip; a test
 * hands over a clip, calls Play, lets time pass with m_world.Run and then asks IsPlaying. The last
 * test takes the longer way, from sound files and XML through a template to a source. It changes
 * the assets folder, which is shared state, and has to put it back.
 */
#include "engine/sound/AudioSource.h"

#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"
#include "support/TemporaryFolder.h"

#include <fstream>
#include <future>

namespace engine::sound {

namespace {

// Mono, 8 bits, 8000 samples per second: the mixer has to convert it to its own format.
std::string MakeWave(float seconds)
{
    // Writes the lowest byte first, as RIFF wants it: number(8000, 4) gives the bytes 40 1F 00 00
    // in hex, since 8000 is 0x1F40.
    auto number = [](uint32_t value, int size) {
        std::string bytes;
        for (int i = 0; i < size; i++)
            bytes += char(value >> 8 * i);
        return bytes;
    };
    // A sample is one byte, so this is the number of samples and of data bytes alike. Half a
    // second gives 4000, and the RIFF size becomes 4036: the 36 header bytes after that field, and
    // the samples.
    uint32_t count = uint32_t(seconds * 8000);
    // Unsigned 8 bit sound has its middle at 0x80, so these samples are silence; zeros would be
    // the lowest level.
    return "RIFF" + number(36 + count, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) + "data" + number(count, 4) +
           std::string(count, '\x80');
}

class AudioSourceTest : public WorldTest {
protected:
    ClipPointer m_half = SoundClip::Load("half", MakeWave(0.5f));
    ClipPointer m_whole = SoundClip::Load("whole", MakeWave(1));
    Ref<AudioSource> m_source = SceneObject::Make("source")->Add<AudioSource>();
};

TEST_F(AudioSourceTest, ClipsKnowTheirNameAndLength)
{
    EXPECT_EQ(m_half->Name(), "half");
    EXPECT_NEAR(m_half->Length(), 0.5, 0.001);
    // Load decodes at once, so bytes that are no sound fail here and not at the first Play.
    EXPECT_THROW(SoundClip::Load("broken", "no sound at all"), Error);
    EXPECT_THROW(SoundClip::Load("empty", ""), Error);
}

TEST_F(AudioSourceTest, AnotherThreadMayDecodeAClip)
{
    // Given a function instead of bytes, the clip puts off the decoding.
    const SoundClip clip("music", [] { return MakeWave(0.5f); });
    EXPECT_FALSE(clip.IsDecoded());
    // The other thread only runs the decoder; its result comes back through the future and is
    // taken over on this thread.
    auto decoding = std::async(std::launch::async, clip.Decoder());
    clip.Take(decoding.get());
    EXPECT_TRUE(clip.IsDecoded());
    const Mix_Chunk* samples = clip.Samples();
    // A result that comes late must not replace the samples, for a pointer handed out before would
    // then be stale.
    clip.Take(SoundClip::Decoded()); // for a second source
    EXPECT_EQ(clip.Samples(), samples);
    EXPECT_NEAR(clip.Length(), 0.5, 0.001);
}

TEST_F(AudioSourceTest, PlaysOneClipForItsLength)
{
    m_source->Play();
    EXPECT_FALSE(m_source->IsPlaying()) << "there is no clip";

    m_source->SetClip(m_whole);
    EXPECT_FALSE(m_source->IsPlaying());
    m_source->Play();
    m_world.Run(0.9);
    EXPECT_TRUE(m_source->IsPlaying());
    // The new clip starts from its beginning. If the 0.9 seconds of the first one still counted,
    // this clip of 0.5 seconds would be over at once.
    m_source->SetClip(m_half);
    m_source->Play();
    m_world.Run(0.4);
    EXPECT_TRUE(m_source->IsPlaying());
    m_world.Run(0.1);
    EXPECT_FALSE(m_source->IsPlaying());

    m_source->Play();
    m_source->Stop();
    EXPECT_FALSE(m_source->IsPlaying());
    m_source->Stop();
}

TEST_F(AudioSourceTest, LoopingMayBeSwitchedAfterTheStart)
{
    m_source->SetClip(m_half);
    m_source->Play();
    m_source->SetLooping(true);
    // That is 120 rounds of the clip. Once looping is off, the current round still plays to its
    // end, which takes half a second at the longest.
    m_world.Run(60);
    EXPECT_TRUE(m_source->IsPlaying());
    m_source->SetLooping(false);
    m_world.Run(0.5);
    EXPECT_FALSE(m_source->IsPlaying());
}

TEST_F(AudioSourceTest, SilenceKeepsTheVolumeAndTheTime)
{
    m_source->SetVolume(0.4f);
    m_source->SetMuted(true);
    m_source->SetClip(m_half);
    m_source->Play();
    EXPECT_EQ(m_source->Loudness(), 0);
    // Muting and disabling silence the source independently: taking one back isn't enough while
    // the other holds. Neither stops the clip.
    m_source->SetEnabled(false);
    m_source->SetMuted(false);
    EXPECT_EQ(m_source->Loudness(), 0);
    EXPECT_TRUE(m_source->IsPlaying());
    m_source->SetEnabled(true);
    EXPECT_FLOAT_EQ(m_source->Loudness(), 0.4f);
    EXPECT_TRUE(m_source->IsPlaying());
    // Values above the range are cut to 1.
    m_source->SetVolume(7);
    EXPECT_FLOAT_EQ(m_source->Volume(), 1);
}

TEST_F(AudioSourceTest, HiddenSourcesAreStill)
{
    m_source->SetClip(m_whole);
    m_source->Play();
    m_source->Object()->SetActive(false);
    EXPECT_FALSE(m_source->IsPlaying());
    // Play on a hidden object is ignored, not kept for later: the source is still silent when the
    // object is shown again.
    m_source->Play();
    EXPECT_FALSE(m_source->IsPlaying());
    m_source->Object()->SetActive(true);
    EXPECT_FALSE(m_source->IsPlaying());
}

TEST_F(AudioSourceTest, MoreSourcesThanTheMixerCarriesAllKeepTime)
{
    std::vector<Ref<AudioSource>> crowd;
    for (int i = 0; i < 100; i++) {
        crowd.push_back(m_source->Object()->Add<AudioSource>());
        crowd.back()->SetClip(m_half);
        crowd.back()->Play();
    }
    // The last source asks when the others have taken their places. Its state must follow the
    // length of the clip, whether or not it is heard.
    EXPECT_TRUE(crowd.back()->IsPlaying());
    m_world.Run(0.5);
    EXPECT_FALSE(crowd.back()->IsPlaying());
}

TEST_F(AudioSourceTest, TemplatesBringSoundsThatPlayWhenShown)
{
    // Put back in the last line. The EXPECT checks don't leave the test when they fail, so it
    // still gets there.
    const auto assets = content::AssetsFolder();
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.path + "/sounds/table");
    // The temporary stream closes at the end of the statement, so the file is complete before
    // anything reads it.
    std::ofstream(folder.path + "/sounds/table/Half.wav") << MakeWave(0.5f);
    std::ofstream(folder.path + "/sounds/Broken.ogg") << "no sound at all";
    content::SetAssetsFolder(folder.path);

    std::vector<std::string> problems;
    // The list of problems is shared by the calls and grows from one to the next.
    const auto make = [&](const std::string& xml) {
        return Template("test", Template::ReadDraft(data::ParseXml(xml, "test.xml"), problems), problems)
            .Make();
    };
    const auto music = make(R"(<sound clip="table/Half" group="Music" volume="0.5" playWhenShown="true"/>)");
    EXPECT_TRUE(problems.empty());
    EXPECT_TRUE(music->Get<AudioSource>()->IsPlaying());
    EXPECT_EQ(music->Get<AudioSource>()->Group(), "Music");
    EXPECT_EQ(music->Get<AudioSource>()->Clip(), SoundClip::Find("table/Half")) << "it is loaded once";

    make(R"(<sound clip="Missing"/>)");
    EXPECT_EQ(problems.size(), 1);
    // This file exists but can't be decoded, so the object is made, the source stays silent and
    // the log names the clip.
    const auto broken = make(R"(<sound clip="Broken" playWhenShown="true"/>)");
    EXPECT_FALSE(broken->Get<AudioSource>()->IsPlaying());
    EXPECT_TRUE(Logged("Broken"));

    content::SetAssetsFolder(assets);
}

}

}
