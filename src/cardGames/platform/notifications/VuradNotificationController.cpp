/*
 * Plans one local reminder when the game goes to the background, and takes it back if the player
 * returns before it is due. Init loads the stored counters and the settings and connects the two
 * background handlers. Going out runs the checks and then Remind, which books the reminder in
 * advance: the daily count rises and the time of the last reminder moves to now. Coming back
 * reverses that booking while the delay is still running. The stored count, the stored time and
 * the two time members therefore have to change together.
 */
#include "cardGames/platform/notifications/VuradNotificationController.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Random.h"

namespace cardGames {

namespace {

struct Reminder {
    // Follows the nickname directly, so it brings its own comma.
    const char* titleEnding;
    const char* body;
};
// One is chosen at random, so each must be true at any time.
constexpr Reminder reminders[] = {
    {", the cards are dealt", "A seat is free at the inn."},
    {", your seat is free", "Take it whenever you like."},
    {", the lamps are lit", "There is always a light at the inn."},
    {", there is a table for you", "One match before supper?"},
    {", see you tomorrow?", "Every day in a row pays more."},
    {", the fire is warm", "The stock is full, and the cards are cut."},
    {", the inn is open", "Come in and take a seat."},
    {", a match?", "The cards are shuffled."},
    {", have you seen the board?", "New missions hang there every day."},
    {", how about a round?", "It is quickly played."},
};

CardGamesStateController& State()
{
    return *CardGamesStateController::Instance();
}

}

REGISTER_COMPONENT(VuradNotificationController)

void VuradNotificationController::OnCreated()
{
    NotificationController::OnCreated();
    // What is pending, and the choice that the push service knows, may be another player's.
    LobbyLife::SignedIn.Add(this, &VuradNotificationController::PlanAgain);
}

void VuradNotificationController::Init()
{
    // Init may run again for another player. The handlers are added once, or one departure would
    // be handled twice, while everything below is loaded afresh on each call.
    if (!std::exchange(m_isInitialised, true)) {
        const auto background = BackgroundController::Instance();
        background->OnGoingToBackground.Add(this, &VuradNotificationController::OnGoingToBackground);
        background->OnBackFromBackground.Add(this, &VuradNotificationController::OnBackFromBackground);
    }
    m_activatedNotificationTime = State().GetLastLocalNotificationTime();
    Log(Format("Reminders shown today: {0}", State().GetLocalPushDailyCount()));

    const auto settings = LocalDataController::Instance();
    m_interval = TimeSpan::FromMinutes(settings->GetSettingAsInt("LocalPushIntervalTimeMinutesV2", 2));
    m_delay = TimeSpan::FromSeconds(settings->GetSettingAsInt("LocalPushDelayTimeSecV2", 10));
    m_dailyLimit = settings->GetSettingAsInt("LocalPushDailyLimitV2", 10);
    m_minLevel = settings->GetSettingAsInt("localPushMinLevelV2", 10);
}

void VuradNotificationController::OnGoingToBackground()
{
    const auto user = ModelManager::Instance()->user;
    if (!user || user->GetLevel() < m_minLevel || !State().GetNotificationSetting())
        return;
    if (goingOutsideNoNotification)
        Log("No reminder: the game itself has opened another program");
    else if (State().GetLocalPushDailyCount() >= m_dailyLimit)
        Log("No reminder: there were enough today");
    else if (DateTime::LocalNow() - m_activatedNotificationTime <= m_interval)
        Log("No reminder: the last one is too recent");
    else if (!m_isLocalPushPaused)
        Remind(user->Nickname());
}

void VuradNotificationController::Remind(const std::string& nickname)
{
    // Counted now, because nothing here runs when the notification fires.
    State().ChangeLocalPushCount(State().GetLocalPushDailyCount() + 1);
    m_activatedNotification = true;
    // The old time is kept for a withdrawal. If the last reminder was at 12:00 and it is now
    // 12:30, an early return puts 12:00 back.
    m_previousNotificationTime = std::exchange(m_activatedNotificationTime, DateTime::LocalNow());
    State().SetLastLocalNotificationTime(m_activatedNotificationTime);

    const Reminder& reminder = reminders[engine::data::Random::Shared().Next(int(std::size(reminders)))];
    // The default nickname is no real name, so the title becomes, for example, "Hello, the lamps
    // are lit".
    const std::string title =
        (nickname == MAvatarModel::defaultNickName ? "Hello" : nickname) + reminder.titleEnding;
    Log(Format("A reminder is planned: {0}: {1}", title, reminder.body));
    ScheduleNotification(localLoseFocusNotificationID, m_delay, title, reminder.body);
}

void VuradNotificationController::OnBackFromBackground()
{
    // Cleared before the early return below, so that it holds for one trip only.
    goingOutsideNoNotification = false;
    // The flag is taken down in any case, so one reminder cannot be withdrawn twice. With a delay
    // of 10 seconds, a return after 9 withdraws it, and a return after 10 leaves it counted.
    if (!std::exchange(m_activatedNotification, false) ||
        DateTime::LocalNow() - m_activatedNotificationTime >= m_delay)
        return;
    // The reminder has not fired yet, so it does not count.
    m_activatedNotificationTime = m_previousNotificationTime;
    State().SetLastLocalNotificationTime(m_activatedNotificationTime);
    State().ChangeLocalPushCount(std::max(0, State().GetLocalPushDailyCount() - 1));
    Log(Format("The reminder is withdrawn. Shown today: {0}", State().GetLocalPushDailyCount()));
    CancelPendingNotifications(localLoseFocusNotificationID);
}

void VuradNotificationController::DebugClearNotificationCount()
{
    State().ChangeLocalPushCount(0);
    // A day back, so that an interval shorter than a day does not hold up the next reminder.
    m_activatedNotificationTime = DateTime::LocalNow() - TimeSpan::FromDays(1);
    m_activatedNotification = false;
    goingOutsideNoNotification = false;
}

}
