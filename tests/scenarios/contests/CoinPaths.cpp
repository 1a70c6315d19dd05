/*
 * Registers the claim of a contest prize as a coin path: WinContest gives the account its winning
 * points, then a click on Claim sends the request named as the step.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// In a contest that has just ended.
void WinContest(server::LocalServer& server)
{
    server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["contests"] = server::Json::Parse(R"({"entries": {"818040": {"points": 9000000}}})");
    });
}

const RegisteredCoinPath contest({.name = "Contest",
                                  .step = "/api/claimContestPrize",
                                  .act = Clicks({"ContestWinPopup/Claim"}),
                                  .prepare = WinContest,
                                  .features = {"contests"}});

}
