#pragma once

#include "foundation/Callback.h"
#include "rummy/startup/LoginResponseParsed.h"

namespace rummy {

// Everything between a successful login and a full progress bar: the player's stored values, deck and avatar,
// the services and features, and the login at the second backend. It runs after every login.
class SessionSetup final : public Component,
                           public SingleInstance<SessionSetup, engine::InstancePolicy::FirstStays> {
    COMPONENT(SessionSetup)

public:
    // The model hub must already hold the login. `finished` runs when the services have been started.
    void Start(const LoginResponseParsed& login, bool isRefresh, Callback<> finished);
    void Stop();
    bool IsRunning() const { return m_setup.IsRunning(); }

private:
    Routine Run(LoginResponseParsed login, bool isRefresh, Callback<> finished);
    void NotePlayer(const RummyUser& user);
    void PostLoginSetup(const LoginResponseParsed& login, bool isRefresh);
    void PostCMPLoginSetup(const LoginResponseParsed& login, bool isRefresh);
    void StartTracking(const RummyUser& user);
    Routine ClaimBonusOfLink(std::string token);
    void PrepareLobby();
    void PostHybridLogin(const std::optional<LoginResponseParsed::ReconnectData>& runningMatch);
    void MetaDataMultiRequest();

    Routine m_setup;
    bool m_isBatchAnswered = false;
    bool m_isLastRunChecked = false; // for a crash
    int m_playerId = 0;              // of the last login, like the level
    int m_playerLevel = 0;
};

}
