/*
 * Turns match state into the messages of the game socket, and client lists back into moves and
 * melds. The builders only read the match that they are given, so a move or a result must be in it
 * before the call. Values are found by their position in a list: one put in the middle shifts
 * those after it, so the extras for Rummy 51 are appended. The viewer decides whether a hand, a
 * drawn card or the top of the stock is written out or left blank.
 */
#include "server/match/MatchMessages.h"

#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "server/rules/Gin.h"

#include <algorithm>
#include <map>

namespace server::messages {

namespace {

using Field = Message::Field;
using List = Message::List;

// Stands in for an absent card or pile, so that the field keeps its place in the list.
constexpr const char* noCard = "NC";
constexpr int botType = 4;
constexpr int accepted = int(Verdict::Accepted);

// Rounds down even below zero: 1.9 s gives 1, and -0.2 s gives -1 where a plain cast would give 0.
int64_t WholeSeconds(Duration duration)
{
    return std::chrono::floor<std::chrono::seconds>(duration).count();
}

// The list is West then North, but C++ doesn't fix which of the two calls runs first, so valueOf
// must not depend on their order.
List PerSeat(auto valueOf)
{
    return Message::Of(valueOf(West), valueOf(North));
}

List Scores(const MatchState& match)
{
    return PerSeat([&](Seat seat) { return match.scores[seat]; });
}

// Gives counts without cards, so both seats may get it.
List HandSizes(const Round& round)
{
    return PerSeat([&](Seat seat) { return round.hands[seat].size(); });
}

// The client shows a draw before the server has answered it, so the player who may draw now is told the card.
std::string TopOfStock(const MatchState& match, Seat viewer)
{
    const Round& round = match.round;
    // All three conditions are needed: without them a player would learn the next card in the
    // other's turn, or a second one after drawing. The top of the stock is its last element.
    const bool mayDraw = round.phase == Phase::Play && round.toMove == viewer && !round.turn.hasDrawn;
    return mayDraw && !round.stock.empty() ? ToText(round.stock.back()) : noCard;
}

std::string Pile(const Round& round)
{
    return round.pile.empty() ? noCard : ToText(round.pile);
}

// The avatar is JSON, whose braces and commas would break up the surrounding list, so it goes
// through Escaped. The constant values hold their places.
List Seats(const MatchState& match)
{
    return PerSeat([&](Seat seat) {
        const Participant& who = match.seats[seat];
        return Message::Of(who.player, who.Name(), "", Escaped(who.avatar), who.level, "ZZ", LetterOf(seat),
                           who.IsBot() ? botType : 0, who.deck["id"].Text("0"), who.deck["back"].Text(),
                           who.deck["inventory"].Text());
    });
}

// A nested list where text belongs is refused, so callers need to test only the optional.
std::optional<Cards> ReadCards(const Field& field)
{
    return field.isList ? std::nullopt : ParseCards(field.text);
}

// A knock is {6,deadwood}, then {4,cards} for each meld, then {3,discard}.
std::optional<Move> ReadKnock(const List& moves)
{
    Move knock{MoveKind::Knock};
    for (const Field& move : moves) {
        const auto cards = ReadCards(move[1]);
        // A kind that isn't a number becomes -1, which is neither a meld nor a discard, so the
        // knock is refused.
        const auto kind = MoveKind(move[0].Number().value_or(-1));
        // The first entry is known by its address, not its kind, which ReadMove has already
        // checked. A discard likewise counts only in last place. For {{6,2H},{4,AS2S3S},{3,KS}}
        // this gives the deadwood 2H, one meld and the discard KS.
        if (cards && &move == &moves.front())
            knock.deadwood = *cards;
        else if (cards && kind == MoveKind::Meld)
            knock.melds.push_back(*cards);
        else if (cards && kind == MoveKind::Discard && &move == &moves.back())
            knock.cards = *cards;
        else
            return std::nullopt;
    }
    return knock;
}

// Starts with the knock or its answer, which names the deadwood if there is any.
List Showing(MoveKind kind, const ShownHand& shown)
{
    List first = Message::Of(int(kind));
    if (!shown.deadwood.empty())
        first.emplace_back(ToText(shown.deadwood));
    // Wraps the entry once more, because a move is a list of entries even if it has just one.
    List moves = Message::Of(first);
    for (const TableMeld& meld : shown.melds)
        moves.emplace_back(Message::Of(int(MoveKind::Meld), ToText(meld.cards), meld.id));
    int order = 0;
    for (const LayOff& layOff : shown.layOffs) {
        // The number runs through all lay-offs, not through those of one meld, and stops at 9 to
        // remain one digit: a first lay-off on the left is L1, a tenth on the right is R9.
        const std::string place =
            (layOff.side == Side::Left ? "L" : "R") + std::to_string(std::min(++order, 9));
        moves.emplace_back(Message::Of(int(MoveKind::Add), ToText(layOff.card), layOff.meldId, place));
    }
    return moves;
}

// Finds what the move did at the ends of the lists: the drawn card is last in the hand, the
// discard last on the pile, and a new meld last on the table. Sorting a hand before this runs
// would report the wrong card.
List Describe(const Round& round, bool isOwn, Seat mover, const Move& move)
{
    using enum MoveKind;
    // Makes a list with one entry, so that discarding KS gives {{3,KS}}.
    const auto single = [&](auto&&... values) { return Message::Of(Message::Of(int(move.kind), values...)); };
    const Cards& hand = round.hands[mover];
    switch (move.kind) {
    case Draw:
    case PickUp:
        // The opponent gets the kind alone, after a PickUp as well as after a Draw.
        return isOwn ? single(ToText(hand.back())) : single();
    case Discard:
    case DrawAndDiscard:
    case PickUpAndDiscard:
        return single(ToText(round.pile.back()));
    case Meld:
        return single(ToText(move.cards), round.melds.back().id);
    case Add:
        return single(ToText(move.cards), move.meldId, int(move.side));
    case Switch:
        // Unlike a drawn card, the last card of the hand goes to both seats here.
        return single(ToText(move.cards), move.meldId, ToText(hand.back()));
    // One undo can change several melds, so the whole table is sent. The restored hand goes to the
    // mover only; the opponent gets an empty text in its place.
    case Undo: {
        List melds;
        for (const TableMeld& meld : round.melds)
            melds.emplace_back(Message::Of(ToText(meld.cards), meld.id));
        return Message::Of(Message::Of(int(Undo)), melds, isOwn ? ToText(hand) : "");
    }
    case Knock: {
        // A knock ends the round, so the result must be set by now. The discard follows the shown
        // hand, in the order that ReadKnock expects too.
        List moves = Showing(Knock, round.result->shown[mover]);
        moves.emplace_back(Message::Of(int(Discard), ToText(round.pile.back())));
        return moves;
    }
    default:
        return single();
    }
}

// When the round is over, the mover is named as the next player too. Otherwise the client would start a turn.
Message Played(const MatchState& match, Seat viewer, Seat mover, List moves)
{
    const Round& round = match.round;
    // CurrentPhase is used rather than the phase of the round because it turns to GameOver as soon
    // as the match has a winner.
    Message message{"C4", Message::Of(match.Name(), accepted, std::move(moves), LetterOf(mover),
                                      LetterOf(round.result ? mover : round.toMove), round.stock.size(),
                                      int(match.CurrentPhase()), match.turnTime.count(),
                                      TopOfStock(match, viewer))};
    if (round.rules.isRummy51)
        message.fields.emplace_back(HandSizes(round));
    return message;
}

// Needs a result. Each seat has its match total, then the points of this round, which are 0 for
// the loser. Gin adds the value of the seat's deadwood: with totals of 30 and 12 after West wins
// 18, the list begins {30,18,...},{12,0,...}. Rummy 51 instead appends the cards left in the
// opponent's hand as a third value.
List RoundScores(const MatchState& match, Seat viewer)
{
    const Round& round = match.round;
    List scores = PerSeat([&](Seat seat) {
        List own = Message::Of(match.scores[seat], round.result->winner == seat ? round.result->points : 0);
        if (!round.rules.isRummy51)
            own.emplace_back(gin::ValueOf(round.result->shown[seat].deadwood));
        return own;
    });
    if (round.rules.isRummy51)
        scores.emplace_back(ToText(round.hands[Other(viewer)]));
    return scores;
}

// Marks with 1 the melds that have no equal among those noted before the melding of this turn.
// Outside the viewer's own turn, before the draw and after the round, each mark is 0.
List MeldsWithUndoMarks(const Round& round, Seat viewer)
{
    const bool mayUndo = round.toMove == viewer && round.turn.hasDrawn && !round.result;
    List melds;
    for (const TableMeld& meld : round.melds) {
        const bool isChanged = std::ranges::count(round.turn.meldsBeforeMelding, meld) == 0;
        melds.emplace_back(Message::Of(ToText(meld.cards), meld.id, int(mayUndo && isChanged)));
    }
    return melds;
}

}

// A Json that tests false becomes an empty field, not a packed null. Base64 has neither braces nor
// commas, so the result can stand in a list as it is.
std::string Packed(const Json& json)
{
    return json ? engine::data::ToBase64(engine::data::Gzip(json.Write())) : "";
}

// Works on the written JSON: {"n":"a,b"} becomes ("n":"a~b"). A bracket or tilde that was there
// before becomes a JSON escape, so Unescaped can't mistake it for a substitute.
std::string Escaped(const Json& json)
{
    // A name may contain the substitutes themselves.
    static const std::map<char, std::string_view> replacements = {
        {'{', "("}, {'}', ")"}, {',', "~"}, {'(', "\\u0028"}, {')', "\\u0029"}, {'~', "\\u007E"}};
    std::string text;
    for (const char letter : json.Write()) {
        const auto found = replacements.find(letter);
        text += found == replacements.end() ? std::string_view(&letter, 1) : found->second;
    }
    return text;
}

Json Unescaped(std::string text)
{
    for (char& letter : text)
        letter = letter == '(' ? '{' : letter == ')' ? '}' : letter == '~' ? ',' : letter;
    return Json::TryParse(text);
}

std::optional<Move> ReadMove(const Field& moves)
{
    const Field& first = moves[0];
    const auto kind = first[0].Number();
    const auto cards = ReadCards(first[1]);
    // This comes before the size check because a knock is the one move that may have several
    // entries.
    if (kind == int(MoveKind::Knock))
        return ReadKnock(moves.list);
    if (!kind || !cards || moves.list.size() != 1)
        return std::nullopt;
    // The entry holds kind, cards, meld and side. Only a side of 0 means left; another number or
    // none means right, which is what {{3,KS}} gets.
    return Move{MoveKind(*kind), *cards, first[2].text, first[3].Number() == 0 ? Side::Left : Side::Right};
}

// Each meld is a list whose first value holds its cards. Skipped melds leave no gap, so positions
// in the result may differ from the client's.
std::vector<Cards> ReadMelds(const Field& melds)
{
    std::vector<Cards> read;
    for (const Field& meld : melds.list)
        if (const auto cards = ReadCards(meld[0]); cards && !cards->empty())
            read.push_back(*cards);
    return read;
}

Message GameCreated(const MatchState& match)
{
    return {"C2", Message::Of(match.Name(), Seats(match))};
}

// Has the same code as RoundStarted but 13 values against 10. The high cards come right after the
// hand and shift the rest, so a change to one layout doesn't carry over to the other.
Message FirstRoundStarted(const MatchState& match, Seat viewer, const FirstRound& first)
{
    const Round& round = match.round;
    return {"C3", Message::Of(match.Name(), match.roundNumber, ToText(round.hands[viewer]),
                              PerSeat([&](Seat seat) { return ToText(first.highCards[seat]); }),
                              LetterOf(round.dealer), LetterOf(round.toMove), Pile(round),
                              match.turnTime.count(), Packed(first.startData), first.gamesPlayed,
                              timeBank.count(), round.knockLimit, TopOfStock(match, viewer))};
}

Message RoundStarted(const MatchState& match, Seat viewer)
{
    const Round& round = match.round;
    return {"C3", Message::Of(match.Name(), match.roundNumber, ToText(round.hands[viewer]),
                              LetterOf(round.dealer), LetterOf(round.toMove), Pile(round),
                              match.turnTime.count(), "", round.knockLimit, TopOfStock(match, viewer))};
}

// A knock gives two messages, in the order in which they are to be sent: the knocker's cards with
// the discard, then the defender's with the lay-offs. Both need the result of the round.
std::vector<Message> MovePlayed(const MatchState& match, Seat viewer, Seat mover, const Move& move)
{
    std::vector<Message> list{
        Played(match, viewer, mover, Describe(match.round, viewer == mover, mover, move))};
    if (const Seat defender = Other(mover); move.kind == MoveKind::Knock)
        list.push_back(
            Played(match, viewer, defender, Showing(MoveKind::Done, match.round.result->shown[defender])));
    return list;
}

// Uses the code of a played move. The verdict stands where Played writes the accepted one, and
// nothing follows it.
Message MoveRefused(const MatchState& match, Verdict verdict)
{
    return {"C4", Message::Of(match.Name(), int(verdict))};
}

Message RoundEnded(const MatchState& match, Seat viewer, std::chrono::seconds pause, const Json& roundData,
                   const Json& endData)
{
    // The result must be set. Without a winner the message is a short one with no scores.
    const RoundResult& result = *match.round.result;
    if (!result.winner)
        return {"C5", Message::Of(match.Name(), "H", pause.count(), Packed(roundData))};
    Message message{"C5", Message::Of(match.Name(), "R", RoundScores(match, viewer), int(result.isGin),
                                      int(result.isUndercut), int(match.winner.has_value()), pause.count(),
                                      Packed(roundData))};
    // The winner of the match must be set before this call, as it adds three values at the end.
    // The flag written earlier in the list tells whether they follow.
    if (match.winner)
        message.fields.insert(message.fields.end(),
                              {Packed(endData), LetterOf(*match.winner), Scores(match)});
    return message;
}

Message Quit(const MatchState& match, const Json& endData)
{
    return {"C7", Message::Of(match.Name(), 0, Packed(endData), Scores(match))};
}

Message OpponentLeft(const MatchState& match, const Json& endData)
{
    return {"C5", Message::Of(match.Name(), "A", "", Packed(endData), Scores(match))};
}

// Needs the winner to be set, and names the other seat as the one whose time ran out.
Message TimeRanOut(const MatchState& match, const Json& endData)
{
    return {"C5",
            Message::Of(match.Name(), "T", LetterOf(Other(*match.winner)), Packed(endData), Scores(match))};
}

Message PresenceChanged(const MatchState& match, Seat seat)
{
    constexpr int connected = 0;
    constexpr int disconnected = 2;
    return {"C6", Message::Of(match.Name(), LetterOf(seat),
                              match.seats[seat].connection ? connected : disconnected)};
}

// Reads the seat from the turn, so it must be called before the turn passes. With 42.7 s left, it
// sends 42 and then the full 60.
Message TimeBankRuns(const MatchState& match)
{
    const Seat seat = match.round.toMove;
    return {"CM",
            Message::Of(match.Name(), LetterOf(seat), WholeSeconds(match.timeBanks[seat]), timeBank.count())};
}

Message Snapshot(const MatchState& match, Seat viewer, const SnapshotExtras& extras)
{
    const Round& round = match.round;
    // While this is set, the client keeps its player from taking the top of the pile.
    const bool hasJustPassed =
        round.hasPassed[viewer] && (round.phase == Phase::Pass || round.turn.mustDrawFromStock);
    // The time left and both time banks come from the extras, not from the match. Whether a card
    // has been drawn is told only in the viewer's own turn.
    Message message{
        "C8", Message::Of(0, match.Name(), Seats(match), ToText(round.hands[viewer]), "",
                          LetterOf(round.dealer), LetterOf(round.toMove), int(match.CurrentPhase()),
                          WholeSeconds(extras.turnTimeLeft), match.turnTime.count(), match.roundNumber,
                          round.stock.size(), Pile(round), int(round.toMove == viewer && round.turn.hasDrawn),
                          Scores(match), TopOfStock(match, viewer), extras.gamesPlayed,
                          PerSeat([&](Seat seat) { return WholeSeconds(extras.timeBanks[seat]); }),
                          timeBank.count(), round.knockLimit, Packed(extras.startData), int(hasJustPassed),
                          Packed(extras.roundData), 2 * match.turnsReceived[viewer])};
    if (round.rules.isRummy51)
        message.fields.insert(message.fields.end(), {MeldsWithUndoMarks(round, viewer), HandSizes(round)});
    return message;
}

// The caller chooses the code, so one layout can answer different requests.
Message CardsReplaced(const std::string& code, const MatchState& match, Seat viewer)
{
    const Round& round = match.round;
    return {code, Message::Of(0, ToText(round.hands[viewer]), Pile(round), TopOfStock(match, viewer))};
}

}
