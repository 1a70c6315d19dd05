/*
 * Turns an HTTP call with a callback into a task that can be awaited. The callback and the task
 * share `answer`, and the loop runs until that is filled or the caller cancels. A failure to start
 * is stored there too, so callers test a response with HasSucceeded and then ask ErrorOf for the
 * reason.
 */
#include "foundation/Download.h"

namespace foundation {

using engine::net::HttpRequest;
using engine::net::HttpResponse;

namespace {

constexpr double progressInterval = 0.2;

}

Task<HttpResponse> Download(const Owner&, HttpRequest request, std::function<void(float)> progress,
                            engine::CancelSource cancel)
{
    // Shared with the callback, which may outlive this task.
    const auto answer = std::make_shared<std::optional<HttpResponse>>();
    std::shared_ptr<engine::net::HttpCall> call;
    try {
        const auto client = engine::net::HttpClient::Instance();
        if (!client)
            throw Error("There is no network");
        call = client->Send(std::move(request),
                            [answer](HttpResponse response) { *answer = std::move(response); });
    } catch (const Error& error) {
        *answer = HttpResponse{.error = error.what()};
    }
    if (!call)
        co_await NextFrame(); // no caller expects the answer inside this call
    // If sending has thrown, the answer is filled already, so the loop and Cancel don't touch the
    // empty `call`.
    const auto isOver = [&] { return answer->has_value() || cancel.IsCancelled(); };
    while (!isOver()) {
        if (progress)
            progress(call->Progress());
        co_await Until(isOver, progressInterval);
    }
    // An answer that has arrived wins over a cancellation.
    if (!answer->has_value()) {
        call->Cancel();
        co_return HttpResponse{.outcome = HttpResponse::Outcome::Cancelled, .error = "cancelled"};
    }
    co_return std::move(**answer);
}

bool HasSucceeded(const HttpResponse& response)
{
    // Integer division accepts 200 to 299: 204 / 100 is 2, but 304 / 100 is 3.
    return response.outcome == HttpResponse::Outcome::Answered && response.status / 100 == 2;
}

std::string ErrorOf(const HttpResponse& response)
{
    return response.outcome == HttpResponse::Outcome::Answered ? Format("HTTP status {0}", response.status)
                                                               : response.error;
}

}
