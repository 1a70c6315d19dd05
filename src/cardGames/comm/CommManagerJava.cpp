#include "cardGames/comm/CommManagerJava.h"

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "foundation/BackendRequest.h"

namespace cardGames {

namespace {

// A batch's reply is a list, directly or under "res", of objects that are keyed by their command.
Response PartOfBatch(const Json& reply, const std::string& command)
{
    for (const Json& entry : reply["res"].IsArray() ? reply["res"] : reply) {
        if (!entry.Has(command))
            continue;
        const RequestEnd end = foundation::JudgeReply(entry[command]);
        if (end != RequestEnd::Succeeded && end != RequestEnd::Refused)
            LogError("Error in " + command + " data from the multi-request command");
        return {end, entry[command]};
    }
    return {RequestEnd::Unreadable};
}

}

Json::Member ThePlayer()
{
    const auto models = ModelManager::Instance();
    return {"uId", models && models->m_user ? models->m_user->m_user_id : 0};
}

RequestSignature JavaCommand(std::string service, std::string command, std::vector<Json::Member> body)
{
    return {.Command = std::move(command),
            .RequestData = Json::Object(std::move(body)),
            .SignRequest = true,
            .CommandPrefix = std::move(service)};
}

RequestSignature JavaCommandForMatch(std::string service, bool isReconnect, const std::string& tableId,
                                     const std::string& matchTransId)
{
    // The services take these ids as text.
    return JavaCommand(std::move(service), isReconnect ? "reconnectGame" : "startGame",
                       {ThePlayer(), {"tId", tableId}, {"mTId", matchTransId}})
        .ThatMovesNothing();
}

REGISTER_COMPONENT(CommManagerJava)

CommManagerJava::CommManagerJava() : m_client(Deployment::Current().secondBackend)
{
    m_client.ErrorIgnoreCommands = {"getAll", "login"};
    m_client.ShortTimeoutCommands = {"endGameSingle", "getAll"};
}

void CommManagerJava::OnCreated()
{
    if (const auto values = ServerPlayerStateController::Instance())
        values->SetBackend(this);
}

void CommManagerJava::SendCacheRequest(const std::string& command, const Json& parameters, const Owner* owner,
                                       Answer answer)
{
    SendRequest(JavaCommand("clientcache", command, parameters.Members())
                    .ThatMovesNothing()
                    .Then(owner, std::move(answer)));
}

// Both backends use the same login token.
void CommManagerJava::OnFirstFrame()
{
    const auto main = CommManager::Instance();
    if (main->LoginToken())
        m_client.SetLogin_token(*main->LoginToken());
    main->OnLoginTokenChanged.Add(this, [this](const std::string& token) { m_client.SetLogin_token(token); });
}

void CommManagerJava::MultiRequest(std::vector<RequestSignature> requests)
{
    Json bodies = Json::Object();
    for (const RequestSignature& request : requests)
        bodies.Set("/" + request.CommandPrefix + "/" + request.Command, request.RequestData);
    RequestSignature batch = JavaCommand("multirequests", "getMultiRequests", {{"mRs", bodies}, ThePlayer()});
    batch.MovesGoods = std::ranges::any_of(requests, &RequestSignature::MayMoveGoods);
    batch.OnResponse = [requests = std::move(requests)](const Response& response) {
        if (!response.Succeeded())
            LogError("MultiRequest failed");
        for (const RequestSignature& request : requests) {
            const Response part =
                response.Succeeded() ? PartOfBatch(response.reply, request.Command) : response;
            if (request.OnResponse)
                engine::Guarded(nullptr, "answer to " + request.Command, [&] { request.OnResponse(part); });
        }
    };
    SendRequest(std::move(batch));
}

bool CommManagerJava::SendAdminRequest(RequestSignature request)
{
    if (m_isAdminRequestInProcess) {
        LogError("previous admin request must be cleared first\n"
                 "if previous request failed log-in again to try fresh");
        if (request.OnResponse)
            engine::Post([respond = std::move(request.OnResponse)] { respond({RequestEnd::Refused}); });
        return false;
    }
    m_isAdminRequestInProcess = true;
    request.OnResponse = [this, respond = std::move(request.OnResponse)](const Response& response) {
        m_isAdminRequestInProcess = false;
        if (respond)
            respond(response);
    };
    SendRequest(std::move(request));
    return true;
}

}
