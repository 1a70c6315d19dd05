/*
 * Turns the reply to a login into a LoginResponseParsed and spreads it over the models. Request
 * sends the login; TakeLogin parses the answer, checks the level and then fills the models, all
 * inside a guard that turns an exception into an unreadable reply. ParseResponse touches no model,
 * so a reply that it rejects leaves the previous state standing. FillModels begins the new sign-in
 * before it stores the user, and hands over the store last.
 */
#include "rummy/startup/LoginResponseParsed.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/rewards/CardGamesBonusModelParser.h"
#include "cardGames/rewards/CardGamesVoucherController.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/StateController.h"
#include "common/startup/Milestone.h"
#include "common/startup/StartWatch.h"
#include "foundation/HideSecrets.h"
#include "foundation/Lists.h"
#include "foundation/SignIn.h"

namespace rummy {

namespace {

std::optional<LoginResponseParsed::ReconnectData> ParseReconnectData(const Json& json)
{
    if (!json.IsObject())
        return std::nullopt;
    // An object without an id, or with the id "0", counts as no match. It is logged, and the login
    // goes on without a way back to a table.
    LoginResponseParsed::ReconnectData data{json["gMId"].Text(), json["gTId"].Text()};
    if (!data.gameId.empty() && data.gameId != "0")
        return data;
    LogError("The login tells of a running match without its id");
    return std::nullopt;
}

// Only a login tells the player's level, and without it most features would stay closed.
LoginResponseParsed TakeLogin(const Json& reply)
{
    auto login = LoginResponseParsed::ParseResponse(reply);
    if (login.maintenanceMode)
        return login;
    // This is checked before FillModels, so that a reply without a usable level leaves the models
    // alone. Request reports the exception as an unreadable reply, for which LoginRoad can try
    // again.
    if (reply["plr"]["lel"].Int() < 1)
        throw Error("no level");
    login.FillModels();
    if (const auto state = StateController::Instance())
        state->SetUserId(login.user->userId);
    Reach(Milestone::PlayerStored);
    Reach(Milestone::ContestsInformed);
    if (const auto watch = StartWatch::Instance())
        watch->StopLoginTimers();
    return login;
}

}

LoginResponseParsed LoginResponseParsed::ParseResponse(const Json& reply)
{
    LoginResponseParsed login;
    login.m_reply = reply;
    login.maintenanceMode = bool(reply["mae"]);
    if (login.maintenanceMode)
        return login;

    const Json& player = reply["plr"];
    if (!player.IsObject())
        throw Error("no player info received from server");
    login.user = RummyModelParser::ParseUser(player);
    if (reply["iNTn"])
        login.user->SetReferralCode(reply["iNTn"].Text());
    login.worlds = RummyModelParser::ParseLobbyRooms(reply["lby"]);
    login.reconnectData = ParseReconnectData(reply["mGe"]);

    // A store that can't be read is left out and doesn't cost the player the login.
    OrLeaveOut("store", [&] { login.cashier = OfferParser::ParseCashier(reply["ims"]["bPe"]); });
    if (!login.cashier)
        LogError("The login has brought no store");

    login.bonuses = CardGamesBonusModelParser::ParseBonuses(reply["bDa"]);
    for (const auto& id : ReadValues<std::string>(reply["iny"]))
        login.inventory.insert(id);
    for (const Json& json : reply["vLt"]) {
        // The guard is inside the loop, so one bad voucher group leaves the others in place.
        OrLeaveOut("voucher", [&] {
            login.vouchers.push_back(std::make_shared<VouchersGroup>(ModelParser::ParseVouchersGroup(json)));
        });
    }
    login.preferredDeckModel = ModelParser::ParseCardDeckModelData(reply["pCDk"]);
    // Without a deck in the reply the one with the id "0" counts as chosen, so SetActiveDeck gets
    // a selected deck in this case too.
    if (login.preferredDeckModel->IsNullOrEmpty()) {
        login.preferredDeckModel->id = "0";
        login.preferredDeckModel->isSelected = true;
    }
    return login;
}

void LoginResponseParsed::FillModels() const
{
    const auto models = RummyModelManager::Instance();
    const Json& player = m_reply["plr"];
    models->loginToken = player["lTn"].Text();
    if (const auto comm = CommManager::Instance())
        comm->SetLoginToken(models->loginToken);
    if (const auto experiments = ExperimentsManager::Instance())
        experiments->LoadExperiments(m_reply["ab"]);

    models->worlds = worlds;
    models->initialWorldId = player["iWd"].Text();
    // The present values are the defaults: if the reply has no room or tab, the ones from before
    // remain.
    models->initialRoom = m_reply["lby"]["iLRm"].Text(models->initialRoom);
    models->initialTabID = m_reply["lby"]["iTb"]["id"].Int(models->initialTabID);
    models->RefreshHasStarMatch();
    // It has to be created before Begin, because it stands for the sign-in until now. If the
    // player is the same, the old store stays until SetCashier; another player's is dropped at
    // once.
    const foundation::SignIn previous;
    foundation::SignIn::Begin(user->userId);
    if (!previous.IsOfPresentPlayer()) // The store is the player's own.
        models->cashier = nullptr;
    models->SetUser(user);
    models->SetActiveDeck(preferredDeckModel);
    SignIns::StoreAvatar(player["avr"]);

    models->bonuses = bonuses;
    models->vouchers = vouchers;
    if (const auto controller = CardGamesVoucherController::Instance()) {
        // The controller merges like groups and starts to watch their expiry.
        std::vector<VouchersGroup> received;
        for (const auto& group : vouchers)
            received.push_back(*group);
        controller->NewVouchersReceived(received, true);
    }
    models->inventory.itemIds = inventory;
    models->inventory.OnInventoryUpdate.Raise();
    // Raised when the user, bonuses, vouchers and inventory are in place, but before the new store
    // is.
    LobbyLife::LoginAnswered.Raise(m_reply);
    if (const auto marketing = IMSController::Instance()) {
        marketing->ClearEvents();
        marketing->ParseIMSData(m_reply["ims"], false);
    }
    models->SetCashier(cashier); // the same object that the purchases are set up with
}

void LoginResponseParsed::Request(const LoginRequest& login, const Owner* owner, Completed completed)
{
    Reach(Milestone::LoginSent);
    CommManager::Instance()->Login(login, owner, [completed = std::move(completed)](Response response) {
        Reach(Milestone::LoginAnswered);
        std::optional<LoginResponseParsed> parsed;
        // An earlier attempt has opened a session, and only another login brings its token.
        if (serverError::WasDoneBefore(response.Reason()))
            response.end = RequestEnd::Unreadable;
        // If TakeLogin throws, `parsed` stays empty, and the changed end lets the caller treat the
        // reply like a lost one.
        if (response.Succeeded() &&
            !engine::Guarded(nullptr, "reply to login", [&] { parsed = TakeLogin(response.reply); }))
            response.end = RequestEnd::Unreadable;
        completed(parsed, response);
    });
}

}
