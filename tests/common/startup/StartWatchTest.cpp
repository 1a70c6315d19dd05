/*
 * Checks the reports about a lobby that is late and about idle players. The fixture collects the
 * types of the sent reports in m_sent, in their order, and the tests let game time pass and
 * compare that text. It is not cleared within a test, so an expected text holds the earlier
 * reports too.
 */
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
            logger.Get(), [this](const std::string& type, const auto&...) { m_sent += type + " "; });
        m_watch = engine::SceneObject::Make("watch")->Add<StartWatch>();
        // ReportsPlayersWhoDoNothing relies on both values: a swipe is no activity, and an absence
        // of more than 5 seconds ends the watch.
        Load(engine::data::Json::Object({{"isLobbySwipeCountAsActivity", false},
                                         {"StopActivityLogOnBackFromBackgroundAfterSeconds", 5}}));
    }

    engine::Ref<StartWatch> m_watch;
    std::string m_sent;
};

TEST_F(StartWatchTest, ReportsALobbyThatDoesNotCome)
{
    m_watch->StartLoginTimers();
    m_world.Run(15);
    EXPECT_EQ(m_sent, "NoLobby10Sec ");
    m_watch->StopLoginTimers();
    m_world.Run(30);
    EXPECT_EQ(m_sent, "NoLobby10Sec ");
    // A new start counts from zero again. Of the 50 seconds only the marks at 10 and 20 are
    // reported.
    m_watch->StartLoginTimers();
    m_world.Run(50);
    EXPECT_EQ(m_sent, "NoLobby10Sec NoLobby10Sec NoLobby20Sec ");
}

TEST_F(StartWatchTest, ReportsPlayersWhoDoNothing)
{
    m_watch->StartActivityTimer();
    m_watch->ActionHappened("LobbySwipe"); // doesn't count
    m_world.Run(21);
    EXPECT_EQ(m_sent, "NoActivity_20 ");
    m_watch->StartActivityTimer();
    // This ends the watch instead of starting it anew; otherwise a report would come 20 seconds
    // later, within the 21.
    m_watch->ActionHappened("BannerPressed");
    m_world.Run(21);
    EXPECT_EQ(m_sent, "NoActivity_20 ");

    m_watch->StartActivityTimer();
    BackgroundController::Instance()->OnBackFromBackground.Raise(false,
                                                                 engine::data::TimeSpan::FromSeconds(6));
    m_world.Run(21); // not reported after so long
    EXPECT_EQ(m_sent, "NoActivity_20 ");
}

}
