#include "foundation/Transmission.h"

#include "foundation/BackendRequest.h"
#include "foundation/Download.h"

#include <map>

namespace foundation {

using engine::net::HttpResponse;

namespace {

engine::PerRun<std::map<std::string, SignIn>> doubts;

std::string KeyOf(const RequestSignature& request)
{
    return request.command + request.requestData.Write();
}

bool IsInDoubt(const RequestSignature& request)
{
    const auto found = doubts->find(KeyOf(request));
    return found != doubts->end() && found->second.IsPresent();
}

RequestEnd EndOf(const RequestSignature& request, const HttpResponse& response)
{
    try {
        if (response.status / 100 == 2)
            return JudgeReply(Json::Parse(response.body)[request.command]);
    } catch (const Error&) {
    }
    return RequestEnd::Unreadable;
}

}

void Transmission::TakeDate(const HttpResponse& response) const
{
    if (const auto date = response.Date(); date && HasSucceeded(response))
        engine::Clock::FollowServer(*date, m_sentAt);
}

// After a login the server refuses to repeat a claim that it has carried out before, and a repetition would
// then tell the player that a paid prize is lost. Whatever moves nothing can be sent as often as necessary,
// except for an earlier session's login, which would undo the present one.
Transmission::Answer Transmission::Judge(const RequestSignature& request, const HttpResponse& response) const
{
    if (!m_signIn.IsOfPresentPlayer())
        return Answer::IsLate;
    if (request.OnlyReads() && !request.MayMoveGoods() && m_goods.HaveMoved())
        return Answer::IsOutdated;
    if (m_signIn.IsPresent() && !IsInDoubt(request))
        return Answer::Counts;
    const RequestEnd end = EndOf(request, response);
    if (m_signIn.IsPresent()) {
        const bool isRefused = end == RequestEnd::Refused || end == RequestEnd::ServerError;
        return isRefused ? Answer::IsLate : Answer::Counts;
    }
    if (!request.isTakenLater && end == RequestEnd::Succeeded) {
        NoteDoubt(request);
        return Answer::IsTold;
    }
    if (!request.MayMoveGoods())
        return request.endsWithSignIn ? Answer::IsLate : Answer::IsOutdated;
    request.ReportUnknownOutcome();
    return Answer::IsLate;
}

void Transmission::NoteDoubt(const RequestSignature& request)
{
    (*doubts)[KeyOf(request)] = {};
}

}
