/*
 * Takes the messages of the game's socket, brings players together at tables and keeps their
 * matches. OnFrame applies the faults that are set for a message, and Handle passes it on by its
 * code. Join puts a player among the seekers, and timers call SeatWaitingPlayers, which pairs
 * seekers with each other or with a bot and starts a Match. From then on, messages go to the match
 * by the sender's seat. An ended match stays for a while, so a player can have a seat in several,
 * and the newest one counts.
 */
#include "server/match/GameServer.h"

#include "server/match/RoomChoice.h"
#include "server/match/Settlement.h"
#include "server/match/Tutorials.h"
#include "server/match/VillagerAccount.h"
#include "server/net/Faults.h"
#include "server/services/Profile.h"

#include <algorithm>

namespace server {

namespace {

using namespace std::chrono_literals;

// A client that has just returned to its lobby would forget a match that starts sooner.
constexpr auto shortestSearch = 1s;
constexpr auto searchUntilBot = 3s; // while somebody else might come
// A match that is over is kept this long, for a rematch and for a player who missed its end.
constexpr auto matchAfterlife = 10min;
constexpr int highestLevel = 999;

// The answers to C1.
constexpr int searching = 0;
// Also the answer if the player's level is too low or the lobby on the screen is of another
// edition.
constexpr int noSuchTable = 1;
constexpr int stillPlaying = 2;
constexpr int alreadySearching = 3;
constexpr int tooFewCoins = 4;
// Comes later than the other answers, when a search that had been accepted ends without a match.
constexpr int cannotSave = 5;

using SeatAction = void (Match::*)(Seat, const Message&);
// Handle recognises cheats by their action and not by their code, so another code with
// &Match::Cheat is kept for testers too.
const std::map<std::string, SeatAction> seatActions = {
    {"C4", &Match::PlayMove}, {"C7", &Match::Quit},  {"CA", &Match::Chat},  {"CE", &Match::AnswerRematch},
    {"X2", &Match::Cheat},    {"X3", &Match::Cheat}, {"X4", &Match::Cheat}, {"X5", &Match::Cheat},
};
// The client can send these, and expects no answer.
constexpr std::string_view ignoredCodes[] = {"CG", "CN", "SA"};

Player AccountOfBot(World& world, const MatchState& match, Seat bot)
{
    Player account = VillagerAccount(world.wallet, match.seats[bot].Name());
    // Gives a bot between 7 and 19 buy-ins. At level 20 it has 7 + 20 % 13 = 14 of them, which is
    // 7000 coins at a table for 500.
    account.coins = match.table.buyIn * (7 + account.level % 13);
    return account;
}

}

GameServer::GameServer(World& world, Faults& faults, uint64_t seed, int port)
    : Service(world, "game"),
      m_faults(faults),
      m_socket(world.scheduler, faults, port,
               {std::bind_front(&GameServer::OnFrame, this), std::bind_front(&GameServer::Leave, this)}),
      m_seed(seed)
{
    // No match is carried over from an earlier run, so stakes that are still open can't be played
    // for any more.
    RefundOpenStakes(world);
    // Numbering goes on after the highest match that any account remembers. If that is 41, the
    // next match is 42, and m_earlierMatches stays 41 for the seeds in Start.
    for (const auto& [id, player] : world.players.All())
        m_lastMatchId = m_earlierMatches = std::max(m_lastMatchId, player.lastMatch);
    // Tells the client whether it can still return to the match that the login named.
    Add("/services/hybrid/login", Needs::Signature, [this](Player& player, const Json& body) {
        const Match* match = MatchToReturnTo(player);
        return Success({{"sTr", match && match->State().Name() == body["gId"].Text()}});
    });
}

// The record is the edition of the lobby that the player sees.
void GameServer::AddToLogin(Player& player, Json& reply)
{
    // Join compares this with the current edition, and refuses a player who last logged in under
    // another one.
    Record(player) = m_world.rooms.Edition();
    if (const Match* match = MatchToReturnTo(player))
        reply.Set("mGe", Json::Object({{"gMId", match->State().Name()},
                                       {"gTId", std::to_string(match->State().table.id)}}));
}

void GameServer::OnDeviceChanged(Player& player)
{
    ConnectionId connection = 0;
    if (const Match* match = MatchOf(player.id))
        connection = match->State().seats[*match->SeatOfPlayer(player.id)].connection;
    // A seeker may still have a seat in a match that is over. The search is the newer of the two,
    // so its connection replaces the other.
    for (const Seeker& seeker : m_seekers)
        if (seeker.who.player == player.id)
            connection = seeker.who.connection;
    if (connection) {
        // Must be sent before Leave, which makes the server forget what the connection was doing.
        Send(connection, {"RH", {1}});
        Leave(connection);
    }
}

Match* GameServer::MatchOf(int player)
{
    // Ids only grow, so going backwards finds the newest match first. It may be over already,
    // which callers have to check.
    for (auto entry = m_matches.rbegin(); entry != m_matches.rend(); ++entry)
        if (entry->second.SeatOfPlayer(player))
            return &entry->second;
    return nullptr;
}

Match* GameServer::MatchToReturnTo(const Player& player)
{
    Match* match = MatchOf(player.id);
    return match && match->IsWaitingFor(*match->SeatOfPlayer(player.id)) ? match : nullptr;
}

bool GameServer::HasMatchToReturnTo() const
{
    return std::ranges::any_of(m_matches, [](const auto& entry) {
        const Match& match = entry.second;
        return std::ranges::any_of(bothSeats, [&](Seat seat) {
            return !match.State().seats[seat].IsBot() && match.IsWaitingFor(seat);
        });
    });
}

// Messages

void GameServer::OnFrame(ConnectionId connection, std::string_view payload)
{
    const auto message = Message::Read(payload);
    if (!message)
        return Send(connection, {"E2"});
    // Only the keep-alives overtake a message that a fault delays.
    const bool isKeepAlive = message->code == "XX";
    const Time now = m_world.scheduler.Now();
    // An entry that is due right now stays, so that a message arriving at this very moment still
    // queues behind the delayed one.
    std::erase_if(m_busyUntil, [now](const auto& entry) { return entry.second < now; });
    const bool mustWait = !isKeepAlive && m_busyUntil.contains(connection);
    auto fault = m_faults.Take(message->code, payload);
    if (!fault && !mustWait)
        return Handle(connection, *message);
    fault = fault.value_or(Fault());
    // Delays add up for one connection. If a message at 10 s is delayed by 5 s, one that comes at
    // 12 s without a fault is also due at 15 s, and a third with a delay of 2 s at 17 s.
    const Time due = (mustWait ? m_busyUntil[connection] : now) + fault->delay;
    if (!isKeepAlive && due > now)
        m_busyUntil[connection] = due;
    // The message is captured as a copy, because the payload is only a view that may be gone by
    // then.
    m_world.scheduler.After(due - now, [this, connection, fault, message] {
        if (fault->cut || fault->cutAfter)
            m_socket.Close(connection);
        if (fault->cut)
            return;
        // A reply with text takes the place of the real handling, and an empty one swallows the
        // message. Without a reply, the message is handled as usual if the connection is still
        // open.
        if (fault->reply && !fault->reply->empty())
            m_socket.Send(connection, *fault->reply);
        else if (!fault->reply && m_socket.Tcp().IsOpen(connection))
            Handle(connection, *message);
    });
}

void GameServer::Handle(ConnectionId connection, const Message& message)
{
    const std::string& code = message.code;
    if (code == "XX")
        return Send(connection, {"XX", {""}});
    if (code == "C1")
        return Send(connection, Join(connection, message));
    if (code == "C8")
        return Reconnect(connection, message);

    // All other messages start with the id of a match in which the sender must have a seat.
    Match* match = FindMatch(message[0]);
    const auto seat = match ? match->SeatOfConnection(connection) : std::nullopt;
    constexpr size_t longestId = 12;
    // This text goes back to the sender in the answers, so one that is too long to be an id is
    // replaced by nothing.
    const std::string id = message[0].text.size() > longestId ? "" : message[0].text;
    if (code == "CI")
        return Send(connection, seat ? DescribePlayer(*match, message) : Message{"CI", Message::Of(id, 1)});
    if (code == "C7" && !seat)
        return Send(connection, {"C7", Message::Of(id, 2)});

    const auto action = seatActions.find(code);
    const bool isTester = seat && m_world.IsTester(*m_world.players.Find(match->State().seats[*seat].player));
    // To somebody who isn't a tester, a cheat looks like an unknown code. A tester needs a seat in
    // the match as well.
    if (action == seatActions.end() || (action->second == &Match::Cheat && !isTester)) {
        if (std::ranges::count(ignoredCodes, code) == 0)
            Send(connection, {"E4"});
    } else if (seat) {
        (match->*action->second)(*seat, message);
    } else if (code == "C4") {
        Send(connection,
             {"C4", Message::Of(id, int(Verdict::IllegalMoveOrder))}); // makes the client reconnect
    }
}

// C1{player,token,table,wants a voucher,{{proposed bot}}}. The server has bots of its own.
Message GameServer::Join(ConnectionId connection, const Message& message)
{
    const auto answer = [](auto... values) { return Message{"C1", Message::Of(values...)}; };
    if (message.fields.size() != 5 || !message[2].Number() || !message[3].Number() || !message[4].isList)
        return {"E3"};
    const auto authenticated = Authenticate(message[0], message[1]);
    if (const auto* error = std::get_if<const char*>(&authenticated))
        return {*error};
    Player& player = *std::get<Player*>(authenticated);

    // A match that is over doesn't hinder a new search. Its results are left further down, once
    // nothing can refuse the request any more.
    if (const Match* match = MatchOf(player.id); match && !match->IsOver())
        return answer(stillPlaying, match->State().table.id, match->State().Name());
    if (std::ranges::any_of(m_seekers, [&](const Seeker& seeker) { return seeker.who.player == player.id; }))
        return answer(alreadySearching);
    // An open game goes on at the server that replaces a killed one, whose tables may have other buy-ins.
    const bool isLobbyOutdated = Record(player).Text(m_world.rooms.Edition()) != m_world.rooms.Edition();
    // The seeker keeps this pointer, and TrySeat compares it to see whether two players want the
    // same table.
    const TableOffer* table = m_world.rooms.Find(*message[2].Number());
    if (isLobbyOutdated || !table || table->minLevel < 0 || player.level < table->minLevel)
        return answer(noSuchTable);
    const Participant who{player.id, connection, message[3].Number() != 0};
    if (const int64_t missing = MissingCoins(m_world, who, *table))
        return answer(tooFewCoins, missing);

    // A connection serves one player, and a player waits for one match.
    if (Match* last = MatchOf(player.id))
        last->LeaveResults(*last->SeatOfPlayer(player.id));
    // Has to come before the new seeker is added, or it would remove that one too.
    Leave(connection);
    m_socket.Tcp().Prefer(connection);
    m_seekers.push_back({who, table, m_world.scheduler.Now()});
    // The timers belong to no particular seeker, as each call looks at all of them. The first is
    // the earliest moment for any match, the second the one at which a bot steps in.
    for (const Duration delay : {shortestSearch, searchUntilBot})
        m_world.scheduler.After(delay, [this] { SeatWaitingPlayers(); });
    return answer(searching);
}

// C8{match,player,token}, and perhaps a tag that is not used.
void GameServer::Reconnect(ConnectionId connection, const Message& message)
{
    const Message nothingToReturnTo{"C8", {1}};
    Match* match = FindMatch(message[0]);
    const auto seat = match ? match->SeatOfPlayer(message[1].Number().value_or(0)) : std::nullopt;
    if (!seat)
        return Send(connection, nothingToReturnTo);
    const auto authenticated = Authenticate(message[1], message[2]);
    if (const auto* error = std::get_if<const char*>(&authenticated))
        return Send(connection, {*error});

    m_socket.Tcp().Prefer(connection);
    // A client that missed the start of a rematch still has the id of the match before it.
    const int player = std::get<Player*>(authenticated)->id;
    // Finds a match in any case, since the player has a seat in the one looked up above. After a
    // rematch it is the newer one.
    match = MatchOf(player);
    // Gives up a search or a seat elsewhere, but spares a connection that already has this seat.
    if (match->SeatOfConnection(connection) != match->SeatOfPlayer(player))
        Leave(connection);
    if (!match->Reconnect(*match->SeatOfPlayer(player), connection))
        Send(connection, nothingToReturnTo);
}

// CI{match,player}
Message GameServer::DescribePlayer(const Match& match, const Message& message)
{
    const MatchState& state = match.State();
    const auto seat = match.SeatOfPlayer(message[1].Number().value_or(0));
    if (!seat)
        return {"CI", Message::Of(state.Name(), 1)};
    const Participant& who = state.seats[*seat];
    const Player player =
        who.IsBot() ? AccountOfBot(m_world, state, *seat) : *m_world.players.Find(who.player);
    return {"CI", Message::Of(state.Name(), 0, player.level, player.xp,
                              m_world.wallet.ExperienceOfLevel(player.level),
                              messages::Escaped(DescribeProfile(player, m_world.wallet)), player.coins)};
}

void GameServer::Leave(ConnectionId connection)
{
    for (auto& [id, match] : m_matches)
        if (const auto seat = match.SeatOfConnection(connection))
            match.Disconnect(*seat);
    // The others may have been waiting for this one with their own timers used up. If A joins at 0
    // s and B at 2.5 s, A gets no bot at 3 s because B is in time. When B withdraws at 3.2 s, only
    // this call gives A a match.
    if (m_seekers.remove_if([&](const Seeker& seeker) { return seeker.who.connection == connection; }))
        m_world.scheduler.After({}, [this] { SeatWaitingPlayers(); });
}

std::variant<Player*, const char*> GameServer::Authenticate(const Message::Field& id,
                                                            const Message::Field& token)
{
    if (!id.Number())
        return "E3";
    const auto* session = m_world.players.FindSession(token.text);
    Player* player = session ? m_world.players.Find(session->player) : nullptr;
    // The token must belong to the player who is named, and to the device that the account has
    // now. Moving to another device thus ends the sessions of the one before.
    if (!player || player->id != id.Number() || player->device != session->device || player->IsDeleted())
        return "E5";
    if (m_world.isMaintained)
        return "E7";
    if (player->isBanned)
        return "E8";
    return player;
}

// Starting matches

void GameServer::SeatWaitingPlayers()
{
    // Coins may have been spent since the request.
    m_seekers.remove_if([this](const Seeker& seeker) {
        const int64_t missing = MissingCoins(m_world, seeker.who, *seeker.table);
        if (missing > 0)
            Send(seeker.who.connection, {"C1", Message::Of(tooFewCoins, missing)});
        return missing > 0;
    });
    // Starts over after each success, because up to two seekers have been erased and the next one
    // may be among them. This comes to an end, as every success shortens the list.
    for (auto seeker = m_seekers.begin(); seeker != m_seekers.end();)
        seeker = TrySeat(seeker) ? m_seekers.begin() : std::next(seeker);
}

// Returns whether players have left the seekers, for a match or because it can't be saved.
bool GameServer::TrySeat(std::list<Seeker>::iterator seeker)
{
    // Refers to the table itself and not to the seeker, and so remains usable after the seeker is
    // erased below.
    const TableOffer& table = *seeker->table;
    const auto waited = [&](const Seeker& one) { return m_world.scheduler.Now() - one.since; };
    // Looks only at those who came later. Pairs with earlier seekers were tried when it was their
    // turn.
    const auto opponent = std::find_if(std::next(seeker), m_seekers.end(), [&](const Seeker& other) {
        // Nobody keeps the bot away by coming late and withdrawing at once, again and again.
        const bool isInTime = other.since < seeker->since + searchUntilBot || waited(other) >= shortestSearch;
        return other.table == &table && isInTime && !IsFirstGame(seeker->who) && !IsFirstGame(other.who);
    });
    const bool isAgainstBot = opponent == m_seekers.end();
    const auto tutorial = isAgainstBot ? TutorialOf(seeker->who, table) : std::nullopt;
    // A prepared match that is meant for two people is not spent on a bot, however long the search
    // takes.
    if (isAgainstBot && !m_prepared.empty() && m_prepared.front().waitsForPerson)
        return false;
    const bool mightMeetSomebody =
        !IsFirstGame(seeker->who) && !m_world.players.IsOnlyOneSignedIn(seeker->who.player);
    // Against a person, the later of the two must have waited 1 s: with arrivals at 0 s and 2 s,
    // they start at 3 s. A bot comes after 3 s, or after 1 s if nobody else could come anyway.
    if (waited(isAgainstBot ? *seeker : *opponent) <
        (isAgainstBot && mightMeetSomebody ? searchUntilBot : shortestSearch))
        return false;

    // Takes the prepared setup out of the queue, so it must follow the last check that can put the
    // match off.
    MatchSetup setup = TakeSetup(tutorial);
    // Unless the setup says otherwise, a person sits North against a bot, and of two people the
    // one who has waited longer sits West. StartRematch looks for the bot in the West.
    const Seat seat = setup.seat.value_or(isAgainstBot ? North : West);
    std::array<Participant, 2> seats;
    seats[seat] = seeker->who;
    seats[Other(seat)] = isAgainstBot ? ChooseBot(seeker->who, table) : opponent->who;
    if (!isAgainstBot)
        m_seekers.erase(opponent);
    m_seekers.erase(seeker);
    // Both seekers are off the list by now, so after a failure the players have to ask again.
    if (!Start(table, seats, std::move(setup), false))
        for (const Participant& who : seats)
            Send(who.connection, {"C1", Message::Of(cannotSave)});
    return true;
}

// The client joins a table for a new player, who has not chosen it yet.
bool GameServer::IsFirstGame(const Participant& who) const
{
    const Player* player = m_world.players.Find(who.player);
    // While matches are prepared, nobody counts as new, so that the next one to sit down gets what
    // was prepared.
    return player && m_prepared.empty() && player->ginGames + player->contractGames == 0;
}

// Tables that the lobby doesn't list get the villagers of a room with the same stakes.
Participant GameServer::ChooseBot(const Participant& opponent, const TableOffer& table)
{
    // The villager of the player's last match is avoided, so that the same one doesn't come twice
    // in a row.
    const Match* last = MatchOf(opponent.player);
    std::string toAvoid;
    for (const Seat seat : bothSeats)
        if (last && last->State().seats[seat].IsBot())
            toAvoid = last->State().seats[seat].Name();
    const auto listed = RoomOf(m_world.rooms, table.id);
    const size_t room = listed ? *listed : RoomFor(m_world.rooms, table.buyIn, highestLevel).value_or(0);
    // Depends only on the server's seed and the last match, so a run with the same seed and the
    // same course gets the same bots.
    Random random(m_seed ^ uint64_t(m_lastMatchId));
    return {.player = -1, .avatar = Villager::In(room, random, toAvoid).avatar};
}

std::optional<MatchSetup> GameServer::TutorialOf(const Participant& who, const TableOffer& table)
{
    const Player* player = m_world.players.Find(who.player);
    return player && m_prepared.empty() ? TutorialFor(*player, table) : std::nullopt;
}

MatchSetup GameServer::TakeSetup(const std::optional<MatchSetup>& tutorial)
{
    // Start hands this flag to the match, so a call of TakeSetup must come before each Start. A
    // prepared setup takes precedence over a tutorial.
    m_isPrepared = !m_prepared.empty();
    if (!m_isPrepared)
        return tutorial.value_or(MatchSetup());
    MatchSetup setup = std::move(m_prepared.front());
    m_prepared.pop_front();
    return setup;
}

bool GameServer::Start(const TableOffer& table, std::array<Participant, 2> seats, MatchSetup setup,
                       bool isRematch)
{
    const int id = m_lastMatchId + 1;
    if (!TakeStakes(m_world, seats, table, id))
        return false;
    // Moves on only when the stakes are taken. A failed start leaves the number for the next
    // attempt.
    m_lastMatchId = id;
    for (const Seat seat : bothSeats)
        UpdateLooks(seats[seat]);
    // Holds the id and looks the match up when it runs, 10 minutes after the end. The rematch
    // offer must end while the match still exists.
    const auto forget = [this, id] {
        m_matches.at(id).EndRematchOffer();
        m_matches.erase(id);
    };
    Match::Handlers handlers{
        .onEnded = [this, forget] { m_world.scheduler.After(matchAfterlife, forget); },
        .onRematchAgreed = [this, id] { StartRematch(m_matches.at(id)); },
    };
    // Counts from the start of this server, so that the same seed gives the same series whatever
    // was played before. After 41 earlier matches, match 42 has the factor 1. The sum may
    // overflow, which wraps around for unsigned numbers.
    const uint64_t seed = m_seed + uint64_t(id - m_earlierMatches) * 0x2545F4914F6CDD1D;
    m_matches.try_emplace(id, m_world, m_socket,
                          Match::Terms{id, table, seats, std::move(setup), seed, isRematch, m_isPrepared},
                          std::move(handlers));
    return true;
}

void GameServer::StartRematch(Match& match)
{
    const auto& seats = match.State().seats;
    const TableOffer& table = *m_world.rooms.Find(match.State().table.id);
    // A player who can't pay counts as one who declines, and no stake has been taken from either
    // yet.
    for (const Seat seat : bothSeats)
        if (MissingCoins(m_world, seats[seat], table) > 0)
            return match.RecordRematchAnswer(seat, false);
    const auto tutorial = seats[West].IsBot() ? TutorialOf(seats[North], table) : std::nullopt;
    if (!Start(table, seats, TakeSetup(tutorial), true))
        return match.RecordRematchAnswer(West, false);
    // Start has copied the seats with their connections. The old match gives them up only now, so
    // that a failed start leaves it as it was.
    match.ForgetConnections();
}

void GameServer::UpdateLooks(Participant& who)
{
    Player* player = m_world.players.Find(who.player);
    // A bot has no account, so its level comes from its name.
    if (!player) {
        who.level = VillagerAccount(m_world.wallet, who.Name()).level;
        return;
    }
    who.level = player->level;
    who.avatar =
        player->avatar ? player->avatar : Json::Object({{"n", "Guest " + std::to_string(player->id)}});
    who.deck = {}; // A rematch takes the seats over from the match before.
    for (const auto& service : m_world.services)
        service->DescribeDeck(*player, who.deck);
}

Match* GameServer::FindMatch(const Message::Field& name)
{
    // Matches are found by their name, which the client uses as the id, and not by the number that
    // is their key. One that is over is found until it is forgotten.
    const auto found = std::ranges::find_if(
        m_matches, [&](const auto& each) { return each.second.State().Name() == name.text; });
    return found == m_matches.end() ? nullptr : &found->second;
}

}
