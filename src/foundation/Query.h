#pragma once

#include "foundation/RequestSignature.h"

#include <optional>
#include <utility>

namespace foundation {

// Why a query has no result. Only this tells a refusal from a server that has not answered.
struct Failure {
    int reason = 0;          // the error number with which the server has refused
    bool isReported = false; // the client has shown the player a popup about this failure
    // The server may have carried the request out, because an attempt has ended without a readable answer.
    bool mayBeDone = false;

    static Failure Of(const RequestSignature& request, const Response& response);

    // The server can do nothing for anybody at the moment, and has changed nothing.
    bool IsServerAway() const
    {
        return reason == serverError::maintenance || reason == serverError::cannotSave;
    }
    bool IsRefused() const { return reason != 0 && !IsServerAway(); }
    // The server has nothing for the player, such as no plan at present.
    bool HasNothing() const { return reason == serverError::noPlanConfigured; }
    // An earlier attempt has been carried out. The player has what it has brought, or a login brings it.
    bool WasDoneBefore() const { return serverError::WasDoneBefore(reason); }
    // What the player reads. The caller may word the refusal.
    std::string Text(const std::string& refusal = anyRefusal) const;
    static constexpr const char* anyRefusal = "This can't be done now.\nPlease look before you try again.";
    static constexpr const char* cannotSave = "The server can't save your game at the moment.\n"
                                              "Nothing has been taken or paid. Please try again later.";
};

// How a query ended: with its result, refused by the server, or unanswered. It is read like an optional.
template <class Result>
struct Outcome : std::optional<Result>, Failure {
    bool IsUnanswered() const { return !this->has_value() && reason == 0; }
};

template <class Result>
using Completed = std::function<void(const Outcome<Result>& outcome)>;

// A request together with the function that reads its reply. Then makes it ready to be sent.
//
//     main->SendRequest(ContestCommands::GetContestAwards().Then(this, &Contests::OnAwards));
template <class Result>
struct Query {
    RequestSignature request;
    // Also fills the models that the reply concerns, even if the callback's owner is gone.
    std::function<Result(const Json& reply)> read;

    // Reads the reply of a request that has succeeded. Throws an Error if that fails.
    Result ReadReply(const Json& reply) const
    {
        try {
            return read(reply);
        } catch (const std::exception&) {
            request.ReportUnknownOutcome();
            throw;
        }
    }

    // The callback takes a const Outcome<Result>&. It runs exactly once, after every kind of failure too,
    // unless the owner is gone by then.
    template <class Object, class Callback>
    [[nodiscard]] RequestSignature Then(Object* owner, Callback callback) const
    {
        return Reading(OwnedBy(owner, std::move(callback)));
    }

private:
    RequestSignature Reading(Completed<Result> completed) const
    {
        RequestSignature reading = request;
        reading.onResponse = [completed, query = *this](const Response& response) {
            Outcome<Result> outcome;
            if (response.Succeeded())
                engine::Guarded(nullptr, "reply to " + query.request.command,
                                [&] { outcome.emplace(query.ReadReply(response.reply)); });
            if (!outcome)
                static_cast<Failure&>(outcome) = Failure::Of(query.request, response);
            completed(outcome);
        };
        return reading;
    }
};

}
