/*
 * Drives the sounds controller on the real services/Sounds template and reads the result from the
 * audio sources below it. Cues take the sources Effect1 to Effect5, while background music plays
 * in Music and screen music or slot loops in Loop1 and Loop2. The tests cover how the effect
 * sources are shared, how volume and muting reach them, and how music gives way and comes back.
 * Since sources are reused, several tests empty them with CleanAllSFXChannels before going on.
 */
#include "rummy/services/RummySoundsController.h"

#include "cardGames/contests/ContestSounds.h"
#include "cardGames/missions/MissionSounds.h"
#include "cardGames/piggy/PiggySounds.h"
#include "cardGames/quests/QuestSounds.h"
#include "engine/WorldTest.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/topicals/TopicalSounds.h"
#include "support/ViewFrom.h"

using cardGames::PiggySounds;
using engine::sound::AudioSource;
using engine::sound::SoundClip;
using rummy::RummySoundsController;

namespace {

class SoundsTest : public WorldTest {
protected:
    SoundsTest()
    {
        engine::SceneObject::Make("state")->Add<rummy::RummyStateController>();
        m_object = engine::Template::Make("services/Sounds");
        m_sounds = RummySoundsController::Instance();
        m_world.Step();
    }

    engine::Ref<AudioSource> Source(const char* name) const
    {
        return m_object->Find(name)->Get<AudioSource>();
    }
    // Lists the playing sources below m_object in hierarchy order, each name followed by a space,
    // which is why the expected texts end in one. A source on another object never shows up here.
    std::string Playing() const
    {
        std::string names;
        for (const auto& source : m_object->GetAllBelow<AudioSource>())
            if (source->IsPlaying())
                names += source->Object()->Name() + " ";
        return names;
    }

    engine::Ref<engine::SceneObject> m_object;
    engine::Ref<RummySoundsController> m_sounds;
};

TEST_F(SoundsTest, EveryCueHasItsSound)
{
    // The minimum size keeps the loop from passing merely because the list is empty or cut short.
    EXPECT_GT(RummySoundsController::ClipNames().size(), 150U);
    for (const std::string_view name : RummySoundsController::ClipNames()) {
        const auto clip = SoundClip::Find(name);
        ASSERT_TRUE(clip) << name;
        EXPECT_GT(clip->Length(), 0.02) << name;
    }
}

TEST_F(SoundsTest, OfSixEffectsTheFirstToEndGivesWay)
{
    // Five cues fill all five sources, with the knock in Effect3. The click then gets no source
    // and displaces nothing, but another gameLose does get one: it takes Effect3, because the
    // knock would have been the first to end.
    m_sounds->gameLose();
    m_sounds->gameLose();
    m_sounds->playKnock();
    m_sounds->gameLose();
    m_sounds->gameLose();
    EXPECT_EQ(Playing(), "Effect1 Effect2 Effect3 Effect4 Effect5 ");
    EXPECT_FALSE(m_sounds->buttonClicked());
    EXPECT_EQ(Source("Effect3")->Clip()->Name(), "knock");
    EXPECT_EQ(m_sounds->gameLose(), Source("Effect3"));

    // Only the first source that plays it stops.
    m_sounds->gameLose.Stop();
    EXPECT_EQ(Playing(), "Effect2 Effect3 Effect4 Effect5 ");
    m_sounds->CleanAllSFXChannels();
    EXPECT_EQ(Playing(), "");
}

TEST_F(SoundsTest, AnAmbienceLeavesTheEffectsTheirSources)
{
    // The ambience brings its own source on its own object, so it is audible while Playing() stays
    // empty. It still follows the volume of the effects, from 0.6 to 0.2, and stops when its
    // object is deactivated.
    const auto album = ViewFrom("<object><Ambience clip='ambience-hearth'/></object>")->Make();
    const auto fire = album->Get<AudioSource>();
    EXPECT_TRUE(fire->IsPlaying());
    EXPECT_EQ(Playing(), "");
    EXPECT_FLOAT_EQ(fire->Volume(), 0.6F);
    m_sounds->ChangeVolume(false, 0.2F);
    EXPECT_FLOAT_EQ(fire->Volume(), 0.2F);
    album->SetActive(false);
    EXPECT_FALSE(fire->IsPlaying());
}

TEST_F(SoundsTest, ThePlayerSetsTheVolumes)
{
    // Cues scale the volume of the effects: the knock gets the full 0.6, dealing half of it.
    EXPECT_FLOAT_EQ(m_sounds->playKnock()->Volume(), 0.6F);
    EXPECT_FLOAT_EQ(m_sounds->playDealing()->Volume(), 0.3F);

    // Volume 0 mutes the sources, and a cue asked for meanwhile does not start at all, so nothing
    // is left playing when the volume returns.
    m_sounds->ChangeVolume(false, 0);
    EXPECT_TRUE(Source("Effect1")->IsMuted());
    m_sounds->CleanAllSFXChannels();
    m_sounds->playKnock();
    EXPECT_EQ(Playing(), "");
    m_sounds->ChangeVolume(false, 0.5F);
    EXPECT_FALSE(Source("Effect1")->IsMuted());

    // ChangeVolume has just set 0.5, yet the banner joins with 0.6, so that call changes the
    // sources without saving the value.
    const auto banner = engine::SceneObject::Make("banner")->Add<AudioSource>();
    m_sounds->AddIMSBannerAudioSource(banner);
    EXPECT_TRUE(banner->IsEnabled());
    EXPECT_FLOAT_EQ(banner->Volume(), 0.6F) << "the saved volume of effects";
    m_sounds->HandleSFX(false);
    EXPECT_FALSE(banner->IsEnabled());
    m_sounds->HandleSFX(true);
    EXPECT_TRUE(banner->IsEnabled());
    // The banner is destroyed while still registered, so HandleSFX has to cope with a source that
    // is gone and still reach the others. Loop1 is switched off along with the effects.
    banner->Object()->Destroy();
    m_sounds->HandleSFX(false);
    EXPECT_FALSE(Source("Loop1")->IsEnabled());
}

TEST_F(SoundsTest, SomeCuesAreMoreThanASound)
{
    // A second alert while the first is sounding takes no further source, so a single stop is
    // enough to silence it.
    m_sounds->PlayTurnTimerAlert();
    m_sounds->PlayTurnTimerAlert();
    EXPECT_EQ(Playing(), "Effect1 ");
    m_sounds->StopTurnTimerAlert();
    EXPECT_EQ(Playing(), "");

    // Its earlier source plays another sound by now.
    m_sounds->PlayTurnTimerAlert();
    m_sounds->CleanAllSFXChannels();
    m_sounds->playKnock();
    m_sounds->StopTurnTimerAlert();
    EXPECT_EQ(Playing(), "Effect1 ");
    m_sounds->CleanAllSFXChannels();

    // The cue has two parts: after 0.3 seconds Effect1 holds the bar, and by 0.4 seconds Effect2
    // holds the comet.
    m_sounds->EndGameStarsComet();
    m_world.Run(0.3);
    EXPECT_EQ(Source("Effect1")->Clip()->Name(), "stars-bar");
    m_world.Run(0.1);
    EXPECT_EQ(Source("Effect2")->Clip()->Name(), "stars-comet");
    EXPECT_GT(m_sounds->InitDailyBonus(), 0.5F);
}

TEST_F(SoundsTest, ScreensAndFeaturesHaveMusicOfTheirOwn)
{
    using ScreenMusic = RummySoundsController::ScreenMusic;
    m_sounds->PlayBGMusic(false);
    EXPECT_EQ(Playing(), "Music ");
    // Screen music lasts as long as the ScreenMusic object. The newest one is heard, and when the
    // inner silence goes out of scope the loop beneath it resumes.
    auto screen = ScreenMusic(PiggySounds::sleepingMusic);
    EXPECT_EQ(Playing(), "Loop1 ");
    {
        const auto silence = ScreenMusic::Silence();
        EXPECT_EQ(Playing(), "");
    }
    EXPECT_EQ(Playing(), "Loop1 ");
    // The new object is made before the assignment lets go of the old one, so ending the older
    // music must not end the newer.
    screen = ScreenMusic(PiggySounds::awakeMusic);
    EXPECT_EQ(Source("Loop1")->Clip()->Name(), "piggy-awake");
    screen = {};
    EXPECT_EQ(Playing(), "Music ");

    m_sounds->StartSlotIntro(true);
    EXPECT_EQ(Playing(), "Effect1 ");
    // The intro is stopped after 5 seconds and then watched until second 7, past the 6.6 at which
    // the loops are heard in the uninterrupted run below.
    m_world.Run(5);
    m_sounds->StartSlotIntro(false);
    m_world.Run(2);
    EXPECT_EQ(Playing(), "Music ") << "the loops never began";
    m_sounds->StartSlotIntro(true);
    m_world.Run(6.6);
    EXPECT_EQ(Playing(), "Loop1 Loop2 ");
}

}
