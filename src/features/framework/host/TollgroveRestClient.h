#pragma once

#include "foundation/BackendClient.h"

namespace features::framework {

// Posts a feature's requests to its backend. It shows nothing to the player: every failure, such as a
// time-out or an error number of the server, ends in a Response. The host gives the login token and the
// signing key anew for each attempt.
//
//     const Response response = co_await client.SendRequest({.command = "rollDice",
//                                                            .signRequest = true,
//                                                            .commandPrefix = "monopoly"});
class TollgroveRestClient : public foundation::BackendClient {
public:
    explicit TollgroveRestClient(std::string baseURL) : url(std::move(baseURL)) {}

    std::string url;            // without a trailing slash
    int defaultRetryAmount = 1; // how often a request is sent before it counts as failed

    // The amount replaces the default for this request.
    Task<Response> SendRequest(RequestSignature request, std::optional<int> customRetryAmount = {});

private:
    engine::net::HttpRequest Build(foundation::Exchange& request) const override;
    void Note(const RequestSignature& request, const std::string& text, Kind kind,
              std::source_location caller) const override;
};

}
