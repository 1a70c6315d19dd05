/*
 * Checks the numbers on the screen against the account that the server keeps. Two tables pair the
 * path of a text with a function that computes the expected amount from the account, and one
 * comparison serves both. The lobby's list can be checked alone; the longer check begins with it
 * and then goes from button to button, opens a screen, lets it settle, compares it and returns to
 * the lobby, from which the next button is clicked.
 */
#include "scenarios/together/Balances.h"

#include "rummy/match/MatchServices.h"
#include "server/Files.h"

namespace {

using engine::data::Json;

// A number on the screen, which may be missing when it is 0.
struct Balance {
    const char* label;
    std::function<int64_t(const server::Player&)> owned;
};

struct Place {
    const char* button; // in the lobby, which leads there
    // The first label tells that the screen has opened, so it must belong to a text that shows
    // even when its amount is 0.
    std::vector<Balance> balances;
};

int64_t Coins(const server::Player& account)
{
    return account.coins;
}

int64_t Gems(const server::Player& account)
{
    return account.gems;
}

// Entries of the same type add up: with quantities of 3 and 4 under id 2, Goods("BB", 2) gives 7.
// An id of 0 accepts each id. The function keeps only the pointer to the type, so pass a literal.
auto Goods(const char* type, int id = 0)
{
    return [=](const server::Player& account) {
        int64_t quantity = 0;
        for (const Json& good : account.goods)
            if (good["gTe"].Text() == type && (id == 0 || good["id"].Int() == id))
                quantity += good["quy"].Long();
        return quantity;
    };
}

auto Recorded(const char* service, const char* key)
{
    return [=](const server::Player& account) { return account.records.at(service)[key].Long(); };
}

// Crowns are counted anew from each step of the road.
int64_t CrownsSinceTheLastStep(const server::Player& account)
{
    const int64_t crowns = account.records.at("pass")["crowns"].Long();
    // Stays 0 below the first step. A later step overwrites an earlier one, so the data must list
    // them in ascending order: with steps at 10 and 25, 32 crowns give 32 - 25 = 7.
    int64_t last = 0;
    for (const Json& step : server::ReadData("battlePass.json")["steps"])
        if (step["crowns"].Long() <= crowns)
            last = step["crowns"].Long();
    return crowns - last;
}

const std::vector<Balance> inLobby{
    {"Header/CoinBox/CoinsText", Coins},
    {"Header/GemBox/CoinsText", Gems},
    {"Header/Level/Badge", [](const server::Player& account) { return int64_t(account.level); }},
    {"Buttons/Bingo/Badge", Goods("BI")},
    {"Buttons/AlbumButton/Badge", Goods("K")},
    {"Buttons/Picker/Badge", Goods("PR")},
    {"Buttons/MiniGame/Badge", Goods("T")},
    {"Buttons/Monopoly/Badge", Goods("MR")},
};

const Place places[] = {
    {"Buttons/Bingo",
     {{"BingoPopup/Controls/Top/Balls/Amount", Goods("BI")},
      {"BingoPopup/Controls/Top/Gems/Amount", Gems},
      {"Boosters/BlockBreaker/Quantity", Goods("BB", 1)},
      {"Boosters/Magnet/Quantity", Goods("BB", 2)},
      {"Boosters/Joker/Quantity", Goods("BB", 3)}}},
    {"Buttons/AlbumButton",
     {{"PacksButton/Count", Goods("K")}, {"GiftBox/Stars", Recorded("albums", "stars")}}},
    {"Buttons/Picker", {{"PickerLounge/Scene/Counter/Board/Amount", Goods("PR")}}},
    {"Buttons/MiniGame", {{"MiniGameView/TicketCounter", Goods("T")}, {"MiniGameView/Gems", Gems}}},
    {"Buttons/Monopoly",
     {{"MonopolyLounge/RollButton/Count", Goods("MR")},
      {"MonopolyLounge/GoBar/Text", Recorded("board", "points")}}},
    {"Buttons/Topical", {{"RummyTopicalsPopupV2/Score", Recorded("topical", "points")}}},
    {"LeftPanel/BattlePassButton", {{"BattlePassPopupView/Crowns/Track", CrownsSinceTheLastStep}}},
    {"PiggyHeaderView", {{"PiggyPopup/Faces/Coins_Text", Recorded("piggy", "coins")}}},
};

// Returns the first number, such as 1250 of "X1,250/2,000".
int64_t NumberIn(std::string text)
{
    // The commas go first, because the conversion stops at the first character that is no digit.
    std::erase(text, ',');
    const size_t start = text.find_first_of("0123456789");
    return start == text.npos ? 0 : std::stoll(text.substr(start));
}

void Compare(app::Driver& game, const std::vector<Balance>& balances)
{
    const server::Player account = game.Server().Account(rummy::Models().user->userId);
    // A hidden text counts as 0, so a missing badge passes only if the account has none of that
    // kind.
    for (const auto& [label, owned] : balances)
        EXPECT_EQ(game.IsVisible(label) ? NumberIn(game.Text(label)) : 0, owned(account)) << label;
}

}

void ExpectTheServersBalances(app::Driver& game)
{
    Compare(game, inLobby);
}

void ExpectTheServersBalancesEverywhere(app::Driver& game, PatientPlayer& player)
{
    ExpectTheServersBalances(game);
    for (const Place& place : places) {
        // A feature that is not running has no button to click, and is passed over without a
        // failure.
        if (!game.CanClick(place.button))
            continue;
        game.Click(place.button);
        game.Wait(place.balances.front().label);
        game.Run(3);
        Compare(game, place.balances);
        player.ReachLobby();
    }
}
