#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/rewards/PurchaseWatch.h"
#include "common/goods/IMSGoodsList.h"
#include "common/store/StorePackage.h"
#include "foundation/MarketingCodes.h"

namespace rummy {

// Raises the marketing events of features. A player who is offered what a feature's screen lacks comes back
// to that screen, which then shows what he has bought.
class FeatureOffers : public Owner {
public:
    // Some events first leave the feature's screen, and reopen it when the last popup has closed.
    void TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering);
    // Runs the action of the only banner at the location. It logs an error if there is none, or several.
    void ExecuteActionByLocation(const std::string& iZoneLocation);
    void StopListeningOnPurchaseEvents();

    // Returns the number of the gem store for the feature whose items are on offer, or -1.
    int GetGemStoreIndex() const { return m_offerAgain ? m_lastGemStore : -1; }

private:
    void ListenOnPurchaseEvents(std::function<void()> offerAgain);
    void OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods);
    void OnExchangeCompleted(const GoodsPointer& goods);

    bool m_isSubscribed = false;
    std::function<void()> m_offerAgain; // set while a purchase would belong to the feature
    int m_lastGemStore = -1;
    std::optional<PurchaseWatch> m_watch; // the feature's screen shows what was bought
};

}
