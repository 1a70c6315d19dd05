/*
 * Sends a feature's requests with the player's current login token and settles each with one final
 * response. Build records the token it used in the exchange, and SendRequest compares it
 * afterwards to tell whether the player has signed in again meanwhile. Such a request, like one
 * made during a login, ends as overtaken and already reported.
 */
#include "features/framework/host/TollgroveRestClient.h"

#include "features/framework/host/GameAdapter.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/BackendRequest.h"
#include "foundation/HideSecrets.h"

namespace features::framework {

namespace {

// Having no host and having an empty token both count as having no token.
std::optional<std::string> PresentToken()
{
    const auto host = GameAdapter::Instance();
    std::string token = host ? host->GetLoginToken() : "";
    return token.empty() ? std::nullopt : std::optional(std::move(token));
}

}

Task<Response> TollgroveRestClient::SendRequest(RequestSignature request,
                                                std::optional<int> customRetryAmount)
{
    const auto sent = std::make_shared<foundation::Exchange>(foundation::Exchange{std::move(request)});
    Response response{.end = RequestEnd::Overtaken,
                      .isReported = true}; // The login asks for everything anew.
    // During a login nothing is sent. The wait for a frame keeps the callback from running before
    // then.
    if (PresentToken() == foundation::duringLogin)
        co_await NextFrame();
    else
        response = co_await Deliver(sent, customRetryAmount.value_or(defaultRetryAmount));
    // If the token has changed since the request was built, the takeover concerns the earlier
    // sign-in and must not be treated as the loss of the present session.
    if (response.end == RequestEnd::TakenOver && sent->loginToken != PresentToken())
        response = {.end = RequestEnd::Overtaken, .isReported = true};
    // Comes after the correction above, so that the exchange, the callback and the awaiting caller
    // get the same response.
    sent->Settle(response);
    if (sent->onResponse)
        engine::Guarded(&typeid(*this), sent->command, [&] { sent->onResponse(response); });
    co_return response;
}

engine::net::HttpRequest TollgroveRestClient::Build(foundation::Exchange& request) const
{
    constexpr int timeout = 30; // seconds
    TollgroveLogger::Debug("Request '" + request.commandPrefix + "/" + request.command +
                           "' sent: " + HideSecrets(request.requestData.Write()));
    foundation::Credentials credentials;
    if (const auto host = GameAdapter::Instance())
        credentials.signingKey = host->GetSigningKey();
    // Stores the token in the exchange as well, because SendRequest needs the one that was really
    // used.
    credentials.loginToken = request.loginToken = PresentToken();
    engine::net::HttpRequest http = foundation::BuildRequest(url, request, credentials, request.isRetry);
    http.timeout = timeout;
    return http;
}

void TollgroveRestClient::Note(const RequestSignature&, const std::string& text, Kind kind,
                               std::source_location caller) const
{
    // Every kind but Progress is logged as an error, at the caller's place in the source instead
    // of this one.
    TollgroveLogger::Log({text, caller}, kind == Kind::Progress ? LoggingLevel::Debug : LoggingLevel::Error);
}

}
