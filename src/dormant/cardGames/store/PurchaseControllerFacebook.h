#pragma once

#include "cardGames/store/PurchaseController.h"

namespace cardGames {

// Sells packages through the payment dialog of the social network, for a game that runs inside its pages.
class PurchaseControllerFacebook : public Owner {
public:
    // Raised exactly once for each MakePurchase.
    Event<const PurchaseResult&> OnPurchaseCompletedCallback;

    void MakePurchase(const std::string& packageId, const std::string& cashierVersion);

private:
    void Credit(const std::string& packageId, const std::string& paymentId, const std::string& signedRequest);
};

}
