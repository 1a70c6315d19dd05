#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

#include "common/comm/CommandsBuilder.h"

namespace rummy {

// Asks the server for a table, and waits for the opponent.
class MatchSearch final : public Component,
                          public SingleInstance<MatchSearch, engine::InstancePolicy::FirstStays> {
    COMPONENT(MatchSearch)

public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;

    void StartConnectToTableFlow(const MatchPointer& match); // after a grace time for cancelling
    void CancelMatch();
    void ConnectToTable(const MatchPointer& match);
    void OnConnectToTable(const MatchPointer& match);
    // The request for a table is out. It stays valid when another popup replaces the searching popup.
    bool IsSearchRunning() const;
    static bool HasSearchingPopup(); // open, queued, or behind another popup
    // Closes the game socket, which ends a search. A match that the server has started is found by a login.
    void LeaveGameServer();
    // The server may have started the match and taken the buy-in. A login finds it, or the player is told why
    // there is none.
    void EndByLogin(const char* explanation = noServer);
    // The session has ended while the game was in the background. A player who has read the results, or has
    // asked for no match, signs in again without a word.
    void EndByAbsence();
    void OnLogin(bool hasFoundMatch);
    void GiveUp(); // Nobody has come, and the player is told.

    bool underFullMaintenance = false;
    std::vector<CommandsBuilder::Bot> cachedBotData;

private:
    Routine ConnectAfterGraceTime(MatchPointer match);

    static constexpr const char* noServer = "The server did not answer. Please try again in a few minutes.";

    Routine m_connectCancelTimer;
    const char* m_explanation = nullptr; // of a lost match, which the player has not read yet
    bool m_hasVoucher = false;           // when the player chose the table
};

}
