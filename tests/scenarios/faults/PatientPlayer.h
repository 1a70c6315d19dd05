#pragma once

#include "engine/data/Random.h"
#include "support/GinPlayer.h"
#include "support/Rummy51Player.h"

// A player who takes whatever comes. It never waits for an answer: it looks at the screen again and again,
// and answers the popup, makes the move or leaves the results that it finds there.
class PatientPlayer {
public:
    explicit PatientPlayer(app::Driver& game, uint64_t seed = 1) : m_game(game), m_random(seed) {}

    // Each of these fails the run if the screen does not let the player get there in time.
    void SitDown(int table);   // asks until the server has started a match
    void Play(double seconds); // or until the server has ended the match
    // For a server that lies. Asks for the table whenever it is in the lobby, and never fails.
    void TryToPlay(int table, double seconds);
    void FinishRound();  // plays until the server has ended the round
    void FinishMatch();  // plays until the server has ended it
    void ReachResults(); // or the lobby, if the results are not shown
    void ReachLobby();   // with nothing in front of it
    // Fails the run unless the lobby takes input and shows the server's balance.
    void CheckLobby();
    bool TryClick(const std::string& path);
    // Presses the only control that can be reached, such as the button of a guide that darkens all others.
    bool TryOnlyControl();

    std::optional<server::MatchState> Match() const;
    bool IsMatchRunning() const;
    bool IsLobbyClear() const; // nothing lies over it

    bool wantsToQuit = false;           // leaves through the table's menu instead of playing
    std::function<void()> betweenLooks; // lets the rest of the world act

private:
    void Pursue(const std::function<bool()>& isReached, const std::string& goal);
    void AskFor(int table);
    void Look();
    void Act();
    void AnswerPopup();
    void Move();

    app::Driver& m_game;
    engine::data::Random m_random;
    GinPlayer m_gin{m_game};
    Rummy51Player m_rummy51{m_game};
    std::string m_popup; // the open one
    int m_looksAtPopup = 0;
};

// The client reports a failed transfer on the console, which is right when a fault was injected.
void IgnoreReportsOfInjectedFaults(app::Driver& game);

// With an odd seed, moves each of the servers to another distance, from 30 ms to 2 s, and lets answers
// overtake each other. With an even one, the servers are 1 ms away, as the player's own are.
void PlaceServers(app::Driver& game, uint64_t seed);

// Returns the number in an environment variable (docs/stress.md), or else the one for a short run.
int LengthOfRun(const char* variable, int shortRun);
