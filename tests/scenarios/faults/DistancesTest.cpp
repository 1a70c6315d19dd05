// The account at servers of different distances: what a lost answer leads to, signing in and out, and what
// the player has chosen last.
#include "support/Scenario.h"

#include "cardGames/decks/DeckController.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/rewards/LinkGifts.h"
#include "common/decks/CardDeckModel.h"
#include "common/popups/PopupManager.h"
#include "engine/device/StandIn.h"

namespace {

using namespace std::chrono_literals;
using namespace common;

struct Pair {
    std::chrono::milliseconds main;
    std::chrono::milliseconds second;
};

class Distances : public Scenario, public testing::WithParamInterface<Pair> {
protected:
    void MoveAway()
    {
        m_server.SetDistances(
            {.main = GetParam().main, .second = GetParam().second, .game = 300ms, .files = 100ms});
    }
    // Returns how many there have been since the last call.
    auto Logins()
    {
        return std::ranges::count(m_server.TakeReceived(), "/api/login",
                                  &server::LocalServer::Received::path);
    }
};

TEST_P(Distances, OneUncertainAnswerLeadsToOneLogin)
{
    MoveAway();
    StartInLobby({.level = 12});
    m_game.Run(5);
    m_server.Inject({.where = "/api/claimBonus", .reply = R"({"claimBonus":{"sts":"F","eNr":802}})"});
    Logins();
    cardGames::LinkGifts::Instance()->ClaimCode("marrowfell");
    for (int second = 0; second < 60; ++second) {
        m_game.Run(1);
        PopupManager::Instance()->RemoveAllPopups();
    }
    EXPECT_EQ(Logins(), 1);
    m_game.Run(1);
    EXPECT_TRUE(m_game.CanClick("OpenMenu"));
}

// The device has no player of its own yet.
TEST_P(Distances, ASignOutLeadsToTheFirstMatch)
{
    m_game.Start({.isNew = true, .testAccounts = true});
    MoveAway();
    m_server.Change(m_server.CreateAccount("first device", {.level = 12, .coins = 4321}),
                    [](server::Player& own) {
                        own.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
                    });
    m_game.Click("SignIn/Google");
    m_game.Wait("Header/CoinsText", "4,321", 30);
    WaitForLobby();
    m_game.Run(5);
    PopupManager::Instance()->RemoveAllPopups();
    m_game.Click("OpenMenu");
    m_game.Click("Entries/Settings");
    m_game.Click("GoogleRow/Google");
    m_game.Click("QuestionPopup/Yes");
    m_game.Wait("TableView", 60);
}

INSTANTIATE_TEST_SUITE_P(All, Distances,
                         testing::Values(Pair{30ms, 30ms}, Pair{30ms, 300ms}, Pair{30ms, 1s}, Pair{30ms, 2s},
                                         Pair{300ms, 30ms}, Pair{300ms, 300ms}, Pair{300ms, 1s},
                                         Pair{300ms, 2s}, Pair{1s, 30ms}, Pair{1s, 300ms}, Pair{1s, 1s},
                                         Pair{1s, 2s}, Pair{2s, 30ms}, Pair{2s, 300ms}, Pair{2s, 1s},
                                         Pair{2s, 2s}));

}
