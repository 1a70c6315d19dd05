/*
 * Registers the collecting of the mini game's prizes as a path that pays coins: the server's
 * account gets a filled rucksack, then the clicks lead from the lobby to the request named as the
 * step.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

void FillRucksack(server::LocalServer& server)
{
    server.Change(app::Driver::playerId, [](server::Player& account) {
        // Replaces the whole record, so nothing of an earlier climb remains.
        account.records["minigame"] =
            server::Json::Parse(R"({"state": "I", "stage": 3, "best": 3, "revived": 0,
            "won": [{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 4}, {"gTe": "I", "id": 502, "quy": 1}],
            "next": [{"gTe": "C", "quy": 100}], "others": [[], [], []]})");
    });
}

const RegisteredCoinPath
    nightClimb({.name = "NightClimb",
                .step = "/services/minigame/play",
                .act = Clicks({"ClimbTicket/Button", "Footer/MiniGame", "Inventory/Claim", "Message/Collect",
                               "Collecting/Collect"}),
                .prepare = FillRucksack,
                .features = {"miniGame"}});

}
