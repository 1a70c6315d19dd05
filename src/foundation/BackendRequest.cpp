#include "foundation/BackendRequest.h"

#include "engine/core/Clock.h"
#include "engine/data/Crypto.h"
#include "engine/scene/PerRun.h"
#include "foundation/Download.h"

#include <algorithm>

namespace foundation {

using engine::net::HttpRequest;
using engine::net::HttpResponse;

namespace {

// A server may accept a signature only once, and requests of one frame can have the same content.
int64_t NextTimeStamp()
{
    constexpr int64_t longestLead = 1000; // or else the clock has been set back
    static engine::PerRun<int64_t> last;
    const int64_t now = Clock::UnixMilliseconds();
    const int64_t next = *last + 1;
    return *last = next > now && next <= now + longestLead ? next : now;
}

}

std::string CreateSignature(const std::string& body, const std::string& key, const std::string& timeStamp)
{
    return engine::data::ToBase64(engine::data::Sha1(body + key + timeStamp));
}

HttpRequest BuildRequest(const std::string& baseUrl, const RequestSignature& request,
                         const Credentials& credentials, bool isRetry)
{
    QueryParams params = request.urlParams;
    if (isRetry && std::ranges::find(params, "retry", &QueryParams::value_type::first) == params.end())
        params.emplace_back("retry", "1");

    HttpRequest http{.method = HttpRequest::Method::Post, .sizeLimit = longestJson};
    http.url = baseUrl + "/" + (request.commandPrefix.empty() ? "" : request.commandPrefix + "/") +
               request.command + HttpUtils::CreateQueryParamsString(params, false);
    http.body = request.requestData.Write();

    http.headers = {{"Content-Type", "application/json"}, {"Cache-Control", "no-cache"}};
    if (credentials.loginToken) {
        http.headers.emplace_back("Auth-Token", *credentials.loginToken);
        http.headers.emplace_back("Cookie", "lt=" + *credentials.loginToken);
    }
    if (request.signRequest) {
        const std::string timeStamp = std::to_string(NextTimeStamp());
        http.headers.emplace_back("utp", timeStamp);
        http.headers.emplace_back("Digest", CreateSignature(http.body, credentials.signingKey, timeStamp));
    }
    if (isRetry)
        http.headers.emplace_back("Retry", "1");
    http.headers.emplace_back("Accept-Encoding", "gzip");
    return http;
}

// With a status of failure, the page can be the server's own.
HttpResponse WithoutPage(HttpResponse response)
{
    if (!HasSucceeded(response))
        return response;
    const size_t start = response.body.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    if (start == std::string::npos || response.body[start] != '<')
        return response;
    return {.error = "a web page has come in place of the server's answer"};
}

RequestEnd JudgeReply(const Json& reply)
{
    if (reply.IsMissing())
        return RequestEnd::Unreadable;
    const std::string status = reply["sts"].Text();
    // A batch is answered with the list of its replies, each with its own status.
    if (status == "S" || status == "s" || reply.IsArray())
        return RequestEnd::Succeeded;
    switch (reply["eNr"].Int()) {
    case 0: // neither a success nor a reason
        return RequestEnd::Unreadable;
    case serverError::noPlanConfigured:
        return RequestEnd::Refused;
    case serverError::duplicateLogin:
        return RequestEnd::TakenOver;
    default:
        return RequestEnd::ServerError;
    }
}

}
