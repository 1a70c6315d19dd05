#include "engine/WorldTest.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/startup/LoginReply.h"
#include "support/ErrorText.h"

#include "rummy/missions/RummyMission.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "cardGames/contests/Contest.h"
#include "common/services/ExperimentsManager.h"

#include "common/platform/signIn/FacebookController.h"
#include "engine/data/Preferences.h"
#include "rummy/services/RummyStateController.h"

using namespace rummy;
using common::Bonus;
using engine::data::DateTime;
using engine::data::Json;
using engine::data::TimeSpan;
using rummy::LoginResponseParsed;

class LoginResponseParsedTest : public WorldTest {
protected:
    common::MarketingData& marketing =
        *engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    Json reply = Json::Parse(loginReply)["login"];
    engine::Ref<RummyModelManager> models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
    engine::Ref<RummyStateController> state = engine::SceneObject::Make("State")->Add<RummyStateController>();
};

TEST_F(LoginResponseParsedTest, FillsTheHub)
{
    const auto experiments = engine::SceneObject::Make("Experiments")->Add<common::ExperimentsManager>();
    experiments->OverrideValue("20", 5);

    const auto login = LoginResponseParsed::ParseResponse(reply);
    EXPECT_FALSE(models->m_user) << "before all of it is read";
    login.FillModels();

    const auto user = models->GetUser();
    ASSERT_TRUE(user);
    EXPECT_EQ(user->m_user_id, 1001);
    EXPECT_EQ(user->GetCoins(), 25000);
    EXPECT_EQ(user->GetGemBalance(), 50);
    EXPECT_EQ(user->GetLevelTotalXP(), 100);
    EXPECT_EQ(user->Nickname(), "Guest");
    EXPECT_EQ(user->GetReferralCode(), "ref1001");
    EXPECT_EQ(user->m_account_status, RummyUser::AccountStatus::Active);
    EXPECT_TRUE(user->IsNeverPlayedInAnyApp());
    EXPECT_EQ(user->DeckModel->ID, "0");
    EXPECT_EQ(models->LoginToken, "a-long-random-token");
    EXPECT_EQ(experiments->GetValue("20"), 1);

    ASSERT_EQ(models->m_worlds.size(), 1u);
    EXPECT_EQ(models->InitialRoom, "1");
    EXPECT_EQ(models->InitialTabID, 1);
    EXPECT_EQ(models->m_initialWorldId, "1");
    const auto gin = models->GetSingleRummyMatch("7"), rummy51 = models->GetSingleRummyMatch("4");
    ASSERT_TRUE(gin && rummy51);
    EXPECT_EQ(gin->GameType, GameType::Gin);
    EXPECT_EQ(gin->m_buy_in, 100);
    EXPECT_EQ(gin->Target, 100);
    EXPECT_TRUE(gin->World == models->m_worlds[0].get());
    EXPECT_EQ(rummy51->Variant, Variant::Kalooki51);
    EXPECT_EQ(rummy51->WinType, WinType::Rounds);
    EXPECT_FALSE(models->HasStarMatches);

    EXPECT_EQ(models->m_cashier->m_cashier_packages.at(0)->m_goodsList->CoinsValue(), 50000);
    const auto hourly = models->FindBonus(Bonus::BonusTypes::Hourly, 0);
    ASSERT_TRUE(hourly);
    EXPECT_TRUE(hourly->isEntitled);
    EXPECT_EQ(hourly->iMSGoodsList->CoinsValue(), 500);
    EXPECT_TRUE(models->FindBonus(Bonus::BonusTypes::Daily, 0));
    EXPECT_TRUE(models->m_inventory.HasItem("101"));
    ASSERT_EQ(models->m_vouchers.size(), 1u);
    EXPECT_EQ(models->m_vouchers[0]->Count(), 2);

    ASSERT_EQ(models->DailyMissionChallenges.size(), 1u);
    const auto& challenge = dynamic_cast<const RummyChallenge&>(*models->DailyMissionChallenges[0]);
    EXPECT_EQ(challenge.m_ch_type, ChallengeType::Play_X_Games);
    EXPECT_EQ(challenge.TotalProgress(), 3);
    EXPECT_EQ(challenge.m_rummyTableFilterData->UnifiedVariants, std::vector<std::string>{"RegularRegular"});
    const auto nextMission = DateTime::LocalNow() + TimeSpan::FromSeconds(36000);
    EXPECT_EQ(login.missions.next_mission_date, nextMission.Ticks());

    const auto contest = models->m_contestList->HighestPrizeOngoingContest();
    ASSERT_TRUE(contest);
    EXPECT_EQ(contest->m_id, 3);
    EXPECT_EQ(contest->m_contest_jackpot.m_prev_value, 80000);
    EXPECT_EQ(contest->m_contest_jackpot.m_curr_value, 90000);
    EXPECT_EQ(contest->m_tableFilterData->m_maxBuyIn, 5000);

    EXPECT_EQ(marketing.events.at(common::IMSController::EVENT_LOGIN)->decisions.at(0).interactionZoneIds,
              std::vector<std::string>{"z1"});
    EXPECT_TRUE(marketing.FindIZoneById("z1"));
    EXPECT_EQ(marketing.bannersByLocations.at("L1").at(0)->id, "b1");
}

TEST_F(LoginResponseParsedTest, ChangesNothingWithoutAPlayer)
{
    reply.Remove("plr");
    EXPECT_EQ(ErrorText([&] { LoginResponseParsed::ParseResponse(reply); }),
              "no player info received from server");
    EXPECT_TRUE(models->m_worlds.empty() && models->bonuses.empty() && marketing.events.empty());

    reply.Set("mae", 1);
    EXPECT_TRUE(LoginResponseParsed::ParseResponse(reply).maintenanceMode);
}

TEST_F(LoginResponseParsedTest, LeavesOutOnlyWhatCannotBeRead)
{
    reply = Json::Parse(R"({"plr":{"uId":77,"cBe":5000000000},
        "lby":{"rms":[{"tbs":[{"tes":[{"tId":"x"},{"tId":"8","gId":"C"},5]}]}]},
        "bDa":[{"bTe":6},{"bTe":1,"rGs":[5]},{"bTe":8}], "vLt":[3,{"id":"v","quy":1,"vae":10}],
        "msns":[{"mId":"1","chs":[{"gVs":["R"]}]},{"mId":"2","mTe":3},{"mId":"2","mTe":4},{}],
        "mAGs":null, "ims":{"bPe":{"pks":[1]}}, "cAd":[{"ctId":1,"pre":0},{"ctId":2,"pre":9}],
        "mGe":{"gMId":"0","gTId":"7"}})");
    const auto login = LoginResponseParsed::ParseResponse(reply);
    login.FillModels();
    EXPECT_EQ(models->m_user->m_user_id, 77);
    EXPECT_EQ(models->m_user->GetCoins(), 5'000'000'000);
    EXPECT_EQ(models->m_worlds.at(0)->m_id, "1");
    EXPECT_TRUE(models->GetSingleMatch("8"));
    EXPECT_EQ(models->bonuses.size(), 1u);
    EXPECT_EQ(models->m_vouchers.size(), 1u);
    ASSERT_EQ(models->m_missions.size(), 1u);
    EXPECT_EQ(models->m_missions[0]->m_missionType, RummyMission::MissionTypes::PurchaseAndPlay);
    EXPECT_TRUE(models->m_cashier->m_cashier_packages.empty());
    EXPECT_EQ(login.contests_to_claim_list.size(), 1u);
    EXPECT_FALSE(login.reconnectData);
    EXPECT_EQ(login.missions.next_mission_date, -1);
}

TEST_F(LoginResponseParsedTest, KeepsNoTokenOfThePlayer)
{
    common::FacebookController::UseCannedData();
    engine::data::Preferences::Instance().Set("Facebook_logged_in", "true");
    LoginResponseParsed::ParseResponse(reply).FillModels();
    common::FacebookController::Instance()->Logout();

    auto& preferences = engine::data::Preferences::Instance();
    const Json kept = Json::Parse(preferences.Text("FacebookUserData"));
    EXPECT_EQ(kept["avr"]["n"].Text(), "Guest");
    EXPECT_EQ(kept.Count(), 1u);
    EXPECT_FALSE(preferences.Has("AppleUserData"));
    EXPECT_FALSE(Logged("a-long-random-token"));
}

TEST_F(LoginResponseParsedTest, NullCountsAsAbsentAndTwoThresholdsAsStars)
{
    const auto login = LoginResponseParsed::ParseResponse(Json::Parse(R"({"mae":null,"iNTn":null,
        "plr":{"uId":5,"iNTn":"CODE"},"vLt":[{"vId":null,"id":"v1","vae":100,"quy":1}],
        "lby":{"rms":[{"tbs":[{"tes":[{"tId":7,"sSTs":[{"td":20,"mr":1},{"td":40,"mr":2}]}]}]}]}})"));
    ASSERT_FALSE(login.maintenanceMode);
    EXPECT_EQ(login.user->GetReferralCode(), "code");
    EXPECT_EQ(login.vouchers.at(0)->m_vouchers.at(0).m_id, "v1");
    login.FillModels();
    EXPECT_TRUE(models->HasStarMatches);
}
