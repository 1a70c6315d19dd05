// What servers may answer, for all features with prizes or seasons of the same kind.
#include "scenarios/faults/CoinPath.h"
#include "server/Files.h"
#include "server/features/Seasons.h"
#include "support/ChangeReply.h"
#include "support/LeaveOut.h"
#include "support/Scenario.h"

#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/monopoly/RummyMonopolyController.h"
#include "rummy/picker/RummyPickerController.h"

namespace {

using engine::data::Json;

// --- claims

std::vector<CoinPath> PromisedPrizes()
{
    // Starts from all registered paths and keeps those whose step collects something from a
    // service and whose first feature is one of the four. The feature is looked at last, so only
    // paths with a fitting step need to have one.
    std::vector<CoinPath> paths = RegisteredCoinPath::ByName();
    std::erase_if(paths, [](const CoinPath& path) {
        return path.step.find("/collect") == path.step.npos || !path.step.starts_with("/services/") ||
               !std::ranges::count(
                   std::initializer_list<std::string>{"battlePass", "bingo", "monopoly", "picker"},
                   path.features.front());
    });
    return paths;
}

std::vector<CoinPath> GrandPrizesOfBoards()
{
    std::vector<CoinPath> paths = PromisedPrizes();
    std::erase_if(paths, [](const CoinPath& path) { return !path.name.ends_with("GrandPrize"); });
    return paths;
}

// Some servers only confirm a claim, because they have told the prize before.
const auto withoutGoods = ChangeReply([](Json& reply) { reply.Remove("gLt").Remove("sPs"); });

class PromisedPrize : public Scenario, public testing::WithParamInterface<CoinPath> {};

TEST_P(PromisedPrize, ArrivesAlsoIfTheAnswerDoesNotNameIt)
{
    const CoinPath& path = GetParam();
    // Only the answer to the claim loses its goods. Other requests get the usual treatment of
    // LeaveOutDefaults.
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view text) {
        return where == path.step ? server::Fault{.change = withoutGoods} : LeaveOutDefaults(where, text);
    });
    m_game.Start({.level = 21, .features = path.features});
    // Comes between the start and the lobby, so that the account is changed before the lobby is
    // there. Some paths have nothing to prepare.
    if (path.prepare)
        path.prepare(m_server);
    WaitForLobby();
    // A copy, because the account changes while the path is played.
    const server::Player before = Account();
    PatientPlayer player(m_game);
    path.act(m_game, player);
    m_game.Run(12);
    // A prize may be coins or gems, so it is enough that one of them changes. The game must then
    // show the server's balances although the answer didn't name the prize.
    EXPECT_NE(std::pair(Account().coins, Account().gems), std::pair(before.coins, before.gems));
    ExpectBalancesOfServer();
}

// GoogleTest asks for the values when it is initialised, after static objects are made, so paths
// registered by such objects are in the list. The names become test names: they must be unique and
// have only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Claims, PromisedPrize, testing::ValuesIn(PromisedPrizes()),
                         [](const auto& path) { return path.param.name; });

// The last board is gone when its grand prize waits, and the next one comes only after it.
class PrizeWithoutBoard : public Scenario, public testing::WithParamInterface<CoinPath> {};

TEST_P(PrizeWithoutBoard, CanBeCollected)
{
    const CoinPath& path = GetParam();
    bool isClaimed = false;
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view text) {
        // Set before the condition below is read, and never reset. From the claim on, the progress
        // is told with its boards again.
        isClaimed |= where == path.step;
        if (isClaimed || !where.ends_with("/getUserPlanProgress"))
            return LeaveOutDefaults(where, text);
        // Only a field that the answer has is emptied, so none is added. The explicit optional
        // gives both returns of the lambda the same type.
        return std::optional(server::Fault{.change = ChangeReply([](Json& progress) {
                                               for (const char* board : {"gBd", "bSe"})
                                                   if (progress.Has(board))
                                                       progress.Set(board, Json::Array());
                                           })});
    });
    m_game.Start({.level = 21, .features = path.features});
    // Called without a check, so each path whose name ends with "GrandPrize" must bring this step.
    path.prepare(m_server);
    WaitForLobby();
    const int64_t before = Account().coins;
    PatientPlayer player(m_game);
    path.act(m_game, player);
    m_game.Run(12);
    EXPECT_GT(Account().coins, before);
    ExpectBalancesOfServer();
}

INSTANTIATE_TEST_SUITE_P(Claims, PrizeWithoutBoard, testing::ValuesIn(GrandPrizesOfBoards()),
                         [](const auto& path) { return path.param.name; });

// --- boards

using Boards = Scenario;

TEST_F(Boards, OpenWithoutTheTablesThatBringTheirItems)
{
    // Set before the start, so the game never gets the tables, not even while it loads the lobby.
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (!where.ends_with("/getInGameConfigurations"))
            return std::nullopt;
        return server::Fault{.reply = R"({"getInGameConfigurations": {"sts": "F", "eNr": 1}})"};
    });
    StartInLobby({.level = 21, .features = {"monopoly", "picker"}});
    for (const auto& [button, screen] :
         {std::pair("Footer/Monopoly", "MonopolyLounge"), {"Footer/Picker", "PickerLounge"}}) {
        m_game.Click(button);
        m_game.Wait(screen);
        // Lets the screen work for a while without the tables before it is closed.
        m_game.Run(3);
        m_game.Key(Key::Back);
        m_game.WaitGone(screen);
    }
}

// --- the ends of seasons

using Seasons = Scenario;

// Each season seems to end soon. The server's clock is behind, so it names the same season two more times.
TEST_F(Seasons, GoOnWhenTheServersClockIsBehind)
{
    const std::vector<std::string> features{"battlePass", "bingo", "monopoly", "picker"};
    // The name of a feature is also that of its data: "bingo" is read from bingo.json.
    const auto isRunning = [](const std::string& feature) {
        return server::Seasons(server::ReadData(feature + ".json")).IsRunning(engine::Clock::UnixSeconds());
    };
    StartInLobby({.level = 21, .features = features});
    // The four seasons must run at the same time before their ends can be changed together.
    while (!std::ranges::all_of(features, isRunning))
        m_game.Skip(6 * 3600);
    const int64_t end = engine::Clock::UnixSeconds() + 30;
    // Counts the questions for each feature. The transparent comparison lets find take a
    // string_view as it is.
    std::map<std::string, int, std::less<>> asked{{"/services/battlepass/getActivePlan", 0},
                                                  {"/services/bingo/getActivePlan", 0},
                                                  {"/services/monopoly/getActivePlan", 0},
                                                  {"/services/picker/getActivePlans", 0}};
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        const auto question = asked.find(where);
        // Other requests leave at the first condition and aren't counted. The count goes up before
        // it is compared, so answers 1, 2 and 3 name the near end and the fourth tells the true
        // one.
        if (question == asked.end() || ++question->second > 3)
            return std::nullopt;
        return server::Fault{.change = ChangeReply([=](Json& plan) { plan.Set("eDe", end); })};
    });
    // No time passes; coming back makes the game ask for the plans again, now with the changed
    // answers.
    ComeBackAfter(0);
    const auto areRunning = [] {
        return std::array{rummy::RummyBattlePassController::Instance()->IsActive(),
                          rummy::BingoService::Instance()->Controller()->IsActive(),
                          rummy::RummyMonopolyController::Instance()->IsMonopolyOn(),
                          rummy::RummyPickerController::Instance()->IsActive()};
    };
    constexpr std::array all{true, true, true, true};
    m_game.Run(3);
    EXPECT_EQ(areRunning(), all);
    m_game.WaitUntil([=] { return engine::Clock::UnixSeconds() > end; }, "the end");
    // True as soon as one of the four has stopped; they needn't all stop in the same moment.
    EXPECT_NE(areRunning(), all);
    m_game.Run(20);
    EXPECT_EQ(areRunning(), all);
    // Three answers with the old end and one with the true one. Fewer would mean that a feature
    // gave up, more that it kept asking after it had a running season.
    for (const auto& [question, times] : asked)
        EXPECT_EQ(times, 4) << question;
}

}
