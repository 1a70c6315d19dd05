/*
 * Raises marketing offers for features and follows the purchases that result. While m_offerAgain
 * is set, a completed purchase or exchange is taken to belong to the offer: bought gems bring the
 * offer up again, and other goods end the wait and are shown. The event handlers stay subscribed
 * once added, so clearing m_offerAgain is what makes them idle.
 */
#include "rummy/featureHost/FeatureOffers.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Log.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

namespace {

bool HasOnlyGems(const IMSGoodsList& goods)
{
    // A list of two gem entries has a count of 2 and passes; one more good of another kind makes
    // it 3 against 2 and fails.
    return goods.CoinsValue() == 0 && goods.CountOfGoods() == int(goods.gems.size());
}

// Whether the feature's screen counts all of the goods. One without counters shows them in its own way.
bool CountsAll(const HostedFeature& feature, const IMSGoodsList& goods)
{
    // A kind with an amount of 0 needs no counter, and a feature without a counterOf function
    // passes for each kind. Coins fail the check in either case.
    const auto isCounted = [&](const auto& kind) {
        return kind.second == 0 || !feature.counterOf || feature.counterOf(kind.first);
    };
    return goods.AllCoins() == 0 && std::ranges::all_of(goods.GetGoodsTypeList(), isCounted);
}

}

void FeatureOffers::TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering)
{
    // Copies its arguments, because it may run again after this call has returned, as
    // m_offerAgain.
    const auto trigger = [=] { IMSController::Instance()->TriggerEvent(eventID, deleteAfterTriggering); };
    const auto* offer = Feature::OfferOf(eventID);
    const auto* hosted = offer ? HostedFeature::all.Find(offer->feature) : nullptr;
    // Leaving comes before the trigger, so the offer opens without the feature's screen, and the
    // way back is already registered by then. The closure keeps the controller itself, not the
    // pointer to the hosted entry.
    if (hosted && offer->leavesScreen) {
        StopListeningOnPurchaseEvents(); // The player has declined the offer before.
        hosted->controller->ExitFeature();
        PopupManager::Instance()->ComeBackTo(
            {this, [controller = hosted->controller] { controller->OpenPopup(); }});
    }
    if (offer && offer->lack == Feature::ScreenOffer::Lack::Items)
        ListenOnPurchaseEvents(trigger);
    trigger();
}

void FeatureOffers::ExecuteActionByLocation(const std::string& iZoneLocation)
{
    if (iZoneLocation.empty())
        return LogError("An offer was asked for without its place");
    const auto marketing = IMSController::Instance();
    const auto* zones = marketing->GetBannersZoneListByLocation(iZoneLocation);
    // No banner is an ordinary case: it gives a warning in the log and a message to the player.
    if (!zones || zones->empty()) {
        LogWarning("Marketing has no offer at " + iZoneLocation);
        return PopupManager::Instance()->ShowMessagePopup("None are for sale at the moment.",
                                                          PopupManager::AddMode::ShowAndKeepVisible);
    }
    // With several banners none is run, since nothing here tells which was meant. Ids a and b are
    // logged as "a,b".
    if (zones->size() > 1) {
        std::string ids;
        for (const auto& zone : *zones)
            ids += (ids.empty() ? "" : ",") + zone->id;
        return LogError("Marketing has several offers at " + iZoneLocation + ", banners: " + ids);
    }
    // Holds the zone itself, because the list behind the pointer may have changed when the offer
    // is repeated.
    const auto execute = [zone = zones->front()] { IMSController::Instance()->ExecuteAction(zone, 0); };
    if (Feature::OffersItemsAt(iZoneLocation))
        ListenOnPurchaseEvents(execute);
    execute();
}

// --- purchases and exchanges that belong to a feature's screen

void FeatureOffers::ListenOnPurchaseEvents(std::function<void()> offerAgain)
{
    // Subscribes on the first call only; a second subscription would handle each purchase twice.
    // Later calls just replace the offer, the gem store and the watch below.
    if (!std::exchange(m_isSubscribed, true)) {
        const auto marketing = CardGamesIMSController::Instance();
        const auto cashier = CashierController::Instance();
        marketing->OnExchangeActionCompleted.Add(this, &FeatureOffers::OnExchangeCompleted);
        marketing->InsufficientGems.Add(this, &FeatureOffers::StopListeningOnPurchaseEvents);
        cashier->PurchaseCompleted.Add(this, &FeatureOffers::OnPurchaseCompleted);
        cashier->PurchaseCanceled.Add(this, [this, cashier] {
            if (!cashier->IsRecovering())
                StopListeningOnPurchaseEvents();
        });
        PopupManager::Instance()->OnLastPopupClosed.Add(this, &FeatureOffers::StopListeningOnPurchaseEvents);
        Waiting::Left.Add(this, &FeatureOffers::StopListeningOnPurchaseEvents); // which closes the screen
    }
    m_offerAgain = std::move(offerAgain);
    const auto* feature = HostedFeature::OnTop();
    m_lastGemStore = feature ? feature->gemStore : -1;
    m_watch.emplace();
}

void FeatureOffers::StopListeningOnPurchaseEvents()
{
    // Without m_offerAgain the handlers return early and GetGemStoreIndex gives -1, so
    // m_lastGemStore may keep its old value.
    m_offerAgain = nullptr;
    m_watch.reset();
}

// The player has bought gems to pay for the offer, so it comes up again when they have landed.
void FeatureOffers::OnPurchaseCompleted(const StorePackage&, const GoodsPointer& goods)
{
    if (!m_offerAgain || CashierController::Instance()->IsRecovering())
        return;
    if (!goods)
        return StopListeningOnPurchaseEvents();
    const auto popup = PopupManager::Instance()->GetBasePopup();
    const auto* feature = HostedFeature::OnTop();
    // Anything besides gems completes the deal, so the wait ends and a receipt opens. With gems
    // alone m_offerAgain stays set, since the purchase was only a step towards the offer.
    if (!HasOnlyGems(*goods)) {
        StopListeningOnPurchaseEvents();
        // Without a feature it was bought in the store, which gives way to the receipt as usual.
        const auto mode = feature ? PopupManager::AddMode::ShowAndKeep : PopupManager::AddMode::ShowAndRemove;
        return GoodsReceivedPopup::Open(mode, Balances::HoldBack(*goods), goods);
    }
    const auto offerAgain = [this] {
        const auto screen = PopupManager::Instance()->GetBasePopup();
        // Works on a copy, because running the offer can replace or clear m_offerAgain, which
        // would destroy the function during its own call. The offer is dropped if the wait has
        // ended meanwhile or the screen is gone or closing.
        if (const auto offer = m_offerAgain; offer && screen && !screen->IsClosing())
            offer();
    };
    GoodsFlights::ShowGemsComet(popup ? popup->Object() : nullptr, Balances::HoldBack(*goods),
                                {this, offerAgain}, !HostedFeature::CounterOnTop(GoodsListType::MiniGameGems),
                                feature ? feature->gemBoxOffset : Vector2());
}

void FeatureOffers::OnExchangeCompleted(const GoodsPointer& goods)
{
    if (!m_offerAgain)
        return;
    StopListeningOnPurchaseEvents();
    if (const auto* feature = HostedFeature::OnTop(); feature && CountsAll(*feature, *goods))
        return feature->goodsExchangeReceived(goods);
    // Or the screen has closed, perhaps for the store and the offers that follow it.
    GoodsReceivedPopup::Open(PopupManager::AddMode::ShowAndKeep, Balances::HoldBack(*goods), goods);
}

}
