#pragma once

#include "common/comm/Connector.h"
#include "dormant/engine/net/WebSocketClient.h"

namespace common {

// A connector that carries each message as one binary WebSocket message, without a length in front.
class WSConnector final : public Connector {
public:
    // Only a server on this machine should be reached without TLS.
    explicit WSConnector(CommandsManager& commands, bool isSecure = true)
        : Connector(commands), m_isSecure(isSecure)
    {
    }

    bool IsConnected() const override { return m_socket && m_socket->IsOpen(); }
    void Send(const MMessage& message) override;
    void OnUpdate() override;

private:
    void Open() override;
    void Close() override;
    const char* Name() const override { return "WSConnector"; }
    void Take(const engine::net::WebSocketEvent& event);
    void End();

    bool m_isSecure;
    std::optional<engine::net::WebSocketClient> m_socket;
    std::optional<double> m_deadline; // in real time, while the socket is not open yet
};

}
