#pragma once

#include "foundation/RequestSignature.h"

#include <optional>
#include <utility>

namespace foundation {

// Receives nullopt if the request failed or its reply could not be read.
template <class Result>
using Completed = std::function<void(const std::optional<Result>& result)>;

// A request together with the function that reads its reply.
//
//     main->SendRequest(CardGamesCommands::GetContestAwards().Then(this, &Contests::OnAwards));
template <class Result>
struct Query : RequestSignature {
    // Also fills the models that the reply concerns, even if the callback's owner is gone.
    std::function<Result(const Json& reply)> read;

    // Reads the reply of a request that has succeeded. Throws an Error if that fails.
    Result ReadReply(const Json& reply) const
    {
        try {
            return read(reply);
        } catch (const std::exception&) {
            this->ReportUnknownOutcome();
            throw;
        }
    }

    // The callback takes a const std::optional<Result>&. It runs exactly once, after every kind of failure
    // too, unless the owner is gone by then.
    template <class Object, class Callback>
    [[nodiscard]] RequestSignature Then(Object* owner, Callback callback) const
    {
        return Reading(OwnedBy(owner, std::move(callback)));
    }
    // Like Then, but the callback does not run after a failure that the client has reported with a popup.
    template <class Object, class Callback>
    [[nodiscard]] RequestSignature ThenUnlessReported(Object* owner, Callback callback) const
    {
        return SilentIfReported(Then(owner, std::move(callback)));
    }

private:
    RequestSignature Reading(Completed<Result> completed) const
    {
        return WithCompletion([completed, query = *this](bool success, const Json& reply) {
            std::optional<Result> result;
            if (success)
                engine::Guarded(nullptr, "reply to " + query.command,
                                [&] { result = query.ReadReply(reply); });
            completed(result);
        });
    }
};

}
