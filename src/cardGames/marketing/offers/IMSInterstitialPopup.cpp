#include "cardGames/marketing/offers/IMSInterstitialPopup.h"

#include "cardGames/platform/ads/AppLovinAdController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(IMSInterstitialPopup)

void IMSInterstitialPopup::Describe(Members<IMSInterstitialPopup>&) {}

void IMSInterstitialPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (std::exchange(m_wasShown, true)) // It has come back from behind another popup.
        return;
    const auto ads = AppLovinAdController::Instance();
    if (!ads->IsInterstitialAvailable()) {
        LogError("No interstitial available", Module::IMS);
        return HideThis();
    }
    ads->ShowInterstitial("IMSInterstitialPopup", {this, &IMSInterstitialPopup::OnInterstitialStarted},
                          {this, &IMSInterstitialPopup::OnInterstitialClosed});
}

void IMSInterstitialPopup::OnInterstitialStarted()
{
    if (iZone)
        IMSController::Instance()->FireImpressionTracking(*iZone);
}

void IMSInterstitialPopup::OnInterstitialClosed(bool)
{
    HideWhenInFront();
}

}
