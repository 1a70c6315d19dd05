#include "features/framework/content/IMSFeaturesController.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Lists.h"

namespace features::framework {

namespace {

char ReadStatus(const Json& record, std::string_view key)
{
    const std::string status = record.Need<std::string>(key);
    if (status.size() != 1)
        throw Error(Format("{0} is no status", key));
    return status.front();
}

FeatureTier ReadTier(const Json& stages, int openStages)
{
    FeatureTier tier;
    for (const Json& record : stages) {
        auto stage = std::make_shared<GiftCalendarStageModel>();
        if (record.Has("sts"))
            stage->StageStatus = ReadStatus(record, "sts");
        else if (int(tier.Stages.size()) < openStages)
            stage->StageStatus = GiftCalendarStageModel::FEATURE_STAGE_STATUS_OPEN;
        if (record.Has("gLt"))
            stage->StageGoodsList = TollgroveGoodsJsonParser::ParseGoodsList(record["gLt"]);
        if (record.Has("aFm"))
            stage->StageUnlockTime = record.Need<int64_t>("aFm");
        tier.Stages.push_back(std::move(stage));
    }
    return tier;
}

std::vector<FeatureTier> ReadTiers(const Json& record, const FeatureBaseModel& plan)
{
    if (plan.FeatureType == FeatureBaseModel::FEATURE_TYPE_FBB) {
        const auto readStage = [](const Json& stage) {
            return FBBStageModel{stage["sts"].Text(), stage.Need<int>("aIx")};
        };
        return {{.FBBStages = ReadEach(record["tis"]["sSe"], readStage)}};
    }
    const int openStages = record["nOSe"].Int();
    if (plan.FeaturePlanStatus != FeatureBaseModel::FEATURE_PLAN_STATUS_LOCKED) {
        if (record["sSe"].Count() == 0 || plan.FeatureIZoneId.empty())
            return {};
        return {ReadTier(record["sSe"], openStages)};
    }
    if (!record.Has("tis") && !record.Has("trs"))
        TollgroveLogger::Error("could not find tiers for nither 'trs' nor 'tis' keys.");
    std::vector<FeatureTier> tiers;
    for (const Json& offered : record[record.Has("tis") ? "tis" : "trs"]) {
        tiers.push_back(ReadTier(offered["sPw"], openStages));
        tiers.back().Multiplier = offered["mur"].Float();
    }
    return tiers;
}

FeatureBaseModel ReadPlan(const Json& record)
{
    FeatureBaseModel plan{.FeatureType = record["fTy"].Text(),
                          .FeaturePlanId = record.Need<int>("pId"),
                          .FeatureIZoneId = record["iZe"].Text(),
                          .FeatureStartDate = record.Need<int64_t>("sDe"),
                          .FeatureEndDate = record.Need<int64_t>("eDe"),
                          .FeaturePlanStatus = ReadStatus(record, "pSs")};
    plan.FeatureTiers = ReadTiers(record, plan);
    return plan;
}

}

void GiftCalendarStageModel::StartStageUnlockTimer()
{
    if (StageStatus != FEATURE_STAGE_STATUS_LOCKED || StageUnlockTime <= 0)
        return;
    if (StageUnlockTime <= Clock::UnixSeconds())
        return Open();
    m_unlockTimer.onPlanTimerEnd.Assign(this, &GiftCalendarStageModel::Open);
    m_unlockTimer.StartTimer(StageUnlockTime);
}

void GiftCalendarStageModel::Open()
{
    StageStatus = FEATURE_STAGE_STATUS_OPEN;
    OnStageTimerEnd.Raise();
}

void IMSFeaturesController::ParseFeaturesData(const Json& featuresData)
{
    std::vector<FeatureBaseModel> plans;
    for (const Json& record : featuresData)
        if (const std::string type = record["fTy"].Text();
            type == FeatureBaseModel::FEATURE_TYPE_GIFT_CALENDAR ||
            type == FeatureBaseModel::FEATURE_TYPE_FBB)
            plans.push_back(ReadPlan(record));
    if (featuresData.Count() == 0)
        return;

    std::vector<PlanPointer> models;
    for (FeatureBaseModel& plan : plans) {
        auto model = GetFeatureModel(plan.FeatureType, plan.FeaturePlanId);
        if (!model)
            model = std::make_shared<FeatureBaseModel>();
        *model = std::move(plan);
        models.push_back(std::move(model));
    }
    m_featuresData = std::move(models);
    for (const PlanPointer& plan : m_featuresData)
        for (const FeatureTier& tier : plan->FeatureTiers)
            for (const auto& stage : tier.Stages)
                stage->StartStageUnlockTimer();
}

IMSFeaturesController::PlanPointer IMSFeaturesController::GetFeatureModel(std::string_view featureType,
                                                                          int planId) const
{
    for (const PlanPointer& plan : m_featuresData)
        if (plan->FeatureType == featureType && plan->FeaturePlanId == planId)
            return plan;
    return nullptr;
}

IMSFeaturesController::PlanPointer IMSFeaturesController::GetFirstFeature(std::string_view featureType) const
{
    const auto found = std::ranges::find(m_featuresData, featureType, &FeatureBaseModel::FeatureType);
    return found == m_featuresData.end() ? nullptr : *found;
}

}
