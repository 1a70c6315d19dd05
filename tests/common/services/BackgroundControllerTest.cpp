/*
 * Checks that a long absence ends the session and that the back key stays quiet until the settings
 * are loaded. The first test raises the world's events for leaving and returning, with real time
 * passed between them, and collects what the controller tells as words. The second presses the key
 * before and after a load, and the third looks at what a setting changes.
 */
#include "common/services/BackgroundController.h"

#include "SettingsTest.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Input.h"

using common::AndroidBackButtonListener;
using common::BackgroundController;
using engine::data::Json;
using engine::data::TimeSpan;

TEST_F(WorldTest, ASessionEndsAfterALongAbsence)
{
    const auto background = engine::SceneObject::Make("background")->Add<BackgroundController>();
    std::string heard;
    background->OnGoingToBackground.Add(&*background, [&] { heard += "away "; });
    background->OnBackFromBackground.Add(&*background, [&](bool timedOut, TimeSpan away) {
        heard += std::to_string(int(away.TotalSeconds())) + (timedOut ? " late " : " ");
    });
    background->OnSessionTimeout.Add(&*background, [&] { heard += "over "; });

    const auto leaveFor = [&](double seconds) {
        heard.clear();
        m_world.OnBackground.Raise();
        // Just the clock moves on; the test does not run the world during the absence.
        engine::Clock::PassReal(seconds);
        m_world.OnReturn.Raise();
        return heard;
    };
    EXPECT_EQ(leaveFor(179), "away 179 ");
    EXPECT_EQ(leaveFor(180), "away 180 late over ");
    // With the lobby as the active scene the limit rises from 180 to 300 seconds, and reaching it
    // exactly counts as too long.
    engine::SetActiveScene(engine::AddScene("Lobby", 1));
    EXPECT_EQ(leaveFor(299), "away 299 ");
    EXPECT_EQ(leaveFor(300), "away 300 late over ");
    heard.clear();
    background->ForceSessionTimeout();
    // No new absence came before this; 301 is one second past the limit of 300.
    EXPECT_EQ(heard, "301 late over ");
}

TEST_F(SettingsTest, TheBackKeyWaitsForTheSettings)
{
    engine::ui::Input input(m_world);
    const auto key = engine::SceneObject::Make("back")->Add<AndroidBackButtonListener>();
    int presses = 0;
    key->BackButtonClicked.Add(&*key, [&] { ++presses; });
    // Returns the total so far, not the result of this one press.
    const auto press = [&] {
        input.PressKey(engine::render::Key::Back);
        m_world.Step();
        return presses;
    };
    m_world.Step();
    EXPECT_EQ(press(), 0);
    EXPECT_TRUE(Logged("Back button click detected"));
    Load(Json::Object());
    EXPECT_EQ(press(), 1);
}

TEST_F(SettingsTest, SettingsTurnTheBackKeyOff)
{
    engine::ui::Input input(m_world);
    const auto key = engine::SceneObject::Make("back")->Add<AndroidBackButtonListener>();
    Load(Json::Object({{"BackButtonClosing", false}}));
    EXPECT_FALSE(key->backButtonClosing);
}
