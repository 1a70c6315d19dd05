/*
 * Checks the encoded text of the commands that the game sends. The fields carry no names, so their
 * order is all that tells them apart.
 */
#include "common/comm/CommandsBuilder.h"

#include "engine/WorldTest.h"

using namespace common;

namespace {

using CommandsBuilderTest = WorldTest;

TEST_F(CommandsBuilderTest, WritesWhatTheServerExpects)
{
    const auto bots = CommandsBuilder::GenerateStoreBotsParam({{"P1", "M1", 3}, {"P2", "M2", 5}});
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildConnectTableCommand(1234, "token", 56, false, bots)),
              "C1{1234,token,56,0,{{P1,M1,3},{P2,M2,5}}}");
    // Without bots the field stays in place as an empty list, so the command has five fields
    // either way.
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildConnectTableCommand(1234, "token", 56, true, {})),
              "C1{1234,token,56,1,{}}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildRematchCommand("G", false, false)), "CE{G,0,0}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildGetOppoStats("G", 7)), "CI{G,7}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildQuitCommand("G")), "C7{G}");
}

}
