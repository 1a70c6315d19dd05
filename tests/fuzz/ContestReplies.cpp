/*
 * Fuzzes the contest parsers for players, paytables and lists. Two targets corrupt the same small
 * sample, while the third corrupts the login part of the sample login reply and reads the contests
 * and awards inside it.
 */
#include "HostileInputTest.h"

#include "cardGames/contests/ContestModelParser.h"
#include "rummy/startup/LoginReply.h"

using namespace cardGames;
using engine::data::Json;

namespace {

const std::string contests = R"({"place":["1","2-3"],"num_pl":{"1-5":[0.7,0.3]},
        "pLs":[{"uky":-1,"pts":"5","avr":{"d":"0|1|0|||||||"}}]})";

void ReadLists(const Json& reply)
{
    ContestsList list;
    list.SetContests(ContestModelParser::ParseContests(reply["cOts"]));
    // These standings are fixed and intact, but the list they are applied to comes from the
    // corrupted reply, so contest 3 may be absent or incomplete there.
    ContestModelParser::ParseStandings(Json::Parse(R"({"mLBs":[{"ctId":3,"pLs":[{"pts":1}],"tOp3":[]}]})"),
                                       list);
    ContestModelParser::ParseAwards(reply["cAd"]);
}

void ReadPlayers(const Json& reply)
{
    ContestModelParser::ParseContestPlayers(reply["pLs"]);
}

}

INSTANTIATE_TEST_SUITE_P(
    Contest, HostileInputTest,
    testing::Values(Target{"Players", contests, Reply(ReadPlayers)},
                    Target{"Paytable", contests, Reply(ContestModelParser::ParsePaytable)},
                    Target{"Lists", Json::Parse(loginReply)["login"].Write(), Reply(ReadLists)}),
    testing::PrintToStringParamName());
