#pragma once

#include "server/net/Faults.h"

#include "engine/data/Json.h"

// Changes the answers to a feature's command into those of another server.
//
//     m_server.Inject(
//         ChangedAnswer("race", "collectPrize", [](Json& prize) { prize.Remove("coinsBalance"); }));
inline server::Fault ChangedAnswer(const std::string& service, const std::string& command,
                                   std::function<void(engine::data::Json& answer)> change, int times = 1)
{
    const auto rewrite = [command, change = std::move(change)](const std::string& honest) {
        auto reply = engine::data::Json::Parse(honest);
        auto answer = reply[command];
        change(answer);
        return reply.Set(command, answer).Write();
    };
    return {.where = "/services/" + service + '/' + command, .times = times, .change = rewrite};
}
