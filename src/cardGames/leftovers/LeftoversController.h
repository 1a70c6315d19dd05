#pragma once

#include "cardGames/leftovers/Leftovers.h"
#include "engine/scene/Instance.h"
#include "foundation/BalanceHold.h"
#include "foundation/Callback.h"

namespace cardGames {

// Hears what ended seasons have left: with the sign-in, and whenever a season ends while the player is there.
// It shows that in the lobby, in one popup for all features, and claims it.
class LeftoversController final : public Component, public SingleInstance<LeftoversController> {
    COMPONENT(LeftoversController)

public:
    const std::vector<Leftover>& Entries() const { return m_leftovers.entries; }
    bool IsFromAbsence() const { return m_isFromAbsence; } // and not from a season that has just ended

    // Claims what the player has been shown. `done` gets what has been credited, or nullopt after a failure.
    // The server keeps the prizes then.
    void Claim(const std::vector<Leftover>& shown, const Callback<std::optional<BalanceHold>>& done);

protected:
    void OnCreated() override;

private:
    void Take(const Leftovers& leftovers, bool isFromAbsence);
    Routine AskAtNextEnd(double seconds);
    void Announce();
    void Show();
    void OnPopupClosed();

    Leftovers m_fromLogin; // until the session is set up
    Leftovers m_leftovers;
    bool m_isFromAbsence = false;
    Routine m_nextEnd;
};

}
