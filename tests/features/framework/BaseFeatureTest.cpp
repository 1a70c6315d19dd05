/*
 * Checks the helpers that features share: filling texts, showing times, counting numbers and
 * storing values. The feature under test works through a TestHost, whose user number can be
 * changed to play another player. Where the host offers no help, the waits must still end.
 */
#include "features/framework/host/TollgroveBaseFeature.h"

#include "engine/WorldTest.h"
#include "features/framework/TestHost.h"

namespace features {

namespace {

class BaseFeatureTest : public WorldTest {
protected:
    Ref<TestHost> m_host = SceneObject::Make("Host")->Add<TestHost>();
    // Members are built in the order they are declared, so m_host has to stand above this line.
    TollgroveBaseFeature m_feature{m_host->All()};
    Ref<ui::Label> m_label = SceneObject::Make("Label")->Add<ui::Label>();
};

TEST_F(BaseFeatureTest, FillsPlaceholdersInOrder)
{
    // A text ends at the first placeholder that has no token, so "A{-}B{-}C" with one token gives
    // "A1B". Spare tokens are ignored. With no tokens at all, the last case loses even its leading
    // A.
    const std::tuple<const char*, std::vector<std::string>, const char*> cases[] = {
        {"Win {-} coins", {"500"}, "Win 500 coins"},
        {"A{-}B{-}C", {"1"}, "A1B"},
        {"A{-}B", {"1", "2"}, "A1B"},
        {"A{-}{-}", {"1", "2"}, "A12"},
        {"A", {"1"}, "A"},
        {"A{-}", {}, ""},
    };
    for (const auto& [text, tokens, filled] : cases)
        EXPECT_EQ(TollgroveBaseFeature::ResolveText(text, tokens), filled) << text;
}

TEST_F(BaseFeatureTest, ShowsTheRemainingTime)
{
    // A full day still shows as hours, "24:00:00", while 172805 seconds, two days and five
    // seconds, show as days.
    const std::pair<int64_t, const char*> cases[] = {
        {59, "00:00:59"}, {86399, "23:59:59"}, {86400, "24:00:00"}, {172805, "2 days"}};
    for (const auto& [seconds, shown] : cases) {
        TollgroveBaseFeature::SetTimerText(m_label, seconds);
        EXPECT_EQ(m_label->Text(), shown);
    }
    // No time left leaves the label as it was.
    TollgroveBaseFeature::SetTimerText(m_label, 0);
    EXPECT_EQ(m_label->Text(), "2 days");
}

TEST_F(BaseFeatureTest, CountsToTheExactAmount)
{
    TollgroveBaseFeature::CountNumbers(m_label, 0, 5, 1, "+", "!");
    EXPECT_EQ(m_label->Text(), "+0!");
    m_world.Run(0.5);
    // This starts halfway through the first count and must replace it. A duration of 0 still
    // counts briefly: it is unfinished after 0.1 seconds and exact after 0.3.
    TollgroveBaseFeature::CountNumbers(m_label, 10, 9'999, 0);
    m_world.Run(0.1);
    EXPECT_NE(m_label->Text(), "9,999");
    m_world.Run(0.2);
    EXPECT_EQ(m_label->Text(), "9,999");
}

TEST_F(BaseFeatureTest, StoresValuesForEachPlayer)
{
    m_feature.SaveKeyValue("guide", true);
    // The value doesn't fit into 32 bits and is negative, so a narrower type on the way would
    // show.
    m_feature.SaveLongValue("coins", -5'000'000'000);
    EXPECT_TRUE(m_feature.LoadKeyValue("guide"));
    EXPECT_EQ(m_feature.LoadLongValue("coins"), -5'000'000'000);

    // Another player has to see the defaults, not the values stored under the same keys.
    m_host->user = 7;
    EXPECT_FALSE(m_feature.LoadKeyValue("guide"));
    EXPECT_EQ(m_feature.LoadLongValue("coins"), 0);
}

// A feature can wait for whatever the host does not provide.
TEST_F(BaseFeatureTest, EndsAtOnceWithoutTheHostsHelp)
{
    EXPECT_TRUE(m_feature.DeliverGoods(nullptr, {}).IsDone());
    EXPECT_TRUE(m_host->PlayRewardedVideoAd("F5").IsDone());
    EXPECT_TRUE(Logged("does not implement OnGoodsClaimed"));
}

}

}
