/*
 * Fuzzes the quest parsers with a list of quests and with the quest data of a finished game.
 * Damaged quests must be accepted, whereas the data of a finished game may be refused with an
 * Error.
 */
#include "HostileInputTest.h"

#include "cardGames/quests/QuestModelParser.h"

using namespace cardGames;
using engine::data::Json;

namespace {

const std::string quests = R"([{"qId":1,"nSs":2,"cSDa":{"cSNm":1,"uVSl":[1]},"cMDa":{"fAr":2.5},
        "gLt":[{"gILt":[{"gTe":"C"}]},{"gILt":[]}],"mGLt":[{},{}],"sGLt":[{},{}],"cQSDa":[{"sTe":"C"}],
        "tIDs":[1],"sDTs":[1],"uIGQDa":[{"dFr":{"gVt":["R"]},"bgDt":{}}]}])";
const std::string questSteps = R"({"qId":1,"cQSDa":[{"sTe":"C"}],"gLt":[{"gILt":[{"gTe":"PH"}]}],"sDa":{},
        "mDa":{},"qDADa":[{"bId":1}],"sAId":1,"cGTs":[{"gTe":"T"}],"tPCs":[{"cOId":2,"gLt":[]},{"cOId":1}]})";

void ReadQuests(const Json& reply)
{
    // Each quest that came out of the corrupted list is updated from a fixed, intact reply, so the
    // second parser works on quests that may have gaps. With no quest left it does not run.
    for (const auto& quest : QuestModelParser::ParseQuestsData(reply))
        QuestModelParser::ParseQuestForGame(Json::Parse(R"({"qDADa":[{}]})"), *quest);
}

}

INSTANTIATE_TEST_SUITE_P(Quest, HostileInputTest,
                         testing::Values(Target{"Quests", quests, Reply(ReadQuests), false},
                                         Target{"QuestSteps", questSteps,
                                                Reply(QuestModelParser::ParseEndGameQuestData)}),
                         testing::PrintToStringParamName());
