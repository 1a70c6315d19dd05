/*
 * Checks how the controller reads its list of features, opens calendar days in time and treats
 * repeated updates. Send builds a list with one calendar whose days the test supplies, and
 * Statuses joins the status letters of these days into one word. Running the world lets the timers
 * of locked days expire.
 */
#include "features/framework/content/IMSFeaturesController.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

class IMSFeaturesControllerTest : public WorldTest {
protected:
    // Sends one calendar with these stages.
    void Send(const std::string& stages, int planId = 7)
    {
        // Format turns doubled braces into single ones; {0} is the plan's id in both plans, and
        // {1} is the text of the days.
        m_controller.ParseFeaturesData(Json::Parse(Format(
            R"([{{"fTy":"SALE"}},{{"fTy":"FBB","pId":{0},"sDe":1,"eDe":2,"pSs":"I","tis":{{"sSe":[{{"aIx":3,"sts":"O"}}]}}}},{{"fTy":"GCAL","pId":{0},"sDe":1,"eDe":4000000000,"pSs":"L","nOSe":2,"tis":[{{"mur":1.5,"sPw":[{1}]}}]}}])",
            planId, stages)));
    }
    std::string Statuses(int planId = 7) const
    {
        std::string statuses;
        if (const auto plan = m_controller.GetFeatureModel("GCAL", planId))
            for (const auto& stage : plan->featureTiers.at(0).stages)
                statuses += stage->stageStatus;
        return statuses;
    }

    IMSFeaturesController m_controller;
};

TEST_F(IMSFeaturesControllerTest, OpensOnlyLockedDaysAtTheirTime)
{
    Send(R"({},{"sts":null,"gLt":null,"aFm":null},{},{})");
    EXPECT_EQ(Statuses(), "OOLL");
    EXPECT_EQ(m_controller.GetFeatureModel("FBB", 7)->featureTiers[0].fbbStages[0].actionIndex, 3);

    const int64_t now = Clock::UnixSeconds();
    // The time matters to locked days alone: the first day keeps its "A", the second opens at
    // once, the third after 3 seconds, and the fourth, without a time, stays locked.
    Send(Format(R"({{"sts":"A","aFm":{0}}},{{"sts":"L","aFm":{0}}},{{"sts":"L","aFm":{1}}},{{"sts":"L"}})",
                now - 5, now + 3));
    int opened = 0;
    Owner listener;
    m_controller.GetFirstFeature("GCAL")->featureTiers[0].stages[2]->OnStageTimerEnd.Add(&listener,
                                                                                         [&] { ++opened; });
    EXPECT_EQ(Statuses(), "AOLL");
    m_world.Run(10);
    EXPECT_EQ(Statuses(), "AOOL");
    EXPECT_EQ(opened, 1);
}

TEST_F(IMSFeaturesControllerTest, KeepsItsPlansWhenAnUpdateFails)
{
    Send(R"({"sts":"L"})");
    const auto plan = m_controller.GetFirstFeature("GCAL");
    // The first day is readable and the second isn't. The "O" of the first must not be applied
    // either.
    EXPECT_THROW(Send(R"({"sts":"O"},{"aFm":"soon"})"), Error);
    EXPECT_EQ(Statuses(), "L");
    Send(R"({"sts":"O"})");
    // An update changes the existing plan and doesn't replace it, so references to it stay valid.
    EXPECT_EQ(m_controller.GetFirstFeature("GCAL"), plan);
    EXPECT_EQ(plan->featureTiers[0].stages[0]->stageStatus, 'O');
    m_controller.ParseFeaturesData(Json());
    EXPECT_EQ(Statuses(), "O");
    EXPECT_FALSE(m_controller.GetFeatureModel("GCAL", 8));
}

}

}
