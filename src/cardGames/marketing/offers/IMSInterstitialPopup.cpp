/*
 * Keeps a place in the popup queue for as long as an ad runs. Init arms a flag and the first Show
 * uses it up to start the ad; the ad's start reports the zone's impression and its end closes the
 * popup. If no ad is ready, the popup hides at once and reports nothing.
 */
#include "cardGames/marketing/offers/IMSInterstitialPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(IMSInterstitialPopup)

static const OfferPopup<IMSInterstitialPopup> interstitial("IA");

void IMSInterstitialPopup::Init(MarketingData::ZonePointer zone)
{
    m_iZone = std::move(zone);
    m_isAdDue = true;
}

void IMSInterstitialPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Cleared before the ad starts, so a later Show does not start another.
    if (!std::exchange(m_isAdDue, false))
        return;
    const auto ads = AppLovinAdController::Instance();
    if (!ads->IsInterstitialAvailable()) {
        LogWarning("No advertisement is ready", Module::IMS);
        return HideThis();
    }
    ads->ShowInterstitial("IMSInterstitialPopup", {this, &IMSInterstitialPopup::OnInterstitialStarted},
                          {this, &IMSInterstitialPopup::OnInterstitialClosed});
}

void IMSInterstitialPopup::OnInterstitialStarted()
{
    if (m_iZone)
        IMSController::Instance()->FireImpressionTracking(*m_iZone);
}

void IMSInterstitialPopup::OnInterstitialClosed(bool)
{
    // The result is ignored, because the place in the queue has to be freed after a failed ad too.
    HideWhenInFront();
}

}
