// A computer that draws slowly, or stands still for some seconds, keeps the server's time all the same.
#include "support/GinPlayer.h"
#include "support/Rummy51Player.h"

#include <regex>

using engine::Clock;

namespace {

constexpr int regularTable = 7; // 50 points, so that another round follows
constexpr int rummy51Table = 4;
constexpr double turnTime = 30;
constexpr double fourFrames = 0.25; // the length of each, when there are four in a second
const server::MatchSetup botKnocks{
    .firstMover = server::West,
    .deals = {{.west = "2S3S4SKHKDKC7D7H9H5C", .north = "ACADAHAS2H2D3C4D6H8S", .upCard = "7S"}}};

struct Computer {
    std::string name;
    double frame;          // how long it draws
    double standstill = 0; // when the round ends, and when the next one is dealt
};

using SlowGin = Gin;
using SlowRummy51 = Rummy51;
class SlowComputer : public Gin, public testing::WithParamInterface<Computer> {};

}

TEST_P(SlowComputer, ShowsWhoWonAndTheServersTime)
{
    const Computer& computer = GetParam();
    // Makes one single long frame: the frame length is raised to the standstill, just that much
    // time passes, and the usual length comes back for whatever follows.
    const auto standStill = [&] {
        m_game.DrawEvery(computer.standstill);
        m_game.Run(computer.standstill);
        m_game.DrawEvery(computer.frame);
    };
    StartInLobby();
    m_player.Join(regularTable, botKnocks);
    m_game.DrawEvery(computer.frame);
    m_game.WaitUntil([&] { return m_player.Match().round.result.has_value(); }, "the knock");
    standStill();
    double shown = 0;
    for (; m_player.Match().roundNumber == 1; m_game.Run(Clock::step))
        shown += m_game.IsVisible("Board/Winner") ? Clock::step : 0;
    EXPECT_GE(shown, 3);

    // Taken before the standstill, so the expected end of the turn counts from the deal and not
    // from the moment the computer draws again. The log is cleared next, or an entry of the first
    // round would match.
    const double dealtAt = Clock::RealNow();
    m_game.ClearLog();
    standStill();
    std::smatch turn;
    std::string log;
    const std::regex entry(R"(([\d.]+) .*remaining time = ([\d.]+))");
    // The match results point into the string they were found in, so the log is copied into a
    // variable that outlives the search.
    m_game.WaitUntil([&] { return std::regex_search(log = m_game.Log(), turn, entry); }, "the first turn");
    // Time of the entry plus time left is the moment the turn ends, whenever the entry was
    // written: one at 105 with 25 left gives 130, which fits a deal at 100.
    EXPECT_NEAR(std::stod(turn[1]) + std::stod(turn[2]), dealtAt + turnTime, 0.1);
}

INSTANTIATE_TEST_SUITE_P(, SlowComputer,
                         testing::Values(Computer{"TenFrames", 0.1}, Computer{"FourFrames", fourFrames},
                                         Computer{"HardlyTwoFrames", 0.6},
                                         Computer{"Standstill", Clock::step, 5}),
                         [](const auto& info) { return info.param.name; });

TEST_F(SlowGin, DiscardsByADoubleClickThatEndsInTheNextFrame)
{
    StartInLobby();
    m_player.Join(regularTable, {.firstMover = server::North});
    m_player.Pass();
    m_player.Draw();
    m_player.WaitForTurn();
    const auto card = m_player.Hand().front();
    const auto point = m_player.PointOn(card.ToString());
    m_game.DrawEvery(fourFrames);
    // Nine frames of 0.25 s make 2.25 s. Stopping three steps short of that puts the two taps
    // close to the edge between two frames.
    m_game.Run(9 * fourFrames - 3 * Clock::step);
    m_player.Tap(point);
    m_player.Tap(point);
    m_game.WaitUntil([&] { return m_player.Pile().back() == card; }, "the discard", 1);
}

TEST_F(SlowRummy51, PlaysAWholeMatch)
{
    StartInLobby();
    m_player.Join(rummy51Table);
    m_game.DrawEvery(fourFrames);
    m_player.PlayMatch();
    m_game.Wait("Results/Outcome", 60);
}
