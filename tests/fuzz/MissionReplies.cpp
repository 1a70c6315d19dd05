/*
 * Fuzzes the two mission parsers. The missions are read from the login part of the sample login
 * reply and must be accepted however damaged they are, while a progress update may be refused with
 * an Error.
 */
#include "HostileInputTest.h"

#include "cardGames/missions/MissionModelParser.h"
#include "rummy/startup/LoginReply.h"

using namespace cardGames;
using engine::data::Json;

INSTANTIATE_TEST_SUITE_P(Mission, HostileInputTest,
                         testing::Values(Target{"Missions", Json::Parse(loginReply)["login"].Write(),
                                                Reply(MissionModelParser::ParseMissions), false},
                                         Target{"Progress", R"([{"mId":"1","sts":"C","rGs":[{"gTe":"AC"}]}])",
                                                Reply(MissionModelParser::ParseMissionUpdate)}),
                         testing::PrintToStringParamName());
