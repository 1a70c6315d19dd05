#pragma once

#include "features/framework/comm/MMessage.h"

namespace features::framework {

// Where the content server keeps the art of a feature's plan. A path that was not sent is empty.
struct AssetsPaths {
    std::string loungePath; // a bundle
    std::string ingamePath; // a bundle
    std::string iconImagePath;
    std::string buttonImagePath;
    std::string buttonBundlePath;

    // Reads the lists "bAs" and "iAs" of a plan.
    static AssetsPaths Parse(const Json& plan);
};

// Unix seconds, or 0 for a date that was not sent.
struct FeatureDates {
    int64_t startDate = 0;
    int64_t endDate = 0;
    int64_t previewDate = 0;
    int64_t postviewDate = 0;

    // Returns false already in the last seconds, when a request would arrive too late.
    bool AreRunning() const;
};

// What a match has earned for a feature.
struct AwardDataModel {
    int planId = 0;
    int iconAssetIndex = -1;
    int gameEvent = 0; // what the player did to earn it
    int awardedItemsAmount = 0;
    int stageThreshold = 0; // the items that the current stage needs
    int gameItemsBalance = 0;
    int chestAssetIndex = 0;
    std::vector<std::string> goodsTrianglesPositionsString{};
    std::vector<int> goodsTrianglesPositions{};
    std::string gameId{};
    int awardedGameItemsAmount = 0;
    int currentTurnLightningBalance = 0;

    float Progress() const; // of the current stage, 0 to 1
};

// Reads what the plans in the game server's messages have in common.
class BaseFeatureParser {
public:
    static AssetsPaths ParseAssetPaths(const CompositeParam& comp);
    // A negative index stands for a date that is not sent. If a date can't be read, all are 0.
    static FeatureDates ParseFeatureDates(const MMessage& message, int startDateIdx, int endDateIdx,
                                          int previewDateIdx = -1, int postviewDateIdx = -1);
    static AwardDataModel ParseAwardData(const MMessage& message);
    static std::vector<int> ParseNumbers(const CompositeParam& fields, int index); // none for an empty field
};

}
