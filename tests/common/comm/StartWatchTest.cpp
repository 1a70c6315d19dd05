/*
 * Runs a StartWatch in a test world and gathers the types of the logs it sends, so one string
 * shows which reports came and in what order.
 */
#include "common/comm/StartWatch.h"

#include "common/comm/ServerNotices.h"
#include "common/comm/Settings.h"
#include "engine/WorldTest.h"

using namespace common::comm;

namespace {

class StartWatchTest : public WorldTest {
protected:
    StartWatchTest()
    {
        Notices.SendLog = [this](const std::string& type, const std::string&) { sent += type + " "; };
        Settings.GetSettingAsBool = [](const std::string& key, bool) {
            return key != "isLobbySwipeCountAsActivity";
        };
    }
    ~StartWatchTest() override
    {
        Notices = notices;
        Settings = settings;
    }

    // These copies are made before the constructor body replaces the shared hooks, and the
    // destructor puts them back for later tests.
    const ServerNotices notices = Notices;
    const ServerSettings settings = Settings;
    engine::Ref<StartWatch> watch = engine::SceneObject::Make("watch")->Add<StartWatch>();
    std::string sent;
};

TEST_F(StartWatchTest, ReportsALobbyThatDoesNotCome)
{
    watch->StartLoginTimers();
    // After 15 only the first limit is passed. LoginEnded stops the second one, and a new start
    // counts from zero, so 50 brings both reports once.
    world.Run(15);
    EXPECT_EQ(sent, "NoLobby10Sec ");
    watch->LoginEnded();
    world.Run(30);
    EXPECT_EQ(sent, "NoLobby10Sec ");
    watch->StartLoginTimers();
    world.Run(50);
    EXPECT_EQ(sent, "NoLobby10Sec NoLobby10Sec NoLobby20Sec ");
}

TEST_F(StartWatchTest, ReportsPlayersWhoDoNothing)
{
    watch->StartActivityTimer();
    watch->ActionHappened("LobbySwipe"); // doesn't count
    world.Run(21);
    EXPECT_EQ(sent, "NoActivity_20 ");
    watch->StartActivityTimer();
    watch->ActionHappened("BannerPressed");
    world.Run(21);
    EXPECT_EQ(sent, "NoActivity_20 ");

    Settings.GetSettingAsInt = [](const std::string&, int) { return 5; };
    // The limit is now 5, yet running 10 after the return reports nothing, because the long stay
    // in the background has ended the watch.
    watch->StartActivityTimer();
    world.OnBackground();
    engine::Clock::PassReal(60);
    world.OnReturn(); // after so long nobody can tell
    world.Run(10);
    EXPECT_EQ(sent, "NoActivity_20 ");
}

}
