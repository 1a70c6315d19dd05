/*
 * Runs a WebSocket over a ByteStream. The constructor queues the upgrade request, and NextEvent
 * then polls: received bytes gather in m_incoming, first for the handshake and, once that
 * succeeds, for wslay, which pulls them through GiveBytes and reports whole messages to
 * TakeMessage. Outgoing frames go from wslay through TakeBytes into the stream's queue. Events
 * wait until NextEvent hands them out, so a caller must keep calling it to receive anything.
 */
#include "dormant/engine/net/WebSocketClient.h"

#include "dormant/engine/net/ByteStream.h"
#include "engine/core/Error.h"
#include "engine/data/Crypto.h"

#include <deque>
#include <openssl/rand.h>
#include <strings.h>
#include <wslay/wslay.h>

namespace engine::net {

namespace {

using Kind = WebSocketEvent::Kind;

// RFC 6455 fixes this text, which both sides append to the key to compute the accept value.
constexpr const char* protocolGuid = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
constexpr size_t longestResponseHead = 16 << 10;

std::string RandomKey()
{
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw Error("There are no random bytes for a WebSocket key");
    return data::ToBase64(std::string(std::begin(bytes), std::end(bytes)));
}

// Returns an empty text if the head of the response has no such header.
std::string_view HeaderValue(std::string_view head, std::string_view name)
{
    for (size_t end = head.find("\r\n"); end != head.npos; end = head.find("\r\n")) {
        std::string_view line = head.substr(0, end);
        head.remove_prefix(end + 2);
        // The first colon must sit right after the name, so the comparison stays within the line
        // and a longer name does not match. Case is ignored.
        if (line.find(':') != name.size() || strncasecmp(line.data(), name.data(), name.size()) != 0)
            continue;
        // For a value of blanks only, the search gives npos, which is cut to the line's length and
        // yields an empty result.
        line.remove_prefix(std::min(line.find_first_not_of(" \t", name.size() + 1), line.size()));
        return line.substr(0, line.find_last_not_of(" \t") + 1);
    }
    return {};
}

}

// Does the opening handshake itself and leaves the frames to wslay.
class WebSocketClient::Connection {
public:
    Connection(const std::string& host, int port, bool isSecure);
    ~Connection();

    bool IsOpen() const { return m_frames && !m_hasEnded; }
    bool Send(std::string_view message);
    std::optional<WebSocketEvent> NextEvent();

private:
    void Poll();
    void ReadHandshake();
    void ReadFrames();
    void Flush();
    void End(Kind kind, std::string reason);

    static ssize_t GiveBytes(wslay_event_context_ptr frames, uint8_t* bytes, size_t size, int, void* self);
    static ssize_t TakeBytes(wslay_event_context_ptr, const uint8_t* bytes, size_t size, int, void* self);
    static int GiveMask(wslay_event_context_ptr, uint8_t* bytes, size_t size, void*);
    static void TakeMessage(wslay_event_context_ptr, const wslay_event_on_msg_recv_arg* message, void* self);

    ByteStream m_stream;
    const std::string m_key = RandomKey();
    std::string m_incoming;
    wslay_event_context_ptr m_frames = nullptr; // It exists from the end of the handshake on.
    std::deque<WebSocketEvent> m_events;
    bool m_hasEnded = false;
};

WebSocketClient::Connection::Connection(const std::string& host, int port, bool isSecure)
    : m_stream(host, port, {.isSecure = isSecure})
{
    // This is only queued; it goes out in the Exchange that finds the connection open.
    m_stream.Write("GET / HTTP/1.1\r\nHost: " + Authority(host, port) +
                   "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13"
                   "\r\nSec-WebSocket-Key: " +
                   m_key + "\r\n\r\n");
}

WebSocketClient::Connection::~Connection()
{
    // This is a single attempt: what the socket does not take at once is lost.
    if (IsOpen()) {
        wslay_event_queue_close(m_frames, WSLAY_CODE_NORMAL_CLOSURE, nullptr, 0);
        Flush();
    }
    wslay_event_context_free(m_frames);
}

bool WebSocketClient::Connection::Send(std::string_view message)
{
    const wslay_event_msg frame{WSLAY_BINARY_FRAME, reinterpret_cast<const uint8_t*>(message.data()),
                                message.size()};
    // IsOpen comes first because m_frames is null until the handshake ends.
    if (!IsOpen() || wslay_event_queue_msg(m_frames, &frame) != 0)
        return false;
    Flush();
    return true;
}

std::optional<WebSocketEvent> WebSocketClient::Connection::NextEvent()
{
    // Queued events are handed out before any new polling, and also after the end.
    if (m_events.empty() && !m_hasEnded)
        Poll();
    if (m_events.empty())
        return std::nullopt;
    WebSocketEvent event = std::move(m_events.front());
    m_events.pop_front();
    return event;
}

void WebSocketClient::Connection::Poll()
{
    m_incoming += m_stream.Exchange();
    if (!m_frames)
        ReadHandshake();
    // This is a second test and not an else, because frames may have arrived right behind the
    // response head.
    if (m_frames)
        ReadFrames();
    // What arrived before the end is read first.
    if (m_stream.GetState() == ByteStream::State::Closed && (!m_frames || m_incoming.empty()))
        End(Kind::Failed, m_stream.CloseReason());
}

void WebSocketClient::Connection::ReadHandshake()
{
    const size_t end = m_incoming.find("\r\n\r\n");
    if (end == m_incoming.npos) {
        if (m_incoming.size() > longestResponseHead)
            End(Kind::Failed, "The server's response has no end");
        return;
    }
    // The head keeps the line break of its last header, which HeaderValue needs to find that line.
    // What follows the blank line already belongs to the frames.
    const std::string head = m_incoming.substr(0, end + 2);
    m_incoming.erase(0, end + 4);
    // The accept value depends on this connection's key, so a fixed or cached reply does not pass.
    if (!head.starts_with("HTTP/1.1 101") ||
        HeaderValue(head, "Sec-WebSocket-Accept") != data::ToBase64(data::Sha1(m_key + protocolGuid)))
        return End(Kind::Failed, "The server did not accept the WebSocket");

    const wslay_event_callbacks callbacks{GiveBytes, TakeBytes, GiveMask,   nullptr,
                                          nullptr,   nullptr,   TakeMessage};
    // The callbacks get this object's address back, so the connection must not move; the client
    // holds it by unique_ptr.
    if (wslay_event_context_client_init(&m_frames, &callbacks, this) != 0)
        throw std::bad_alloc();
    wslay_event_config_set_max_recv_msg_length(m_frames, maximumMessageSize);
    // Frames are read only after this, so Opened comes before any message.
    m_events.push_back({Kind::Opened});
}

void WebSocketClient::Connection::ReadFrames()
{
    // wslay reads until GiveBytes has nothing left. After a close frame it wants no more input
    // either, but TakeMessage has then already recorded Closed, and this End changes nothing.
    if (wslay_event_recv(m_frames) != 0 || !wslay_event_want_read(m_frames))
        End(Kind::Failed, "The server broke the WebSocket protocol");
    Flush(); // The library answers pings and closes by itself.
}

void WebSocketClient::Connection::Flush()
{
    wslay_event_send(m_frames);
    // The exchange that sends may also receive, so its bytes are kept for the next ReadFrames.
    m_incoming += m_stream.Exchange();
}

void WebSocketClient::Connection::End(Kind kind, std::string reason)
{
    // Only the first end is recorded; later reasons are dropped.
    if (!std::exchange(m_hasEnded, true))
        m_events.push_back({kind, std::move(reason)});
}

ssize_t WebSocketClient::Connection::GiveBytes(wslay_event_context_ptr frames, uint8_t* bytes, size_t size,
                                               int, void* self)
{
    std::string& incoming = static_cast<Connection*>(self)->m_incoming;
    // WOULDBLOCK tells wslay to pause and go on later, where another error would end the reading.
    if (incoming.empty()) {
        wslay_event_set_error(frames, WSLAY_ERR_WOULDBLOCK);
        return -1;
    }
    // At most size bytes are copied: of 5000 waiting, a request for 4096 leaves 904 for the next
    // call.
    const size_t count = incoming.copy(reinterpret_cast<char*>(bytes), size);
    incoming.erase(0, count);
    return ssize_t(count);
}

ssize_t WebSocketClient::Connection::TakeBytes(wslay_event_context_ptr, const uint8_t* bytes, size_t size,
                                               int, void* self)
{
    static_cast<Connection*>(self)->m_stream.Write({reinterpret_cast<const char*>(bytes), size});
    return ssize_t(size);
}

int WebSocketClient::Connection::GiveMask(wslay_event_context_ptr, uint8_t* bytes, size_t size, void*)
{
    // A client must mask its frames with unpredictable bytes, so without them the send has to
    // fail.
    return RAND_bytes(bytes, int(size)) == 1 ? 0 : -1;
}

void WebSocketClient::Connection::TakeMessage(wslay_event_context_ptr,
                                              const wslay_event_on_msg_recv_arg* message, void* self)
{
    auto& connection = *static_cast<Connection*>(self);
    std::string payload(message->msg, message->msg + message->msg_length);
    // Pings and pongs match none of these cases and raise no event. A close with status 1000 and
    // the reason "bye" is reported as "1000 bye".
    if (message->opcode == WSLAY_BINARY_FRAME)
        connection.m_events.push_back({Kind::Binary, std::move(payload)});
    else if (message->opcode == WSLAY_TEXT_FRAME)
        connection.m_events.push_back({Kind::Text, std::move(payload)});
    else if (message->opcode == WSLAY_CONNECTION_CLOSE) // The reason follows two bytes of status.
        connection.End(Kind::Closed, std::to_string(message->status_code) + " " + payload.erase(0, 2));
}

WebSocketClient::WebSocketClient(const std::string& host, int port, bool isSecure)
    : m_connection(std::make_unique<Connection>(host, port, isSecure))
{
}

WebSocketClient::~WebSocketClient() = default;

bool WebSocketClient::IsOpen() const
{
    return m_connection->IsOpen();
}

bool WebSocketClient::Send(std::string_view message)
{
    return m_connection->Send(message);
}

std::optional<WebSocketEvent> WebSocketClient::NextEvent()
{
    return m_connection->NextEvent();
}

}
