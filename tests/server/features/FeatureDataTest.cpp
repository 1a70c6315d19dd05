// A season runs to its end by the data with which it has begun.
#include "server/features/Seasons.h"
#include "server/match/MatchTest.h"
#include "server/services/Service.h"
#include "support/AllFeatures.h"
#include "support/ChangedData.h"

#include <algorithm>
#include <optional>

namespace server {

namespace {

// The server is started again with the saved accounts, at whatever time.
class FeatureDataTest : public ChangedData {
protected:
    static constexpr int64_t firstStart = 1'800'000'000;

    // Restarts the server with the accounts and data files as they are now. The old server has to
    // be gone before the new one opens the same accounts, and the client is made anew because the
    // old one belongs to the old server. The account is created at the first start only, while
    // m_player is still 0.
    void Start(int64_t time)
    {
        m_server.reset();
        m_server.emplace(LocalServer::Options{.accounts = Folder() + "/accounts.json",
                                              .features = m_features,
                                              .clock = Clock::Manual(time),
                                              .seed = 7,
                                              .ownThread = false});
        if (!m_player)
            m_player = m_server->CreateAccount("phone", {.level = 18, .coins = 0});
        m_client.emplace(*m_server);
        SignIn();
    }
    void SignIn() { m_login = m_client->SignIn(Json::Object({{"dId", "phone"}})); }
    void ChangeRecord(const char* name, const std::function<void(Json&)>& change)
    {
        m_server->Change(m_player, [&](Player& player) { change(player.records[name]); });
    }
    Json Ask(const std::string& path, const Json& body = Json::Object()) const
    {
        return m_client->Ask(path, body);
    }
    Json Plan() const { return Ask("/services/battlepass/getActivePlan"); }
    // Returns the coins that wait for the player, or -1.
    int64_t CoinsOwedBy(const std::string& service) const
    {
        // An entry without coins gives 0, which differs from the -1 for no entry at all.
        for (const Json& entry : m_login["lOs"]["lst"])
            if (entry["org"].Text() == service)
                return Wallet::CoinsIn(entry["gLt"]);
        return -1;
    }
    // Gives the season that runs at the time, or the next one if the time falls in a pause. It
    // reads the files as they are, so the tests call it before they change the data.
    static Season SeasonOf(const char* feature, int64_t time)
    {
        const Seasons seasons(ReadData(std::string(feature) + ".json"));
        const Season season = seasons.At(time);
        return season.IsRunning(time) ? season : seasons.After(season, -1);
    }
    // Halves all coins among the prizes of the road, and asks for a higher level and longer seasons.
    static void ChangeRoad()
    {
        // The halves are cut to whole coins, and goods other than coins stay. Level 25 is above
        // the player's 18, so the new data by themselves would close the feature to this player.
        const Json data = ReadData("battlePass.json");
        Json steps = Json::Array();
        for (Json step : data["steps"]) {
            for (const char* row : {"free", "paid"})
                if (step[row]["gTe"].Text() == "C")
                    step.Set(row, Json(step[row]).Set("quy", step[row]["quy"].Long() / 2));
            steps.Add(step);
        }
        Write("battlePass", Json(data).Set("steps", steps).Set("level", 25).Set("hours", 700));
    }
    // Adds up the first steps, as many as are reached, in the given rows. Results can be
    // subtracted: 3 steps less 1 leaves the second and the third.
    static int64_t CoinsOfSteps(const Json& data, size_t reached, std::initializer_list<const char*> rows)
    {
        int64_t coins = 0;
        for (size_t i = 0; i < reached; ++i)
            for (const char* row : rows)
                coins += Wallet::CoinsIn(Json::Array({data["steps"][i][row]}));
        return coins;
    }

    std::vector<std::string> m_features = AllFeatures();
    std::optional<LocalServer> m_server;
    std::optional<WireClient> m_client;
    int m_player = 0;
    Json m_login;
};

constexpr size_t stepsReached = 4;

}

TEST_F(FeatureDataTest, ASeasonKeepsItsPrizesItsLevelAndItsEnd)
{
    const Season season = SeasonOf("battlePass", firstStart);
    const Json before = ReadData("battlePass.json");
    Start(season.start + day);
    // Crowns for exactly four steps and a pass for the paid row, so that both rows count at the
    // end.
    ChangeRecord("pass", [&](Json& record) {
        record.Set("crowns", before["steps"][stepsReached - 1]["crowns"]).Set("passes", 1);
    });
    ChangeRoad();
    for (const int days : {2, 3}) { // The change is known when the server starts again.
        Start(season.start + days * day);
        EXPECT_EQ(Plan()["eDe"].Long(), season.end);
        // The number of days doubles as the step, counted from 1: day 2 collects the paid prize of
        // steps[1]. The server has restarted with the changed data, yet the earlier amount is due.
        const Json body = Json::Object({{"tOId", 2}, {"sOId", days}});
        EXPECT_EQ(Ask("/services/battlepass/collectStagePrizes", body)["sPs"][0]["quy"].Long(1),
                  before["steps"][size_t(days - 1)]["paid"]["quy"].Long(1));
    }

    // The paid prizes of the second and third step, which the loop has taken already and which
    // must not be owed again.
    const int64_t collected = CoinsOfSteps(before, 3, {"paid"}) - CoinsOfSteps(before, 1, {"paid"});
    Start(season.end + hour);
    EXPECT_EQ(CoinsOwedBy("pass"), CoinsOfSteps(before, stepsReached, {"free", "paid"}) - collected);
    EXPECT_FALSE(Plan().Has("eDe")) << "It opens at level 25 now.";
    m_server->Change(m_player, [](Player& player) { player.level = 25; });
    const Season next = Seasons(ReadData("battlePass.json")).At(season.end + hour);
    EXPECT_EQ(Plan()["eDe"].Long(), next.IsRunning(season.end + hour) ? next.end : 0);
}

// Nobody has played the second season by the earlier data, so it has the new ones, although the server is
// only started in its middle.
TEST_F(FeatureDataTest, AChangeCountsFromTheNextSeason)
{
    const Season season = SeasonOf("battlePass", firstStart);
    const Json before = ReadData("battlePass.json");
    Start(season.start + day);
    ChangeRecord("pass", [&](Json& record) { record.Set("crowns", before["steps"][1]["crowns"]); });
    ChangeRoad();
    // Level 17 lets the player of level 18 into the new season, and the old hours put ten days
    // after the end in its middle. The halved prizes remain as the change to be seen.
    Change("battlePass", "level", 17);
    Change("battlePass", "hours", before["hours"]);
    Start(season.end + 10 * day);
    EXPECT_EQ(CoinsOwedBy("pass"), CoinsOfSteps(before, 2, {"free"}));
    EXPECT_EQ(Ask("/services/battlepass/collectStagePrizes", Json::Object({{"tOId", 1}, {"sOId", 1}}))["sPs"]
                  .Write(),
              Json::Array({ReadData("battlePass.json")["steps"][0]["free"]}).Write());
    Start(season.end + 11 * day);
    EXPECT_EQ(CoinsOwedBy("pass"), CoinsOfSteps(before, 2, {"free"})) << "nothing is owed twice";
}

// The feature stays off for both later starts. In the middle of the season nothing is owed, and
// after its end the first free prize is, which needs no crowns.
TEST_F(FeatureDataTest, AFeatureThatIsOffPaysByTheEarlierDataToo)
{
    const Season season = SeasonOf("battlePass", firstStart);
    const Json before = ReadData("battlePass.json");
    Start(season.start + day);
    ChangeRoad();
    m_features = {"none"};
    Start(season.start + 2 * day);
    EXPECT_EQ(CoinsOwedBy("pass"), -1);
    Start(season.end + day);
    EXPECT_EQ(CoinsOwedBy("pass"), CoinsOfSteps(before, 1, {"free"}));
}

// The server goes on over the end, and a match of the season is still under way then.
TEST_F(FeatureDataTest, ARunningServerTakesTheChangeAfterTheLastMatch)
{
    const Season season = SeasonOf("battlePass", firstStart);
    const Json before = ReadData("battlePass.json");
    Start(season.start + day);
    ChangeRoad();
    Change("battlePass", "level", 17);
    Change("battlePass", "hours", before["hours"]);
    // Without a pause the next season starts at the very second the old one ends, which is checked
    // below.
    Change("battlePass", "pauseHours", 0);
    Start(season.end - 60);
    WirePlayer other(*m_server, {.level = 18});
    other.Join(tables::toFiftyPoints);
    other.Await("C3", 10s);
    // Goes one second past the end while the match is still open, so the crowns granted next
    // belong to the old season.
    m_server->Advance(61s);
    // A missing number reads as -1, so the 0 at the end shows a record of the new season.
    const auto crowns = [&] { return m_server->Account(other.Id()).records["pass"]["crowns"].Int(-1); };
    m_server->Grant(other.Id(), Json::Parse(R"([{"gTe":"PP","quy":7}])"));
    EXPECT_EQ(crowns(), 7);
    EXPECT_GT(Plan()["eDe"].Long(), season.end) << "goes on for everybody";
    // Two seconds after this message the old season is closed for the player: the first free prize
    // is owed by the earlier data, and the crowns start from 0.
    other.Tell("C7");
    m_server->Advance(2s);
    const Json leftovers = other.SignIn()["lOs"]["lst"];
    EXPECT_EQ(Wallet::CoinsIn(leftovers[0]["gLt"]), CoinsOfSteps(before, 1, {"free"})) << leftovers.Write();
    EXPECT_EQ(Plan()["sDe"].Long(), season.end) << "The new data have no pause.";
    EXPECT_EQ(crowns(), 0);
}

TEST_F(FeatureDataTest, AWinnerGetsThePrizeOfAContestThatHasChanged)
{
    m_features = {"contests"};
    const Season season = SeasonOf("contests", firstStart);
    Start(season.start + hour);
    const Json contest = Ask("/api/getContests")["cOts"]["oGg"][0];
    ChangeRecord("contests", [&](Json& record) {
        record.Set("entries",
                   Json::Object({{contest["ctId"].Text(), Json::Object({{"points", 10'000'000}})}}));
    });
    // Read before the data change, as the measure for the end: with ten million points the player
    // must get more than a fifth of it.
    const int64_t pool = Ask("/api/getContests")["cOts"]["oGg"][0]["tPPl"].Long();
    Change("contests", "hours", 4);
    Change("contests", "level", 30);
    // Picks the contest of the other game, so the new plan can't match the running contest by
    // chance.
    const Json other =
        Json(contest["gMe"].Text() == "G" ? ReadData("contests.json")["plans"][0]["contests"][1]
                                          : ReadData("contests.json")["plans"][0]["contests"][0]);
    Change("contests", "plans", Json::Array({Json::Object({{"contests", Json::Array({other})}})}));
    Start(season.start + 2 * hour);
    EXPECT_EQ(Ask("/api/getContests")["cOts"]["oGg"][0]["eAt"].Long(), season.end);
    Start(season.end + 2 * hour);
    EXPECT_GT(CoinsOwedBy("contests"), pool / 5);
}

// Every feature is set to open at 50 after the first start. One whose season runs has to keep its
// old level after the restart, an idle one takes 50 at once, and 100 days later they all have it.
TEST_F(FeatureDataTest, NoLevelRisesWhileASeasonRuns)
{
    Start(firstStart);
    std::map<std::string, int> levels;
    const auto level = [&](const std::string& feature) {
        int found = 0;
        m_server->Access([&](World& world) { found = world.Feature(feature)->Level(); });
        return found;
    };
    for (const std::string& feature : AllFeatures()) {
        levels[feature] = level(feature);
        Change(feature, "level", 50);
    }
    Start(firstStart + 60);
    for (const std::string& feature : AllFeatures()) {
        const Json data = ReadData(feature + ".json");
        const bool runs =
            data["missions"] || (data["hours"].As<int>() && Seasons(data).IsRunning(firstStart));
        EXPECT_EQ(level(feature), runs ? levels[feature] : 50) << feature;
    }
    Start(firstStart + 100 * day);
    for (const std::string& feature : AllFeatures())
        EXPECT_EQ(level(feature), 50) << feature;
}

// It could not be collected below the new level.
TEST_F(FeatureDataTest, ARaceThatIsOverIsPaidBelowTheLevel)
{
    Start(firstStart);
    // A race written as won, with 3 of 3 items and a finish, whose 700 coins are not yet
    // collected.
    ChangeRecord("race", [](Json& race) {
        race = Json::Object({{"goal", 3},
                             {"items", 3},
                             {"start", firstStart},
                             {"finish", firstStart},
                             {"prizes", Json::Array({Wallet::Coins(700)})}});
    });
    Start(firstStart + 60);
    EXPECT_EQ(CoinsOwedBy("race"), -1);
    // The clock stands at the same second for the starts before and after this change, so it is
    // the level, now above the player's 18, that makes the prize an owed one.
    Change("race", "level", 30);
    Start(firstStart + 60);
    EXPECT_EQ(CoinsOwedBy("race"), 700);
}

TEST_F(FeatureDataTest, VouchersThatNoTableTakesBecomeCoins)
{
    Start(firstStart);
    m_server->Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":2500,"quy":2},{"gTe":"V","vae":500}])"));
    std::string rooms = ReadData("rooms.json").Write();
    const std::string stake = R"("bICns":2500)";
    // Raises each stake of 2,500 to 2,600 in the text of the file. A replaced place no longer
    // matches, so the search moves on and ends.
    for (size_t at = 0; (at = rooms.find(stake)) != std::string::npos;)
        rooms.replace(at, stake.size(), R"("bICns":2600)");
    Write("rooms", Json::Parse(rooms));
    // The second start shows that the vouchers are exchanged once: two of 2,500 make 5,000 coins
    // both times, and the one of 500 stays a voucher.
    for (int start = 0; start < 2; ++start) {
        Start(firstStart + 60);
        EXPECT_EQ(CoinsOwedBy("vouchers"), 2 * 2500);
        EXPECT_EQ(m_login["vLt"].Count(), 1u);
    }
}

// The change comes while the date is wrong.
TEST_F(FeatureDataTest, AWrongDateEndsNoSeason)
{
    const Season season = SeasonOf("battlePass", firstStart);
    // One wrong date lies far in the past and one 400 days ahead. A start on either, with the
    // changed data, must neither close the season nor pay it out, as the start on the right date
    // shows.
    for (const int days : {-4000, 400}) {
        SCOPED_TRACE(days);
        const Json before = ReadData("battlePass.json");
        Start(season.start + day);
        ChangeRecord("pass", [&](Json& record) { record.Set("crowns", before["steps"][1]["crowns"]); });
        ChangeRoad();
        Start(season.start + days * day);
        Start(season.start + 2 * day);
        EXPECT_EQ(Plan()["eDe"].Long(), season.end);
        const Json progress = Ask("/services/battlepass/getUserPlanProgress");
        EXPECT_EQ(progress["bTs"][0]["bSs"][1]["sTe"].Text(), "C");
        EXPECT_EQ(progress["bTs"][0]["bSs"][1]["gLt"].Write(),
                  Json::Array({before["steps"][1]["free"]}).Write());
        EXPECT_EQ(CoinsOwedBy("pass"), -1);
        // The next pass needs the earlier data again, from which the season was worked out.
        Write("battlePass", before);
    }
}

// An update may remove a kind of missions.
TEST_F(FeatureDataTest, MissionsEndEachAtTheirTime)
{
    m_features = {"missions"};
    Start(firstStart);
    // Maps the type of each running mission to the seconds that it has left.
    const auto running = [&] {
        std::map<int, int64_t> ends;
        for (const Json& mission : Ask("/api/getChallenges")["msns"])
            ends[mission["mTe"].Int()] = mission["eDIl"].Long();
        return ends;
    };
    const auto before = running();
    ASSERT_EQ(before.size(), 2u) << "the daily one and another";
    Json missions = ReadData("missions.json")["missions"];
    const Json daily = Json(missions["daily"]).Set("hours", 48);
    Change("missions", "missions", Json::Object({{"daily", daily}}));
    Start(firstStart + 60);
    for (const auto& [type, left] : running())
        EXPECT_EQ(left, before.at(type) - 60) << type;
    // A minute after the end of the first type in the map, taken as the daily one. With 5,000
    // seconds left, that is 5,060 after the first start.
    const int64_t nextDay = firstStart + before.begin()->second + 60;
    Start(nextDay);
    const auto after = running();
    // The removed kind still runs to its own end, next to a daily mission that now lasts 48 hours.
    EXPECT_EQ(after.size(), 2u);
    EXPECT_EQ(after.begin()->second, Seasons(daily).At(nextDay).end - nextDay);
    // By now the removed kind has ended, and nothing follows it.
    Start(firstStart + 8 * day);
    EXPECT_EQ(running().size(), 1u);
}

}
