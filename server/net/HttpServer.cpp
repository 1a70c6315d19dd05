/*
 * Serves HTTP requests from a TcpServer's input. ReadRequest waits for a whole request, refuses it
 * by its head or remembers it and passes it to Handle, which delays it by its way and fault before
 * Respond calls the answer function and sends the reply, perhaps after a further delay. A
 * connection is in m_held while its request or reply is under way, and no further request is read
 * from it, so replies leave in the order of the requests. Faults can replace, change or cut a
 * reply on this path.
 */
#include "server/net/HttpServer.h"

#include "engine/data/Numbers.h"
#include "server/net/ErrorBoundary.h"
#include "server/net/Faults.h"
#include "server/net/Scheduler.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <ctime>
#include <utility>

namespace server {

namespace {

constexpr size_t longestHead = 16 << 10;
constexpr size_t longestBody = 16 << 20; // uploaded logs are the largest bodies
constexpr size_t mostRemembered = 32 << 20;
constexpr std::string_view lineEnd = "\r\n";
constexpr std::string_view headEnd = "\r\n\r\n";

// Removes the text up to and including the separator, and returns what came before it.
std::string_view TakeUntil(std::string_view& text, std::string_view separator)
{
    const std::string_view taken = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(taken.size() + separator.size(), text.size()));
    return taken;
}

std::string PercentDecoded(std::string_view text)
{
    std::string decoded;
    for (size_t at = 0; at < text.size(); ++at) {
        uint8_t byte = 0;
        const char* digits = text.data() + at + 1;
        // Both digits must be there and hexadecimal: "%2F" becomes a slash, while "%2" and "%2G"
        // stay as they are.
        const bool isEscape = text[at] == '%' && at + 2 < text.size() &&
                              std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        decoded += isEscape ? char(byte) : text[at];
        at += isEscape ? 2 : 0;
    }
    return decoded;
}

HttpRequest ParseHead(std::string_view head)
{
    HttpRequest request;
    std::string_view first = TakeUntil(head, lineEnd);
    request.method = TakeUntil(first, " ");
    const std::string_view target = TakeUntil(first, " ");
    const size_t query = std::min(target.find('?'), target.size());
    request.path = PercentDecoded(target.substr(0, query));
    // Cuts the prefix and what follows it up to the next slash, which then begins the path.
    // Without such a slash the path becomes empty.
    if (request.path.starts_with(versionPrefix))
        request.path.erase(0, request.path.find('/', versionPrefix.size()));
    request.query = target.substr(query);
    while (!head.empty()) {
        std::string_view value = TakeUntil(head, lineEnd);
        std::string name(TakeUntil(value, ":"));
        // Header names are case-insensitive, so they are kept in lower case, and Header has to be
        // asked that way. Of a repeated header, the last value stays.
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
        value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
        request.headers[name] = value;
    }
    return request;
}

// Returns -1 for a length that is no number.
int64_t BodySize(const HttpRequest& request)
{
    const std::string length = request.Header("content-length");
    return length.empty() ? 0 : engine::data::ParseNumber<int64_t>(length).value_or(-1);
}

std::string DateOf(std::time_t now)
{
    std::array<char, 40> text{};
    std::tm utc{};
    return {text.data(),
            std::strftime(text.data(), text.size(), "%a, %d %b %Y %T GMT", gmtime_r(&now, &utc))};
}

std::string Write(const HttpReply& reply, std::time_t now)
{
    // Each header brings the line end before it, and one without a value is left out.
    const auto header = [](std::string_view name, const std::string& value) {
        return value.empty() ? "" : std::string(lineEnd) + std::string(name) + ": " + value;
    };
    return "HTTP/1.1 " + std::to_string(reply.status) + " " + header("Date", DateOf(now)) +
           header("Content-Type", reply.type) + header("ETag", reply.version) +
           header("Content-Range", reply.range) +
           header("Content-Length", std::to_string(reply.body.size())) + std::string(headEnd) + reply.body;
}

// Reads "bytes=100-", the only form that the client sends. Returns 0 for any other.
size_t FirstByteOf(std::string_view range)
{
    constexpr std::string_view unit = "bytes=";
    if (!range.starts_with(unit) || !range.ends_with('-'))
        return 0;
    range.remove_prefix(unit.size());
    range.remove_suffix(1);
    return size_t(std::max<int64_t>(0, engine::data::ParseNumber<int64_t>(range).value_or(0)));
}

// Leaves out what the client has.
HttpReply OnlyMissing(const HttpRequest& request, HttpReply reply)
{
    if (reply.version.empty())
        return reply;
    const size_t size = reply.body.size();
    const size_t first = FirstByteOf(request.Header("range"));
    // The rest of a body is of use only if the client's part came from the same version. For 1000
    // bytes and "bytes=100-", 900 are sent as "bytes 100-999/1000".
    if (first == 0 || first >= size || request.Header("if-range") != reply.version)
        return reply;
    reply.body.erase(0, first);
    reply.status = 206;
    reply.range =
        "bytes " + std::to_string(first) + "-" + std::to_string(size - 1) + "/" + std::to_string(size);
    return reply;
}

}

std::string HttpRequest::Header(const std::string& name) const
{
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

HttpServer::HttpServer(Scheduler& scheduler, Faults& faults, int port, Answer answer)
    : m_scheduler(scheduler),
      m_faults(faults),
      m_answer(std::move(answer)),
      m_tcp(port, longestHead + longestBody,
            {[this](ConnectionId id, std::string_view input) { return ReadRequest(id, input); },
             [this](ConnectionId id) { m_held.erase(id); }})
{
}

std::vector<HttpRequest> HttpServer::TakeReceived()
{
    m_receivedBytes = 0;
    const auto received = std::exchange(m_received, {});
    return {received.begin(), received.end()};
}

size_t HttpServer::ReadRequest(ConnectionId id, std::string_view input)
{
    // The search ends at the limit, so a head that is longer counts as too long even if its end
    // has arrived.
    const size_t headSize = input.substr(0, longestHead).find(headEnd);
    const bool isHeadTooLong = headSize == input.npos && input.size() >= longestHead;
    if (m_held.contains(id) || (headSize == input.npos && !isHeadTooLong))
        return 0;

    HttpRequest request = isHeadTooLong ? HttpRequest() : ParseHead(input.substr(0, headSize));
    if (const int status = isHeadTooLong ? 431 : RefusalOf(request)) {
        m_tcp.Send(id, Write({"", status}, m_scheduler.Seconds()));
        m_tcp.Close(id);
        // Uses up all input, so that a refused request's body isn't read as the next request.
        return input.size();
    }
    const size_t bodyStart = headSize + headEnd.size();
    // RefusalOf has ruled out negative and too large sizes, so the cast and the sum below hold.
    const size_t bodySize = size_t(BodySize(request));
    if (input.size() < bodyStart + bodySize)
        return 0;
    request.body = input.substr(bodyStart, bodySize);
    Remember(request);
    Handle(id, request);
    return bodyStart + bodySize;
}

// Returns the status that refuses a request with this head, or 0.
int HttpServer::RefusalOf(const HttpRequest& request) const
{
    const std::string port = ":" + std::to_string(m_tcp.Port());
    const std::string host = request.Header("host");
    if (request.method != "GET" && request.method != "POST")
        return 405;
    if ((host != "127.0.0.1" + port && host != "localhost" + port) || request.headers.contains("origin"))
        return 403;
    if (request.headers.contains("content-encoding"))
        return 415;
    // The body's end is found by its length alone, so chunked bodies are refused.
    if (request.headers.contains("transfer-encoding") || BodySize(request) < 0)
        return 411;
    return size_t(BodySize(request)) > longestBody ? 413 : 0;
}

void HttpServer::Remember(const HttpRequest& request)
{
    m_received.push_back(request);
    // Each head counts as longestHead whatever its size, so at most 2048 requests without a body
    // are kept (32 MiB / 16 KiB). The newest one always stays, as the largest possible request
    // takes little more than half of the limit.
    m_receivedBytes += longestHead + request.body.size();
    for (; m_receivedBytes > mostRemembered; m_received.pop_front())
        m_receivedBytes -= longestHead + m_received.front().body.size();
}

void HttpServer::Handle(ConnectionId id, const HttpRequest& request)
{
    Fault fault = m_faults.Take(request.path).value_or(Fault());
    const auto way = m_faults.distances.To(request.path) / 2;
    fault.delay += way;
    // With a distance of 100 ms, request and answer take 50 each, and a spread of 0.5 gives the
    // answer's random extra the bound 25 + 1. The 1 keeps the bound positive without a spread.
    fault.travel += way + std::chrono::milliseconds(
                              m_faults.random.Next(int(float(way.count()) * m_faults.distances.spread) + 1));
    if (fault.delay == Duration())
        return Respond(id, request, fault);
    m_held.insert(id);
    // The copies outlive this call. If the client closes meanwhile, the request is still answered
    // inside the server, so its effects remain.
    m_scheduler.After(fault.delay, [this, id, request, fault] {
        m_held.erase(id);
        Respond(id, request, fault);
    });
}

void HttpServer::Respond(ConnectionId id, const HttpRequest& request, const Fault& fault)
{
    if (fault.cutAfter)
        RunGuarded([&] { m_answer(request); });
    if (fault.cut || fault.cutAfter) {
        // Without a single byte, the client's library would repeat the request by itself.
        const std::string whole = Write({"{}"}, m_scheduler.Seconds());
        // The head promises two bytes of body and one arrives, so the client sees a broken reply.
        m_tcp.Send(id, whole.substr(0, whole.size() - 1));
        return m_tcp.Close(id);
    }
    // Stays 500 if the answer function throws.
    HttpReply reply{"", 500};
    if (fault.status || fault.reply)
        reply = {fault.reply.value_or(""), fault.status ? fault.status : 200};
    else
        RunGuarded([&] { reply = OnlyMissing(request, m_answer(request)); });
    if (fault.change)
        reply.body = fault.change(reply.body);
    // The text is fixed now, so it shows the state before the travel, whatever changes until it is
    // sent.
    const auto send = [this, id, text = Write(reply, m_scheduler.Seconds()),
                       isLast = request.Header("connection") == "close"] {
        m_held.erase(id);
        m_tcp.Send(id, text);
        if (isLast)
            m_tcp.Close(id);
    };
    if (fault.travel == Duration())
        return send();
    if (m_tcp.IsOpen(id)) // The client may have given up while the request was on its way.
        m_held.insert(id);
    SendLater(fault, send);
}

// Waits for the travel again each time isHeld returns true, with copies of both arguments, since
// the timer runs after the caller has returned.
void HttpServer::SendLater(const Fault& fault, const std::function<void()>& send)
{
    m_scheduler.After(fault.travel, [=, this] {
        if (fault.isHeld && fault.isHeld())
            SendLater(fault, send);
        else
            send();
    });
}

}
