// Seasons begin and end while the player is in the lobby, the server is away for a moment, and the machine's
// date is wrong.
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/MatchServices.h"
#include "scenarios/faults/PatientPlayer.h"
#include "server/Files.h"
#include "server/World.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"
#include "support/AllFeatures.h"
#include "support/Scenario.h"

using namespace std::chrono_literals;
using engine::Clock;
using engine::data::Json;

namespace {

class Openings : public Scenario {
protected:
    // Returns only when the player stands in the lobby, so the requests of the sign-in have mostly
    // been made by then.
    void Start(std::vector<std::string> features)
    {
        m_game.Start({.level = 20, .features = std::move(features)});
        m_patient.ReachLobby();
    }

    PatientPlayer m_patient{m_game};
};

}

// The operator switches all of them off while the lobby is open.
TEST_F(Openings, AFeatureThatTheServerClosesIsCalledClosedAndLeavesTheLobby)
{
    Start({"all"});
    for (const char* button : {"Buttons/Race", "BattlePassButton", "Buttons/Monopoly", "Buttons/Picker",
                               "Buttons/MiniGame", "Buttons/Bingo"}) {
        SCOPED_TRACE(button);
        // Each round needs a lobby that still shows the button. All features are therefore
        // switched on again before the restart, and off only once the lobby is open.
        m_server.RunFeatures({"all"});
        m_game.Restart();
        m_patient.ReachLobby();
        m_server.RunFeatures({"none"});
        m_game.Click(button);
        m_game.Wait("MessagePopup");
        // The server did answer, so the message must be about the closed feature and not about a
        // lost connection.
        EXPECT_FALSE(m_game.IsVisible("MessagePopup/Message[*did not answer*]"));
        m_patient.ReachLobby();
        m_game.WaitGone(button, 30);
    }
}

// The server refuses it, and the prize comes as a leftover.
TEST_F(Openings, ASeasonThatEndsDuringAClaimIsNoFailure)
{
    // The rows below and the loop's binding both rely on the order of these members. The
    // preparation may be left out for a season whose first prize can be collected without it.
    struct Case {
        const char* feature;
        Json season;
        const char* button;
        const char* collect;
        const char* request;
        std::function<void(server::World&, server::Player&)> prepare{};
    };
    // Puts so much on the task that its prize is ready to be collected. The world has to make
    // testers first, as the request is a cheat.
    const auto completeATask = [](server::World& world, server::Player& player) {
        world.makesTesters = true;
        world.api.Run("/api/cheatMission", player, Json::Object({{"oId", 1}, {"cPs", 1'000'000}}));
    };
    // The day is derived from the same moment as the purchase, so that the two agree even if an
    // hour ago was yesterday.
    const auto buyTheCalendar = [](server::World&, server::Player& player) {
        const int64_t bought = Clock::UnixSeconds() - 3600;
        player.records["calendar"].Set("bought", bought).Set("day", player.DayAt(bought));
    };
    const Case cases[] = {
        {"missions", server::ReadData("missions.json")["missions"]["daily"], "Buttons/Missions",
         "DailyMissionPopup/[Collect]", "/api/claimChallengePrize", completeATask},
        {"giftCalendar", server::ReadData("giftCalendar.json"), "GiftCalendarBanner/ActionButton",
         "Day[Day 1]/Claim", "/api/claimDynamicBonus", buyTheCalendar},
        {"battlePass", server::ReadData("battlePass.json"), "LeftPanel/BattlePassButton",
         "Step1/Free/Collect", "/services/battlepass/collectStagePrizes"},
        {"topicals", server::ReadData("topicals.json"), "Buttons/Topical", "Chest/Collect",
         "/services/topicalactivity/collectStagePrizes"},
    };
    m_game.ExpectError("Failed to claim prize");
    Start({"missions", "giftCalendar", "battlePass", "topicals"});
    for (const auto& [feature, season, button, collect, request, prepare] : cases) {
        SCOPED_TRACE(feature);
        const int64_t now = Clock::UnixSeconds();
        // The end of the period that contains the present moment, since a season repeats.
        const int64_t end = server::Seasons(season).At(now).end;
        m_game.Stop();
        // Leaves one minute: if the season ends in 5000 seconds, 4940 are skipped. The game is
        // stopped meanwhile and learns of the new time at its restart. Reaching the button and the
        // prize has to fit into that minute.
        m_game.Skip(double(end - now) - 60);
        if (prepare)
            m_server.Access([&](server::World& world) {
                server::Player& player = *world.players.Find(app::Driver::playerId);
                // The clock has just jumped, so each service first brings the account into its
                // present season. Only then does the preparation change the records.
                for (const auto& service : world.services)
                    service->EnterSeasons(player);
                prepare(world, player);
            });
        m_game.Restart();
        m_patient.ReachLobby();
        m_game.Click(button);
        m_game.Wait(collect);
        // Waits until two seconds before the end. The claim is then clicked in time, but held for
        // four seconds, so the server deals with it about two seconds too late.
        m_game.Run(double(end - Clock::UnixSeconds()) - 2);
        m_server.Inject({.where = request, .delay = 4s});
        m_game.Click(collect);
        // Long enough for the held answer to arrive and for a message about it to show.
        m_game.Run(8);
        EXPECT_FALSE(m_game.IsVisible("[*try again*]"));
        EXPECT_FALSE(m_game.IsVisible("[*can't be collected*]"));
        m_patient.ReachLobby();
    }
}

TEST_F(Openings, NoIntroductionLiesOverASignIn)
{
    const char* introduction = "*LobbyFTUE/Bubble";
    m_game.Start({.level = 20, .seesIntroductions = true, .features = {"bingo"}});
    m_game.Wait(introduction);
    rummy::AccountRefresh::Instance()->SignInWhenIdle(); // as after a lost answer
    m_game.Run(0.3);
    // The sign-in has been asked for but has to wait, because an introduction on the screen means
    // that the player is not idle.
    EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));
    m_game.Minimise();
    m_game.Skip(400);
    m_game.Restore();
    m_game.Wait("WelcomeOverlay");
    // After the long absence the sign-in goes ahead, and the introduction must have made way for
    // it.
    EXPECT_FALSE(m_game.IsVisible(introduction));
    m_patient.ReachLobby();
}

TEST_F(Openings, AFeatureThatItsServerLacksIsAskedForOnceAndOneThatIsDownMoreAndMoreSeldom)
{
    m_game.IgnoreErrors("");
    // What has arrived earlier is thrown away first, so the result covers only the given stretch
    // of time.
    const auto count = [this](double seconds) {
        m_server.TakeReceived();
        m_game.Run(seconds);
        return std::ranges::count(m_server.TakeReceived(), "/services/bingo/getActivePlan",
                                  &server::LocalServer::Received::path);
    };
    const std::string where = "/services/bingo/getActivePlan";
    m_server.Inject({.where = where, .times = 999, .reply = R"({"getActivePlan":{"sts":"F","eNr":2}})"});
    Start({"bingo"});
    // The single question was asked during the sign-in, so a whole minute must pass without
    // another.
    EXPECT_EQ(count(60), 0);

    m_server.ClearFaults();
    m_server.Inject({.where = where, .times = 999, .status = 503});
    m_game.Restart();
    m_patient.ReachLobby();
    // Two stretches of equal length are compared, which needs no knowledge of the exact pauses. If
    // these were 20, 40, 80 and 160 seconds, for instance, the first stretch would hold three
    // questions and the second only one.
    const auto first = count(170);
    EXPECT_GT(first, 0);
    EXPECT_LT(count(170), first);
}

// What the server pays with the plan of the season's road is the only thing that makes the other answers
// outdated.
TEST_F(Openings, EachPlanIsAskedForOnceAtASignIn)
{
    m_server.TakeReceived();
    Start({"battlePass", "bingo", "miniGame", "monopoly", "picker", "race"});
    std::map<std::string, int> questions;
    for (const auto& request : m_server.TakeReceived())
        if (request.path.ends_with("ActivePlan"))
            ++questions[request.path];
    // Without this, the loop below would also pass if no plan had been asked for.
    EXPECT_GE(questions.size(), 5U);
    for (const auto& [path, times] : questions)
        EXPECT_EQ(times, 1) << path;
}

// The shelf shows the feature although its service was away at the sign-in.
TEST_F(Openings, ALostAnswerHidesNoFeatureForLong)
{
    m_game.IgnoreErrors("HTTP status 500");
    m_game.IgnoreErrors("has not answered");
    m_game.IgnoreErrors("failed");
    // The policy holds a reference to this, so one assignment brings the service back. For the
    // same reason the policy is removed before the test ends.
    bool isAway = true;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        const bool isHit = isAway && where.starts_with("/services/bingo/");
        return isHit ? std::optional(server::Fault{.status = 500}) : std::nullopt;
    });
    Start({"bingo"});
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Bingo"));
    isAway = false;
    // The game gets no restart and no click here: it has to ask again by itself within a minute.
    m_game.Wait("Buttons/Bingo", 60);
    m_server.SetFaultPolicy({});
}

TEST_F(Openings, TheServersDateCountsWhenTheDevicesIsWrong)
{
    Start({"bingo"});
    m_game.Wait("Buttons/Bingo/Badge");
    for (const int64_t days : {400, -800}) {
        const int64_t right = Clock::UnixSeconds();
        // The wall clock takes milliseconds. The first round puts it 400 days ahead and the second
        // 800 days back, each counted from the time that the round before has left behind.
        Clock::SetWall((right + days * 24 * 3600) * 1000);
        rummy::AccountRefresh::Instance()->SignInWhenIdle();
        m_game.Run(5); // for the login that tells what the player owns
        // The tolerance covers the five seconds that have just passed and the time that the
        // sign-in takes, but is tiny beside an error of hundreds of days.
        EXPECT_NEAR(double(Clock::UnixSeconds()), double(right), 60);
        m_game.Wait("Buttons/Bingo");
        EXPECT_FALSE(m_game.IsVisible("Buttons/Bingo/ComingSoon"));
    }
}
