#pragma once

#include "common/comm/RestClient.h"
#include "foundation/GrowingPause.h"
#include "foundation/Query.h"
#include "foundation/SignIn.h"

namespace common {

// Asks a backend, and after each failure once more, until the server has answered or the player has signed in
// again. The pauses between the attempts grow, and the player reads nothing of it. The callback gets the
// outcome of each attempt.
//
//     UntilAnswered(main->GetRestClient(), CardGamesCommands::GetOwnedCardDecks(), this, &Decks::OnDecks);
template <class Result, class Object, class Callback>
Task<> UntilAnswered(RestClient& backend, Query<Result> question, Object* owner, Callback callback)
{
    question.request.failsQuietly = true;
    const Completed<Result> answered = OwnedBy(owner, std::move(callback));
    const foundation::SignIn signIn;
    for (GrowingPause pause(1, 600); signIn.IsPresent(); co_await RealSeconds(pause.Next())) {
        const Completion<bool> isOver;
        const auto take = [isOver, answered](const Outcome<Result>& outcome) {
            isOver.Set(outcome || outcome.HasNothing() || outcome.isReported);
            answered(outcome);
        };
        backend.SendRequest(question.Then(&backend, take));
        if (co_await isOver)
            co_return;
    }
}

}
