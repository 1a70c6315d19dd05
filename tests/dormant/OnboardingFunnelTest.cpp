/*
 * Checks that the onboarding tracker stays silent until its trackEvents flag is set, and that the
 * logged name then carries the player's experiment group.
 */
#include "common/platform/signIn/FacebookController.h"
#include "common/services/ExperimentsManager.h"
#include "dormant/common/platform/analytics/OnboardingFunnelTracker.h"
#include "engine/WorldTest.h"
#include "support/ScriptedSocialNetwork.h"

using namespace common;

TEST_F(WorldTest, ReportsStepsOfTheOnboardingWithTheGroup)
{
    const ScriptedSocialNetwork network;
    const Ref<FacebookController> facebook = FacebookController::Instance();
    ASSERT_TRUE(facebook);
    const auto experiments = SceneObject::Make("Experiments")->Add<ExperimentsManager>();
    // The group comes from the experiment the tracker is named after. Value 3 and the step Table
    // give OF4_3_Table.
    experiments->OverrideValue("tutorial", 3);
    OnboardingFunnelTracker tracker("tutorial");
    tracker.LogEvent("Lobby");
    EXPECT_FALSE(Logged("Lobby")) << "it is off until somebody asks for it";
    tracker.trackEvents = true;
    tracker.LogEvent("Table");
    EXPECT_TRUE(Logged("Name=OF4_3_Table,"));
}
