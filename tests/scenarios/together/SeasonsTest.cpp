// An operator may let the next season begin in the second in which the last one ends. Then all requests go on
// succeeding, for another season.
#include "common/marketing/IMSController.h"
#include "rummy/monopoly/RummyMonopolyController.h"
#include "scenarios/faults/PatientPlayer.h"
#include "support/Scenario.h"

#include <regex>

using namespace std::chrono_literals;
using engine::Clock;
using engine::data::Format;
using engine::data::Json;

namespace {

// Rewrites the server's plan replies on their way to the game, so that seasons of fixed length
// follow each other without a gap. The fault policy installed by Start reads m_isDown, m_hasEnd
// and m_lastSeason anew at each request, so a test may change them while the game runs.
class FollowingSeasons : public Scenario {
protected:
    static constexpr int64_t length = 600; // in seconds

    // A test may call this repeatedly. Later calls stop the running game, switch the server to the
    // other feature and restart, while the first call creates the setup. The policy compares paths
    // with m_pathOfPlan, which is therefore set before any request of the new feature.
    void Start(const std::string& feature, const std::string& pathOfPlan)
    {
        m_pathOfPlan = pathOfPlan;
        const bool hasStarted = m_game.IsRunning();
        if (hasStarted)
            m_game.Stop();
        // The clock starts on a Friday noon, so 61 hours lead to one o'clock on Monday morning.
        if (feature == "topicals") // They take the place of the quests on Monday.
            m_game.Skip(61 * 3600);
        m_server.SetFaultPolicy([this](std::string_view where, std::string_view) {
            std::optional<server::Fault> fault;
            // The order of the branches matters: an outage goes before everything, even the plan,
            // and the refusals of a pause go before the rewriting.
            if (m_isDown && where.starts_with("/services/"))
                fault = server::Fault{.where = std::string(where), .status = 503};
            else if (m_lastSeason && where.starts_with("/services/") && where != m_pathOfPlan)
                fault = server::Fault{.where = std::string(where), .reply = RefusalOf(where)};
            else if (where == m_pathOfPlan || (!m_hasEnd && where.starts_with("/services/")))
                fault =
                    server::Fault{.where = std::string(where),
                                  .change = [this](const std::string& reply) { return FollowAtOnce(reply); }};
            return fault;
        });
        if (hasStarted) {
            m_server.RunFeatures({feature});
            m_game.Restart();
        } else {
            m_game.Start({.level = 21, .isTester = true, .features = {feature}});
        }
        m_patient.ReachLobby();
    }
    // Never returns 0. At second 1250 it gives 600 - 50 = 550, and exactly at a change it gives
    // the whole 600 of the season that has just begun.
    static double UntilEnd() { return double(length - Clock::UnixSeconds() % length); }

    bool m_isDown = false;
    bool m_hasEnd = true;
    std::optional<int64_t> m_lastSeason; // In the pause after it, the server still names it.
    PatientPlayer m_patient{m_game};

private:
    // The refusal stands under the last part of the path, so "/services/bingo/getActivePlan" is
    // answered with an object whose only key is "getActivePlan".
    static std::string RefusalOf(std::string_view path)
    {
        const Json refusal = Json::Object({{"sts", "F"}, {"eNr", 1}});
        return Json::Object({{std::string(path.substr(path.rfind('/') + 1)), refusal}}).Write();
    }
    // Works on the text of the reply and so reaches each occurrence of a key at any depth. At
    // second 1250 the season is 2, from 1200 to 1800, and season 3 begins at 1800 as well.
    std::string FollowAtOnce(std::string reply) const
    {
        // With m_lastSeason set, the number stands still while the clock goes on, so the plan's
        // end comes to lie in the past.
        const int64_t season = m_lastSeason.value_or(Clock::UnixSeconds() / length);
        // Matches a key only if digits follow the colon directly. A reply without the key passes
        // unchanged.
        const auto replace = [&](const char* key, int64_t value) {
            reply = std::regex_replace(reply, std::regex(Format(R"lit("{0}":\d+)lit", key)),
                                       Format(R"("{0}":{1})", key, value));
        };
        if (!m_hasEnd) {
            // The start and the id stay as the server gave them.
            replace("eDe", INT64_MAX);
            return reply;
        }
        replace("sDe", season * length);
        replace("eDe", (season + 1) * length);
        // Neighbouring seasons get different ids, which tell the game that the plan is another
        // one. Season 2,900,000 gets 900,000.
        replace("pId", season % 1'000'000);
        return reply;
    }

    std::string m_pathOfPlan;
};

struct Feature {
    const char* name;
    const char* button;
    std::string service;
    std::string plan = "getActivePlan";
};

class FollowingSeasonsOf : public FollowingSeasons, public testing::WithParamInterface<Feature> {
protected:
    void Start() { FollowingSeasons::Start(GetParam().name, PathOf(GetParam().plan)); }
    // Also serves for prefixes: "get" matches all questions of the service and an empty command
    // all its requests.
    static std::string PathOf(const std::string& command)
    {
        return "/services/" + GetParam().service + "/" + command;
    }
    // The button counts as covered by the screen once it can't be clicked. A message would cover
    // it too, hence the check for one before it.
    void OpenScreen()
    {
        m_game.Click(GetParam().button);
        m_game.Run(5);
        EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
        EXPECT_FALSE(m_game.CanClick(GetParam().button));
    }
};

const Feature withScreen[] = {{"battlePass", "BattlePassButton", "battlepass"},
                              {"monopoly", "Buttons/Monopoly", "monopoly"},
                              {"picker", "Buttons/Picker", "picker", "getActivePlans"},
                              {"miniGame", "Buttons/MiniGame", "minigame"},
                              {"bingo", "Buttons/Bingo", "bingo"}};
INSTANTIATE_TEST_SUITE_P(Feature, FollowingSeasonsOf, testing::ValuesIn(withScreen),
                         [](const auto& test) { return test.param.name; });

}

TEST_P(FollowingSeasonsOf, CloseTheScreenOfTheLastAndOpenByThemselves)
{
    Start();
    OpenScreen();
    m_game.Run(UntilEnd() + 1);
    m_game.Wait("MessagePopup", 20);
    m_patient.ReachLobby();
    m_game.Run(5);
    OpenScreen();
}

// The click comes one second before the end and the next eight seconds lead across it. Whatever
// the player sees meanwhile, the lobby must be reachable and the new season must open.
TEST_P(FollowingSeasonsOf, EndAnOpeningOfTheLast)
{
    Start();
    m_server.SetDistances({.second = 300ms, .files = 1s});
    m_game.Run(UntilEnd() - 1);
    m_game.Click(GetParam().button);
    m_game.Run(8);
    m_patient.ReachLobby();
    OpenScreen();
}

TEST_P(FollowingSeasonsOf, AreAskedForMoreAndMoreSeldomWhateverFails)
{
    m_game.IgnoreErrors("");
    Start();
    std::set<std::string> questions;
    // The start of the game shows which questions the feature asks, so the test needs no list of
    // them for each feature.
    for (const auto& request : m_server.TakeReceived())
        if (request.path.starts_with(PathOf("get")))
            questions.insert(request.path);
    // Without this, an empty set would let the loop below pass without a check.
    EXPECT_GE(questions.size(), 2U);
    for (const std::string& failing : questions) {
        SCOPED_TRACE(failing);
        m_server.ClearFaults();
        m_server.Inject({.where = failing, .times = 9999, .status = 503});
        m_game.Restart();
        m_patient.ReachLobby();
        m_game.Run(60);
        // Drops what came in the first minute, when frequent attempts are fine, so that the count
        // covers the next 600 seconds only.
        m_server.TakeReceived();
        m_game.Run(600);
        const auto isOurs = [](const auto& request) { return request.path.starts_with(PathOf("")); };
        // The limit is one request in 24 seconds on average, where a steady repetition every ten
        // seconds would make 60. It covers all requests of the service, also those for the season
        // that begins within this time.
        EXPECT_LE(std::ranges::count_if(m_server.TakeReceived(), isOurs), 25);
    }
}

TEST_P(FollowingSeasonsOf, AreAskedForMoreAndMoreSeldomDuringAPause)
{
    m_game.IgnoreErrors("");
    Start();
    // Until the end this leaves the plan as it is, since the number is the current one, but other
    // requests to services are refused from now on.
    m_lastSeason = Clock::UnixSeconds() / length;
    m_game.Run(UntilEnd());
    m_server.TakeReceived();
    // The pause lasts as long as two seasons, and 12 requests allow one in 100 seconds on average.
    m_game.Run(1200);
    const auto isOfPlan = [](const auto& request) { return request.path == PathOf(GetParam().plan); };
    EXPECT_LE(std::ranges::count_if(m_server.TakeReceived(), isOfPlan), 12);
}

// An outage of some minutes at the change.
TEST_F(FollowingSeasons, AppearByThemselvesWhenTheServerIsBack)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"quests", "/services/quests/getQuests", "Buttons/Quest"},
        {"albums", "/services/collectibles/getAlbumsList", "Footer/AlbumButton"},
        {"topicals", "/services/topicalactivity/getActivePlans", "Buttons/Topical"},
        {"monopoly", "/services/monopoly/getActivePlan", "Buttons/Monopoly"},
    };
    m_game.IgnoreErrors("");
    for (const auto& [feature, plan, button] : cases) {
        SCOPED_TRACE(feature);
        Start(feature, plan);
        // The outage lasts from 5 seconds before the change to 195 after it. With the 280 seconds
        // that follow, 475 of the new season's 600 have passed, so it's still the same season when
        // the button is checked.
        m_game.Run(UntilEnd() - 5);
        EXPECT_TRUE(m_game.CanClick(button));
        m_isDown = true;
        m_game.Run(200);
        m_isDown = false;
        m_game.Run(280);
        m_patient.ReachLobby();
        EXPECT_TRUE(m_game.CanClick(button));
    }
}

TEST_F(FollowingSeasons, MayHaveNoEnd)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"bingo", "/services/bingo/getActivePlan", "Buttons/Bingo"},
        {"albums", "/services/collectibles/getAlbumsList", "Footer/AlbumButton"},
        {"topicals", "/services/topicalactivity/getActivePlans", "Buttons/Topical"},
    };
    // Has to precede Start, during which the game already asks for its plan.
    m_hasEnd = false;
    for (const auto& [feature, plan, button] : cases) {
        SCOPED_TRACE(feature);
        Start(feature, plan);
        Save(std::string(feature) + "-lobby");
        m_game.Click(button);
        Save(feature, 5);
        EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    }
}

TEST_F(FollowingSeasons, NoDiceAreRolledAfterTheEnd)
{
    Start("monopoly", "/services/monopoly/getActivePlan");
    ChangeRecord("board", [](Json& record) { record.Set("isGuided", true); });
    rummy::RummyMonopolyController::Instance()->Board().Cheat("setRollsBalance", Json::Object({{"rBl", 50}}));
    m_game.Run(UntilEnd() - 20);
    m_game.Click("Buttons/Monopoly");
    m_game.Wait("MonopolyLounge");
    m_game.Run(2);
    m_game.Press(m_game.PointOn("RollButton/Disc"));
    m_game.Run(1.5);
    m_game.Release();
    m_game.Run(UntilEnd());
    const int64_t left = Owned("MR");
    // Shows that the press did roll. Otherwise the comparisons below would hold even if nothing
    // had ever been rolled.
    EXPECT_LT(left, 50);
    m_game.Wait("MessagePopup", "The Village Walk*", 20);
    EXPECT_EQ(Owned("MR"), left);
    m_game.Run(20);
    // Looks once more after 20 seconds, for rolls that might go on behind the message.
    EXPECT_EQ(Owned("MR"), left);
}

TEST_F(FollowingSeasons, ThePassOfTheLastIsNoLongerSold)
{
    for (const bool isPaying : {false, true}) {
        SCOPED_TRACE(isPaying);
        Start("battlePass", "/services/battlepass/getActivePlan");
        m_game.Click("BattlePassButton");
        m_game.Click("Heads/Paid/Activate");
        m_game.Wait("BattlePassActivatePopup/Buy");
        if (isPaying)
            m_game.Click("BattlePassActivatePopup/Buy");
        // The change finds either the offer open or, for one who is paying, the dialog of the
        // store. That purchase is confirmed only after the end and must then count for the next
        // season.
        m_game.Run(UntilEnd() + 2);
        if (isPaying) {
            m_game.Click("TestStoreDialog/Buy");
            m_game.Wait("MessagePopup", "*Your pass is for the next one.");
        } else {
            m_game.Wait("MessagePopup", "The Season's Road has ended*");
        }
        EXPECT_FALSE(m_game.IsVisible("BattlePassActivatePopup"));
    }
}
