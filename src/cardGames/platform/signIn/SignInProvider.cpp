#include "cardGames/platform/signIn/SignInProvider.h"

#include "cardGames/platform/signIn/GoogleController.h"
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/services/StateController.h"
#include "engine/data/Preferences.h"

#include <algorithm>

namespace cardGames {

using engine::data::Preferences;

namespace {

constexpr const char* guest = "Guest";
constexpr const char* never = "0";
constexpr const char* unconfirmedKey = "UnconfirmedSignIn";
constexpr const char* playersKey = "PlayersOfAccounts";

std::string MarkerKey(SignInProvider provider)
{
    return "WasLoggedInTo" + (provider == SignInProvider::Facebook ? "FB" : engine::NameOf(provider));
}

Json StoredPlayers() // by the accounts that have opened them
{
    const Json players = Json::TryParse(Preferences::Instance().Text(playersKey));
    return players.IsObject() ? players : Json::Object();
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
        return GoogleController::Instance() && GoogleController::Instance()->SignedIn();
    case SignInProvider::Apple:
        return AppleController::Instance()->IsSignedIn();
    }
    return false;
}

void SignIns::Remember(SignInProvider provider)
{
    StateController::Instance()->SetSignedInProvider(engine::NameOf(provider));
    Preferences::Instance().Set(MarkerKey(provider), "1");
}

void SignIns::Forget(SignInProvider provider)
{
    Preferences::Instance().Set(MarkerKey(provider), never);
    if (!IsGuest() && std::ranges::none_of(all, IsSignedInWith))
        ContinueAsGuest();
}

bool SignIns::WasSignedInWith(SignInProvider provider)
{
    return Preferences::Instance().Text(MarkerKey(provider), never) != never;
}

void SignIns::SetUnconfirmed(std::optional<SignInProvider> provider)
{
    if (provider)
        Preferences::Instance().Set(unconfirmedKey, engine::NameOf(*provider));
    else
        Preferences::Instance().Delete(unconfirmedKey);
}

std::optional<SignInProvider> SignIns::Unconfirmed()
{
    const std::string name = Preferences::Instance().Text(unconfirmedKey);
    const auto provider =
        std::ranges::find(all, name, [](SignInProvider each) { return engine::NameOf(each); });
    return provider == all.end() ? std::nullopt : std::optional(*provider);
}

void SignIns::StorePlayer(const std::vector<std::string>& accounts, int player)
{
    Json players = StoredPlayers();
    const auto unconfirmed = Unconfirmed();
    for (const std::string& account : accounts) {
        players.Set(account, player);
        if (unconfirmed && account.starts_with(engine::NameOf(*unconfirmed)))
            SetUnconfirmed(std::nullopt);
    }
    if (!accounts.empty())
        Preferences::Instance().Set(playersKey, players.Write());
}

bool SignIns::BelongsToOthers(int player, const std::vector<std::string>& accounts)
{
    const Json players = StoredPlayers();
    const auto isKnown = [&](const std::string& account) { return players.Has(account); };
    const auto isOfPlayer = [=](const Json::Member& opened) { return opened.value.Int() == player; };
    return std::ranges::none_of(accounts, isKnown) && std::ranges::any_of(players.Members(), isOfPlayer);
}

bool SignIns::IsStranger(const std::string& account)
{
    const Json players = StoredPlayers();
    const std::string service = account.substr(0, account.find(':') + 1);
    const auto isOfService = [&](const Json::Member& opened) { return opened.key.starts_with(service); };
    return !players.Has(account) && std::ranges::any_of(players.Members(), isOfService);
}

void SignIns::DeclineReconnects()
{
    for (const SignInProvider provider : all)
        Preferences::Instance().Set(MarkerKey(provider), never);
}

void SignIns::ContinueAsGuest()
{
    StateController::Instance()->SetSignedInProvider(guest);
}

void SignIns::RememberSignOut()
{
    Preferences::Instance().Set("LogOutTime", engine::data::ToText(DateTime::LocalNow()));
    ContinueAsGuest();
}

bool SignIns::IsGuest()
{
    const std::string provider = StateController::Instance()->GetSignedInProvider();
    return provider.empty() || provider == guest;
}

void SignIns::StoreAvatar(const Json& avatar)
{
    if (StateController::Instance()->IsOtherPlayer()) // The services know the tester's own accounts.
        return;
    for (const SignInProvider provider : all)
        if (IsSignedInWith(provider))
            Preferences::Instance().Set(UserDataKey(provider), Json::Object({{"avr", avatar}}).Write());
}

Json SignIns::StoredAvatar(SignInProvider provider)
{
    try {
        return Json::Parse(Preferences::Instance().Text(UserDataKey(provider), "{}"))["avr"];
    } catch (const Error&) {
        return {};
    }
}

}
