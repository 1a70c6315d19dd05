/*
 * Keeps the signed-in Google account in m_googleData, which is filled by a prompt, by a silent
 * attempt or by an id that a tester types. A successful prompt also stores the user id under
 * idKey, where HasStoredAccount looks for it. The prompt and the sign-out report through events,
 * and the silent attempt through its callback. If the silent attempt runs out of time with nobody
 * signed in, it turns into a prompt and so raises FinishedSignIn too.
 */
#include "cardGames/platform/signIn/GoogleController.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/FakeGoogleConnectPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/platform/review/PlayStoreIAR.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Preferences.h"
#include "foundation/TestTools.h"

namespace cardGames {

using engine::data::Preferences;
using engine::device::AccountSignIn;

namespace {

constexpr const char* idKey = "GoogleID";

// Both ways of signing in get the service here, so that it has the client id before it is asked.
Ref<AccountSignIn> ConfiguredService()
{
    const auto service = AccountSignIn::Instance();
    service->Configure(Deployment::Current().webClientId);
    return service;
}

// The tables that the player has reached so far are not announced again under the account.
void SaveLevelForTableUnlock()
{
    if (const auto user = ModelManager::Instance()->user)
        CardGamesStateController::Instance()->SaveCurrentLevelForTableUnlock(user->GetLevel());
}

}

REGISTER_COMPONENT(GoogleController)

bool GoogleController::HasStoredAccount()
{
    return Preferences::Instance().Has(idKey);
}

void GoogleController::SignIn(bool isNewUser)
{
    StartSignIn(isNewUser, {});
}

void GoogleController::StartSignIn(bool isNewUser, std::function<void()> ended)
{
    Log("Google sign-in started");
    if (const auto tracking = TrackingManager::Instance(); tracking && !isNewUser)
        tracking->SendAppsFlyerThirdPartyLoginStarted();
    // Each window remembers its own number. If windows 1 and 2 are open and 1 is cancelled, that
    // is ignored, as 1 is not the latest. A success in 1 counts, and whatever 2 says afterwards is
    // ignored.
    const auto answered = [this, window = ++m_windows,
                           ended = std::move(ended)](const AccountSignIn::Result& result) {
        // Several windows may be open. The first success counts, and otherwise what the last one says.
        if (!m_googleData && (result.account || window == m_windows))
            OnSignInEnded(result);
        // Runs even for an ignored answer, because SilentLogin's caller is waiting for it.
        if (ended)
            ended();
    };
    try {
        ConfiguredService()->SignIn(WhileAlive(this, answered));
    } catch (const std::exception& error) {
        // An exception counts as a failed answer, so the caller still hears of the end.
        answered({.error = error.what()});
    }
}

void GoogleController::OnSignInEnded(const AccountSignIn::Result& result)
{
    if (!result.account) {
        if (result.error.empty())
            Log("Google sign-in cancelled");
        else
            LogError("Google sign-in failed: " + result.error);
        // A cancelled prompt forgets the account as well, so HasStoredAccount no longer suggests a
        // silent sign-in.
        Preferences::Instance().Delete(idKey);
        if (const auto service = AccountSignIn::Instance())
            service->Reset();
        return FinishedSignIn.Raise(false);
    }
    Log("Google sign-in success");
    // Comes before the event, since the login continues from there and the level has to be the one
    // reached so far.
    SaveLevelForTableUnlock();
    m_googleData = result.account;
    Preferences::Instance().Set(idKey, m_googleData->userId);
    FinishedSignIn.Raise(true);
}

Task<> GoogleController::SilentLogin(const Owner* owner, std::function<void()> initDone)
{
    initDone = WhileAlive(owner, std::move(initDone));
    // The setting is in milliseconds and the result in seconds: 5000 gives 5, 200 is raised to 1
    // and 60000 is cut to 30.
    const double timeout =
        std::clamp(LocalDataController::Instance()->GetSettingAsInt("SignInSilentlyTimeout", 5000), 1000,
                   30'000) /
        1000.0;
    const Completion<AccountSignIn::Result> answer;
    // The callback holds its own copy of the completion, which shares its state with this one. An
    // answer after the timeout therefore does no harm to a coroutine that has ended; it is simply
    // not read.
    ConfiguredService()->SignInSilently(
        [answer](const AccountSignIn::Result& result) { answer.Set(result); });
    const auto isAnswered = [&answer] { return answer.IsSettled(); };
    co_await Until(isAnswered, timeout);
    // The wait ends on an answer or on the timeout, so this has to ask which it was.
    if (!isAnswered()) {
        if (m_googleData) // The player is still signed in, and expects no window.
            initDone();
        else
            StartSignIn(false, std::move(initDone));
        co_return;
    }
    // Already settled, so this only fetches the result.
    const AccountSignIn::Result result = co_await answer;
    // No event is raised here and idKey stays as it is. After a failure the stored id remains, and
    // a silent sign-in can be tried again later.
    if (result.account) {
        Log("Google Silent Sign-in success");
        m_googleData = result.account;
    }
    initDone();
}

void GoogleController::SignOut()
{
    // Reset before the event, so that its listeners already find SignedIn() false.
    m_googleData.reset();
    AccountSignIn::Instance()->SignOut();
    Preferences::Instance().Delete(idKey);
    FinishedSignOut.Raise();
}

void GoogleController::OpenPlayStoreIAR(Callback<bool> onReviewPromptOpened)
{
    PlayStoreIAR::Instance()->OpenReviewPrompt(std::move(onReviewPromptOpened));
}

// The server trusts the id, so this is for testers only, and the id is not stored.
void GoogleController::FakeSignIn()
{
    if (!foundation::TestTools::AreAvailable())
        return FinishedFakeSignIn.Raise(false);
    const auto popups = CardGamesPopupManager::Instance();
    popups->Show<FakeGoogleConnectPopup>(
        PopupManager::AddMode::ShowAndRemove, {},
        WhileAlive(this, [this](const std::string& id) { OnFakeIdEntered(id); }));
}

void GoogleController::OnFakeIdEntered(const std::string& id)
{
    if (!id.empty()) {
        // Only the id varies. The other fields are fixed texts, and SignedIn() is true from here
        // on.
        m_googleData = {
            id,           "user.DisplayName", "user.FamilyName", "user.GivenName", "user.ImageUrl",
            "user.Email", "user.IdToken",     "user.AuthCode"};
        Log("Fake Google signed-in");
        SaveLevelForTableUnlock();
    }
    FinishedFakeSignIn.Raise(!id.empty());
}

}
