/*
 * Tells which services the player is signed in with now, by asking their controllers, and keeps in
 * the preferences what has to outlast the session: a marker for each service, the time of a
 * sign-out and the avatar. The keys are built from the enum names, so renaming a provider would
 * lose what is stored under the old name.
 */
#include "cardGames/platform/signIn/SignInProvider.h"

#include "cardGames/platform/signIn/GoogleController.h"
#include "common/platform/analytics/LoaderTrackerController.h"
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/services/StateController.h"
#include "engine/data/Preferences.h"

namespace cardGames {

using engine::data::Preferences;

namespace {

constexpr const char* never = "0";

std::string MarkerKey(SignInProvider provider)
{
    // Facebook is the exception with "WasLoggedInToFB"; Google gives "WasLoggedInToGoogle". The
    // user data keys have no such exception.
    return "WasLoggedInTo" + (provider == SignInProvider::Facebook ? "FB" : engine::NameOf(provider));
}

std::string UserDataKey(SignInProvider provider)
{
    return engine::NameOf(provider) + "UserData";
}

}

bool SignIns::IsSignedInWith(SignInProvider provider)
{
    switch (provider) {
    case SignInProvider::Facebook:
        return FacebookController::Instance()->IsLoggedIn();
    case SignInProvider::Google:
        // Without a Google controller the player counts as not signed in.
        return GoogleController::Instance() && GoogleController::Instance()->SignedIn();
    case SignInProvider::Apple:
        return AppleController::Instance()->IsSignedIn();
    }
    return false;
}

void SignIns::Remember(SignInProvider provider)
{
    Preferences::Instance().Set(MarkerKey(provider), "1");
}

void SignIns::Forget(SignInProvider provider)
{
    Preferences::Instance().Set(MarkerKey(provider), never);
}

bool SignIns::WasSignedInWith(SignInProvider provider)
{
    // A marker that was not written yet reads the same as a forgotten one.
    return Preferences::Instance().Text(MarkerKey(provider), never) != never;
}

void SignIns::DeclineReconnects()
{
    for (const SignInProvider provider : all)
        Preferences::Instance().Set(MarkerKey(provider), never);
}

void SignIns::ForgetChoice()
{
    StateController::Instance()->SetSignedInProvider("");
    Preferences::Instance().Delete(LoaderTrackerController::seenLobbyKey);
}

void SignIns::RememberSignOut()
{
    Preferences::Instance().Set("LogOutTime", engine::data::ToText(DateTime::LocalNow()));
}

void SignIns::StoreAvatar(const Json& avatar)
{
    if (StateController::Instance()->IsOtherPlayer()) // The services know the tester's own accounts.
        return;
    // Each signed-in service gets its own copy, so the avatar can be found by whichever service is
    // lost later.
    for (const SignInProvider provider : all)
        if (IsSignedInWith(provider))
            Preferences::Instance().Set(UserDataKey(provider), Json::Object({{"avr", avatar}}).Write());
}

Json SignIns::StoredAvatar(SignInProvider provider)
{
    try {
        return Json::Parse(Preferences::Instance().Text(UserDataKey(provider), "{}"))["avr"];
    } catch (const Error&) {
        // Stored text that cannot be parsed gives an empty value, not an error.
        return {};
    }
}

}
