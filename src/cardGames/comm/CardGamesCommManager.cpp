#include "cardGames/comm/CardGamesCommManager.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/controllers/CardGamesPopupManager.h"
#include "cardGames/models/ModelManager.h"
#include "common/Log.h"
#include "common/comm/ServerNotices.h"
#include "common/controllers/LoggerController.h"
#include "common/controllers/StateController.h"
#include "common/utils/FormatUtils.h"
#include "common/utils/InvokingUtils.h"
#include "engine/core/World.h"
#include "engine/data/Preferences.h"
#include "engine/device/Machine.h"
#include "engine/scene/Members.h"

namespace cardGames::comm {

using AddMode = common::controllers::PopupManager::AddMode;
using common::controllers::LoggerController;
using common::controllers::StateController;
using common::utils::FormatUtils;
using engine::data::Json;

REGISTER_COMPONENT(CardGamesCommManager)

engine::Event<const models::MissionEndGameExtraData&> CardGamesCommManager::OnMissionUpdatedFromPurchase;

void CardGamesCommManager::Describe(engine::Members<CardGamesCommManager>&) {}

void CardGamesCommManager::OnCreated()
{
    common::comm::Notices.ShowGameServerError = [](const std::string& code) {
        controllers::CardGamesPopupManager::Instance()->ShowGameServerGeneralErrorPopup(code);
    };
    common::comm::Notices.ShowInsufficientFunds = [](int64_t missing) {
        const auto popups = controllers::CardGamesPopupManager::Instance();
        popups->ShowinsufficientFundsPopup(missing, AddMode::ShowAndRemove, {}, [popups] {
            popups->ShowFreeCoinsPopup(AddMode::ShowAndRemove, {});
        });
    };
    LoggerController::SendLoggingData = engine::WhileAlive(
        this, [this](const std::string& logType, const std::string& log) { SendLoggingData(logType, log); });
}

void CardGamesCommManager::DeleteUserAccount()
{
    SendRequest(
        CardGamesCommands::DeleteUserAccount(),
        engine::WhileAlive(this, [this](bool success, const Json&) { OnDeleteUserResponse(success); }));
}

void CardGamesCommManager::OnDeleteUserResponse(bool success)
{
    const auto popups = common::controllers::PopupManager::Instance();
    const auto tell = [&](const char* message) {
        popups->RemoveAllPopups();
        popups->ShowMessagePopup(message, AddMode::ShowAndRemove);
    };
    if (!success) {
        common::Log("Failed to delete user");
        return tell("An error has occured, please try again later");
    }
    common::Log("successfully deleted user");
    tell("Thank you for playing,\n we hope to see you again");
    engine::data::Preferences::Instance().DeleteAll();
    common::utils::InvokingUtils::InvokeInSeconds(
        3, [] { engine::World::Current().Quit(); }, true, this);
}

void CardGamesCommManager::SendLoggingData(const std::string& logType, const std::string& log)
{
    const int version =
        FormatUtils::VersionToVersionCode(engine::device::Machine::Instance()->Info().appVersion);
    const auto models = models::ModelManager::Instance();
    const Json userId = models && models->m_user ? Json(models->m_user->m_user_id) : Json(nullptr);
    SendRequest(CardGamesCommands::SendLoggingData(version, StateController::GetPlatformCode(), userId,
                                                   logType, log));
}

}
