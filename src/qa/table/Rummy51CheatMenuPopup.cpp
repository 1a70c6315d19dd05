#include "qa/table/Rummy51CheatMenuPopup.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/TableViews.h"
#include "rummy/table/DrawFromDeckButtonView.h"

namespace qa {

REGISTER_COMPONENT(Rummy51CheatMenuPopup, SendRoundCheatCommand, SendContractSetRoundCommand)

void Rummy51CheatMenuPopup::SendRoundCheatCommand(bool isWin)
{
    Game().SendDebugRummy51Command(isWin);
    HideThis();
}

void Rummy51CheatMenuPopup::SendContractSetRoundCommand(Rummy51Deal deal)
{
    constexpr int stockBeforeTheWall = 2;
    // The answer has the new hand and pile, but not the length of the stock.
    if (Game().SendContractSetRoundCommand(deal) && deal == Rummy51Deal::HitTheWall) {
        Game().currentTable->CardsRemainingInDeck = stockBeforeTheWall;
        TableViews::Animation()->deckView->UpdateCardsInDeck(stockBeforeTheWall);
    }
    HideThis();
}

}
