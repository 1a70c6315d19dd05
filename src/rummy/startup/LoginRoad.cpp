#include "rummy/startup/LoginRoad.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/rewards/LinkGifts.h"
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
#include "engine/data/Random.h"
#include "engine/text/Markup.h"
#include "foundation/Wording.h"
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

constexpr double longestOutage = 12; // of which the player isn't told
constexpr double betweenAttempts = 2;
constexpr double betweenAttemptsInMaintenance = 30;

// A player who has just signed out is not asked to sign in again.
bool IsReconnectDue()
{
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
    request.bonusToken = LinkGifts::CodeForLogin();
    request.fbMessengerId = ExternalParamsManager::Instance()
                                ->GetParam(ExternalParamsManager::messengerIdParam, false)
                                .value_or("");
}

std::vector<std::string> AccountsIn(const LoginRequest& request)
{
    std::vector<std::string> accounts;
    const auto add = [&](SignInProvider provider, const std::string& id) {
        if (!id.empty())
            accounts.push_back(Format("{0}:{1}", provider, id));
    };
    add(SignInProvider::Facebook, request.facebook.value_or(LoginRequest::Person()).id);
    add(SignInProvider::Google, request.google.value_or(LoginRequest::Person()).id);
    add(SignInProvider::Apple, request.appleUserId);
    return accounts;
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
    if (!IsMaintenanceShown())
        return;
    const auto popups = PopupManager::Instance();
    popups->RemovePopupsOfTypes<MaintenancePopup>();
    popups->Withdraw(popups->GetBasePopup().As<MaintenancePopup>()); // behind another one
    StartupChain::Instance()->BlockLobby();
}

void TellOfRefusal(SignInProvider provider)
{
    PopupManager::Instance()->ShowMessagePopup(
        Format("{0} has not signed you in.\nYou can try again, or go on without it.", provider),
        PopupManager::AddMode::ShowAndKeepVisible);
}

}

REGISTER_COMPONENT(LoginRoad)

void LoginRoad::OnCreated()
{
    // Whoever leaves the wait for another account stays in the present one.
    Waiting::Left.Add(this, [this] {
        Withdraw();
        const auto provider = SignIns::Unconfirmed();
        if (!provider || m_inFlight)
            return;
        m_userDetails.Stop();
        StayInAccount(*provider);
    });
}

// --- deciding who signs in

Completion<> LoginRoad::ReopenStoredAccount()
{
    const Completion<> ended;
    WaitForService(SignInProvider::Google, {this, [ended](bool) { ended.Set(); }});
    const auto answered = [this] {
        const bool success = SignIns::IsSignedInWith(SignInProvider::Google);
        if (TakeAnswer(SignInProvider::Google, success))
            std::exchange(m_waitingForService, {})(success);
    };
    GoogleController::Instance()->SilentLogin(this, answered);
    return ended;
}

void LoginRoad::ContinueLogin()
{
    Withdraw();
    Reach(Milestone::LoginContinued);
    StartupChain::Instance()->SetProgress(0.75F);
    StartupChain::Instance()->BlockLobby();
    if (StateController::Instance()->IsOtherPlayer())
        return LoginWithServices(FacebookController::Instance()->IsLoggedIn());
    if (SignIns::IsSignedInWith(SignInProvider::Facebook)) {
        Log("User is already logged in to facebook");
        SignIns::Remember(SignInProvider::Facebook);
        m_userDetails = LoginWithUserDetails();
        return;
    }
    AppleController::Instance()->SignInWithApple(false, this, [this](const std::optional<AppleData>&) {
        const bool isConnected = std::ranges::any_of(SignIns::all, SignIns::IsSignedInWith);
        m_lostProvider = isConnected ? std::nullopt : FindLostProvider();
        if (!isConnected && !m_lostProvider)
            SignIns::ContinueAsGuest();
        LoginWithServices(false);
    });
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

Routine LoginRoad::LoginWithUserDetails()
{
    const auto facebook = FacebookController::Instance();
    const auto answer = std::make_shared<std::optional<bool>>();
    facebook->GetUserDetails(this, [answer](bool success) { *answer = success; });
    const auto isAnswered = [answer] { return answer->has_value(); };
    co_await Until(isAnswered,
                   LocalDataController::Instance()->GetSettingAsInt("MaxFacebookUserDetailsTimeSec", 10));

    const bool hasDetails = answer->value_or(false);
    if (!hasDetails) {
        LogError("Cannot get FB user details from Facebook");
        facebook->Logout();
        m_accepted.reset();
        SignIns::SetUnconfirmed(std::nullopt); // There is no account to ask about.
        SignIns::ContinueAsGuest();
        m_lostProvider = SignInProvider::Facebook;
        TellCallers(false);
    }
    AppleController::Instance()->SignInWithApple(
        false, this, [=, this](const std::optional<AppleData>&) { LoginWithServices(hasDetails); });
}

// --- the login

void LoginRoad::LoginWithServices(bool withFacebook)
{
    StartupChain::Instance()->SetProgress(0.8F);
    LoginRequest request = LoginRequest::OfThisDevice();
    if (withFacebook)
        AddFacebook(request);
    // The tester's own accounts would be linked to the other player's.
    if (!StateController::Instance()->IsOtherPlayer()) {
        AddApple(request);
        AddGoogle(request);
    }
    AddLaunchParameters(request);
    if (!SignIns::Unconfirmed() && !StateController::Instance()->IsOtherPlayer())
        LeaveStrangersOut(request);
    if (const auto provider = SignIns::Unconfirmed())
        AskBeforeSwitching(*provider, request);
    else
        Send(request);
}

// A service may know somebody else by now than the player who has used it here. His account would be tied to
// this player, who hasn't asked for it.
void LoginRoad::LeaveStrangersOut(LoginRequest& request)
{
    const auto leaveOut = [this](SignInProvider provider, std::optional<LoginRequest::Person>& person) {
        if (!person || !SignIns::IsStranger(Format("{0}:{1}", provider, person->id)))
            return;
        person.reset();
        SignOutOf(provider);
        m_lostProvider = provider;
    };
    leaveOut(SignInProvider::Facebook, request.facebook);
    leaveOut(SignInProvider::Google, request.google);
}

void LoginRoad::DropUnconfirmedSignIn()
{
    if (const auto provider = SignIns::Unconfirmed())
        SignOutOf(*provider);
}

// Before the first login there is no present account, and the server has announced nothing.
void LoginRoad::AskBeforeSwitching(SignInProvider provider, const LoginRequest& request)
{
    const auto answered = [=, this, waiting = Waiting::ForServer(false)](
                              const foundation::Outcome<RummyCommands::OtherAccount>& other) {
        if (waiting.IsLeft())
            return;
        if (!other && !other.HasNothing()) {
            StayInAccount(provider);
            return PopupManager::Instance()->ShowFailure(
                other, Format("Your {0} account can't be opened now. Please try again later.", provider),
                PopupManager::AddMode::ShowAndKeepVisible);
        }
        if (!other || other->level == 0) {
            const auto present = ModelManager::Instance()->user;
            return present && SignIns::BelongsToOthers(present->userId, AccountsIn(request))
                       ? AskBeforeTying(provider, request)
                       : Switch(provider, request);
        }
        ShowWaiting(false);
        const std::string name = engine::text::Literal(other->name.empty() ? "another player" : other->name);
        PopupManager::Instance()->ShowQuestionPopup(
            PopupManager::AddMode::ShowAndKeep, "Change the player?",
            Format("This {0} account belongs to {1}: level {2}, with <sprite=coin>{3}.\nYour present player "
                   "stays on this device.",
                   provider, name, other->level, wording::Amount(other->coins)),
            "Stay", "Change", {this, [=, this] { StayInAccount(provider); }},
            {this, [=, this] { Switch(provider, request); }});
    };
    const auto present = ModelManager::Instance()->user;
    RummyCommManager::Instance()->SendRequest(
        RummyCommands::GetOtherAccount(request, present ? present->userId : 0)
            .Then(this, answered)
            .ThatFailsQuietly());
}

void LoginRoad::Switch(SignInProvider provider, const LoginRequest& request)
{
    SignIns::StorePlayer(AccountsIn(request), 0); // The player has confirmed them.
    Open(provider, request);
}

void LoginRoad::AskBeforeTying(SignInProvider provider, const LoginRequest& request)
{
    ShowWaiting(false);
    const std::string name = engine::text::Literal(ModelManager::Instance()->user->Nickname());
    PopupManager::Instance()->ShowGenericPopup(
        PopupManager::AddMode::ShowAndKeep, "Who is playing?",
        Format(
            "{0} belongs to another account.\nWith this {1} account, you can go on as {0}, or begin as a new "
            "player. {0} then stays on this device.",
            name, provider),
        {}, "Same player", {this, [=, this] { Switch(provider, request); }}, "New player",
        {this, [=, this] { BeginNewPlayer(provider, request); }}, "Cancel",
        {this, [=, this] { StayInAccount(provider); }});
}

// On a new device, an account opens its own player or a new one. It stays unconfirmed until it has done so,
// because any other login would tie it to the present player.
void LoginRoad::BeginNewPlayer(SignInProvider provider, LoginRequest request)
{
    request.deviceId = engine::data::NewUuid();
    Open(provider, request);
}

void LoginRoad::Open(SignInProvider provider, const LoginRequest& request)
{
    StartupChain::Instance()->BlockLobby();
    if (provider == SignInProvider::Google)
        OnSignedIn(provider);
    Send(request);
}

void LoginRoad::StayInAccount(SignInProvider provider)
{
    ShowWaiting(false);
    SignOutOf(provider);
    LobbyViews::SetSocialButtonsState();
    TellCallers(false);
}

void LoginRoad::SignOutOf(SignInProvider provider)
{
    if (provider == SignInProvider::Facebook)
        FacebookController::Instance()->Logout();
    else if (provider == SignInProvider::Google)
        GoogleController::Instance()->SignOut();
    SignIns::Forget(provider);
    if (m_accepted == provider)
        m_accepted.reset();
    if (SignIns::Unconfirmed() == provider)
        SignIns::SetUnconfirmed(std::nullopt);
}

// Two logins at once could reach the server in either order, and the later one ends the other's session.
void LoginRoad::Send(const LoginRequest& request)
{
    m_isAbandoned = false;
    const bool isOnItsWay = m_inFlight && !m_repetition.IsRunning();
    if (isOnItsWay && m_inFlight->Body().Write() == request.Body().Write()) {
        m_next.reset();
        return;
    }
    m_next = request;
    if (!m_inFlight)
        SendNext();
}

void LoginRoad::SendNext()
{
    m_inFlight = std::exchange(m_next, std::nullopt);
    m_attempts = 0;
    m_firstAttempt = Clock::RealNow();
    SessionSetup::Instance()->Stop();
    SendInFlight();
}

void LoginRoad::SendInFlight()
{
    const bool needsStore = ++m_attempts == 1; // Otherwise the player goes on without it.
    const auto answered = [this](const auto& login, const Response& response) {
        const bool isUnanswered =
            response.end == RequestEnd::Unreachable || response.end == RequestEnd::Unreadable;
        const bool isMaintained = login && login->maintenanceMode && login->notice.empty();
        const bool isWanted = !m_next && !m_isAbandoned;
        if (isWanted && isMaintained) {
            ShowMaintenance();
            m_attempts = 0;
        }
        // The servers may be away meanwhile.
        const bool isMaintenance = isMaintained || (isUnanswered && IsMaintenanceShown());
        const bool isShortOutage = isUnanswered && Clock::RealNow() < m_firstAttempt + longestOutage;
        if (isWanted && (isMaintenance || isShortOutage)) {
            m_repetition = Repeat(isMaintenance ? betweenAttemptsInMaintenance : betweenAttempts);
            return;
        }
        if (login && login->user) {
            SignIns::StorePlayer(AccountsIn(*m_inFlight), login->user->userId);
            LinkGifts::OnLogin(m_inFlight->bonusToken);
        }
        m_inFlight.reset();
        if (m_next)
            SendNext();
        else if (!m_isAbandoned)
            LoginCompleted(login, response.isReported);
    };
    LoginResponseParsed::Request(*m_inFlight, this, answered, needsStore);
}

Routine LoginRoad::Repeat(double pause)
{
    const auto isObsolete = [this] { return m_next || m_isAbandoned; };
    co_await Until(isObsolete, pause);
    if (!isObsolete())
        co_return SendInFlight();
    m_inFlight.reset();
    if (m_next)
        SendNext();
}

void LoginRoad::Abandon()
{
    Withdraw();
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

void LoginRoad::LoginCompleted(const std::optional<LoginResponseParsed>& login, bool isReported)
{
    EndMaintenance();
    if (login && login->maintenanceMode) {
        ShowWaiting(false);
        ServerNotices::Current().ShowNetworkError(WhileAlive(this, [this] { ContinueLogin(); }),
                                                  login->notice, "Try again");
        return TellCallers(false);
    }
    Reach(Milestone::LoginCompleted);
    if (!login) {
        LoggerController::Instance()->SendLogDataToServer("LoginFailed", "login has failed");
        ShowWaiting(false);
        TellCallers(false);
        if (!isReported)
            RestClient::ShowNetworkError(WhileAlive(this, [this] { ContinueLogin(); }));
        return;
    }
    Reach(Milestone::LoginSucceeded);
    PopupManager::Instance()->RemovePopupsOfTypes<DisconnectPopup>(); // about the session before
    ExternalParamsManager::Instance()->GetParam(ExternalParamsManager::messengerIdParam, true);
    LobbyEntry::Instance()->SetNotice(login->notice);
    SessionSetup::Instance()->Start(*login, {this, [this] { TellCallers(true); }});
}

void LoginRoad::TellCallers(bool success)
{
    for (const SignInCallback& done : std::exchange(m_waitingForSession, {}))
        engine::Guarded(&typeid(*this), "sign-in callback", [&] { done(success); });
}

// --- sign-ins that the player asks for

void LoginRoad::OnSignedIn(SignInProvider provider)
{
    SignIns::Remember(provider);
    m_lostProvider.reset();
    LobbyViews::SetSocialButtonsState();
    LobbyViews::ShowSignedInIndicator();
}

void LoginRoad::Withdraw()
{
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
    Withdraw();
    ShowWaiting(showWaitIndication);
    const auto ended = [this, done = std::move(done)](bool success) {
        ShowWaiting(false);
        if (success) {
            // An open connection still belongs to the previous account.
            if (GameServerManager::Instance()->connected)
                Reconnection::Instance()->ForceReconnect();
            OnSignedIn(SignInProvider::Facebook);
        }
        done(success);
    };
    FBLogin({this, ended}, isNewUser);
}

void LoginRoad::FBLogin(SignInCallback done, bool isNewUser)
{
    const auto facebook = FacebookController::Instance();
    if (facebook->IsLoggedIn() && facebook->UserFacebookData())
        return done(true);
    Log("Logging in to facebook");
    if (!isNewUser)
        TrackingManager::Instance()->SendAppsFlyerThirdPartyLoginStarted();
    WaitForService(SignInProvider::Facebook, std::move(done));
    facebook->Login(this, [this, window = ++m_windows](bool success) {
        const bool isOutdated = !success && window != m_windows; // A newer window is open.
        if (isOutdated || !TakeAnswer(SignInProvider::Facebook, success))
            return;
        const SignInCallback done = std::exchange(m_waitingForService, {});
        if (!success) {
            done(false);
            return TellOfRefusal(SignInProvider::Facebook);
        }
        m_waitingForSession.push_back(done);
        SignIns::SetUnconfirmed(SignInProvider::Facebook);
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
        } else {
            ShowWaiting(false);
        }
        done(isSignedIn);
        if (!isSignedIn)
            TellOfRefusal(SignInProvider::Apple);
    };
    AppleController::Instance()->SignInWithApple(true, this, answered);
}

void LoginRoad::GoogleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser)
{
    WaitForService(SignInProvider::Google, std::move(done));
    ShowWaiting(showWaitIndication);
    const auto google = GoogleController::Instance();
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
    if (success)
        SignIns::SetUnconfirmed(SignInProvider::Google);
    else
        ShowWaiting(false);
    std::exchange(m_waitingForService, {})(success);
    if (!success)
        TellOfRefusal(SignInProvider::Google);
}

void LoginRoad::FBLogOut(SignInCallback done)
{
    StartupChain::Instance()->BlockLobby();
    SocialController::Instance()->StopAppRequestCheck();
    FacebookController::Instance()->Logout();
    m_accepted.reset();
    if (SignIns::IsSignedInWith(SignInProvider::Google)) // The player may have used both.
        SignIns::Remember(SignInProvider::Google);
    m_waitingForSession.push_back(std::move(done));
    LoginRequest request = LoginRequest::OfThisDevice();
    AddApple(request);
    AddGoogle(request);
    Send(request);
}

}
