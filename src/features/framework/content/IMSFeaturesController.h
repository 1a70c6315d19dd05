#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"
#include "features/framework/util/FeatureTimer.h"

namespace features::framework {

// One day of a gift calendar.
class GiftCalendarStageModel : public Owner {
public:
    static constexpr char featureStageStatusLocked = 'L';
    static constexpr char featureStageStatusOpen = 'O';
    static constexpr char featureStageStatusAwarded = 'A';

    char stageStatus = featureStageStatusLocked;
    TollgroveGoodsList stageGoodsList;
    int64_t stageUnlockTime = 0; // in Unix seconds; 0 for a stage without one
    Event<> OnStageTimerEnd;     // the stage has opened by itself

    // Opens a locked stage at its time.
    void StartStageUnlockTimer();

private:
    void Open();

    FeatureTimer m_unlockTimer;
};

struct FBBStageModel {
    std::string status;
    int actionIndex = 0;
};

struct FeatureTier {
    float multiplier = 0; // of an offered tier
    std::vector<std::shared_ptr<GiftCalendarStageModel>> stages{};
    std::vector<FBBStageModel> fbbStages{}; // in place of the days, in an FBB plan
};

// A small timed offer that the marketing data describes completely.
struct FeatureBaseModel {
    static constexpr const char* featureTypeGiftCalendar = "GCAL";
    static constexpr const char* featureTypeFbb = "FBB";
    static constexpr char featurePlanStatusLocked = 'L'; // not bought yet
    static constexpr char featurePlanStatusInProgress = 'I';
    static constexpr char featurePlanStatusCompleted = 'C';

    std::string featureType;
    int featurePlanId = 0;
    std::string featureIZoneId; // the marketing zone that sells it
    int64_t featureStartDate = 0;
    int64_t featureEndDate = 0;
    char featurePlanStatus = featurePlanStatusLocked;
    std::vector<FeatureTier> featureTiers{}; // those on offer, or the one that was bought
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

    const std::vector<PlanPointer>& FeaturesData() const { return m_featuresData; }
    // Returns null if there is no such plan.
    PlanPointer GetFeatureModel(std::string_view featureType, int planId) const;
    PlanPointer GetFirstFeature(std::string_view featureType) const;

private:
    std::vector<PlanPointer> m_featuresData;
};

}
