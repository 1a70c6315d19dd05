#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"

namespace rummy {

class RummySitAndGoMatch;

// What the match, its table and the lobby's views ask of the lobby. The instance lives for the whole run.
class MatchLobby : public SingleInstance<MatchLobby, engine::InstancePolicy::FirstStays> {
public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;

    virtual bool CanPlayInTable(const MatchPointer& match) = 0; // tells the player why not
    virtual void ConnectToTable(const MatchPointer& match) = 0;
    virtual void JoinAgain(const MatchPointer& match) = 0;     // when the lobby has been loaded
    virtual void ReturnToTable(const MatchPointer& match) = 0; // at which a match is still running
    virtual void OnReconnectFailed(const std::string& extraMessage) = 0;
    virtual void RefreshAccount() = 0; // by signing in again

    Event<> OnLobbyLoadStarted;      // the lobby's views were filled during a login
    Event<> OnHideRenegadeParticles; // the opponent has appeared in the searching popup
};

}
