/*
 * Keeps the platform's store supplied with products and takes payments from the player's order to
 * their credit on the server. MakePurchase notes what is being bought in m_started, the platform's
 * answer moves it to m_uncredited, and Credit asks the server for the goods. Confirm then tells
 * the platform and remembers the transaction, while a failure leaves the payment pending for
 * another attempt. Payments that no view waits for take the same path as recoveries. InitPurchaser
 * has to run before a purchase can start, and a timer asks for a new store when the present one
 * runs out.
 */
#include "cardGames/store/PurchaseController.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/notifications/VuradNotificationController.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Log.h"
#include "common/base/OrLeaveOut.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/marketing/MarketingCommands.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/ConnectionErrorHandler.h"
#include "common/popups/PopupManager.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "engine/data/Collections.h"
#include "engine/data/Numbers.h"
#include "engine/data/Random.h"

namespace cardGames {

REGISTER_COMPONENT(PurchaseController)

namespace {

constexpr auto localizedPricesExpId = "16";
constexpr std::string_view productPrefix = "com.vantrellgames.marrowfell.";
constexpr int storeRefreshEvent = 32;
const std::string pendingPackage = "PendingPackage"; // of the product that follows

constexpr double initialisationTimeout = 30;
constexpr double platformTimeout = 300; // long enough to enter a payment method
constexpr int failuresUntilTold = 3;    // of a recovery

// Takes out control characters and the marks of writing direction.
std::string WithoutInvisibleCharacters(std::string text)
{
    // The cast matters where char is signed: the bytes of a euro sign or other non-ASCII text
    // would be negative, pass as smaller than 0x20 and be erased.
    std::erase_if(text, [](char c) { return uint8_t(c) < 0x20 || c == 0x7F; });
    for (const std::string_view mark : {"\u200E", "\u200F"})
        for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at))
            text.erase(at, mark.size());
    return text;
}

// The form in which it is stored. Earlier versions of the game have written only the id.
std::string ToText(const StorePackage& package)
{
    return package.id.empty() ? "" : package.id + ',' + package.storeVersion;
}

// Returns what the player has last bought the product for. Without a stored package the server goes by the
// product.
StorePackage StoredPackage(const std::string& productId)
{
    const std::string text = StateController::Instance()->GetPurchaseDataByExtId(productId);
    // Without a comma rfind gives npos, which is cut to the length, so "abc" becomes the id with
    // an empty version. "abc,12" gives end 3, the id "abc" and the version "12". The last comma
    // counts, so an id may contain one itself.
    const size_t end = std::min(text.rfind(','), text.size());
    return {text.substr(0, end), productId, text.substr(std::min(end + 1, text.size()))};
}

Query<PurchaseResult> CreditRequest(const Product& product, const StorePackage& package,
                                    const PurchaseTrackingData& tracking)
{
    Json body = Json::Object({{"ePId", product.definition.id},
                              {"tId", product.transactionId},
                              {"rct", product.receipt},
                              {"pId", package.id},
                              {"ver", package.storeVersion},
                              {"mDa", tracking.imsMetaData},
                              {"oMDa", tracking.imsOriginMetaData},
                              {"aVe", IMSModelParser::SerializeActionValue(tracking.imsActionValue.get())},
                              {"pIx", tracking.popupIndex},
                              {"cMDa", tracking.clientMetaData}});
    if (!product.account.empty()) // The server refuses it if another player has signed in.
        body.Set("uId", product.account);
    // Without an answer the purchase stays pending and is sent again, so no login has to clear it up.
    const auto query = CardGamesCommands::Purchase({.command = "purchase",
                                                    .requestData = body,
                                                    .signRequest = true,
                                                    .movesGoods = false,
                                                    .failsQuietly = true});
    return {query.request, [read = query.read](const Json& reply) {
                const auto claim = read(reply);
                return PurchaseResult{.success = true,
                                      .newCoinsBalance = claim.newCoinsBalance,
                                      .goods = claim.bonusAwarded.goodsList};
            }};
}

// Whether the stores look alike. Not every server counts the versions of its store.
bool HasSamePackages(const Cashier& store, const Cashier& other)
{
    const auto isSame = [](const auto& a, const auto& b) {
        return a->id == b->id && a->externalId == b->externalId && a->price == b->price &&
               a->bonus == b->bonus && a->goodsList->GivesSameAs(*b->goodsList);
    };
    return store.cashierVersion == other.cashierVersion &&
           std::ranges::equal(store.cashierPackages, other.cashierPackages, isSame);
}

// The platform's dialog may send the game to the background.
void PauseAwayReminder(bool isPaused)
{
    if (const auto reminder = VuradNotificationController::Instance())
        reminder->SetLocalPushPaused(isPaused);
}

std::string SignedInAccount()
{
    return std::to_string(ModelManager::Instance()->user->userId);
}

// A purchase without an account belongs to whoever is there.
bool IsOfAnotherPlayer(const std::string& account)
{
    return !account.empty() && account != SignedInAccount();
}

void ReportToAttribution(const ProductDefinition& product)
{
    const auto tracking = TrackingManager::Instance();
    const std::string price = product.priceText.empty()
                                  ? PurchaseController::ExtractPriceFromExternalId(product.id).value_or("")
                                  : product.priceText;
    tracking->AppsFlyerTrackPurchase(price);
    tracking->AppsFlyerTrackIncrementalEvent("DepositTimes", 1, {3, 5, 10}, true);
    if (const auto dollars = engine::data::ParseNumber<double>(price))
        tracking->AppsFlyerTrackIncrementalEvent("TotalDeposit", int(std::nearbyint(*dollars)), {20, 50, 100},
                                                 true);
}

}

// --- products

void PurchaseController::OnCreated()
{
    GoodsReceivedPopup::Shown.Add(this, [this] { lastGoodsList.clear(); });
    // The store has something else for what the player owns. The answer to a purchase brings that with it.
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        constexpr double justNow = 2;
        constexpr double soon = 0.5; // Several prizes may come together.
        const bool isOfStore = !goods.inventoryItems.empty() || !goods.decks.empty();
        // Goods that arrive within two seconds of a credit are taken for those of the purchase.
        // Others start a refresh, and a further prize within the half second replaces the wait by
        // a new one.
        if (isOfStore && m_cashier && Clock::RealNow() - m_lastCredit >= justNow)
            m_refresh = RefreshAfter(soon);
    });
}

void PurchaseController::InitPurchaser(std::shared_ptr<Cashier> cashier)
{
    Log("Opening the store", Module::IAP);
    if (!cashier) // It may come later, and what has been paid is credited without it.
        cashier = std::make_shared<Cashier>();
    m_useLocalizedPrices = LocalDataController::Instance()->GetSettingAsBool("UseLocalizedPrices", true) &&
                           ExperimentsManager::Instance()->GetValue(localizedPricesExpId) != 2;
    if (!m_purchaser) {
        // Set before the products are generated, because their packages are read from it.
        // UpdatePurchaser below then compares the store with itself, so the first call raises no
        // OnStoreRefreshed.
        m_cashier = cashier;
        m_purchaser = std::make_unique<Purchaser>(PlatformStore::Instance());
        m_purchaser->Completed.Add(this, &PurchaseController::OnPlatformCompleted);
        m_purchaser->Failed.Add(this, &PurchaseController::OnPlatformFailed);
        m_purchaser->ProductsArrived.Add(this, [this] {
            // GetLocalizedPrice sets the flag when it has to fall back to dollars, so the event is
            // raised if such a price has been given out. The flag is cleared first, because a view
            // that asks again in response may set it anew.
            if (std::exchange(m_hasGuessedPrices, false))
                PricesArrived.Raise();
        });
        m_purchaser->InitPurchaser(GenerateProductDefinitions());
    }
    UpdatePurchaser(std::move(cashier));
    CheckPurchaserResponse();
}

Routine PurchaseController::CheckPurchaserResponse()
{
    co_await RealSeconds(initialisationTimeout);
    if (m_purchaser->IsInitialized())
        co_return;
    LogWarning("The store has not answered", Module::IAP);
    m_purchaser->OnInitializeFailed(engine::NameOf(PurchaseFailReason::PurchasingUnavailable));
}

void PurchaseController::UpdatePurchaser(std::shared_ptr<Cashier> newCashier)
{
    if (!m_purchaser) // The login that has brought the store is still under way.
        return;
    // The old store is kept for the comparison below. Without a new one the present store stays,
    // and its timer and products are still renewed.
    const auto previous = m_cashier;
    if (newCashier)
        m_cashier = std::move(newCashier);
    if (m_cashier != previous)
        m_nextAttempt.Stop();
    CheckTimeToUpdate();
    if (!HasSamePackages(*previous, *m_cashier))
        OnStoreRefreshed.Raise();
    try {
        m_purchaser->UpdatePurchaser(GenerateProductDefinitions());
    } catch (const std::exception& error) {
        LogError(std::string("The store's products can't be updated: ") + error.what(), Module::IAP);
    }
}

void PurchaseController::AddExternalPackage(const std::string& key, const std::string& external)
{
    if (const auto known = m_externalPackages.find(key);
        known != m_externalPackages.end() && known->second != external) {
        LogWarning(Format("The package {0} was the product {1} and is {2} now", key, known->second, external),
                   Module::IAP);
    }
    m_externalPackages[key] = external;
}

// Of two packages with the same store product id, the later one defines the product.
Purchaser::Definitions PurchaseController::GenerateProductDefinitions()
{
    // Packages are defined in the order store, marketing, external, so an external package
    // replaces one of the store that has the same product. Both package ids still lead to the
    // product, and entries of earlier stores stay in m_externalPackageIds.
    std::map<std::string, ProductDefinition> byId;
    const auto define = [&](const ProductDefinition& product) {
        m_externalPackageIds[product.packageId] = product.id;
        byId.insert_or_assign(product.id, product);
    };
    const auto defineAll = [&](const std::map<std::string, std::string>& packages, const std::string& error) {
        for (const auto& [packageId, productId] : packages) {
            // These lists have no prices, so the id has to supply one. A product without it is
            // logged and left out, and the rest still goes to the store.
            if (const auto price = ExtractPriceFromExternalId(productId))
                define({productId, *price, packageId});
            else
                LogError(error + productId, Module::IAP);
        }
    };

    for (const auto& package : m_cashier->cashierPackages)
        define({package->externalId, package->price, package->id});
    if (const auto marketing = IMSController::Instance())
        defineAll(marketing->packageIds, "Cannot extract price from IMS external id: ");
    defineAll(m_externalPackages, "Cannot extract price from external id: ");
    Log(Format("The store can sell {0} products", byId.size()), Module::IAP);

    Purchaser::Definitions definitions;
    for (const auto& [id, product] : byId)
        definitions.push_back(product);
    return definitions;
}

std::string PurchaseController::ProductIdOf(const StorePackage& package) const
{
    // An unknown package gives an empty id, which MakePurchase answers with ProductUnavailable.
    return package.productId.empty() ? engine::data::GetOrDefault(m_externalPackageIds, package.id)
                                     : package.productId;
}

std::optional<Product> PurchaseController::ProductOf(const StorePackage& package) const
{
    return m_purchaser && m_useLocalizedPrices ? m_purchaser->GetProductMetadataById(ProductIdOf(package))
                                               : std::nullopt;
}

std::optional<std::string> PurchaseController::ExtractPriceFromExternalId(std::string_view externalId)
{
    // After the prefix the price runs to the first underscore: "4.99_coins_a" gives "4.99", and
    // "4.99_coins" gives nothing because it has one underscore. Whether the text is a number isn't
    // checked here.
    if (std::ranges::count(externalId, '_') < 2)
        return std::nullopt;
    if (externalId.starts_with(productPrefix))
        externalId.remove_prefix(productPrefix.size());
    return std::string(externalId.substr(0, externalId.find('_')));
}

std::string PurchaseController::GetLocalizedPrice(const std::string& priceUsd,
                                                  const StorePackage& package) const
{
    if (const auto product = ProductOf(package); product && !product->localizedPrice.empty())
        return WithoutInvisibleCharacters(product->localizedPrice);
    m_hasGuessedPrices |= m_useLocalizedPrices;
    return '$' + priceUsd;
}

std::string PurchaseController::GetLocalizedPrice(float priceUsd, const StorePackage& package) const
{
    return GetLocalizedPrice(Format("{0:0.00}", priceUsd), package);
}

std::string PurchaseController::GetFormerPrice(float formerUsd, const StorePackage& package) const
{
    // The former price is known in dollars, so it is scaled by what the product costs in both
    // currencies. A former 10 with a product at 5 dollars or 4.50 euros gives 10 * 4.50 / 5 = 9.00
    // EUR. If the product's dollar price is zero or can't be read, the former price is shown in
    // dollars, which avoids a division by zero.
    if (const auto product = ProductOf(package); product && product->currency != "USD") {
        if (const double usd = engine::data::ParseNumber<double>(product->definition.priceText).value_or(0);
            usd > 0)
            return Format("{0:0.00} {1}", formerUsd * product->price / usd, product->currency);
    }
    return Format("${0:0.00}", formerUsd);
}

// --- buying

void PurchaseController::MakePurchase(const StorePackage& package,
                                      const PurchaseTrackingData& purchaseTrackingData)
{
    Log("Asking the store for " + package.id, Module::IAP);
    const std::string productId = ProductIdOf(package);
    const bool isKnown = !productId.empty() && m_externalPackageIds.contains(package.id);
    // The offer may show a product that no list has registered, because another one has its package's id.
    const auto price = ExtractPriceFromExternalId(productId);
    // A price in the id is enough to register the product on the spot. Without it the purchase
    // goes on if a list has registered the package, which also means that the purchaser exists, as
    // the lists are generated after it is made.
    if (m_purchaser && price)
        m_purchaser->UpdatePurchaser({{productId, *price, package.id}});
    else if (!isKnown) {
        LogError("No product of the store is known for the package " + package.id, Module::IAP);
        return OnPurchaseCompletedCallback.Raise(
            {.package = package, .failReason = PurchaseFailReason::ProductUnavailable});
    }
    const std::string& version = package.storeVersion;
    m_started = Started{{package.id, productId, version.empty() ? m_cashier->cashierVersion : version},
                        purchaseTrackingData};
    // This and m_started must be in place before the platform is asked. The stored text lets a
    // payment that arrives in a later run find its package, and m_started tells an awaited answer
    // from a late one.
    StateController::Instance()->StorePurchaseDataByExtId(productId, ToText(m_started->package));
    m_platformWait = AwaitPlatform();
    PauseAwayReminder(true);
    m_purchaser->PurchaseProduct(productId, SignedInAccount());
}

// If the platform answers after all, the purchase counts as recovered.
Routine PurchaseController::AwaitPlatform()
{
    co_await RealSeconds(platformTimeout);
    PauseAwayReminder(false);
    // Whoever takes m_started first ends the purchase: if the platform has answered, nothing is
    // left here to raise. A result with latePayment and no reason says that the payment is still
    // open, not that it has failed.
    if (const auto started = std::exchange(m_started, std::nullopt))
        OnPurchaseCompletedCallback.Raise({.package = started->package, .latePayment = true});
}

void PurchaseController::OnPlatformFailed(PurchaseFailReason reason, const std::string& pendingTransaction)
{
    PauseAwayReminder(false);
    if (const auto started = std::exchange(m_started, std::nullopt)) {
        if (reason == PurchaseFailReason::ExistingPurchasePending)
            KeepPendingPackage(*started, !pendingTransaction.empty());
        OnPurchaseCompletedCallback.Raise({.package = started->package, .failReason = reason});
    } else if (reason != PurchaseFailReason::DuplicateTransaction) // which has completed since
        LatePaymentFailed.Raise(reason);
}

// Unless this payment is pending now, an earlier one for the same product still is.
void PurchaseController::KeepPendingPackage(const Started& refused, bool isPendingNow)
{
    const auto state = StateController::Instance();
    const std::string key = pendingPackage + refused.package.productId;
    // MakePurchase has just overwritten the product's stored package. If package 7 is pending and
    // the player tries package 9 with the same product, 7 is put back, so that the pending payment
    // is credited as 7 when it arrives.
    if (const std::string earlier = state->TextOfPlayer(key); !isPendingNow && !earlier.empty())
        state->StorePurchaseDataByExtId(refused.package.productId, earlier);
    else
        state->SetOfPlayer(key, ToText(refused.package));
}

void PurchaseController::OnPlatformCompleted(const Product& product)
{
    PauseAwayReminder(false);
    if (IsOfAnotherPlayer(product.account)) // who gets it after the next sign-in
        return m_purchaser->LeavePending();
    if (m_confirmed.contains(product.transactionId)) // The platform hasn't noticed it.
        return m_purchaser->ConfirmPurchase(product);
    const std::string& productId = product.definition.id;
    // The first delivery of a transaction makes the record, and a repeated one finds it with its
    // package, its failures and the time of its next attempt.
    const auto [entry, isNew] = m_uncredited.try_emplace(product.transactionId);
    Uncredited& record = entry->second;
    record.account = product.account;
    // A payment for another product leaves m_started alone, so the player's own purchase is still
    // awaited. A repeated delivery counts as a recovery, even if the first was awaited.
    const bool isAwaited = isNew && m_started && m_started->package.productId == productId;
    if (isAwaited) {
        record.purchase = *std::exchange(m_started, std::nullopt);
        PaymentMade.Raise();
    } else if (isNew) {
        record.purchase = {StoredPackage(productId)};
        if (std::string& version = record.purchase.package.storeVersion; version.empty())
            version = m_cashier->cashierVersion;
    } else if (Clock::RealNow() < record.nextAttempt) {
        return m_purchaser->LeavePending();
    }
    // Written before the request, so that a refused second purchase of the product can't displace
    // this package. Confirm clears it.
    StateController::Instance()->SetOfPlayer(pendingPackage + productId, ToText(record.purchase.package));
    Credit(product, record.purchase, !isAwaited);
}

bool PurchaseController::IsPurchaseComing() const
{
    // A payment counts from its delivery by the platform until Confirm, however often its credit
    // has failed. One that the platform hasn't delivered yet isn't in the map.
    return std::ranges::any_of(m_uncredited,
                               [](const auto& entry) { return !IsOfAnotherPlayer(entry.second.account); });
}

void PurchaseController::Credit(const Product& product, const Started& purchase, bool recovery)
{
    const auto onAnswer = [this, product, package = purchase.package,
                           recovery](Outcome<PurchaseResult> result) {
        // If another player has signed in meanwhile, even a good answer isn't confirmed here, and
        // the purchase stays pending for its own account.
        if (!result || IsOfAnotherPlayer(product.account))
            return OnNotCredited(product, recovery, result.isReported);
        // Confirmed before the event, so that listeners no longer find the purchase among those
        // that are coming. The time of the credit is set before it as well, so goods that a
        // listener adds don't cause another refresh.
        Confirm(product);
        m_lastCredit = Clock::RealNow();
        result->package = package;
        result->recovery = recovery;
        OnPurchaseCompletedCallback.Raise(*result);
    };
    RequestSignature request =
        CreditRequest(product, purchase.package, purchase.trackingData).Then(this, onAnswer);
    // The handler that Then has made is copied into this one before it is replaced. Two ends are
    // caught ahead of it: a credit made before, and a request that was overtaken, which is sent
    // again unchanged if the player is still the same. Anything else goes on to it.
    request.onResponse = WhileAlive(this, [this, product, purchase, recovery,
                                           respond = request.onResponse](const Response& response) {
        if (serverError::WasDoneBefore(response.Reason()))
            OnCreditedBefore(product, purchase.package, recovery);
        else if (response.end == RequestEnd::Overtaken && !IsOfAnotherPlayer(product.account))
            Credit(product, purchase, recovery); // The server tells whether the login has brought the goods.
        else
            respond(response);
    });
    CommManager::Instance()->SendRequest(std::move(request));
}

// An earlier attempt has reached the server, and its answer was lost. Only a login tells what it has brought,
// unless another account has received the goods. What an earlier run has sent came with this run's login, and
// needs no word.
void PurchaseController::OnCreditedBefore(const Product& product, const StorePackage& package, bool recovery)
{
    // What the record says has to be read before Confirm, which takes it out of the map and leaves
    // this iterator invalid.
    const auto record = m_uncredited.find(product.transactionId);
    const bool isAnswered = record == m_uncredited.end(); // to another attempt, meanwhile
    // A recovery with failures was already sent in this run, so its goods may be missing from the
    // login. With 0 failures the credit dates from an earlier run, and isReported marks that the
    // player needs no message.
    const bool isAwaited = !recovery || (!isAnswered && record->second.failures > 0);
    const bool isOfAnother = IsOfAnotherPlayer(product.account);
    Confirm(product);
    if (isAnswered)
        return;
    OnPurchaseCompletedCallback.Raise({.package = package,
                                       .latePayment = true,
                                       .recovery = recovery,
                                       .isReported = !isAwaited || isOfAnother,
                                       .isCredited = !isOfAnother});
    if (!isOfAnother)
        RequestSignature::OutcomeUnknown.Raise("purchase");
}

// Every purchase that has been paid passes here once, however late the server has answered.
void PurchaseController::Confirm(const Product& product)
{
    m_purchaser->ConfirmPurchase(product);
    m_confirmed.insert(product.transactionId);
    StateController::Instance()->SetOfPlayer(pendingPackage + product.definition.id, "");
    const auto entry = m_uncredited.extract(product.transactionId);
    if (entry.empty()) // The platform has reported it twice.
        return;
    // "Purchase_start" names the package in the same way.
    AnalyticsController::Instance()->LogEvent("Purchase_success",
                                              {{"PackageID", entry.mapped().purchase.package.id}});
    ReportToAttribution(product.definition);
}

// The purchase stays pending and is tried again at growing intervals. The player hears of it only once: at
// the first failure if a view waits, and otherwise when further attempts have failed too.
void PurchaseController::OnNotCredited(const Product& product, bool recovery, bool isReported)
{
    Uncredited& record = m_uncredited.at(product.transactionId);
    record.nextAttempt = Clock::RealNow() + record.pause.Next();
    m_purchaser->LeavePending();
    const bool isOfAnother = IsOfAnotherPlayer(product.account);
    ++record.failures;
    // A recovery is told at its third failure, while an awaited purchase is told at its first. A
    // failure that was reported already doesn't set isTold, so a later one may still be told.
    const bool isDue = !recovery || (record.failures >= failuresUntilTold && !isOfAnother && !isReported);
    if (record.isTold || !isDue)
        return;
    record.isTold = !isReported;
    // The reason is the same whatever has kept the credit from succeeding. The transaction is
    // given for a recovery alone.
    OnPurchaseCompletedCallback.Raise({.package = record.purchase.package,
                                       .transaction = recovery ? product.transactionId : "",
                                       .failReason = PurchaseFailReason::SignatureInvalid,
                                       .latePayment = isOfAnother,
                                       .recovery = recovery,
                                       .isReported = isReported});
}

// --- refreshing the store

void PurchaseController::CheckTimeToUpdate()
{
    m_updateTimer.Stop();
    m_timeUntilUpdate = 0;
    double delay = m_cashier->intervalTimer;
    // The interval takes precedence over the expiry of the view limit. A limit that has passed
    // gives a negative delay, and no update is planned. An interval of 600 seconds leads to a wait
    // of 610 seconds and the random part.
    if (delay <= 0 && m_cashier->viewLimit)
        delay = double(m_cashier->viewLimit->expires) - double(Clock::UnixSeconds());
    if (delay <= 0)
        return;
    // The random part keeps the clients from asking all at once.
    m_timeUntilUpdate = delay + 10 + engine::data::Random::Shared().Next(45);
    m_updateTimer = CountDownToUpdate();
}

Routine PurchaseController::CountDownToUpdate()
{
    // The time left is taken from the clock, not counted down, because a wait may last longer than
    // its second, for instance while the game is in the background. If 90 seconds have passed of a
    // planned 60, the difference is negative and becomes 0.
    const double due = Clock::RealNow() + m_timeUntilUpdate;
    while (m_timeUntilUpdate > 0) {
        co_await RealSeconds(1);
        m_timeUntilUpdate = std::max(due - Clock::RealNow(), 0.0);
    }
    // An update would exchange the store under a running purchase, so it waits until the lock is
    // released.
    while (CashierController::Instance()->IsPurchaseLocked())
        co_await RealSeconds(1);
    SendUpdateRequest();
}

Routine PurchaseController::RefreshAfter(double seconds)
{
    co_await RealSeconds(seconds);
    co_await Until([] { return !CashierController::Instance()->IsPurchaseLocked(); });
    SendUpdateRequest();
}

// Only who looks at the store is told. A message would lie over the cards of everybody else.
void PurchaseController::OnUpdateFailed()
{
    if (PopupManager::Instance()->IsActive("IMSCashierPopup"))
        return ConnectionErrorHandler::ShowInternetConnectionErrorMessage(
            {this, &PurchaseController::SendUpdateRequest});
    // Elsewhere the request is repeated quietly, with pauses that start afresh after an answer.
    // UpdatePurchaser stops the wait if a new store comes in another way.
    m_nextAttempt = RefreshAfter(m_pauseAfterFailure.Next());
}

void PurchaseController::SendUpdateRequest()
{
    Log("Asking for the current offers", Module::IAP);
    const auto onAnswer = [this](const std::optional<Json>& reply) {
        Log(reply ? "The current offers have arrived" : "The current offers have not arrived", Module::IAP);
        if (!reply)
            return OnUpdateFailed();
        m_pauseAfterFailure.Reset();
        // The reply's content isn't read here: the store is taken from the model, which must have
        // been brought up to date before. InitPurchaser also looks at the price settings again and
        // accepts a missing store.
        InitPurchaser(ModelManager::Instance()->cashier);
        OnStoreRefreshed.Raise();
    };
    CommManager::Instance()->SendRequest(
        MarketingCommands::IMSPullRequest(storeRefreshEvent, Json::Object()).Then(this, onAnswer));
}

}
