#include "qa/table/Rummy51CheatMenuPopup.h"

#include "foundation/TestTools.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/TableViews.h"

namespace qa {

REGISTER_COMPONENT(Rummy51CheatMenuPopup, SendRoundCheatCommand, SendContractSetRoundCommand)

void Rummy51CheatMenuPopup::SendRoundCheatCommand(bool isWin)
{
    if (TestTools::AreAvailable())
        Game().SendDebugRummy51Command(isWin);
    HideThis();
}

void Rummy51CheatMenuPopup::SendContractSetRoundCommand(Rummy51Deal deal)
{
    constexpr int stockBeforeTheWall = 2;
    const bool isSent = TestTools::AreAvailable() && Game().SendContractSetRoundCommand(deal);
    // The answer has the new hand and pile, but not the length of the stock.
    if (isSent && deal == Rummy51Deal::HitTheWall) {
        LiveTable().cardsRemainingInDeck = stockBeforeTheWall;
        TableViews::Animation()->deckView->UpdateCardsInDeck(stockBeforeTheWall);
    }
    HideThis();
}

}
