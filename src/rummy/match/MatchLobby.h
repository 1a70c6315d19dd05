#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"

namespace rummy {

class RummySitAndGoMatch;

// What the match, its table and the lobby's views ask of the lobby. The instance lives for the whole run.
class MatchLobby : public SingleInstance<MatchLobby, engine::InstancePolicy::FirstStays> {
public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;

    // --- the way to a table
    // Tells the player why not. If only the server knows of enough coins, `covered` runs in place of that.
    virtual bool CanPlayInTable(const MatchPointer& match, const std::function<void()>& covered) = 0;
    virtual void ConnectToTable(const MatchPointer& match) = 0;
    virtual void ShowSearchingForPlayers() = 0;
    virtual void UpdateOpponentAvatar() = 0;                   // who has been found
    virtual void ReturnToTable(const MatchPointer& match) = 0; // at which a match is still running
    virtual void JoinAgain(const MatchPointer& match) = 0;     // when the lobby has been loaded

    // --- lost connections
    virtual void LoginAfterSessionTimeoutFromGameScene() = 0;
    virtual void OnReconnectFailed(const std::string& extraMessage) = 0;
    // The player has quit while the game socket was closed. The server is told as soon as it can be reached.
    // For a match whose result has not come, or may be older than another change of the balance.
    virtual void FetchBalance() = 0;
    // Only a login tells all that a match has changed, if its last message can't be read.
    virtual void SignInWhenIdle() = 0;

    Event<> OnLobbyLoadStarted; // the lobby's views were filled during a login
};

}
