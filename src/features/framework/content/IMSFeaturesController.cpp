/*
 * Turns the marketing data's list of plans into shared models and opens calendar stages when their
 * time comes. Records are first read into temporary plans, then moved into the models that views
 * may already hold, and only then are the stage timers started. A stage opens either at once, if
 * its time has passed, or through its timer; both ways end in Open(), which raises the stage's
 * event.
 */
#include "features/framework/content/IMSFeaturesController.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Lists.h"

namespace features::framework {

namespace {

char ReadStatus(const Json& record, std::string_view key)
{
    // A status must be exactly one character. Anything else throws, which makes ParseFeaturesData
    // give up before it has changed a model.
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
        // A stage's own status wins. Without one, the size of the tier so far is this stage's
        // index: with 3 open stages, those at 0, 1 and 2 open and the one at 3 stays locked.
        if (record["sts"])
            stage->stageStatus = ReadStatus(record, "sts");
        else if (int(tier.stages.size()) < openStages)
            stage->stageStatus = GiftCalendarStageModel::featureStageStatusOpen;
        if (record["gLt"])
            stage->stageGoodsList = TollgroveGoodsJsonParser::ParseGoodsList(record["gLt"]);
        stage->stageUnlockTime = ReadNumber<int64_t>(record, "aFm");
        tier.stages.push_back(std::move(stage));
    }
    return tier;
}

std::vector<FeatureTier> ReadTiers(const Json& record, const FeatureBaseModel& plan)
{
    // Plans of this type have a different layout, with their stages under "tis", and fill
    // fbbStages instead of the calendar stages.
    if (plan.featureType == FeatureBaseModel::featureTypeFbb) {
        const auto readStage = [](const Json& stage) {
            return FBBStageModel{stage["sts"].Text(), ReadNumber(stage, "aIx")};
        };
        return {{.fbbStages = ReadEach(record["tis"]["sSe"], readStage)}};
    }
    const int openStages = record["nOSe"].Int();
    // A plan that is no longer locked has one tier, with its stages directly in the record.
    // Without stages or a zone id it gets no tier at all.
    if (plan.featurePlanStatus != FeatureBaseModel::featurePlanStatusLocked) {
        if (record["sSe"].Count() == 0 || plan.featureIZoneId.empty())
            return {};
        return {ReadTier(record["sSe"], openStages)};
    }
    // A locked plan lists several tiers to choose from, under either of two names; "tis" is
    // preferred if both are there.
    const Json& offers = record[record["tis"] ? "tis" : "trs"];
    if (!offers)
        TollgroveLogger::Error("An offer has neither 'trs' nor 'tis'");
    std::vector<FeatureTier> tiers;
    for (const Json& offered : offers) {
        tiers.push_back(ReadTier(offered["sPw"], openStages));
        tiers.back().multiplier = offered["mur"].Float();
    }
    return tiers;
}

FeatureBaseModel ReadPlan(const Json& record)
{
    FeatureBaseModel plan{.featureType = record["fTy"].Text(),
                          .featurePlanId = record.Need<int>("pId"),
                          .featureIZoneId = record["iZe"].Text(),
                          .featureStartDate = record.Need<int64_t>("sDe"),
                          .featureEndDate = record.Need<int64_t>("eDe"),
                          .featurePlanStatus = ReadStatus(record, "pSs")};
    // Must come after the fields above, because ReadTiers decides by the plan's type, status and
    // zone id.
    plan.featureTiers = ReadTiers(record, plan);
    return plan;
}

}

void GiftCalendarStageModel::StartStageUnlockTimer()
{
    // Only a locked stage with an unlock time needs a timer. Stages that are open or awarded
    // return here, so their event is not raised again.
    if (stageStatus != featureStageStatusLocked || stageUnlockTime <= 0)
        return;
    if (stageUnlockTime <= Clock::UnixSeconds())
        return Open();
    m_unlockTimer.OnPlanTimerEnd.Assign(this, &GiftCalendarStageModel::Open);
    m_unlockTimer.StartTimer(stageUnlockTime);
}

void GiftCalendarStageModel::Open()
{
    stageStatus = featureStageStatusOpen;
    OnStageTimerEnd.Raise();
}

void IMSFeaturesController::ParseFeaturesData(const Json& featuresData)
{
    // Every record is read before any model is touched, so an Error leaves the former plans whole.
    // Records of other types are skipped; a list that holds nothing else still replaces the former
    // plans with none.
    std::vector<FeatureBaseModel> plans;
    for (const Json& record : featuresData)
        if (const std::string type = record["fTy"].Text();
            type == FeatureBaseModel::featureTypeGiftCalendar || type == FeatureBaseModel::featureTypeFbb)
            plans.push_back(ReadPlan(record));
    if (featuresData.Count() == 0)
        return;

    std::vector<PlanPointer> models;
    for (FeatureBaseModel& plan : plans) {
        // The new values are assigned into the existing object rather than replacing the pointer,
        // which is what keeps the views' pointers current. The stages inside are new objects,
        // though.
        auto model = GetFeatureModel(plan.featureType, plan.featurePlanId);
        if (!model)
            model = std::make_shared<FeatureBaseModel>();
        *model = std::move(plan);
        models.push_back(std::move(model));
    }
    m_featuresData = std::move(models);
    // The timers start only once the new list is in place, since a stage whose time has passed
    // raises its event right here, and a handler may look up the plans.
    for (const PlanPointer& plan : m_featuresData)
        for (const FeatureTier& tier : plan->featureTiers)
            for (const auto& stage : tier.stages)
                stage->StartStageUnlockTimer();
}

IMSFeaturesController::PlanPointer IMSFeaturesController::GetFeatureModel(std::string_view featureType,
                                                                          int planId) const
{
    for (const PlanPointer& plan : m_featuresData)
        if (plan->featureType == featureType && plan->featurePlanId == planId)
            return plan;
    return nullptr;
}

IMSFeaturesController::PlanPointer IMSFeaturesController::GetFirstFeature(std::string_view featureType) const
{
    const auto found = std::ranges::find(m_featuresData, featureType, &FeatureBaseModel::featureType);
    return found == m_featuresData.end() ? nullptr : *found;
}

}
