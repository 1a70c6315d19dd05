/*
 * Connects the game to the second backend through a RestClient of its own. The free functions
 * build signed commands, and the component sends them singly, as a batch whose reply is split up
 * again, or as admin requests that wait for each other. The login token comes from the main
 * backend's CommManager and follows its changes.
 */
#include "cardGames/comm/CommManagerJava.h"

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/comm/UntilAnswered.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "foundation/BackendRequest.h"

namespace cardGames {

namespace {

// A batch's reply is a list, directly or under "res", of objects that are keyed by their command.
Response PartOfBatch(const Json& reply, const std::string& command)
{
    // The first entry with the command counts, so the commands in a batch need different names,
    // even across services.
    for (const Json& entry : reply["res"].IsArray() ? reply["res"] : reply) {
        if (!entry.Has(command))
            continue;
        const RequestEnd end = foundation::JudgeReply(entry[command]);
        // A refusal is a regular answer of the server and is left to the request's callback,
        // without an error in the log.
        if (end != RequestEnd::Succeeded && end != RequestEnd::Refused)
            LogError("Error in " + command + " data from the multi-request command");
        return {end, entry[command]};
    }
    // A command that the reply leaves out still gets an answer, so its callback does not wait
    // forever.
    return {RequestEnd::Unreadable};
}

}

Json::Member ThePlayer()
{
    const auto models = ModelManager::Instance();
    // The id is 0 as long as no user is loaded.
    return {"uId", models && models->user ? models->user->userId : 0};
}

RequestSignature JavaCommand(std::string service, std::string command, std::vector<Json::Member> body)
{
    return {.command = std::move(command),
            .requestData = Json::Object(std::move(body)),
            .signRequest = true,
            .commandPrefix = std::move(service)};
}

RequestSignature JavaCommandForMatch(std::string service, bool isReconnect, const std::string& tableId,
                                     const std::string& matchTransId)
{
    // The services take these ids as text.
    return JavaCommand(std::move(service), isReconnect ? "reconnectGame" : "startGame",
                       {ThePlayer(), {"tId", tableId}, {"mTId", matchTransId}})
        .ThatMovesNothing()
        .ThatFailsQuietly();
}

REGISTER_COMPONENT(CommManagerJava)

CommManagerJava::CommManagerJava() : m_client(Deployment::Current().secondBackend)
{
    m_client.shortTimeoutCommands = {"endGameSingle", "getAll"};
}

void CommManagerJava::OnCreated()
{
    if (const auto values = ServerPlayerStateController::Instance())
        values->SetBackend(this);
}

void CommManagerJava::SendCacheRequest(const std::string& command, const Json& parameters, const Owner* owner,
                                       Answer answer)
{
    // The body holds just the given parameters; the player's id is not added here. The identity
    // reader passes the reply on as it came.
    const Query<Json> request{JavaCommand("clientcache", command, parameters.Members()).ThatMovesNothing(),
                              std::identity()};
    UntilAnswered(m_client, request, owner, std::move(answer));
}

// Both backends use the same login token.
void CommManagerJava::OnFirstFrame()
{
    // The login may have finished before this frame. The event alone would miss that token, so the
    // present one is copied first.
    const auto main = CommManager::Instance();
    if (main->LoginToken())
        m_client.SetLoginToken(*main->LoginToken());
    main->OnLoginTokenChanged.Add(this, [this](const std::string& token) { m_client.SetLoginToken(token); });
}

void CommManagerJava::MultiRequest(std::vector<RequestSignature> requests, Callback<> answered)
{
    Json bodies = Json::Object();
    // Each body is keyed by its path: the prefix "features" and the command "startGame" give
    // "/features/startGame".
    for (const RequestSignature& request : requests)
        bodies.Set("/" + request.commandPrefix + "/" + request.command, request.requestData);
    RequestSignature batch = JavaCommand("multirequests", "getMultiRequests", {{"mRs", bodies}, ThePlayer()});
    // One request that may move goods marks the whole batch, while the batch fails quietly only if
    // every request in it would.
    batch.movesGoods = std::ranges::any_of(requests, &RequestSignature::MayMoveGoods);
    batch.failsQuietly = std::ranges::all_of(requests, &RequestSignature::failsQuietly);
    // The requests move into the callback only now, because the bodies and both flags above are
    // read from them.
    batch.onResponse = [requests = std::move(requests),
                        answered = std::move(answered)](const Response& response) {
        if (!response.Succeeded() && response.end != RequestEnd::Overtaken)
            LogError("MultiRequest failed");
        for (const RequestSignature& request : requests) {
            // If the batch as a whole fails, each request receives that same failure as its
            // answer.
            const Response part =
                response.Succeeded() ? PartOfBatch(response.reply, request.command) : response;
            if (request.onResponse)
                engine::Guarded(nullptr, "answer to " + request.command, [&] { request.onResponse(part); });
        }
        answered();
    };
    SendRequest(std::move(batch));
}

bool CommManagerJava::SendAdminRequest(RequestSignature request)
{
    // Only a request of the present sign-in blocks. One left over from an earlier sign-in is
    // simply replaced.
    if (m_adminRequest && m_adminRequest->IsPresent()) {
        LogError("A tester's request still waits for its answer. If it has failed, sign in again.");
        // The refusal is posted, not called directly, so the caller has its false before the
        // callback runs.
        if (request.onResponse)
            engine::Post([respond = std::move(request.onResponse)] { respond({RequestEnd::Refused}); });
        return false;
    }
    m_adminRequest = foundation::SignIn();
    request.onResponse = [this, asked = *m_adminRequest,
                          respond = std::move(request.onResponse)](const Response& response) {
        // A late answer from an earlier sign-in must not clear the mark of a newer request. The
        // mark goes before the callback runs, so that the callback can send the next admin
        // request.
        if (asked.IsPresent())
            m_adminRequest.reset();
        if (respond)
            respond(response);
    };
    SendRequest(std::move(request));
    return true;
}

}
