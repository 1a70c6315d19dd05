#pragma once

#include "scenarios/faults/PatientPlayer.h"
#include "server/World.h"

// A way to gain or spend coins or goods. CoinPathsTest hits its request with each kind of fault, and
// interrupts it. A feature adds its own ways in its folder:
//
//     const RegisteredCoinPath rafflePrize({.name = "RafflePrize",
//                                           .step = "/services/raffle/draw",
//                                           .act = Clicks({"Footer/Raffle", "RafflePopup/Draw"}),
//                                           .features = {"raffle"}});
struct CoinPath {
    std::string name;
    std::string step; // the request or message that is hit
    // Begins in the lobby with the popups of the login, and ends when the step is under way.
    std::function<void(app::Driver&, PatientPlayer&)> act;
    std::function<void(server::LocalServer&)> prepare{}; // the account, before the login
    int stepsBefore = 0;                                 // of the same kind, which pass unharmed
    int hoursLater = 0; // than other ways, because the feature runs only then
    std::vector<std::string> features{};
    std::vector<std::string> campaigns{};
};

struct RegisteredCoinPath {
    explicit RegisteredCoinPath(CoinPath path) { All().push_back(std::move(path)); }
    static std::vector<CoinPath>& All()
    {
        static std::vector<CoinPath> all;
        return all;
    }
    static std::vector<CoinPath> ByName()
    {
        std::vector<CoinPath> sorted = All();
        std::ranges::sort(sorted, {}, &CoinPath::name);
        return sorted;
    }
};

inline auto Clicks(std::vector<std::string> paths)
{
    return [paths](app::Driver& game, PatientPlayer&) {
        for (const std::string& path : paths)
            game.Click(path);
    };
}

// Sits down with a hand that wins the first round.
inline auto WinWithGin(int table)
{
    return [table](app::Driver& game, PatientPlayer& player) {
        game.Server().PrepareMatch(
            {.firstMover = server::North,
             .deals = {{.west = "KSKHQDQCJSJH0D0C9S9H", .north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
        player.SitDown(table);
    };
}
