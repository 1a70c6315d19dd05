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
};

// A TCP connection that carries messages: each is two bytes of length, high byte first, and that many
// bytes. All waiting is done by a thread of its own; the game reads what happened when it likes.
class SocketClient {
public:
    static constexpr size_t MaximumMessageSize = 0xFFFF;

    SocketClient() = default;
    SocketClient(const SocketClient&) = delete;
    SocketClient& operator=(const SocketClient&) = delete;
    ~SocketClient() { Close(); }

    // Ends in a connected event, or in a disconnected one.
    void Connect(std::string host, int port);

    // Sends what still waits, as far as that takes no time. Events not read yet are gone.
    void Close();

    // False if the message is lost: not connected, or too long.
    bool Send(std::string_view message);

    bool IsConnected() const;
    std::optional<SocketEvent> NextEvent();

private:
    class Connection;

    std::shared_ptr<Connection> m_connection;
};

}
