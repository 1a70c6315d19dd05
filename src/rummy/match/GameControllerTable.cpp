// What the server reports of a round, applied to the table's model and views.
#include "rummy/match/MatchServices.h"
#include "rummy/match/TableViews.h"
#include "rummy/table/CardView.h"
#include "rummy/table/gin/MeldManager.h"

#include "cardGames/match/MatchLife.h"

namespace rummy {

namespace {

constexpr double snapBackDelay = 5;

Ref<MeldManager> MeldLayout()
{
    return TableViews::Animation()->MeldManager;
}

template <class View, class Class>
void AppendStep(const Ref<View>& view, void (Class::*step)())
{
    TableViews::Screen()->AddAnimationEvent([view, step] { ((*view).*step)(); });
}

EndGameData& BeginKnock(bool playerKnocked, const CardsList& leftovers, Card discardedCard)
{
    const auto layout = MeldLayout();
    layout->ArrangeMeldsSorting(playerKnocked);
    TableViews::Hand()->HideAllMeldIndications();
    layout->StartNewEndGameSequence();
    EndGameData& data = layout->CurrGameEndGameData;
    data.IsGin = leftovers.empty();
    data.KnockGinCard = discardedCard;
    return data;
}

}

// --- the start of a round

void GameController::StartNewRound(QueueLock lock)
{
    Log("StartNewRound", Module::Game);
    CanSort = false;
    GameEnded = false;
    m_result.reset();
    CloseRematch();
    m_endGameCheck.Stop();
    m_quitPresentation.Stop();
    m_sentMoves.clear();
    m_deal = std::move(lock);
    Models().is_Knock_Active = false;
    currentTable = Models().GetTable();
    currentTable->FirstFacedUpCardInRound = currentTable->DiscardPile.at(0);
    GameState = GameState::Deal;
    currentTable->OnDiscardPileChanged();
}

void GameController::HandlePassOwnershipAndStartGame()
{
    SaveLevelProgress();
    const RummyGameState state = currentTable->State();
    if (state == RummyGameState::Initial || state == RummyGameState::Deal)
        currentTable->SetState(currentTable->CurrentPlayer == CLIENT ? RummyRules->PlayerInitState()
                                                                     : RummyRules->OppoInitState());
    m_deal.Release();
}

void GameController::TurnPassed()
{
    Log("TurnPassed", Module::Game);
    OnTurnPassed(currentTable->m_curr_player_turn);
}

// --- passing, drawing and discarding

void GameController::OnClientPassTurn()
{
    Log("you passed the turn");
}

void GameController::OnOpponentPassTurn()
{
    Log("opponent passed the turn");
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

void GameController::RemoveTopCards(int remainingCardsInDeck)
{
    currentTable->RemoveTopCardFromDeck(remainingCardsInDeck);
}

void GameController::OnOpponentCardDrawnFromDeck(int remainingCardsInDeck, const QueueLock& lock)
{
    ResetHunt();
    RemoveTopCards(remainingCardsInDeck);
    TableViews::Animation()->OpponentDrawCard(lock);
}

void GameController::OnClientPickedUpDiscardedCardFromPile(Card pickedUpCard)
{
    ResetHunt();
    currentTable->RemoveTopCardFromPile();
    GetClientPlayer()->AddCardToHand(pickedUpCard, false);
}

void GameController::OnOpponentPickedUpDiscardedCardFromPile(const QueueLock& lock)
{
    ResetHunt();
    TableViews::Animation()->OpponentPicksUpCard(lock); // it reads the card from the pile's model
    currentTable->RemoveTopCardFromPile();
}

void GameController::OnCardDiscardedByClient(Card discardedCard)
{
    // The hand follows the fan and has mostly lost the card already. With two packs, another copy must stay.
    if (GetCurrentNumberOfCards() > TableViews::Hand()->NumOfCardsInHand())
        GetPlayerHand().Remove(discardedCard);
    currentTable->DiscardPile.push_back(discardedCard);
    CanSort = true;
}

void GameController::OnClientDrawDiscard(Card card, int remainingCardsInDeck)
{
    RemoveTopCards(remainingCardsInDeck);
    currentTable->DiscardPile.push_back(card);
    CanSort = true;
}

void GameController::OnCardDiscardedByOpponent(bool animate, Card discardedCard, const QueueLock& lock)
{
    currentTable->DiscardPile.push_back(discardedCard);
    if (!animate)
        return;
    TableViews::Animation()->OpponentThrowCard(discardedCard, lock);
    Sounds().PlayPlayerPlacingCardOnTable();
}

// The pile has been shuffled into the Rummy 51 stock.
void GameController::UpdateDeckView(int cardsInDeck)
{
    const auto table = TableViews::Rummy51();
    if (currentTable->DiscardPile.size() <= 1)
        return;
    InvokeActionWithDelay(false, 1, [table, cardsInDeck] {
        if (table)
            table->ShowRefilledStock(cardsInDeck);
    });
}

void GameController::PlayerStatusCommandReceived(int seat, PlayerState status)
{
    if (const auto player = SearchingForPlayers ? nullptr : currentTable->GetPlayer(seat))
        player->UpdateState(status);
}

// --- knocking and laying off. Each step of the table's event list reports its own end.

void GameController::OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                                   Card discardedCard)
{
    Log("OnPlayerKnock", Module::Game);
    TableViews::Hand()->LockHand();
    GetClientPlayer()->PlayerMelds = melds;
    BeginKnock(true, leftovers, discardedCard).PlayerMelds = melds;
    TableViews::Hand()->GetCardViewFromCard(discardedCard)->Object()->Destroy();
    GetPlayerHand().Remove(discardedCard);

    AppendStep(TableViews::Animation(), &BaseTableAnimationView::AnimPlayerKnockGin);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildMelds);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildLeftovers);
    TableViews::Screen()->AddDelayBetweenAnimationEvents(MeldManager::DELAY_BETWEEN_PLAYERS);
    TableViews::Screen()->PlayNextAnimationEvent();
}

void GameController::OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                                     Card discardedCard)
{
    Log("OnOpponentKnock", Module::Game);
    MatchLife::Knocked(false);
    Popups().HidePopup();
    EndGameData& data = BeginKnock(false, leftovers, discardedCard);
    data.OppoDeadwood = leftovers;
    data.OppoMelds = melds;
    data.OppoPositions = OPPONENT;

    AppendStep(TableViews::Animation(), &BaseTableAnimationView::OpponentKnocksAnimation);
    AppendStep(Ref(this), &GameController::RevealOpponentHand);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoMelds);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoLeftovers);
    TableViews::Screen()->AddDelayBetweenAnimationEvents(MeldManager::DELAY_BETWEEN_PLAYERS);
    TableViews::Screen()->PlayNextAnimationEvent();
}

void GameController::OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                                  const std::vector<AddOperation>& adds, const QueueLock& lock)
{
    if (TableViews::Hand()->NumOfCardsInHand() == 0) {
        MeldLayout()->FoldCards();
        TableViews::Screen()->AbandonAnimationSequence();
        SnapTableBackLater();
        return Log("OnPlayerDone - interrupted by reconnect, canceling animations, waiting for next round");
    }
    if (!Models().is_Knock_Active)
        return;
    EndGameData& data = MeldLayout()->CurrGameEndGameData;
    data.PlayerDeadwood = leftovers;
    data.PlayerMelds = melds;
    data.PlayerAdds = adds;
    AppendStep(Ref(this), &GameController::ArrangeHandForLayoffsAnimationEvent);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildMelds);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildLeftovers);
    AppendStep(MeldLayout(), &MeldManager::BuildPlayerAdds);
    Log("OnPlayerDone - animate client adding cards to OP melds");
    TableViews::Animation()->HoldUntilKnockIsShown(lock);
}

void GameController::OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                                    const std::vector<AddOperation>& adds, const QueueLock& lock)
{
    // The knock was never shown if a reconnect came between it and this message, or if it was lost.
    if (!Models().is_Knock_Active)
        return;
    EndGameData& data = MeldLayout()->CurrGameEndGameData;
    data.OppoDeadwood = leftovers;
    data.OppoMelds = melds;
    data.OppoAdds = adds;
    AppendStep(MeldLayout(), &MeldManager::BuildOppoMelds);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoLeftovers);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoAdds);
    TableViews::Animation()->HoldUntilKnockIsShown(lock);
}

Routine GameController::SnapTableBackLater()
{
    const auto animation = TableViews::Animation();
    co_await Seconds(snapBackDelay);
    if (animation)
        animation->SnapTableToNormal();
}

}
