/*
 * Signs a guest in and lets the game's client code read the reply, then compares the models it
 * fills with the server's own values. Afterwards it claims a bonus and checks the new balance in
 * the same way.
 */
#include "engine/WorldTest.h"
#include "support/WireClient.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "common/models/ModelParser.h"

namespace server {

// Runs the game's own parsers on the server's replies. The two implement the protocol independently, and must
// agree.
class RepliesTest : public WorldTest {
protected:
    // The client is built from the server and so must be declared after it.
    LocalServer m_server;
    WireClient m_client{m_server};
    engine::Ref<rummy::RummyModelManager> m_models =
        engine::SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
    engine::Ref<rummy::RummyStateController> m_state =
        engine::SceneObject::Make("State")->Add<rummy::RummyStateController>();
};

TEST_F(RepliesTest, FillTheLobbyOfAGuest)
{
    using common::Bonus;

    const Json reply = m_client.SignIn(Json::Object({{"dId", "phone"}}));
    rummy::LoginResponseParsed::ParseResponse(reply).FillModels();

    ASSERT_TRUE(m_models->user);
    EXPECT_EQ(m_models->user->userId, m_client.player);
    // A new guest has the coins of a default Player, so the start amount is not repeated here.
    EXPECT_EQ(m_models->user->GetCoins(), Player().coins);
    EXPECT_TRUE(m_models->user->IsNeverPlayedInAnyApp());
    EXPECT_EQ(m_models->loginToken, m_client.token);
    EXPECT_TRUE(m_models->cashier);

    size_t tables = 0;
    for (const Json& room : reply["lby"]["rms"]) {
        for (const Json& page : room["tbs"]) {
            for (const Json& table : page["tes"]) {
                EXPECT_TRUE(m_models->GetSingleMatch(table["tId"].Text())) << table.Write();
                ++tables;
            }
        }
    }
    // Guards the loops above: a reply without tables would otherwise pass unchecked.
    EXPECT_GT(tables, 0u);
    // These texts are looked for in the log, because a parser may complain there and still fill
    // the models.
    for (const std::string complaint :
         {"Left out", "by the unknown type", "a regular one", "No Games Played"})
        EXPECT_FALSE(Logged(complaint)) << complaint;

    const auto bonus = m_models->FindBonus(Bonus::BonusTypes::Hourly, 0);
    ASSERT_TRUE(bonus && bonus->isEntitled);
    const Json claim = m_client.Ask("/api/claimBonus", Json::Object({{"bTe", int(bonus->Type())}}));
    const auto awarded = common::ModelParser::ParseBonusAwarded(claim["bAd"]);
    EXPECT_EQ(awarded.type, bonus->Type());
    // The reply to the claim is only parsed for the award, so the model still has the balance from
    // before. Adding the award must give the server's new one: 1,000 and an award of 50 would have
    // to make 1,050.
    EXPECT_EQ(m_models->user->GetCoins() + awarded.goodsList->CoinsValue(), claim["cBe"].Long());
}

}
