#pragma once

#include "foundation/Query.h"

#include <string>
#include <vector>

namespace common {

// The commands of the main backend, which are sent through CommManager. Every command that grants or charges
// something is signed. Each layer of the game adds its own commands.
class MainCommands {
protected:
    using Request = RequestSignature;
    using Text = std::string;

    static Request Plain(Text command, std::vector<Json::Member> body = {})
    {
        return {.command = std::move(command), .requestData = Json::Object(std::move(body))};
    }
    static Request Signed(Text command, std::vector<Json::Member> body = {})
    {
        return {
            .command = std::move(command), .requestData = Json::Object(std::move(body)), .signRequest = true};
    }

public:
    // --- reports
    // Without a player the id is null.
    static Request SendLoggingData(int appVersion, int platform, const Json& userId, const Text& type,
                                   const Text& log)
    {
        return Plain("saveLog",
                     {{"aVn", appVersion}, {"plm", platform}, {"uId", userId}, {"tId", type}, {"lDa", log}})
            .ThatMovesNothing()
            .ThatFailsQuietly();
    }
};

}
