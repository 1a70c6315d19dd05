#pragma once

#include "common/base/Deployment.h"
#include "foundation/BackendClient.h"
#include "foundation/BackendRequest.h"
#include "foundation/Waiting.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace common {

// Posts the game's requests to one of the two backends, and tells the player about failures that no caller
// can handle, such as a session that another device has taken over.
class RestClient : public foundation::BackendClient {
public:
    explicit RestClient(BackendAddress address) : m_address(std::move(address)) {}

    void SendRequest(RequestSignature request);
    // Shows the network-error popup. Its button runs the action, if there is one.
    static void ShowNetworkError(std::function<void()> tryAgain);

    // Empty before the first login.
    const std::optional<std::string>& LoginToken() const { return m_loginToken; }
    bool HasSession() const { return m_loginToken && m_loginToken != foundation::duringLogin; }
    void SetLoginToken(std::string token);
    // Whether the server may not know yet what the player has chosen last, such as a name.
    bool IsStoringChoice() const;
    // Sends the choices that wait for the answer to an earlier one, because the program ends.
    void SendHeldBack();

    std::string APIServerUrl() const;                                // without a trailing slash
    double LastCommunication() const { return m_lastCommunication; } // in real seconds since the start

    // Sets of command names.
    std::set<std::string> logIgnoreCommands;
    std::set<std::string> shortTimeoutCommands;
    std::set<std::string> sessionFreeCommands; // are also sent when another device has taken the session over
    bool setsDate = false;                     // Its server's date counts. Two servers may not agree on it.

private:
    struct Request : foundation::Exchange {
        Waiting waiting{};                  // of the popup that has caused it
        std::string claim{};                // its key in m_underWay, if it has one
        bool isTriedAgain = false;          // by the player, after a network error
        std::shared_ptr<Request> earlier{}; // a choice that has to arrive before this one
        bool isOnItsWay = false;            // or held back
        // They have asked for the same, and end quietly.
        std::vector<std::function<void(const Response&)>> earlierCallers{};

        // Names the sign-in and the content of a request that is sent once. Otherwise it is empty.
        std::string Claim() const;
    };
    using RequestPointer = std::shared_ptr<Request>;

    Task<> Send(RequestPointer request);
    Task<> SendAfterEarlier(RequestPointer request);
    void TryAgain(const RequestPointer& request);
    // Ends a request that was held back, if a login or a newer choice has overtaken it.
    bool EndIfOvertaken(const Request& request);
    std::optional<Response> Judge(const RequestPointer& request, Response response);
    void End(const Request& request, Response response);
    bool TakesAnswerOver(const RequestPointer& request);
    std::optional<Response> EndSession(const RequestPointer& request, const Json& reply);
    Task<> SendAfterLogin(RequestPointer request);

    engine::net::HttpRequest Build(foundation::Exchange& request) const override;
    void OnAnswer(const foundation::Exchange& request, const engine::net::HttpResponse& answer) override;
    void Note(const RequestSignature& request, const std::string& text, Kind kind,
              std::source_location caller) const override;

    BackendAddress m_address;
    double m_lastCommunication = 0;
    std::optional<std::string> m_loginToken;
    bool m_isTakenOver = false;                       // until the next login
    std::map<std::string, RequestPointer> m_underWay; // what is sent once, by its claim
    std::map<std::string, RequestPointer> m_choices;  // the last one of each command
};

}
