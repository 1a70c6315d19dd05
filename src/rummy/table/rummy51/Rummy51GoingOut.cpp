// The part of TableAnimationsViewRummy51 that lays a hunt, shows the last card, and has the loser's cards
// counted.
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hand/Rummy51HandView.h"
#include "rummy/table/hud/TableTimers.h"
#include "rummy/table/rummy51/ButtonsSpinView.h"
#include "rummy/table/rummy51/ContractIndicationPanelView.h"
#include "rummy/table/rummy51/Rummy51LoserCardView.h"
#include "rummy/table/rummy51/TableContentsViewRummy51.h"

namespace rummy {

using enum RummyGameState;

namespace {

constexpr double pauseBeforeHunt = 1;
constexpr double pauseBetweenMelds = 0.75;
constexpr double pauseBeforeLastCard = 1;
constexpr float buttonsFadeTime = 0.8F;
constexpr double lastCardTime = 3; // until its discard is sent
constexpr double tableFadeTime = 0.5;
constexpr double pauseBeforeCounting = 0.2;

}

// --- the hunt

void TableAnimationsViewRummy51::SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand)
{
    m_canPlayerHunt |= isPlayerHaveFullHand;
    m_canOppoHunt |= isOppoHaveFullHand;
}

void TableAnimationsViewRummy51::SetHuntButton(bool show)
{
    if (!draggedCard && !m_isHuntWorking)
        m_tableContentsView->GetButtonsSpinView()->SetHuntButton(show);
}

void TableAnimationsViewRummy51::Hunt()
{
    if (m_isHuntWorking)
        return;
    std::vector<CardViews> melds = m_hand->HighlightedMelds();
    int leftOver = m_hand->NumOfCardsInHand();
    for (const CardViews& meld : melds)
        leftOver -= int(meld.size());
    if (!AcceptsInput() || melds.empty() || leftOver > 1)
        return m_tableContentsView->ResetSortButton();
    // One card has to stay for the discard. The longest meld of a full hand has one to spare.
    if (leftOver == 0)
        melds.front().pop_back();
    m_isHuntWorking = true;
    m_hand->LockHand();
    m_huntRoutine = StartHuntAnimation(std::move(melds));
}

Routine TableAnimationsViewRummy51::StartHuntAnimation(std::vector<CardViews> melds)
{
    const auto mayLay = [this] { return !m_pending && IsIn(PlayerTurnDiscard) && IsConnected(); };
    co_await RealSeconds(pauseBeforeHunt);
    m_contractIndicationPanel->ShowHide(false);
    for (const CardViews& meld : melds) {
        co_await Until(mayLay);
        AddNewMeldOnTable(WithIndices(meld));
        co_await Seconds(pauseBetweenMelds);
    }
}

// --- the last card

// This waits for the server to accept the move that left one card, because a refusal would bring more back.
void TableAnimationsViewRummy51::CheckPlayerLastCard()
{
    if (m_hand->NumOfCardsInHand() == 1 && IsIn(PlayerTurnDiscard) && !IsGoingOutWorking())
        m_goingOut = PlayLastCardAnimation();
}

Routine TableAnimationsViewRummy51::PlayLastCardAnimation()
{
    m_hand->LockHand();
    co_await Seconds(pauseBeforeLastCard);
    FadeOutElementsForHunt();
    co_await Seconds(pauseBeforeLastCard);
    if (!IsIn(PlayerTurnDiscard))
        co_return;
    const auto view = m_hand->Cards().front();
    const Card lastCard = view->CardModel;
    ShowGoingOut(true, lastCard, *view->Object());
    m_hand->ClearHand(true);
    co_await Seconds(lastCardTime);
    // A reconnect finds the card still in the hand, and starts this again.
    if (IsIn(PlayerTurnDiscard) && IsConnected())
        Moves().SendDiscardCard(lastCard, HandArranger::Instance()->ReportMelds());
    co_await Until([this] { return IsRoundOver(); });
}

// The card itself is not known before its discard, so it is shown with the end of the round.
void TableAnimationsViewRummy51::CheckOPPOLastCard()
{
    FadeOutElementsForHunt();
}

void TableAnimationsViewRummy51::FadeOutElementsForHunt()
{
    m_tableContentsView->SetSortButton(false, buttonsFadeTime);
    m_tableContentsView->Timers->FadeWidget(false, 0.25);
}

void TableAnimationsViewRummy51::ShowGoingOut(bool isPlayer, Card lastCard, const SceneObject& from)
{
    m_goingOutStage = GoingOutStage::Playing;
    knockerCardModel = lastCard;
    const Ref card = knockerCard->Object();
    card->SetPosition(from.Position());
    card->SetLocalRotation({});
    card->SetLocalScale(from.Scale().x / card->Parent()->Scale().x);

    const bool isHunt = isPlayer ? m_canPlayerHunt : m_canOppoHunt;
    isHunt ? Sounds().PlayeHunt() : Sounds().PlayKnock();
    tableAnims->ResetTrigger("TableToNormal");
    tableAnims->Play(
        isPlayer ? (isHunt ? "clientHunt" : "PlayerLastCard") : (isHunt ? "OppoHunt" : "OppoLastCard"), 0);
}

void TableAnimationsViewRummy51::AnimateTableToEndRoundPerspective()
{
    tableAnims->SetTrigger("TableToMeld");
    motion::Sequence(this)
        .Pause(tableFadeTime)
        .Then(this, [this] { m_goingOutStage = GoingOutStage::Done; })
        .Play();
}

// --- the end of the round

void TableAnimationsViewRummy51::EndRoundAnimation(bool isPlayerLoser, const std::string& hand,
                                                   Action onAnimationComplete)
{
    m_huntRoutine.Stop();
    m_goingOut.Stop();
    m_endOfRound.Stop();
    // The player's last card is also still to be shown if the server has discarded it after a time-out.
    if (m_goingOutStage == GoingOutStage::NotBegun) {
        m_canPlayerHunt = m_canOppoHunt = table->IsWonByHunt;
        ShowGoingOut(!isPlayerLoser, table->DiscardPile.empty() ? Card() : table->DiscardPile.back(),
                     isPlayerLoser ? *opponentHolder : *m_hand->HandTransform());
    }
    m_endOfRound = ShowLoserCards(isPlayerLoser, CardsList(hand), std::move(onAnimationComplete));
}

Routine TableAnimationsViewRummy51::ShowLoserCards(bool isPlayerLost, CardsList opponentsHand,
                                                   Action onComplete)
{
    co_await Until([this] { return m_goingOutStage == GoingOutStage::Done; });
    ResetTableBetweenRounds();
    co_await Seconds(tableFadeTime);
    const CardViews cards = isPlayerLost ? m_hand->Cards() : GetCardsView(opponentsHand, opponentHolder);
    co_await m_loserCards->Init(cards, pauseBeforeCounting, isPlayerLost);
    if (onComplete)
        onComplete();
}

void TableAnimationsViewRummy51::HideLoserHandCards()
{
    m_loserCards->EnableLoserCardView(false);
}

}
