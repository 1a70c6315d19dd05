#include "foundation/Transmission.h"

#include "foundation/BackendRequest.h"

namespace foundation {

using engine::net::HttpResponse;

namespace {

bool HasSucceeded(const RequestSignature& request, const HttpResponse& response)
{
    try {
        return response.status / 100 == 2 &&
               JudgeReply(Json::Parse(ReplyText(response))[request.command]) == RequestEnd::Succeeded;
    } catch (const Error&) {
        return false;
    }
}

}

// After a login the server refuses to repeat a claim that it has carried out before, and a repetition would
// then tell the player that a paid prize is lost. Whatever moves nothing can be sent as often as necessary.
Transmission::Answer Transmission::Judge(const RequestSignature& request, const HttpResponse& response) const
{
    if (!m_signIn.IsOfPresentPlayer())
        return Answer::IsLate;
    if (request.OnlyReads() && !request.MayMoveGoods() && m_goods.HaveMoved())
        return Answer::IsOutdated;
    if (m_signIn.IsPresent())
        return Answer::Counts;
    if (!request.isTakenLater && HasSucceeded(request, response))
        return Answer::IsTold;
    if (!request.MayMoveGoods())
        return Answer::IsOutdated;
    request.ReportUnknownOutcome();
    return Answer::IsLate;
}

}
