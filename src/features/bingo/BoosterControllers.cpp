/*
 * Runs the three boosters that the player uses on tiles. A click sends the command, the balance in
 * the reply replaces the count, and a routine shows the result if the reply names tiles that
 * exist. The magnet and the block breaker change the card's record in their routines, while the
 * joker hands its update to the controller. Without a reply no record changes.
 */
#include "features/bingo/BoosterControllers.h"

#include "features/bingo/views/BingoLounge.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::bingo {

void BoosterControllerBase::SetCount(int balance) const
{
    // The balance is the new total, not a difference, and is stored before the event so that
    // listeners find it.
    m_controller.m_progress.boostersInventory[std::string(type)] = balance;
    m_controller.OnBoosterInventoryChanged.Raise();
}

// With no tiles given, only the card is checked. The result points into the list of cards, so it
// must not be kept once that list changes.
BingoTierModel* BoosterControllerBase::Tier(int tierIndex, std::initializer_list<int> tiles) const
{
    BingoTierModel* tier =
        m_controller.HasTier(tierIndex) ? &m_controller.m_progress.tiers[size_t(tierIndex)] : nullptr;
    if (tier && std::ranges::all_of(tiles, [&](int tile) { return tier->HasTile(tile); }))
        return tier;
    TollgroveLogger::ErrorFormat("bingo: {0} was used on a tile that does not exist", type);
    return nullptr;
}

bool BoosterControllerBase::Accept(TierUpdateDataModel& update) const
{
    // The controller's steps take a list and may change or drop its entries, so the update goes in
    // as a list of one and is copied back.
    std::vector updates{update};
    m_controller.TakeStates(updates);
    m_controller.TakePrizes(updates);
    if (updates.empty())
        return false;
    update = updates[0];
    return true;
}

Task<> BoosterControllerBase::ShowUpdate(TierUpdateDataModel update) const
{
    co_await m_controller.UpdateTier(update);
    co_await m_controller.ShowCompletedTier();
}

// --- the joker

bool JokerBoosterController::IsTileValid(const BingoTierModel& tier, int tile) const
{
    return !tier.markedTiles[size_t(tile)];
}

Task<> JokerBoosterController::OnTileClick(int tierIndex, int tileIndex)
{
    const auto lock = LockInteraction();
    Lounge()->cards->Tile(tierIndex, tileIndex)->Highlight(true);
    auto use = co_await SendAction(BingoCommands::UseJoker(tierIndex, tileIndex));
    if (!use)
        co_return;
    // Accept comes first, as it can drop or alter the update. The balance below is taken either
    // way.
    const bool isKnown = Accept(use->tierUpdateData) && Tier(use->tierUpdateData.tierIndex, {use->tileIndex});
    SetCount(use->balance); // It includes the jokers of a crate.
    if (isKnown)
        Play(UseJokerRoutine(*use));
}

Task<> JokerBoosterController::UseJokerRoutine(BingoUseJokerBoosterModel use)
{
    const auto tile = Lounge()->cards->Tile(use.tierUpdateData.tierIndex, use.tileIndex);
    co_await Lounge()->PanelOf(type)->OnBoosterUse(tile->Object()->Position());
    m_controller.DisableBoosterSelection();
    co_await ShowUpdate(use.tierUpdateData);
}

// --- the magnet

bool MagnetBoosterController::IsTileValid(const BingoTierModel& tier, int tile) const
{
    // A tile has room for one partner only, so one that is linked already is refused.
    return !tier.markedTiles[size_t(tile)] && !tier.blockedTiles[size_t(tile)] &&
           tier.magnetizedTiles[size_t(tile)] == noTile;
}

Task<> MagnetBoosterController::OnTileClick(int tierIndex, int tileIndex)
{
    const auto cards = Lounge()->cards;
    // Taking the remembered tile out at once leaves noTile on each path that sets no new one.
    // After tile 3, a click on 8 of the same card sends the pair, a second click on 3 cancels it,
    // and a click on another card makes that tile the first.
    const int first = std::exchange(m_lastTile, noTile);
    const int firstTier = std::exchange(m_lastTier, tierIndex);
    const bool isSameCard = first != noTile && firstTier == tierIndex;
    if (first != noTile && (!isSameCard || first == tileIndex))
        cards->Tile(firstTier, first)->SetSelectable(true); // the player has changed his mind
    if (isSameCard && first == tileIndex)
        co_return;
    cards->Tile(tierIndex, tileIndex)->Highlight(true);
    if (!isSameCard) {
        m_lastTile = tileIndex;
        co_return;
    }
    const auto lock = LockInteraction();
    const auto use = co_await SendAction(BingoCommands::UseMagnet(tierIndex, first, tileIndex));
    if (!use)
        co_return;
    SetCount(use->balance);
    if (Tier(use->tierIndex, {use->tileIndexes[0], use->tileIndexes[1]}))
        Play(UseMagnetRoutine(*use));
}

Task<> MagnetBoosterController::UseMagnetRoutine(BingoUseMagnetBoosterModel use)
{
    const auto [first, second] = use.tileIndexes;
    // OnTileClick has checked the card and both tiles before it plays this. The links are written
    // before the first wait, so the record doesn't depend on the animation.
    BingoTierModel& tier = *Tier(use.tierIndex, {});
    tier.magnetizedTiles[size_t(first)] = second;
    tier.magnetizedTiles[size_t(second)] = first;
    co_await Lounge()->cards->Card(use.tierIndex)->MagnetizeTiles(first, second);
    m_controller.DisableBoosterSelection();
}

// --- the block breaker

bool BlockBreakerBoosterController::IsTileValid(const BingoTierModel& tier, int tile) const
{
    return tier.blockedTiles[size_t(tile)];
}

Task<> BlockBreakerBoosterController::OnTileClick(int tierIndex, int tileIndex)
{
    const auto lock = LockInteraction();
    const auto use = co_await SendAction(BingoCommands::UseBlockBreaker(tierIndex, tileIndex));
    if (!use)
        co_return;
    SetCount(use->balance);
    if (Tier(use->tierIndex, {use->tileIndex}))
        Play(UseBlockBreakerRoutine(*use));
}

Task<> BlockBreakerBoosterController::UseBlockBreakerRoutine(BingoUseBlockBreakerBoosterModel use)
{
    // Cleared ahead of the animations, so the record is right while the ice still melts.
    Tier(use.tierIndex, {})->blockedTiles[size_t(use.tileIndex)] = false;
    const auto tile = Lounge()->cards->Tile(use.tierIndex, use.tileIndex);
    co_await Lounge()->PanelOf(type)->OnBoosterUse(tile->Object()->Position());
    co_await tile->MeltIce();
    m_controller.DisableBoosterSelection();
}

}
