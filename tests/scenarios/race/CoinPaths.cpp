/*
 * Registers the race's prize as a coin path: the preparation writes a race whose items have
 * reached its goal of 5, with a first prize of 25000, and two clicks then lead to collectPrize.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

void FinishRace(server::LocalServer& server)
{
    server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["race"] =
            server::Json::Parse(R"({"number": 1, "kind": 7, "goal": 5, "items": 5, "start": 1,
            "end": 2, "finish": 2, "prizes": [[{"gTe": "C", "quy": 25000}, {"gTe": "G", "quy": 5}]]})");
    });
}

const RegisteredCoinPath race({.name = "Race",
                               .step = "/services/race/collectPrize",
                               .act = Clicks({"Footer/Race", "Collection/Collect"}),
                               .prepare = FinishRace,
                               .features = {"race"}});

}
