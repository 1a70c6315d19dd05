#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/goods/TableFilterData.h"
#include "common/widgets/ProgressBarCheckpoint.h"

#include "engine/data/Json.h"

// The topical event: what happens at certain tables brings points, and the points open chests.
namespace cardGames {

// An event in a match that brings points.
struct TopicalEventData {
    enum class Id : int32_t { None, PickUp, Stars, Knock, Gin };

    std::string ToString() const; // for the player

    Id eventId{};
    int32_t value = 0;       // the points, as the lists show them
    int32_t itemsReward = 0; // the same, as the animation of an award shows them
};

// What the tables that pass a filter bring.
struct TopicalDefilteredData {
    static std::vector<TopicalDefilteredData> Parse(const Json& filters);
    const TopicalEventData* Find(TopicalEventData::Id eventId) const; // or null

    std::shared_ptr<TableFilterData> tables;
    float amount = 0; // the factor on the points
    std::vector<TopicalEventData> topicalEvents;
};

// A chest on the bar of points.
struct TopicalProgressBarCheckpoint {
    int32_t threshold = 0;
    ProgressBarCheckpointState state{};
    int32_t orderId = 0; // names the chest in a claim
    std::string chestAssetId;
    std::shared_ptr<IMSGoodsList> goodsList;
};

struct TopicalProgressData {
    static TopicalProgressData Parse(const Json& reply);
    int32_t HighestThreshold() const; // 0 without checkpoints
    // Whether all chests have been collected. No further bar follows then, and points are worth nothing.
    bool IsFinished() const;

    std::vector<TopicalProgressBarCheckpoint> topicalProgressPoints; // by orderId
    int64_t topicalPoints = 0;
};

struct TopicalActivityPlanData {
    // Returns nullopt if no plan runs.
    static std::optional<TopicalActivityPlanData> Parse(const Json& reply);

    int32_t topicalID = 0;
    int64_t endDate = 0; // in Unix seconds
    std::string topicalThemeBundleAddr;
    std::string topicalPopupBundleAddr;
    std::string tableThemeBundlePath; // the cloth of a table that the popup opens, or empty
};

// The event that runs now. It exists once the server has told all three parts.
class TopicalModel {
public:
    TopicalModel(TopicalActivityPlanData plan, std::vector<TopicalDefilteredData> tables,
                 TopicalProgressData progress)
        : plan(std::move(plan)), defilteredData(std::move(tables)), progressData(std::move(progress))
    {
    }

    // The last chest that the points have reached, and the next one. Exactly at a threshold both are its
    // chest, until that has been collected. Each is null if there is none.
    using Checkpoint = const TopicalProgressBarCheckpoint*;
    std::pair<Checkpoint, Checkpoint> GetLastAndNextCheckpoints() const;
    // The points and the threshold of the next chest. After the last chest both are its threshold.
    std::pair<int64_t, int64_t> GetCurrentProgression() const;
    std::string GetCurrentProgressionText(bool formatted) const; // "120/250", or "Free"
    std::vector<Checkpoint> GetCheckpointsWithState(ProgressBarCheckpointState state) const;

    TopicalActivityPlanData plan;
    std::vector<TopicalDefilteredData> defilteredData;
    TopicalProgressData progressData;
};

std::string FreeChestText(); // in place of points, for a chest that needs none

// What one event in a match has brought.
struct TopicalAward {
    static constexpr int32_t none = -1;

    int32_t gameEventId = none;          // none: only the points have changed
    int32_t awardedTopicalPoints = none; // none: only an animation is due
    int64_t topicalPointsBalance = 0;
};

}
