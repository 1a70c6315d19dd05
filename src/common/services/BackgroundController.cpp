/*
 * Measures how long the game was in the background and tells listeners whether that was too long.
 * GoToBackground stores the local time, ComeBack subtracts it from the current time, and Return
 * compares the result with the limit of the active scene and raises the events.
 * ForceSessionTimeout enters at Return with a made-up time.
 */
#include "common/services/BackgroundController.h"

#include "common/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

namespace common {

REGISTER_COMPONENT(BackgroundController, m_savePrefsOnPause)

void BackgroundController::OnCreated()
{
    m_pauseTime = DateTime::LocalNow();
    engine::World::Current().OnBackground.Add(this, &BackgroundController::GoToBackground);
    engine::World::Current().OnReturn.Add(this, &BackgroundController::ComeBack);
}

double BackgroundController::DynamicSessionTimeoutSec() const
{
    return engine::ActiveScene().Name() == "Lobby" ? 300 : 180;
}

void BackgroundController::GoToBackground()
{
    m_pauseTime = DateTime::LocalNow();
    Log(Format("Application paused, time: {0}", m_pauseTime));
    if (m_savePrefsOnPause)
        engine::data::Preferences::Instance().Save();
    OnGoingToBackground.Raise();
}

void BackgroundController::ComeBack()
{
    const DateTime now = DateTime::LocalNow();
    const TimeSpan away = now - m_pauseTime;
    // Restarts the measurement, so a second return without a pause between them does not count the
    // same absence again.
    m_pauseTime = now;
    Log(Format("Application resumed, time: {0}, interval: {1} sec", now, away.TotalSeconds()));
    Return(away);
}

void BackgroundController::ForceSessionTimeout()
{
    // One second over the limit: 301 in the lobby, 181 elsewhere.
    Return(TimeSpan::FromSeconds(DynamicSessionTimeoutSec() + 1));
}

void BackgroundController::Return(TimeSpan away)
{
    const bool timedOut = away.TotalSeconds() >= DynamicSessionTimeoutSec();
    // Listeners hear of the return first and of the time-out second.
    OnBackFromBackground.Raise(timedOut, away);
    if (timedOut)
        OnSessionTimeout.Raise();
}

}
