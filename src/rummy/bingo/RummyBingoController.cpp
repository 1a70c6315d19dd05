/*
 * Connects the shared bingo feature to the rummy game. The constructor subscribes to gems,
 * received goods and the feature's own events, and registers callbacks for exchanged goods and
 * counters. Received goods change the balances whether or not the screen is open, while counters
 * and flights need the lounge. The remaining methods decide which marketing event follows when the
 * screen closes or something runs short.
 */
#include "rummy/bingo/RummyBingoController.h"

#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/rewards/Balances.h"
#include "features/bingo/views/BingoLounge.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

RummyBingoController::RummyBingoController(const std::string& restClientHost)
    : BaseBingoController(RummyAdapter::Instance()->All(), restClientHost)
{
    RummyAdapter::Instance()->GemsChanged.Add(this, [this](int64_t gems) { UpdateGems(gems); });
    ReceivedGoods::Added.Add(this, &RummyBingoController::OnGoodsReceived);
    OnPlanCompleted.Add(this, &RummyBingoController::OnBingoPlanCompleted);
    OnTierCollected.Add(this, &RummyBingoController::SendTierCollectedImsEvent);
    HostedFeature::all.Add(this, "Bingo",
                           {.controller = this,
                            .goodsExchangeReceived = {this, &RummyBingoController::GoodsExchangeReceived},
                            .counterOf = [this](GoodsListType kind) { return CounterOf(kind); },
                            .gemStore = 5});
}

// --- balances

void RummyBingoController::OnGoodsReceived(const IMSGoodsList& goods)
{
    // Balls are summed first, so that the balance changes once per delivery and not at all for 0.
    // Boosters are added one by one, because each entry has its own kind.
    int balls = 0;
    for (const BingoItem& item : goods.bingoItems)
        balls += item.amount;
    if (balls > 0)
        AddBingoItems(balls);
    for (const BingoBooster& booster : goods.bingoBoosters)
        AddBoosterItemInventory(features::bingo::BingoGoodsExtension::ResolveBooster("BB", booster.id),
                                int(booster.amount));
}

// Boosters share one target here, the object that holds all their buttons. The result is null
// without a lounge and for goods of other kinds.
Ref<SceneObject> RummyBingoController::CounterOf(GoodsListType kind) const
{
    const auto lounge = Lounge();
    if (lounge && kind == GoodsListType::BingoBoosters)
        return lounge->boosterButtons->Object();
    return lounge && kind == GoodsListType::BingoItems ? lounge->balls : nullptr;
}

// The player owns the goods, and the counters show them already.
void RummyBingoController::GoodsExchangeReceived(const GoodsPointer& goods)
{
    const auto lounge = Lounge();
    if (!lounge)
        return;
    // The balls are the target unless the goods hold boosters and no balls. Then the first booster
    // decides, and if it has no button, the balls remain the target. Goods with both kinds fly to
    // the balls.
    Ref<SceneObject> target = lounge->balls;
    if (goods->bingoItems.empty() && !goods->bingoBoosters.empty()) {
        const auto booster =
            features::bingo::BingoGoodsExtension::ResolveBooster("BB", goods->bingoBoosters[0].id);
        if (const auto button = lounge->boosterButtons->Button(booster))
            target = button->Object();
    }
    GoodsFlights::ShowItemComet(lounge->cards->Object(), *goods, target);
}

// --- marketing

void RummyBingoController::ExitFeature()
{
    // This must be read before the base class exits, because afterwards it no longer tells whether
    // the screen was open. An exit with a closed screen, for example from a reset, raises no
    // event.
    const bool wasOpen = IsOpen();
    BaseBingoController::ExitFeature();
    if (wasOpen)
        IMSController::Instance()->TriggerWhenFree(IMSController::BingoClosed, false);
}

// The host opens the screen again when the offers have been closed.
void RummyBingoController::OnBingoPlanCompleted()
{
    // If marketing has nothing for this event, the screen stays open.
    if (!Host().ims->HasEvent(IMSController::BingoPlanCompleted))
        return;
    // The call to the base class goes past the override above, so BingoClosed is not raised in
    // addition to BingoPlanCompleted.
    BaseBingoController::ExitFeature(); // not the player has closed it
    Host().ims->TriggerIMSEvent(IMSController::BingoPlanCompleted, false);
}

// The event is pulled first and triggered from the callback. The callback ignores its flag, so the
// trigger follows whichever value it gets.
void RummyBingoController::SendTierCollectedImsEvent()
{
    constexpr auto event = IMSController::TierAwarded;
    const auto raise = [](bool) { IMSController::Instance()->TriggerWhenFree(event, false); };
    RummyIMSController::Instance()->IMSPullEvents(event, {this, raise}, false);
}

// Leaves the screen through the base class before the event for the missing gems, so that
// BingoClosed is not raised as well.
void RummyBingoController::TriggerInsufficientGems()
{
    BaseBingoController::ExitFeature();
    BaseBingoController::TriggerInsufficientGems();
}

// Unlike with missing gems, nothing here closes the screen: the base class handles the event
// first, then marketing gets its own.
void RummyBingoController::TriggerInsufficientBingoBoosterIMSEvent(int id)
{
    BaseBingoController::TriggerInsufficientBingoBoosterIMSEvent(id);
    Host().ims->TriggerIMSEvent(IMSController::InsufficientBooster, false);
}

}
