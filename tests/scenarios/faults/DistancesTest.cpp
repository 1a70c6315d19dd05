// The account, while each backend has a distance of its own: what an uncertain answer leads to, signing in
// and out, the way back to a match, and what the player has chosen last.
#include "support/GinPlayer.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/LinkGifts.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "engine/device/StandIn.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/startup/LoginRoad.h"

namespace {

using namespace std::chrono_literals;
using cardGames::CardGamesCommands;
using cardGames::MAvatarController;
using cardGames::ModelManager;
using common::CommManager;
using common::PopupManager;
using engine::data::Json;

using Backends =
    std::pair<std::chrono::milliseconds, std::chrono::milliseconds>; // the main and the second one

// Each test runs once for each pair in the list at the end of the file. The pair sets how far away
// the two backends are, while the distances of the game and of the files stay the same. The
// answers of the two therefore come back in a different order from run to run, and no test may
// rely on one order.
class Distances : public Gin, public testing::WithParamInterface<Backends> {
protected:
    Distances()
    {
        m_server.SetDistances(
            {.main = GetParam().first, .second = GetParam().second, .game = 300ms, .files = 100ms});
    }
    // Closes whatever opens, and returns how often the client signs in.
    int64_t LoginsWithin(int seconds)
    {
        // Popups are closed after each second because one may open at any moment. The extra second
        // after the loop lets the last one go before the menu has to be clickable.
        for (int second = 0; second < seconds; ++second) {
            m_game.Run(1);
            PopupManager::Instance()->RemoveAllPopups();
        }
        m_game.Run(1);
        EXPECT_TRUE(m_game.CanClick("OpenMenu"));
        // The tests count on TakeReceived handing over each request once: a call whose result is
        // dropped, such as LoginsWithin(5) after the start, clears away the earlier logins for the
        // next count.
        return std::ranges::count(m_server.TakeReceived(), "/api/login",
                                  &server::LocalServer::Received::path);
    }
    void ClickInSettings(const std::string& service)
    {
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        // "Google" becomes "GoogleRow/Google". The same button signs in and, once signed in, leads
        // to the question about signing out.
        m_game.Click(service + "Row/" + service);
    }
};

TEST_P(Distances, AnUncertainAnswerLeadsToOneLogin)
{
    StartInLobby({.level = 12});
    LoginsWithin(5);
    for (const server::Fault& answer : {server::Fault{.reply = R"({"claimBonus":{"sts":"F","eNr":802}})"},
                                        server::Fault{.times = 3, .cutAfter = true}}) {
        m_game.IgnoreErrors("partial file");
        server::Fault fault = answer;
        fault.where = "/api/claimBonus";
        m_server.Inject(fault);
        cardGames::LinkGifts::Instance()->ClaimCode("marrowfell");
        // Exactly one: none would leave the client unsure of its balance, and the three cut
        // answers must not lead to a login each.
        EXPECT_EQ(LoginsWithin(40), 1);
    }
    ExpectBalancesOfServer();
}

TEST_P(Distances, APurchaseThatWasPendingAtTheStartLeadsToOneMoreLogin)
{
    StartInLobby({.level = 12});
    LoginsWithin(5);
    m_game.Click("BuyCoins");
    m_game.Click("CashierItem2/Button");
    // The fault is set just before the purchase is confirmed. With an hour of travel the request
    // is still unanswered when the program is killed.
    m_server.Inject({.where = "/api/purchase", .travel = 1h});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(4);
    m_game.Restart(Exit::Kill);
    WaitForLobby();
    // The requests were last taken before the purchase, so this count includes the login of the
    // restart itself.
    EXPECT_LE(LoginsWithin(60), 3);
    ExpectBalancesOfServer();
}

TEST_P(Distances, SigningInAndOutEndsInTheLobby)
{
    StartInLobby({.level = 12, .testAccounts = true});
    for (const std::string service : {"Google", "Facebook"}) {
        SCOPED_TRACE(service);
        LoginsWithin(5);
        ClickInSettings(service);
        EXPECT_EQ(LoginsWithin(20), 1);
        ClickInSettings(service);
        m_game.Click("QuestionPopup/Yes");
        EXPECT_EQ(LoginsWithin(20), 1);
    }
}

TEST_P(Distances, ASignOutLeadsToTheFirstMatchOfTheDevice)
{
    m_game.Start({.isNew = true, .testAccounts = true});
    m_server.Change(m_server.CreateAccount("first device", {.level = 12}), [](server::Player& own) {
        own.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    m_game.Click("SignIn/Google");
    WaitForLobby();
    LoginsWithin(5);
    ClickInSettings("Google");
    m_game.Click("QuestionPopup/Yes");
    m_game.Wait("TableView", 60);
    // The way to the table must also hold for a fresh process, not just for the one that has
    // signed out.
    m_game.Restart(Exit::Kill);
    m_game.Wait("TableView", 60);
}

TEST_P(Distances, TheServerKeepsWhatThePlayerHasChosenLast)
{
    StartInLobby({.level = 12});
    for (const char* deck : {"2", "3"})
        m_server.Grant(app::Driver::playerId, Json::Array({Json::Object({{"gTe", "CD"}, {"id", deck}})}));
    const auto choose = [](const char* deck) {
        CommManager::Instance()->SendRequest(CardGamesCommands::SetPreferredDeck(deck));
    };
    for (const server::Fault& fault :
         {server::Fault{.delay = 5s}, server::Fault{.cut = true}, server::Fault{.status = 401}}) {
        server::Fault first = fault;
        first.where = "/api/setPreferredDeck";
        m_server.Inject(first);
        choose("2");
        // This is shorter than each distance but the one of 30 ms, so mostly the first choice is
        // still travelling when the login begins and the second choice follows.
        m_game.Run(0.1);
        rummy::LoginRoad::Instance()->ContinueLogin();
        choose("3");
        LoginsWithin(20);
        EXPECT_EQ(Account().records["decks"]["preferred"].Text(), "3");
        // Without this, the "3" of one round would satisfy the check of the next, even if the new
        // choice were lost.
        choose("0");
        m_game.Run(5);
    }
    choose("2");
    m_game.Run(0.1);
    choose("3");
    // The program quits right after the second choice, which leaves that request no time of its
    // own.
    m_game.Restart(Exit::Quit);
    WaitForLobby();
    EXPECT_EQ(Account().records["decks"]["preferred"].Text(), "3");
}

TEST_P(Distances, ALoginKeepsANameThatIsStillOnItsWay)
{
    StartInLobby({.level = 12, .testAccounts = true});
    LoginsWithin(5);
    const auto refresh = [] { rummy::AccountRefresh::Instance()->SignInWhenIdle(); };
    const auto signIn = [this] { m_game.Click("SocialButtons/Google"); };
    const std::pair<const char*, std::function<void()>> logins[] = {{"Robin", refresh}, {"Wren", signIn}};
    for (const auto& [name, login] : logins) {
        // The delay outlasts the longest distance of 2 s, so the login can be answered while the
        // server still has the old name. Each round uses another name, so the one before cannot
        // pass for it.
        m_server.Inject({.where = "/api/updateUserInfo", .delay = 4s});
        ModelManager::Instance()->user->GetMAvatar()->nickName = name;
        MAvatarController::Instance()->UpdateAvatarInfo();
        login();
        EXPECT_EQ(LoginsWithin(20), 1);
        EXPECT_EQ(ModelManager::Instance()->user->Nickname(), name);
    }
}

// The second backend is the far one in the first pair, and the main one in the other three.
INSTANTIATE_TEST_SUITE_P(Account, Distances,
                         testing::Values(Backends{30ms, 2s}, Backends{300ms, 30ms}, Backends{1s, 300ms},
                                         Backends{2s, 1s}));

}
