#pragma once

#include "server/net/Message.h"
#include "support/WireClient.h"

#include <deque>

namespace server {

// A player who speaks the game protocol directly. It takes the other seat where a test needs two people:
//
//     server.PrepareMatch({.firstMover = West, .waitsForPerson = true});
//     WirePlayer other(server);
//     other.Join(7);              // asks first, so it sits at W
//     ...                         // the game asks for the same table
//     other.Play("{{0}}");        // passes
//
// Only Await moves the server's clock.
class WirePlayer {
public:
    // Creates an account, signs in and connects.
    explicit WirePlayer(LocalServer& server, const AccountSetup& setup = {});

    int Id() const { return m_client.player; }
    const std::string& Token() const { return m_client.token; }
    MatchState Match() const { return m_server.MatchOf(Id()).value(); }
    Seat OwnSeat() const { return Match().seats[West].player == Id() ? West : North; }
    bool IsToMove() const;
    Json SignIn(); // again
    const WireClient& Rest() const { return m_client; }

    // These return the first message that the request causes, or "silence". Messages that were not taken
    // before are discarded.
    std::string Ask(const std::string& message);
    std::string Join(int table, bool withVoucher = false);
    std::string Tell(const std::string& code, const std::string& values = ""); // puts the match's id first
    std::string Play(const std::string& moves) { return Tell("C4", moves); }
    std::string PlayLikeTheBot(); // one move
    std::string Reconnect();      // on a new connection
    void Disconnect();

    // Returns the next message that has arrived, or "silence".
    std::string Next();
    // Advances the server's clock until a message with this code arrives, and skips those before it. Returns
    // "silence" after the longest time.
    std::string Await(const std::string& code, Duration longest = std::chrono::minutes(3));

    // Returns the moves as the game writes them: "{{3,KS}}".
    static std::string Write(const Move& move);
    // Returns the JSON in a value that is Base64 of gzip.
    static Json Unpack(const Message::Field& field);

private:
    LocalServer& m_server;
    std::string m_device;
    WireClient m_client;
    std::optional<WireSocket> m_socket;
    std::deque<std::string> m_inbox;
};

}
