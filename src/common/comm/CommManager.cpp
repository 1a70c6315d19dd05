/*
 * Signs the player in at the main backend and watches over the session. A LoginRequest collects
 * the device's data and turns into a JSON body, which Login sends. The first login that succeeds
 * starts a coroutine, and this compares the client's last communication with the clock until the
 * time for a timeout has come.
 */
#include "common/comm/CommManager.h"

#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "engine/core/Clock.h"
#include "engine/device/Machine.h"
#include "engine/scene/Members.h"
#include "engine/scene/World.h"

namespace common {

namespace {

// Both are in seconds. Since the check comes once a minute, the event can be about a minute late.
constexpr double sessionTimeout = 3600;
constexpr double betweenChecks = 60;

// Leaves the key out instead of sending an empty value.
void SetIfKnown(Json& body, const char* key, const std::string& value)
{
    if (!value.empty())
        body.Set(key, value);
}

}

REGISTER_COMPONENT(CommManager)

LoginRequest LoginRequest::OfThisDevice()
{
    const auto& machine = engine::device::Machine::Instance()->Info();
    return {.deviceId = StateController::Instance()->GetDeviceId(),
            .forVendorId = StateController::GetVendorId(),
            .platform = StateController::GetPlatformCode(),
            .appVersion = FormatUtils::VersionToVersionCode(machine.appVersion),
            .deviceModel = machine.model};
}

Json LoginRequest::Body() const
{
    Json body = Json::Object({{"dId", deviceId},
                              {"aVId", forVendorId},
                              {"plm", platform},
                              {"aVn", appVersion},
                              {"dMl", deviceModel},
                              {"uOt", engine::Clock::LocalOffset()}}); // what is daily changes at midnight
    // The id is sent whenever a person is given, while the other details are left out if they are
    // empty.
    if (facebook) {
        body.Set("eUy", facebook->id);
        SetIfKnown(body, "fNe", facebook->firstName);
        SetIfKnown(body, "lNe", facebook->lastName);
        SetIfKnown(body, "mNe", facebook->middleName);
        SetIfKnown(body, "eml", facebook->email);
        SetIfKnown(body, "ger", facebook->gender);
        SetIfKnown(body, "eUTn", facebook->token);
    }
    SetIfKnown(body, "eUy2", appleUserId);
    SetIfKnown(body, "eUTn2", appleToken);
    // Names and email use the same keys as those from Facebook; the id and the token have their
    // own.
    if (google) {
        body.Set("eUy3", google->id);
        SetIfKnown(body, "fNe", google->firstName);
        SetIfKnown(body, "lNe", google->lastName);
        SetIfKnown(body, "eml", google->email);
        SetIfKnown(body, "eUTn3", google->token);
    }
    if (trackingInfo)
        body.Set("tIo", trackingInfo);
    SetIfKnown(body, "bTn", bonusToken);
    SetIfKnown(body, "mId", fbMessengerId);
    body.Set("eTSs", attStatus);
    return body;
}

CommManager::CommManager() : m_client(Deployment::Current().mainBackend)
{
    // These names must match the command strings of the requests exactly, such as "login" in Login
    // below.
    m_client.logIgnoreCommands = {"clientExceptionLogger"};
    m_client.shortTimeoutCommands = {"getContestsDynamicData", "clientExceptionLogger"};
    m_client.setsDate = true;
    m_client.sessionFreeCommands = {"login", "saveLog"};
    engine::World::Current().OnQuit.Add(&m_client, &RestClient::SendHeldBack);
}

void CommManager::SetLoginToken(const std::string& token)
{
    // The client gets the token first, so a listener that reads LoginToken() sees the new one.
    m_client.SetLoginToken(token);
    OnLoginTokenChanged.Raise(token);
}

void CommManager::Login(const LoginRequest& login, const Owner* owner,
                        std::function<void(const Response&)> completed)
{
    // WhileAlive wraps only the caller's function, not the start of the session check.
    const auto respond = [this,
                          completed = WhileAlive(owner, std::move(completed))](const Response& response) {
        // A later login finds the check running and must not add another, which would raise the
        // event a second time.
        if (response.Succeeded() && !m_sessionCheck.IsRunning())
            m_sessionCheck = CheckSessionTimeout();
        completed(response);
    };
    // Has to come before Body(), which reads the local offset from the clock.
    engine::Clock::EnterNewZone();
    SendRequest(
        {.command = "login", .requestData = login.Body(), .failsQuietly = true, .onResponse = respond});
    // Only the first attempt carries the old token.
    SetLoginToken(foundation::duringLogin);
}

void CommManager::VideoImpression(int userId, int videoStart, int status,
                                  const std::optional<std::string>& imsMetaData,
                                  const std::optional<std::string>& errorMsg)
{
    if (!LocalDataController::Instance()->GetSettingAsBool("SendVideoImpressionData", false))
        return;
    Json body = Json::Object({{"uId", userId}, {"vSe", videoStart}, {"sts", status}});
    // A text that is present but empty is sent, unlike in a login's body.
    if (errorMsg)
        body.Set("msg", *errorMsg);
    if (imsMetaData)
        body.Set("mDa", *imsMetaData);
    // Without onResponse the caller doesn't learn whether the report arrived.
    m_client.SendRequest(
        {.command = "trackVideoImpressions", .requestData = body, .movesGoods = false, .failsQuietly = true});
}

// If the last communication was at 100, checks up to 3700 do nothing; the next one raises the
// event and stores 100 in toldFor. Further checks stay silent until a new communication changes
// that time. While nobody listens, toldFor isn't set, so a listener added later is still told.
Routine CommManager::CheckSessionTimeout()
{
    double toldFor = -1;
    for (;; co_await RealSeconds(betweenChecks)) {
        const double heard = m_client.LastCommunication();
        if (heard == toldFor || Clock::RealNow() <= heard + sessionTimeout || SessionTimeOut.IsEmpty())
            continue;
        toldFor = heard;
        SessionTimeOut.Raise();
    }
}

}
