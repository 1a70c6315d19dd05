/*
 * Builds messages for the game server. Parameters have no names on the wire, so their order must
 * stay as it is.
 */
#include "common/comm/CommandsBuilder.h"

namespace common {

MMessage CommandsBuilder::BuildConnectTableCommand(int userId, const std::optional<std::string>& loginToken,
                                                   int tableId, bool useVoucher, CompositeParam bots)
{
    // Checked before the token is dereferenced below, which would be undefined without a value.
    if (!loginToken)
        throw ArgumentError("a message for a player who has not signed in");
    return MMessage("C1", {userId, SimpleParam::Secret(*loginToken), tableId, useVoucher, std::move(bots)});
}

CompositeParam CommandsBuilder::GenerateStoreBotsParam(const std::vector<Bot>& bots)
{
    CompositeParam list;
    // Each bot becomes a list of its own, so two bots are written as {{p,m,1},{q,n,2}}.
    for (const Bot& bot : bots)
        list.AddParam(CompositeParam({bot.position, bot.avatarModel, bot.level}));
    return list;
}

MMessage CommandsBuilder::BuildGetOppoStats(const std::string& gameId, int userId)
{
    return MMessage("CI", {gameId, userId});
}

MMessage CommandsBuilder::BuildRematchCommand(const std::string& gameId, bool rematch, bool useVoucher)
{
    return MMessage("CE", {gameId, rematch, useVoucher});
}

}
