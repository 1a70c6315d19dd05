/*
 * Builds the requests about quests and pairs each query with the function that turns its reply
 * into data. The methods are static and keep no state: a caller hands the result to a sender such
 * as CommManagerJava and gets the parsed value in its callback. The admin requests at the end
 * carry no parser.
 */
#pragma once

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/quests/QuestModelParser.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

// The quests' commands for the second backend.
class QuestCommands {
    using Request = RequestSignature;
    using Text = std::string;

public:
    static Query<std::vector<std::shared_ptr<Quest>>> GetQuests()
    {
        return {JavaCommand("quests", "getQuests", {ThePlayer()}).ThatFailsQuietly(),
                [](const Json& reply) { return QuestModelParser::ParseQuestsData(reply["uQDa"]); }};
    }
    struct ClaimedStages {
        // These are stage ids, not stage numbers. The list may be empty, and
        // QuestsController::CollectStages then counts the ids it asked for as paid.
        std::vector<int> stages;
        GoodsPointer goods;
        int64_t coins = -1; // the new balance
    };
    static Query<ClaimedStages> CollectStagePrizes(int questId, const std::vector<int>& stageIds)
    {
        return {
            JavaCommand("quests", "collectStagePrizes", {{"qId", questId}, ThePlayer(), {"sIds", stageIds}}),
            [](const Json& reply) {
                // Without "cBe" the balance reads as -1, so a missing balance can't be taken for
                // one of 0.
                return ClaimedStages{ReadValues<int>(reply["sIds"]), ModelParser::ParsePrize(reply["gLt"]),
                                     reply["cBe"].Long(-1)};
            }};
    }
    static Query<EndGameQuestData> GetEndGameQuestUpdate(int userId, int tableId,
                                                         int64_t coinsForPointsPayout, int highLowGap)
    {
        // A reply whose "qId" is 0 is no error: the parser makes a default EndGameQuestData of it.
        return {JavaCommand(
                    "quests", "endGameSingle",
                    {{"uId", userId}, {"tId", tableId}, {"cCn", coinsForPointsPayout}, {"hLCn", highLowGap}})
                    .ThatFailsQuietly(), // The player looks at the results.
                QuestModelParser::ParseEndGameQuestData};
    }

    // --- for testers, through CommManagerJava::SendAdminRequest
    static Request ProgressStageForQuest(int questId, int stageNumber)
    {
        return JavaCommand("admin/quests/", "progressStage",
                           {{"qId", questId}, {"sNr", stageNumber}, ThePlayer()});
    }
    static Request ResetAllQuests() { return JavaCommand("admin/quests/", "resetAll", {ThePlayer()}); }
};

}
