#include "foundation/RequestSignature.h"

#include "foundation/GoodsWatch.h"

namespace foundation {

// A question that has no answer is asked again, and each login asks many. If they led to another login, a
// service that is down would keep the player signing in. What such a question may have paid shows in the
// balance.
void RequestSignature::ReportUnknownOutcome() const
{
    if (!MayMoveGoods())
        return;
    if (OnlyReads())
        return GoodsWatch::BalanceDoubted.Raise();
    GoodsWatch::ReportMove();
    OutcomeUnknown.Raise(command);
}

RequestSignature RequestSignature::ThatMovesGoods(bool moves) const
{
    RequestSignature request = *this;
    request.movesGoods = moves;
    return request;
}

RequestSignature RequestSignature::ThatStoresChoice() const
{
    RequestSignature request = ThatMovesNothing();
    request.isChoice = true;
    return request;
}

RequestSignature RequestSignature::ThatFailsQuietly() const
{
    RequestSignature request = *this;
    request.failsQuietly = true;
    return request;
}

RequestSignature RequestSignature::WithCompletion(ResponseDelegate completed) const
{
    RequestSignature request = *this;
    request.onResponse = [completed = std::move(completed)](const Response& response) {
        completed(response.Succeeded(), response.reply);
    };
    return request;
}

}
