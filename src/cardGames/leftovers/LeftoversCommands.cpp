#include "cardGames/leftovers/LeftoversCommands.h"

#include "common/base/OrLeaveOut.h"
#include "foundation/Addition.h"

namespace cardGames {

namespace {

const Addition addition("leftovers", {"getLeftovers", "claimLeftovers", "lOs"},
                        "What ended seasons have left, for all features in one place: entries (`lst`) with "
                        "`id`, origin (`org`) and goods (`gLt`), which the player claims by `ids`. `nEd` has "
                        "the seconds until the next season ends.");

}

Leftovers LeftoversCommands::ParseLeftovers(const Json& reply)
{
    const Json& json = addition.In(reply)["lOs"];
    Leftovers leftovers{.secondsToNextEnd = std::max(0.0, json["nEd"].Double())};
    for (const Json& entry : json["lst"])
        OrLeaveOut("leftovers", [&] {
            leftovers.entries.push_back({entry.Need<int>("id"), entry["org"].Text(),
                                         CardGamesModelParser::ParseGoodsList(entry.NeedArray("gLt"))});
        });
    return leftovers;
}

Query<LeftoversCommands::Claim> LeftoversCommands::ClaimLeftovers(const std::vector<Leftover>& entries)
{
    std::vector<int> ids;
    for (const Leftover& entry : entries)
        ids.push_back(entry.id);
    return {Signed("claimLeftovers", {{"ids", ids}}).ThatMovesGoods(), ReadGoods};
}

}
