/*
 * Sends onboarding events through FacebookController while trackEvents is set, with the experiment
 * group before the name: group 2 and "Start" give "OF4_2_Start".
 */
#include "dormant/common/platform/analytics/OnboardingFunnelTracker.h"

#include "common/platform/signIn/FacebookController.h"
#include "common/services/ExperimentsManager.h"

namespace common {

void OnboardingFunnelTracker::LogEvent(const std::string& eventName) const
{
    if (!trackEvents)
        return;
    const int group = ExperimentsManager::Instance()->GetValue(m_expId);
    FacebookController::Instance()->LogAppEvent(Format("OF4_{0}_{1}", group, eventName), Json::Object());
}

}
