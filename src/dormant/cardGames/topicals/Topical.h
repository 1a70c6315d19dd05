#pragma once

#include "cardGames/topicals/TopicalModel.h"

namespace cardGames {

struct TopicalProgressCheckpoint {
    enum class CheckpointStatus : int32_t { Awarded, Progress, Completed };

    int32_t id = 0;
    int32_t threshold = 0;
    CheckpointStatus status = CheckpointStatus::Progress;
    std::shared_ptr<IMSGoodsList> goodsList;
};

// The topical event in its older form: points open one chest after the other.
struct Topical {
    int64_t topicalPoints = 0;
    int64_t currentStageThreshold = 0;
    LootBox activeLootBox;
    std::vector<LootBox> possibleLootBoxes; // in the order of their numbers
    std::vector<TopicalProgressCheckpoint> topicalProgressPoints;
    int64_t topicalProgressBarBalance = 0;
    int64_t endDate = 0; // in Unix seconds
    std::vector<TopicalDefilteredData> lobbyDefilterData;
};

}
