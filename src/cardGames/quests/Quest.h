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

    int32_t m_currentStageNum = 0; // from 1
    int64_t m_startQuestPoints = 0;
    int64_t m_currentQuestPoints = 0;
    int64_t m_targetQuestPoints = 0;
    GoodsPointer m_imsGoodsList{}; // the whole prize, of which the next two are the parts
    GoodsPointer m_mainImsGoodsList{};
    GoodsPointer m_secondaryImsGoodsList{};
    std::vector<int64_t> m_UVSLevels{};
};

// Multiplies the points of a quest for a time.
struct Momentum {
    double PresentFactor() const; // 1 once the time is over

    int32_t m_currentMomentumStageNum = 0;
    int64_t m_startMomentumQuestPoints = 0;
    int64_t m_currentMomentumQuestPoints = 0;
    int64_t m_targetMomentumQuestPoints = 0;
    int64_t m_endDate = 0; // in Unix seconds
    double m_factor = 0;
    double m_nextMomentumStageFactor = 0;
};

struct CompletedQuestStage {
    int32_t stageId = 0; // the server's, with which the prize is claimed
    int32_t stageNumber = 0;
    QuestStageState stageState{};
};

struct BagData {
    int32_t m_bagId = 0;
    int32_t m_bagQuantity = 0;
};

// What a boost quest awards at certain tables.
struct QuestLobbyDefilterData {
    std::shared_ptr<TableFilterData> m_tableFilterData;
    BagData m_bagData;
};

struct Quest {
    std::string m_questName;
    int32_t m_questId = 0;
    int32_t m_numStages = 0;
    int32_t m_rewardId = 0;  // the "diceId" of its marketing zone
    int64_t m_startDate = 0; // in Unix seconds, as is the next
    int64_t m_endDate = 0;
    std::vector<int32_t> m_tableIds;
    QuestState m_state{};
    std::vector<std::shared_ptr<QuestStage>> m_stages;
    std::vector<int64_t> m_stagesTargetDPs;
    std::shared_ptr<QuestStage> m_currentStageData; // one of the stages; the only one with points
    std::shared_ptr<Momentum> m_currentMomentumData;
    int32_t m_currStageIndex = 0;
    std::shared_ptr<TableFilterData> m_tableFilterData;
    std::vector<CompletedQuestStage> m_completedStages;
    QuestVersion m_questVersion{};
    std::string m_questBoostAssetBundle;
    std::vector<QuestLobbyDefilterData> m_questBoostDefilterList;
    std::string m_questDynamicTableGraphicLink;
};

class QuestsList {
public:
    std::vector<std::shared_ptr<Quest>> m_quests; // the first is the active one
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
    int64_t m_currQuestPosint = 0;
    int64_t m_startQuestPosint = 0;
    int64_t m_targetQuestPosint = 0;
    int32_t m_currStageNumber = 0;
};

// The quest after a match.
struct EndGameQuestData {
    int32_t m_coinsDelta = 0;
    int64_t m_newBalance = 0; // below 1 there is none
    std::shared_ptr<Momentum> m_momentum;
    int32_t m_questID = 0; // 0 when the quest ended during the match
    StageData m_stageData;
    QuestState m_state{};
    std::string m_status;
    std::shared_ptr<IMSGoodsList> m_iMSGoodsList;
    std::vector<CompletedQuestStage> m_completedStages;
};

}
