/*
 * Connects the battle pass and the mini game to rummy by passing popups, goods and marketing calls
 * on to the RummyAdapter. Claimed goods go through the virtual CreditGoods, whose BalanceHold is
 * then handed to FlyGoods, so a subclass can change how goods are credited without touching the
 * animation. The mini game uses this, and also changes how marketing events are pulled and
 * triggered.
 */
#include "rummy/featureHost/FeatureAdapter.h"

#include "cardGames/rewards/Balances.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "engine/scene/Members.h"
#include "features/framework/views/TollgroveGoodView.h"
#include "rummy/featureHost/GoodsCells.h"
#include "rummy/featureHost/GoodsConversion.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/marketing/RummyIMSController.h"

namespace rummy {

REGISTER_COMPONENT(FeatureAdapter)
REGISTER_COMPONENT(BattlePassRummyAdapter)
REGISTER_COMPONENT(MiniGameRummyAdapter)

features::GameAdapters FeatureAdapter::All()
{
    // Starts from the full set of the RummyAdapter and replaces four roles, so a role not named
    // here stays with the RummyAdapter.
    features::GameAdapters all = RummyAdapter::Instance()->All();
    all.popup = this;
    all.contentContainer = this;
    all.goods = this;
    all.ims = this;
    return all;
}

// --- popups and views

Task<Ref<features::ITollgrovePopupRef>> FeatureAdapter::ShowOverlay(TemplatePointer content,
                                                                    features::TollgrovePopupAddMode addMode)
{
    return RummyAdapter::Instance()->ShowOverlay(std::move(content), addMode, OpenedActivity());
}

void FeatureAdapter::ShowLoading(const Callback<>& cancelled)
{
    RummyAdapter::Instance()->ShowLoading(cancelled);
}

void FeatureAdapter::CloseLoading()
{
    if (const auto rummy = RummyAdapter::Instance()) // The game may be ending.
        rummy->CloseLoading();
}

void FeatureAdapter::ShowMessagePopup(const std::string& message)
{
    RummyAdapter::Instance()->ShowMessagePopup(message);
}

Task<Ref<features::TollgroveContentContainerBase>>
FeatureAdapter::FindContentContainer(const engine::ClassInfo& type)
{
    return RummyAdapter::Instance()->FindContentContainer(type);
}

// --- goods

void FeatureAdapter::PopulateGoods(const features::TollgroveGoodsList& goods,
                                   const Ref<SceneObject>& container, const CellsCreated& callback,
                                   const std::string&)
{
    // Both loops run in the order of the goods, so views[i] belongs to goods.goods[i]. The
    // callback comes between them because the caller may still place or resize the cells, and the
    // second loop reads their width.
    std::vector<Ref<SceneObject>> views;
    const auto view = Template::Find("featureHost/GoodView");
    for (size_t i = 0; i < goods.goods.size(); ++i)
        views.push_back(view->Make(container));
    if (callback)
        callback(views);
    // A portrait takes the size that its cell has now.
    for (size_t i = 0; i < views.size(); ++i) {
        const auto& cell = views[i];
        // An empty entry is passed over rather than erased, which keeps the indexes of views and
        // goods in step.
        if (!cell)
            continue;
        cell->SetLocalScale(1);
        cell->SetLocalPosition({});
        const auto good = cell->Get<features::TollgroveGoodView>();
        // A view that knows this kind of good gets the whole list and the index of its entry. For
        // other kinds an ordinary rummy cell is made inside the view, as wide as the view is now.
        if (const auto& entry = goods.goods[i]; good->HasViewOf(entry->TypeCode()))
            good->Init(goods, RummyAdapter::Instance(), int(i));
        else
            MakeGoodsCell(entry, cell, cell->Width());
    }
}

Task<> FeatureAdapter::OnGoodsClaimed(features::TollgroveGoodsList goods, Ref<SceneObject> parent,
                                      bool playAnimation)
{
    // The goods are credited whether or not an animation follows. Without one, this hold ends with
    // the function; with one, a copy goes along to FlyGoods. The goods and the parent are taken by
    // value because a coroutine can outlive its caller's arguments.
    const BalanceHold credited = CreditGoods(goods);
    if (playAnimation)
        co_await FlyGoods(credited, parent);
}

BalanceHold FeatureAdapter::CreditGoods(const features::TollgroveGoodsList& goods)
{
    return Balances::Credit(GetImsGoodsFromTollgrove(goods));
}

Task<> FeatureAdapter::FlyGoods(BalanceHold credited, Ref<SceneObject> parent)
{
    return RummyAdapter::Instance()->FlyGoods(std::move(credited), std::move(parent));
}

// The climb's answers bring the balances of gems and tickets by themselves.
BalanceHold MiniGameRummyAdapter::CreditGoods(const features::TollgroveGoodsList& goods)
{
    // Crediting gems and tickets here would count them twice. For 100 coins, 5 gems and 2 tickets,
    // only the coins are credited, but the hold covers all three, so the flight can still show
    // everything. The list is converted again for the hold because this copy has lost its gems and
    // tickets.
    IMSGoodsList uncounted = GetImsGoodsFromTollgrove(goods);
    uncounted.gems.clear();
    uncounted.tickets.clear();
    Balances::Credit(uncounted);
    return Balances::HoldBack(GetImsGoodsFromTollgrove(goods));
}

// --- marketing

void FeatureAdapter::TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering)
{
    RummyAdapter::Instance()->TriggerIMSEvent(eventID, deleteAfterTriggering);
}

bool FeatureAdapter::HasEvent(marketing::Event eventID)
{
    return RummyAdapter::Instance()->HasEvent(eventID);
}

void FeatureAdapter::ExecuteActionByLocation(const std::string& iZoneLocation)
{
    RummyAdapter::Instance()->ExecuteActionByLocation(iZoneLocation);
}

Task<> FeatureAdapter::PullIMSEvent(marketing::Event eventID, int64_t missingAmount)
{
    return RummyAdapter::Instance()->PullIMSEvent(eventID, missingAmount);
}

// The player's coins and matches don't count here.
Task<> MiniGameRummyAdapter::PullIMSEvent(marketing::Event eventID, int64_t missingAmount)
{
    const auto rummy = RummyAdapter::Instance();
    return rummy->PullIMSEvent(
        eventID, missingAmount,
        Json::Object(
            {{"cBe", 0}, {"lel", rummy->GetUserData().level}, {"wIRs", 0}, {"lIRs", 0}, {"nGSn", 0}}));
}

void BattlePassRummyAdapter::BuyPackage(const std::string& packageId)
{
    CashierController::Instance()->BuyPackage({packageId}, {}, false, PopupManager::AddMode::ShowAndKeep);
}

std::string BattlePassRummyAdapter::PriceOf(const std::string& packageId, const std::string& dollars)
{
    return PurchaseController::Instance()->GetLocalizedPrice(dollars, {packageId});
}

void BattlePassRummyAdapter::IMSPullEvents()
{
    // Each event is cleared before it is pulled, so that an offer fetched earlier does not linger
    // when the new answer has none.
    for (const auto event : {IMSController::BattlePassRewarded, IMSController::CloseBattlePass}) {
        IMSController::Instance()->ClearEvent(event);
        RummyIMSController::Instance()->IMSPullEvents(event, {}, true);
    }
}

void MiniGameRummyAdapter::TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering)
{
    const auto miniGame = MiniGameHost::Instance();
    // The mini game closes only if there is an offer to show in its place; otherwise the player
    // would lose the screen for nothing. The reopening is arranged before the closing, and both
    // come before the event is triggered.
    if (eventID == IMSController::InsufficientGems && HasEvent(eventID) && miniGame) {
        miniGame->ReopenAfterPopups();
        miniGame->CloseMiniGame();
    }
    FeatureAdapter::TriggerIMSEvent(eventID, deleteAfterTriggering);
}

}
