/*
 * Drives the ads service for interstitials and rewarded videos, with the state of each kind in its
 * own Slot. Once the service is up both kinds are loaded, and a failed load is retried after a
 * pause. A show normally runs from Show through OnDisplayed to OnHidden, where EndShow frees the
 * slot, loads the next ad and answers the caller. A display error, an exception or a timeout leads
 * to EndShow as well, but with false. The reward takes its own path: ShowRewardVideo stores it in
 * m_payout, and OnRewarded hands it out.
 */
#include "cardGames/platform/ads/AppLovinAdController.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSInteractionZone.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/platform/consent/PrivacyConsent.h"
#include "common/services/SoundsController.h"
#include "engine/device/Analytics.h"

namespace cardGames {

using engine::device::Ads;
using engine::device::Analytics;

namespace {

const std::string logPrefix = "AppLovinAdController - ";

std::string Configured(const char* name)
{
    return Deployment::Current().services["ads"][name].Text();
}

bool IsRewarded(const Ads::Ad& ad)
{
    return ad.kind == Ads::Kind::Rewarded;
}

void LogAd(const char* message, const Ads::Ad& ad)
{
    Log(logPrefix + Format("{0}. Placement: {1}, network: {2}, revenue: {3} ({4})", message, ad.placement,
                           ad.network, ad.revenue, ad.revenuePrecision));
}

void LogFailure(const char* message, const Ads::Failure& failure)
{
    LogError(logPrefix + Format("{0}. Error: {1}, code: {2}, network error: {3}", message, failure.message,
                                failure.code, failure.networkResponses));
}

// The server hears only of interstitials.
void ReportImpression(const Ads::Ad& ad, bool isClosed, const std::optional<std::string>& error = {})
{
    // Without a signed-in user nothing is sent. The impression counts as successful when no error
    // is given.
    if (const auto user = ModelManager::Instance()->user; user && !IsRewarded(ad))
        CommManager::Instance()->VideoImpression(user->userId, isClosed, !error, std::nullopt, error);
}

void Tell(const std::string& refusal)
{
    PopupManager::Instance()->ShowMessagePopup(refusal, PopupManager::AddMode::ShowAndKeepVisible);
}

void SetSegmentation(Ads& service, const User& user)
{
    // The date is counted back from now: with daysFromReg at 10 it is this time of day ten days
    // ago, so it is exact to the day at best.
    const auto registered = DateTime::UtcNow() - TimeSpan::FromDays(user.daysFromReg);
    service.SetUserId(std::to_string(user.userId));
    service.SetExtraParameter("level", std::to_string(user.GetLevel()));
    service.SetExtraParameter("isPaying", user.userType == User::UserType::Paying ? "1" : "0");
    service.SetExtraParameter("userCreationDate", std::to_string(registered.UnixSeconds()));
    service.SetExtraParameter("uvs_level", std::to_string(user.uvsLevel));
    service.SetExtraParameter("activity_level", std::to_string(user.activityLevel));
}

}

REGISTER_COMPONENT(AppLovinAdController)

void AppLovinAdController::OnCreated()
{
    // Where there is no ads service nothing is subscribed, and Initialize then answers false.
    const auto service = Ads::Instance();
    if (!service)
        return;
    service->Initialised.Add(this, &AppLovinAdController::OnSdkInitialized);
    service->Loaded.Add(this, &AppLovinAdController::OnLoaded);
    service->LoadFailed.Add(this, &AppLovinAdController::OnLoadFailed);
    service->Displayed.Add(this, &AppLovinAdController::OnDisplayed);
    service->DisplayFailed.Add(this, &AppLovinAdController::OnDisplayFailed);
    service->Clicked.Add(this, &AppLovinAdController::OnClicked);
    service->RevenuePaid.Add(this, &AppLovinAdController::OnRevenuePaid);
    service->Rewarded.Add(this, &AppLovinAdController::OnRewarded);
    service->Hidden.Add(this, &AppLovinAdController::OnHidden);
}

bool AppLovinAdController::MayShowAds()
{
    return !Configured("key").empty() && PrivacyConsent::Current().adsConsent;
}

// --- starting

void AppLovinAdController::Initialize(Callback<bool> onInitialized)
{
    const auto service = Ads::Instance();
    const auto user = ModelManager::Instance()->user;
    // The user is needed as well as the consent, because the segmentation below is built from
    // their data.
    if (!service || !user || !MayShowAds())
        return onInitialized(false);
    if (service->IsInitialised())
        return onInitialized(true);
    m_waitingForSdk.push_back(std::move(onInitialized));
    // The first caller starts the service. Later ones find the list already occupied and just wait
    // for the same answer.
    if (m_waitingForSdk.size() > 1)
        return;

    Log(logPrefix + "Initializing AppLovin SDK");
    try {
        // The key and the segmentation are set before the start, so that they are in place when
        // the first ads are requested.
        service->SetKey(Configured("key"));
        SetSegmentation(*service, *user);
        service->Initialise();
    } catch (const std::exception& error) {
        LogError(logPrefix + "Exception raised during AppLovin SDK initialization: " + error.what());
        // An exception takes the same way as a reported failure, so every waiting caller is
        // answered and the list is emptied. A later Initialize can then try again.
        OnSdkInitialized(false, false);
    }
}

void AppLovinAdController::OnSdkInitialized(bool success, bool isTestDevice)
{
    if (success) {
        Log(logPrefix + "AppLovin SDK initialized successfully");
        if (isTestDevice)
            Log(logPrefix + "Test device identified");
        Load(Kind::Interstitial);
        Load(Kind::Rewarded);
    } else {
        LogError(logPrefix + "Failed to initialize AppLovin SDK");
    }
    // The list is emptied before the callbacks run. One that calls Initialize again therefore adds
    // to a fresh list and not to the one being walked.
    for (const auto& waiting : std::exchange(m_waitingForSdk, {}))
        waiting(success);
}

bool AppLovinAdController::IsInitialized() const
{
    return Ads::Instance() && Ads::Instance()->IsInitialised();
}

// --- loading

bool AppLovinAdController::IsReady(Kind kind) const
{
    // A running ad of either kind makes both kinds unavailable, so two ads can't be started on top
    // of each other.
    return IsInitialized() && MayShowAds() && !m_rewarded.isShowing && !m_interstitial.isShowing &&
           Ads::Instance()->IsReady(kind);
}

void AppLovinAdController::Load(Kind kind)
{
    Ads::Instance()->Load(kind, Configured(kind == Kind::Rewarded ? "rewardedId" : "interstitialId"));
}

Routine AppLovinAdController::LoadLater(Kind kind, double seconds)
{
    co_await RealSeconds(seconds);
    Load(kind);
}

void AppLovinAdController::OnLoaded(const Ads::Ad& ad)
{
    LogAd(IsRewarded(ad) ? "Loaded a rewarded video" : "Loaded an interstitial", ad);
    Slot& slot = SlotOf(ad.kind);
    // A success starts the retry pauses from the beginning and lets the next failure be reported
    // again.
    slot.pause.Reset();
    slot.hasFailed = false;
    // The flag isn't cleared here or at the end of a show, so the server gets the ad data of the
    // first load of each kind and not of the later ones.
    if (!std::exchange(slot.isReportedToServer, true))
        CommManager::Instance()->SendRequest(
            CardGamesCommands::SendAdData(IsRewarded(ad) ? "RV" : "I", ad.revenue, ad.revenuePrecision));
}

void AppLovinAdController::OnLoadFailed(const Ads::Ad& ad, const Ads::Failure& failure)
{
    Slot& slot = SlotOf(ad.kind);
    // In a row of failures the first is logged and reported, and the others just schedule the next
    // try. Otherwise a device without a network would fill the log.
    if (!std::exchange(slot.hasFailed, true)) {
        LogFailure(IsRewarded(ad) ? "Failed to load a rewarded video" : "Failed to load an interstitial",
                   failure);
        ReportImpression(ad, false, failure.message);
    }
    // The pause grows from one failure to the next, within the limits of 2 and 64 set in the Slot.
    // The slot holds the routine while it waits.
    slot.retry = LoadLater(ad.kind, slot.pause.Next());
}

// --- showing

void AppLovinAdController::ShowRewardVideo(const std::string& source, Bonus::BonusTypes bonusTypes,
                                           Callback<> onRewardVideoShown, Closed onRewardVideoClosed,
                                           ZonePointer iZone, PopupManager::AddMode bonusAddMode)
{
    Log(logPrefix +
        Format("Showing Rewarded Video, Source: {0}, Bonus Code: {1}, iZone: {2}, Video Available: {3}",
               source, int(bonusTypes), iZone ? iZone->id : "", IsRewardVideoAvailable()));
    const auto bonus = ModelManager::Instance()->FindBonus(bonusTypes, 0);
    // A refusal answers the caller with false before anything is stored, so a payout that is still
    // open stays as it was.
    if (!bonus || !bonus->isEntitled) {
        Tell("No video brings a bonus at the moment. Please come back later.");
        return onRewardVideoClosed(false);
    }
    constexpr const char* noneIsReady = "No video is ready at the moment. Please try again in a minute.";
    if (bonus->isBeingClaimed) { // The server couldn't tell the next claim from this one.
        Tell(noneIsReady);
        return onRewardVideoClosed(false);
    }
    if (!IsRewardVideoAvailable()) {
        LogError(logPrefix +
                 "Tried to show rewarded video while the SDK is not initialized or the ad is not "
                 "ready, placement: " +
                 source + ".");
        Tell(noneIsReady);
        return onRewardVideoClosed(false);
    }
    // The popup that offered the video does not come back after the reward.
    if (iZone && iZone->location == "P1")
        bonusAddMode = PopupManager::AddMode::ShowAndRemove;
    // Stored before the show starts, because the reward event itself carries neither the bonus nor
    // the zone. It replaces a payout that was left over from a video watched without a reward.
    m_payout = {bonusTypes, std::move(iZone), bonusAddMode};
    Show(Kind::Rewarded, source, std::move(onRewardVideoShown), std::move(onRewardVideoClosed));
}

void AppLovinAdController::ShowInterstitial(const std::string& source, Callback<> onInterstitialShown,
                                            Closed onInterstitialClosed)
{
    Log(logPrefix + Format("Showing Interstitial Video, Source: {0}, Video Available: {1}", source,
                           IsInterstitialAvailable()));
    if (!IsInterstitialAvailable()) {
        LogError(logPrefix +
                 "Tried to show interstitial while the SDK is not initialized or the ad is not "
                 "ready, placement: " +
                 source);
        return onInterstitialClosed(false);
    }
    Show(Kind::Interstitial, source, std::move(onInterstitialShown), std::move(onInterstitialClosed));
    // This also runs when the show has failed inside the call and its closed callback has already
    // been answered.
    SoundsController::Instance()->CleanAllSFXChannels();
}

void AppLovinAdController::Show(Kind kind, const std::string& source, Callback<> shown, Closed closed)
{
    // The slot is filled before the service is called, since a failure can end the show within
    // that call, and EndShow needs the callback and the flag by then.
    Slot& slot = SlotOf(kind);
    slot.shown = std::move(shown);
    slot.closed = std::move(closed);
    slot.isShowing = true;
    slot.displayWatch = WatchDisplay(kind);
    slot.waiting = Waiting::Begin(displayTimeout);
    try {
        Ads::Instance()->Show(kind, source);
    } catch (const std::exception& error) {
        LogError(logPrefix +
                 Format("Got an exception when trying to show {0} video, placement: {1},\n error: {2}",
                        kind == Kind::Rewarded ? "reward" : "Interstitial", source, error.what()));
        EndShow(kind, false);
    }
}

Routine AppLovinAdController::WatchDisplay(Kind kind)
{
    // OnDisplayed and EndShow stop this routine, so the lines below run when neither came within
    // the 5 seconds.
    co_await Seconds(displayTimeout);
    LogError(logPrefix + "The ad did not appear");
    EndShow(kind, false);
}

void AppLovinAdController::EndShow(Kind kind, bool wasPlayed)
{
    Slot& slot = SlotOf(kind);
    // Cleared before the caller is answered, because IsReady would otherwise refuse an ad that the
    // callback wants to show next.
    slot.isShowing = false;
    slot.shown = {};
    slot.waiting = {};
    slot.displayWatch.Stop();
    // A rewarded video was asked for, so its failure needs an explanation. A failed interstitial
    // passes without a message.
    if (!wasPlayed && kind == Kind::Rewarded)
        Tell("The video did not start. Please try again later.");
    Load(kind);
    // The callback is taken out of the slot before it runs. If it starts another show, that show's
    // own callback stays in the slot.
    std::exchange(slot.closed, {})(wasPlayed);
}

void AppLovinAdController::OnDisplayed(const Ads::Ad& ad)
{
    LogAd(IsRewarded(ad) ? "Reward video shown" : "Interstitial ad video shown", ad);
    ReportImpression(ad, false);
    // Tracked on display for both kinds of ad, whereas OnRevenuePaid logs an analytics event for
    // rewarded videos alone.
    TrackingManager::Instance()->TrackAdRevenue(
        {ad.network, "AppLovin", ad.revenue, "USD",
         ToJson({{"ad_unit", ad.unitId}, {"placement", ad.placement}})});
    // The timeout covers the wait for the ad and not its length, so it ends here and a 30-second
    // video can play through. isShowing stays set until EndShow.
    Slot& slot = SlotOf(ad.kind);
    slot.waiting = {};
    slot.displayWatch.Stop();
    std::exchange(slot.shown, {})();
}

void AppLovinAdController::OnDisplayFailed(const Ads::Ad& ad, const Ads::Failure& failure)
{
    LogFailure(IsRewarded(ad) ? "Cannot play Reward video" : "Cannot play Interstitial video", failure);
    ReportImpression(ad, false, failure.message);
    EndShow(ad.kind, false);
}

void AppLovinAdController::OnClicked(const Ads::Ad& ad)
{
    LogAd(IsRewarded(ad) ? "Reward video was clicked" : "Interstitial ad video was clicked", ad);
}

// The revenue is a number, so this event does not go through the AnalyticsController.
void AppLovinAdController::OnRevenuePaid(const Ads::Ad& ad)
{
    // Interstitials are left out here, and without consent to analytics the event is dropped, not
    // kept for later.
    if (!IsRewarded(ad) || !PrivacyConsent::Current().analyticsConsent)
        return;
    const Json impression = Json::Object({{"ad_platform", "AppLovin"},
                                          {"ad_source", ad.network},
                                          {"ad_unit_name", ad.unitId},
                                          {"ad_format", ad.format},
                                          {"value", ad.revenue},
                                          {"currency", "USD"}});
    engine::Guarded(&typeid(*this), "OnRevenuePaid",
                    [&] { Analytics::Instance()->LogEvent(Analytics::adImpressionEvent, impression); });
}

void AppLovinAdController::OnRewarded(const Ads::Reward& reward)
{
    Log(logPrefix + Format("Reward video was rewarded. Reward: {0} {1}", reward.amount, reward.label));
    // Taking the payout out makes one video pay once: a second reward event finds nothing. EndShow
    // doesn't touch it, so the reward may come before or after the ad is hidden, as long as no
    // other rewarded video has started.
    if (const auto payout = std::exchange(m_payout, std::nullopt))
        OnRewardedVideoServed.Raise(payout->bonusType, payout->zone, payout->addMode);
}

void AppLovinAdController::OnHidden(const Ads::Ad& ad)
{
    LogAd(IsRewarded(ad) ? "Reward video closed" : "Interstitial ad video closed", ad);
    ReportImpression(ad, true);
    // Closing the ad counts as played even if it brought no reward. The closed callback's true is
    // therefore no proof of a bonus; OnRewardedVideoServed is.
    EndShow(ad.kind, true);
}

}
