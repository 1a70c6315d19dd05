/*
 * Sends named events with text parameters to the analytics service. The methods for purchases,
 * logins and impressions only choose a name and go through LogEvent, so its consent check and
 * error handling cover them too. Separately, a second component has the service check its
 * dependencies on the first frame and logs the outcome, which LogEvent does not consult.
 */
#include "common/platform/analytics/AnalyticsController.h"

#include "common/base/Log.h"
#include "common/platform/consent/PrivacyConsent.h"
#include "engine/device/Analytics.h"

namespace common {

using engine::device::Analytics;

namespace {

std::string Summary(const std::string& eventName, const EventParameters& parameters)
{
    std::string pairs;
    // The pairs a=1 and b=2 become "[a, 1],[b, 2]"; the first gets no comma because the text is
    // still empty.
    for (const auto& [key, value] : parameters)
        pairs += Format("{0}[{1}, {2}]", pairs.empty() ? "" : ",", key, value);
    return Format("Event name: {0}, Parameters: {1}", eventName, pairs.empty() ? "No parameters" : pairs);
}

}

Json ToJson(const EventParameters& parameters)
{
    Json object = Json::Object();
    for (const auto& [key, value] : parameters)
        object.Set(key, value);
    return object;
}

REGISTER_COMPONENT(AnalyticsController)

void AnalyticsController::LogEvent(const std::string& eventName, const EventParameters& parameters)
{
    // Consent is read anew for each event, so a change applies from the next one. A refused event
    // is dropped, not kept for later.
    if (!PrivacyConsent::Current().analyticsConsent)
        return;
    try {
        Log("Reporting Analytics event. " + Summary(eventName, parameters));
        Analytics::Instance()->LogEvent(eventName, ToJson(parameters));
    } catch (const std::exception& error) {
        Log(Format("Failed to report Analytics event. {0}, Error: {1}", Summary(eventName, parameters),
                   error.what()));
    }
}

void AnalyticsController::LogPurchase(const EventParameters& parameters)
{
    LogEvent(Analytics::purchaseEvent, parameters);
}

void AnalyticsController::LogLogin(const EventParameters& parameters)
{
    LogEvent(Analytics::loginEvent, parameters);
}

void AnalyticsController::LogImpression(const EventParameters& parameters)
{
    LogEvent(Analytics::adImpressionEvent, parameters);
}

REGISTER_COMPONENT(FirebaseManager)

void FirebaseManager::OnFirstFrame()
{
    const auto service = Analytics::Instance();
    if (!service)
        return;
    // An empty problem means success. The service is captured by value, since the answer may come
    // after this method has returned.
    service->CheckDependencies([service](const std::string& problem) {
        if (!problem.empty())
            return LogError("Could not resolve all Firebase dependencies: " + problem);
        service->SetVerbose(true);
        Log("Firebase is available");
    });
}

}
