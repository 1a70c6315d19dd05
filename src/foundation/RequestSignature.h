#pragma once

#include "engine/core/Event.h"
#include "foundation/HttpUtils.h"

#include <functional>
#include <optional>
#include <string>

namespace foundation {

// Error numbers with the same meaning in every reply.
namespace serverError {
constexpr int noPlanConfigured = 1;
constexpr int duplicateLogin = 801;
constexpr int duplicateMessage = 802;
constexpr int userBanned = 803;
constexpr int maintenance = 5002;
constexpr int cannotSave = 5003;
constexpr int duplicateCommand = 10101;
// Whether an earlier attempt has been carried out.
constexpr bool WasDoneBefore(int number)
{
    return number == duplicateMessage || number == duplicateCommand;
}
}

// How a request ended.
enum class RequestEnd {
    Succeeded,
    Refused,     // error 1: the server has nothing for this request
    ServerError, // any other error number
    TakenOver,   // another device has signed in
    Unreadable,
    Unreachable,
    Overtaken // the player has signed in again since, or another one has; nobody is told
};

struct Response {
    RequestEnd end = RequestEnd::Unreachable;
    Json reply{};            // the member named after the command; missing if none arrived
    bool isReported = false; // the client has shown the player a popup about this failure
    bool mayBeDone = false;  // see Failure

    bool Succeeded() const { return end == RequestEnd::Succeeded; }
    // The error number with which the server has refused, or else 0.
    int Reason() const
    {
        return end == RequestEnd::Refused || end == RequestEnd::ServerError ? reply["eNr"].Int() : 0;
    }
};

using ResponseDelegate = std::function<void(bool success, const Json& responseData)>;

// Wraps a lambda, or a member function of the owner, so that it does nothing once the owner is gone.
template <class Object, class Callback>
auto OwnedBy(Object* owner, Callback callback)
{
    if constexpr (std::is_member_function_pointer_v<Callback>)
        return WhileAlive(owner, std::bind_front(callback, owner));
    else
        return WhileAlive(owner, std::move(callback));
}

// One request to a backend, ready to be sent alone or in a batch.
//
//     main->SendRequest(
//         RummyCommands::SetPreferredDeck(id).Then(this, [this](bool success, const Json&) {}));
struct RequestSignature {
    std::string command;
    Json requestData = Json::Object();
    bool signRequest = false;
    std::string commandPrefix{}; // the service of the second backend
    QueryParams urlParams{};
    std::optional<bool> movesGoods{}; // see MayMoveGoods
    bool failsQuietly = false;        // see ThatFailsQuietly
    bool isChoice = false;            // see ThatStoresChoice

    // The client calls this exactly once, in a later frame. Set it with Then.
    std::function<void(const Response& response)> onResponse{};

    // Raised with the command when an action that may move goods ends without a readable answer, although the
    // server may have carried it out. Only a login tells then what the player owns.
    static inline Event<const std::string&> OutcomeUnknown;
    void ReportUnknownOutcome() const;

    bool IsLogin() const { return command == "login" && commandPrefix.empty(); }
    // Whether the request only reads, and so is repeated until its answer can be read. The servers begin the
    // names of such commands with "get", except for the present offers and for the login, which tells what
    // the player owns.
    bool OnlyReads() const { return command.starts_with("get") || command == "ims" || IsLogin(); }
    // Whether the request may grant or charge something. Every request may, unless it only reads or declares
    // that it moves nothing.
    bool MayMoveGoods() const { return movesGoods.value_or(!OnlyReads()); }
    [[nodiscard]] RequestSignature ThatMovesGoods(bool moves = true) const;
    [[nodiscard]] RequestSignature ThatMovesNothing() const { return ThatMovesGoods(false); }
    // The same for what the player has chosen, such as a name. Of all requests with this command, the last
    // one reaches the server last, and only that one is ever repeated.
    [[nodiscard]] RequestSignature ThatStoresChoice() const;

    // No popup appears when the server can't be reached. This is for what the game asks or reports by itself,
    // and for callers that tell the player in their own words.
    [[nodiscard]] RequestSignature ThatFailsQuietly() const;

    // The callback takes (bool success, const Json& reply). It runs exactly once, after every kind of failure
    // too, unless the owner is gone by then.
    template <class Object, class Callback>
    [[nodiscard]] RequestSignature Then(Object* owner, Callback callback) const
    {
        return WithCompletion(OwnedBy(owner, std::move(callback)));
    }

private:
    RequestSignature WithCompletion(ResponseDelegate completed) const;
};

}
