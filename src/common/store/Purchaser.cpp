/*
 * Stands between the game and a PlatformStore: calls go down to m_store, and its answers come back
 * through the Listener methods, which turn them into events. InitPurchaser registers the first
 * products; those that UpdatePurchaser gets too early wait in m_uninitProducts until the store is
 * ready and no purchase is being handled. m_handlingPurchases lets one completed purchase through
 * at a time. OnPurchaseCompleted sets it, and LeavePending, which ConfirmPurchase also calls,
 * clears it.
 */
#include "common/store/Purchaser.h"

#include "common/base/Log.h"

namespace common {

namespace {

void Note(std::string_view text)
{
    Log(text, Module::IAP);
}

// Returns the products that were not in the list yet.
Purchaser::Definitions AddNew(Purchaser::Definitions& list, const Purchaser::Definitions& products)
{
    Purchaser::Definitions added;
    for (const ProductDefinition& product : products) {
        // The search runs over the growing list, so an id that occurs twice in products is added
        // once.
        if (std::ranges::find(list, product.id, &ProductDefinition::id) == list.end()) {
            list.push_back(product);
            added.push_back(product);
        }
    }
    return added;
}

}

// --- products

void Purchaser::InitPurchaser(const Definitions& consumableProducts)
{
    if (IsInitialized())
        return;
    Note(Format("Purchaser initializing with {0} products...", consumableProducts.size()));
    m_products = consumableProducts;
    m_uninitProducts.clear();
    m_store->Initialize(m_products, this);
}

void Purchaser::OnInitialized()
{
    // Set before the waiting products are handled, as UpdatePurchaser would otherwise put them
    // back into the queue.
    m_isInitialized = true;
    Note("Purchaser initialized successfully");
    HandleUninitializedProducts();
    ProductsArrived.Raise();
}

void Purchaser::OnInitializeFailed(const std::string& reason)
{
    LogError("Purchaser initialization failed. Error: " + reason, Module::IAP);
    // The count starts at 1 for the first try, so a limit of 4 leaves three more. Failed fetches
    // of additional products end here too and use up the same count.
    if (m_initRetryNum >= mostInitialisations)
        return LogError("Purchaser cannot initialize. Purchasing will be unavailable.", Module::IAP);
    Note(Format("Purchaser trying to initialize again. Try num: {0}", ++m_initRetryNum));
    m_store->Initialize(m_products, this);
}

void Purchaser::UpdatePurchaser(const Definitions& consumableProducts)
{
    if (!IsInitialized() || m_handlingPurchases) {
        Note("Cannot update purchaser - not initialized or handling purchases, will try later...");
        AddNew(m_uninitProducts, consumableProducts);
        return;
    }
    // m_products takes the new ones before the fetch, so an initialization after a failed fetch
    // asks for them as well.
    const Definitions added = AddNew(m_products, consumableProducts);
    if (added.empty())
        return;
    Note(Format("Purchaser updating with {0} additional products...", added.size()));
    m_store->FetchAdditionalProducts(added,
                                     WhileAlive(this, [this](const std::optional<std::string>& failure) {
                                         if (failure)
                                             return OnInitializeFailed(*failure);
                                         Note("Purchaser: Additional products fetched successfully");
                                         ProductsArrived.Raise();
                                     }));
}

void Purchaser::HandleUninitializedProducts()
{
    if (m_uninitProducts.empty())
        return;
    Note(Format("Purchaser updating {0} uninitialized products...", m_uninitProducts.size()));
    // The queue is emptied before the call, because UpdatePurchaser fills it again if a purchase
    // is still being handled.
    UpdatePurchaser(std::exchange(m_uninitProducts, {}));
}

std::optional<Product> Purchaser::GetProductMetadataById(const std::string& externalId) const
{
    return IsInitialized() ? m_store->FindProduct(externalId) : std::nullopt;
}

// --- buying

void Purchaser::PurchaseProduct(const std::string& productId, const std::string& account)
{
    TryToPurchase(productId, account);
}

// The texts are taken by value because the coroutine may go on after the caller's strings are
// gone.
Task<> Purchaser::TryToPurchase(std::string productId, std::string account)
{
    for (int attempt = 1;; ++attempt) {
        Note(Format("Purchaser: Purchase of {0} started. Try num {1}", productId, attempt));
        if (const auto product = GetProductMetadataById(productId); product && product->isAvailable) {
            m_store->StartPurchase(productId, account);
            Note("Purchaser: Product " + productId + " found, initiating purchase...");
            co_return;
        }
        const auto reason = IsInitialized() ? PurchaseFailReason::ProductUnavailable
                                            : PurchaseFailReason::PurchasingUnavailable;
        Note(Format("Purchaser: Purchase product {0} failed. Product is not available, reason: {1}",
                    productId, reason));
        // With five attempts and 2 seconds between them, Failed comes about 8 seconds after the
        // first attempt. If the product appears meanwhile, its purchase starts and the earlier
        // tries are only logged.
        if (attempt == maxRetryIfNotInitialized) {
            Failed.Raise(reason, "");
            co_return;
        }
        co_await RealSeconds(retryDelayIfNotInitialized);
    }
}

void Purchaser::OnPurchaseCompleted(const Product& product)
{
    // A purchase that comes while another is being handled is dropped here without an answer. It
    // stays unconfirmed, so the store has to deliver it again.
    if (std::exchange(m_handlingPurchases, true))
        return;
    Note(Format("Purchaser: {0} is paid, not credited yet. Transaction: {1}", product.definition.id,
                product.transactionId));
    Completed.Raise(product);
}

void Purchaser::OnPurchaseFailed(const std::optional<Product>& product, PurchaseFailReason reason)
{
    Note(Format("Purchaser: Purchase failed for {0}. Reason: {1}", product ? product->definition.id : "",
                reason));
    const bool isPendingNow = product && reason == PurchaseFailReason::ExistingPurchasePending;
    Failed.Raise(reason, isPendingNow ? product->transactionId : "");
}

void Purchaser::ConfirmPurchase(const Product& product)
{
    m_store->ConfirmPendingPurchase(product);
    Note(Format("Purchase confirmed for product: {0}, transaction: {1}", product.definition.id,
                product.transactionId));
    LeavePending();
}

void Purchaser::LeavePending()
{
    // The flag is cleared first, or UpdatePurchaser would queue the waiting products again.
    m_handlingPurchases = false;
    HandleUninitializedProducts();
}

void Purchaser::RestorePurchases()
{
    if (!IsInitialized())
        return;
    const bool isSupported = m_store->RestoreTransactions([](bool result) {
        Note(Format(
            "RestorePurchases continuing: {0}. If no further messages, no purchases available to restore.",
            result));
    });
    Note(isSupported
             ? "RestorePurchases started ..."
             : "RestorePurchases FAIL. Not supported on this platform. Current = " + m_store->PlatformName());
}

}
