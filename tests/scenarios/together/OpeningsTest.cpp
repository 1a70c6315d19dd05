// Seasons begin and end while the player is in the lobby, the server is away for a moment, and the machine's
// date is wrong.
#include "engine/scene/World.h"
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LooseEnds.h"
#include "scenarios/faults/PatientPlayer.h"
#include "server/Files.h"
#include "server/features/Seasons.h"
#include "support/Scenario.h"

using namespace std::chrono_literals;
using engine::Clock;
using engine::data::Json;

namespace {

class Openings : public Scenario {
protected:
    void Start(std::vector<std::string> features)
    {
        m_game.Start({.level = 20, .features = std::move(features)});
        m_patient.ReachLobby();
    }

    PatientPlayer m_patient{m_game};
};

}

TEST_F(Openings, EveryFeatureReopensWhileTheLobbyIsOpen)
{
    struct Case {
        const char* data;
        const char* button;
    };
    Start({"all"});
    for (const auto& [data, button] :
         {Case{"bingo", "Buttons/Bingo"}, Case{"monopoly", "Buttons/Monopoly"},
          Case{"picker", "Buttons/Picker"}, Case{"miniGame", "Buttons/MiniGame"},
          Case{"topicals", "Buttons/Topical"}, Case{"battlePass", "BattlePassButton"}}) {
        SCOPED_TRACE(data);
        const server::Seasons seasons(server::ReadData(std::string(data) + ".json"));
        const int64_t now = Clock::UnixSeconds();
        const server::Season present = seasons.At(now);
        const server::Season next = present.IsRunning(now) ? seasons.Number(present.id + 1) : present;
        m_game.Stop();
        m_game.Skip(double(next.start - now) - 60);
        m_game.Restart();
        m_patient.ReachLobby();
        ASSERT_LT(Clock::UnixSeconds(), next.start - 5);
        const std::string closed = std::string(button) + "/ComingSoon";
        if (next.start > present.end && data != std::string("battlePass"))
            m_game.Wait(closed, "Opens in 00:00:*");
        m_game.Run(double(next.start - Clock::UnixSeconds()) + 5);
        m_game.Wait(button, 1);
        EXPECT_FALSE(m_game.IsVisible(closed));
    }
}

TEST_F(Openings, ASeasonThatEndsDuringAClaimIsNoFailure)
{
    struct Case {
        const char* data;
        const char* button;
        const char* collect;
        const char* request;
    };
    m_game.ExpectError("Failed to claim prize");
    Start({"battlePass", "topicals"});
    for (const auto& [data, button, collect, request] :
         {Case{"battlePass", "LeftPanel/BattlePassButton", "Step1/Free/Collect",
               "/services/battlepass/collectStagePrizes"},
          Case{"topicals", "Buttons/Topical", "Chest/Collect",
               "/services/topicalactivity/collectStagePrizes"}}) {
        SCOPED_TRACE(data);
        const server::Seasons seasons(server::ReadData(std::string(data) + ".json"));
        const int64_t now = Clock::UnixSeconds();
        const server::Season present = seasons.At(now);
        m_game.Stop();
        m_game.Skip(double(present.end - now) - 60);
        m_game.Restart();
        m_patient.ReachLobby();
        m_game.Click(button);
        m_game.Wait(collect);
        m_game.Run(double(present.end - Clock::UnixSeconds()) - 2);
        m_server.Inject({.where = request, .delay = 4s});
        m_game.Click(collect);
        m_game.Wait("MessagePopup");
        m_game.Run(4);
        EXPECT_FALSE(m_game.IsVisible("[*Please try again.]"));
        m_patient.ReachLobby();
    }
}

TEST_F(Openings, NoIntroductionLiesOverASignIn)
{
    const char* introduction = "*LobbyFTUE/Bubble";
    m_game.Start({.level = 20, .seesIntroductions = true, .features = {"bingo"}});
    m_game.Wait(introduction);
    rummy::LooseEnds::Instance()->SignInWhenIdle(); // as after a lost answer
    m_game.Run(0.3);
    EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));
    m_game.Minimise();
    m_game.Skip(400);
    m_game.Restore();
    m_game.Wait("WelcomeOverlay");
    EXPECT_FALSE(m_game.IsVisible(introduction));
    m_patient.ReachLobby();
}

TEST_F(Openings, ANewDayBeginsInTheOpenLobby)
{
    m_game.Start({.level = 20, .campaigns = {"inn-gift", "videos"}});
    m_patient.ReachLobby();
    const auto secondsToMidnight = [] { return double(86'400 - Clock::UnixSeconds() % 86'400); };
    m_game.Stop();
    m_game.Skip(secondsToMidnight() - 60);
    m_server.Change(app::Driver::playerId, [](server::Player& account) { // has seen all videos
        const int64_t today = account.DayAt(Clock::UnixSeconds());
        account.records["bonuses"].Set(
            "used", Json::Object({{"type:16", Json::Object({{"day", today}, {"times", 5}})}}));
    });
    m_game.Restart();
    m_patient.ReachLobby();
    m_game.Click("DailyBonus/Collect");
    m_game.Click("DailyBonusPopup/Collect");
    m_patient.ReachLobby();
    m_game.Click("InnGift");
    m_patient.ReachLobby();
    for (const char* daily : {"DailyBonus/Collect", "InnGift", "Videos/FreeCoins"})
        EXPECT_FALSE(m_game.IsVisible(daily)) << daily;
    m_game.Run(secondsToMidnight() + 10);
    for (const char* daily : {"DailyBonus/Collect", "InnGift", "Videos/FreeCoins"})
        m_game.Wait(daily, 5);
}

// The shelf shows the feature although its service was away at the sign-in.
TEST_F(Openings, ALostAnswerHidesNoFeatureForLong)
{
    const server::Seasons harvest(server::ReadData("topicals.json"));
    const int64_t now = Clock::UnixSeconds();
    if (const server::Season next = harvest.At(now); !next.IsRunning(now))
        m_game.Skip(double(next.start - now) + 60);
    m_game.IgnoreErrors("HTTP status 500");
    m_game.IgnoreErrors("response is null");
    m_game.IgnoreErrors("failed");
    m_game.IgnoreErrors("Error in GetQuests");
    bool isAway = true;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        const bool isHit = isAway && (where.starts_with("/services/") || where == "/api/getOpenings");
        return isHit ? std::optional(server::Fault{.status = 500}) : std::nullopt;
    });
    Start({"albums", "topicals", "bingo"});
    m_game.Run(5);
    for (const char* button : {"Buttons/AlbumButton", "Buttons/Topical", "Buttons/Bingo"})
        EXPECT_FALSE(m_game.IsVisible(button)) << button;
    isAway = false;
    m_patient.ReachLobby();
    for (const char* button : {"Buttons/AlbumButton", "Buttons/Topical", "Buttons/Bingo"})
        m_game.Wait(button, 60);
    m_server.SetFaultPolicy({});
}

TEST_F(Openings, AWrongDateIsForgottenWhenItIsCorrected)
{
    Start({"bingo"});
    m_game.Wait("Buttons/Bingo/Badge");
    const int64_t right = Clock::UnixMilliseconds();
    Clock::SetWall(right + 400LL * 24 * 3600 * 1000);
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Bingo/Timer"));
    Clock::SetWall(right + 5000);
    engine::World::Current().OnDateCorrected.Raise();
    m_game.Wait("WelcomeOverlay");
    m_game.WaitGone("WelcomeOverlay");
    m_game.Wait("Buttons/Bingo");
    EXPECT_FALSE(m_game.IsVisible("Buttons/Bingo/ComingSoon"));
}

TEST_F(Openings, TheServerSaysFromWhichLevelOnAFeatureIsOpen)
{
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (where != "/api/getOpenings")
            return std::nullopt;
        return server::Fault{.change = [](std::string reply) {
            Json answer = Json::Parse(reply);
            Json openings = answer["getOpenings"];
            answer.Set("getOpenings", openings.Set("lvs", Json(openings["lvs"]).Set("bingo", 22)));
            return answer.Write();
        }};
    });
    Start({"bingo"});
    m_game.Wait("Buttons/Bingo/Lock/Level", "Level 22");
    m_server.SetFaultPolicy({});
}
