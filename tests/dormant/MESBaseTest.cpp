/*
 * Drives the rule engine in MESBase from a fixture that derives from it, answers its questions and
 * writes down what it executes. JSON rules go in through ParseMESJson, Execute picks a rule for a
 * trigger, and the overridden methods add to m_done. The condition checks and the drawing of
 * decisions are also tested directly, without any parsed rules.
 */
#include "engine/WorldTest.h"

#include "dormant/common/marketing/MESBase.h"

using namespace common;
using engine::data::Json;

class MESBaseTest : public WorldTest, protected MESBase {
protected:
    // Gives the same number for whatever operand a condition asks about, so m_balance alone
    // decides which rules hold.
    int64_t GetOperandValue(int32_t) const override { return m_balance; }
    void ExecuteDecision(const Decisions& decisions, int32_t eventId) override
    {
        m_done += "event " + std::to_string(eventId) + ": " + std::to_string(decisions.at(0).id) + " ";
    }
    void ExecuteBannerDecision(const Decisions&) override { m_done += "banners "; }

    int64_t m_balance = 0;
    std::string m_done;
};

TEST_F(MESBaseTest, TestsConditions)
{
    // Each row pairs a condition with values that must pass and values that must fail. The "-"
    // range includes both ends: 10 and 20 hold, 9 and 21 don't. "C" holds for multiples, negative
    // ones too. Its divisor -1 is a case of its own because INT64_MIN % -1 overflows in C++, and
    // divisor 0 must fail rather than divide. An unknown type fails.
    const struct {
        const char* type;
        const char* values;
        std::vector<int64_t> holds, fails;
    } cases[] = {
        {"R", R"([10,"-",20])", {10, 20}, {9, 21}},
        {"R", R"([0,">",5])", {6}, {5}},
        {"R", R"([0,"<=",5])", {5}, {6}},
        {"R", R"([0,"!",5])", {}, {5}},
        {"N", "[3]", {3}, {2}},
        {"C", "[5]", {0, 10, -10}, {7}},
        {"C", "[-1]", {7, INT64_MIN}, {}},
        {"C", "[0]", {}, {0, 7}},
        {"X", "[]", {}, {0}},
    };
    for (const auto& [type, values, holds, fails] : cases) {
        const MESCondition condition{type, 0, Json::Parse(values)};
        for (const int64_t value : holds)
            EXPECT_TRUE(condition.Validate(value)) << type << values << value;
        for (const int64_t value : fails)
            EXPECT_FALSE(condition.Validate(value)) << type << values << value;
    }
}

TEST_F(MESBaseTest, RunsTheFirstRuleThatHolds)
{
    ParseMESJson(Json::Parse(R"({"1":[
        {"des":[{"id":1,"vae":[]}],"cos":{"a":{"tye":"R","id":1,"vae":[0,"<",100]}}},
        {"des":[{"id":2,"vae":[{"aId":4,"aPm":[{"aId":2,"aPm":{"pId":"p1","ePId":"s1"}}]}]}]}],
        "2":[{"des":[]}]})"),
                 false);
    EXPECT_TRUE(Execute(TriggerLogin, false));
    // The first rule needs a value below 100. It holds at 0, but 100 < 100 is false, so the second
    // rule, which has no conditions, now runs.
    m_balance = 100;
    EXPECT_TRUE(Execute(TriggerLogin, false));
    // The second argument sends the decisions to ExecuteBannerDecision instead of ExecuteDecision.
    EXPECT_TRUE(Execute(TriggerLogin, true));
    EXPECT_FALSE(Execute(TriggerEndGame, false));
    EXPECT_FALSE(Execute(TriggerCloseCashier, false));
    EXPECT_EQ(m_done, "event 1: 1 event 1: 2 banners ");
    EXPECT_EQ(mesPackageIds.at("p1"), "s1");
    EXPECT_EQ(eventMap.at("1").at(1).decisions.at(0).marketingMaterials.at(0).childMaterials.size(), 1u);

    // With false, the parsed events join those already held; with true they replace them. An empty
    // Json changes nothing even with true, so a missing answer doesn't wipe the rules.
    ParseMESJson(Json::Parse(R"({"2":[]})"), false);
    EXPECT_EQ(eventMap.size(), 2u);
    ParseMESJson({}, true);
    EXPECT_EQ(eventMap.size(), 2u);
    ParseMESJson(Json::Parse(R"({"2":[]})"), true);
    EXPECT_EQ(eventMap.size(), 1u);
}

TEST_F(MESBaseTest, DrawsDecisions)
{
    MESSet set;
    set.decisions.resize(5);
    for (int i = 0; i < 5; ++i)
        set.decisions[i].id = i;
    // -1 asks for all decisions, and a number above five is capped at five. Collecting the ids in
    // a set shows that the drawn decisions differ: drawing one twice would leave fewer than two
    // ids.
    for (const auto& [wanted, count] : {std::pair(-1, 5u), {0, 0}, {2, 2}, {9, 5}, {-2, 0}}) {
        set.invokeDecision = wanted;
        std::set<int> ids;
        for (const auto& decision : set.GetRandomDecisions())
            ids.insert(decision.id);
        EXPECT_EQ(ids.size(), count) << wanted;
    }
}
