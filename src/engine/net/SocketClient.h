#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine::net {

struct SocketEvent {
    enum class Kind { Connected, Data, Disconnected };

    Kind kind;
    std::string data; // the message, or why the connection ended
    double age = 0;   // in seconds, since it arrived
};

// A TCP connection that carries messages, each with a two-byte big-endian length in front. All blocking calls
// run on a thread of its own, and the game polls for events.
class SocketClient {
public:
    static constexpr size_t maximumMessageSize = 0xFFFF;

    SocketClient() = default;
    SocketClient(const SocketClient&) = delete;
    SocketClient& operator=(const SocketClient&) = delete;
    ~SocketClient() { Close(); }

    // The result is a connected or a disconnected event.
    void Connect(std::string host, int port);

    // Sends the pending messages as far as it can without blocking. Unread events are discarded.
    void Close();

    // Returns false, and drops the message, if there is no connection or the message is too long.
    bool Send(std::string_view message);

    bool IsConnected() const;
    std::optional<SocketEvent> NextEvent();

private:
    class Connection;

    std::shared_ptr<Connection> m_connection;
};

}
