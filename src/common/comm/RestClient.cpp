#include "common/comm/RestClient.h"

#include "common/base/Log.h"
#include "common/comm/ServerNotices.h"
#include "common/services/LocalDataController.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Jobs.h"
#include "engine/data/Format.h"
#include "engine/scene/PerRun.h"
#include "foundation/BackendRequest.h"
#include "foundation/HideSecrets.h"

namespace common {

using engine::net::HttpClient;
using engine::net::HttpRequest;
using engine::net::HttpResponse;
using foundation::Transmission;

namespace {

constexpr int timeout = 30;
constexpr int shortTimeout = 5;
// A server recognises a repetition for about that long. Later it could charge the player a second time.
constexpr double longestRepetition = 90;

constexpr int unauthorised = 401;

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
    const auto pending = std::make_shared<Request>(Request{std::move(request), waiting});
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

void RestClient::Send(const RequestPointer& request)
{
    // The player has been told of this, so those who ask regularly end quietly.
    if (m_isTakenOver && !sessionFreeCommands.contains(request->command))
        return engine::Post(WhileAlive(
            this, [this, request] { End(*request, {.end = RequestEnd::TakenOver, .isReported = true}); }));
    request->loginToken = m_loginToken;
    request->sent = {};
    try {
        const auto answered = [this, request](const HttpResponse& received) {
            const HttpResponse response = foundation::WithoutPage(received);
            if (setsDate)
                request->sent.TakeDate(response);
            const auto answer = request->sent.Judge(*request);
            if (answer == Transmission::Answer::IsOutdated)
                return Send(request);
            if (answer == Transmission::Answer::IsLate) {
                request->mayHaveArrived |= foundation::MayHaveArrived(response);
                return End(*request, {.end = RequestEnd::Overtaken, .isReported = true});
            }
            TakeResponse(request, response);
        };
        HttpClient::Instance()->Send(BuildRequest(*request), WhileAlive(this, answered));
    } catch (const std::exception& error) {
        Log("Error occurred during request, command: " + request->command + ", error: " + error.what());
        HttpResponse failure;
        failure.error = error.what();
        engine::Post(WhileAlive(this, [this, request, failure] { TakeResponse(request, failure); }));
    }
}

HttpRequest RestClient::BuildRequest(const Request& request) const
{
    HttpRequest http =
        foundation::BuildRequest(APIServerUrl(), request, {m_loginToken, Deployment::Current().signingKey},
                                 request.attempts > 0 || request.isTriedAgain);
    http.timeout = shortTimeoutCommands.contains(request.command) ? shortTimeout : timeout;
    return http;
}

void RestClient::TakeResponse(const RequestPointer& request, const HttpResponse& response)
{
    std::optional<Response> result = Response{RequestEnd::Unreadable};
    engine::Guarded(&typeid(*this), request->command, [&] { result = Judge(request, response); });
    if (!result)
        return;
    if (result->Succeeded() && request->MayMoveGoods())
        request->goods.ReportOwnMove();
    else if (result->Reason() != 0 && !result->isReported && request->MayMoveGoods())
        foundation::GoodsWatch::ReportRefusal();
    End(*request, *result);
}

void RestClient::End(const Request& request, Response response)
{
    response.mayBeDone = request.mayHaveArrived && !request.OnlyReads() && !response.Succeeded() &&
                         response.end != RequestEnd::Overtaken;
    if (response.mayBeDone)
        request.ReportUnknownOutcome();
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

// Returns nullopt when the request is retried.
std::optional<Response> RestClient::Judge(const RequestPointer& request, const HttpResponse& response)
{
    if (response.status == unauthorised || response.status == serverError::duplicateLogin)
        return EndSession(*request, {});
    if (response.outcome == HttpResponse::Outcome::Answered && response.status / 100 == 2) {
        m_lastCommunication = Clock::RealNow();
        const Json reply = ParseResponseData(*request, response);
        // Only the player's own claims are explained here. The game repeats the rest by itself, and a
        // purchase has a popup of its own.
        const bool isRepeated = reply["eNr"].Int() == serverError::cannotSave && !request->MayMoveGoods();
        const Response result =
            isRepeated ? Response{RequestEnd::ServerError, reply} : HandleSuccessfulRequest(*request, reply);
        const bool isUnreadable = result.end == RequestEnd::Unreadable;
        request->mayHaveArrived |= isUnreadable;
        if (isUnreadable && Repeat(request))
            return {};
        return result;
    }

    Log("Error response for '" + request->command +
            "': " + (response.error.empty() ? Format("status {0}", response.status) : response.error),
        Module::Comm);
    request->mayHaveArrived |= foundation::MayHaveArrived(response);
    *isDistrusted = response.isDistrusted;
    if (Repeat(request))
        return {};

    Log(Format("Request failed after {0} attempts.", request->attempts));
    if (request->failsQuietly)
        return Response{RequestEnd::Unreachable,
                        response.body.empty() ? Json() : ParseResponseData(*request, response)};
    if (!request->isTriedAgain && !request->MayBeForgotten()) {
        m_underWay.erase(request->claim); // The player may never try again.
        ShowNetworkError(WhileAlive(this, [this, request] { TryAgain(request); }));
        return {};
    }
    ShowNetworkError({});
    return Response{.end = RequestEnd::Unreachable, .isReported = true};
}

// The player has read that the server can't be reached, perhaps long ago.
void RestClient::TryAgain(const RequestPointer& request)
{
    request->isTriedAgain = true;
    request->attempts = 0;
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

bool RestClient::Request::MayBeForgotten() const
{
    return mayHaveArrived && MayMoveGoods() && Clock::RealNow() - begin > longestRepetition;
}

// Returns false when all attempts are used up.
bool RestClient::Repeat(const RequestPointer& request)
{
    const int most = LocalDataController::Instance()->GetSettingAsInt("max_network_retry", 3);
    if (request->attempts < most)
        Log(Format("Retrying request. Attempt {0} of {1}", request->attempts + 1, most));
    if (++request->attempts >= most || request->MayBeForgotten())
        return false;
    Send(request);
    return true;
}

Response RestClient::HandleSuccessfulRequest(const Request& request, const Json& reply)
{
    Response response{JudgeReply(reply), reply};
    if (response.end == RequestEnd::TakenOver)
        return EndSession(request, reply);
    const int error = reply["eNr"].Int();
    // What the game asks or repeats by itself doesn't interrupt a match that goes on.
    const bool isUntold = error == serverError::maintenance && request.failsQuietly && request.OnlyReads();
    if (response.end == RequestEnd::ServerError && !isUntold)
        response.isReported = HandleErrorResponse(error);
    return response;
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

// Returns a missing value if the reply is unreadable or empty.
Json RestClient::ParseResponseData(const Request& request, const HttpResponse& response) const
{
    Json reply;
    try {
        reply = Json::Parse(response.body)[request.command];
    } catch (const Error& error) {
        LogError("Cannot parse response for command " + request.command + ":\n" + error.what() + "\n" +
                 HideSecrets(response.body));
        return {};
    }
    if (reply.Count() == 0) {
        LogError("Response '" + request.command + "' is empty", Module::Comm);
        return {};
    }
    if (!logIgnoreCommands.contains(request.command))
        Log("Response '" + request.command + "' received: " + HideSecrets(reply.Write()), Module::Comm);
    return reply;
}

}
