#pragma once

#include "server/match/Match.h"
#include "server/net/GameSocket.h"
#include "server/services/Service.h"

#include <deque>
#include <list>

namespace server {

class Faults;

// Answers the game socket. It finds opponents for the players who ask for a table, owns the matches, and
// hands each message to the match that it concerns.
class GameServer : public Service {
public:
    GameServer(World& world, Faults& faults, uint64_t seed, int port); // as TcpServer takes it

    void AddToLogin(Player& player, Json& reply) override;
    void OnDeviceChanged(Player& player) override;

    // The next match that starts gets this setup, instead of a tutorial's too. Its bot plays its best.
    void Prepare(MatchSetup setup) { m_prepared.push_back(std::move(setup)); }
    // Returns the player's newest match, which may be over, or null.
    Match* MatchOf(int player);

    // Whether a match is running, or has an end that one of its players has not seen.
    bool HasMatchToReturnTo() const;

    GameSocket& Socket() { return m_socket; }

private:
    // A player who waits for an opponent.
    struct Seeker {
        Participant who;
        const TableOffer* table;
        Time since;
    };

    // Messages
    void OnFrame(ConnectionId connection, std::string_view payload);
    void Handle(ConnectionId connection, const Message& message);
    Message Join(ConnectionId connection, const Message& message);
    void Reconnect(ConnectionId connection, const Message& message);
    Message DescribePlayer(const Match& match, const Message& message);
    void Leave(ConnectionId connection);
    Match* MatchToReturnTo(const Player& player); // or null
    // Returns the player, or else the code of the error to answer with.
    std::variant<Player*, const char*> Authenticate(const Message::Field& id, const Message::Field& token);
    void Send(ConnectionId connection, const Message& message) { m_socket.Send(connection, message.Write()); }

    // Starting matches
    void SeatWaitingPlayers();
    bool TrySeat(std::list<Seeker>::iterator seeker);
    bool IsFirstGame(const Participant& who) const;
    std::optional<MatchSetup> TutorialOf(const Participant& who, const TableOffer& table);
    // Returns false if the match can't be saved.
    bool Start(const TableOffer& table, std::array<Participant, 2> seats, MatchSetup setup, bool isRematch);
    void StartRematch(Match& match);
    MatchSetup TakeSetup(const std::optional<MatchSetup>& tutorial);
    void UpdateLooks(Participant& who);
    Participant ChooseBot(const Participant& opponent, const TableOffer& table);
    Match* FindMatch(const Message::Field& name);

    Faults& m_faults;
    std::map<ConnectionId, Time> m_busyUntil; // with a delayed message
    GameSocket m_socket;
    uint64_t m_seed;
    std::list<Seeker> m_seekers; // in the order in which they asked
    std::deque<MatchSetup> m_prepared;
    bool m_isPrepared = false; // the setup that was taken last
    std::map<int, Match> m_matches;
    int m_lastMatchId = 0;
    int m_earlierMatches = 0; // the last id of an earlier run
};

}
