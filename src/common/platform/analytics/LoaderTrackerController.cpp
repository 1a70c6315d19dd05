/*
 * Reports how far a start of the game has got. Reach passes a milestone to the tracker, if one
 * exists; the tracker ignores it unless it lies beyond the last, logs it, and posts a small JSON
 * report. The answer changes no state: a failure only leaves a note on the console.
 */
#include "common/platform/analytics/LoaderTrackerController.h"

#include "common/base/Deployment.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/services/StateController.h"
#include "engine/core/Console.h"
#include "engine/data/Preferences.h"
#include "engine/device/Machine.h"
#include "engine/net/HttpClient.h"

namespace common {

using engine::data::Preferences;
using namespace engine::net;

namespace {

constexpr int timeout = 30;

Json MakeReport(int eventId)
{
    const int version =
        FormatUtils::VersionToVersionCode(engine::device::Machine::Instance()->Info().appVersion);
    // The member iNu is 1 until the lobby has been entered on this device, then 0.
    Json report = Json::Object({{"ver", version},
                                {"plm", StateController::GetPlatformCode()},
                                {"iNu", int(!LoaderTrackerController::HasSeenLobby())},
                                {"eId", eventId}});
    std::string deviceId = StateController::Instance()->GetDeviceId();
    // If the state controller has no id, the stored one is used. With neither, dId is left out
    // rather than sent empty.
    if (deviceId.empty())
        deviceId = Preferences::Instance().Text("device_id");
    if (!deviceId.empty())
        report.Set("dId", deviceId);
    return report;
}

void OnAnswer(const HttpResponse& response)
{
    // Integer division keeps the hundreds: 204 gives 2 and passes, 304 gives 3 and counts as a
    // failure.
    if (response.outcome != HttpResponse::Outcome::Answered || response.status / 100 != 2)
        engine::console::Write(
            engine::console::Level::Note,
            "Error sending loader tracking event: " +
                (response.error.empty() ? Format("status {0}", response.status) : response.error));
}

}

REGISTER_COMPONENT(LoaderTrackerController)

void Reach(Milestone milestone)
{
    if (const auto tracker = LoaderTrackerController::Instance())
        tracker->TrackLoaderEvent(milestone);
}

bool LoaderTrackerController::HasSeenLobby()
{
    return Preferences::Instance().Int(seenLobbyKey) != 0;
}

void LoaderTrackerController::TrackLoaderEvent(Milestone milestone)
{
    const int eventId = int(milestone);
    // Relies on milestones being numbered in the order of the start. After 5, another 5 or a late
    // 3 is ignored. As the last id begins at 0, a milestone needs a positive number to be
    // reported.
    if (eventId <= m_lastEventId)
        return;
    // Stored before the checks below, so a milestone is used up even if there is no address or
    // client, or the post fails.
    m_lastEventId = eventId;
    // The device id is a guest's credential, so it stays out of the log.
    Log(Format("Milestone {0} of the start after {1:0.00} seconds", eventId, Clock::RealNow()));
    const std::string& url = Deployment::Current().funnelUrl;
    if (url.empty() || !HttpClient::Instance())
        return;
    HttpClient::Instance()->Send(
        {.method = HttpRequest::Method::Post,
         .kind = HttpRequest::Kind::Extra,
         .url = url,
         .headers = {{"Content-Type", "application/json"}, {"Cache-Control", "no-cache"}},
         .body = MakeReport(eventId).Write(),
         .timeout = timeout},
        OnAnswer);
}

}
