#pragma once

#include "engine/scene/Instance.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace engine::net {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    enum class Method { Get, Post };
    // What the player waits for goes first: a request is sent when nothing more urgent moves.
    enum class Kind {
        Question, // the default of a POST
        File,     // the default of a GET: what a screen needs before it can open
        Picture,  // on an open screen, which can be used without it
        Extra,    // what nobody waits for: a picture for later, or a report
    };

    Method method = Method::Get;
    std::optional<Kind> kind{};
    std::string url{};
    HttpHeaders headers{};
    std::string body{};
    int timeout = 0;              // fails after this many seconds without any data; 0: never
    bool followRedirects = false; // for plain downloads only: the headers go to the new address too
    size_t sizeLimit = 64 << 20;  // a longer answer fails
};

struct HttpResponse {
    enum class Outcome {
        Answered, // whatever the status
        Failed,   // no connection, a time-out, or an incomplete answer
        Cancelled,
    };

    Outcome outcome = Outcome::Failed;
    int status = 0; // as the server sent it: any three digits
    HttpHeaders headers{};
    // Decompressed if the server has packed it with gzip. What is damaged, or longer than the limit when it
    // is unpacked, stays packed.
    std::string body{};
    std::string error{};       // why there is no answer
    bool isUnsent = false;     // No part of the request has left, as when the connection was refused.
    bool isDistrusted = false; // The server's certificate isn't valid, or the computer's date is wrong.

    // Returns the value of a header, or an empty text. The name is case-insensitive.
    std::string_view Header(std::string_view name) const;
    // An ETag or else a date, by which the server recognises this content again. Empty if it has sent
    // neither.
    std::string_view Version() const;
    // When the server has answered, in Unix seconds, by its own clock.
    std::optional<int64_t> Date() const;
};

// A request in progress. Dropping the pointer does not cancel it: its completion still runs.
class HttpCall {
public:
    virtual ~HttpCall() = default;

    // The completion still runs, once and later, and reports the cancellation.
    virtual void Cancel() = 0;

    // From 0 to 1; stays at 0 while the length is unknown.
    virtual float Progress() const = 0;
};

// Sends HTTP requests concurrently, the most urgent first, and to one host few of each kind at a time. The
// time of a request runs from when it is sent. The client keeps no cookies and never retries, since a server
// may have acted on a request whose answer was lost. But a GET goes on where an earlier one of the same
// address broke off, and after a failure no older connection is used again, because all of them may be dead.
class HttpClient : public Owner, public SingleInstance<HttpClient> {
public:
    using Completion = std::function<void(HttpResponse)>;

    // Some servers and proxies refuse requests that don't tell the program, as in "Name/1.0".
    explicit HttpClient(std::string userAgent = "");
    // Pending requests end without their completion, but questions first get a second to reach the server.
    ~HttpClient() override;

    // The completion runs once on the main thread, never inside this call.
    std::shared_ptr<HttpCall> Send(HttpRequest request, Completion completion);

    // What all answers have brought since the program's start.
    static int64_t BytesReceived();

private:
    class Worker;

    const std::string m_userAgent;
    std::unique_ptr<Worker> m_worker;
    std::thread m_thread;
};

}
