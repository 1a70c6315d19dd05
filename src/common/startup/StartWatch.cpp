/*
 * Times two phases of the start with coroutines that send a log unless they are stopped first. The
 * login timer reports twice, the activity timer once. A counted player action or a long stay in
 * the background ends the activity timer.
 */
#include "common/startup/StartWatch.h"

#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"

#include <limits>

namespace common {

REGISTER_COMPONENT(StartWatch)

void StartWatch::OnFirstFrame()
{
    BackgroundController::Instance()->OnBackFromBackground.Add(this, &StartWatch::OnBackFromBackground);
}

void StartWatch::OnBackFromBackground(bool, TimeSpan away)
{
    const int most = LocalDataController::Instance()->GetSettingAsInt(
        "StopActivityLogOnBackFromBackgroundAfterSeconds", std::numeric_limits<int>::max());
    // Without the setting the limit is the largest int, so in practice no absence stops the timer.
    if (away.TotalSeconds() > most)
        StopActivityTimer();
}

void StartWatch::StartLoginTimers()
{
    m_loginTimers = TimeLogin();
}

Routine StartWatch::TimeLogin()
{
    // The waits add up: the second pass waits another 10 seconds and so reports at 20.
    for (const int seconds : {10, 20}) {
        co_await Seconds(10);
        LoggerController::Instance()->SendLogDataToServer(
            Format("NoLobby{0}Sec", seconds),
            Format("The login has not finished after {0} seconds", seconds));
    }
}

void StartWatch::StartActivityTimer()
{
    const int seconds = LocalDataController::Instance()->GetSettingAsInt("activityTimerLength", 20);
    // A setting of 0 or less turns this timer off.
    if (seconds < 1)
        return;
    Log(Format("Waiting {0} seconds for the player's first action", seconds));
    m_activityTimer = TimeActivity(seconds);
}

Routine StartWatch::TimeActivity(int seconds)
{
    co_await RealSeconds(seconds);
    LoggerController::Instance()->SendLogDataToServer(
        Format("NoActivity_{0}", seconds), Format("The player has done nothing for {0} seconds", seconds));
}

void StartWatch::ActionHappened(const std::string& action)
{
    // After a counted action the timer no longer runs, so later ones end here. "BannerPressed" is
    // looked up as "isBannerPressedCountAsActivity", and counts if that setting is absent.
    if (!m_activityTimer.IsRunning() ||
        !LocalDataController::Instance()->GetSettingAsBool("is" + action + "CountAsActivity", true))
        return;
    Log("The player's first action: " + action);
    StopActivityTimer();
}

}
