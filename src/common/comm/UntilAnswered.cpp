/*
 * Repeats a request in a loop, with a new completion for each attempt that carries its end from
 * the callback back to the loop. The sign-in is checked again after each pause.
 */
#include "common/comm/UntilAnswered.h"

#include "foundation/GrowingPause.h"
#include "foundation/SignIn.h"

namespace common {

Task<> UntilAnswered(RestClient& backend, RequestSignature question)
{
    question.failsQuietly = true;
    const foundation::SignIn signIn;
    for (GrowingPause pause(1, 600); signIn.IsPresent(); co_await RealSeconds(pause.Next())) {
        const Completion<RequestEnd> end;
        RequestSignature attempt = question;
        attempt.onResponse = [end, respond = question.onResponse](const Response& response) {
            end.Set(response.end);
            respond(response);
        };
        backend.SendRequest(std::move(attempt));
        const RequestEnd how = co_await end;
        // These three ends lead to another attempt. Any other one counts as final, even if it is a
        // refusal.
        if (how != RequestEnd::ServerError && how != RequestEnd::Unreadable && how != RequestEnd::Unreachable)
            co_return;
    }
}

}
