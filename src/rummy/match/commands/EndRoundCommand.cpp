/*
 * Turns the end-of-round message into scores on the table and a call to the ending that fits.
 * Apply picks the handler for the current game, and ProcessEndCommand then branches on the letter
 * in field 1. A regular end first goes through ApplyRoundResult, which checks and stores the
 * scores, and then to the gin or Rummy 51 override. Gin presents a finished match at once, while
 * Rummy 51 normally hands that step to its closing animation as a callback.
 */
#include "rummy/match/commands/EndRoundCommand.h"

#include "rummy/match/MatchEndParser.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/CommandFactory.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/TableViews.h"

#include "common/comm/MatchCommand.h"

namespace rummy {

namespace {

const MatchCommand<BaseEndCommand> endRound("C5");

// The fields of a regular end.
enum RoundField {
    // The values count up from 1 to FinalScores at 10 and are positions in the message, so the
    // order matters. The other kinds of end have their own layouts and use plain numbers.
    Kind = 1,
    Results,
    IsGin,
    IsUndercut,
    IsOver,
    Delay,
    RoundData,
    MatchData,
    Winner,
    FinalScores
};

ExtraDataPointer ReadRoundData(const Json& data)
{
    // Missing data gives a null pointer, which travels on as the round's extra data.
    return data ? std::make_shared<EndGameExtraData>(MatchEndParser::ParseEndRoundExtraData(data)) : nullptr;
}

}

BaseEndCommand::MatchEnd::MatchEnd(const MMessage& message)
    : isWinner(LocalSeat(message.GetString(Winner)) == GameController::client),
      scores(ReadPointsBySeat(message.GetComp(FinalScores)))
{
}

void BaseEndCommand::Apply(const MMessage& message, QueueLock /*lock*/)
{
    // The handler comes from the factory because the base class leaves HandleRegularEndRound
    // empty. The lock isn't passed on, so it does not outlast this call to wait for animations.
    CommandFactory::GetEndCommand().ProcessEndCommand(message);
}

bool BaseEndCommand::IsMatchOver(const MMessage& message)
{
    const std::string& kind = message.GetString(Kind);
    // A regular end says in its own field whether the match is over. "H" never ends it, while "A"
    // and "T" do. The letter must have been checked already, since an unknown one would count as
    // over.
    return kind == "R" ? message.GetInt(IsOver) == 1 : kind != "H";
}

void BaseEndCommand::ProcessEndCommand(const MMessage& message) const
{
    const std::string& kind = message.GetString(Kind);
    // Refused before any state is touched, so an unknown letter leaves the table as it was.
    if (kind != "R" && kind != "A" && kind != "H" && kind != "T")
        throw Error("a round can't end with the letter " + kind);

    // The pending snapshot reports a finished round, but not a finished match.
    if (Game().progress == MatchProgress::Fetching && !IsMatchOver(message))
        return;

    // Runs before ApplyRoundResult overwrites the players' scores.
    Models().SaveLastProgress();
    Models().ClearCachedUsersStats();
    if (kind == "R")
        HandleRegularEndRound(message, ApplyRoundResult(message));
    else if (kind == "A")
        HandleAutoWin(message);
    else if (kind == "H")
        HandleHitTheWall(message);
    else
        HandleGlobalTimerDepleted(message);
    RummyStateController::Instance()->ResetLastSeenTopDeckCard();
}

// Each seat has {total, round points[, deadwood]}. Rummy 51 adds the opponent's hand behind them.
RoundResult BaseEndCommand::ApplyRoundResult(const MMessage& message)
{
    RoundResult round{{}, message.GetInt(IsGin) == 1, message.GetInt(IsUndercut) == 1};
    // A composite entry is a seat and a plain one is the loser's hand. {120, 25} gives total 120,
    // round 25 and deadwood -1 for "not given", while {80, 0, 14} gives deadwood 14.
    for (const Param& entry : message.GetComp(Results).params) {
        if (const CompositeParam* seat = entry.AsComp())
            round.scores.push_back(
                {ReadPoints(*seat, 0), ReadPoints(*seat, 1), seat->IsEmpty(2) ? -1 : ReadPoints(*seat, 2)});
        else
            round.loserHand = entry.Value();
    }
    // Checked before the table is changed, and later code relies on it when it indexes the scores
    // by seat.
    if (round.scores.size() != RummyTable::ginNumOfPlayers)
        throw Error("the round's results do not list both seats");

    RummyTable& table = LiveTable();
    table.delayBetweenRounds = ReadSeconds(message, Delay);
    // The scores are listed by server seat, so each index is translated before the local player is
    // looked up.
    for (int seat = 0; seat < int(round.scores.size()); ++seat)
        table.GetPlayer(table.ServerToLocalPos(seat))->score = round.scores[seat].totalPoints;
    const Json data = ReadJson(message, RoundData);
    round.extraData = ReadRoundData(data);
    UpdateQuitPenalty(table, data);
    return round;
}

void BaseEndCommand::HandleAutoWin(const MMessage& message)
{
    Ending().RoundEndAutoWin(ReadEndGameData(message, 3), ReadPointsBySeat(message.GetComp(4)));
}

void BaseEndCommand::HandleHitTheWall(const MMessage& message) const
{
    // The same delay is kept on the table and shown by the countdown.
    const int delay = ReadSeconds(message, 2);
    LiveTable().delayBetweenRounds = delay;
    Ending().HandleHitTheWall(ReadRoundData(ReadJson(message, 3)));
    TableViews::Timers()->StartCountDownToNextRound(delay, true);
}

void BaseEndCommand::HandleGlobalTimerDepleted(const MMessage& message)
{
    const bool isWinner = LocalSeat(message.GetString(2)) == GameController::opponent;
    Ending().GameEndByGlobalTimer(ReadEndGameData(message, 3), isWinner,
                                  ReadPointsBySeat(message.GetComp(4)));
}

// --- gin

void EndRoundCommand::HandleRegularEndRound(const MMessage& message, RoundResult round) const
{
    // A finished match goes straight to its ending, without the EndRound state or a countdown to a
    // next round.
    if (IsMatchOver(message)) {
        const MatchEnd end(message);
        return Ending().EndGame(round, ReadEndGameData(message, MatchData), end.isWinner, end.scores);
    }
    LiveTable().SetState(RummyGameState::EndRound);
    TableViews::Timers()->StartCountDownToNextRound(-1, false);
    Ending().EndRound(round);
}

// --- Rummy 51

void Rummy51EndRoundCommand::HandleRegularEndRound(const MMessage& message, RoundResult round) const
{
    RummyTable& table = LiveTable();
    // Rummy 51 has no gin, so the same message field carries this flag instead.
    table.isWonByHunt = round.isGin;
    const bool isOver = IsMatchOver(message);
    // A match that ended while the player was away has no going-out animation to wait for.
    if (isOver && Game().progress == MatchProgress::Fetching)
        return HandleGameOver(message, round, MatchEnd(message));

    table.SetState(RummyGameState::EndRound);
    std::function<void()> shown;
    // The callback runs after this method has returned, so it captures copies. The MatchEnd is
    // built during the capture, so a bad winner or score throws here.
    if (isOver) {
        // What can't be read fails here, not after the animation, and has the table fetched.
        shown = [message, round, end = MatchEnd(message)] { HandleGameOver(message, round, end); };
        // Set after the callback is built, so a message that can't be read leaves the progress
        // unchanged.
        Game().progress = MatchProgress::LastHand;
    } else {
        TableViews::Timers()->StartCountDownToNextRound(-1, false);
    }
    // round.scores is in server order, so a local seat is translated back before it is used as an
    // index.
    const auto points = [&](int seat) { return round.scores[table.LocalToServerPos(seat)].roundPoints; };
    // Fewer round points than the opponent means a loss. Equal points don't count as one.
    const bool isPlayerLoser = points(GameController::client) < points(GameController::opponent);
    Ending().Rummy51EndRound(round);
    // In a match that goes on, the callback is empty and nothing follows the animation.
    TableViews::Rummy51()->EndRoundAnimation(isPlayerLoser, round.loserHand, std::move(shown));
}

void Rummy51EndRoundCommand::HandleGameOver(const MMessage& message, const RoundResult& round,
                                            const MatchEnd& end)
{
    Ending().Rummy51EndGame(round, ReadEndGameData(message, MatchData), end.isWinner, end.scores);
}

void Rummy51EndRoundCommand::HandleHitTheWall(const MMessage& message) const
{
    // The shared handling comes first and still finds the meld in place. It is cleared afterwards.
    BaseEndCommand::HandleHitTheWall(message);
    Ending().ClearRummy51Meld();
}

}
