#pragma once

#include "rummy/popups/SessionKeeper.h"

#include "common/comm/Codec.h"
#include "foundation/Waiting.h"

namespace foundation {
struct Failure;
}

namespace rummy {

// Keeps a match alive across a lost connection, a stay in the background and a restart. Every road ends in a
// request for the table's whole state, and play messages are dropped until it has been applied.
class Reconnection final : public Component, public SessionKeeper {
    COMPONENT(Reconnection)

public:
    static Ref<Reconnection> Instance() { return SessionKeeper::Instance().As<Reconnection>(); }

    using Action = std::function<void()>;

    void OnGoingToBackGround();
    void OnBackFromBackground(bool sessionTimeout);
    void SetInFocus(bool unfocusTimeOut);

    // --- asking for the table's state
    void ReconnectForRefresh(bool fullRefresh); // when the views and the server disagree
    // For a message of the match that could not be applied. A second one soon after leads to the lobby.
    void Resynchronise();
    void ConnectAgain();               // and go on from there, whatever the player was doing
    void ReconnectIfSocketConnected(); // shows a wait, and then does what HandleReconnect does
    void HandleReconnect(); // The connection is back: asks for whatever the progress of the match needs.
    void SendReconnectToGameCommand();
    void ForceReconnect();

    // --- applying it
    // Prepares the game and its views for the table's state that has arrived. Returns false if the running
    // match is unknown.
    bool HandleReconnection();
    void HandleEndGameReconnect();
    void HideReconnectNotices();
    void SetEndReconnection();
    void EndWaiting() { m_waiting = {}; }
    // Leads to the lobby, where the message is shown.
    void AbandonReconnect(const std::string& message = outOfReach);
    // AccountRefresh keeps what this promises.
    static constexpr const char* outOfReach = "Your match can't be reached at the moment.\n"
                                              "It may still be running.\nThe game will look for it again.";
    // After the request for the table of a running match has failed.
    static const char* Explain(const foundation::Failure& failure);
    void LeaveForNewLogin() override;
    void StopViewsFromListeningToTableEvents();

    // --- to a match that this run has not been playing, or not at this table
    void StartReconnectFlow();

    bool isFullReconnect = false; // the reconnect rebuilds everything, the avatars included

protected:
    void OnCreated() override;

private:
    void HandleDisconnectionEvent(bool stillTrying);
    void ShowDisconnected();
    Routine ReconnectLater();
    void OnMessageFailed(const MMessage& message);
    Routine WatchForMissingSnapshot();
    Routine WaitForStartRoundCommand(); // lets a knock end, and then asks for the table's state
    bool AdoptRunningMatch();
    void FindRunningMatch(Action found);
    void ContinueReconnectFlow(); // when the match is known and its table is loaded
    Routine ClearTableInNextFrame();
    Routine ResetTableBetweenRounds();
    Routine ResynchroniseAtTable();

    Waiting m_waiting; // for the table's state
    Routine m_snapshotCheck;
    Routine m_nextAttempt;
    Routine m_tableWait;
    double m_resynchronisedAt = -1000; // in real time
    bool m_hasMissedSnapshot = false;
};

}
