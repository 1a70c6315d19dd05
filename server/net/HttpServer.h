#pragma once

#include "server/net/TcpServer.h"

#include <deque>
#include <set>

namespace server {

// An address can begin with a version, such as /@3f2a/content/. The server ignores it, but clients then don't
// mistake a file that they have kept for a newer one.
constexpr std::string_view versionPrefix = "/@";

class Faults;
class Scheduler;
struct Fault;

struct HttpRequest {
    std::string method;
    std::string path;                           // percent-decoded
    std::string query;                          // with its question mark, or empty
    std::map<std::string, std::string> headers; // names in lower case
    std::string body;

    std::string Header(const std::string& name) const;
};

struct HttpReply {
    std::string body;
    int status = 200;
    std::string type = "application/json";
    std::string version{}; // of a file; clients then ask only for what they miss
    std::string range{};   // of the file that the body is, if it is only a part
};

// The part of HTTP/1.1 that the client uses: GET and POST with a Content-Length, on persistent connections.
// It needs no threads, so a request can be delayed on the server's clock.
//
// Requests that name another host or carry an Origin are refused, because they come from a web page.
class HttpServer {
public:
    using Answer = std::function<HttpReply(const HttpRequest&)>;

    HttpServer(Scheduler& scheduler, Faults& faults, int port, Answer answer); // as TcpServer takes it

    // The number of requests that are delayed or on their way, and whose sender still waits.
    int HeldRequests() const { return int(m_held.size()); }
    // Returns the requests since the last call, including those that met a fault.
    std::vector<HttpRequest> TakeReceived();

    TcpServer& Tcp() { return m_tcp; }

private:
    size_t ReadRequest(ConnectionId id, std::string_view input);
    int RefusalOf(const HttpRequest& request) const;
    void Remember(const HttpRequest& request);
    void Handle(ConnectionId id, const HttpRequest& request);
    void Respond(ConnectionId id, const HttpRequest& request, const Fault& fault);
    void SendLater(const Fault& fault, const std::function<void()>& send);

    Scheduler& m_scheduler;
    Faults& m_faults;
    Answer m_answer;
    std::set<ConnectionId> m_held;
    std::deque<HttpRequest> m_received;
    size_t m_receivedBytes = 0;
    TcpServer m_tcp;
};

}
