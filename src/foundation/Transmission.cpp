#include "foundation/Transmission.h"

#include "foundation/Download.h"
#include "foundation/RequestSignature.h"

namespace foundation {

void Transmission::TakeDate(const engine::net::HttpResponse& response) const
{
    if (const auto date = response.Date(); date && HasSucceeded(response))
        engine::Clock::FollowServer(*date, m_sentAt);
}

// The server may carry out a claim after the login that has overtaken it. Only another login tells then what
// the player owns.
Transmission::Answer Transmission::Judge(const RequestSignature& request) const
{
    if (!m_signIn.IsOfPresentPlayer())
        return Answer::IsLate;
    if (request.OnlyReads() && !request.MayMoveGoods() && m_goods.HaveMoved())
        return Answer::IsOutdated;
    if (m_signIn.IsPresent())
        return Answer::Counts;
    request.ReportUnknownOutcome();
    return Answer::IsLate;
}

}
