/*
 * Handles the server's answers to cheats, each registered under its own command id.
 * BaseCheatCommand reads the status from field 0 and passes it to the subclass, where 0 means
 * accepted and a higher number gives the reason for refusal. Two of the commands also bring new
 * cards, which ReplaceCards puts into the table's data and then into the views.
 */
#include "rummy/match/commands/CheatCommands.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/table/TableViews.h"

#include "common/comm/MatchCommand.h"

namespace rummy {

namespace {

const MatchCommand<RummyCheatCommand> ginHand("X2");
const MatchCommand<EndRoundWithGapCheatCommand> endRoundWithGap("X3");
const MatchCommand<Rummy51CheatCommand> endRummy51Round("X4");
const MatchCommand<Rummy51ContractSetRoundCommand> meetContract("X5");

void CheckStatus(int status, int highest, const char* attempt)
{
    // Each caller names its highest known status, so an unknown one throws before anything at the
    // table changes.
    if (status < 0 || status > highest)
        throw Error(Format("unhandled illegal status: {0} when trying to {1}", status, attempt));
}

// The answer holds the status, the hand, the pile and, optionally, the stock's top card.
void ReplaceCards(const MMessage& message, const char* command)
{
    const CardsList hand(message.GetString(1));
    // A hand may hold one card more than the rules deal, as after a draw. With a hand size of 10,
    // both 10 and 11 cards pass, while 9 and 12 throw.
    const int spare = int(hand.size()) - Game().rummyRules->HandSize();
    if (spare != 0 && spare != 1)
        throw Error(Format("illegal hand of {0} cards ({1}) passed for {2} command", hand.size(),
                           hand.ToString(), command));
    RummyTable& table = LiveTable();
    table.discardPile = ReadPile(message.GetString(2));
    // An empty field 3 clears the known top card, so that none is left over from before the cheat.
    table.topDeckCard = message.IsEmpty(3) ? Card() : ReadCard(message.GetString(3));

    if (const auto rummy51 = TableViews::Rummy51())
        rummy51->ResetTable();
    // The new order is set before the hand is dealt to the view again, and the old cards are
    // cleared first so that they don't mix with the new ones.
    Game().UpdateCardsOrderInHand(hand);
    TableViews::Hand()->ClearHand(false);
    TableViews::Hand()->GiveCardsToClient(hand);
    TableViews::Animation()->pileView->ClearDiscardPile();
    TableViews::Animation()->SetDiscardPile(table.discardPile);
}

}

void BaseCheatCommand::Execute(const MMessage& message)
{
    // Comes before the handler, so it has happened even if the handler throws on a bad status.
    ReleaseOtherQueue("ProcessCheatCommand");
    ProcessCheatCommand(message.GetInt(0), message);
}

void RummyCheatCommand::ProcessCheatCommand(int status, const MMessage& message)
{
    Log("The server answers a cheat");
    // This command knows two refusals, 1 for a pass turn and 2 for another player's turn. The
    // others know just 1.
    CheckStatus(status, 2, "cheat");
    if (status == 0)
        ReplaceCards(message, "cheat");
    else
        LogError(status == 1 ? "you cannot cheat during a PASS turn"
                             : "you cannot cheat during another player's turn");
}

void EndRoundWithGapCheatCommand::ProcessCheatCommand(int status, const MMessage&)
{
    Log("The server answers the cheat that ends the round");
    CheckStatus(status, 1, "cheat");
    if (status != 0)
        return LogError("Invalid gap or wrong turn due to auto-play");
    Log("waiting for end round command (C5) to arrive");
    // The round is about to end by a separate command, so the animations still queued for it are
    // dropped.
    TableViews::Screen()->AbandonAnimationSequence();
}

void Rummy51CheatCommand::ProcessCheatCommand(int status, const MMessage&)
{
    Log("The server answers a cheat of Rummy 51");
    CheckStatus(status, 1, "cheat");
    Log(status == 0 ? "The cheat is valid" : "The cheat was refused");
}

void Rummy51ContractSetRoundCommand::ProcessCheatCommand(int status, const MMessage& message)
{
    Log("The server answers the cheat that sets the round");
    CheckStatus(status, 1, "Contract Set Round");
    // This refusal is shown to the player, while the other cheats just log theirs.
    if (status != 0)
        return Popups().ShowMessagePopup("Cannot use cheat on other players' turns", AddMode::ShowAndKeep,
                                         true, {}, "Ok");
    Log("The round is set");
    // The accepted answer has the same fields as that of the gin cheat, so both share
    // ReplaceCards.
    ReplaceCards(message, "set contract round");
}

}
