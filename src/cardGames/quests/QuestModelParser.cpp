/*
 * Turns the JSON of the quests' service into Quest objects, end-of-game updates and boost awards.
 * ParseQuest reads the momentum and the current stage first, then the plain fields, and lets
 * ParseStages build the full list of stages around the current one. An unknown letter for a
 * version or a stage's state is logged and read as Unknown, while a quest whose stages or prizes
 * don't fit together throws. The functions keep no state between calls.
 */
#include "cardGames/quests/QuestModelParser.h"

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
    LogError("Unknown version of a quest: " + std::string(letter));
    return QuestVersion::Unknown;
}

// Stages with the state Unknown stay in the list but can't be claimed, as QuestsController looks
// for Completed when it gathers what is due.
QuestStageState GetCompletedQuestStageState(std::string_view letter)
{
    if (letter == "C")
        return QuestStageState::Completed;
    if (letter == "A")
        return QuestStageState::Awarded;
    LogError("Unknown state of a quest's stage: " + std::string(letter));
    return QuestStageState::Unknown;
}

std::vector<CompletedQuestStage> GetCompletedStages(const Json& stages)
{
    return ReadEach(stages, [](const Json& stage) {
        // The id and the number of a stage are different things: claims are sent with the id,
        // while the number, counted from 1, finds the stage in Quest::stages.
        return CompletedQuestStage{stage["sId"].Int(), stage["sNm"].Int(),
                                   GetCompletedQuestStageState(stage["sTe"].Text())};
    });
}

std::shared_ptr<Momentum> ParseMomentum(const Json& json)
{
    return std::make_shared<Momentum>(Momentum{
        .currentMomentumStageNum = json["cMSNm"].Int(),
        .startMomentumQuestPoints = json["sMDp"].Long(),
        .currentMomentumQuestPoints = json["cMDp"].Long(),
        .targetMomentumQuestPoints = json["tMDp"].Long(),
        .endDate = json["eDe"].Long(),
        .factor = json["fAr"].Double(),
        .nextMomentumStageFactor = json["nMSr"].Double(),
    });
}

std::shared_ptr<QuestStage> ParseQuestStage(const Json& json)
{
    auto stage = std::make_shared<QuestStage>();
    stage->currentStageNum = ReadCount(json["cSNm"]);
    stage->startQuestPoints = json["sDp"].Long();
    stage->currentQuestPoints = json["cDp"].Long();
    stage->targetQuestPoints = json["tDp"].Long();
    stage->imsGoodsList = std::make_shared<IMSGoodsList>();
    // This list holds coins only. If the stage is among those that ParseStages numbers, its entry
    // from "gLt" replaces the list there.
    stage->imsGoodsList->SetCoinsValue(json["cSNp"].Long());
    stage->uvsLevels = ReadValues<int64_t>(json["uVSl"]);
    return stage;
}

// Each stage takes its prizes from three lists, which are in stage order. Only the parts of a prize may be
// missing.
std::vector<std::shared_ptr<QuestStage>> ParseStages(const Json& quest,
                                                     const std::shared_ptr<QuestStage>& currentStage)
{
    // The entry for the stage has to be an object in all three lists, but only "gLt" must also
    // have its "gILt" array. A main or secondary prize without that array still goes to
    // ParsePrize.
    const auto goodsOf = [&](std::string_view key, size_t index) {
        const Json& prize = quest[key][index];
        if (!prize.IsObject() || (key == "gLt" && !prize["gILt"].IsArray()))
            throw Error("a quest without a prize for each stage");
        return ModelParser::ParsePrize(prize["gILt"]);
    };
    std::vector<std::shared_ptr<QuestStage>> stages;
    for (int32_t number = 1; number <= ReadCount(quest["nSs"]); ++number) {
        const size_t index = stages.size();
        // The current stage enters the list as the same object that Quest::currentStageData points
        // to, so its points and its prizes are seen through both. With "nSs" 5 and current stage
        // 3, index 2 holds the shared object and the other four are new ones without points.
        const auto stage =
            number == currentStage->currentStageNum ? currentStage : std::make_shared<QuestStage>();
        stage->currentStageNum = number;
        stage->imsGoodsList = goodsOf("gLt", index);
        stage->mainImsGoodsList = goodsOf("mGLt", index);
        stage->secondaryImsGoodsList = goodsOf("sGLt", index);
        // A prize that isn't split counts as the main part. Both pointers then lead to one list,
        // so a change through one shows in the other.
        if (stage->mainImsGoodsList->IsEmpty() && stage->secondaryImsGoodsList->IsEmpty())
            stage->mainImsGoodsList = stage->imsGoodsList;
        stages.push_back(stage);
    }
    // A complete quest may have the current stage number 0, but any other quest needs a current
    // stage. The list is never returned empty, which GetLastGoodListByClassification relies on
    // when it takes the last stage.
    const bool isComplete = QuestState(quest["sTe"].Int()) == QuestState::Complete;
    if (stages.empty() || (!isComplete && currentStage->currentStageNum == 0))
        throw Error("a quest whose current stage does not exist");
    return stages;
}

}

std::vector<std::shared_ptr<Quest>> QuestModelParser::ParseQuestsData(const Json& quests)
{
    return ReadReadable("quest", quests, ParseQuest);
}

std::shared_ptr<Quest> QuestModelParser::ParseQuest(const Json& json)
{
    auto quest = std::make_shared<Quest>();
    quest->currentMomentumData = ParseMomentum(json["cMDa"]);
    quest->currentStageData = ParseQuestStage(json["cSDa"]);
    // Stage numbers start at 1 and indexes at 0, so stage 3 gives index 2. A complete quest with
    // stage number 0 gives -1, so users of the index must bring it into range first.
    quest->currStageIndex = quest->currentStageData->currentStageNum - 1;
    quest->endDate = json["eDe"].Long();
    quest->numStages = ReadCount(json["nSs"]);
    quest->questName = json["rDn"].Text();
    quest->questId = json["qId"].Int();
    quest->rewardId = json["rId"].Int();
    quest->startDate = json["sDe"].Long();
    quest->state = QuestState(json["sTe"].Int());
    quest->questVersion = GetQuestVersion(json["qCTe"].Text());
    quest->completedStages = GetCompletedStages(json["cQSDa"]);
    quest->questBoostAssetBundle = json["qTBPh"].Text();
    quest->questDynamicTableGraphicLink = json["qTTPh"].Text();
    quest->tableFilterData = ModelParser::ParseTableFilterData(json["dFr"]);
    quest->questBoostDefilterList = ReadEach(json["uIGQDa"], [](const Json& bag) {
        return QuestLobbyDefilterData{ModelParser::ParseTableFilterData(bag["dFr"]),
                                      {bag["bgDt"]["bId"].Int(), bag["bgDt"]["qty"].Int()}};
    });
    // This has to come after currentStageData is read, because ParseStages puts that object into
    // the list and fills in its prizes.
    quest->stages = ParseStages(json, quest->currentStageData);
    quest->tableIds = ReadEach(json["tIDs"], [](const Json& id) { return id.Need<int32_t>(); });
    quest->stagesTargetDPs =
        ReadEach(json["sDTs"], [](const Json& points) { return points.Need<int64_t>(); });
    return quest;
}

// An id of 0 means that there is no quest to report, and the result is a default one. The other
// fields are not read then.
EndGameQuestData QuestModelParser::ParseEndGameQuestData(const Json& reply)
{
    const int32_t questId = reply["qId"].Int();
    if (questId == 0)
        return {};
    const Json& stage = reply["sDa"];
    // The points in stageData go in by position, the current ones before the start ones, while
    // ParseQuestStage assigns them by name. Changing the order here would mix them up without an
    // error.
    return {
        .coinsDelta = reply["cDa"].Int(),
        .newBalance = reply["tBe"].Long(),
        .momentum = ParseMomentum(reply["mDa"]),
        .questID = questId,
        .stageData = {stage["cDp"].Long(), stage["sDp"].Long(), stage["tDp"].Long(),
                      ReadCount(stage["cSNm"])},
        .state = QuestState(reply["sTe"].Int()),
        .status = reply["sts"].Text(),
        .imsGoodsList = ModelParser::ParsePrize(reply["gLt"][0]["gILt"]),
        .completedStages = GetCompletedStages(reply["cQSDa"]),
    };
}

std::vector<QuestBoostAward> QuestModelParser::ParseQuestForGame(const Json& reply, const Quest& active)
{
    // Only the whole part of the factor counts: 2.5 becomes 2. It is worked out once, and the
    // lambda copies it into each award.
    const float momentum = float(std::trunc(active.currentMomentumData->PresentFactor()));
    return ReadEach(reply["qDADa"], [=](const Json& award) {
        return QuestBoostAward{award["bId"].Int(), award["bCt"].Int(), momentum,
                               award["dPs"].Int(), award["qId"].Int(), award["tNm"].Int()};
    });
}

}
