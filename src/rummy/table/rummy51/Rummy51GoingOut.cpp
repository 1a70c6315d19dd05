/*
 * Runs the end of a round as two coroutines that share one stage. The first plays the player's
 * only remaining card and sends its discard; the second waits for the stage to reach Done, then
 * hands the loser's cards to the counting view. ShowGoingOut moves the stage to Playing, and
 * AnimateTableToEndRoundPerspective moves it to Done. Reset must run before another round, or
 * HasBegun stays true and EndRoundAnimation leaves out that round's last card.
 */
#include "rummy/table/rummy51/Rummy51GoingOut.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/rummy51/Rummy51LoserCardView.h"

namespace rummy {

using enum RummyGameState;

namespace {

// Spent twice, before and after the buttons fade, so the card comes forward 2 s after the routine
// starts and its discard is sent at 5 s.
constexpr double pauseBeforeLastCard = 1;
constexpr float buttonsFadeTime = 0.8F;
constexpr double lastCardTime = 3; // until its discard is sent
constexpr double tableFadeTime = 0.5;
constexpr double pauseBeforeCounting = 0.2;

}

REGISTER_COMPONENT(Rummy51GoingOut, m_loserCards)

void Rummy51GoingOut::Reset()
{
    m_lastCard.Stop();
    m_endOfRound.Stop();
    m_stage = Stage::NotBegun;
}

// --- the last card

void Rummy51GoingOut::CheckPlayerLastCard()
{
    const bool isLast = Table()->handView->NumOfCardsInHand() == 1;
    // A refusal holds only while one card remains: once an undo brings the hand back to three
    // cards it clears, and the next single card is played again.
    isRefused &= isLast;
    if (isLast && !isRefused && Table()->IsIn(PlayerTurnDiscard) && !IsPlayingLastCard())
        m_lastCard = PlayLastCardAnimation();
}

Routine Rummy51GoingOut::PlayLastCardAnimation()
{
    const auto hand = Table()->handView;
    hand->LockHand();
    co_await Seconds(pauseBeforeLastCard);
    FadeOutElementsForHunt();
    co_await Seconds(pauseBeforeLastCard);
    // The turn may have ended during the 2 s of waiting. Returning ends the routine, so a later
    // check can start it again.
    if (!Table()->IsIn(PlayerTurnDiscard) || hand->Cards().empty())
        co_return; // A table that is being refreshed has no cards yet.
    const auto view = hand->Cards().front();
    const Card lastCard = view->cardModel;
    ShowGoingOut(true, lastCard, *view->Object());
    hand->ClearHand(true);
    co_await Seconds(lastCardTime);
    // A reconnect finds the card still in the hand, and starts this again.
    if (Table()->IsIn(PlayerTurnDiscard) && BaseTableAnimationView::IsConnected())
        Moves().SendDiscardCard(lastCard, HandArranger::Instance()->ReportMelds());
    // Staying alive until the round is over keeps IsPlayingLastCard true, so CheckPlayerLastCard
    // cannot start a second run.
    co_await Until([this] { return Table()->IsRoundOver(); });
}

// The card itself is not known before its discard, so it is shown with the end of the round.
void Rummy51GoingOut::CheckOPPOLastCard()
{
    FadeOutElementsForHunt();
}

void Rummy51GoingOut::FadeOutElementsForHunt()
{
    TableViews::Contents()->SetSortButton(false, buttonsFadeTime);
    TableViews::Timers()->FadeWidget(false, 0.25);
}

void Rummy51GoingOut::ShowGoingOut(bool isPlayer, Card lastCard, const SceneObject& from)
{
    m_stage = Stage::Playing;
    const Ref card = m_knockerCard->Object();
    card->SetLocalRotation({});
    // Dividing by the parent's scale gives the local one: 0.8 under a parent of 2 becomes 0.4, so
    // the card starts at the size of its source.
    card->SetLocalScale(from.Scale().x / card->Parent()->Scale().x);

    const bool isHunt = isPlayer ? canPlayerHunt : canOppoHunt;
    isHunt ? Sounds().playHunt() : Sounds().playKnock();
    PlayLastCard(isPlayer ? (isHunt ? "clientHunt" : "PlayerLastCard")
                          : (isHunt ? "OppoHunt" : "OppoLastCard"),
                 lastCard, from.Position());
}

void Rummy51GoingOut::AnimateTableToEndRoundPerspective()
{
    ClearTheMiddle();
    motion::Sequence(this).Pause(tableFadeTime).Then(this, [this] { m_stage = Stage::Done; }).Play();
}

// --- the end of the round

void Rummy51GoingOut::EndRoundAnimation(bool isPlayerLoser, const std::string& hand,
                                        Action onAnimationComplete)
{
    m_lastCard.Stop();
    m_endOfRound.Stop();
    // The player's last card is also still to be shown if the server has discarded it after a time-out.
    if (!HasBegun()) {
        const auto& table = Table()->GetTableModel();
        canPlayerHunt = canOppoHunt = table->isWonByHunt;
        ShowGoingOut(!isPlayerLoser, table->discardPile.empty() ? Card() : table->discardPile.back(),
                     isPlayerLoser ? *Table()->opponentHolder : *Table()->handView->HandTransform());
    }
    m_endOfRound = ShowLoserCards(isPlayerLoser, CardsList(hand), std::move(onAnimationComplete));
}

// Takes its arguments by value, because the coroutine goes on after the caller's own have gone. If
// it is stopped before the count ends, onComplete is not called.
Routine Rummy51GoingOut::ShowLoserCards(bool isPlayerLost, CardsList opponentsHand, Action onComplete)
{
    co_await Until([this] { return m_stage == Stage::Done; });
    TableViews::Rummy51()->ResetTableBetweenRounds();
    co_await Seconds(tableFadeTime);
    const auto table = Table();
    const CardViews cards =
        isPlayerLost ? table->handView->Cards() : table->GetCardsView(opponentsHand, table->opponentHolder);
    co_await m_loserCards->Init(cards, pauseBeforeCounting, isPlayerLost);
    if (onComplete)
        onComplete();
}

void Rummy51GoingOut::OnReconnection(bool isDuringPlay)
{
    m_endOfRound.Stop();
    // True hides the row and destroys its cards; false puts the cards straight into their final
    // places.
    m_loserCards->OnReconnection(isDuringPlay);
}

void Rummy51GoingOut::HideLoserHandCards()
{
    m_loserCards->EnableLoserCardView(false);
}

}
