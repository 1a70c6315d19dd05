#include "features/framework/host/TollgroveRestClient.h"

#include "features/framework/host/GameAdapter.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/BackendRequest.h"
#include "foundation/Download.h"
#include "foundation/HideSecrets.h"
#include "foundation/Transmission.h"

namespace features::framework {

using engine::net::HttpRequest;
using engine::net::HttpResponse;
using foundation::Transmission;

namespace {

constexpr int timeout = 30; // seconds

HttpRequest ToHttp(const std::string& url, const RequestSignature& request, bool isRetry)
{
    foundation::Credentials credentials;
    if (const auto host = GameAdapter::Instance()) {
        credentials.signingKey = host->GetSigningKey();
        if (std::string token = host->GetLoginToken(); !token.empty())
            credentials.loginToken = std::move(token);
    }
    HttpRequest http = foundation::BuildRequest(url, request, credentials, isRetry);
    http.timeout = timeout;
    return http;
}

// Returns the reply's member for the command, or a missing value.
Json ReadPayload(const std::string& command, const HttpResponse& response)
{
    const std::string& text = response.body;
    try {
        Json payload = Json::Parse(text)[command];
        if (payload.Count() > 0) {
            TollgroveLogger::Debug("Response '" + command + "' received: " + HideSecrets(payload.Write()));
            return payload;
        }
        TollgroveLogger::Error("Response '" + command + "' is missing or empty:\n" + HideSecrets(text));
    } catch (const Error& error) {
        TollgroveLogger::Error("Cannot parse response for command " + command + ": " + error.what() + "\n" +
                               HideSecrets(text));
    }
    return {};
}

Response Judge(const RequestSignature& request, const HttpResponse& response)
{
    constexpr int unauthorised = 401;
    const std::string& command = request.command;
    if (response.status == unauthorised || response.status == serverError::duplicateLogin)
        return {.end = RequestEnd::TakenOver};
    if (!HasSucceeded(response)) {
        TollgroveLogger::Error("Error response for '" + command + "': " + ErrorOf(response));
        return {RequestEnd::Unreachable, response.body.empty() ? Json() : ReadPayload(command, response)};
    }
    const Json payload = ReadPayload(command, response);
    const RequestEnd end = foundation::JudgeReply(payload);
    if (end == RequestEnd::ServerError)
        TollgroveLogger::WarnFormat("The server refuses '{0}' with error {1}", command, payload["eNr"].Int());
    return {end, payload};
}

}

Task<Response> TollgroveRestClient::SendRequest(RequestSignature request,
                                                std::optional<int> customRetryAmount)
{
    const int attempts = customRetryAmount.value_or(defaultRetryAmount);
    Response response;
    bool mayHaveArrived = false;
    const foundation::GoodsWatch goods;
    for (int attempt = 0; attempt < attempts;) {
        TollgroveLogger::Debug("Request '" + request.commandPrefix + "/" + request.command +
                               "' sent: " + HideSecrets(request.requestData.Write()));
        const Transmission sent;
        const auto exchange = Download(*this, ToHttp(url, request, attempt > 0));
        const HttpResponse answer = foundation::WithoutPage(co_await exchange);
        const auto worth = sent.Judge(request);
        if (worth == Transmission::Answer::IsOutdated)
            continue;
        if (worth == Transmission::Answer::IsLate) {
            mayHaveArrived = false; // which has been reported
            response = {.end = RequestEnd::Overtaken, .isReported = true};
            break;
        }
        ++attempt;
        response = Judge(request, answer);
        const bool hasReason = response.reply["eNr"].Int() != 0;
        const bool isUnreadable = response.end == RequestEnd::Unreadable;
        mayHaveArrived |= isUnreadable || (!hasReason && foundation::MayHaveArrived(answer));
        if (response.end != RequestEnd::Unreachable && !(isUnreadable && request.OnlyReads()))
            break;
    }
    if (mayHaveArrived && !response.Succeeded()) {
        response.mayBeDone = !request.OnlyReads();
        request.ReportUnknownOutcome();
    }
    // A question seldom brings goods. Whoever takes them from its answer reports them.
    if (request.MayMoveGoods() && !request.OnlyReads()) {
        if (response.Succeeded())
            goods.ReportOwnMove();
        else if (response.Reason() != 0)
            foundation::GoodsWatch::ReportRefusal();
    }
    if (request.onResponse)
        engine::Guarded(&typeid(*this), request.command, [&] { request.onResponse(response); });
    co_return response;
}

}
