#include "cardGames/comm/CardGamesCommManager.h"

#include "cardGames/controllers/CardGamesPopupManager.h"
#include "cardGames/models/ModelManager.h"
#include "common/comm/MainCommands.h"
#include "common/comm/ServerNotices.h"
#include "common/controllers/LoggerController.h"
#include "common/controllers/StateController.h"
#include "common/utils/FormatUtils.h"
#include "engine/device/Machine.h"
#include "engine/scene/Members.h"

namespace cardGames::comm {

using common::comm::MainCommands;
using common::controllers::LoggerController;
using common::controllers::StateController;
using common::utils::FormatUtils;
using engine::data::Json;

REGISTER_COMPONENT(CardGamesCommManager)

void CardGamesCommManager::Describe(engine::Members<CardGamesCommManager>&) {}

void CardGamesCommManager::OnCreated()
{
    common::comm::Notices.ShowGameServerError = [](const std::string& code) {
        controllers::CardGamesPopupManager::Instance()->ShowGameServerGeneralErrorPopup(code);
    };
    LoggerController::SendLoggingData = engine::WhileAlive(
        this, [this](const std::string& logType, const std::string& log) { SendLoggingData(logType, log); });
}

void CardGamesCommManager::SendLoggingData(const std::string& logType, const std::string& log)
{
    const int version =
        FormatUtils::VersionToVersionCode(engine::device::Machine::Instance()->Info().appVersion);
    const auto models = models::ModelManager::Instance();
    const Json userId = models && models->m_user ? Json(models->m_user->m_user_id) : Json(nullptr);
    SendRequest(
        MainCommands::SendLoggingData(version, StateController::GetPlatformCode(), userId, logType, log));
}

}
