/*
 * Feeds login replies through the two stages of a login: ParseResponse turns the JSON into a
 * result object, and FillModels then writes that result to the model manager, the marketing data
 * and the experiments. Between the two the models stay as they were, so a reply that fails to
 * parse leaves them untouched. Missions and contests take another way: the reply is passed on
 * through LobbyLife::LoginAnswered and read by their own parsers. The other tests feed replies
 * with missing, broken or null parts.
 */
#include "engine/WorldTest.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/startup/LoginReply.h"
#include "support/ErrorText.h"

#include "rummy/missions/RummyMission.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/missions/MissionModelParser.h"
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
    common::MarketingData& m_marketing =
        *engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    // Each test gets its own parsed copy of the inner "login" object, which it may change before
    // parsing.
    Json m_reply = Json::Parse(loginReply)["login"];
    engine::Ref<RummyModelManager> m_models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
    engine::Ref<RummyStateController> m_state =
        engine::SceneObject::Make("State")->Add<RummyStateController>();
};

TEST_F(LoginResponseParsedTest, FillsTheHub)
{
    const auto experiments = engine::SceneObject::Make("Experiments")->Add<common::ExperimentsManager>();
    // An override that differs from the reply's value 1 for experiment 20 shows below that the
    // login really replaces it.
    experiments->OverrideValue("20", 5);

    const engine::Owner feature;
    Json heard;
    // Keeps the reply as a lobby feature receives it; the missions and contests further down are
    // parsed from this copy.
    cardGames::LobbyLife::LoginAnswered.Add(&feature, [&](const Json& reply) { heard = reply; });
    const auto login = LoginResponseParsed::ParseResponse(m_reply);
    EXPECT_FALSE(m_models->user) << "before all of it is read";
    login.FillModels();

    const auto user = m_models->GetUser();
    ASSERT_TRUE(user);
    EXPECT_EQ(user->userId, 1001);
    EXPECT_EQ(user->GetCoins(), 25000);
    EXPECT_EQ(user->GetGemBalance(), 50);
    EXPECT_EQ(user->GetLevelTotalXP(), 100);
    EXPECT_EQ(user->Nickname(), "Guest");
    // Referral codes are kept in lower case, so "REF1001" in the reply becomes "ref1001".
    EXPECT_EQ(user->GetReferralCode(), "ref1001");
    EXPECT_EQ(user->accountStatus, RummyUser::AccountStatus::Active);
    EXPECT_TRUE(user->IsNeverPlayedInAnyApp());
    EXPECT_EQ(user->deckModel->id, "0");
    EXPECT_EQ(m_models->loginToken, "a-long-random-token");
    EXPECT_EQ(experiments->GetValue("20"), 1);

    ASSERT_EQ(m_models->worlds.size(), 1u);
    EXPECT_EQ(m_models->initialRoom, "1");
    EXPECT_EQ(m_models->initialTabID, 1);
    EXPECT_EQ(m_models->initialWorldId, "1");
    // Matches are looked up by id as text, although the reply gives 7 and 4 as numbers. Game "G"
    // becomes Gin, while "C" with variant "R" becomes Kalooki51.
    const auto gin = m_models->GetSingleRummyMatch("7"), rummy51 = m_models->GetSingleRummyMatch("4");
    ASSERT_TRUE(gin && rummy51);
    EXPECT_EQ(gin->gameType, GameType::Gin);
    EXPECT_EQ(gin->buyIn, 100);
    EXPECT_EQ(gin->target, 100);
    EXPECT_TRUE(gin->world == m_models->worlds[0].get());
    EXPECT_EQ(rummy51->variant, Variant::Kalooki51);
    EXPECT_EQ(rummy51->winType, WinType::Rounds);
    // Both matches come with an empty "sSTs" list; the last test shows a filled one.
    EXPECT_FALSE(m_models->hasStarMatches);

    EXPECT_EQ(m_models->cashier->cashierPackages.at(0)->goodsList->CoinsValue(), 50000);
    const auto hourly = m_models->FindBonus(Bonus::BonusTypes::Hourly, 0);
    ASSERT_TRUE(hourly);
    EXPECT_TRUE(hourly->isEntitled);
    EXPECT_EQ(hourly->imsGoodsList->CoinsValue(), 500);
    EXPECT_TRUE(m_models->FindBonus(Bonus::BonusTypes::Daily, 0));
    EXPECT_TRUE(m_models->inventory.HasItem("101"));
    ASSERT_EQ(m_models->vouchers.size(), 1u);
    // One voucher entry with quantity 2 makes one group that counts two vouchers.
    EXPECT_EQ(m_models->vouchers[0]->Count(), 2);

    const cardGames::Missions missions = cardGames::MissionModelParser::ParseMissions(heard);
    ASSERT_EQ(missions.missions.size(), 1u);
    const auto& challenge = dynamic_cast<const RummyChallenge&>(*missions.missions[0]->challenges.at(0));
    EXPECT_EQ(challenge.chType, ChallengeType::PlayXGames);
    // The goal comes from "thd", here [3], and the pair "RR" is spelled out as "RegularRegular".
    EXPECT_EQ(challenge.TotalProgress(), 3);
    EXPECT_EQ(challenge.rummyTableFilterData->unifiedVariants, std::vector<std::string>{"RegularRegular"});
    // The reply gives the wait in seconds, 36000 or ten hours, counted from the local time. The
    // comparison is exact to the tick, so LocalNow has to give the same time here and inside
    // ParseMissions.
    const auto nextMission = DateTime::LocalNow() + TimeSpan::FromSeconds(36000);
    EXPECT_EQ(missions.nextMissionDate, nextMission.Ticks());

    const auto contests = cardGames::ContestModelParser::ParseContests(heard["cOts"]);
    ASSERT_EQ(contests.size(), 1u);
    const auto& contest = contests[0];
    EXPECT_EQ(contest->id, 3);
    EXPECT_EQ(contest->contestJackpot.prevValue, 80000);
    EXPECT_EQ(contest->contestJackpot.currValue, 90000);
    EXPECT_EQ(contest->tableFilterData->maxBuyIn, 5000);

    // The event under key "1" of the reply is the one found as Login, and its decision refers to
    // zones by id only, so the zone itself is looked up separately.
    EXPECT_EQ(m_marketing.events.at(common::IMSController::Login)->decisions.at(0).interactionZoneIds,
              std::vector<std::string>{"z1"});
    EXPECT_TRUE(m_marketing.FindIZoneById("z1"));
    EXPECT_EQ(m_marketing.bannersByLocations.at("L1").at(0)->id, "b1");
}

TEST_F(LoginResponseParsedTest, ChangesNothingWithoutAPlayer)
{
    m_reply.Remove("plr");
    EXPECT_EQ(ErrorText([&] { LoginResponseParsed::ParseResponse(m_reply); }),
              "no player info received from server");
    // The reply still holds rooms, bonuses and events, but parsing stops with an error before any
    // of them reaches the models.
    EXPECT_TRUE(m_models->worlds.empty() && m_models->bonuses.empty() && m_marketing.events.empty());

    // In maintenance a reply without a player is valid, so the same JSON now parses and only
    // reports the mode.
    m_reply.Set("mae", 1);
    EXPECT_TRUE(LoginResponseParsed::ParseResponse(m_reply).maintenanceMode);
}

TEST_F(LoginResponseParsedTest, LeavesOutOnlyWhatCannotBeRead)
{
    // Broken entries sit next to readable ones: a bare 5 among the matches, a 3 among the
    // vouchers, a 1 among the packages. Each list loses the unreadable entry and keeps the rest,
    // so match 8 and the voucher survive.
    m_reply = Json::Parse(R"({"plr":{"uId":77,"cBe":5000000000},
        "lby":{"rms":[{"tbs":[{"tes":[{"tId":"x"},{"tId":"8","gId":"C"},5]}]}]},
        "bDa":[{"bTe":6},{"bTe":1,"rGs":[5]},{"bTe":8}], "vLt":[3,{"id":"v","quy":1,"vae":10}],
        "ims":{"bPe":{"pks":[1]}}, "mGe":{"gMId":"0","gTId":"7"}})");
    const auto login = LoginResponseParsed::ParseResponse(m_reply);
    login.FillModels();
    EXPECT_EQ(m_models->user->userId, 77);
    // Five billion does not fit into 32 bits, so the balance needs a wider type all the way from
    // the JSON to the user.
    EXPECT_EQ(m_models->user->GetCoins(), 5'000'000'000);
    // The room has no "wId" and gets the id "1" instead.
    EXPECT_EQ(m_models->worlds.at(0)->id, "1");
    EXPECT_TRUE(m_models->GetSingleMatch("8"));
    EXPECT_EQ(m_models->bonuses.size(), 1u);
    EXPECT_EQ(m_models->vouchers.size(), 1u);
    EXPECT_TRUE(m_models->cashier->cashierPackages.empty());
    // The "mGe" entry is present, but with game id "0" it gives nothing to reconnect to.
    EXPECT_FALSE(login.reconnectData);
}

TEST_F(LoginResponseParsedTest, KeepsNoTokenOfThePlayer)
{
    common::FacebookController::UseCannedData();
    // Must be set before the login, because what is kept for Facebook is written while the models
    // are filled.
    engine::data::Preferences::Instance().Set("Facebook_logged_in", "true");
    LoginResponseParsed::ParseResponse(m_reply).FillModels();
    common::FacebookController::Instance()->Logout();

    auto& preferences = engine::data::Preferences::Instance();
    const Json kept = Json::Parse(preferences.Text("FacebookUserData"));
    EXPECT_EQ(kept["avr"]["n"].Text(), "Guest");
    // The avatar is the only entry kept, and it is still there after the logout. The login token
    // is neither stored with it nor written to the log.
    EXPECT_EQ(kept.Count(), 1u);
    EXPECT_FALSE(preferences.Has("AppleUserData"));
    EXPECT_FALSE(Logged("a-long-random-token"));
}

TEST_F(LoginResponseParsedTest, NullCountsAsAbsentAndTwoThresholdsAsStars)
{
    // Each null has something to fall back on: the outer "iNTn" on the player's own code, "vId" on
    // "id", and "mae" on no maintenance.
    const auto login = LoginResponseParsed::ParseResponse(Json::Parse(R"({"mae":null,"iNTn":null,
        "plr":{"uId":5,"iNTn":"CODE"},"vLt":[{"vId":null,"id":"v1","vae":100,"quy":1}],
        "lby":{"rms":[{"tbs":[{"tes":[{"tId":7,"sSTs":[{"td":20,"mr":1},{"td":40,"mr":2}]}]}]}]}})"));
    ASSERT_FALSE(login.maintenanceMode);
    EXPECT_EQ(login.user->GetReferralCode(), "code");
    EXPECT_EQ(login.vouchers.at(0)->vouchers.at(0).id, "v1");
    login.FillModels();
    // The match has two thresholds in "sSTs", at 20 and 40, which is enough to count as a star
    // match.
    EXPECT_TRUE(m_models->hasStarMatches);
}
