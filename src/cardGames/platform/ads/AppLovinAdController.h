#pragma once

#include "common/base/SingletonBehaviour.h"
#include "common/popups/PopupManager.h"
#include "common/rewards/Bonus.h"
#include "engine/device/Ads.h"
#include "foundation/GrowingPause.h"

namespace common {
class IMSInteractionZone;
}

namespace cardGames {

// The game's side of the ads service. It keeps one rewarded video and one interstitial loaded, shows them,
// and reports their revenue. It tells the player when a video that they have asked for can't be shown, and
// does nothing without their consent.
class AppLovinAdController final : public Component, public SingletonBehaviour<AppLovinAdController> {
    COMPONENT(AppLovinAdController)

public:
    using ZonePointer = std::shared_ptr<IMSInteractionZone>;
    // Runs exactly once: with true when the ad was shown and closed, and inside the call if none is ready.
    using Closed = Callback<bool>;

    static constexpr double displayTimeout = 5; // an ad that has not appeared by then has failed

    // Whether ads are configured and the player allows them. Otherwise no view offers a video.
    static bool MayShowAds();

    // May be called at any time after the login. Once the service is up it answers inside the call.
    void Initialize(Callback<bool> onInitialized = {});
    bool IsInitialized() const;
    bool IsInterstitialAvailable() const { return IsReady(Kind::Interstitial); }
    bool IsRewardVideoAvailable() const { return IsReady(Kind::Rewarded); }

    // Tells the player instead if there is no such bonus for them. The source names the placement, and the
    // last arguments come back in OnRewardedVideoServed.
    void ShowRewardVideo(const std::string& source, Bonus::BonusTypes bonusTypes,
                         Callback<> onRewardVideoShown, Closed onRewardVideoClosed, ZonePointer iZone,
                         PopupManager::AddMode bonusAddMode);
    void ShowInterstitial(const std::string& source, Callback<> onInterstitialShown,
                          Closed onInterstitialClosed);

    // The player has watched a video to its end. The zone may be null.
    Event<Bonus::BonusTypes, const ZonePointer&, PopupManager::AddMode> OnRewardedVideoServed;

protected:
    void OnCreated() override;

private:
    using Ads = engine::device::Ads;
    using Kind = Ads::Kind;

    // The state of one kind of ad.
    struct Slot {
        Callback<> shown;
        Closed closed;
        Routine displayWatch;
        Waiting waiting; // until the ad appears
        Routine retry;
        GrowingPause pause{2, 64}; // before the retry
        bool hasFailed = false;    // to load, since the last ad
        bool isShowing = false;
        bool isReportedToServer = false;
    };
    struct Payout {
        Bonus::BonusTypes bonusType;
        ZonePointer zone;
        PopupManager::AddMode addMode;
    };

    Slot& SlotOf(Kind kind) { return kind == Kind::Rewarded ? m_rewarded : m_interstitial; }
    bool IsReady(Kind kind) const;
    void Load(Kind kind);
    Routine LoadLater(Kind kind, double seconds);
    void Show(Kind kind, const std::string& source, Callback<> shown, Closed closed);
    Routine WatchDisplay(Kind kind);
    void EndShow(Kind kind, bool wasPlayed);

    void OnSdkInitialized(bool success, bool isTestDevice);
    void OnLoaded(const Ads::Ad& ad);
    void OnLoadFailed(const Ads::Ad& ad, const Ads::Failure& failure);
    void OnDisplayed(const Ads::Ad& ad);
    void OnDisplayFailed(const Ads::Ad& ad, const Ads::Failure& failure);
    void OnClicked(const Ads::Ad& ad);
    void OnRevenuePaid(const Ads::Ad& ad);
    void OnRewarded(const Ads::Reward& reward);
    void OnHidden(const Ads::Ad& ad);

    Slot m_interstitial;
    Slot m_rewarded;
    std::optional<Payout> m_payout; // of the video that was shown last, until it is paid
    std::vector<Callback<bool>> m_waitingForSdk;
};

}
