// What a tester may ask the server for.
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/table/TableViews.h"

namespace rummy {

namespace {

constexpr char normalTurnOnly[] = "you can only cheat during your normal play turn";
// Both ends of the range are allowed: 1 and 200 pass, 0 and 201 are refused. The refusal text
// spells out the same bounds, so the two must change together.
constexpr int largestCheatGap = 200;

}

// Returns the condition unchanged, so a caller can use it directly as its test or chain several
// with &&.
bool GameController::AllowCheat(bool isAllowed, const std::string& refusal)
{
    if (!isAllowed) {
        Popups().ShowAutoMessagePopup(refusal, 1.75, AddMode::ShowAndRemove);
        LogWarning(refusal);
    }
    return isAllowed;
}

void GameController::SendDebugEndRoundCommand(EndRoundResult result)
{
    if (AllowCheat(CanIMarkCardForMeld(), normalTurnOnly))
        GameServer().Send(RummyCommandsBuilder::BuildCheatCommand(result));
}

void GameController::SendDebugEndRoundWithGapCommand(bool win, int scoreGap)
{
    // The gap is only looked at once the turn check has passed, so a tester sees one refusal at a
    // time.
    if (AllowCheat(LiveTable().IsPlayerTurn(), "you can only cheat during your turn") &&
        AllowCheat(scoreGap >= 1 && scoreGap <= largestCheatGap,
                   "point gap can be between 1 and 200 points only"))
        GameServer().Send(RummyCommandsBuilder::BuildEndRoundGapCheatCommand(win, scoreGap));
}

void GameController::SendDebugRummy51Command(bool win)
{
    if (!AllowCheat(LiveTable().IsPlayerTurn(), normalTurnOnly))
        return;
    GameServer().Send(RummyCommandsBuilder::BuildRummy51CheatCommand(win));
    // Only a win empties the hand and the discard pile; after a loss both stay as they are.
    if (win) {
        TableViews::Hand()->ClearHand(false);
        TableViews::Animation()->pileView->ClearDiscardPile();
    }
    TableViews::Rummy51()->EnableUndoBtn(false);
}

bool GameController::SendContractSetRoundCommand(Rummy51Deal deal)
{
    // True means that the command was handed to the connection, not that the server has carried it
    // out.
    if (!AllowCheat(LiveTable().IsPlayerTurn(), normalTurnOnly))
        return false;
    GameServer().Send(RummyCommandsBuilder::BuildContractMetCommand(int(deal)));
    return true;
}

}
