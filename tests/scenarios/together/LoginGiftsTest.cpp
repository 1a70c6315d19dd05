// What a login gives, while one backend answers later than the other.
#include "scenarios/together/Balances.h"

#include "server/accounts/Wallet.h"
#include "support/Scenario.h"

namespace {

using namespace std::chrono_literals;
using engine::data::Json;
using Backends = std::pair<std::chrono::milliseconds, std::chrono::milliseconds>; // the main, the second one

class LoginGifts : public Scenario, public testing::WithParamInterface<Backends> {};

TEST_P(LoginGifts, CountOnce)
{
    // Only the two backends vary; the files take the same time in each case.
    m_server.SetDistances({.main = GetParam().first, .second = GetParam().second, .files = 100ms});
    m_game.Start({.level = 45, .features = {"all"}});
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        server::Wallet::Owe(account, Json::Parse(R"([{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 4},
            {"gTe": "T", "quy": 2}, {"gTe": "BI", "quy": 30}, {"gTe": "MR", "quy": 20},
            {"gTe": "PR", "quy": 8}, {"gTe": "K", "quy": 2, "nCs": 5, "mRy": 3, "mRNCs": 1}])"));
    });
    PatientPlayer player(m_game);
    player.ReachLobby();
    // Gifts may still open popups after the lobby is first reached, so the player clears the way a
    // second time before the numbers are read.
    m_game.Run(5);
    player.ReachLobby();
    ExpectTheServersBalances(m_game);
    // An empty debt shows that the gifts were paid, and the balances above that the game counted
    // them as the server did.
    EXPECT_TRUE(Account().owed.IsEmpty());
}

// Each pair of delays comes in both orders, so either backend is once 220 ms and once 900 ms
// behind the other.
INSTANTIATE_TEST_SUITE_P(Together, LoginGifts,
                         testing::Values(Backends{300ms, 80ms}, Backends{1200ms, 300ms},
                                         Backends{80ms, 300ms}, Backends{300ms, 1200ms}));

}
