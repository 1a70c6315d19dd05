#include "common/services/BackgroundController.h"

#include "common/base/Log.h"
#include "engine/core/World.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"

namespace common {

REGISTER_COMPONENT(BackgroundController, savePrefsOnPause)

void BackgroundController::OnCreated()
{
    pauseTime = DateTime::LocalNow();
    engine::World::Current().OnBackground.Add(this, &BackgroundController::GoToBackground);
    engine::World::Current().OnReturn.Add(this, &BackgroundController::ComeBack);
}

double BackgroundController::dynamicSessionTimeoutSec() const
{
    return engine::ActiveScene().Name() == "Lobby" ? 300 : 180;
}

void BackgroundController::GoToBackground()
{
    pauseTime = DateTime::LocalNow();
    Log(Format("Application paused, time: {0}", pauseTime));
    if (savePrefsOnPause)
        engine::data::Preferences::Instance().Save();
    OnGoingToBackground.Raise();
}

void BackgroundController::ComeBack()
{
    const DateTime now = DateTime::LocalNow();
    const TimeSpan away = now - pauseTime;
    pauseTime = now;
    Log(Format("Application resumed, time: {0}, interval: {1} sec", now, away.TotalSeconds()));
    Return(away);
}

void BackgroundController::ForceSessionTimeout()
{
    Return(TimeSpan::FromSeconds(dynamicSessionTimeoutSec() + 1));
}

void BackgroundController::Return(TimeSpan away)
{
    const bool timedOut = away.TotalSeconds() >= dynamicSessionTimeoutSec();
    OnBackFromBackground.Raise(timedOut, away);
    if (timedOut)
        OnSessionTimeout.Raise();
}

}
