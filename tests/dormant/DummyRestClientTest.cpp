/*
 * Checks that the client wraps the given JSON into a login reply.
 */
#include "dormant/common/comm/DummyRestClient.h"

#include "engine/WorldTest.h"

using engine::data::Json;

class DummyRestClientTest : public WorldTest {};

TEST_F(DummyRestClientTest, AnswersOnlyTheLogin)
{
    const common::DummyRestClient client(Json::Parse(R"({"rms":[{"wId":"9"}]})"));
    std::string rooms;
    const auto take = [&](bool success, const Json& reply) {
        rooms += success ? reply["lDa"]["rms"][0]["wId"].Text() : "failed";
    };
    client.SendRequest("login", take);
    // This must not call back at all: even a failure would add "failed" to rooms.
    client.SendRequest("claimBonus", take);
    EXPECT_THROW(client.SendRequest("default", take), engine::Error);
    EXPECT_EQ(rooms, "9");
}
