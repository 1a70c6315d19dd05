/*
 * Plays the part of a platform store with a dialog and a file. StartPurchase puts a product into
 * m_offered and opens the dialog; a button then closes it and either reports a failure or has
 * Accept add the purchase to m_pending and save it. Deliver reports the pending purchases that are
 * not deferred, round after round, until ConfirmPendingPurchase removes them. Initialize must come
 * first, since it sets the listener that gets these reports.
 */
#include "common/store/TestStore.h"

#include "common/base/Log.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/core/Jobs.h"
#include "engine/data/Crypto.h"
#include "engine/data/Files.h"
#include "engine/data/Numbers.h"
#include "engine/data/Random.h"

namespace common {

REGISTER_COMPONENT(TestStore, m_dialog, m_coveredSpinner, m_price, m_productName, Buy, Cancel, Decline,
                   LeavePending)

namespace {

constexpr double redeliveryInterval = 15;

// A plain checksum is enough: the test store charges nothing, and only the local server accepts its receipts.
std::string ReceiptFor(const Product& product)
{
    return engine::data::ToHex(
        engine::data::Sha1("test-store:" + product.definition.id + ':' + product.transactionId));
}

Product ToProduct(const ProductDefinition& definition)
{
    // The text "4.99" gives the shown price "$4.99" and the number 4.99. A text that can't be
    // parsed gives false as the second value and 0 as the price.
    const auto price = engine::data::ParseNumber<double>(definition.priceText);
    return {definition, price.has_value(), '$' + definition.priceText, "USD", price.value_or(0)};
}

}

// --- products

void TestStore::Initialize(const Definitions& products, Ref<Listener> listener)
{
    m_listener = std::move(listener);
    Register(products);
    Load();
    // The answer is posted, so the listener is not called from within Initialize. OnInitialized
    // comes before the delivery, which may bring purchases left from an earlier run.
    engine::Post(WhileAlive(this, [this] {
        m_listener->OnInitialized();
        m_delivery = Deliver(0);
    }));
}

void TestStore::FetchAdditionalProducts(const Definitions& products,
                                        std::function<void(std::optional<std::string>)> done)
{
    Register(products);
    engine::Post([done = std::move(done)] { done(std::nullopt); });
}

void TestStore::Register(const Definitions& products)
{
    // A known id gets the new definition, so registering a product again updates its price.
    for (const ProductDefinition& definition : products)
        m_products.insert_or_assign(definition.id, ToProduct(definition));
}

std::optional<Product> TestStore::FindProduct(const std::string& id) const
{
    const auto found = m_products.find(id);
    return found == m_products.end() ? std::nullopt : std::optional(found->second);
}

// --- pending purchases

void TestStore::Load()
{
    m_pending.clear();
    try {
        for (const Json& entry : Json::Parse(engine::data::ReadFile(pendingFile).value_or("[]"))) {
            Product product =
                ToProduct({entry["product"].Text(), entry["price"].Text(), entry["package"].Text()});
            product.transactionId = entry["transaction"].Text();
            product.receipt = entry["receipt"].Text();
            product.account = entry["account"].Text();
            // The file holds no deferred mark, so a purchase that was left pending is delivered
            // after the next start.
            m_pending.push_back({product});
        }
    } catch (const Error& error) {
        LogError(std::string("The test store cannot read its pending purchases: ") + error.what(),
                 Module::IAP);
    }
}

bool TestStore::Save() const
{
    Json list = Json::Array();
    for (const auto& [product, isDeferred] : m_pending) {
        list.Add(Json::Object({{"product", product.definition.id},
                               {"price", product.definition.priceText},
                               {"package", product.definition.packageId},
                               {"transaction", product.transactionId},
                               {"receipt", product.receipt},
                               {"account", product.account}}));
    }
    try {
        engine::data::WriteFile(pendingFile, list.Write());
        return true;
    } catch (const Error& error) {
        LogError(std::string("The test store cannot save its pending purchases: ") + error.what(),
                 Module::IAP);
        return false;
    }
}

Routine TestStore::Deliver(double delay)
{
    co_await RealSeconds(delay);
    // The condition also ends the loop for an empty list, so the routine stops when nothing is
    // left or only deferred purchases are. Buy and ConfirmPendingPurchase start it anew.
    while (!std::ranges::all_of(m_pending, &Pending::isDeferred)) {
        const auto pending = m_pending; // the listener may confirm one
        for (const auto& [product, isDeferred] : pending)
            if (!isDeferred)
                m_listener->OnPurchaseCompleted(product);
        co_await RealSeconds(redeliveryInterval);
    }
}

void TestStore::ConfirmPendingPurchase(const Product& product)
{
    std::erase_if(m_pending,
                  [&](const Pending& each) { return each.product.transactionId == product.transactionId; });
    Save(); // If that fails, the purchase comes again at the next start, and the server knows it.
    // A new delivery offers the remaining purchases without waiting out the 15 seconds between two
    // rounds.
    m_delivery = Deliver(0);
}

// --- the dialog

void TestStore::StartPurchase(const std::string& id, const std::string& account)
{
    const auto product = FindProduct(id);
    // Deferred purchases count too, so an account can't buy a product again while its payment is
    // pending. Another account can.
    const bool isUnconfirmed = std::ranges::any_of(m_pending, [&](const Pending& each) {
        return each.product.definition.id == id && each.product.account == account;
    });
    if (!product || !product->isAvailable) {
        Fail(product, PurchaseFailReason::ProductUnavailable);
    } else if (m_offered || isUnconfirmed) {
        Fail(product, PurchaseFailReason::ExistingPurchasePending);
    } else {
        m_offered = product;
        m_offered->account = account;
        m_price->SetText(product->localizedPrice);
        m_productName->SetText("Package " + product->definition.packageId);
        ShowDialog(true);
    }
}

Routine TestStore::Fail(std::optional<Product> product, PurchaseFailReason reason)
{
    // The wait keeps the listener from being called inside StartPurchase or the handler of a
    // button.
    co_await NextFrame();
    m_listener->OnPurchaseFailed(product, reason);
}

// A spinner that turned behind the dialog would have every frame drawn for nothing.
void TestStore::ShowDialog(bool show)
{
    m_dialog->SetActive(show);
    if (m_coveredSpinner)
        m_coveredSpinner->SetActive(!show);
    // The back key must not close the popup behind the dialog.
    if (const auto backKey = AndroidBackButtonListener::Instance())
        show ? backKey->Capture(this, [this] { Cancel(); }) : backKey->Release(this);
}

Product TestStore::CloseDialog()
{
    ShowDialog(false);
    // Clearing m_offered lets StartPurchase open the dialog again. Without an offer value()
    // throws, so this may be called only while the dialog is open.
    return std::exchange(m_offered, std::nullopt).value();
}

// Returns nullopt, and refuses the purchase, if it can't be saved. A crash would lose it.
std::optional<Product> TestStore::Accept(bool isDeferred)
{
    Product product = CloseDialog();
    product.transactionId = std::to_string(Clock::UnixSeconds()) + "." + engine::data::NewUuid();
    // The receipt is a hash over the product id and the transaction, so the transaction must be
    // set first.
    product.receipt = ReceiptFor(product);
    m_pending.push_back({product, isDeferred});
    if (Save())
        return product;
    // The purchase was added at the end, so this takes back just that one.
    m_pending.pop_back();
    Fail(product, PurchaseFailReason::CannotBeSaved);
    return std::nullopt;
}

void TestStore::Buy()
{
    if (Accept(false))
        m_delivery = Deliver(0);
}

void TestStore::Cancel()
{
    Fail(CloseDialog(), PurchaseFailReason::UserCancelled);
}

void TestStore::Decline()
{
    Fail(CloseDialog(), PurchaseFailReason::PaymentDeclined);
}

void TestStore::LeavePending()
{
    // The accepted product carries its transaction, so the failure can name the payment that
    // became pending.
    if (const auto product = Accept(true))
        Fail(product, PurchaseFailReason::ExistingPurchasePending);
}

}
