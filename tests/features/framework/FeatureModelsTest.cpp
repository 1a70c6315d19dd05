/*
 * Checks how feature data is read from JSON replies and from positional messages, and what becomes
 * of absent or malformed parts. Some faults yield empty or zero values, some are only logged, and
 * a table configuration that isn't a list throws.
 */
#include "features/framework/content/FeatureModels.h"

#include "engine/WorldTest.h"
#include "features/framework/content/TablePlanConfigModel.h"

namespace features {

namespace {

CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

TEST(FeatureModelsTest, PathsThatWereNotSentAreEmpty)
{
    // Puts a space between the five paths, so an empty one shows as a doubled or trailing space:
    // "a b  i j" has no button bundle.
    const auto shown = [](const AssetsPaths& paths) {
        return Format("{0} {1} {2} {3} {4}", paths.loungePath, paths.ingamePath, paths.buttonBundlePath,
                      paths.iconImagePath, paths.buttonImagePath);
    };
    EXPECT_EQ(shown(AssetsPaths::Parse(Json::Parse(R"({"bAs":["a","b"],"iAs":["i","j"]})"))), "a b  i j");
    EXPECT_EQ(shown(AssetsPaths::Parse(Json::Parse(R"({"bAs":["a"],"iAs":7})"))), "a    ");
    EXPECT_EQ(
        shown(BaseFeatureParser::ParseAssetPaths(List({List({"a", "b", "c", "d"}), List({"i", "j", "k"})}))),
        "a b c i j");
    EXPECT_EQ(shown(BaseFeatureParser::ParseAssetPaths(List({List({"a"}), List({})}))), "a    ");
}

TEST_F(WorldTest, OneUnreadableDateClearsAll)
{
    const int64_t later = 2'500'000'000; // after January 2038
    // The last two arguments are positions in the message: 2 holds the start, 5, and 3 holds the
    // end. No position is given for the preview, so it stays 0.
    const auto dates = BaseFeatureParser::ParseFeatureDates(MMessage("BP", {0, 1, 5, later}), 2, 3);
    EXPECT_EQ(dates.startDate, 5);
    EXPECT_EQ(dates.endDate, later);
    EXPECT_EQ(dates.previewDate, 0);
    EXPECT_EQ(BaseFeatureParser::ParseFeatureDates(MMessage("BP", {0, 1, 5, "soon"}), 2, 3).startDate, 0);
}

TEST(FeatureModelsTest, TheProgressOfAStageIsLimited)
{
    // A threshold of 0 counts as reached, which avoids dividing by it. Otherwise the ratio is kept
    // between 0 and 1: 12 of 10 gives 1, and -2 gives 0.
    for (const auto& [threshold, balance, progress] :
         {std::tuple{0, 0, 1.0F}, {10, 5, 0.5F}, {10, 12, 1.0F}, {10, -2, 0.0F}})
        EXPECT_EQ((AwardDataModel{.stageThreshold = threshold, .gameItemsBalance = balance}.Progress()),
                  progress);
}

TEST_F(WorldTest, ReadsWhatTablesGive)
{
    const auto model = TablePlanConfigModel::Parse(Json::Parse(
        R"([{"dFr":{"gMe":"gin","min":500,"ftr":1.5},"eGs":[{"eId":13,"itms":2},{"eId":13,"itms":9}]},{}])"));
    ASSERT_EQ(model.configs.size(), 2u);
    EXPECT_EQ(model.configs[0].itemsFactor, 1.5F);
    // Event 13 is listed twice, with 2 and 9, and the first entry is the one found.
    EXPECT_EQ(model.configs[0].GetEvent(13)->itemValue, 2);
    EXPECT_FALSE(model.configs[0].GetEvent(7));
    EXPECT_EQ(model.tableFilterData[0].minBuyIn, 500);
    EXPECT_EQ(model.tableFilterData[1], TableFilterData());
    EXPECT_THROW(TablePlanConfigModel::Parse(Json::Object()), Error);

    const auto table = List({100, 5000, List({}), "1.5", List({List({13, 7, 2}), List({""})}), "1"});
    const auto sent = TablePlanConfigModel::Parse(MMessage("BC", {0, 4, List({table})}), "Bingo");
    EXPECT_EQ(sent.planId, 4);
    ASSERT_EQ(sent.configs.size(), 1u);
    // The entry that holds just an empty text is dropped, so one of the two events remains.
    EXPECT_EQ(sent.configs[0].gameEvents.size(), 1u);
    EXPECT_EQ(sent.configs[0].GetEvent(13)->itemValue, 2);
    EXPECT_EQ(sent.configs[0].specialTableType, SpecialTableType::OnlySpecial);
    TablePlanConfigModel::Parse(MMessage("BC", {0, 4, List({})}), "Bingo");
    EXPECT_TRUE(Logged("Bingo: the message lists no tables"));
}

}

}
