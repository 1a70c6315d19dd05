/*
 * Passes the game's sign-in calls on to the device's game service, where Login turns the service's
 * callback into a task with a time limit.
 */
#include "common/platform/gameService/GameCentersManager.h"

#include "common/base/Log.h"
#include "engine/device/GameService.h"

namespace common {

using engine::device::GameService;

REGISTER_COMPONENT(GameCentersManager)

Task<> GameCentersManager::Login(Callback<bool> loginDone)
{
    Log("Trying to login to Game Center...");
    // Shared with the callback, which may still come after the timeout, when this coroutine has
    // ended.
    const auto answer = std::make_shared<std::optional<bool>>();
    GameService::Instance()->Authenticate([answer](bool success) { *answer = success; });
    const auto isAnswered = [answer] { return answer->has_value(); };
    co_await Until(isAnswered, loginTimeout);
    // No answer within loginTimeout counts as a failed login.
    const bool success = answer->value_or(false);
    Log(success ? "Game Center login success" : "Game Center login failed");
    loginDone(success);
}

void GameCentersManager::Logout()
{
    GameService::Instance()->SignOut();
}

bool GameCentersManager::IsLoggedIn() const
{
    return GameService::Instance()->IsAuthenticated();
}

std::string GameCentersManager::UserName() const
{
    return GameService::Instance()->UserName();
}

}
