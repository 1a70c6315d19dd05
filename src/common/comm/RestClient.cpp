#include "common/comm/RestClient.h"

#include "common/base/Log.h"
#include "common/comm/ServerNotices.h"
#include "common/services/LocalDataController.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/data/Format.h"
#include "engine/scene/PerRun.h"
#include "foundation/BackendRequest.h"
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
    if (!TakesAnswerOver(pending))
        Send(pending);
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
    const int attempts = LocalDataController::Instance()->GetSettingAsInt("max_network_retry", 3);
    const Response answer = co_await Deliver(request, attempts);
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

void RestClient::Note(const RequestSignature& request, const std::string& text, Kind kind) const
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
        return EndSession(*request, response.reply);
    if (response.end == RequestEnd::ServerError) {
        const int error = response.Reason();
        // Only the player's own claims are explained here. The game repeats the rest by itself, and a
        // purchase has a popup of its own. Nor does what the game asks by itself interrupt a match that goes
        // on.
        const bool isUntold =
            (error == serverError::cannotSave && !request->MayMoveGoods()) ||
            (error == serverError::maintenance && request->failsQuietly && request->OnlyReads());
        response.isReported = !isUntold && HandleErrorResponse(error);
    }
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
    if (request->sent.Judge(*request) == Transmission::Answer::IsLate)
        return End(*request, {.end = RequestEnd::Overtaken, .isReported = true});
    if (request->MayBeForgotten())
        return End(*request, {.end = RequestEnd::Unreachable});
    if (!request->claim.empty() && !m_underWay.try_emplace(request->claim, request).second)
        return End(*request, {.end = RequestEnd::Overtaken, .isReported = true}); // It is claimed anew.
    Send(request);
}

std::string RestClient::Request::Claim() const
{
    if (!MayMoveGoods() || OnlyReads())
        return {};
    return std::to_string(foundation::SignIn::PresentNumber()) + commandPrefix + command +
           requestData.Write();
}

// A session that a login is replacing, or has replaced, may end unnoticed. The login itself may not.
Response RestClient::EndSession(const Request& request, const Json& reply)
{
    if (request.loginToken == m_loginToken || (request.command == "login" && request.commandPrefix.empty())) {
        m_isTakenOver = true;
        LogWarning("The server has ended the session at the request '" + request.command + "'");
        HandleErrorResponse(serverError::duplicateLogin);
    }
    return {RequestEnd::TakenOver, reply, true};
}

// Returns whether the player was shown a popup.
bool RestClient::HandleErrorResponse(int errorNumber)
{
    switch (errorNumber) {
    case serverError::duplicateLogin:
        ServerNotices::Current().ShowDisconnected(Command::Reason::ConnectedFromAnotherDevice);
        return true;
    case serverError::userBanned:
        ServerNotices::Current().ShowBanned();
        return true;
    case serverError::maintenance:
        ServerNotices::Current().ShowDisconnected(Command::Reason::SGDFullMaintenance);
        return true;
    case serverError::cannotSave:
        ServerNotices::Current().ShowCannotSave();
        return true;
    case serverError::duplicateMessage:
    case serverError::duplicateCommand:
        LogWarning(
            Format("A command with the same action was already processed, errorCode: {0}", errorNumber));
        return false;
    default:
        Log(Format("the server refuses with error {0}", errorNumber), Module::Comm);
        return false;
    }
}

}
