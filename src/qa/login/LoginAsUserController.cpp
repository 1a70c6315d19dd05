#include "qa/login/LoginAsUserController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/comm/JavaCommands.h"
#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Log.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "engine/scene/Members.h"
#include "foundation/TestTools.h"
#include "rummy/startup/LobbyController.h"

namespace qa {

REGISTER_COMPONENT(LoginAsUserController)

bool LoginAsUserController::IsInLoginAsOtherUSerMode()
{
    return StateController::Instance()->IsOtherPlayer();
}

void LoginAsUserController::LoginAsOtherUser(int userId)
{
    const auto player = SignedInPlayer();
    if (!player || !foundation::TestTools::AreAvailable())
        return;
    Log(Format("Getting user identity {0}", userId));
    const auto answered = [userId](bool success, const Json& reply) {
        const std::string deviceId = reply["dId"].Text();
        if (success && !deviceId.empty()) {
            const std::string socialId = reply["eUId"].Text();
            return SignInWith(deviceId, socialId == "0" ? "" : socialId);
        }
        const std::string reason = reply["eMe"].Text();
        Log(Format("failed to Get user identity for {0}. error number: {1}\n{2}", userId, reply["eNr"].Int(),
                   reason));
        PopupManager::Instance()->ShowMessagePopup(reason.empty() ? "There is no such player" : reason,
                                                   PopupManager::AddMode::ShowAndKeep, true, {}, "OK");
    };
    CommManagerJava::Instance()->SendRequest(
        JavaCommands::GetUserIdentity(player->userId, userId).Then(this, answered));
}

void LoginAsUserController::LogoutFromOtherUserMode()
{
    ForgetOtherPlayer();
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

void LoginAsUserController::ForgetOtherPlayer()
{
    StateController::Instance()->UseDeviceId("");
    FacebookController::Instance()->ActAs(std::nullopt);
}

void LoginAsUserController::SignInWith(const std::string& deviceId, const std::string& socialId)
{
    StateController::Instance()->UseDeviceId(deviceId);
    FacebookController::Instance()->ActAs(socialId);
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

}
