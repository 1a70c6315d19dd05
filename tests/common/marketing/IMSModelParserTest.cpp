/*
 * Feeds marketing data as JSON text to the parser and checks what it leaves in a MarketingData.
 * Take parses into the one m_data of the test, so later calls add to or change what earlier ones
 * brought. Zones are then looked up by id, and banners through their location.
 */
#include "engine/WorldTest.h"

#include "common/marketing/IMSModelParser.h"

using namespace common;
using common::IMSModelParser;
using engine::data::Json;

class IMSModelParserTest : public WorldTest {
protected:
    bool Take(std::string_view ims) { return IMSModelParser::ParseIMSData(Json::Parse(ims), m_data); }
    // Joins the ids in the stored order. A location without an entry gives "none", so it differs
    // from an entry whose list is empty, which would give "".
    std::string Banners(const std::string& location) const
    {
        std::string ids;
        if (const auto found = m_data.bannersByLocations.find(location);
            found != m_data.bannersByLocations.end()) {
            for (const auto& zone : found->second)
                ids += zone->id;
            return ids;
        }
        return "none";
    }

    MarketingData m_data;
};

TEST_F(IMSModelParserTest, ReadsAnEventWithItsZones)
{
    EXPECT_FALSE(Take(R"({"evs":{"12":{
        "des":[{"id":1,"iZs":["z1","z2"]},{"id":2,"wet":5,"vae":{"pId":7}}],
        "iZMp":{"z1":{"tId":"PO","src":"offers/po1","iBe":1,"cBn":"N","trg":{"cEe":1},
            "acn":{"id":2,"vas":[{"vae":"p1","ePId":"store.p1"},{"vae":"p2"}]},
            "dCt":{"cot":[{"cot":4.99}]},"oPs":{"diceId":3},"uLt":{"cot":1,"max":3},"chn":["z2"]}}}}})"));

    const auto& event = *m_data.events.at(marketing::Event::BonusAward);
    ASSERT_EQ(event.decisions.size(), 2u);
    EXPECT_EQ(event.decisions[0].interactionZoneIds, (std::vector<std::string>{"z1", "z2"}));
    // Each decision carries the event under whose key, here "12", it was read.
    EXPECT_EQ(event.decisions[0].imsEvent, marketing::Event::BonusAward);
    // An action value that is not written stays absent and is not a default object.
    EXPECT_FALSE(event.decisions[0].actionValue);
    EXPECT_EQ(event.decisions[1].actionValue->planId, 7);

    const auto zone = m_data.FindIZoneById("z1");
    ASSERT_TRUE(zone);
    EXPECT_EQ(zone->templateId, "PO");
    // A 1 counts as true, and a flag that is not written, such as the one for impressions, is
    // false.
    EXPECT_TRUE(zone->isAssetBundle && zone->trackClicks && !zone->trackImpressions && !zone->isBanner);
    EXPECT_EQ(zone->dynamicContent.content.at(0)["cot"].Text(), "4.99");
    EXPECT_EQ(zone->OptionalParam("diceId"), "3");
    EXPECT_FALSE(zone->OptionalParam("videoUrl"));
    EXPECT_EQ(zone->useLimit->max, 3);
    // A package without a store id is still listed, with an empty one.
    EXPECT_EQ(m_data.packageIds, (std::map<std::string, std::string>{{"p1", "store.p1"}, {"p2", ""}}));
}

TEST_F(IMSModelParserTest, LeavesOutOnlyWhatCannotBeRead)
{
    // One broken zone sits inside an event and one outside; each is dropped alone, and its
    // neighbour in the same map is still read.
    Take(R"({"evs":{"1":{"iZMp":{"bad":{"dCt":{"cot":[5]}},"good":{}}}},
             "iZMp":{"worse":{"acn":{"id":2,"vas":["p1"]}},"fine":{"uLt":{"cot":1}}}})");
    ASSERT_EQ(m_data.InteractionZones().size(), 2u);
    EXPECT_TRUE(m_data.FindIZoneById("good"));
    const auto zone = m_data.FindIZoneById("fine");
    // A use limit without a maximum is treated as no limit at all.
    EXPECT_FALSE(zone->useLimit || zone->viewLimit);
    EXPECT_EQ(zone->action.id, marketing::Action{});
    EXPECT_TRUE(Logged("Left out a marketing zone that cannot be read: dynamic content that is no object"));
}

TEST_F(IMSModelParserTest, FilesBannersByPlace)
{
    Take(R"({"iZMp":{
        "a":{"mTe":"B","lon":"H1"}, "b":{"mTe":"B","lon":"H1"}, "c":{"mTe":"B"}, "d":{"lon":"H2"},
        "e":{"mTe":"B","lon":"L1","orr":1}, "f":{"mTe":"B","lon":"L1","orr":5},
        "g":{"mTe":"B","lon":"L1","orr":3}}})");
    // At H1 "b" pushes out "a", while L1 keeps several, sorted by "orr" from high to low: f has 5,
    // g 3 and e 1.
    EXPECT_EQ(Banners("H1"), "b") << "the newest alone";
    EXPECT_EQ(Banners(""), "c");
    // "d" has a location but no type "B", so it is not filed as a banner.
    EXPECT_EQ(Banners("H2"), "none");
    EXPECT_EQ(Banners("L1"), "fge");

    // The second "e" replaces the first and is sorted anew: 9 puts it before f with 5 and g with
    // 3.
    Take(R"({"iZMp":{"e":{"mTe":"B","lon":"L1","orr":9}}})");
    EXPECT_EQ(Banners("L1"), "efg");
    EXPECT_EQ(m_data.InteractionZones().size(), 7u) << "a known id takes its old place";

    // Removing an unknown id gives false, and removing known banners gives true.
    EXPECT_FALSE(Take(R"({"rIZs":["x"]})"));
    EXPECT_TRUE(Take(R"({"rIZs":["b","f"]})"));
    EXPECT_EQ(Banners("H1"), "none");
    EXPECT_EQ(Banners("L1"), "eg");
    // Removal takes the zone out of the banners only; it can still be found by its id.
    EXPECT_TRUE(m_data.FindIZoneById("b"));

    m_data.ClearEvents();
    EXPECT_EQ(Banners("L1"), "none");
    EXPECT_TRUE(m_data.InteractionZones().empty());
    // An id can be used again after clearing, so no trace of the old zone may stand in its way.
    Take(R"({"iZMp":{"e":{}}})");
    EXPECT_TRUE(m_data.FindIZoneById("e"));
}

TEST_F(IMSModelParserTest, WritesActionValuesForRequests)
{
    const auto value = IMSModelParser::ParseActionValue(Json::Parse(R"({"vae":"p1","ePId":"s","eDa":"x"})"));
    EXPECT_EQ(IMSModelParser::SerializeActionValue(value.get()).Write(), R"({"vae":"p1","eDa":"x"})");
    EXPECT_TRUE(IMSModelParser::SerializeActionValue(nullptr).IsNull());
}
