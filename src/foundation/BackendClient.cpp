#include "foundation/BackendClient.h"

#include "foundation/BackendRequest.h"
#include "foundation/Download.h"
#include "foundation/HideSecrets.h"

namespace foundation {

using engine::net::HttpResponse;

namespace {

// A server recognises a repetition for about that long. Later it could charge the player a second time.
constexpr double longestRepetition = 90;

// Returns whether the server may have carried out a request that failed like this. A gateway reports an error
// also when only the way back is broken.
bool MayHaveArrived(const HttpResponse& response)
{
    constexpr int unavailable = 503;
    return (response.outcome == HttpResponse::Outcome::Failed && !response.isUnsent) ||
           (response.status / 100 == 5 && response.status != unavailable);
}

}

void Transmission::TakeDate(const HttpResponse& response) const
{
    if (const auto date = response.Date(); date && HasSucceeded(response))
        Clock::FollowServer(*date, m_sentAt);
}

// The server may carry out a claim after the login that has overtaken it. Only another login tells then what
// the player owns. A setting, such as a new name, is sent again.
Transmission::Answer Transmission::Judge(const RequestSignature& request, const Response& response) const
{
    if (m_isReplaced || !m_signIn.IsOfPresentPlayer())
        return Answer::IsLate;
    if (request.OnlyReads() && !request.MayMoveGoods() && m_goods.HaveMoved())
        return Answer::IsOutdated;
    if (m_signIn.IsPresent())
        return Answer::Counts;
    const bool isAnswered = response.Succeeded() || response.Reason() != 0;
    if (!request.MayMoveGoods() && !isAnswered)
        return Answer::IsOutdated;
    request.ReportUnknownOutcome();
    return Answer::IsLate;
}

bool Exchange::MayBeForgotten() const
{
    return mayHaveArrived && MayMoveGoods() && Clock::RealNow() - begin > longestRepetition;
}

void Exchange::Settle(Response& response) const
{
    if (OnlyReads()) {      // Whoever takes goods from the answer to a question reports them.
        if (mayHaveArrived) // The first attempt may have been paid, and the second one tells nothing of it.
            ReportUnknownOutcome();
        return;
    }
    response.mayBeDone = mayHaveArrived && !response.Succeeded() && response.end != RequestEnd::Overtaken;
    // What was done before may have been sent twice by a gateway, or by the program before its last start.
    // Then nobody has told what it has brought.
    if (response.mayBeDone || serverError::WasDoneBefore(response.Reason()))
        ReportUnknownOutcome();
    if (MayMoveGoods() && response.Succeeded())
        goods.ReportOwnMove();
    else if (MayMoveGoods() && response.Reason() != 0 && !response.isReported)
        GoodsWatch::ReportRefusal();
}

Task<Response> BackendClient::Deliver(std::shared_ptr<Exchange> request, int attempts)
{
    for (int attempt = 1;;) {
        request->sent = {};
        const auto download = Download(*this, Build(*request));
        const HttpResponse answer = WithoutPage(co_await download);
        OnAnswer(*request, answer);
        Response response = Read(*request, answer);
        // During a login the servers refuse all other requests. A choice is then sent after it.
        if (request->isChoice && request->loginToken == duringLogin && response.Reason() != 0)
            response = {.end = RequestEnd::TakenOver};
        const auto worth = request->sent.Judge(*request, response);
        if (worth == Transmission::Answer::IsOutdated)
            continue;
        if (worth == Transmission::Answer::IsLate)
            co_return Response{.end = RequestEnd::Overtaken, .isReported = true};

        const bool isUnreadable = response.end == RequestEnd::Unreadable;
        const bool isRefused = response.reply["eNr"].Int() != 0;
        request->mayHaveArrived |= isUnreadable || (!isRefused && MayHaveArrived(answer));
        if (!isUnreadable && response.end != RequestEnd::Unreachable)
            co_return response;
        request->isRetry = true;
        if (attempt >= attempts || request->MayBeForgotten()) {
            Note(*request, Format("Request '{0}' failed after {1} attempts.", request->command, attempt),
                 Kind::Progress);
            co_return response;
        }
        Note(*request,
             Format("Retrying request '{0}'. Attempt {1} of {2}", request->command, attempt++, attempts),
             Kind::Progress);
    }
}

Response BackendClient::Read(const RequestSignature& request, const HttpResponse& answer) const
{
    constexpr int unauthorised = 401;
    if (answer.status == unauthorised || answer.status == serverError::duplicateLogin)
        return {.end = RequestEnd::TakenOver};
    if (!HasSucceeded(answer)) {
        Note(request, "Error response for '" + request.command + "': " + ErrorOf(answer), Kind::Failure);
        return {RequestEnd::Unreachable, Json::TryParse(answer.body)[request.command]};
    }
    const Json reply = ReadReply(request, answer.body);
    return {JudgeReply(reply), reply};
}

// Returns a missing value if the reply is unreadable or empty.
Json BackendClient::ReadReply(const RequestSignature& request, const std::string& text) const
{
    Json reply;
    try {
        reply = Json::Parse(text)[request.command];
    } catch (const Error& error) {
        Note(request,
             "Cannot parse response for command " + request.command + ":\n" + error.what() + "\n" +
                 HideSecrets(text),
             Kind::Unreadable);
        return {};
    }
    if (reply.Count() == 0) {
        Note(request, "Response '" + request.command + "' is empty", Kind::Unreadable);
        return {};
    }
    Note(request, "Response '" + request.command + "' received: " + HideSecrets(reply.Write()),
         Kind::Progress);
    return reply;
}

}
