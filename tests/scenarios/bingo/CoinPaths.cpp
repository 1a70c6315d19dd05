/*
 * Registers three coin paths for the bingo feature, each joining a request path to the clicks that
 * lead to it and to the account they start from. PrepareBingo only builds a function; the account
 * changes when that function is called with a server. The three entries differ in the state and
 * row count they pass in.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// One card is complete, and its season too if the grand prize waits.
auto PrepareBingo(const char* state, int rowsOfCard = 1)
{
    // Captures by value, as the function runs after PrepareBingo has returned. For state only the
    // pointer is copied, so callers pass string literals, which live on.
    return [=](server::LocalServer& server) {
        server.Change(app::Driver::playerId, [=](server::Player& account) {
            server::Json card = server::Json::Parse(
                R"({"nRBs": 1, "gLt": [{"gTe": "C", "quy": 15000}], "dTs": [0, 1, 2, 3, 4],
                "bTs": [], "sTs": [], "mTs": [], "bmTs": [], "cTs": []})");
            server::Json numbers = server::Json::Array();
            for (int number = 1; number <= 25; ++number)
                numbers.Add(number);
            // Replaces the parsed nRBs of 1 with the argument. The string_view makes == compare
            // the text, not the addresses.
            card.Set("nRBs", rowsOfCard).Set("tTs", numbers).Set("collected", std::string_view(state) == "C");
            account.records["bingo"]
                .Set("cards", server::Json::Array({card}))
                .Set("minis", server::Json::Array())
                .Set("state", state)
                .Set("isGuided", true);
        });
    };
}

const RegisteredCoinPath bingoCard({.name = "BingoCard",
                                    .step = "/services/bingo/collectTierJackpot",
                                    .act = Clicks({"Buttons/Bingo", "Card/Collect/Button"}),
                                    .prepare = PrepareBingo("I"),
                                    .features = {"bingo"}});
const RegisteredCoinPath bingoJackpot({.name = "BingoJackpot",
                                       .step = "/services/bingo/collectPlanJackpot",
                                       .act = Clicks({"Buttons/Bingo", "PlanCollection/Panel/Collect"}),
                                       .prepare = PrepareBingo("C"),
                                       .features = {"bingo"}});
const RegisteredCoinPath
    bingoBooster({.name = "BingoBooster",
                  .step = "/api/imsExchange",
                  .act = Clicks({"Buttons/Bingo", "Boosters/Joker", "BingoShop/ViewExchange/Item_1/Button"}),
                  .prepare = PrepareBingo("I", 2),
                  .features = {"bingo"}});

}
