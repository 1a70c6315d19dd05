#include "common/comm/RequestSignature.h"

#include <memory>

namespace common::comm {

RequestSignature AlwaysAnswered(RequestSignature request, ResponseDelegate completed)
{
    const auto isAnswered = std::make_shared<bool>(false);
    request.OnResponse = [=](bool success, const engine::data::Json& reply) {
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
