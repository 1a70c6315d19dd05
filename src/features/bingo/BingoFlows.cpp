// What follows a draw and a collected prize.
#include "features/bingo/BaseBingoController.h"

#include "features/bingo/views/BingoLounge.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::bingo {

// Has to run first after a draw: the later steps index the cards without a check, so updates for
// unknown cards go here. Only the card's state enters the model now; its tiles follow in
// UpdateTier, once the screen has shown them.
void BaseBingoController::TakeStates(std::vector<TierUpdateDataModel>& updates)
{
    std::erase_if(updates, [&](const TierUpdateDataModel& update) {
        if (!HasTier(update.tierIndex))
            TollgroveLogger::ErrorFormat("bingo: there is no card {0}", update.tierIndex);
        return !HasTier(update.tierIndex);
    });
    for (TierUpdateDataModel& update : updates) {
        BingoTierModel& tier = m_progress.tiers[size_t(update.tierIndex)];
        // TakePrizes uses the daubed tiles as indexes without a check of its own, so they have to
        // fit the card by then.
        update.KeepOnly(tier);
        tier.state = update.state;
    }
}

void BaseBingoController::TakePrizes(std::vector<TierUpdateDataModel>& updates)
{
    for (TierUpdateDataModel& update : updates) {
        // The crates are read from the model as it was before the draw, so this has to happen
        // before UpdateTier applies the update.
        const BingoTierModel& tier = m_progress.tiers[size_t(update.tierIndex)];
        for (const int tile : update.daubedTiles)
            if (const TollgroveGoodsList& goods = tier.cratedTiles[size_t(tile)]; !goods.IsEmpty()) {
                update.openedCrates[tile] = {goods, Host().goods->CreditGoods(goods)};
                if (!IsOpen())
                    Host().goods->FlyGoods(update.openedCrates[tile].credited, {}); // The lobby tells of it.
            }
    }
}

// --- draws

Task<> BaseBingoController::DrawBalls(int ballsAmount, int bingoItemCost)
{
    if (!CanPlay())
        co_return;
    // The cost is only compared, not subtracted; the new balance comes with the reply. With 3
    // items and a cost of 5 the offer opens and nothing is sent, while 5 items are enough.
    if (BingoItemsCount() < bingoItemCost) {
        OpenBingoItemPurchasePopup();
        co_return;
    }
    co_await Draw(BingoCommands::DrawBall(ballsAmount));
}

Task<> BaseBingoController::Draw(Query<BingoDrawBallModel> query)
{
    // Held during the request too, so that DrawBalls refuses another draw until this one is
    // answered. Draw itself checks neither the lock nor the balance.
    const auto lock = LockInteraction();
    auto draw = co_await SendAction(query);
    if (!draw)
        co_return;
    TakeStates(draw->tierUpdates);
    // Setting the balance after the crates would wipe out what they add: a reply of 7 and a crate
    // with 3 balls give 10 in this order, and 7 in the other.
    SetBingoItems(draw->bingoItemsBalance); // without the balls of the crates
    TakePrizes(draw->tierUpdates);
    // A reply without an inventory leaves the counts alone. ShowDraw raises the event for this
    // replacement later, after the animations.
    if (draw->boostersInventory)
        m_progress.boostersInventory = *draw->boostersInventory;
    if (IsOpen())
        Play(ShowDraw(*draw));
}

Task<> BaseBingoController::ShowDraw(BingoDrawBallModel draw)
{
    // New bombs and exploding ones are gathered from all cards beforehand, because the cannon
    // shows the balls and the bombs in one go.
    std::vector<int> bombs;
    for (const TierUpdateDataModel& update : draw.tierUpdates) {
        for (const BombedTile& bomb : update.bombTiles)
            bombs.push_back(bomb.id);
        for (const BombedTile& bomb : update.explodedBombs)
            bombs.push_back(bomb.id);
    }
    m_lounge->controls->FadeOut();
    co_await m_lounge->cannon->ShowBallsDrawn(draw.drawnBingoBalls, bombs);
    m_lounge->controls->FadeIn();

    // One card after another, since each has to be in the centre while its tiles change.
    for (const TierUpdateDataModel& update : draw.tierUpdates)
        co_await UpdateTier(update);
    co_await UpdateMiniTiers(draw);
    co_await UpdateProgressBar(draw);
    // The new crates appear on their tiles only now, after the bar's sequence, which was given the
    // same crates.
    for (const TierUpdateDataModel& update : draw.tierUpdates)
        for (const auto& [tile, goods] : update.crateTiles)
            m_lounge->cards->Tile(update.tierIndex, tile)->SetCrateGoods(goods);
    OnBoosterInventoryChanged.Raise();

    co_await ShowCompletedTier();
    OnDrawBallFinished.Raise();
}

// The card shows the changes while the model still has the tiles as they were.
Task<> BaseBingoController::UpdateTier(TierUpdateDataModel update)
{
    const auto card = m_lounge->cards->Card(update.tierIndex);
    // A card without such changes isn't turned to, but its update still enters the model below.
    if (!update.daubedTiles.empty() || !update.meltedTiles.empty() || !update.bombTiles.empty()) {
        co_await m_lounge->cards->CenterTier(update.tierIndex);
        co_await card->MarkCard(update);
    }
    // Looked up after the waits, because a reference taken before them could dangle if the
    // progress were replaced meanwhile.
    BingoTierModel& tier = m_progress.tiers[size_t(update.tierIndex)];
    update.ApplyTo(tier);
    co_await card->UpdateNewBingoes();
    if (update.state == completed)
        co_await card->SetAsReadyToCollect(tier.jackpot);
}

Task<> BaseBingoController::UpdateMiniTiers(BingoDrawBallModel draw)
{
    for (int i = 0; i < int(draw.miniTierUpdates.size()); ++i) {
        // The position in the list is the key: update 2 belongs to entry 2. Without that entry, or
        // without a card on the screen, it is passed over.
        const auto known = m_progress.miniTiers.find(i);
        const auto card = m_lounge->miniTiers->Card(i);
        if (known == m_progress.miniTiers.end() || !card)
            continue;
        BingoMiniTierModel& tier = known->second;
        co_await card->MarkCard(draw.miniTierUpdates[size_t(i)]);
        const auto replacement = draw.newMiniTiers.find(i);
        if (replacement == draw.newMiniTiers.end())
            continue;
        // A replacement means that this card is done. The old prize has to be collected first,
        // because tier refers to the model's entry and the next line overwrites it.
        co_await card->Collect(tier.jackpot);
        tier = replacement->second;
        card->Init(i);
    }
}

// The bar hands over what it has promised before the draw.
Task<> BaseBingoController::UpdateProgressBar(BingoDrawBallModel draw)
{
    // A copy, since the model changes below while the bar still has to hand over the old prize.
    const DuplicationBarModel before = m_progress.duplicationBar;
    // With 8 of 10 points, earning 2 passes the threshold and earning 1 doesn't. A threshold of 0
    // is never passed.
    const bool passedThreshold =
        before.threshold > 0 && before.points + draw.duplicationBarPointsEarned >= before.threshold;
    if (passedThreshold) {
        m_progress.duplicationBar = draw.duplicationBar;
    } else {
        // Only the numbers move on here; the rest of the bar in the model stays as it was.
        m_progress.duplicationBar.points = draw.duplicationBar.points;
        m_progress.duplicationBar.threshold = draw.duplicationBar.threshold;
    }
    std::vector<BoosterDeliveryView::Crate> crates;
    for (const TierUpdateDataModel& update : draw.tierUpdates)
        for (const auto& [tile, goods] : update.crateTiles)
            crates.push_back({update.tierIndex, tile, goods});
    std::optional<DuplicationBarModel> filled;
    if (passedThreshold)
        filled = before;
    co_await m_lounge->duplicationBar->Progress(filled, crates);
}

// --- prizes

Task<> BaseBingoController::ShowCompletedTier()
{
    const auto next = m_progress.NextCompletedTierIndex();
    // This also ends the waiting when no prize is left, so call it after each change of the cards'
    // states.
    SetWaitingToCollect(next.has_value());
    if (next)
        co_await m_lounge->cards->CenterTier(*next);
}

Task<> BaseBingoController::CollectTier(int tierIndex)
{
    // CanPlay would be the wrong check here, as it is false just while a prize is waiting.
    if (!IsInteractable() || !HasTier(tierIndex) || m_progress.tiers[size_t(tierIndex)].state != completed)
        co_return;
    const auto lock = LockInteraction();
    // Copied before the request, because the progress may be replaced before the promise is
    // needed.
    const TollgroveGoodsList promised = m_progress.tiers[size_t(tierIndex)].jackpot;
    const auto collection = co_await SendAction(BingoCommands::CollectTier(tierIndex));
    if (!collection)
        co_return;
    const TollgroveGoodsList goods = collection->goods.OrPromised(promised);
    // The progress may have been replaced meanwhile, and may count the card already.
    if (HasTier(tierIndex) && m_progress.tiers[size_t(tierIndex)].state == completed) {
        m_progress.tiers[size_t(tierIndex)].state = collected;
        ++m_progress.currentNumberOfTiers;
    }
    // With 12 cards required, the 12th completes the season. After CollectPlan has set playingOn,
    // a 13th card doesn't complete it again.
    if (m_progress.currentNumberOfTiers >= m_plan.totalTiersRequired && m_progress.planState != playingOn)
        m_progress.planState = completed;
    OnPrizeCollected.Raise();
    if (IsOpen())
        Play(ShowCollectedTier({tierIndex, goods}));
    else
        BaseFeature()->DeliverGoods({}, goods);
}

Task<> BaseBingoController::ShowCollectedTier(BingoCollectionModel collection)
{
    const auto card = m_lounge->cards->Card(collection.tierIndex);
    co_await card->Collect(collection.goods);
    co_await m_lounge->requiredTiers->Progress(card->CardTierOrigin());

    co_await ShowCompletedTier();
    // While another completed card waits, neither the events nor the new cards follow. Collecting
    // the last one goes on from here.
    if (m_isWaitingToCollect)
        co_return;
    if (m_progress.planState == completed) {
        // New cards aren't loaded yet: the season's prize has to be collected first, and
        // ShowCollectedPlan loads them afterwards.
        OnPlanCompleted.Raise();
        co_return;
    }
    OnTierCollected.Raise();
    co_await LoadNewProgress();
}

Task<> BaseBingoController::CollectPlan()
{
    if (!IsInteractable() || m_progress.planState != completed)
        co_return;
    const auto lock = LockInteraction();
    const auto collection = co_await SendAction(BingoCommands::CollectPlan());
    if (!collection)
        co_return;
    const TollgroveGoodsList goods = collection->goods.OrPromised(m_plan.planJackpot);
    // Changed before the event and the sequence, so a further call is refused by the check above.
    m_progress.planState = playingOn;
    OnPrizeCollected.Raise();
    if (IsOpen())
        Play(ShowCollectedPlan(goods));
    else
        BaseFeature()->DeliverGoods({}, goods);
}

Task<> BaseBingoController::ShowCollectedPlan(TollgroveGoodsList goods)
{
    co_await m_lounge->planCollection->CollectionRoutine(goods);
    co_await LoadNewProgress();
}

// If the server still doesn't answer, the player goes on, and the next failure asks it again.
Task<> BaseBingoController::ReloadAfterFailure()
{
    // SetProgress would put the booster away too, but only if the server answers.
    DisableBoosterSelection();
    if (co_await RefreshProgress())
        co_await ShowCompletedTier();
}

// The new cards appear behind a curtain. Without them the player could only go on with cards that the server
// no longer has, so the screen closes.
Task<> BaseBingoController::LoadNewProgress()
{
    co_await m_lounge->overlay->FadeIn();
    if (!co_await RefreshProgress()) {
        ExitFeature();
        co_return;
    }
    // Done before the curtain opens, so the player doesn't see the cards turn.
    co_await ShowCompletedTier();
    co_await m_lounge->overlay->FadeOut();
    OnNewTierReached.Raise();
}

}
