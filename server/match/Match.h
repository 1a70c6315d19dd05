#pragma once

#include "server/bots/Personality.h"
#include "server/match/MatchMessages.h"
#include "server/match/TurnClock.h"

namespace server {

class GameSocket;
class Service;
struct SeatedPlayer;
struct World;

// Referees one match from the buy-ins to the answers about a rematch. It keeps the time, moves for a bot, and
// tells both seats what happens.
class Match {
public:
    struct Terms {
        int id;
        TableOffer table;
        std::array<Participant, 2> seats;
        MatchSetup setup;
        uint64_t seed;
        bool isRematch;
        bool botPlaysItsBest; // in every room
    };
    struct Handlers {
        std::function<void()> onEnded;
        std::function<void()> onRematchAgreed;
    };

    // Deals the first round. The buy-ins have been taken.
    Match(World& world, GameSocket& socket, Terms terms, Handlers handlers);

    const MatchState& State() const { return m_state; }
    bool IsOver() const { return m_state.IsOver(); }
    std::optional<Seat> SeatOfPlayer(int player) const;
    std::optional<Seat> SeatOfConnection(ConnectionId connection) const;

    // Plays a move of a person or the bot.
    Verdict Apply(Seat seat, const Move& move);
    // What else a seat can do. The message is the whole one that the client sent.
    void PlayMove(Seat seat, const Message& message);
    void Quit(Seat seat, const Message& message);
    void Chat(Seat seat, const Message& message);
    void AnswerRematch(Seat seat, const Message& message);
    void Cheat(Seat seat, const Message& message);

    // Sends a snapshot, and the end of a match that the player has not seen to its end. Returns false if
    // there is nothing to return to.
    bool Reconnect(Seat seat, ConnectionId connection);
    void Disconnect(Seat seat);
    // Whether the match is running, or the player may not have seen its end. The connection may only seem
    // open.
    bool IsWaitingFor(Seat seat) const
    {
        return !IsOver() || (m_records[seat].end && !m_records[seat].isEndShown);
    }
    void RecordRematchAnswer(Seat seat, bool accepts);
    void LeaveResults(Seat seat); // for another table
    // The match is about to be forgotten. Tells those who still look at its results that the other has left.
    void EndRematchOffer();
    void ForgetConnections(); // They belong to the rematch now.

private:
    // What is kept for each seat besides the state that tests can read.
    struct SeatRecord {
        Time chatLimit{}; // see CountAction
        Time undoLimit{};
        Json startData{};
        int gamesPlayed = 0;
        std::optional<Message> end{}; // of the match, until the player has answered it
        Time endToldAt{};
        bool isEndShown = false; // as far as the time tells
        std::optional<bool> wantsRematch{};
    };

    void DescribeStart();
    void StartRound(Duration untilDeal);
    void StartTurn();
    void ScheduleBotMove();
    std::optional<Move> TakeScriptedMove();
    void ScoreRound();
    void AnnounceEndOfRound();
    void OnBankEmpty();
    // Discards the one card that the player has left, and returns whether that was possible. The client does
    // so by itself after an animation, during which time may run out or the player may leave.
    bool DiscardLastCard(Seat seat);
    // These return what each seat's client shows at the end.
    std::array<Json, 2> Forfeit(Seat loser);
    std::array<Json, 2> Finish(bool isForfeit);
    void TellEnd(Seat seat, const Message& message);
    void RepeatEnd(Seat seat);
    void TellPresence(Seat seat); // to the other player
    // Returns false if the player does something too often: some times at once, and then once for each pause.
    bool CountAction(Time& limit, int mostAtOnce) const;

    void CheatAtGin(Seat seat, int outcome);
    void CheatWithGap(Seat seat, Seat winner, int gap);
    void CheatAtRummy51(Seat seat, const std::string& code, int choice);
    bool IsTurnOf(Seat seat) const
    {
        return !IsOver() && !m_state.round.result && m_state.round.toMove == seat;
    }

    // Calls it for each service, unless the seat has no player.
    using ServiceCall = std::function<void(Service&, const SeatedPlayer&)>;
    void TellServices(Seat seat, const ServiceCall& call);
    Json RoundData(Seat seat);
    void SendSnapshot(Seat seat);
    void Send(Seat seat, const Message& message);
    void SendToBoth(const Message& message);

    World& m_world;
    GameSocket& m_socket;
    Handlers m_handlers;
    MatchSetup m_setup;
    MatchState m_state;
    std::array<SeatRecord, 2> m_records;
    engine::data::Random m_dealing;
    Personality m_bot;
    bool m_botPlaysItsBest;
    Time m_dealShownAt; // no clock runs before the clients can have shown the deal
    TurnClock m_turnClock;
    Timer m_nextStep; // the bot's move or the next round
    Timer m_botChat;
};

}
