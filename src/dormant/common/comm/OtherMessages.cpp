/*
 * Builds messages by pairing a command code with its parameters in a fixed order; sending them is
 * left to the caller. The messages that need a login token get it through one helper, which
 * refuses a missing one.
 */
#include "dormant/common/comm/OtherMessages.h"

#include "common/comm/CommManager.h"
#include "dormant/common/base/StringExtensions.h"

namespace common {

engine::PerRun<std::string> OtherMessages::s_latestReconnectGuid;

namespace {

// Throws before a message exists, so no message is built with an empty token.
SimpleParam Token(const std::optional<std::string>& loginToken)
{
    if (!loginToken)
        throw ArgumentError("a message for a player who has not signed in");
    return SimpleParam::Secret(*loginToken);
}

}

MMessage OtherMessages::BuildStoreAvatarBotsCommand(const std::vector<CommandsBuilder::Bot>& bots,
                                                    int rematch)
{
    return MMessage("CG", {CommandsBuilder::GenerateStoreBotsParam(bots), rematch});
}

MMessage OtherMessages::BuildStartArenaMatch(int userId, const std::optional<std::string>& loginToken,
                                             int tableId)
{
    return MMessage("SA", {userId, Token(loginToken), tableId});
}

// The parameters go out in another order than they are passed in: the data comes last. All three
// are strings, so the compiler would not notice a swap.
MMessage OtherMessages::BuildSendDataCommand(const std::string& data, const std::string& gameId,
                                             const std::string& code)
{
    return MMessage("C100", {gameId, code, data});
}

// Stores the new tag before building the message, so LatestReconnectGuid() gives the tag of the
// newest call. Without a login token the call throws, but the tag has already been replaced.
MMessage OtherMessages::BuildReconnectCommand(const std::string& gameId, const std::string& userId)
{
    *s_latestReconnectGuid = StringExtensions::Random(5);
    return MMessage("C8",
                    {gameId, userId, Token(CommManager::Instance()->LoginToken()), *s_latestReconnectGuid});
}

}
