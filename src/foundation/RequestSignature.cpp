#include "foundation/RequestSignature.h"

namespace foundation {

void RequestSignature::ReportUnknownOutcome() const
{
    if (MayMoveGoods())
        OutcomeUnknown.Raise(Command);
}

RequestSignature RequestSignature::ThatMovesGoods(bool moves) const
{
    RequestSignature request = *this;
    request.MovesGoods = moves;
    return request;
}

RequestSignature RequestSignature::WithCompletion(ResponseDelegate completed) const
{
    RequestSignature request = *this;
    request.OnResponse = [completed = std::move(completed)](const Response& response) {
        completed(response.Succeeded(), response.reply);
    };
    return request;
}

RequestSignature RequestSignature::SilentIfReported(RequestSignature request)
{
    request.OnResponse = [respond = std::move(request.OnResponse)](const Response& response) {
        if (!response.isReported)
            respond(response);
    };
    return request;
}

}
