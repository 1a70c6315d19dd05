#include "cardGames/quests/QuestModelParser.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/base/OrLeaveOut.h"
#include "common/models/ModelParser.h"

namespace cardGames {

namespace {

QuestVersion GetQuestVersion(std::string_view letter)
{
    if (letter == "E")
        return QuestVersion::Original;
    if (letter == "I")
        return QuestVersion::Boost;
    LogError("Unknown quest version");
    return QuestVersion::Unknown;
}

QuestStageState GetCompletedQuestStageState(std::string_view letter)
{
    if (letter == "C")
        return QuestStageState::Completed;
    if (letter == "A")
        return QuestStageState::Awarded;
    LogError("Unknown quest stage");
    return QuestStageState::Unknown;
}

std::vector<CompletedQuestStage> GetCompletedStages(const Json& stages)
{
    Log(stages.IsEmpty() ? "quest No Completed stages" : "quest Completed stages: " + stages.Write());
    return ReadEach(stages, [](const Json& stage) {
        return CompletedQuestStage{stage["sId"].Int(), stage["sNm"].Int(),
                                   GetCompletedQuestStageState(stage["sTe"].Text())};
    });
}

std::shared_ptr<Momentum> ParseMomentum(const Json& json)
{
    return std::make_shared<Momentum>(Momentum{
        .m_currentMomentumStageNum = json["cMSNm"].Int(),
        .m_startMomentumQuestPoints = json["sMDp"].Long(),
        .m_currentMomentumQuestPoints = json["cMDp"].Long(),
        .m_targetMomentumQuestPoints = json["tMDp"].Long(),
        .m_endDate = json["eDe"].Long(),
        .m_factor = json["fAr"].Double(),
        .m_nextMomentumStageFactor = json["nMSr"].Double(),
    });
}

std::shared_ptr<QuestStage> ParseQuestStage(const Json& json)
{
    auto stage = std::make_shared<QuestStage>();
    stage->m_currentStageNum = ReadCount(json["cSNm"]);
    stage->m_startQuestPoints = json["sDp"].Long();
    stage->m_currentQuestPoints = json["cDp"].Long();
    stage->m_targetQuestPoints = json["tDp"].Long();
    stage->m_imsGoodsList = std::make_shared<IMSGoodsList>();
    stage->m_imsGoodsList->SetCoinsValue(json["cSNp"].Long());
    stage->m_UVSLevels = ReadValues<int64_t>(json["uVSl"]);
    return stage;
}

// Each stage takes its prizes from three lists, which are in stage order. Only the parts of a prize may be
// missing.
std::vector<std::shared_ptr<QuestStage>> ParseStages(const Json& quest,
                                                     const std::shared_ptr<QuestStage>& currentStage)
{
    const auto goodsOf = [&](std::string_view key, size_t index) {
        const Json& prize = quest[key][index];
        if (!prize.IsObject() || (key == "gLt" && !prize["gILt"].IsArray()))
            throw Error("a quest without a prize for each stage");
        return ModelParser::ParseGoodsList(prize["gILt"]);
    };
    std::vector<std::shared_ptr<QuestStage>> stages;
    for (int32_t number = 1; number <= ReadCount(quest["nSs"]); ++number) {
        const size_t index = stages.size();
        const auto stage =
            number == currentStage->m_currentStageNum ? currentStage : std::make_shared<QuestStage>();
        stage->m_currentStageNum = number;
        stage->m_imsGoodsList = goodsOf("gLt", index);
        stage->m_mainImsGoodsList = goodsOf("mGLt", index);
        stage->m_secondaryImsGoodsList = goodsOf("sGLt", index);
        stages.push_back(stage);
    }
    if (std::ranges::count(stages, currentStage) == 0)
        throw Error("a quest whose current stage does not exist");
    return stages;
}

std::shared_ptr<Quest> ActiveQuest()
{
    const auto models = ModelManager::Instance();
    return models && models->m_questsList && !models->m_questsList->m_quests.empty()
               ? models->m_questsList->m_quests.front()
               : nullptr;
}

}

std::shared_ptr<QuestsList> QuestModelParser::ParseQuestsData(const Json& quests)
{
    auto list = std::make_shared<QuestsList>();
    list->m_quests = ReadReadable("quest", quests, ParseQuest);
    return list;
}

std::shared_ptr<Quest> QuestModelParser::ParseQuest(const Json& json)
{
    auto quest = std::make_shared<Quest>();
    quest->m_currentMomentumData = ParseMomentum(json["cMDa"]);
    quest->m_currentStageData = ParseQuestStage(json["cSDa"]);
    quest->m_currStageIndex = quest->m_currentStageData->m_currentStageNum - 1;
    quest->m_endDate = json["eDe"].Long();
    quest->m_numStages = ReadCount(json["nSs"]);
    quest->m_questName = json["rDn"].Text();
    quest->m_questId = json["qId"].Int();
    quest->m_rewardId = json["rId"].Int();
    quest->m_startDate = json["sDe"].Long();
    quest->m_state = QuestState(json["sTe"].Int());
    quest->m_questVersion = GetQuestVersion(json["qCTe"].Text());
    quest->m_completedStages = GetCompletedStages(json["cQSDa"]);
    quest->m_questBoostAssetBundle = json["qTBPh"].Text();
    quest->m_questDynamicTableGraphicLink = json["qTTPh"].Text();
    quest->m_tableFilterData = ModelParser::ParseTableFilterData(json["dFr"]);
    quest->m_questBoostDefilterList = ReadEach(json["uIGQDa"], [](const Json& bag) {
        return QuestLobbyDefilterData{ModelParser::ParseTableFilterData(bag["dFr"]),
                                      {bag["bgDt"]["bId"].Int(), bag["bgDt"]["qty"].Int()}};
    });
    quest->m_stages = ParseStages(json, quest->m_currentStageData);
    quest->m_tableIds = ReadEach(json["tIDs"], [](const Json& id) { return id.Need<int32_t>(); });
    quest->m_stagesTargetDPs =
        ReadEach(json["sDTs"], [](const Json& points) { return points.Need<int64_t>(); });
    return quest;
}

EndGameQuestData QuestModelParser::ParseEndGameQuestData(const Json& reply)
{
    const int32_t questId = reply["qId"].Int();
    if (questId == 0)
        return {};
    const Json& stage = reply["sDa"];
    return {
        .m_coinsDelta = reply["cDa"].Int(),
        .m_newBalance = reply["tBe"].Long(),
        .m_momentum = ParseMomentum(reply["mDa"]),
        .m_questID = questId,
        .m_stageData = {stage["cDp"].Long(), stage["sDp"].Long(), stage["tDp"].Long(),
                        ReadCount(stage["cSNm"])},
        .m_state = QuestState(reply["sTe"].Int()),
        .m_status = reply["sts"].Text(),
        .m_iMSGoodsList = ModelParser::ParseGoodsList(reply["gLt"][0]["gILt"]),
        .m_completedStages = GetCompletedStages(reply["cQSDa"]),
    };
}

std::vector<QuestBoostAward> QuestModelParser::ParseQuestForGame(const Json& reply)
{
    const auto quest = ActiveQuest();
    if (!quest)
        return {};
    const float momentum = float(std::trunc(quest->m_currentMomentumData->PresentFactor()));
    return ReadEach(reply["qDADa"], [=](const Json& award) {
        return QuestBoostAward{award["bId"].Int(), award["bCt"].Int(), momentum,
                               award["dPs"].Int(), award["qId"].Int(), award["tNm"].Int()};
    });
}

}
