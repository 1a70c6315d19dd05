#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupBase.h"

namespace cardGames {

// Holds a place in the popup queue while a full-screen ad is shown. It draws nothing itself.
class IMSInterstitialPopup final : public PopupBase {
    COMPONENT(IMSInterstitialPopup)

public:
    void Init(MarketingData::ZonePointer zone); // null reports no impression
    void Show(PopupManager* manager) override;
    void OnClose() override {} // It closes with the ad.

private:
    void OnInterstitialStarted();
    void OnInterstitialClosed(bool shownSuccessfully);

    MarketingData::ZonePointer m_iZone;
    bool m_isAdDue = false; // not when the popup comes back from behind another
};

}
