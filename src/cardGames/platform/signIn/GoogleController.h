#pragma once

#include "engine/device/AccountSignIn.h"
#include "foundation/Callback.h"

#include <optional>

namespace cardGames {

using GoogleData = engine::device::AccountSignIn::Account;

// Links the player to a Google account. Signing in here does not log in to the game's servers: the caller
// continues with the login.
class GoogleController final : public Component,
                               public SingleInstance<GoogleController, engine::InstancePolicy::FirstStays> {
    COMPONENT(GoogleController)

public:
    // Whether an account was signed in on this device, so that a silent sign-in is worth trying.
    static bool HasStoredAccount();

    // Prompts the player, and raises FinishedSignIn in a later frame.
    void SignIn(bool isNewUser);
    // Calls back exactly once. If the service is too slow it prompts the player instead, and calls back when
    // that has ended.
    Task<> SilentLogin(const Owner* owner, std::function<void()> initDone);
    void SignOut();
    static void OpenPlayStoreIAR(Callback<bool> onReviewPromptOpened);

    void FakeSignIn(); // for testers, with a typed id

    const std::optional<cardGames::GoogleData>& GoogleData() const { return m_googleData; }
    bool SignedIn() const { return m_googleData.has_value(); }

    Event<bool> FinishedSignIn;
    Event<bool> FinishedFakeSignIn;
    Event<> FinishedSignOut;

private:
    void StartSignIn(bool isNewUser, std::function<void()> ended);
    void OnSignInEnded(const engine::device::AccountSignIn::Result& result);
    void OnFakeIdEntered(const std::string& id);

    std::optional<cardGames::GoogleData> m_googleData;
    int m_windows = 0; // that have been opened
};

}
