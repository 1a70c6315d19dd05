#pragma once

#include "common/base/Deployment.h"
#include "common/comm/RequestSignature.h"
#include "engine/core/Ref.h"
#include "engine/net/HttpClient.h"

#include <memory>
#include <optional>
#include <set>
#include <string>

namespace common {

// Sends JSON to one of the two backends: signs it, tries again, and answers itself to what no caller can
// do anything about, such as a session that another device has taken over.
class RestClient : public Owner {
public:
    explicit RestClient(BackendAddress address) : m_address(std::move(address)) {}

    // The completion takes the place of the request's own.
    void SendRequest(RequestSignature request, ResponseDelegate completed = {});

    // None before the first login.
    const std::optional<std::string>& Login_token() const { return m_login_token; }
    void SetLogin_token(std::string token) { m_login_token = std::move(token); }

    std::string APIServerUrl() const;                                  // without a stroke at its end
    double Last_communication() const { return m_last_communication; } // in real seconds since the start

    // By the commands' names.
    std::set<std::string> ErrorIgnoreCommands; // their callers hear that nobody answered, not the player
    std::set<std::string> LogIgnoreCommands;
    std::set<std::string> ShortTimeoutCommands;

private:
    struct Request : RequestSignature {
        int attempts = 0;
    };
    using RequestPointer = std::shared_ptr<Request>;

    void Send(const RequestPointer& request);
    engine::net::HttpRequest BuildRequest(const Request& request) const;

    void TakeResponse(const RequestPointer& request, const engine::net::HttpResponse& response);
    std::optional<RequestEnd> Judge(const RequestPointer& request, const engine::net::HttpResponse& response);
    RequestEnd HandleSuccessfulRequest(const Request& request, const Json& reply);
    static void HandleErrorResponse(int errorNumber);
    Json ParseResponseData(const Request& request, const engine::net::HttpResponse& response) const;
    static void Respond(const Request& request, bool success, const Json& reply);

    BackendAddress m_address;
    double m_last_communication = 0;
    std::optional<std::string> m_login_token;
};

}
