/*
 * Replaces both callbacks of a request, so that `completed` also hears of an end without a reply.
 */
#include "common/comm/RequestSignature.h"

#include <memory>

namespace common {

RequestSignature AlwaysAnswered(RequestSignature request, ResponseDelegate completed)
{
    // Shared, because both callbacks and their copies must see the same flag.
    const auto isAnswered = std::make_shared<bool>(false);
    request.OnResponse = [=](bool success, const Json& reply) {
        completed(success, reply);
        *isAnswered = true;
    };
    request.OnEnded = [=](RequestEnd) {
        if (!*isAnswered)
            completed(false, {});
    };
    return request;
}

}
