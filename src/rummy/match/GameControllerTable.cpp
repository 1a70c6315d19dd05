// What the server reports of a round, applied to the table's model and views.
#include "rummy/match/MatchServices.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/TableViews.h"

namespace rummy {

namespace {

RummyGameState FirstState(const IRummyRules& rules, bool playerBegins)
{
    using enum RummyGameState;
    if (rules.CanPass())
        return playerBegins ? PlayerPass : OppoPass;
    return playerBegins ? PlayerTurnDraw : OppoTurnDraw;
}

}

// --- the start of a round

void GameController::StartNewRound(QueueLock lock)
{
    Log(Format("Round {0} of the match {1} begins", LiveTable().currRound, Models().lastGameID),
        Module::Game);
    if (progress > MatchProgress::Fetching) // A first deal is played when the table has been loaded.
        progress = MatchProgress::Playing;
    Ending().OnMatchRunning();
    Moves().ForgetSentMoves();
    m_deal = std::move(lock);
    Models().isKnockActive = false;
    RummyTable& table = LiveTable();
    table.firstFacedUpCardInRound = table.discardPile.at(0);
    gameState = GameState::Deal;
    table.OnDiscardPileChanged.Raise();
}

void GameController::HandlePassOwnershipAndStartGame()
{
    SaveLevelProgress();
    RummyTable& table = LiveTable();
    if (table.State() == RummyGameState::Initial || table.State() == RummyGameState::Deal)
        table.SetState(FirstState(*rummyRules, table.currentPlayer == client));
    m_deal.Release();
}

void GameController::TurnPassed()
{
    OnTurnPassed.Raise(LiveTable().currPlayerTurn);
}

// --- passing, drawing and discarding

void GameController::OnClientPassTurn()
{
    TableViews::Animation()->HandleDragOnAutoPass();
}

void GameController::ResetHunt()
{
    if (const auto table = TableViews::Rummy51())
        table->ResetHuntParameters();
}

void GameController::OnClientCardDrawnFromDeck(Card drawnCard, int remainingCardsInDeck)
{
    RemoveTopCards(remainingCardsInDeck);
    GetClientPlayer()->AddCardToHand(drawnCard, true);
}

// With two packs, the next card may be equal to the last one, but it has not been seen.
void GameController::RemoveTopCards(int remainingCardsInDeck)
{
    RummyStateController::Instance()->ResetLastSeenTopDeckCard();
    LiveTable().RemoveTopCardFromDeck(remainingCardsInDeck);
}

void GameController::OnOpponentCardDrawnFromDeck(int remainingCardsInDeck, const QueueLock& lock)
{
    ResetHunt();
    RemoveTopCards(remainingCardsInDeck);
    TableViews::Shuffle()->OpponentDrawCard(lock);
    Sounds().playDrawingCardFromDeck();
}

void GameController::OnClientPickedUpDiscardedCardFromPile(Card pickedUpCard)
{
    ResetHunt();
    LiveTable().RemoveTopCardFromPile();
    GetClientPlayer()->AddCardToHand(pickedUpCard, false);
}

void GameController::OnOpponentPickedUpDiscardedCardFromPile(const QueueLock& lock)
{
    ResetHunt();
    const CardsList& pile = LiveTable().discardPile;
    TableViews::Shuffle()->OpponentPickupCard(pile.empty() ? Card() : pile.back(), lock);
    Sounds().playPickUpCardFromPile();
    LiveTable().RemoveTopCardFromPile();
}

void GameController::OnCardDiscardedByClient(Card discardedCard)
{
    // The hand follows the fan and has mostly lost the card already. With two packs, another copy must stay.
    if (GetCurrentNumberOfCards() > TableViews::Hand()->NumOfCardsInHand())
        GetPlayerHand().Remove(discardedCard);
    LiveTable().discardPile.push_back(discardedCard);
}

void GameController::OnClientDrawDiscard(Card card, int remainingCardsInDeck)
{
    RemoveTopCards(remainingCardsInDeck);
    LiveTable().discardPile.push_back(card);
}

void GameController::OnCardDiscardedByOpponent(bool animate, Card discardedCard, const QueueLock& lock)
{
    LiveTable().discardPile.push_back(discardedCard);
    if (!animate)
        return;
    TableViews::Shuffle()->OpponentDiscard(discardedCard, lock);
    Sounds().playPlayerPlacingCardOnTable();
}

// The pile has been shuffled into the Rummy 51 stock.
Routine GameController::UpdateDeckView(int cardsInDeck)
{
    const auto table = TableViews::Rummy51();
    if (LiveTable().discardPile.size() <= 1)
        co_return;
    co_await RealSeconds(1);
    if (table)
        table->ShowRefilledStock(cardsInDeck);
}

}
