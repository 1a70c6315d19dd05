#pragma once

#include "common/store/PlatformStore.h"

#include <set>

namespace common {

// The game's side of the platform's purchase service. It registers products, retries what may still
// succeed, and reports completed purchases one at a time.
class Purchaser final : public Owner, public PlatformStore::Listener {
public:
    using Definitions = PlatformStore::Definitions;

    explicit Purchaser(Ref<PlatformStore> store) : m_store(std::move(store)) {}

    // Each report must be answered with ConfirmPurchase or LeavePending before the next one comes.
    Event<const Product&> Completed;
    // With the transaction of a payment that has become pending by this attempt, or else an empty text.
    Event<PurchaseFailReason, const std::string&> Failed;

    void InitPurchaser(const Definitions& consumableProducts);
    // Adds the products that the service does not know yet, as soon as that is possible.
    void UpdatePurchaser(const Definitions& consumableProducts);
    bool IsInitialized() const { return m_isInitialized; }
    Event<> ProductsArrived;
    std::optional<Product> GetProductMetadataById(const std::string& externalId) const;

    void PurchaseProduct(const std::string& productId, const std::string& account);
    void ConfirmPurchase(const Product& product);
    void LeavePending(); // the service delivers the purchase again later
    void RestorePurchases();

    void OnInitialized() override;
    void OnInitializeFailed(const std::string& reason) override;
    void OnPurchaseCompleted(const Product& product) override;
    void OnPurchaseFailed(const std::optional<Product>& product, PurchaseFailReason reason) override;

private:
    static constexpr double retryDelayIfNotInitialized = 2;
    static constexpr int maxRetryIfNotInitialized = 5;
    static constexpr int mostInitialisations = 4;

    Task<> TryToPurchase(std::string productId, std::string account);
    void HandleUninitializedProducts();

    Ref<PlatformStore> m_store;
    Definitions m_products;
    Definitions m_uninitProducts;
    int m_initRetryNum = 1;
    bool m_isInitialized = false;
    bool m_handlingPurchases = false;
};

}
