#include "cardGames/comm/CommManagerJava.h"

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "engine/scene/Members.h"

namespace cardGames {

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

REGISTER_COMPONENT(CommManagerJava)

void CommManagerJava::Describe(Members<CommManagerJava>&) {}

CommManagerJava::CommManagerJava() : m_client(Deployment::Current().secondBackend)
{
    m_client.ErrorIgnoreCommands = {"getAll", "login"};
    m_client.ShortTimeoutCommands = {"endGameSingle", "getAll"};
}

// What follows the player from device to device is kept by a service of this backend.
void CommManagerJava::OnCreated()
{
    using State = ServerPlayerStateController;
    State::SendRequest = WhileAlive(
        this, [this](const std::string& command, const Json& parameters, const State::Answer& answer) {
            SendRequest(AlwaysAnswered(JavaCommand("clientcache", command, parameters.Members()), answer));
        });
}

// Both backends know the player by the same token.
void CommManagerJava::OnFirstFrame()
{
    const auto main = CommManager::Instance();
    if (main->LoginToken())
        m_client.SetLogin_token(*main->LoginToken());
    main->OnLoginTokenChanged.Add(this, [this](const std::string& token) { m_client.SetLogin_token(token); });
}

void CommManagerJava::MultiRequest(const std::vector<RequestSignature>& requests, ResponseDelegate completed)
{
    Json batch = Json::Object();
    for (const RequestSignature& request : requests)
        batch.Set("/" + request.CommandPrefix + "/" + request.Command, request.RequestData);
    SendRequest(JavaCommand("multirequests", "getMultiRequests", {{"mRs", batch}, ThePlayer()}),
                std::move(completed));
}

bool CommManagerJava::SendAdminRequest(RequestSignature request, ResponseDelegate completed)
{
    if (isAdminRequestInProcess) {
        LogError("previous admin request must be cleared first\n"
                 "if previous request failed log-in again to try fresh");
        return false;
    }
    isAdminRequestInProcess = true;
    request.OnEnded = [this, ended = std::move(request.OnEnded)](RequestEnd end) {
        isAdminRequestInProcess = false;
        if (ended)
            ended(end);
    };
    SendRequest(std::move(request), std::move(completed));
    return true;
}

}
