#pragma once

#include "engine/net/HttpClient.h"
#include "foundation/RequestSignature.h"

#include <optional>
#include <string>

// How requests and replies of the backends look on the wire.
namespace foundation {

// Signs a request. The server checks the signature with the same key and the time stamp, which is sent too.
std::string CreateSignature(const std::string& body, const std::string& key, const std::string& timeStamp);

// Stands in place of the login token while a login is under way.
constexpr const char* duringLogin = "INVALID_LOGIN_TOKEN";

struct Credentials {
    std::optional<std::string> loginToken; // empty before the first login
    std::string signingKey;
};

// Each attempt is a request of its own, with its own time and signature.
engine::net::HttpRequest BuildRequest(const std::string& baseUrl, const RequestSignature& request,
                                      const Credentials& credentials, bool isRetry);

// Returns the answer, or a failure in place of a web page. A hotel's network answers every request with its
// login page until somebody has logged in, and a broken gateway has such a page, too.
engine::net::HttpResponse WithoutPage(engine::net::HttpResponse response);
// Judges the status and error number of a reply, the member that is named after the command.
RequestEnd JudgeReply(const Json& reply);

}
