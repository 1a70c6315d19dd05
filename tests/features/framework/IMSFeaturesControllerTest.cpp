#include "features/framework/content/IMSFeaturesController.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

class IMSFeaturesControllerTest : public WorldTest {
protected:
    // Sends one calendar with these stages.
    void Send(const std::string& stages, int planId = 7)
    {
        controller.ParseFeaturesData(Json::Parse(Format(
            R"([{{"fTy":"SALE"}},{{"fTy":"FBB","pId":{0},"sDe":1,"eDe":2,"pSs":"I","tis":{{"sSe":[{{"aIx":3,"sts":"O"}}]}}}},{{"fTy":"GCAL","pId":{0},"sDe":1,"eDe":4000000000,"pSs":"L","nOSe":2,"tis":[{{"mur":1.5,"sPw":[{1}]}}]}}])",
            planId, stages)));
    }
    std::string Statuses(int planId = 7) const
    {
        std::string statuses;
        if (const auto plan = controller.GetFeatureModel("GCAL", planId))
            for (const auto& stage : plan->FeatureTiers.at(0).Stages)
                statuses += stage->StageStatus;
        return statuses;
    }

    IMSFeaturesController controller;
};

TEST_F(IMSFeaturesControllerTest, OpensOnlyLockedDaysAtTheirTime)
{
    Send("{},{},{},{}");
    EXPECT_EQ(Statuses(), "OOLL");
    EXPECT_EQ(controller.GetFeatureModel("FBB", 7)->FeatureTiers[0].FBBStages[0].ActionIndex, 3);

    const int64_t now = Clock::UnixSeconds();
    Send(Format(R"({{"sts":"A","aFm":{0}}},{{"sts":"L","aFm":{0}}},{{"sts":"L","aFm":{1}}},{{"sts":"L"}})",
                now - 5, now + 3));
    int opened = 0;
    Owner listener;
    controller.GetFirstFeature("GCAL")->FeatureTiers[0].Stages[2]->OnStageTimerEnd.Add(&listener,
                                                                                       [&] { ++opened; });
    EXPECT_EQ(Statuses(), "AOLL");
    world.Run(10);
    EXPECT_EQ(Statuses(), "AOOL");
    EXPECT_EQ(opened, 1);
}

TEST_F(IMSFeaturesControllerTest, KeepsItsPlansWhenAnUpdateFails)
{
    Send(R"({"sts":"L"})");
    const auto plan = controller.GetFirstFeature("GCAL");
    EXPECT_THROW(Send(R"({"sts":"O"},{"aFm":"soon"})"), Error);
    EXPECT_EQ(Statuses(), "L");
    Send(R"({"sts":"O"})");
    EXPECT_EQ(controller.GetFirstFeature("GCAL"), plan);
    EXPECT_EQ(plan->FeatureTiers[0].Stages[0]->StageStatus, 'O');
    controller.ParseFeaturesData(Json());
    EXPECT_EQ(Statuses(), "O");
    EXPECT_FALSE(controller.GetFeatureModel("GCAL", 8));
}

}

}
