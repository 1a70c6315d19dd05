#pragma once

#include "engine/data/Json.h"

#include <functional>
#include <string>

// Changes what the server has answered, for the replies of other servers (server::Fault::change).
//
//     const auto takeMore = ChangeReply([](Json& plan) { plan.Set("nTs", 25); });
//     m_server.Inject({.where = "/services/bingo/getActivePlan", .change = takeMore});
inline std::function<std::string(std::string)> ChangeReply(std::function<void(engine::data::Json&)> change)
{
    return [=](const std::string& text) {
        using engine::data::Json;
        const Json answer = Json::Parse(text);
        Json changed = Json::Object();
        for (const auto& [command, content] : answer.Members()) {
            Json reply = content;
            change(reply);
            changed.Set(command, reply);
        }
        return changed.Write();
    };
}
