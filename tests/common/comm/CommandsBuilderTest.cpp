#include "common/comm/CommandsBuilder.h"

#include "common/comm/CommManager.h"
#include "engine/WorldTest.h"

using namespace common;

namespace {

using CommandsBuilderTest = WorldTest;

TEST_F(CommandsBuilderTest, WritesWhatTheServerExpects)
{
    const auto bots = CommandsBuilder::GenerateStoreBotsParam({{"P1", "M1", 3}, {"P2", "M2", 5}});
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildConnectTableCommand(1234, "token", 56, false, bots)),
              "C1{1234,token,56,0,{{P1,M1,3},{P2,M2,5}}}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildConnectTableCommand(1234, "token", 56, true, {})),
              "C1{1234,token,56,1,{}}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildRematchCommand("G", false, false)), "CE{G,0,0}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildStoreAvatarBotsCommand({{"P1", "M1", 3}}, 1)),
              "CG{{{P1,M1,3}},1}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildStartArenaMatch(1234, "token", 56)), "SA{1234,token,56}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildSendDataCommand("data", "G", "C4")), "C100{G,C4,data}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildGetOppoStats("G", 7)), "CI{G,7}");
    EXPECT_EQ(Encoder::Encode(CommandsBuilder::BuildQuitCommand("G")), "C7{G}");
}

TEST_F(CommandsBuilderTest, ReconnectsUnderANewTagForWhoHasSignedIn)
{
    const auto manager = engine::SceneObject::Make("comm")->Add<CommManager>();
    EXPECT_THROW(CommandsBuilder::BuildReconnectCommand("G", "7"), engine::ArgumentError);
    manager->SetLoginToken("token");
    const std::string first = Encoder::Encode(CommandsBuilder::BuildReconnectCommand("G", "7"));
    const std::string tag = CommandsBuilder::LatestReconnectGuid();
    EXPECT_EQ(tag.size(), 5u);
    EXPECT_EQ(first, "C8{G,7,token," + tag + "}");
    EXPECT_NE(Encoder::Encode(CommandsBuilder::BuildReconnectCommand("G", "7")), first);
}

}
