/*
 * Feeds a written reply to the reader of the command that claims all challenges, and checks that
 * the prizes stay separate and in the reply's order.
 */
#include "dormant/cardGames/comm/OtherCommands.h"

#include "engine/WorldTest.h"
#include "support/TestModels.h"

using namespace cardGames;
using engine::data::Json;

class OtherCommandsTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(OtherCommandsTest, AllChallengesAtOnceBringWhatEachIsWorth)
{
    // The balance of 3e9 doesn't fit into 32 bits, so a narrower number on the way would spoil it.
    const auto claim = OtherCommands::ClaimChallenges("11").read(Json::Parse(
        R"({"cBe":3e9,"cPs":[{"oId":2,"rGs":[{"gTe":"C","quy":5}]},{"oId":1,"rGs":[{"gTe":"C","quy":7}]}]})"));
    EXPECT_EQ(claim.newCoinsBalance, 3'000'000'000);
    ASSERT_EQ(claim.imsGoodsList.size(), 2u);
    EXPECT_EQ(claim.imsGoodsList[0].challengeIndex, 2);
    EXPECT_EQ(claim.imsGoodsList[1].imsGoodsList->CoinsValue(), 7);
}
