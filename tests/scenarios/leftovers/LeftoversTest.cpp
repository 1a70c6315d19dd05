// What ended seasons have left, and the popup that tells of it.
#include "support/MatchScenario.h"

#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"
#include "server/Files.h"
#include "server/features/Seasons.h"
#include "server/services/Leftovers.h"

namespace {

using engine::data::Json;

constexpr int playerId = app::Driver::playerId;
constexpr double day = 24 * 3600;

class Leftovers : public MatchScenario {
protected:
    // The options pass through to the scenario, so that a derived fixture can choose another
    // window.
    explicit Leftovers(app::Driver::Options options = {}) : MatchScenario(options) {}
    // Writes to the server's account alone. The tests then let the player come back, which makes
    // the game ask what is owed.
    void Owe(const std::string& feature, const char* goods)
    {
        m_server.Change(playerId, [&](server::Player& account) {
            server::Leftovers::Keep(account, feature, Json::Parse(goods));
        });
    }
    void ExpectServersBalance()
    {
        // Gives claims and flying coins a moment to arrive before the balances are compared.
        m_game.Run(1);
        ExpectBalancesOfServer();
        m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins));
    }
    void CompleteADailyMission()
    {
        // Needs a running daily mission with at least one challenge, and changes only the first.
        // Every changed part is set into the one that holds it, from the challenges up to the run,
        // so that the record keeps the change.
        m_server.Change(playerId, [](server::Player& account) {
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
    // A window of four to three, lower for its width than a wide screen, in which many rows have
    // to find room.
    LeftoversAt43() : Leftovers({.width = 1200, .height = 900}) {}
};

}

TEST_F(Leftovers, AreShownWithTheirFeaturesAndCollectedTogether)
{
    StartInLobby({.level = 20, .features = {"albums", "bingo", "battlePass"}});
    const int64_t coins = Account().coins;
    const int64_t gems = Account().gems;
    Owe("albums", R"([{"gTe": "C", "quy": 3160000}, {"gTe": "G", "quy": 250}])");
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}, {"gTe": "BI", "id": 0, "quy": 12}])");
    Owe("calendar", R"([{"gTe": "C", "quy": 285000}])");
    // Coming back at once is enough to make the popup appear; no time has to pass.
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup/Title", "While you were away");
    EXPECT_EQ(Account().coins, coins) << "nothing is paid before the player has seen it";
    m_game.Run(1);
    m_game.Screenshot("three-rows");
    m_game.Click("LeftoversPopup/Collect");
    m_game.Run(1);
    m_game.Screenshot("flying");
    m_game.WaitGone("LeftoversPopup");
    // 3,160,000 from the albums, 500,000 from bingo and 285,000 from the calendar. One press
    // collects all three.
    EXPECT_EQ(Account().coins, coins + 3945000);
    EXPECT_EQ(Account().gems, gems + 250);
    ExpectServersBalance();
    // A second return proves that the claim has emptied the list: the lobby gets three seconds in
    // which a popup could still appear.
    ComeBackAfter(0);
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("LeftoversPopup"));
}

TEST_F(LeftoversAt43, FillTheirPopup)
{
    StartInLobby({.level = 20, .features = {"albums"}});
    Owe("pass",
        R"([{"gTe": "C", "quy": 1250000}, {"gTe": "G", "quy": 40}, {"gTe": "K", "cMRy": 3, "cQy": 4, "qCMRy": 1, "quy": 2},
                    {"gTe": "V", "vae": 2500, "quy": 3, "vTe": "C"}, {"gTe": "T", "id": 0, "quy": 2}, {"gTe": "PR", "quy": 6}])");
    // With the pass above these make eight features, each with a row to fill.
    for (const char* feature : {"board", "minigame", "missions", "picker", "quests", "topical", "fair"})
        Owe(feature, R"([{"gTe": "C", "quy": 12000}])");
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup");
    m_game.Run(1);
    m_game.Screenshot("many-rows");
    // The popup is closed with the key instead of its button. Whatever that does to the goods,
    // game and server must agree afterwards.
    m_game.Key(Key::Back);
    m_game.WaitGone("LeftoversPopup");
    ExpectServersBalance();
}

// As they are when the owner of a season's pass stays away for weeks.
TEST_F(Leftovers, NameEveryKindOfGoods)
{
    StartInLobby({.level = 20, .features = {"battlePass", "albums", "miniGame", "monopoly", "picker"}});
    Owe("pass",
        R"([{"gTe": "C", "quy": 247500}, {"gTe": "G", "quy": 151}, {"gTe": "T", "id": 0, "quy": 14},
            {"gTe": "K", "cMRy": 1, "quy": 2}, {"gTe": "K", "cMRy": 2, "quy": 5}, {"gTe": "K", "cMRy": 3, "quy": 4},
            {"gTe": "K", "cMRy": 4, "quy": 1}, {"gTe": "PR", "id": 0, "quy": 2}, {"gTe": "MR", "id": 0, "quy": 5},
            {"gTe": "I", "id": 503, "quy": 1}, {"gTe": "I", "id": 504, "quy": 1}])");
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup");
    m_game.Run(1);
    m_game.Screenshot("many-goods");
    // Eleven entries are owed, and the row shows ten items for them.
    EXPECT_EQ(m_game.Count("LeftoverRow/Item *"), 10);
    m_game.Click("LeftoverRow/GoodsList");
    m_game.Run(1);
    m_game.Screenshot("their-texts");
    // Searches the whole dump, so the wrong text is found wherever it stands.
    EXPECT_EQ(m_game.Dump().find("0 album cards"), std::string::npos);
}

TEST_F(Leftovers, ComeAlsoWhenTheSeasonEndsBeforeThePlayersEyes)
{
    StartInLobby({.level = 20, .features = {"missions", "contests"}});
    m_game.Click("HarvestHome/closeBtn");
    // The season must have something to leave behind, or its end would bring no popup.
    CompleteADailyMission();
    const int64_t coins = Account().coins;
    // Moves the clock in steps of ten minutes, with two seconds of play after each for the game to
    // notice the end. The limit of a day allows 144 steps, enough for a daily season.
    for (double waited = 0; waited < day && !m_game.IsVisible("LeftoversPopup"); waited += 600) {
        m_game.Skip(600);
        m_game.Run(2);
    }
    m_game.Wait("LeftoversPopup/Title", "Time is up");
    m_game.Run(1);
    m_game.Screenshot("season-end");
    m_game.Click("LeftoversPopup/Collect");
    m_game.WaitGone("LeftoversPopup");
    // What the season leaves is up to the server's data, so only a gain is asked for.
    EXPECT_GT(Account().coins, coins);
    ExpectServersBalance();
}

TEST_F(Leftovers, OfASeasonThatEndsUnderTheOpenPopupComeNext)
{
    StartInLobby({.level = 20, .features = {"missions", "contests"}});
    // This debt opens the first popup; the mission's goods must not slip into it later.
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    WaitForLobby();
    m_game.Run(3);
    if (!m_game.IsVisible("LeftoversPopup"))
        m_game.Key(Key::Back); // The news of a mission may come first.
    m_game.Wait("LeftoversPopup");
    CompleteADailyMission();
    const auto count = [this] { return Account().records["leftovers"]["open"].Count(); };
    // Waits on the server's record and not on the screen, since the open popup doesn't show that a
    // second debt has come.
    for (double waited = 0; waited < day && count() < 2; waited += 600) {
        m_game.Skip(600);
        m_game.Run(2);
    }
    m_game.Click("LeftoversPopup/Collect");
    // The second popup has the other title, for its season ended while the player was there.
    m_game.Wait("LeftoversPopup/Title", "Time is up");
    EXPECT_EQ(count(), 1U) << "only what was shown has been paid";
    m_game.Click("LeftoversPopup/Collect");
    m_game.WaitGone("LeftoversPopup");
    EXPECT_EQ(count(), 0U);
    ExpectServersBalance();
}

TEST_F(Leftovers, OfASeasonThatEndsDuringASearchComeAfterTheMatch)
{
    StartInLobby({.level = 20, .isTester = true, .features = {"missions"}});
    const server::Seasons days(server::ReadData("missions.json")["missions"]["daily"]);
    // The end is fixed when the function is made, but the clock is read at each call. After the
    // return below it therefore gives the seconds that are still left.
    const auto untilEnd = [end = days.At(engine::Clock::UnixSeconds()).end] {
        return double(end - engine::Clock::UnixSeconds());
    };
    ComeBackAfter(untilEnd() - 30);
    // Owed only after the return, so that the lobby has not yet shown it when the season ends.
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    m_game.Run(untilEnd());
    // The search starts right at the season's end, before the popup could come up.
    Join(110);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("LeftoversPopup"));
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    m_game.Wait("LeftoversPopup/Title", "Time is up");
}

TEST_F(Leftovers, KeepTheirShapeWhenAnotherPopupComesBefore)
{
    StartInLobby();
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup");
    const float height = m_game.Find("LeftoversPopup")->Size().y;
    // The message takes the place of the open popup, which comes back when the message is closed.
    common::PopupManager::Instance()->ShowMessagePopup("News", common::PopupManager::AddMode::ShowAndKeep);
    m_game.Click("MessagePopup/OK");
    m_game.Wait("LeftoversPopup/Title", "While you were away");
    m_game.Run(1);
    m_game.Screenshot("back");
    // Compared exactly: being hidden and shown again must not change the height at all.
    EXPECT_EQ(m_game.Find("LeftoversPopup")->Size().y, height);
}

TEST_F(Leftovers, StayThePlayersWhenTheyCannotBeCollected)
{
    StartInLobby();
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup");
    m_game.IgnoreErrors("HTTP status 500");
    // Nine failures are more than the claim and its repetition should need, so neither gets
    // through by chance.
    m_server.Inject({.where = "/api/claimLeftovers", .times = 9, .status = 500});
    m_game.Click("LeftoversPopup/Collect");
    // The first failure offers another try; after the second the player can only accept it.
    for (const char* button : {"MessagePopup/[Try again]", "MessagePopup/[OK]"})
        m_game.Click(button);
    m_game.WaitGone("LeftoversPopup");
    // Takes away the failures that are left over, or the claim after the return could meet one of
    // them.
    m_server.ClearFaults();
    ComeBackAfter(0);
    m_game.Click("LeftoversPopup/Collect");
    m_game.WaitGone("LeftoversPopup");
    ExpectServersBalance();
}

TEST_F(Leftovers, AServerThatCannotSaveSaysSo)
{
    StartInLobby();
    Owe("bingo", R"([{"gTe": "C", "quy": 500000}])");
    ComeBackAfter(0);
    m_game.Wait("LeftoversPopup");
    m_server.Access([](server::World& world) {
        constexpr const char* path = "/api/claimLeftovers";
        // The old handler has to go before another can take its path. The rest of the server stays
        // as it is, so only the claim is refused.
        world.api.Remove(path);
        world.api.Add(path, server::RestApi::Needs::Signature, [](server::Player&, const Json&) {
            return server::Refusal(server::Refused::CannotSave);
        });
    });
    m_game.Click("LeftoversPopup/Collect");
    m_game.Wait("MessagePopup", "The server can't save your game*");
    m_game.Run(1);
    m_game.Screenshot("message");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    m_game.WaitGone("LeftoversPopup");
    // The handler put in above touches no account, so nothing was paid, and the game may not show
    // coins that the server doesn't have.
    ExpectServersBalance();
}
