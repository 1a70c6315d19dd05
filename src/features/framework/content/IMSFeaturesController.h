#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"
#include "features/framework/util/FeatureTimer.h"

namespace features::framework {

// One day of a gift calendar.
class GiftCalendarStageModel : public Owner {
public:
    static constexpr char FEATURE_STAGE_STATUS_LOCKED = 'L';
    static constexpr char FEATURE_STAGE_STATUS_OPEN = 'O';
    static constexpr char FEATURE_STAGE_STATUS_AWARDED = 'A';

    char StageStatus = FEATURE_STAGE_STATUS_LOCKED;
    TollgroveGoodsList StageGoodsList;
    int64_t StageUnlockTime = 0; // in Unix seconds; 0 for a stage without one
    Event<> OnStageTimerEnd;     // the stage has opened by itself

    // Opens a locked stage at its time.
    void StartStageUnlockTimer();

private:
    void Open();

    FeatureTimer m_unlockTimer;
};

struct FBBStageModel {
    std::string Status;
    int ActionIndex = 0;
};

struct FeatureTier {
    float Multiplier = 0; // of an offered tier
    std::vector<std::shared_ptr<GiftCalendarStageModel>> Stages{};
    std::vector<FBBStageModel> FBBStages{}; // in place of the days, in an FBB plan
};

// A small timed offer that the marketing data describes completely.
struct FeatureBaseModel {
    static constexpr const char* FEATURE_TYPE_GIFT_CALENDAR = "GCAL";
    static constexpr const char* FEATURE_TYPE_FBB = "FBB";
    static constexpr char FEATURE_PLAN_STATUS_LOCKED = 'L'; // not bought yet
    static constexpr char FEATURE_PLAN_STATUS_IN_PROGRESS = 'I';
    static constexpr char FEATURE_PLAN_STATUS_COMPLETED = 'C';

    std::string FeatureType;
    int FeaturePlanId = 0;
    std::string FeatureIZoneId; // the marketing zone that sells it
    int64_t FeatureStartDate = 0;
    int64_t FeatureEndDate = 0;
    char FeaturePlanStatus = FEATURE_PLAN_STATUS_LOCKED;
    std::vector<FeatureTier> FeatureTiers{}; // those on offer, or the one that was bought
};

// Keeps the plans of the marketing data's member "fes". A plan that is sent again keeps its model, so views
// that hold it see the new values.
class IMSFeaturesController : public SingleInstance<IMSFeaturesController> {
public:
    using PlanPointer = std::shared_ptr<FeatureBaseModel>;

    // Replaces the plans, unless the list is empty. If one can't be read, this throws an Error and all former
    // plans stay as they are.
    void ParseFeaturesData(const Json& featuresData);
    void ClearFeatures() { m_featuresData.clear(); }

    // Returns null if there is no such plan.
    PlanPointer GetFeatureModel(std::string_view featureType, int planId) const;
    PlanPointer GetFirstFeature(std::string_view featureType) const;

private:
    std::vector<PlanPointer> m_featuresData;
};

}
