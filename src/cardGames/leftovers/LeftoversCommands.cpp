/*
 * Reads the server's list of uncollected prizes, and builds the request that claims them.
 */
#include "cardGames/leftovers/LeftoversCommands.h"

#include "common/base/OrLeaveOut.h"
#include "foundation/EndOfSeason.h"

namespace cardGames {

Leftovers LeftoversCommands::ParseLeftovers(const Json& reply)
{
    const Json& json = foundation::leftovers.In(reply)["lOs"];
    // A negative time becomes 0, which stands for no running season.
    Leftovers leftovers{.secondsToNextEnd = std::max(0.0, json["nEd"].Double())};
    for (const Json& entry : json["lst"])
        OrLeaveOut("leftovers", [&] {
            // Each entry is read on its own, so that an unreadable one doesn't cost the player the
            // others.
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
    // Only the ids are sent. The goods to credit are read from the reply.
    return {Signed("claimLeftovers", {{"ids", ids}}).ThatMovesGoods(), ReadGoods};
}

}
