/*
 * Fuzzes the piggy parser and then asks the parsed object for its goods, so damage that only shows
 * when the data is used is found as well.
 */
#include "HostileInputTest.h"

#include "cardGames/piggy/PiggyModelParser.h"

using namespace cardGames;
using engine::data::Json;

namespace {

const std::string piggy =
    R"({"pGDt":[{"mXPe":99,"pGs":{"gILt":[{"gTe":"T"}]}}],"cRLt":[[1]],"cMr":2,"cMEDe":5,"cap":10})";

void ReadPiggy(const Json& reply)
{
    PiggyModelParser::ParseUserPiggyData(reply)->GetGoods();
}

}

INSTANTIATE_TEST_SUITE_P(Piggy, HostileInputTest, testing::Values(Target{"Piggy", piggy, Reply(ReadPiggy)}),
                         testing::PrintToStringParamName());
