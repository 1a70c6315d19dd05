/*
 * Turns a sign-in with Facebook, Google or Apple, or none of them, into a login and follows it
 * until it succeeds, fails or is abandoned. A request goes through Send, SendNext and SendAfter to
 * SendInFlight, whose answer leads to LoginCompleted, LoginFailed, another attempt or the next
 * request. One request is under way in m_inFlight, and at most one waits in m_next. Callbacks wait
 * in two places: in m_waitingForService until a service answers, and in m_waitingForSession until
 * the login has ended. Withdraw gives up the first kind, and TellCallers answers the second.
 */
#include "rummy/startup/LoginRoad.h"

#include "cardGames/account/BanUserPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/social/SocialController.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/comm/ServerNotices.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/popups/DisconnectPopup.h"
#include "common/popups/PopupManager.h"
#include "common/popups/SimplePopups.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "common/startup/ExternalParamsManager.h"
#include "common/startup/Milestone.h"
#include "engine/data/Preferences.h"
#include "rummy/comm/RummyCommManager.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/Reconnection.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/LoginResponseParsed.h"
#include "rummy/startup/SessionSetup.h"
#include "rummy/startup/StartupChain.h"

#include <algorithm>

namespace rummy {

namespace {

// These four times are in seconds.
constexpr double longestOutage = 12; // of which the player isn't told
constexpr double betweenAttempts = 2;
constexpr double betweenAttemptsInMaintenance = 30;
constexpr double longestStoring = 5; // of what the player has just chosen

// A player who has just signed out is not asked to sign in again.
bool IsReconnectDue()
{
    // With the default of 30, a player who signed out at 12:00 isn't asked at 12:29, but is at
    // 12:30. A missing time, or one that can't be read, makes the question due.
    const auto logOutTime = DateTime::Parse(engine::data::Preferences::Instance().Text("LogOutTime"));
    return !logOutTime ||
           (DateTime::LocalNow() - *logOutTime).TotalMinutes() >=
               LocalDataController::Instance()->GetSettingAsInt("MinutesUntilReconnectPopup", 30);
}

void ShowWaiting(bool show)
{
    const auto chain = StartupChain::Instance();
    show ? chain->WaitForSignIn() : chain->EndWaiting();
}

void AddApple(LoginRequest& request)
{
    const auto apple = AppleController::Instance();
    // The user id stays empty then, which is how ServiceOf tells that Apple isn't in the request.
    if (!apple->IsSignedIn())
        return;
    request.appleUserId = apple->AppleData()->userId;
    request.appleToken = apple->AppleData()->identityToken;
}

void AddGoogle(LoginRequest& request)
{
    if (const auto& account = GoogleController::Instance()->GoogleData())
        request.google = {.id = account->userId,
                          .firstName = account->givenName,
                          .lastName = account->familyName,
                          .email = account->email,
                          .token = account->idToken};
}

void AddFacebook(LoginRequest& request)
{
    const auto facebook = FacebookController::Instance();
    // The token of this device doesn't belong to another player's account.
    const std::string token = StateController::Instance()->IsOtherPlayer() ? "" : facebook->AccessToken();
    if (const auto& user = facebook->UserFacebookData())
        request.facebook = {user->userId, user->firstName, user->lastName, user->middleName,
                            user->email,  user->gender,    token};
}

// They stay until a login has succeeded, so that a second attempt carries them too.
void AddLaunchParameters(LoginRequest& request)
{
    const auto launch = ExternalParamsManager::Instance();
    request.bonusToken = launch->GetParam(ExternalParamsManager::bonusCodeParam, false).value_or("");
    request.fbMessengerId = launch->GetParam(ExternalParamsManager::messengerIdParam, false).value_or("");
}

// Another link may have been followed since.
void ForgetLaunchParameters(const LoginRequest& sent)
{
    const auto launch = ExternalParamsManager::Instance();
    // A parameter is removed if its present value is still the one that was sent. If there was
    // none, "" was sent; a missing value isn't equal to "", so nothing is removed.
    for (const auto& [name, value] : {std::pair(ExternalParamsManager::bonusCodeParam, sent.bonusToken),
                                      std::pair(ExternalParamsManager::messengerIdParam, sent.fbMessengerId)})
        if (launch->GetParam(name, false) == value)
            launch->GetParam(name, true);
}

bool IsMaintenanceShown()
{
    return PopupManager::Instance()->IsActive(common::ViewNameOf<MaintenancePopup>());
}

void ShowMaintenance()
{
    ShowWaiting(false);
    if (!IsMaintenanceShown())
        PopupManager::Instance()->Show<MaintenancePopup>(PopupManager::AddMode::ShowAndRemove);
}

void EndMaintenance()
{
    // Without this test the end of an ordinary login would block the lobby, too.
    if (!IsMaintenanceShown())
        return;
    const auto popups = PopupManager::Instance();
    popups->RemovePopupsOfTypes<MaintenancePopup>();
    popups->Withdraw(popups->GetBasePopup().As<MaintenancePopup>()); // behind another one
    StartupChain::Instance()->BlockLobby();
}

void Tell(SignInProvider provider, const char* refusal)
{
    PopupManager::Instance()->ShowMessagePopup(Format(refusal, provider),
                                               PopupManager::AddMode::ShowAndKeepVisible);
}

constexpr const char* refusedByService =
    "{0} has not signed you in.\nYou can try again, or go on without it.";
constexpr const char* refusedByServer =
    "The account that you have with {0} can't be opened.\nYou can go on without it.";
constexpr const char* closedAccount =
    "The account that you have with {0} is closed, because it broke the terms of service.\nYou can go on "
    "without it.";

std::optional<SignInProvider> ServiceOf(const LoginRequest& login)
{
    // The order decides which account is blamed when a request has several. With Facebook and
    // Apple in it, a refusal signs the player out of Facebook, and the next attempt goes out with
    // Apple; if that is refused as well, it is Apple's turn.
    if (login.facebook)
        return SignInProvider::Facebook;
    if (login.google)
        return SignInProvider::Google;
    return login.appleUserId.empty() ? std::nullopt : std::optional(SignInProvider::Apple);
}

// Until a login has succeeded, the player before is still signed in.
void StoreProvider(const LoginRequest& succeeded)
{
    const auto service = ServiceOf(succeeded);
    StateController::Instance()->SetSignedInProvider(service ? engine::NameOf(*service)
                                                             : StateController::guestProvider);
}

}

REGISTER_COMPONENT(LoginRoad)

void LoginRoad::OnCreated()
{
    Waiting::Left.Add(this, &LoginRoad::Withdraw);
}

// --- deciding who signs in

Completion<> LoginRoad::ReopenStoredAccount()
{
    const Completion<> ended;
    // The result doesn't matter here: success, failure and a withdrawal all set `ended`. So
    // whoever waits for it goes on even if another sign-in has replaced this one.
    WaitForService(SignInProvider::Google, {this, [ended](bool) { ended.Set(); }});
    const auto answered = [this] {
        const bool success = SignIns::IsSignedInWith(SignInProvider::Google);
        if (TakeAnswer(SignInProvider::Google, success))
            std::exchange(m_waitingForService, {})(success);
    };
    GoogleController::Instance()->SilentLogin(this, answered);
    return ended;
}

void LoginRoad::ContinueLogin(bool isRefresh)
{
    Withdraw();
    Reach(Milestone::LoginContinued);
    StartupChain::Instance()->SetProgress(0.75F);
    StartupChain::Instance()->BlockLobby();
    if (StateController::Instance()->IsOtherPlayer())
        return LoginWithServices(FacebookController::Instance()->IsLoggedIn(), isRefresh);
    if (SignIns::IsSignedInWith(SignInProvider::Facebook)) {
        Log("User is already logged in to facebook");
        SignIns::Remember(SignInProvider::Facebook);
        m_userDetails = LoginWithUserDetails(isRefresh);
        return;
    }
    const auto checked = [this, isRefresh](const std::optional<AppleData>&) {
        // Apple's answer itself isn't used: once it has come, all services are asked whether the
        // player is signed in. One that is still connected will do, and a lost one is looked for
        // if there is none.
        const bool isConnected = std::ranges::any_of(SignIns::all, SignIns::IsSignedInWith);
        m_lostProvider = isConnected ? std::nullopt : FindLostProvider();
        LoginWithServices(false, isRefresh);
    };
    AppleController::Instance()->SignInWithApple(false, this, checked);
}

std::optional<SignInProvider> LoginRoad::FindLostProvider() const
{
    if (!IsReconnectDue())
        return std::nullopt;
    if (SignIns::WasSignedInWith(SignInProvider::Apple) && AppleController::IsAvailable())
        return SignInProvider::Apple;
    for (const SignInProvider provider : {SignInProvider::Google, SignInProvider::Facebook})
        if (SignIns::WasSignedInWith(provider))
            return provider;
    return std::nullopt;
}

Routine LoginRoad::LoginWithUserDetails(bool isRefresh)
{
    const auto facebook = FacebookController::Instance();
    // The answer can arrive after the wait has timed out and this routine has ended, so the
    // callback shares the ownership of it.
    const auto answer = std::make_shared<std::optional<bool>>();
    facebook->GetUserDetails(this, [answer](bool success) { *answer = success; });
    const auto isAnswered = [answer] { return answer->has_value(); };
    const int longest = LocalDataController::Instance()->GetSettingAsInt("MaxFacebookUserDetailsTimeSec", 10);
    // The setting is kept within 5 to 60 seconds: 0 gives 5, 300 gives 60, and the default stays
    // 10. Running out of time counts as a failure.
    co_await Until(isAnswered, std::clamp(longest, 5, 60));

    const bool hasDetails = answer->value_or(false);
    // Without the details the login still goes out, just without Facebook. The callers are told of
    // the failure now, because the success of that login wouldn't be the sign-in that they asked
    // for.
    if (!hasDetails) {
        LogError("Cannot get FB user details from Facebook");
        facebook->Logout();
        m_accepted.reset();
        TellCallers(false);
        // ContinueLogin remembers the service beforehand, so its player gets the reconnect popup
        // after the login. Someone who is trying Facebook for the first time isn't remembered yet
        // and gets a message.
        if (SignIns::WasSignedInWith(SignInProvider::Facebook))
            m_lostProvider = SignInProvider::Facebook;
        else
            Tell(SignInProvider::Facebook, refusedByService);
    }
    AppleController::Instance()->SignInWithApple(false, this, [=, this](const std::optional<AppleData>&) {
        LoginWithServices(hasDetails, isRefresh);
    });
}

// --- the login

void LoginRoad::LoginWithServices(bool withFacebook, bool isRefresh)
{
    StartupChain::Instance()->SetProgress(0.8F);
    LoginRequest request = LoginRequest::OfThisDevice();
    request.isRefresh = isRefresh;
    if (withFacebook)
        AddFacebook(request);
    // The tester's own accounts would be linked to the other player's.
    if (!StateController::Instance()->IsOtherPlayer()) {
        AddApple(request);
        AddGoogle(request);
    }
    AddLaunchParameters(request);
    Send(request);
}

void LoginRoad::SignOutOf(SignInProvider provider)
{
    if (provider == SignInProvider::Facebook)
        FacebookController::Instance()->Logout();
    else if (provider == SignInProvider::Google)
        GoogleController::Instance()->SignOut();
    else
        AppleController::Instance()->Forget();
    SignIns::Forget(provider);
    if (m_accepted == provider)
        m_accepted.reset();
}

// Two logins at once could reach the server in either order, and the later one ends the other's session.
void LoginRoad::Send(LoginRequest request)
{
    m_isAbandoned = false;
    // The result is a refresh only if both are: a real login under way, followed by a refresh,
    // still ends with a welcome.
    if (m_inFlight) // which ends without welcoming the player
        request.isRefresh &= m_inFlight->isRefresh;
    // While m_pause runs, the request is held back and not at the server, so a new one can simply
    // take its place.
    const bool isOnItsWay = m_inFlight && !m_pause.IsRunning();
    // The same body needs no second login. The one on its way serves both, and a different request
    // that was waiting is dropped as outdated.
    if (isOnItsWay && m_inFlight->Body().Write() == request.Body().Write()) {
        m_inFlight->isRefresh = request.isRefresh;
        m_next.reset();
        return;
    }
    m_next = std::move(request);
    if (!m_inFlight)
        SendNext();
}

void LoginRoad::SendNext()
{
    m_inFlight = std::exchange(m_next, std::nullopt);
    m_firstAttempt = Clock::RealNow();
    // The session that is being set up belongs to the login before, which the new one ends.
    SessionSetup::Instance()->Stop();
    // The reply would put an earlier choice back, such as the name before.
    const auto isStored = [] { return !CommManager::Instance()->GetRestClient().IsStoringChoice(); };
    // This pause ends as soon as nothing is being stored, and after 5 seconds in any case.
    m_pause = SendAfter(longestStoring, isStored);
}

void LoginRoad::SendInFlight()
{
    const auto answered = [this](const auto& login, const Response& response) {
        const bool isUnanswered =
            response.end == RequestEnd::Unreachable || response.end == RequestEnd::Unreadable;
        const bool isMaintained = login && login->maintenanceMode;
        const bool isWanted = !m_next && !m_isAbandoned;
        if (isWanted && isMaintained)
            ShowMaintenance();
        // The servers may be away meanwhile.
        const bool isMaintenance = isMaintained || (isUnanswered && IsMaintenanceShown());
        // Whatever follows maintenance is a sign-in of the player's own, perhaps hours later.
        m_inFlight->isRefresh &= !isMaintenance;
        // The outage is counted from the first attempt: a failure after 11 seconds leads to
        // another attempt 2 seconds later, and if that fails after 13, the player is told.
        // Maintenance has no such limit.
        const bool isShortOutage = isUnanswered && Clock::RealNow() < m_firstAttempt + longestOutage;
        if (isWanted && (isMaintenance || isShortOutage)) {
            m_pause = SendAfter(isMaintenance ? betweenAttemptsInMaintenance : betweenAttempts);
            return;
        }
        // This is done even for an answer that isn't wanted any more, because the server has
        // accepted the login all the same.
        if (login && login->user) {
            ForgetLaunchParameters(*m_inFlight);
            StoreProvider(*m_inFlight);
        }
        // m_inFlight is emptied before the next step, because Send would otherwise take this
        // finished request for one on its way and send nothing.
        const LoginRequest sent = *std::exchange(m_inFlight, std::nullopt);
        if (m_next)
            SendNext();
        else if (!m_isAbandoned)
            login ? LoginCompleted(*login, sent.isRefresh) : LoginFailed(sent, response);
    };
    LoginResponseParsed::Request(*m_inFlight, this, answered);
}

Routine LoginRoad::SendAfter(double pause, std::function<bool()> mayEnd)
{
    const auto isObsolete = [this] { return m_next || m_isAbandoned; };
    const auto isOver = [&] { return isObsolete() || (mayEnd && mayEnd()); };
    co_await Until(isOver, pause);
    // The pause is also over when its time runs out, even if mayEnd still says no, and the request
    // is sent. One that has become obsolete is dropped instead, and makes way for a waiting one.
    if (!isObsolete())
        co_return SendInFlight();
    m_inFlight.reset();
    if (m_next)
        SendNext();
}

void LoginRoad::Abandon()
{
    Withdraw();
    // A request that has been sent isn't called back. The flag makes SendInFlight disregard its
    // answer and lets a pause end without sending; the next Send clears it.
    m_isAbandoned = true;
    m_next.reset();
    m_userDetails.Stop();
    SessionSetup::Instance()->Stop();
    TellCallers(false);
    EndMaintenance();
    ShowWaiting(false);
}

bool LoginRoad::IsLoggingIn() const
{
    return m_inFlight || SessionSetup::Instance()->IsRunning();
}

void LoginRoad::LoginCompleted(const LoginResponseParsed& login, bool isRefresh)
{
    EndMaintenance();
    Reach(Milestone::LoginCompleted);
    Reach(Milestone::LoginSucceeded);
    PopupManager::Instance()->RemovePopupsOfTypes<DisconnectPopup>(); // about the session before
    // Those who wait for the sign-in hear of the success after the setup, not already when the
    // server has answered.
    SessionSetup::Instance()->Start(login, isRefresh, {this, [this] { TellCallers(true); }});
}

void LoginRoad::LoginFailed(const LoginRequest& login, const Response& response)
{
    EndMaintenance();
    Reach(Milestone::LoginCompleted);
    LoggerController::Instance()->SendLogDataToServer("LoginFailed", "login has failed");
    const foundation::Failure failure{.reason = response.Reason()};
    // While another player is played, a refusal leaves this device's sign-ins alone and is
    // reported like other failures.
    if (failure.IsRefused() && !StateController::Instance()->IsOtherPlayer())
        return OnRefused(ServiceOf(login), response);
    ShowWaiting(false);
    TellCallers(false);
    const auto tryAgain = WhileAlive(this, [this] { ContinueLogin(); });
    if (response.isReported)
        return;
    if (failure.IsServerAway())
        ServerNotices::Current().ShowNetworkError(tryAgain, failure.Text(), "Try again");
    else
        RestClient::ShowNetworkError(tryAgain);
}

// The player may have another account, so no refusal may hold for the next start.
void LoginRoad::OnRefused(std::optional<SignInProvider> service, const Response& response)
{
    // With a service in the request, the player is signed out of it and the login starts over with
    // what remains, down to the guest. Without one there is nothing left to leave out, so the
    // stored choice is forgotten and trying again leads to the welcome overlay.
    if (service) {
        SignOutOf(*service);
        TellCallers(false);
        StartupChain::Instance()->BlockLobby();
        PopupManager::Instance()->RemovePopupsOfTypes<BanUserPopup>(); // It can't be closed.
        Tell(*service, response.Reason() == serverError::userBanned ? closedAccount : refusedByServer);
        return LoginWithServices(SignIns::IsSignedInWith(SignInProvider::Facebook));
    }
    SignIns::ForgetChoice();
    ShowWaiting(false);
    TellCallers(false);
    if (!response.isReported)
        ServerNotices::Current().ShowNetworkError([] { StartupChain::Instance()->ShowWelcomeOverlay(); },
                                                  "The server has refused to sign you in.", "Try again");
}

void LoginRoad::TellCallers(bool success)
{
    // The list is emptied before the calls, so a callback can start a sign-in and wait anew
    // without being called in this round. The guard lets the others hear the result even if one
    // throws.
    for (const SignInCallback& done : std::exchange(m_waitingForSession, {}))
        engine::Guarded(&typeid(*this), "sign-in callback", [&] { done(success); });
}

// --- sign-ins that the player asks for

void LoginRoad::OnSignedIn(SignInProvider provider)
{
    SignIns::Remember(provider);
    m_lostProvider.reset();
}

// The server may still refuse the account.
void LoginRoad::ShowIndicatorWhenAccepted()
{
    m_waitingForSession.push_back({this, [](bool success) {
                                       if (success)
                                           LobbyViews::ShowSignedInIndicator();
                                   }});
}

void LoginRoad::Withdraw()
{
    // Both members are cleared before the callback runs, because it may start the next sign-in and
    // fill them again.
    m_awaited.reset();
    std::exchange(m_waitingForService, {})(false);
}

void LoginRoad::WaitForService(SignInProvider provider, SignInCallback done)
{
    Withdraw();
    m_awaited = provider;
    m_waitingForService = std::move(done);
}

// Several windows of one service may be open. The first answer counts; a closed window is one, too.
bool LoginRoad::TakeAnswer(SignInProvider provider, bool success)
{
    // If Google is awaited and a late Facebook window succeeds, the player is signed out of
    // Facebook again, so that the account doesn't slip into the next login. A second success of
    // the service accepted last changes nothing. A failure matters just for the service that is
    // awaited, whose wait it ends.
    const bool isAwaited = m_awaited == provider;
    if (isAwaited)
        m_awaited.reset();
    if (isAwaited && success)
        m_accepted = provider;
    else if (success && m_accepted != provider)
        SignOutOf(provider);
    return isAwaited;
}

void LoginRoad::FacebookLogin(SignInCallback done, bool showWaitIndication, bool isNewUser)
{
    // Withdraw comes before ShowWaiting: the callback of an earlier Facebook sign-in hides the
    // wait, and in the other order it would hide the new one.
    Withdraw();
    ShowWaiting(showWaitIndication);
    const auto ended = [this, done = std::move(done)](bool success) {
        ShowWaiting(false);
        if (success) {
            // An open connection still belongs to the previous account.
            if (GameServerManager::Instance()->connected)
                Reconnection::Instance()->ForceReconnect();
            OnSignedIn(SignInProvider::Facebook);
            LobbyViews::ShowSignedInIndicator();
        }
        done(success);
    };
    FBLogin({this, ended}, isNewUser);
}

void LoginRoad::FBLogin(SignInCallback done, bool isNewUser)
{
    const auto facebook = FacebookController::Instance();
    if (facebook->IsLoggedIn() && facebook->UserFacebookData()) {
        if (!m_inFlight)
            return done(true);
        return m_waitingForSession.push_back(std::move(done)); // The player had left the wait for it.
    }
    Log("Logging in to facebook");
    if (!isNewUser)
        TrackingManager::Instance()->SendAppsFlyerThirdPartyLoginStarted();
    WaitForService(SignInProvider::Facebook, std::move(done));
    // The windows are numbered: if the first is closed after a second was opened, 1 differs from 2
    // and the failure is ignored. A success counts in either window, and the first one ends the
    // wait.
    facebook->Login(this, [this, window = ++m_windows](bool success) {
        const bool isOutdated = !success && window != m_windows; // A newer window is open.
        if (isOutdated || !TakeAnswer(SignInProvider::Facebook, success))
            return;
        const SignInCallback done = std::exchange(m_waitingForService, {});
        if (!success) {
            done(false);
            return Tell(SignInProvider::Facebook, refusedByService);
        }
        // The caller hears the outcome when the session is set up or the login has failed, unlike
        // with Apple and Google, where the callback runs at the service's answer.
        m_waitingForSession.push_back(done);
        StartupChain::Instance()->SetProgress(0.75F);
        m_userDetails = LoginWithUserDetails();
    });
}

void LoginRoad::AppleLogin(SignInCallback done, bool showWaitIndication)
{
    WaitForService(SignInProvider::Apple, std::move(done));
    ShowWaiting(showWaitIndication);
    const auto answered = [this](const std::optional<AppleData>& data) {
        const bool isSignedIn = data && data->signedIn;
        if (!TakeAnswer(SignInProvider::Apple, isSignedIn))
            return;
        const SignInCallback done = std::exchange(m_waitingForService, {});
        if (isSignedIn) {
            LoginWithServices(false);
            OnSignedIn(SignInProvider::Apple);
            ShowIndicatorWhenAccepted();
        } else {
            ShowWaiting(false);
        }
        done(isSignedIn);
        if (!isSignedIn)
            Tell(SignInProvider::Apple, refusedByService);
    };
    AppleController::Instance()->SignInWithApple(true, this, answered);
}

void LoginRoad::GoogleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser)
{
    WaitForService(SignInProvider::Google, std::move(done));
    ShowWaiting(showWaitIndication);
    const auto google = GoogleController::Instance();
    // The handlers are removed before they are added, so that a second click leaves one of each.
    google->FinishedSignIn.RemoveAllOf(this);
    google->FinishedSignIn.Add(this, &LoginRoad::OnGoogleSignIn);
    google->FinishedSignOut.RemoveAllOf(this);
    google->FinishedSignOut.Add(this, [this] { m_accepted.reset(); });
    google->SignIn(isNewUser);
}

void LoginRoad::OnGoogleSignIn(bool success)
{
    if (!TakeAnswer(SignInProvider::Google, success))
        return;
    if (success) {
        OnSignedIn(SignInProvider::Google);
        // The indicator is queued before the caller is told, because no login is started here: the
        // caller can do that in its callback.
        ShowIndicatorWhenAccepted();
    } else {
        ShowWaiting(false);
    }
    std::exchange(m_waitingForService, {})(success);
    if (!success)
        Tell(SignInProvider::Google, refusedByService);
}

void LoginRoad::FBLogOut(SignInCallback done)
{
    StartupChain::Instance()->BlockLobby();
    SocialController::Instance()->StopAppRequestCheck();
    FacebookController::Instance()->Logout();
    m_accepted.reset();
    m_waitingForSession.push_back(std::move(done));
    // Leaving Facebook takes a new login with what remains: Apple, Google or the device's guest.
    // `done` hears of it when that login has ended, not when Facebook has logged out.
    LoginRequest request = LoginRequest::OfThisDevice();
    AddApple(request);
    AddGoogle(request);
    Send(request);
}

}
