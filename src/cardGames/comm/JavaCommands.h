#pragma once

#include "foundation/Query.h"

#include <cstdint>
#include <string>
#include <vector>

// The commands of the second backend, which are sent through CommManagerJava. Those of a feature are in its
// folder. "uId" is the signed-in player unless a parameter names another.
namespace cardGames {

RequestSignature JavaCommand(std::string service, std::string command, std::vector<Json::Member> body);
Json::Member ThePlayer();
// Asks a feature's service about the match that begins, or that the player returns to.
RequestSignature JavaCommandForMatch(std::string service, bool isReconnect, const std::string& tableId,
                                     const std::string& matchTransId);

class JavaCommands {
    using Request = RequestSignature;
    using Text = std::string;

public:
    // What all features together need to know of a match.
    static Request GetInGameFeatures(bool isReconnect, const Text& tableId, const Text& matchTransId)
    {
        return JavaCommandForMatch("features", isReconnect, tableId, matchTransId);
    }

    // --- the session, testing and support
    // Send this as an admin request. The result is whether the match that the login reported is still
    // running.
    static Query<bool> SendLoginRequest(const Text& gameId)
    {
        return {JavaCommand("hybrid", "login", {ThePlayer(), {"aSId", 1}, {"gId", gameId}})
                    .ThatMovesNothing()
                    .ThatFailsQuietly(),
                [](const Json& reply) { return reply["sTr"].Bool(true); }};
    }
    // Whether the player may see the log.
    static Query<bool> GetDebugEnabled()
    {
        return {
            JavaCommand("general", "accessClientLogs", {ThePlayer()}).ThatMovesNothing().ThatFailsQuietly(),
            [](const Json& reply) { return reply["aCe"].Bool(); }};
    }
    static Request GetUserIdentity(int userId, int otherUserId)
    {
        return JavaCommand("agentsmith", "getUserIdentity", {{"uId", userId}, {"oUId", otherUserId}});
    }
};

}
