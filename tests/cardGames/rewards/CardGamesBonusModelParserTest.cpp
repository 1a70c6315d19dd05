/*
 * Checks which bonus CardGamesBonusModelParser makes of a JSON message and which coins it finds
 * there. The bTe number picks the kind of bonus, and a kind that is not taken gives null. The
 * table covers the coins; the invite bonus is checked apart, because its inviters are reached
 * through a cast to InviteBonus.
 */
#include "engine/WorldTest.h"
#include "support/TestModels.h"

#include "cardGames/rewards/CardGamesBonusModelParser.h"

using namespace cardGames;
using cardGames::CardGamesBonusModelParser;
using engine::data::Json;

class CardGamesBonusModelParserTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(CardGamesBonusModelParserTest, ReadsBonuses)
{
    using Amounts = std::vector<int64_t>;
    const struct {
        const char* bonus;
        // An empty optional means that no bonus comes back, as for 6 and 999, while an empty
        // Amounts, as for 20, means a bonus without coins. For 11 the goods in rGs win over cGs:
        // 7, not 300.
        std::optional<Amounts> coins;
    } cases[] = {
        {R"({"bTe":5,"cGs":500})", Amounts{500}},
        {R"({"bTe":5,"cGs":[100,200]})", Amounts{100, 200}},
        {R"({"bTe":5})", Amounts{0}},
        {R"({"bTe":11,"cGs":[300]})", Amounts{300}},
        {R"({"bTe":11,"cGs":[300],"rGs":[{"gTe":"C","quy":7}]})", Amounts{7}},
        {R"({"bTe":12,"cGs":[1,2]})", Amounts{1, 2}},
        {R"({"bTe":20})", Amounts{}},
        {R"({"bTe":6})", {}},
        {R"({"bTe":999})", {}},
    };
    for (const auto& [json, coins] : cases) {
        const auto bonus = CardGamesBonusModelParser::ParseBonus(Json::Parse(json));
        ASSERT_EQ(bool(bonus), coins.has_value()) << json;
        if (bonus) {
            EXPECT_EQ(bonus->imsGoodsList->coins, *coins) << json;
            EXPECT_EQ(int(bonus->Type()), Json::Parse(json)["bTe"].Int());
        }
    }

    const auto invite = CardGamesBonusModelParser::ParseBonus(Json::Parse(
        R"({"bTe":10,"iEd":2,"eUD":[{"uky":5,"avr":{"n":"Ann","d":"1|0|0|||||||"}},{"uky":6}]})"));
    const auto& inviters = dynamic_cast<const common::InviteBonus&>(*invite).inviters;
    EXPECT_FALSE(invite->isEntitled);
    ASSERT_EQ(inviters.size(), 2u);
    EXPECT_EQ(inviters[0]->Nickname(), "Ann");
    // The second inviter has no avr and is kept with its id all the same.
    EXPECT_EQ(inviters[1]->userId, 6);
}
