/*
 * Runs one match as a chain of timers and calls. StartRound deals and starts a turn, a move from a
 * client or from the bot's timer goes through Apply, and Apply starts the next turn, lets the same
 * player go on, or scores the round and schedules the next deal. A winning score, a forfeit or an
 * empty time bank leads to Finish, which settles the match once, and after that the answers about
 * a rematch are collected. Messages are built from m_state, so it has to be up to date before they
 * are sent. One timer, m_nextStep, serves the bot's move, the next deal and the rematch, so the
 * order in which it is stopped and started matters.
 */
#include "server/match/Match.h"

#include "server/World.h"
#include "server/bots/Bot.h"
#include "server/match/Cheats.h"
#include "server/match/Settlement.h"
#include "server/net/ErrorBoundary.h"
#include "server/net/GameSocket.h"
#include "server/services/Service.h"

#include <algorithm>
#include <utility>

namespace server {

namespace {

using namespace std::chrono_literals;

constexpr auto usualTurnTime = 30s;
constexpr auto turboTurnTime = 15s;
// The client needs this long before a player can move: for the way from the lobby to the table, and for a
// deal. The deal is part of the first turn's time, which the client shortens by it.
constexpr auto wayToTable = 2500ms;
constexpr auto dealAnimation = 4s;
constexpr auto longestWaitOfBot = 6s; // the client queues a move that comes earlier than it can show it
// A client that closes the connection sooner after the end of a match has still been showing the last cards.
constexpr auto longestWayToResults = 15s;
// The other player's table shows each of these, and should not fall behind.
constexpr int mostChatsAtOnce = 5;
constexpr int mostUndosAtOnce = 10;
constexpr auto pauseAfterAction = 2s;

// Accepts T or A with one or two digits after it: "T7" and "A12" pass, "T", "B1" and "T123" do
// not. The size is checked first, so an empty id is not indexed.
bool IsChatId(const std::string& id)
{
    return (id.size() == 2 || id.size() == 3) && (id[0] == 'T' || id[0] == 'A') &&
           id.find_first_not_of("0123456789", 1) == id.npos;
}

// The clients lay one card after the other on the table, and then show the score. The next deal comes when
// the player has read it.
std::chrono::seconds TimeToShow(const Round& round)
{
    // The round must have ended, because its result is read without a check.
    const RoundResult& result = *round.result;
    if (!result.winner)
        return 6s;
    // The time grows with the cards left in the loser's hand, in whole seconds: 10 cards give 9 +
    // 3 = 12 s, and 3 cards add nothing.
    if (round.rules.isRummy51)
        return 9s + 1s * (round.hands[Other(*result.winner)].size() * 3 / 10);
    const auto usual = result.isUndercut ? 13s : 11s; // An undercut's score has more lines.
    // Both hands' lay-offs are added before the halving, so one and two of them make 3 / 2 = 1
    // extra second.
    return usual + 1s * ((result.shown[West].layOffs.size() + result.shown[North].layOffs.size()) / 2);
}

// The clients show these cards as the reason why one player starts.
std::array<Card, 2> HighCardsFor(Seat firstMover, const Rules& rules, Random& random)
{
    // Starting at 3 leaves at least rank 2 below this card for the other player's, so the two
    // ranks differ and the first mover has the higher one.
    const int high = random.Next(3, rules.highestRank + 1);
    std::array<Card, 2> cards;
    cards[firstMover] = {int8_t(high), int8_t(random.Next(Card::suits))};
    cards[Other(firstMover)] = {int8_t(random.Next(2, high)), int8_t(random.Next(Card::suits))};
    return cards;
}

}

// The setup is moved into m_setup before m_state reads its scores and turn time, which relies on
// the order of the members in the class. The bot gets the inverted seed, so its choices draw
// nothing from the sequence that deals the cards. The callbacks keep this, so a match must stay at
// its address for as long as it lives.
Match::Match(World& world, GameSocket& socket, Terms terms, Handlers handlers)
    : m_world(world),
      m_socket(socket),
      m_handlers(std::move(handlers)),
      m_setup(std::move(terms.setup)),
      m_state{.id = terms.id,
              .table = terms.table,
              .seats = terms.seats,
              .scores = m_setup.scores,
              .turnTime =
                  m_setup.turnTime.value_or(terms.table.subVariant == 'T' ? turboTurnTime : usualTurnTime),
              .timeBanks = {timeBank, timeBank}},
      m_dealing(terms.seed),
      m_bot(~terms.seed),
      m_botPlaysItsBest(terms.botPlaysItsBest),
      m_turnClock(world.scheduler,
                  {[this] { SendToBoth(messages::TimeBankRuns(m_state)); }, [this] { OnBankEmpty(); }}),
      m_nextStep(world.scheduler),
      m_botChat(world.scheduler)
{
    // Players of a rematch already sit at the table, so no time is added for the way. Messages go
    // out and services are called from here, before the constructor has returned.
    StartRound(terms.isRematch ? 0s : wayToTable);
}

std::optional<Seat> Match::SeatOfPlayer(int player) const
{
    for (const Seat seat : bothSeats)
        if (m_state.seats[seat].player == player)
            return seat;
    return std::nullopt;
}

// Zero marks a seat without a connection, so asking for 0 would find such a seat rather than
// nothing.
std::optional<Seat> Match::SeatOfConnection(ConnectionId connection) const
{
    for (const Seat seat : bothSeats)
        if (m_state.seats[seat].connection == connection)
            return seat;
    return std::nullopt;
}

// Rounds and turns

void Match::DescribeStart()
{
    for (const Seat seat : bothSeats) {
        Player* player = m_world.players.Find(m_state.seats[seat].player);
        if (!player)
            continue;
        player->atTableSince = m_world.scheduler.Seconds();
        m_state.coinsAtStart[seat] = player->coins;
        const ExtraLoss penalty = ExtraLossOf(m_world, m_state, seat, true);
        // The count is taken at the start and kept, so Disconnect can still recognise a first
        // match by its 0 after the match has been settled.
        m_records[seat].gamesPlayed = player->ginGames + player->contractGames;
        Json& data = m_records[seat].startData;
        data = Json::Object({{"cBe", player->coins},
                             {"tId", m_state.id},
                             {"qPy", penalty.coins},
                             {"pSQPs", PaidCoins(*player) + penalty.coins},
                             {"mRe", int(penalty.isCapped)}})
                   .Set("vId", player->stake[0]["vId"]);
        // The services add to the stored record itself, which later snapshots send again.
        TellServices(seat, [&](Service& service, const auto& who) { service.AddToMatchStart(who, data); });
    }
    m_world.SaveAccounts();
}

void Match::StartRound(Duration untilDeal)
{
    const size_t index = size_t(m_state.roundNumber++);
    // The previous dealer moves first, and has to be read before Deal replaces the round below. In
    // the first round value_or evaluates its argument even if the setup names a first mover, so
    // the random sequence advances by one draw either way.
    const Seat firstMover =
        index > 0 ? m_state.round.dealer : m_setup.firstMover.value_or(Seat(m_dealing.Next(2)));
    const Rules rules = RulesOf(m_state.table);
    // Rounds beyond the prepared deals get empty FixedCards.
    m_state.round = Deal(rules, firstMover, m_dealing,
                         index < m_setup.deals.size() ? m_setup.deals[index] : FixedCards());

    // DescribeStart comes before the messages because it fills the start data and the number of
    // games that they carry.
    if (index == 0) {
        DescribeStart();
        SendToBoth(messages::GameCreated(m_state));
        const auto highCards = HighCardsFor(firstMover, rules, m_dealing);
        for (const Seat seat : bothSeats)
            Send(seat,
                 messages::FirstRoundStarted(
                     m_state, seat, {highCards, m_records[seat].startData, m_records[seat].gamesPlayed}));
    } else {
        for (const Seat seat : bothSeats)
            Send(seat, messages::RoundStarted(m_state, seat));
    }
    for (const Seat seat : bothSeats)
        TellServices(seat, [](Service& service, const auto& who) { service.OnTableShown(who); });
    // StartTurn and the bot's delay read this time, so it is set first. In a new match it lies 2.5
    // + 4 = 6.5 s ahead, in a later round 4 s.
    m_dealShownAt = m_world.scheduler.Now() + untilDeal + dealAnimation;
    StartTurn();
}

void Match::StartTurn()
{
    // Gets back the time before the deal begins, without the animation, which counts as part of
    // the turn. A new match's first turn thus runs for about 2.5 + 30 = 32.5 s at the usual pace.
    // Later the difference is negative, and the maximum below makes it zero.
    const Duration untilDeal = m_dealShownAt - dealAnimation - m_world.scheduler.Now();
    const Seat seat = m_state.round.toMove;
    m_turnClock.Start(std::max(Duration(), untilDeal) + m_state.turnTime, m_state.timeBanks[seat]);
    ScheduleBotMove();
}

// Does nothing if a person is to move. Otherwise the move is chosen at once from the present cards
// and played after a delay.
void Match::ScheduleBotMove()
{
    const Round& round = m_state.round;
    if (!m_state.seats[round.toMove].IsBot())
        return;
    const auto scripted = TakeScriptedMove();
    const Manner manner = m_botPlaysItsBest
                              ? Manner{.waitsForGin = true}
                              : m_bot.MannerOf(Villager::Named(m_state.seats[round.toMove].Name()));
    const Move move = scripted ? *scripted : ChooseBotMove(round, manner, StandingOf(m_state, round.toMove));
    Duration delay = m_bot.ThinkingTime(move);
    // The first move of a round also waits for the deal, up to the limit: 6.5 s in a new match are
    // cut to 6 s, while the 4 s of a later round are added whole.
    if (round.turnsPlayed == 0 && !round.turn.hasDrawn)
        delay += std::min<Duration>(m_dealShownAt - m_world.scheduler.Now(), longestWaitOfBot);
    m_nextStep.Start(delay, [this, move] { Apply(m_state.round.toMove, move); });
}

// A move that is not legal means that the player has left the script. The bot leaves it too.
std::optional<Move> Match::TakeScriptedMove()
{
    std::vector<std::string>& script = m_setup.botMoves;
    // The script's text is wrapped like a client's message, so the same reader parses both.
    const auto message = script.empty() ? std::nullopt : Message::Read("C4{" + script.front() + "}");
    const auto move = message ? messages::ReadMove((*message)[0]) : std::nullopt;
    // Play changes the round that it is given, so the move is tried on a copy. The real round
    // changes when the bot's timer calls Apply.
    if (Round trial = m_state.round; move && Play(trial, trial.toMove, *move) == Verdict::Accepted) {
        script.erase(script.begin());
        return move;
    }
    script.clear();
    return std::nullopt;
}

void Match::PlayMove(Seat seat, const Message& message)
{
    // A move that crosses the end of the match needs no repair.
    if (IsOver())
        return;
    auto move = messages::ReadMove(message[1]);
    if (move && move->melds.empty())
        move->melds = messages::ReadMelds(message[2]);
    // This verdict stands if the move can't be read at all.
    Verdict verdict = Verdict::IllegalCard;
    // An undo is counted before Apply judges it, so a refused undo uses up the allowance too.
    if (move && move->kind == MoveKind::Undo && !CountAction(m_records[seat].undoLimit, mostUndosAtOnce))
        verdict = Verdict::IllegalMoveOrder;
    else if (move)
        verdict = Apply(seat, *move);
    if (verdict != Verdict::Accepted)
        Send(seat, messages::MoveRefused(m_state, verdict));
}

Verdict Match::Apply(Seat seat, const Move& move)
{
    Round& round = m_state.round;
    if (const Verdict verdict = Play(round, seat, move); verdict != Verdict::Accepted)
        return verdict;
    // A person who moves has the cards on the screen, so later turns need no extra time for the
    // deal.
    if (!m_state.seats[seat].IsBot())
        m_dealShownAt = {};
    // Scoring comes before the messages, which are built from the state and must show the new
    // scores and a possible winner.
    if (round.result)
        ScoreRound();
    else if (round.toMove != seat)
        ++m_state.turnsReceived[round.toMove];
    for (const Seat viewer : bothSeats)
        for (const Message& message : messages::MovePlayed(m_state, viewer, seat, move))
            Send(viewer, message);
    for (const Seat viewer : bothSeats)
        TellServices(viewer, [&](Service& service, const auto& who) { service.OnMove(who, seat, move); });

    // The clock restarts when the turn passes to the other seat. If the same seat goes on, as
    // after a draw, its clock keeps running and just the bot needs a new step. The next round is
    // dealt later by a timer, so round still refers to the one that was played.
    if (round.result)
        AnnounceEndOfRound();
    else if (round.toMove != seat)
        StartTurn();
    else
        ScheduleBotMove();
    return Verdict::Accepted;
}

void Match::ScoreRound()
{
    m_turnClock.Stop();
    // What is left of a script belongs to this round's cards and must not run into the next round.
    m_setup.botMoves.clear();
    CountRound(m_world, m_state);
    // Without a winner the scores stay as they are, and another round follows.
    if (const RoundResult& result = *m_state.round.result; result.winner) {
        m_state.scores[*result.winner] += result.points;
        m_state.winner = WinnerByScore(m_state);
    }
}

void Match::AnnounceEndOfRound()
{
    for (const Seat seat : bothSeats)
        TellServices(seat, [](Service& service, const auto& who) { service.OnRoundScored(who); });
    const std::chrono::seconds pause = TimeToShow(m_state.round);
    // This reads the players' coins, so it has to be gathered before Finish settles the match.
    const std::array roundData{RoundData(West), RoundData(North)};
    const auto endData = IsOver() ? Finish(false) : std::array<Json, 2>();
    for (const Seat seat : bothSeats) {
        const Message end = messages::RoundEnded(m_state, seat, pause, roundData[seat], endData[seat]);
        // TellEnd also keeps the message, so that a player who comes back can get it again.
        IsOver() ? TellEnd(seat, end) : Send(seat, end);
    }
    if (!IsOver())
        m_nextStep.Start(pause, [this] { StartRound(0s); });
}

// The end of the match

void Match::OnBankEmpty()
{
    const Seat loser = m_state.round.toMove;
    // If the discard is accepted, Apply has already announced what follows, and nobody forfeits.
    if (DiscardLastCard(loser))
        return;
    const auto endData = Forfeit(loser);
    for (const Seat seat : bothSeats)
        TellEnd(seat, messages::TimeRanOut(m_state, endData[seat]));
}

bool Match::DiscardLastCard(Seat seat)
{
    const Round& round = m_state.round;
    // Having drawn matters: with one card in hand before the draw, the turn is not yet at its last
    // discard.
    return IsTurnOf(seat) && round.turn.hasDrawn && round.hands[seat].size() == 1 &&
           Apply(seat, {MoveKind::Discard, round.hands[seat]}) == Verdict::Accepted;
}

void Match::Quit(Seat seat, const Message&)
{
    constexpr int ignored = 1; // the end of the match is on its way to the client
    // A player who has just to lay down the last card gets that result first. If it ends the round
    // but not the match, the player still forfeits below.
    DiscardLastCard(seat);
    if (IsOver())
        return Send(seat, {"C7", Message::Of(m_state.Name(), ignored)});
    const auto endData = Forfeit(seat);
    TellEnd(Other(seat), messages::OpponentLeft(m_state, endData[Other(seat)]));
    // The quitter's message is sent without being kept, so IsWaitingFor is false for this seat and
    // Reconnect finds nothing to return to.
    Send(seat, messages::Quit(m_state, endData[seat]));
}

std::array<Json, 2> Match::Forfeit(Seat loser)
{
    // Settling and the messages read the winner, so it is set before Finish.
    m_state.winner = Other(loser);
    return Finish(true);
}

// Every match ends here, once.
std::array<Json, 2> Match::Finish(bool isForfeit)
{
    // Both timers stop first, so that neither an empty bank, a bot's move nor a new deal can reach
    // a match that is over.
    m_turnClock.Stop();
    m_nextStep.Stop();
    std::array<Json, 2> endData = Settle(m_world, m_state, isForfeit);
    // Every service hears of the end for both seats before any adds its data, so the data of one
    // seat can include what the end changed for the other.
    for (const Seat seat : bothSeats)
        TellServices(seat, [&](Service& service, const auto& who) {
            service.OnMatchEnded(who, isForfeit, endData[seat]);
        });
    for (const Seat seat : bothSeats)
        TellServices(seat,
                     [&](Service& service, const auto& who) { service.AddToMatchEnd(who, endData[seat]); });
    for (const Seat seat : bothSeats)
        if (Player* player = m_world.players.Find(m_state.seats[seat].player))
            player->atTableSince.reset();
    m_world.SaveAccounts();
    // The callers go on to send the end messages from this match, so the handler must not destroy
    // it.
    m_handlers.onEnded();
    return endData;
}

void Match::TellEnd(Seat seat, const Message& message)
{
    m_records[seat].end = message;
    m_records[seat].endToldAt = m_world.scheduler.Now();
    m_records[seat].isEndShown = false;
    Send(seat, message);
}

void Match::AnswerRematch(Seat seat, const Message& message)
{
    if (!IsOver())
        return;
    // An answer shows that the player has seen the end, so it need not be repeated.
    m_records[seat].end.reset();
    const bool isAsked = message[1].Number() == 1;
    // A refusal is final, and an answer that is repeated tells nothing new.
    if (const auto& last = m_records[seat].wantsRematch; last == false || last == isAsked)
        return;
    Participant& who = m_state.seats[seat];
    // MissingCoins gets the participant, so this choice has to be stored before the call. A yes
    // from a player who lacks coins is recorded as a no.
    who.wantsVoucher = message[2].Number() == 1;
    const bool accepts = isAsked && MissingCoins(m_world, who, m_state.table) == 0;
    RecordRematchAnswer(seat, accepts);

    const Seat other = Other(seat);
    // This comes after RecordRematchAnswer because that stops the timer started here. A person who
    // has gone without answering is taken to refuse, so the other does not wait in vain.
    if (accepts && m_state.seats[other].IsBot())
        m_nextStep.Start(m_bot.ReplyTime(),
                         [this, other] { RecordRematchAnswer(other, m_setup.botAcceptsRematch); });
    else if (accepts && m_state.seats[other].connection == 0 && !m_records[other].wantsRematch)
        RecordRematchAnswer(other, false);
}

void Match::RecordRematchAnswer(Seat seat, bool accepts)
{
    m_records[seat].wantsRematch = accepts;
    SendToBoth({"CE", Message::Of(0, LetterOf(seat), int(accepts))});
    // Each new answer cancels a rematch that is about to start. If both agree and one leaves
    // within the 1.5 s, the refusal stops it.
    m_nextStep.Stop();
    constexpr auto pauseBeforeRematch = 1500ms;
    if (std::ranges::all_of(m_records, [](const SeatRecord& record) { return record.wantsRematch == true; }))
        m_nextStep.Start(pauseBeforeRematch, m_handlers.onRematchAgreed);
}

void Match::LeaveResults(Seat seat)
{
    m_state.seats[seat].connection = 0;
    // An answer that is still open compares unequal to false, so it becomes a refusal as a yes
    // does. A refusal already given is not announced twice.
    if (m_records[seat].wantsRematch != false)
        RecordRematchAnswer(seat, false);
}

void Match::EndRematchOffer()
{
    // This just sends the refusal and records nothing, since RecordRematchAnswer would touch the
    // timer and tell both seats.
    for (const Seat seat : bothSeats)
        if (m_records[Other(seat)].wantsRematch != false)
            Send(seat, {"CE", Message::Of(0, LetterOf(Other(seat)), 0)});
}

void Match::ForgetConnections()
{
    for (Participant& who : m_state.seats)
        who.connection = 0;
}

// Presence and chat

bool Match::Reconnect(Seat seat, ConnectionId connection)
{
    // The end is absent if the player has answered about a rematch or has quit.
    if (IsOver() && !m_records[seat].end)
        return false;
    // Send looks up the connection here, so it must be set before the snapshot.
    m_state.seats[seat].connection = connection;
    SendSnapshot(seat);
    if (IsOver()) {
        RepeatEnd(seat);
    } else {
        TellPresence(seat);
        if (!m_state.seats[Other(seat)].IsBot())
            TellPresence(Other(seat)); // It may have changed meanwhile.
    }
    return true;
}

void Match::RepeatEnd(Seat seat)
{
    // The copy keeps TellEnd from assigning the stored message to itself. TellEnd also restarts
    // the time by which Disconnect judges whether the end was seen.
    TellEnd(seat, Message(*m_records[seat].end));
    for (const Seat each : bothSeats)
        if (const auto answer = m_records[each].wantsRematch)
            Send(seat, {"CE", Message::Of(0, LetterOf(each), int(*answer))});
}

void Match::Disconnect(Seat seat)
{
    m_state.seats[seat].connection = 0;
    // A running match goes on without the player: the clock is not stopped, and the other seat
    // learns of the absence.
    if (!IsOver())
        return TellPresence(seat);
    // After a player's first match, the client closes the connection at once. The connection may also have
    // been dead for long, but then the client still asks for the table's state, and gets the end.
    const bool isFirstMatch = m_records[seat].gamesPlayed == 0;
    // A client that closes 10 s after the end is still waited for, one that closes after 20 s is
    // not.
    m_records[seat].isEndShown =
        isFirstMatch || m_world.scheduler.Now() >= m_records[seat].endToldAt + longestWayToResults;
    if (m_records[seat].wantsRematch != false)
        RecordRematchAnswer(seat, false);
}

void Match::TellPresence(Seat seat)
{
    Send(Other(seat), messages::PresenceChanged(m_state, seat));
}

// The limit is the time at which all counted actions are worked off, 2 s for each. With five at
// once, the fifth finds it 8 s ahead and passes, and moves it to 10 s. A sixth is refused until 2
// s have gone by, and leaves the limit alone.
bool Match::CountAction(Time& limit, int mostAtOnce) const
{
    const Time now = m_world.scheduler.Now();
    if (limit > now + (mostAtOnce - 1) * pauseAfterAction)
        return false;
    // A limit in the past counts as now, so a long silence does not save up more than the usual
    // burst.
    limit = std::max(limit, now) + pauseAfterAction;
    return true;
}

void Match::Chat(Seat seat, const Message& message)
{
    const auto say = [this](Seat speaker, const std::string& id) {
        SendToBoth({"CA", Message::Of(m_state.Name(), LetterOf(speaker), Message::Of(id))});
    };
    const std::string& id = message[1][0].text;
    if (!IsChatId(id))
        return Send(seat, {"E3"});
    if (!CountAction(m_records[seat].chatLimit, mostChatsAtOnce))
        return;
    say(seat, id);
    // The reply has its own timer, so chatting does not replace the bot's pending move.
    if (const auto reply = m_state.seats[Other(seat)].IsBot() ? m_bot.ReplyTo(id) : std::nullopt)
        m_botChat.Start(m_bot.ReplyTime(), [say, seat, reply] { say(Other(seat), *reply); });
}

// Cheats

void Match::Cheat(Seat seat, const Message& message)
{
    // A missing number becomes 0, which the checks for the choice and the gap refuse.
    const int choice = message[1].Number().value_or(0);
    const Seat winner = choice == 1 ? seat : Other(seat);
    if (message.code == "X2")
        CheatAtGin(seat, choice);
    else if (message.code == "X3")
        CheatWithGap(seat, winner, message[2].Number().value_or(0));
    else
        CheatAtRummy51(seat, message.code, choice);
}

void Match::CheatAtGin(Seat seat, int outcome)
{
    constexpr int notInPlay = 1;
    constexpr int notYourTurn = 2;
    if (!IsTurnOf(seat))
        return Send(seat, {"X2", Message::Of(notYourTurn)});
    if (m_state.round.phase != Phase::Play || m_state.table.isRummy51 || outcome < 1 ||
        outcome > int(cheats::GinOutcome::HitTheWall))
        return Send(seat, {"X2", Message::Of(notInPlay)});
    // The script was written for the cards that are about to be replaced.
    m_setup.botMoves.clear();
    cheats::ArrangeGin(m_state, cheats::GinOutcome(outcome), m_dealing);
    Send(seat, messages::CardsReplaced("X2", m_state, seat));
    SendSnapshot(Other(seat));
}

void Match::CheatWithGap(Seat seat, Seat winner, int gap)
{
    constexpr int largestGap = 200;
    const bool isRefused = !IsTurnOf(seat) || gap < 1 || gap > largestGap;
    Send(seat, {"X3", Message::Of(int(isRefused))});
    if (isRefused)
        return;
    // EndWithGap has to leave a result in the round, because ScoreRound reads it unchecked. The
    // two calls after it are the same steps by which Apply ends a round.
    cheats::EndWithGap(m_state, winner, gap);
    ScoreRound();
    AnnounceEndOfRound();
}

void Match::CheatAtRummy51(Seat seat, const std::string& code, int choice)
{
    using enum cheats::Rummy51Deal;
    const bool isContract = code == "X5";
    // X5 takes the choices up to HitTheWall, while the other code knows two: 1 for the player's
    // own hunt and 2 for the opponent's.
    if (!IsTurnOf(seat) || !m_state.table.isRummy51 || choice < 1 ||
        choice > (isContract ? int(HitTheWall) : 2))
        return Send(seat, {code, Message::Of(1)});
    m_setup.botMoves.clear();
    if (isContract) {
        cheats::ArrangeRummy51(m_state, cheats::Rummy51Deal(choice), m_dealing);
        Send(seat, messages::CardsReplaced(code, m_state, seat));
    } else {
        cheats::ArrangeRummy51(m_state, choice == 1 ? OwnHunt : OpponentsHunt, m_dealing);
        Send(seat, {code, Message::Of(0)});
        SendSnapshot(seat); // the answer has no place for the new cards
    }
    SendSnapshot(Other(seat));
}

// Messages

// A fault in one feature must not stop the match.
void Match::TellServices(Seat seat, const ServiceCall& call)
{
    Player* player = m_world.players.Find(m_state.seats[seat].player);
    if (!player)
        return;
    // The function looks up the seat's connection when it is called, so a message goes to the
    // connection that is current then.
    const SeatedPlayer who{*player, m_state, seat,
                           [this, seat](const Message& message) { Send(seat, message); }};
    for (const auto& service : m_world.services)
        RunGuarded([&] { call(*service, who); });
}

Json Match::RoundData(Seat seat)
{
    const Player* player = m_world.players.Find(m_state.seats[seat].player);
    if (!player)
        return {};
    const int64_t penalty = ExtraLossOf(m_world, m_state, seat, true).coins;
    // At a table with stars, qPy includes the coins already paid: 100 paid and a penalty of 20
    // give 120, elsewhere 20.
    Json data = Json::Object({{"cBe", player->coins},
                              {"xp", player->xp},
                              {"qPy", m_state.table.HasStars() ? PaidCoins(*player) + penalty : penalty}});
    TellServices(seat, [&](Service& service, const auto& who) { service.AddToRoundData(who, data); });
    return data;
}

void Match::SendSnapshot(Seat seat)
{
    // A reference, so what the services renew stays in the record for the next snapshot.
    Json& startData = m_records[seat].startData;
    TellServices(seat, [&](Service& service, const auto& who) { service.RenewMatchStart(who, startData); });
    // Between rounds the client counts this time down to the next deal.
    const bool isBetweenRounds = m_state.round.result && !IsOver();
    // The first turn's clock includes the way to the table, so the time is cut to a turn's length:
    // 32 s left are sent as 30.
    const messages::SnapshotExtras extras{
        .turnTimeLeft = isBetweenRounds ? m_nextStep.Remaining()
                                        : std::min<Duration>(m_turnClock.TurnTimeLeft(), m_state.turnTime),
        .timeBanks = {m_turnClock.TimeLeftIn(m_state.timeBanks[West]),
                      m_turnClock.TimeLeftIn(m_state.timeBanks[North])},
        .gamesPlayed = m_records[seat].gamesPlayed,
        .startData = startData,
        .roundData = RoundData(seat),
    };
    Send(seat, messages::Snapshot(m_state, seat, extras));
    if (!IsOver())
        TellServices(seat, [](Service& service, const auto& who) { service.OnTableShown(who); });
}

void Match::Send(Seat seat, const Message& message)
{
    // Messages to a seat without a connection are dropped. The snapshot makes up for them when the
    // player returns.
    if (const ConnectionId connection = m_state.seats[seat].connection)
        m_socket.Send(connection, message.Write());
}

void Match::SendToBoth(const Message& message)
{
    for (const Seat seat : bothSeats)
        Send(seat, message);
}

}
