#include "common/startup/StartWatch.h"

#include "common/services/BackgroundController.h"
#include "common/services/LoggerController.h"
#include "common/services/SettingsTest.h"

using common::BackgroundController;
using common::LoggerController;
using common::StartWatch;

namespace {

class StartWatchTest : public SettingsTest {
protected:
    StartWatchTest()
    {
        engine::SceneObject::Make("services")->Add<BackgroundController>();
        const auto logger = engine::SceneObject::Make("logger")->Add<LoggerController>();
        LoggerController::SendLoggingData.Add(
            logger.Get(), [this](const std::string& type, const auto&) { sent += type + " "; });
        watch = engine::SceneObject::Make("watch")->Add<StartWatch>();
        Load(engine::data::Json::Object({{"isLobbySwipeCountAsActivity", false},
                                         {"StopActivityLogOnBackFromBackgroundAfterSeconds", 5}}));
    }

    engine::Ref<StartWatch> watch;
    std::string sent;
};

TEST_F(StartWatchTest, ReportsALobbyThatDoesNotCome)
{
    watch->StartLoginTimers();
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

    watch->StartActivityTimer();
    BackgroundController::Instance()->OnBackFromBackground(false, engine::data::TimeSpan::FromSeconds(6));
    world.Run(21); // not reported after so long
    EXPECT_EQ(sent, "NoActivity_20 ");
}

}
