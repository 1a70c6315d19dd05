#pragma once

#include "cardGames/platform/signIn/SignInProvider.h"
#include "common/comm/CommManager.h"
#include "foundation/Callback.h"

#include <optional>
#include <string>
#include <vector>

namespace common {
struct AppleData;
}

namespace rummy {

struct LoginResponseParsed;

// Decides who signs in, sends the login, and hands its reply to SessionSetup. One login is in flight at a
// time. A short outage is waited out, and so is maintenance, of which a popup tells. After a longer outage
// the player gets a popup whose button starts again at ContinueLogin.
class LoginRoad final : public Component,
                        public SingleInstance<LoginRoad, engine::InstancePolicy::FirstStays> {
    COMPONENT(LoginRoad)

public:
    using SignInCallback = Callback<bool>; // success

    // Signs in again with the stored Google account, for which the service may ask the player.
    Completion<> ReopenStoredAccount();
    // Logs in with every service that is signed in, or as a guest.
    void ContinueLogin(bool isRefresh = false);
    // Ignores the reply of a login in flight, and stops the set-up of the last one.
    void Abandon();
    // Goes on without the service that the player has chosen. If it signs him in later, he is signed out
    // again.
    void Withdraw();
    // From the request of a login until its session is set up, or until it has failed.
    bool IsLoggingIn() const;

    // --- sign-ins that the player asks for
    // These two call back when the session is set up, or after a failure.
    void FacebookLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void FBLogin(SignInCallback done, bool isNewUser); // isn't remembered for a reconnect
    // Calls back as soon as the service has answered, and logs in by itself.
    void AppleLogin(SignInCallback done, bool showWaitIndication);
    // Does not log in: the callback calls ContinueLogin.
    void GoogleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    // Signs out of the social network, and logs in with the other services that are signed in, or as this
    // device's guest.
    void FBLogOut(SignInCallback done);

    // Returns, once, the service that the player used before and is no longer signed in to.
    std::optional<SignInProvider> TakeLostProvider() { return std::exchange(m_lostProvider, std::nullopt); }

protected:
    void OnCreated() override;

private:
    std::optional<SignInProvider> FindLostProvider() const;
    Routine LoginWithUserDetails(bool isRefresh = false);
    void LoginWithServices(bool withFacebook, bool isRefresh = false);
    void Send(LoginRequest request);
    void SignOutOf(SignInProvider provider);
    void SendNext();
    void SendInFlight();
    // The pause may end earlier.
    Routine SendAfter(double pause, std::function<bool()> mayEnd = {});
    void LoginCompleted(const LoginResponseParsed& login, bool isRefresh);
    void LoginFailed(const LoginRequest& login, const Response& response);
    // Goes on without the service whose account is refused. The device's own player has no other way at this
    // start, and chooses again at the next one.
    void OnRefused(std::optional<SignInProvider> service, const Response& response);
    void TellCallers(bool success);
    void WaitForService(SignInProvider provider, SignInCallback done);
    // Takes the answer of a service. Returns false if the player has gone on without it.
    bool TakeAnswer(SignInProvider provider, bool success);
    void OnGoogleSignIn(bool success);
    void OnSignedIn(SignInProvider provider);
    void ShowIndicatorWhenAccepted();

    std::optional<SignInProvider> m_lostProvider;
    Routine m_userDetails;
    std::optional<LoginRequest> m_inFlight;
    std::optional<LoginRequest> m_next; // supersedes the login in flight
    double m_firstAttempt = 0;          // in real time
    Routine m_pause;                    // before the login in flight is sent
    bool m_isAbandoned = false;
    std::vector<SignInCallback> m_waitingForSession;
    std::optional<SignInProvider> m_awaited; // the service whose window is open
    SignInCallback m_waitingForService;
    int m_windows = 0;                        // of Facebook that have been opened
    std::optional<SignInProvider> m_accepted; // the last one that has signed the player in
};

}
