#pragma once

#include "common/platform/analytics/AnalyticsController.h"
#include "engine/device/Attribution.h"
#include "foundation/Callback.h"

namespace common {

class CommonUser;

// The game's side of the attribution service: events, milestones that are counted for each player, purchases,
// and the links of campaigns. Nothing is sent if the player has refused analytics, and no operation throws.
class TrackingManager final : public Component,
                              public SingleInstance<TrackingManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(TrackingManager)

public:
    using DeepLink = engine::device::Attribution::DeepLink;

    // Runs after each login.
    void AppsFlyerStartTracking(int userId, Callback<const DeepLink&> onOneLinkCallback);
    void SetFirebaseUserProperties(const CommonUser& user);

    // These three are mirrored to analytics.
    void AppsFlyerTrackEvent(const std::string& name, const EventParameters& eventParams = {});
    void AppsFlyerTrackOneTimeEvent(const std::string& eventName);
    // Sends the name followed by a milestone when the player's counter lands exactly on that milestone.
    void AppsFlyerTrackIncrementalEvent(const std::string& eventName, int eventValue,
                                        const std::vector<int>& eventMilestones, bool incremental);

    void AppsFlyerTrackPurchase(const std::string& priceUsd);
    void TrackAdRevenue(const engine::device::Attribution::AdRevenue& revenue);
    // Announces a sign-in at another service. The next start of the tracking reports its end.
    void SendAppsFlyerThirdPartyLoginStarted();

    // This platform has no prompt for a tracking permission.
    static void ShowATT(const Callback<>& onATTDone) { onATTDone(); }
    static int GetATTAuthorizationStatus() { return 0; } // not determined

protected:
    void OnFirstFrame() override;

private:
    void ApplySettings();
    void OnDeepLink(const DeepLink& link);

    Callback<const DeepLink&> m_onDeepLinkCallback;
    bool m_sendAppsFlyerEventsToFirebase = true;
    bool m_isCLPreLoginCalled = false;
};

class OneLinkHandler {
public:
    // Logs why a link has no token.
    static std::optional<std::string> GetOneLinkBonusToken(const TrackingManager::DeepLink& link);
};

}
