/*
 * Registers walks that a simulated player takes through the village board, each ending in one
 * server request. A path joins the address of that request, the clicks that lead to it and a
 * function that writes the board record those clicks need. All paths get that function from one
 * maker, so they differ only in state, time in the pen, grand prize and points.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// The player stands in the sheep pen, or has beaten a boss, or the last one.
auto PrepareBoard(const char* state, int64_t secondsInPen, const char* grandPrize = "I", int points = 0)
{
    // Captures by value, because the function is kept in a static object and runs long after this
    // call. The two texts are captured as bare pointers, so callers must pass literals.
    return [=](server::LocalServer& server) {
        server.Change(app::Driver::playerId, [=](server::Player& account) {
            server::Json& record = account.records["board"];
            // Replaces the whole record, so nothing of an earlier board remains; the fields set
            // below then override this base.
            record = server::Json::Parse(R"({"tier": 2, "damage": 0, "key": 1, "tile": 14, "price": 10,
                "points": 0, "items": 0, "isGuided": true, "doubled": 0})");
            record.Set("state", state).Set("grand", grandPrize).Set("points", points);
            // With 0 the stay ends at this very second, and with 3600 the gate is still shut for
            // an hour.
            record.Set("penned", engine::Clock::UnixSeconds() + secondsInPen);
        });
    };
}

const RegisteredCoinPath boardPrize({.name = "BoardPrize",
                                     .step = "/services/monopoly/collectPrize",
                                     .act = Clicks({"Footer/Monopoly", "TierPrize/Collect"}),
                                     .prepare = PrepareBoard("C", 0),
                                     .features = {"monopoly"}});
const RegisteredCoinPath boardGrandPrize({.name = "BoardGrandPrize",
                                          .step = "/services/monopoly/collectPrize",
                                          .act = Clicks({"Footer/Monopoly", "PlanPrize/Collect"}),
                                          .prepare = PrepareBoard("R", 0, "C"),
                                          .features = {"monopoly"}});
const RegisteredCoinPath boardGate({.name = "BoardGate",
                                    .step = "/services/monopoly/handleOutOfPrison",
                                    .act = Clicks({"Footer/Monopoly", "Prison/Pay"}),
                                    .prepare = PrepareBoard("I", 3600),
                                    .features = {"monopoly"}});
const RegisteredCoinPath
    boardRolls({.name = "BoardRolls",
                .step = "/api/imsExchange",
                .act = Clicks({"Footer/Monopoly", "RollButton/Disc", "ViewExchange/Item_1/Button"}),
                .prepare = PrepareBoard("I", 0),
                .features = {"monopoly"}});
// One go on the machine costs 20 points, so 44 are enough.
const RegisteredCoinPath boardSweets({.name = "BoardSweets",
                                      .step = "/services/monopoly/goCompleted",
                                      .act = Clicks({"Footer/Monopoly", "GoBar", "Chest/Handle"}),
                                      .prepare = PrepareBoard("I", 0, "I", 44),
                                      .features = {"monopoly"}});

}
