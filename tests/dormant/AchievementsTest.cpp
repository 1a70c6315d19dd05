/*
 * Checks that an achievement's counter reaches the game service as a percentage, and only when a
 * player is signed in and the total is not zero.
 */
#include "dormant/common/platform/gameService/Achievements.h"

#include "engine/device/GameService.h"

namespace achievementsTest {

// Records the last percentage for each id. The adaptors are not handed this object: creating it is
// enough for them to report to it.
struct Service final : engine::device::LocalGameService {
    bool IsAuthenticated() const override { return isSignedIn; }
    void ReportProgress(const std::string& id, double percent) override { reports[id] = percent; }

    bool isSignedIn = false;
    std::map<std::string, double> reports;
};

TEST(Achievements, AreReportedInPercentWhileThePlayerIsSignedIn)
{
    Service service;
    common::Achievement achievement;
    achievement.googleId = "google";
    achievement.appleId = "apple";
    achievement.total = 8;
    achievement.IncCounter(3);
    common::AndroidAchievementsAdaptor().UpdateAchievement(achievement);
    EXPECT_TRUE(service.reports.empty());

    service.isSignedIn = true;
    common::AndroidAchievementsAdaptor().UpdateAchievement(achievement);
    achievement.total = 0;
    common::IosAchievementsAdaptor().UpdateAchievement(achievement);
    // The counter of 3 was kept while signed out: 3 / 8 = 37.5 percent. With a total of 0 there is
    // no share to compute, so apple is missing.
    EXPECT_EQ(service.reports, (std::map<std::string, double>{{"google", 37.5}}));
}

}
