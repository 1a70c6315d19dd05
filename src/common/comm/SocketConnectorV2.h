/*
 * Binds the base connector's operations to one TCP client: opening and closing pass straight
 * through with the base's host and port, and what the client receives is handled when OnUpdate
 * runs.
 */
#pragma once

#include "common/comm/Connector.h"
#include "engine/net/SocketClient.h"

namespace common {

// The game's connector: length-prefixed messages over the engine's threaded TCP client.
class SocketConnectorV2 final : public Connector {
public:
    using Connector::Connector;

    bool IsConnected() const override { return m_client.IsConnected(); }
    void Send(const MMessage& message) override;
    void OnUpdate() override;

private:
    void Open() override { m_client.Connect(m_host, m_port); }
    void Close() override { m_client.Close(); }
    const char* Name() const override { return "SocketConnectorV2"; }
    void Take(const engine::net::SocketEvent& event);

    engine::net::SocketClient m_client;
};

}
