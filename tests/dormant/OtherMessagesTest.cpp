/*
 * Compares built commands with the exact text that goes over the wire. Reconnecting also depends
 * on the login token held by CommManager.
 */
#include "dormant/common/comm/OtherMessages.h"

#include "common/comm/CommManager.h"
#include "engine/WorldTest.h"

using namespace common;

using OtherMessagesTest = WorldTest;

TEST_F(OtherMessagesTest, SayWhatTheServerExpects)
{
    EXPECT_EQ(Encoder::Encode(OtherMessages::BuildStoreAvatarBotsCommand({{"P1", "M1", 3}}, 1)),
              "CG{{{P1,M1,3}},1}");
    EXPECT_EQ(Encoder::Encode(OtherMessages::BuildStartArenaMatch(1234, "token", 56)), "SA{1234,token,56}");
    // The order of the arguments differs from the order in the message: the data come first here
    // and last on the wire.
    EXPECT_EQ(Encoder::Encode(OtherMessages::BuildSendDataCommand("data", "G", "C4")), "C100{G,C4,data}");
}

TEST_F(OtherMessagesTest, ReconnectsUnderANewTagForWhoHasSignedIn)
{
    const auto manager = engine::SceneObject::Make("comm")->Add<CommManager>();
    // Without a login token there is nothing to reconnect with, so building the command throws.
    EXPECT_THROW(OtherMessages::BuildReconnectCommand("G", "7"), engine::ArgumentError);
    manager->SetLoginToken("token");
    const std::string first = Encoder::Encode(OtherMessages::BuildReconnectCommand("G", "7"));
    // Read before another command is built, as every build makes a new tag.
    const std::string tag = OtherMessages::LatestReconnectGuid();
    EXPECT_EQ(tag.size(), 5u);
    EXPECT_EQ(first, "C8{G,7,token," + tag + "}");
    EXPECT_NE(Encoder::Encode(OtherMessages::BuildReconnectCommand("G", "7")), first);
}
