#pragma once

#include "common/comm/RequestSignature.h"
#include "engine/core/ErrorBoundary.h"

#include <optional>
#include <utility>

namespace common {

template <class Result>
using Reader = std::function<Result(const Json& reply)>;

// Comes with nothing if the server refuses, or if its reply makes no sense.
template <class Result>
using Completed = std::function<void(const std::optional<Result>& result)>;

template <class Result>
ResponseDelegate Reading(std::string command, Reader<Result> read, Completed<Result> completed)
{
    return [=](bool success, const Json& reply) {
        std::optional<Result> result;
        if (success)
            engine::Guarded(nullptr, "reply to " + command, [&] { result = read(reply); });
        completed(result);
    };
}

// A request of which we know what its reply brings.
//
//     main->SendRequest(CardGamesCommands::GetContestAwards().Then([](const auto& awards) { ... }));
template <class Result>
struct Query : RequestSignature {
    Reader<Result> Read; // fills the models that it concerns, too

    // Not called if the player has been told instead.
    RequestSignature Then(Completed<Result> completed) const
    {
        RequestSignature request = *this;
        request.OnResponse = Reading(Command, Read, std::move(completed));
        return request;
    }
    // Called whatever happens.
    RequestSignature ThenAlways(Completed<Result> completed) const
    {
        return AlwaysAnswered(*this, Reading(Command, Read, std::move(completed)));
    }
};

}
