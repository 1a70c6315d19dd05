// A purchase is told whatever the player has opened and closed before (docs/stress.md).
#include "scenarios/faults/CoinPath.h"

namespace {

using Clicks = std::vector<std::string>;

// Each of these waits for a purchase, or has just lost one.
const Clicks offers[] = {
    {"Buttons/Bingo", "Boosters/Joker"},
    {"Buttons/Bingo", "Controls/Top/Gems/Buy"},
    {"Footer/Monopoly", "RollButton/Disc"},
    {"LeftPanel/BattlePassButton", "Heads/Paid/Activate"},
    {"PiggyHeaderView", "PiggyPopup/Break", "TestStoreDialog/Cancel"},
    {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Decline"},
};

// All of them end with the popup of received goods, and can be made again and again.
const Clicks purchases[] = {
    {"Buttons/Bingo", "Controls/Top/Gems/Buy", "CoinStore", "CashierItem2[*50,000*]/Button"},
    {"BuyCoins", "CashierItem2/Button"},
    {"BuyGems", "CashierItem3/Button[$4.99]"},
};

}

TEST(Faults, AfterEachClosedOffer)
{
    TestDriver game("Faults/ClosedOffers");
    PlaceServers(game, uint64_t(LengthOfRun("STRESS_SEED", 1)));
    PatientPlayer player(game);
    const size_t count = std::min(std::size(purchases), size_t(LengthOfRun("STRESS_RUNS", 1)));
    std::string pair; // for the message of a failure
    try {
        game.Start({.level = 21, .features = {"bingo", "monopoly", "battlePass", "piggy"}});
        for (const CoinPath& path : RegisteredCoinPath::All())
            if (path.name == "BingoBooster" || path.name == "BoardRolls") // without the guides
                path.prepare(game.Server());
        for (size_t offer = 0; offer < std::size(offers); ++offer)
            for (size_t i = 0; i < count; ++i) {
                const size_t purchase = (offer + i) % std::size(purchases);
                pair = engine::data::Format("offer {0}, purchase {1}: ", offer, purchase);
                player.ReachLobby();
                for (const std::string& path : offers[offer])
                    game.Click(path);
                player.ReachLobby();
                for (const std::string& path : purchases[purchase])
                    game.Click(path);
                game.Click("TestStoreDialog/Buy");
                game.Click("GoodsReceivedPopup/OK", 10);
            }
        player.ReachLobby();
        player.CheckLobby();
    } catch (const std::exception& failure) {
        ADD_FAILURE() << pair << failure.what();
    }
    game.Stop();
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
}
