// What ended seasons have left, and the popup that tells of it.
#include "support/Scenario.h"

#include "foundation/Wording.h"
#include "server/services/Leftovers.h"

namespace {

using engine::data::Json;

constexpr int playerId = app::Driver::PlayerId;
constexpr double day = 24 * 3600;

class Leftovers : public Scenario {
protected:
    explicit Leftovers(app::Driver::Options options = {}) : Scenario(options) {}
    void Owe(const std::string& feature, const char* goods)
    {
        server.Change(playerId, [&](server::Player& account) {
            server::Leftovers::Keep(account, feature, Json::Parse(goods));
        });
    }
    void ExpectServersBalance()
    {
        game.Run(1);
        ExpectBalancesOfServer();
        game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins));
    }
    void CompleteADailyMission()
    {
        server.Change(playerId, [](server::Player& account) {
            Json run = account.records["missions"]["daily"];
            Json mission = run["mission"];
            std::vector<Json> challenges(mission["chs"].begin(), mission["chs"].end());
            challenges[0].Set("cSs", "C");
            account.records["missions"].Set("daily", run.Set("mission", mission.Set("chs", challenges)));
        });
    }
};

class LeftoversAt43 : public Leftovers {
protected:
    LeftoversAt43() : Leftovers({.width = 1200, .height = 900}) {}
};

}

TEST_F(Leftovers, AreShownWithTheirFeaturesAndCollectedTogether)
{
    StartInLobby({.level = 20, .features = {"albums", "bingo", "pass"}});
    const int64_t coins = Account().coins;
    const int64_t gems = Account().gems;
    Owe("albums", R"([{"gTe": "C", "quy": 3160000}, {"gTe": "G", "quy": 250}])");
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}, {"gTe": "BI", "id": 0, "quy": 12}])");
    Owe("calendar", R"([{"gTe": "C", "quy": 285000}])");
    ComeBackAfter(0);
    game.Wait("LeftoversPopup/Title", "While you were away");
    EXPECT_EQ(Account().coins, coins) << "nothing is paid before the player has seen it";
    game.Run(1);
    game.Screenshot("three-rows");
    game.Click("LeftoversPopup/Collect");
    game.Run(1);
    game.Screenshot("flying");
    game.WaitGone("LeftoversPopup");
    EXPECT_EQ(Account().coins, coins + 3945000);
    EXPECT_EQ(Account().gems, gems + 250);
    ExpectServersBalance();
    ComeBackAfter(0);
    WaitForLobby();
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("LeftoversPopup"));
}

TEST_F(LeftoversAt43, FillTheirPopup)
{
    StartInLobby({.level = 20, .features = {"albums"}});
    Owe("pass",
        R"([{"gTe": "C", "quy": 1250000}, {"gTe": "G", "quy": 40}, {"gTe": "K", "cMRy": 3, "cQy": 4, "qCMRy": 1, "quy": 2},
                    {"gTe": "V", "vae": 2500, "quy": 3, "vTe": "C"}, {"gTe": "T", "id": 0, "quy": 2}, {"gTe": "PR", "quy": 6}])");
    for (const char* feature : {"board", "minigame", "missions", "picker", "quests", "topical", "fair"})
        Owe(feature, R"([{"gTe": "C", "quy": 12000}])");
    ComeBackAfter(0);
    game.Wait("LeftoversPopup");
    game.Run(1);
    game.Screenshot("many-rows");
    game.Key(Key::Back);
    game.WaitGone("LeftoversPopup");
    ExpectServersBalance();
}

TEST_F(Leftovers, ComeAlsoWhenTheSeasonEndsBeforeThePlayersEyes)
{
    StartInLobby({.level = 20, .features = {"missions"}});
    CompleteADailyMission();
    const int64_t coins = Account().coins;
    for (double waited = 0; waited < day && !game.IsVisible("LeftoversPopup"); waited += 600) {
        game.Skip(600);
        game.Run(2);
    }
    game.Wait("LeftoversPopup/Title", "The season has ended");
    game.Run(1);
    game.Screenshot("season-end");
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");
    EXPECT_GT(Account().coins, coins);
    ExpectServersBalance();
}

TEST_F(Leftovers, OfASeasonThatEndsUnderTheOpenPopupComeNext)
{
    StartInLobby({.level = 20, .features = {"missions"}});
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    WaitForLobby();
    game.Run(3);
    if (!game.IsVisible("LeftoversPopup"))
        game.Key(Key::Back); // The news of a mission may come first.
    game.Wait("LeftoversPopup");
    CompleteADailyMission();
    const auto count = [this] { return Account().records["leftovers"]["open"].Count(); };
    for (double waited = 0; waited < day && count() < 2; waited += 600) {
        game.Skip(600);
        game.Run(2);
    }
    game.Click("LeftoversPopup/Collect");
    game.Wait("LeftoversPopup/Title", "The season has ended");
    EXPECT_EQ(count(), 1U) << "only what was shown has been paid";
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");
    EXPECT_EQ(count(), 0U);
    ExpectServersBalance();
}

TEST_F(Leftovers, StayThePlayersWhenTheyCannotBeCollected)
{
    StartInLobby();
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    game.Wait("LeftoversPopup");
    game.IgnoreErrors("HTTP status 500");
    server.Inject({.where = "/api/claimLeftovers", .times = 9, .status = 500});
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");
    server.ClearFaults();
    ComeBackAfter(0);
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");
    ExpectServersBalance();
}

TEST_F(Leftovers, AServerThatCannotSaveSaysSo)
{
    StartInLobby();
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    game.Wait("LeftoversPopup");
    server.Access([](server::World& world) {
        constexpr const char* path = "/api/claimLeftovers";
        world.api.Remove(path);
        world.api.Add(path, server::RestApi::Needs::Signature, [](server::Player&, const Json&) {
            return server::Refusal(server::Refused::CannotSave);
        });
    });
    game.Click("LeftoversPopup/Collect");
    game.Wait("MessagePopup", "The server can't save your game*");
    game.Run(1);
    game.Screenshot("message");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");
    game.WaitGone("LeftoversPopup");
    ExpectServersBalance();
}
