#include "common/comm/CommandsBuilder.h"

#include "common/base/StringExtensions.h"
#include "common/comm/CommManager.h"

namespace common {

engine::PerRun<std::string> CommandsBuilder::s_latestReconnectGuid;

namespace {

SimpleParam Token(const std::optional<std::string>& loginToken)
{
    if (!loginToken)
        throw ArgumentError("a message for a player who has not signed in");
    return SimpleParam::Secret(*loginToken);
}

}

MMessage CommandsBuilder::BuildConnectTableCommand(int userId, const std::optional<std::string>& loginToken,
                                                   int tableId, bool useVoucher, CompositeParam bots)
{
    return MMessage("C1", {userId, Token(loginToken), tableId, useVoucher, std::move(bots)});
}

CompositeParam CommandsBuilder::GenerateStoreBotsParam(const std::vector<Bot>& bots)
{
    CompositeParam list;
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

MMessage CommandsBuilder::BuildStoreAvatarBotsCommand(const std::vector<Bot>& bots, int rematch)
{
    return MMessage("CG", {GenerateStoreBotsParam(bots), rematch});
}

MMessage CommandsBuilder::BuildStartArenaMatch(int userId, const std::optional<std::string>& loginToken,
                                               int tableId)
{
    return MMessage("SA", {userId, Token(loginToken), tableId});
}

MMessage CommandsBuilder::BuildSendDataCommand(const std::string& data, const std::string& gameId,
                                               const std::string& code)
{
    return MMessage("C100", {gameId, code, data});
}

MMessage CommandsBuilder::BuildReconnectCommand(const std::string& gameId, const std::string& userId)
{
    *s_latestReconnectGuid = StringExtensions::Random(5);
    return MMessage("C8",
                    {gameId, userId, Token(CommManager::Instance()->LoginToken()), *s_latestReconnectGuid});
}

}
