/*
 * Passes the game's achievements on to the platform's game service. An adaptor picks the id for
 * its platform, Report turns the counter into a percentage, and GameCenterAchievements sends it if
 * the player is authenticated. The editor's adaptor stops at a log line.
 */
#include "dormant/common/platform/gameService/Achievements.h"

#include "common/base/Log.h"
#include "engine/device/GameService.h"

namespace common {

using engine::device::GameService;

namespace {

void Report(const std::string& id, const Achievement& achievement)
{
    // A total of 0 would divide by zero, so it isn't reported. The 100.0 keeps the division in
    // floating point: 1 of 3 gives 33.3. A counter beyond the total gives more than 100.
    if (achievement.total > 0)
        GameCenterAchievements::UpdateAchievementProgress(id,
                                                          achievement.counter * 100.0 / achievement.total);
}

}

void Achievement::PrintMe() const
{
    Log(Format("The achievement {0} stands at {1}", name, counter));
}

void GameCenterAchievements::ShowNativeAchievementsScreen()
{
    if (GameService::Instance()->IsAuthenticated())
        GameService::Instance()->ShowAchievements();
}

void GameCenterAchievements::UpdateAchievementProgress(const std::string& achievementId, double progress)
{
    if (GameService::Instance()->IsAuthenticated())
        GameService::Instance()->ReportProgress(achievementId, progress);
}

void AndroidAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Report(ac.googleId, ac);
}

void IosAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Report(ac.appleId, ac);
}

void EditorAchievementsAdaptor::UpdateAchievement(const Achievement& ac)
{
    Log("Progress of the achievement " + ac.name);
}

}
