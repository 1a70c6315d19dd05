#include "common/comm/RestClient.h"

#include "common/base/Log.h"
#include "common/comm/ServerNotices.h"
#include "common/services/LocalDataController.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/data/Format.h"
#include "engine/scene/PerRun.h"
#include "foundation/Download.h"

namespace common {

using engine::net::HttpRequest;
using engine::net::HttpResponse;
using foundation::Transmission;

namespace {

constexpr int timeout = 30;
constexpr int shortTimeout = 5;

constexpr const char* networkErrorText =
    "The server does not answer.\nPlease check your connection, and try again.";
constexpr const char* distrustText =
    "The connection isn't safe.\nPlease check the date of your computer, and try again.";

engine::PerRun<bool> isDistrusted; // by the last request that has failed

// Returns whether the player was shown a popup.
bool ShowWhyLoginIsRefused(int errorNumber)
{
    if (errorNumber == serverError::userBanned)
        ServerNotices::Current().ShowBanned();
    else if (errorNumber == serverError::maintenance)
        ServerNotices::Current().ShowDisconnected(Command::Reason::SGDFullMaintenance);
    else
        return false;
    return true;
}

}

std::string RestClient::APIServerUrl() const
{
    std::string url =
        LocalDataController::Instance()->GetSetting(m_address.prodUrlConfigKey, m_address.baseUrl);
    if (url.ends_with('/'))
        url.pop_back();
    return url;
}

void RestClient::ShowNetworkError(std::function<void()> tryAgain)
{
    const std::string text =
        *isDistrusted ? distrustText
                      : LocalDataController::Instance()->GetSetting("error_window_text", networkErrorText);
    const char* button = tryAgain ? "Try again" : "OK";
    ServerNotices::Current().ShowNetworkError(std::move(tryAgain), text, button);
}

void RestClient::SetLoginToken(std::string token)
{
    m_loginToken = std::move(token);
    m_isTakenOver = false;
}

void RestClient::SendRequest(RequestSignature request)
{
    const Waiting waiting = request.MayMoveGoods() ? Waiting::ForServer(false) : Waiting();
    const auto pending = std::make_shared<Request>(Request{{std::move(request)}, waiting});
    if (pending->isChoice) {
        pending->earlier = std::exchange(m_choices[pending->command], pending);
        SendAfterEarlier(pending);
    } else if (!TakesAnswerOver(pending)) {
        Send(pending);
    }
}

// The server may receive two requests in either order, and keeps the later one.
Task<> RestClient::SendAfterEarlier(RequestPointer request)
{
    if (const RequestPointer earlier = request->earlier) {
        earlier->sent.SetReplaced();
        request->isOnItsWay = true;
        const auto hasArrived = [earlier] { return !earlier->isOnItsWay; };
        co_await Until(hasArrived);
        request->isOnItsWay = false;
        request->earlier.reset();
    }
    if (!EndIfOvertaken(*request))
        Send(request);
}

bool RestClient::IsStoringChoice() const
{
    return std::ranges::any_of(m_choices, [](const auto& choice) { return choice.second->isOnItsWay; });
}

// Whatever is chosen while the program ends isn't held back either.
void RestClient::SendHeldBack()
{
    for (const auto& [command, choice] : std::exchange(m_choices, {}))
        if (choice->earlier && !EndIfOvertaken(*choice))
            Send(choice);
}

// A popup that the player has left and opened anew offers the same again while the first claim is under way.
// It gets the answer then, because the first one may be gone.
bool RestClient::TakesAnswerOver(const RequestPointer& request)
{
    const std::string claim = request->Claim();
    if (claim.empty())
        return false;
    const auto [underWay, isNew] = m_underWay.try_emplace(claim, request);
    if (isNew) {
        request->claim = claim;
        return false;
    }
    Request& first = *underWay->second;
    first.earlierCallers.push_back(std::exchange(first.onResponse, request->onResponse));
    first.waiting = request->waiting;
    return true;
}

Task<> RestClient::Send(RequestPointer request)
{
    // The player has been told of this, so those who ask regularly end quietly.
    if (m_isTakenOver && !sessionFreeCommands.contains(request->command)) {
        co_await NextFrame();
        co_return End(*request, {.end = RequestEnd::TakenOver, .isReported = true});
    }
    const int attempts =
        std::clamp(LocalDataController::Instance()->GetSettingAsInt("max_network_retry", 3), 1, 10);
    request->isOnItsWay = true;
    const Response answer = co_await Deliver(request, attempts);
    request->isOnItsWay = false;
    std::optional<Response> response = Response{RequestEnd::Unreadable};
    engine::Guarded(&typeid(*this), request->command, [&] { response = Judge(request, answer); });
    if (response)
        End(*request, *response);
}

HttpRequest RestClient::Build(foundation::Exchange& request) const
{
    request.loginToken = m_loginToken;
    HttpRequest http = foundation::BuildRequest(
        APIServerUrl(), request, {m_loginToken, Deployment::Current().signingKey}, request.isRetry);
    http.timeout = shortTimeoutCommands.contains(request.command) ? shortTimeout : timeout;
    return http;
}

void RestClient::OnAnswer(const foundation::Exchange& request, const HttpResponse& answer)
{
    if (setsDate)
        request.sent.TakeDate(answer);
    if (foundation::HasSucceeded(answer))
        m_lastCommunication = Clock::RealNow();
    else
        *isDistrusted = answer.isDistrusted;
}

void RestClient::Note(const RequestSignature& request, const std::string& text, Kind kind,
                      std::source_location) const
{
    if (kind == Kind::Unreadable)
        LogError(text, Module::Comm);
    else if (!logIgnoreCommands.contains(request.command))
        Log(text, Module::Comm);
}

void RestClient::End(const Request& request, Response response)
{
    request.Settle(response);
    const auto underWay = m_underWay.find(request.claim);
    if (underWay != m_underWay.end() && underWay->second.get() == &request)
        m_underWay.erase(underWay); // The callback may send the same again.
    const auto answer = [&request](const auto& caller, const Response& end) {
        if (caller)
            engine::Guarded(nullptr, "answer to " + request.command, [&] { caller(end); });
    };
    answer(request.onResponse, response);
    for (const auto& caller : request.earlierCallers)
        answer(caller, {.end = RequestEnd::Overtaken, .isReported = true});
}

// Tells the player what no caller can handle. Returns nullopt if the player may try again.
std::optional<Response> RestClient::Judge(const RequestPointer& request, Response response)
{
    if (response.end == RequestEnd::TakenOver)
        return EndSession(request, response.reply);
    if (serverError::WasDoneBefore(response.Reason()))
        LogWarning(Format("A command with the same action was already processed, errorCode: {0}",
                          response.Reason()));
    else if (response.end == RequestEnd::ServerError)
        Log(Format("The server refuses '{0}' with error {1}", request->command, response.Reason()),
            Module::Comm);
    // One service can be closed while the game goes on, so only a login speaks for all of them.
    if (request->IsLogin())
        response.isReported = ShowWhyLoginIsRefused(response.Reason());
    if (response.end != RequestEnd::Unreachable || request->failsQuietly)
        return response;
    if (request->isTriedAgain || request->MayBeForgotten()) {
        ShowNetworkError({});
        return Response{.end = RequestEnd::Unreachable, .isReported = true};
    }
    m_underWay.erase(request->claim); // The player may never try again.
    ShowNetworkError(WhileAlive(this, [this, request] { TryAgain(request); }));
    return {};
}

// The player has read that the server can't be reached, perhaps long ago.
void RestClient::TryAgain(const RequestPointer& request)
{
    request->isTriedAgain = true;
    if (EndIfOvertaken(*request))
        return;
    if (request->MayBeForgotten())
        return End(*request, {.end = RequestEnd::Unreachable});
    if (!request->claim.empty() && !m_underWay.try_emplace(request->claim, request).second)
        return End(*request, {.end = RequestEnd::Overtaken, .isReported = true}); // It is claimed anew.
    Send(request);
}

bool RestClient::EndIfOvertaken(const Request& request)
{
    const Response unanswered;
    if (request.sent.Judge(request, unanswered) != Transmission::Answer::IsLate)
        return false;
    End(request, {.end = RequestEnd::Overtaken, .isReported = true});
    return true;
}

std::string RestClient::Request::Claim() const
{
    if (!MayMoveGoods() || OnlyReads())
        return {};
    return std::to_string(foundation::SignIn::PresentNumber()) + commandPrefix + command +
           requestData.Write();
}

// Returns nullopt if the request is sent again after the login that is replacing the session.
std::optional<Response> RestClient::EndSession(const RequestPointer& request, const Json& reply)
{
    // The session ends with the account, which an earlier attempt has deleted.
    if (request->command == "revokeUser" && request->mayHaveArrived) {
        m_isTakenOver = true;
        return Response{RequestEnd::TakenOver, reply};
    }
    if (request->IsLogin() || (HasSession() && request->loginToken == m_loginToken)) {
        m_isTakenOver = true;
        LogWarning("The server has ended the session at the request '" + request->command + "'");
        ServerNotices::Current().ShowDisconnected(Command::Reason::ConnectedFromAnotherDevice);
    } else if (!request->MayMoveGoods() && !request->OnlyReads()) {
        SendAfterLogin(request);
        return {};
    }
    return Response{RequestEnd::TakenOver, reply, true};
}

Task<> RestClient::SendAfterLogin(RequestPointer request)
{
    const auto hasSession = [this] { return HasSession(); };
    co_await Until(hasSession);
    if (!EndIfOvertaken(*request))
        Send(request);
}

}
