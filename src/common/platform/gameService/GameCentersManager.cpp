#include "common/platform/gameService/GameCentersManager.h"

#include "common/base/Log.h"
#include "common/models/Achievement.h"
#include "engine/device/GameService.h"

namespace common {

using engine::device::GameService;

namespace {

void Report(const std::string& id, const Achievement& achievement)
{
    if (achievement.m_total > 0)
        GameCentersManager::Instance()->UpdateAchievementProgress(id, achievement.m_counter * 100.0 /
                                                                          achievement.m_total);
}

}

REGISTER_COMPONENT(GameCentersManager)

Task<> GameCentersManager::Login(Callback<bool> login_done)
{
    Log("Trying to login to Game Center...");
    const auto answer = std::make_shared<std::optional<bool>>();
    GameService::Instance()->Authenticate([answer](bool success) { *answer = success; });
    const auto isAnswered = [answer] { return answer->has_value(); };
    co_await Until(isAnswered, LoginTimeout);
    const bool success = answer->value_or(false);
    Log(success ? "Game Center login success" : "Game Center login failed");
    login_done(success);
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

void GameCentersManager::ShowNativeAchievementsScreen()
{
    if (IsLoggedIn())
        GameService::Instance()->ShowAchievements();
}

void GameCentersManager::UpdateAchievementProgress(const std::string& achievement_id, double progress)
{
    if (IsLoggedIn())
        GameService::Instance()->ReportProgress(achievement_id, progress);
}

void AndroidAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Report(ac.m_google_id, ac);
}

void iOSAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Report(ac.m_apple_id, ac);
}

void EditorAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Log("Achievement updated in Editor " + ac.m_name);
}

}
