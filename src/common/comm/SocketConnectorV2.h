#pragma once

#include "common/comm/Codec.h"
#include "engine/core/Event.h"
#include "engine/net/SocketClient.h"

#include <functional>
#include <string>

namespace common {

class CommandsManager;

// Sends messages to the game server, and hands received ones to the CommandsManager once a frame.
class SocketConnectorV2 {
public:
    using ConnectCallback = std::function<void(bool success)>;

    explicit SocketConnectorV2(CommandsManager& commands) : m_commands_manager(commands) {}

    // Ends an earlier connection, whose callback is forgotten.
    void Connect(const std::string& host, int port, ConnectCallback callback);
    void Disconnect();
    bool IsConnected() const { return m_client.IsConnected(); }
    // A message that can't be sent is logged and dropped.
    void Send(const MMessage& message);
    void OnUpdate();

    Event<> Client_connected; // after the callback

    bool ShowMessageDebug = true; // each message goes into the log

private:
    void Take(const engine::net::SocketEvent& event);

    CommandsManager& m_commands_manager;
    engine::net::SocketClient m_client;
    std::string m_host;
    int m_connection = 0; // tells the connections apart in the log
    ConnectCallback m_connect_callback;
};

}
