#pragma once

#include "common/goods/IMSGoodsList.h"

// Quests: points that are won at certain tables advance the player through stages, each with its own prize.
namespace cardGames {

enum class QuestState : int32_t { Active = 1, Complete };
enum class QuestVersion : int32_t { Original, Boost, Unknown }; // boosts award bags of points in a match
enum class QuestStageState : int32_t { Completed, Awarded, Unknown };

struct QuestStage {
    using GoodsPointer = std::shared_ptr<IMSGoodsList>;

    int32_t StageProgressPercent() const; // negative if the points are below its start

    int32_t currentStageNum = 0; // from 1
    int64_t startQuestPoints = 0;
    int64_t currentQuestPoints = 0;
    int64_t targetQuestPoints = 0;
    GoodsPointer imsGoodsList{}; // the whole prize, of which the next two are the parts
    GoodsPointer mainImsGoodsList{};
    GoodsPointer secondaryImsGoodsList{};
    std::vector<int64_t> uvsLevels{};
};

// Multiplies the points of a quest for a time.
struct Momentum {
    double PresentFactor() const; // 1 once the time is over
    bool IsMaximum() const { return nextMomentumStageFactor < 0 && PresentFactor() > 1; }

    int32_t currentMomentumStageNum = 0;
    int64_t startMomentumQuestPoints = 0;
    int64_t currentMomentumQuestPoints = 0;
    int64_t targetMomentumQuestPoints = 0;
    int64_t endDate = 0; // in Unix seconds
    double factor = 0;
    double nextMomentumStageFactor = 0;
};

struct CompletedQuestStage {
    int32_t stageId = 0; // the server's, with which the prize is claimed
    int32_t stageNumber = 0;
    QuestStageState stageState{};
};

struct BagData {
    int32_t bagId = 0;
    int32_t bagQuantity = 0;
};

// What a boost quest awards at certain tables.
struct QuestLobbyDefilterData {
    std::shared_ptr<TableFilterData> tableFilterData;
    BagData bagData;
};

struct Quest {
    std::string questName;
    int32_t questId = 0;
    int32_t numStages = 0;
    int32_t rewardId = 0;  // the "diceId" of its marketing zone
    int64_t startDate = 0; // in Unix seconds, as is the next
    int64_t endDate = 0;
    std::vector<int32_t> tableIds;
    QuestState state{};
    std::vector<std::shared_ptr<QuestStage>> stages;
    std::vector<int64_t> stagesTargetDPs;
    std::shared_ptr<QuestStage> currentStageData; // One of the stages, and the only one with points. The
                                                  // player may also be past the last one.
    std::shared_ptr<Momentum> currentMomentumData;
    int32_t currStageIndex = 0;
    std::shared_ptr<TableFilterData> tableFilterData;
    std::vector<CompletedQuestStage> completedStages;
    QuestVersion questVersion{};
    std::string questBoostAssetBundle;
    std::vector<QuestLobbyDefilterData> questBoostDefilterList;
    std::string questDynamicTableGraphicLink;
};

// The award of a boost quest for one turn of a match.
struct QuestBoostAward {
    int32_t bagId = 0;
    int32_t bagsCount = 0;
    float momentum = 0;
    int32_t dicePoints = 0;
    int32_t questId = 0;
    int32_t turnNumber = 0;
};

struct StageData {
    int64_t currQuestPoints = 0;
    int64_t startQuestPoints = 0;
    int64_t targetQuestPoints = 0;
    int32_t currStageNumber = 0;
};

// The quest after a match.
struct EndGameQuestData {
    int32_t coinsDelta = 0;
    int64_t newBalance = 0; // below 1 there is none
    std::shared_ptr<Momentum> momentum;
    int32_t questID = 0; // 0 when the quest ended during the match
    StageData stageData;
    QuestState state{};
    std::string status;
    std::shared_ptr<IMSGoodsList> imsGoodsList;
    std::vector<CompletedQuestStage> completedStages;
};

}
