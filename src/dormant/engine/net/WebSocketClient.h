#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine::net {

struct WebSocketEvent {
    enum class Kind { Opened, Binary, Text, Closed, Failed };

    Kind kind;
    std::string data{}; // the message, or why the connection ended
};

// One WebSocket connection (RFC 6455). It never blocks, and makes progress only while its events are read.
// The last event is Closed or Failed. It does not take part in a Lockstep.
class WebSocketClient {
public:
    // A longer message from the server ends the connection.
    static constexpr size_t maximumMessageSize = 1 << 20;

    WebSocketClient(const std::string& host, int port, bool isSecure);
    // Sends a close frame if it can do so without blocking.
    ~WebSocketClient();

    bool IsOpen() const;
    // Sends one binary message. Returns false unless the connection is open.
    bool Send(std::string_view message);
    std::optional<WebSocketEvent> NextEvent();

private:
    class Connection;

    std::unique_ptr<Connection> m_connection;
};

}
