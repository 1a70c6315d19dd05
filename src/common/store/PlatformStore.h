#pragma once

#include "engine/core/Enum.h"

namespace common {

// The numbers reach the support page, and the names reach logs and analytics.
enum class PurchaseFailReason : int32_t {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
    CannotBeSaved // on this device, so nothing has been charged
};
ENUM_NAMES(PurchaseFailReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
           SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown, CannotBeSaved)

// A consumable product, as the game registers it.
struct ProductDefinition {
    std::string id;        // the store product id
    std::string priceText; // in US dollars, such as "4.99"
    std::string packageId;
};

// A product as the store knows it. One that was bought has a transaction and a receipt too.
struct Product {
    ProductDefinition definition;
    bool isAvailable = false;
    std::string localizedPrice{};
    std::string currency{};
    double price = 0;
    std::string transactionId{};
    std::string receipt{};
    std::string account{}; // of the player who has paid
};

// The in-app purchase service of a platform. It calls its listener in a later frame, never inside a call.
class PlatformStore : public SingleInstance<PlatformStore> {
public:
    class Listener {
    public:
        virtual ~Listener() = default;
        virtual void OnInitialized() = 0;
        virtual void OnInitializeFailed(const std::string& reason) = 0;
        // The purchase stays pending until it is confirmed. Until then it is delivered again from time to
        // time, and after each initialisation.
        virtual void OnPurchaseCompleted(const Product& product) = 0;
        // A payment that has been begun, and may be approved later, is reported as pending with its
        // transaction. A purchase that an earlier one stands in the way of has none.
        virtual void OnPurchaseFailed(const std::optional<Product>& product, PurchaseFailReason reason) = 0;
    };
    using Definitions = std::vector<ProductDefinition>;

    // May be called again after a failure.
    virtual void Initialize(const Definitions& products, Ref<Listener> listener) = 0;
    // `done` gets the reason of a failure, or nullopt.
    virtual void FetchAdditionalProducts(const Definitions& products,
                                         std::function<void(std::optional<std::string> failure)> done) = 0;
    virtual std::optional<Product> FindProduct(const std::string& id) const = 0;

    // Ends in exactly one call of OnPurchaseCompleted or OnPurchaseFailed. The product is reported with the
    // account, because another player may have signed in by then.
    virtual void StartPurchase(const std::string& id, const std::string& account) = 0;
    virtual void ConfirmPendingPurchase(const Product& product) = 0;
    // Delivers earlier purchases again. Returns false where the platform has no such function.
    virtual bool RestoreTransactions(std::function<void(bool success)> /*done*/) { return false; }
    virtual std::string PlatformName() const = 0;
};

}
