#pragma once

#include "engine/core/Instance.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace engine::net {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    enum class Method { Get, Post };

    Method method = Method::Get;
    std::string url{};
    HttpHeaders headers{};
    std::string body{};
    int timeout = 0;              // in seconds; 0 waits as long as it takes
    int patience = 0;             // so many seconds with next to nothing coming in end it; 0: never
    bool followRedirects = false; // for plain downloads only: the headers go to the new address too
    size_t sizeLimit = 64 << 20;  // a longer answer fails
};

struct HttpResponse {
    enum class Outcome {
        Answered, // whatever the status
        Failed,   // no connection, a time-out, or an answer that broke off
        Cancelled,
    };

    Outcome outcome = Outcome::Failed;
    int status = 0; // as the server sent it: any three digits
    HttpHeaders headers{};
    std::string body{};  // the bytes as they came, still packed if the server packed them
    std::string error{}; // why there is no answer

    // The value of a header, or nothing; the case of its name doesn't matter.
    std::string_view Header(std::string_view name) const;
};

// A request under way. Letting go of it changes nothing: the request runs on and gets its answer.
class HttpCall {
public:
    virtual ~HttpCall() = default;

    // The completion still comes, once and later, and says "cancelled".
    virtual void Cancel() = 0;

    // From 0 to 1; stays at 0 while the length is unknown.
    virtual float Progress() const = 0;
};

// Sends requests, many at once. It does nothing on its own: it keeps no cookies, unpacks nothing and
// sends nothing twice, since a server may have acted on a request whose answer got lost.
class HttpClient : public Owner, public SingleInstance<HttpClient> {
public:
    using Completion = std::function<void(HttpResponse)>;

    HttpClient();
    ~HttpClient() override; // requests under way end without an answer

    // The completion runs on the game's thread, once, never inside the call.
    std::shared_ptr<HttpCall> Send(HttpRequest request, Completion completion);

private:
    class Worker;

    std::unique_ptr<Worker> m_worker;
    std::thread m_thread;
};

}
