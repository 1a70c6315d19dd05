/*
 * Puts the messages of a match together from nested lists of parameters. A play message is "C4"
 * with the game's id and a list of moves; MoveOf makes each move and Play wraps them. GameId
 * throws an Error if there is no table, so play, chat and tester messages need one. Simple moves
 * and knocks also restart the stall countdown.
 */
#include "rummy/match/RummyCommandsBuilder.h"

#include "rummy/models/RummyModelManager.h"

#include "common/services/LoggerController.h"

namespace rummy {

namespace {

CompositeParam MoveOf(Move move, std::vector<Param> values = {})
{
    // The move's number goes in front of its values, so an Add with cards, a meld's id and 1
    // becomes the list Add, cards, id, 1.
    values.insert(values.begin(), int(move));
    return CompositeParam(std::move(values));
}

const std::string& GameId()
{
    const auto models = RummyModelManager::Instance();
    // The table is tested and not the id, because lastGameID can outlast the table.
    if (!models->table)
        throw Error("there is no table to send a message for");
    return models->lastGameID;
}

MMessage Play(std::vector<Param> moves)
{
    return MMessage("C4", {GameId(), CompositeParam(std::move(moves))});
}

MMessage Cheat(const char* code, std::vector<Param> values)
{
    values.insert(values.begin(), GameId());
    return MMessage(code, std::move(values));
}

// The stall watchdog measures from the last simple move or knock.
void ResetStallCountdown()
{
    if (const auto logger = LoggerController::Instance())
        logger->GameLoggingReset();
}

}

MMessage RummyCommandsBuilder::BuildSimplePlayCommand(Move move, Card card,
                                                      const std::optional<std::vector<CardsList>>& melds)
{
    ResetStallCountdown();
    constexpr Move simpleMoves[] = {Move::Pass,    Move::Draw,        Move::Pickup,
                                    Move::Discard, Move::DrawDiscard, Move::PickDiscard};
    // Moves that need other values have builders of their own and are refused here.
    if (std::ranges::find(simpleMoves, move) == std::end(simpleMoves))
        throw ArgumentError("tried to send illegal move type to server");

    MMessage message = Play({move == Move::Discard ? MoveOf(move, {card.ToString()}) : MoveOf(move)});
    // The melds form a third parameter after the moves, with one list for each meld. An empty
    // vector still adds an empty list, while nullopt adds nothing.
    if (melds && (move == Move::Discard || move == Move::DrawDiscard)) {
        CompositeParam list;
        for (const CardsList& meld : *melds)
            list.AddParam(CompositeParam({meld.ToString()}));
        message.AddParam(std::move(list));
    }
    return message;
}

MMessage RummyCommandsBuilder::BuildKnockPlayCommand(const std::vector<Meld>& melds,
                                                     const CardsList& leftovers, Card discard)
{
    ResetStallCountdown();
    std::vector<Param> moves;
    // The knock has to come first, because PlayerMoves::SendMove files the message under its first
    // move. Two melds give four moves: Knock, Meld, Meld, Discard.
    moves.emplace_back(leftovers.empty() ? MoveOf(Move::Knock) : MoveOf(Move::Knock, {leftovers.ToString()}));
    for (const Meld& meld : melds)
        moves.emplace_back(MoveOf(Move::Meld, {meld.ToString()}));
    moves.emplace_back(MoveOf(Move::Discard, {discard.ToString()}));
    return Play(std::move(moves));
}

MMessage RummyCommandsBuilder::BuildSimpleMeldCommand(const std::string& cards)
{
    return Play({MoveOf(Move::Meld, {cards})});
}

MMessage RummyCommandsBuilder::BuildSimpleAddToMeldCommand(const std::string& cards,
                                                           const std::string& meldID, bool isLeft)
{
    return Play({MoveOf(Move::Add, {cards, meldID, isLeft ? 0 : 1})});
}

MMessage RummyCommandsBuilder::BuildSimpleSwitchCommand(const std::string& cards, const std::string& meldID)
{
    return Play({MoveOf(Move::Switch, {cards, meldID})});
}

MMessage RummyCommandsBuilder::BuildSimpleUndoCommand()
{
    return Play({MoveOf(Move::Undo)});
}

MMessage RummyCommandsBuilder::BuildReconnectCommand()
{
    // The table is not required here, since Reconnection clears it before it asks for a running
    // match.
    const auto models = RummyModelManager::Instance();
    return MMessage("C8",
                    {models->lastGameID, models->user->userId, SimpleParam::Secret(models->loginToken)});
}

MMessage RummyCommandsBuilder::BuildSendChatCommand(const std::string& id, const std::string& freeText)
{
    CompositeParam line({id});
    // The text is sent only with the free chat id; with any other id it is dropped.
    if (id == freeChatId)
        line.AddParam(freeText);
    return MMessage("CA", {GameId(), std::move(line)});
}

MMessage RummyCommandsBuilder::BuildCheatCommand(EndRoundResult endRoundResult)
{
    // The results are sent counting from 1, so the enum's value 0 goes out as 1.
    return Cheat("X2", {int(endRoundResult) + 1});
}

MMessage RummyCommandsBuilder::BuildEndRoundGapCheatCommand(bool win, int scoreGap)
{
    return Cheat("X3", {win ? 1 : 2, scoreGap});
}

MMessage RummyCommandsBuilder::BuildRummy51CheatCommand(bool win)
{
    return Cheat("X4", {win ? 1 : 2});
}

MMessage RummyCommandsBuilder::BuildContractMetCommand(int gametype)
{
    return Cheat("X5", {gametype});
}

}
