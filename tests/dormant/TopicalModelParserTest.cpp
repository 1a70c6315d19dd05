/*
 * Feeds replies to the topical parser and checks what it writes into a Topical that already
 * exists. The first test sends several replies to one model, so the later ones show what a reply
 * leaves unchanged. The second sends damaged replies, each to a fresh model.
 */
#include "dormant/cardGames/topicals/TopicalModelParser.h"
#include "support/Spoiler.h"

#include "engine/WorldTest.h"
#include "support/ErrorText.h"

using namespace cardGames;
using engine::data::Json;

using TopicalModelParserTest = WorldTest;

TEST_F(TopicalModelParserTest, GoesOnToTheNextChest)
{
    Topical topical;
    topical.possibleLootBoxes.resize(2);
    topical.possibleLootBoxes[1].bundleAddr = "chests/2";
    // The chest's number counts from 1, so 2 selects index 1. The checkpoints come as 3, 1, 2 and
    // are sorted by id.
    TopicalModelParser::ParseTopicalProgressData(
        Json::Parse(R"({"iBe":5,"sAId":2,"pBe":9,"tPCs":[{"cOId":3,"cSTs":"C"},{"cOId":1},{"cOId":2}]})"),
        topical);
    EXPECT_EQ(topical.activeLootBox.bundleAddr, "chests/2");
    std::vector<int> ids;
    for (const auto& checkpoint : topical.topicalProgressPoints)
        ids.push_back(checkpoint.id);
    EXPECT_EQ(ids, (std::vector{1, 2, 3}));

    // This reply has no checkpoints, so the old three stay. The balance stays 9 although 1 is
    // sent.
    TopicalModelParser::ParseTopicalProgressData(Json::Parse(R"({"iBe":6,"sAId":1,"pBe":1})"), topical);
    EXPECT_EQ(topical.topicalPoints, 6);
    EXPECT_EQ(topical.topicalProgressBarBalance, 9);
    EXPECT_EQ(topical.topicalProgressPoints.size(), 3u);

    // With two chests, 0 and 3 are the nearest numbers outside the range.
    for (const int chest : {0, 3})
        EXPECT_EQ(ErrorText([&] {
                      TopicalModelParser::ParseTopicalProgressData(Json::Object({{"sAId", chest}}), topical);
                  }),
                  "a chest that the topical event does not have");
    EXPECT_EQ(topical.topicalPoints, 6);
}

TEST(TopicalReplies, SurvivesSpoiltReplies)
{
    Spoiler spoiler(R"({"cGTs":[{"gTe":"T"}],"tPCs":[{"cOId":2,"gLt":[]},{"cOId":1}]})", 7);
    for (int round = 0; round < 2000; ++round) {
        Topical topical;
        topical.possibleLootBoxes.resize(2);
        const std::string reply = spoiler.Next();
        // An exception other than engine::Error leaves the loop and fails the test; the trace
        // names the reply when an expectation fails.
        SCOPED_TRACE(reply);
        try {
            TopicalModelParser::ParseTopicalProgressData(engine::data::Json::TryParse(reply), topical);
        } catch (const engine::Error&) {
            // It may refuse a reply.
        }
    }
}
