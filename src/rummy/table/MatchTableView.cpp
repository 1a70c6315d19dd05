/*
 * Turns the requests of the match flow into calls on the views of the table, which TableViews
 * looks up anew for each request. Nothing is stored here, so flags such as the one for a running
 * deal are read from or written to the view that owns them. Most requests pass straight through;
 * the others fix an order, such as emptying the hand and the pile before new cards come, or put
 * work off to a later frame or second.
 */
#include "rummy/table/MatchTableView.h"

#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"

#include "cardGames/table/TableBannerView.h"
#include "common/base/InvokingUtils.h"

namespace rummy {

namespace {

// When the opponent takes and discards in one move, the two animations follow each other.
constexpr double discardAfterTaking = 1.5;
constexpr double takingAndDiscarding = 2.25;

}

REGISTER_COMPONENT(MatchTableView)

Ref<Rummy51Table> MatchTableView::Rummy51() const
{
    return TableViews::Rummy51();
}

// --- a new match or round

void MatchTableView::LoadWorldGraphics()
{
    TableViews::Screen()->LoadWorldGraphics();
}

void MatchTableView::RematchRefresh()
{
    TableViews::Screen()->RematchRefresh();
    TableViews::Animation()->RematchRefresh();
}

void MatchTableView::PrepareDeal(bool isFirstRound, bool foldsMelds)
{
    const auto screen = TableViews::Screen();
    screen->ResetTable(isFirstRound);
    screen->AbandonAnimationSequence();
    screen->ResetCards(foldsMelds);
}

void MatchTableView::StartDeal()
{
    TableViews::Screen()->ResetTableScale();
    TableViews::Screen()->StartDealFlow();
}

// Still false while the cards are being shuffled: the shuffle view raises this flag in
// OnShuffleEnd, and lowers it in OnOpenCardDone or StopAnimation.
bool MatchTableView::IsDealing() const
{
    return TableViews::Shuffle()->inDealAnimation;
}

void MatchTableView::ShowPassTutorial()
{
    TableViews::Animation()->ShowPassTutorial();
}

void MatchTableView::ShowBanner(bool isReconnect)
{
    const auto banner = TableBannerView::Instance();
    if (!banner)
        return;
    // After a reconnect the banner object is not activated here. In the other case it is activated
    // before Init runs on it.
    if (isReconnect)
        return banner->Init(true);
    banner->Object()->SetActive(true);
    banner->Init(false);
}

void MatchTableView::HideBanner()
{
    if (const auto banner = TableBannerView::Instance())
        banner->TurnOff();
}

// --- moves

void MatchTableView::OpponentDrawCard(const QueueLock& lock)
{
    TableViews::Animation()->OpponentDrawCard(lock);
}

void MatchTableView::OpponentPicksUpCard(const QueueLock& lock)
{
    TableViews::Animation()->OpponentPicksUpCard(lock);
}

void MatchTableView::OpponentThrowCard(Card card, const QueueLock& lock)
{
    TableViews::Animation()->OpponentThrowCard(card, lock);
}

// These calls belong to the shuffle view, which drops them when a reconnect lays the table anew.
void MatchTableView::DiscardAfterTaking(Action discard)
{
    // The flag goes up at once, so it covers the wait before the discard as well. Both delays
    // start now: the discard runs after 1.5 seconds, and the flag falls 0.75 seconds after that.
    const auto shuffle = TableViews::Shuffle();
    shuffle->ForceOpponentAnimationFlag(true);
    const auto finish = [shuffle] { shuffle->ForceOpponentAnimationFlag(false); };
    InvokingUtils::InvokeInSeconds(discardAfterTaking, std::move(discard), true, shuffle.Get());
    InvokingUtils::InvokeInSeconds(takingAndDiscarding, finish, true, shuffle.Get());
}

void MatchTableView::DrawCard()
{
    // The click is made one frame later. HandleClick's result can be dropped, because the stock
    // sends the draw itself, and null does not always mean that it was refused.
    const auto stock = TableViews::Animation()->deckView;
    InvokingUtils::InvokeNextFrame([stock] { stock->HandleClick(); }, stock.Get());
}

void MatchTableView::ShowDrawnCard(Card card, Action shown)
{
    TableViews::Animation()->ShowDrawnCard(card, std::move(shown));
}

void MatchTableView::SetPlayerPassed(bool hasPassed)
{
    TableViews::Animation()->passKnockView->hasPlayerPassed = hasPassed;
}

void MatchTableView::EndPass()
{
    TableViews::Animation()->HandleDragOnAutoPass();
}

int MatchTableView::NumOfCardsInHand() const
{
    return TableViews::Hand()->NumOfCardsInHand();
}

void MatchTableView::LockHand()
{
    TableViews::Hand()->LockHand();
}

void MatchTableView::ClearHand(bool rememberLastHand)
{
    TableViews::Hand()->ClearHand(rememberLastHand);
}

void MatchTableView::ClearPile()
{
    TableViews::Animation()->pileView->ClearDiscardPile();
}

void MatchTableView::ReplaceCards(const CardsList& hand, const CardsList& pile)
{
    // The old cards have to go before the new ones are handed over, or the two sets would mix.
    // This holds for the hand and for the pile below.
    ClearHand(false);
    TableViews::Hand()->GiveCardsToClient(hand);
    ClearPile();
    TableViews::Animation()->SetDiscardPile(pile);
}

void MatchTableView::StartTurnTimer(bool isPlayerNext)
{
    // The pointer is turned to the side that moves next before the timer starts.
    const auto timers = TableViews::Timers();
    if (isPlayerNext)
        timers->TurnTimerPointerToClient(true);
    else
        timers->TurnTimerPointerToOpponent(true);
    timers->StartTimer(false);
}

void MatchTableView::RefreshGlobalTimer(bool isOpponent)
{
    TableViews::Timers()->RefreshGlobalTimer(isOpponent);
}

void MatchTableView::PlayerFakeChat(const std::string& text)
{
    TableViews::Contents()->PlayerFakeChat(text);
}

void MatchTableView::PlayerFakeAnimation(const std::string& id)
{
    TableViews::Contents()->PlayerFakeAnimation(id);
}

// --- interruptions

void MatchTableView::StopPlay()
{
    TableViews::Shuffle()->StopAnimation();
    TableViews::Animation()->StopActiveDragging(false);
}

void MatchTableView::Freeze()
{
    const auto animation = TableViews::Animation();
    // A running drag is ended before the hand is locked and disabled. Both the turn timer and the
    // countdown to the next round have to stop, since either may be running.
    animation->StopActiveDragging(false);
    LockHand();
    TableViews::Hand()->SetEnabled(false);
    TableViews::Shuffle()->StopAnimation();
    TableViews::Timers()->StopTimer();
    TableViews::Timers()->StopCountDownToNextRound();
}

void MatchTableView::HideUIElements()
{
    TableViews::Screen()->HideUIElements();
}

void MatchTableView::StopListening()
{
    TableViews::Screen()->StopListeningToTable();
    TableViews::Animation()->StopListeningToTableEvents();
}

void MatchTableView::ClearForRefresh()
{
    TableViews::Animation()->HideAndDestroyToRefresh(true);
    HideBanner();
}

void MatchTableView::RefreshViews()
{
    TableViews::Timers()->SetMatchQuit(false); // a request to quit may have been lost
    TableViews::Screen()->RefreshViews();
}

void MatchTableView::ShowGameRules()
{
    TableViews::Contents()->ShowGameRules(true);
}

}
