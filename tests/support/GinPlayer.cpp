/*
 * Makes moves at the gin table by clicking and dragging as a player does, and waits for the game
 * after each. PlayMove chooses a move by letting GinMelds arrange the visible hand.
 */
#include "support/GinPlayer.h"

#include "rummy/rules/GinMelds.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"

using namespace rummy;

namespace {

GinHand Best(const CardsList& cards, bool isDiscarding)
{
    return GinMelds::ArrangeOptimalHand(cards, isDiscarding);
}

}

void GinPlayer::Pass()
{
    Expect({Turn::PassOrTake});
    m_game.Click("PassKnock/[Pass]");
    WaitForAnswer();
}

void GinPlayer::Knock()
{
    Expect({Turn::Discard});
    m_game.Click("PassKnock/Button");
    // Relies on the order of Turn: RoundOver and whatever follows it count as a finished knock.
    m_game.WaitUntil([this] { return CurrentTurn() >= Turn::RoundOver; }, "the knock");
    m_game.Run(2 * Clock::step);
}

// Takes the card only if it ends up in a meld and the hand, after its best discard, has less
// deadwood than now. Equal deadwood is not enough.
bool GinPlayer::WantsTopOfPile() const
{
    const Card top = Pile().back();
    if (top.IsJoker() || TableViews::Animation()->pileView->IsTopCardPassedOn())
        return false;
    CardsList cards = Hand();
    const int deadwood = Best(cards, false).deadwood;
    cards.push_back(top);
    const GinHand withTop = Best(cards, true);
    return !withTop.leftovers.Contains(top) && withTop.deadwood < deadwood;
}

GinPlayer::Turn GinPlayer::PlayMove()
{
    const Turn turn = WaitForTurn();
    const By by = NextGesture();
    if (turn == Turn::PassOrTake || turn == Turn::Draw) {
        if (WantsTopOfPile())
            TakeFromPile(by);
        else
            turn == Turn::Draw ? Draw(by) : Pass();
    } else if (turn == Turn::Discard) {
        Sort();
        if (TableViews::Animation()->passKnockView->IsShown())
            Knock();
        else
            Discard(Best(Hand(), true).discardCard.ToString(), by);
    }
    return turn;
}
