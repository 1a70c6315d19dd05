#pragma once

#include "cardGames/topicals/TopicalModel.h"

namespace cardGames {

struct TopicalProgressCheckpoint {
    enum class CheckpointStatus : int32_t { Awarded, Progress, Completed };

    int32_t ID = 0;
    int32_t Threshold = 0;
    CheckpointStatus status = CheckpointStatus::Progress;
    std::shared_ptr<IMSGoodsList> GoodsList;
};

// The topical event in its older form: points open one chest after the other.
struct Topical {
    int64_t m_topicalPoints = 0;
    int64_t m_currentStageThreshold = 0;
    LootBox m_activeLootBox;
    std::vector<LootBox> m_possibleLootBoxes; // in the order of their numbers
    std::vector<TopicalProgressCheckpoint> m_topicalProgressPoints;
    int64_t m_topicalProgressBarBalance = 0;
    int64_t m_endDate = 0; // in Unix seconds
    std::vector<TopicalDefilteredData> m_lobbyDefilterData;
};

}
