/*
 * Connects the game to the attribution service and copies named events to analytics. Calls to the
 * services run inside Track, which tests consent and turns an exception into a log entry.
 * AppsFlyerStartTracking prepares the service for a player, installs the callback for links, and
 * closes the pair of events that SendAppsFlyerThirdPartyLoginStarted may have opened. One-time
 * marks and counters are kept as values of the player in StateController, outside this object.
 */
#include "common/platform/analytics/TrackingManager.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/models/CommonUser.h"
#include "common/platform/consent/PrivacyConsent.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "engine/device/Analytics.h"

#include <algorithm>

namespace common {

using engine::device::Analytics;
using engine::device::Attribution;

namespace {

constexpr int authorisationSeconds = 20;

// Runs a call to a service if the player allows it, and logs its failure after the given text.
void Track(LogLevel level, const std::string& failure, const std::function<void()>& call)
{
    if (!PrivacyConsent::Current().analyticsConsent)
        return;
    // The call runs before Track returns, which is what lets the callers capture their arguments
    // by reference.
    try {
        call();
    } catch (const std::exception& error) {
        (level == LogLevel::Error ? LogError : Log)(failure + error.what(), Module::General);
    }
}

}

REGISTER_COMPONENT(TrackingManager)

void TrackingManager::OnFirstFrame()
{
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this, &TrackingManager::ApplySettings);
}

void TrackingManager::ApplySettings()
{
    // Events are copied to analytics by default, both before the settings have loaded and when
    // they lack this one.
    m_sendAppsFlyerEventsToFirebase =
        LocalDataController::Instance()->GetSettingAsBool("SendAppsFlyerEventsToFirebase", true);
}

void TrackingManager::AppsFlyerStartTracking(int userId, Callback<const DeepLink&> onOneLinkCallback)
{
    // If the player has refused analytics, none of this runs: the callback is not stored, so
    // callers must not wait for it.
    Track(LogLevel::Log, "Error while initializing appsflyer:\n", [&] {
        Log("Starting the attribution service");
        const auto service = Attribution::Instance();
        // The key, the customer id and the handler for links are in place before Start, so a link
        // reported from then on finds its callback.
        service->Initialise(Deployment::Current().services["attribution"]["key"].Text());
        service->WaitForAuthorisation(authorisationSeconds);
        service->SetCustomerId(std::to_string(userId));
        m_onDeepLinkCallback = std::move(onOneLinkCallback);
        // This method runs again at the next login. Without the removal the handler would be added
        // a second time.
        service->OnDeepLink.Remove(this, &TrackingManager::OnDeepLink);
        service->OnDeepLink.Add(this, &TrackingManager::OnDeepLink);
        service->Start();
        service->StartAdRevenue();
        // Reads and clears the flag in one step, so one announced sign-in yields one closing
        // event, and a later login without an announcement yields none.
        if (std::exchange(m_isCLPreLoginCalled, false))
            AppsFlyerTrackEvent("CL_THIRD_PARTY_LOGIN_POST");
    });
}

void TrackingManager::OnDeepLink(const DeepLink& link)
{
    m_onDeepLinkCallback(link);
}

void TrackingManager::SetFirebaseUserProperties(const CommonUser& user)
{
    Track(LogLevel::Error, "Cannot set firebase user params. ", [&] {
        const auto service = Analytics::Instance();
        service->SetUserId(std::to_string(user.userId));
        service->SetUserProperty("Level", std::to_string(user.GetLevel()));
        service->SetUserProperty("UVS", std::to_string(user.uvsLevel));
        service->SetUserProperty("ActivityLevel", std::to_string(user.activityLevel));
    });
}

void TrackingManager::AppsFlyerTrackEvent(const std::string& name, const EventParameters& eventParams)
{
    Track(LogLevel::Log, "Cannot track appsflyer event: ", [&] {
        Attribution::Instance()->SendEvent(name, ToJson(eventParams));
        // Reached only if SendEvent has not thrown, so an event that the attribution service
        // rejects with an exception is not copied either.
        if (m_sendAppsFlyerEventsToFirebase)
            AnalyticsController::Instance()->LogEvent(name, eventParams);
    });
}

void TrackingManager::AppsFlyerTrackOneTimeEvent(const std::string& eventName)
{
    Log("Tracking once: " + eventName);
    const auto state = StateController::Instance();
    if (state->ExtractUserIntValue(eventName) != 0)
        return;
    // The mark is set before sending and whatever the consent, which makes this at most once: an
    // event that was refused or failed is not tried again.
    state->StoreUserIntValue(eventName, 1, false);
    AppsFlyerTrackEvent(eventName);
}

void TrackingManager::AppsFlyerTrackIncrementalEvent(const std::string& eventName, int eventValue,
                                                     const std::vector<int>& eventMilestones,
                                                     bool incremental)
{
    Log(Format("Tracking a count: {0}, {1}", eventName, eventValue));
    const auto state = StateController::Instance();
    state->StoreUserIntValue(eventName, eventValue, incremental);
    // Reads the counter back, because an incremental store can leave a value other than
    // eventValue. With milestones 5 and 10, a counter that moves from 4 to 5 sends the name
    // followed by 5, while a jump from 4 to 11 sends nothing.
    const int counter = state->ExtractUserIntValue(eventName);
    if (std::ranges::count(eventMilestones, counter) > 0)
        AppsFlyerTrackEvent(eventName + std::to_string(counter));
}

void TrackingManager::AppsFlyerTrackPurchase(const std::string& priceUsd)
{
    // Goes straight to the service instead of through AppsFlyerTrackEvent, so purchases are not
    // copied to analytics from here.
    Track(LogLevel::Error, "Cannot send AppsFlyer event: ", [&] {
        Attribution::Instance()->SendEvent(
            "af_purchase", ToJson({{"af_currency", "USD"}, {"af_revenue", priceUsd}, {"af_quantity", "1"}}));
    });
}

void TrackingManager::TrackAdRevenue(const Attribution::AdRevenue& revenue)
{
    Track(LogLevel::Error,
          Format("Reporting AppsFlyerAdRevenue, networkName: {0}, revenue: {1}. ", revenue.network,
                 revenue.amount),
          [&] { Attribution::Instance()->LogAdRevenue(revenue); });
}

void TrackingManager::SendAppsFlyerThirdPartyLoginStarted()
{
    const auto service = Attribution::Instance();
    // Before the service is initialised neither event of the pair is sent, as the flag stays unset
    // and the next start finds nothing to close.
    if (!service || !service->IsInitialised())
        return;
    m_isCLPreLoginCalled = true;
    AppsFlyerTrackEvent("CL_THIRD_PARTY_LOGIN_PRE");
}

std::optional<std::string> OneLinkHandler::GetOneLinkBonusToken(const TrackingManager::DeepLink& link)
{
    // Any status but Found gives no token. The value of a found link is passed on as it stands,
    // even if it is empty.
    if (link.status != Attribution::LinkStatus::Found) {
        Log(Format("No link has led to the game: {0}", link.status));
        return std::nullopt;
    }
    return link.value;
}

}
