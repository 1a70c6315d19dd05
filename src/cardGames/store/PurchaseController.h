#pragma once

#include "common/store/Cashier.h"
#include "common/store/PurchaseTrackingData.h"
#include "common/store/Purchaser.h"
#include "foundation/GrowingPause.h"

namespace cardGames {

// How a purchase ended.
struct PurchaseResult {
    bool success = false;
    StorePackage package{};
    std::string transaction{}; // of a failed recovery
    std::optional<PurchaseFailReason> failReason{};
    bool latePayment = false; // nobody knows yet; the purchase may still complete
    bool recovery = false;    // no view waits for it, as for a purchase of an earlier run
    bool isReported = false;  // the player has read why it failed, such as a lost session
    bool isCredited = false;  // by an attempt whose answer was lost; the next login tells the goods
    int64_t newCoinsBalance = -1;
    std::shared_ptr<IMSGoodsList> goods{};
};

// Sells the packages of the store and of the offers through the platform's purchase service, and has the
// server credit them. A purchase is confirmed to the platform only after that, so none can get lost.
// Views buy through CashierController; they come here for prices.
class PurchaseController final : public Component, public SingleInstance<PurchaseController> {
    COMPONENT(PurchaseController)

public:
    // Raised exactly once for each MakePurchase, and for each purchase that is recovered.
    Event<const PurchaseResult&> OnPurchaseCompletedCallback;
    // The platform has completed the purchase that MakePurchase has begun, and the server has yet to credit
    // it.
    Event<> PaymentMade;
    // This player has paid for something that the server has yet to credit.
    bool IsPurchaseComing() const;

    // A purchase that has ended with latePayment is not paid after all.
    Event<PurchaseFailReason> LatePaymentFailed;

    // --- products
    // The store has named its prices. Until then, those in US dollars stand in for them.
    static inline Event<> PricesArrived;
    void InitPurchaser(std::shared_ptr<Cashier> cashier); // after the login; null if it brought no store
    void UpdatePurchaser(std::shared_ptr<Cashier> newCashier = {}); // null keeps the cashier
    // For a package of a feature. It is registered at the next update.
    void AddExternalPackage(const std::string& key, const std::string& external);
    const std::map<std::string, std::string>& ExternalPackages() const { return m_externalPackages; }
    // Returns "4.99" for "com.vantrellgames.marrowfell.4.99_coins_3".
    static std::optional<std::string> ExtractPriceFromExternalId(std::string_view externalId);
    std::string GetLocalizedPrice(const std::string& priceUsd, const StorePackage& package) const;
    std::string GetLocalizedPrice(float priceUsd, const StorePackage& package) const;
    // Returns the crossed-out price of an offer, in the currency of its present price.
    std::string GetFormerPrice(float formerUsd, const StorePackage& package) const;

    // --- buying, one purchase at a time
    void MakePurchase(const StorePackage& package, const PurchaseTrackingData& purchaseTrackingData);
    // Credited, and waiting for their receipt. What a popup sells and shows itself is not among them.
    std::vector<GoodsPointer> lastGoodsList;
    bool IsUncredited(const std::string& transaction) const { return m_uncredited.contains(transaction); }

    // --- refreshing the store
    Event<> OnStoreRefreshed;
    double TimeUntilUpdate() const { return m_timeUntilUpdate; } // in seconds
    void TestUpdateIMS() { SendUpdateRequest(); }

protected:
    void OnCreated() override;

private:
    struct Started {
        StorePackage package;
        PurchaseTrackingData trackingData{};
    };
    // A completed purchase that the server has not credited yet.
    struct Uncredited {
        Started purchase;
        std::string account; // of the player who gets it
        int failures = 0;
        bool isTold = false;
        GrowingPause pause{10, 600};
        double nextAttempt = 0; // in real time
    };

    Purchaser::Definitions GenerateProductDefinitions();
    std::string ProductIdOf(const StorePackage& package) const;
    std::optional<Product> ProductOf(const StorePackage& package) const;
    Routine CheckPurchaserResponse();

    Routine AwaitPlatform();
    void OnPlatformFailed(PurchaseFailReason reason, const std::string& pendingTransaction);
    static void KeepPendingPackage(const Started& refused, bool isPendingNow);
    void OnPlatformCompleted(const Product& product);
    void Credit(const Product& product, const Started& purchase, bool recovery);
    void OnCreditedBefore(const Product& product, const StorePackage& package, bool recovery);
    void Confirm(const Product& product);
    void OnNotCredited(const Product& product, bool recovery, bool isReported);

    void CheckTimeToUpdate();
    Routine CountDownToUpdate();
    Routine RefreshAfter(double seconds);
    void SendUpdateRequest();
    void OnUpdateFailed();

    std::shared_ptr<Cashier> m_cashier;
    std::unique_ptr<Purchaser> m_purchaser;
    bool m_useLocalizedPrices = true;
    mutable bool m_hasGuessedPrices = false;
    std::set<std::string> m_confirmed;                       // transactions of this run
    std::map<std::string, std::string> m_externalPackages;   // store product ids by package
    std::map<std::string, std::string> m_externalPackageIds; // the same for all that were ever registered

    std::optional<Started> m_started; // until the platform has answered
    Routine m_platformWait;
    std::map<std::string, Uncredited> m_uncredited; // by transaction

    double m_timeUntilUpdate = 0;
    GrowingPause m_pauseAfterFailure{60, 600}; // of an update
    Routine m_nextAttempt;                     // after a failure, until another cashier comes
    Routine m_refresh;                         // after a prize
    double m_lastCredit = -1e9;                // The answer to a purchase brings the store's page.
    Routine m_updateTimer;
};

}
