#pragma once

#include "common/base/HttpUtils.h"
#include "engine/data/Json.h"

#include <functional>
#include <string>

namespace common {

// How a request ended.
enum class RequestEnd {
    Succeeded,
    Refused,     // the server has nothing for us: the caller hears of it as well
    ServerError, // any other error number
    TakenOver,   // another device has signed in
    Unreadable,
    Unreachable
};

// The reply is the member that bears the command's name.
using ResponseDelegate = std::function<void(bool success, const Json& responseData)>;

// One request to a backend, ready to be sent alone or in a batch.
struct RequestSignature {
    std::string Command;
    Json RequestData = Json::Object();
    // Only what a caller can act on: success, refusal, and for some commands that nobody answered.
    ResponseDelegate OnResponse{};
    bool SignRequest = false;
    std::string CommandPrefix{}; // the service of the second backend
    QueryParams UrlParams{};

    // Comes once, last, and always: for what must not wait for ever.
    std::function<void(RequestEnd end)> OnEnded{};
    // What the button of the network-error popup does. Without it the popup only closes.
    std::function<void()> TryAgain{};
};

// Lets the completion come whatever happens: with failure and a missing reply where the request ends without
// an answer, also after a completion that has failed on its reply.
RequestSignature AlwaysAnswered(RequestSignature request, ResponseDelegate completed);

}
