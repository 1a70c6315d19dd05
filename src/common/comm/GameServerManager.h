#pragma once

#include "common/comm/CommandsManager.h"
#include "common/comm/SocketConnectorV2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <optional>
#include <string>

namespace common {

// The connection to the game server, on which every match is played. It pings the server every second, and
// reconnects when the answers stop or the connection is closed.
class GameServerManager : public Component,
                          public SingleInstance<GameServerManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(GameServerManager)

public:
    using ConnectCallback = Connector::ConnectCallback;

    Event<> SlowConnectionEvent;         // each second without an answer, from the third on
    Event<bool> SocketDisconnectedEvent; // still trying to reconnect?
    Event<> SocketReconnectedEvent;

    struct Address {
        std::string host;
        int port;
    };
    static Address ServerAddress();

    // Replaces an existing connection. The callback runs in a later frame, and not at all after Disconnect.
    void Connect(ConnectCallback callback);
    // Also ends the attempts to reconnect.
    void Disconnect();
    void TryReconnecting(); // up to three times
    // For testers: closes the socket as a failing network would, so that the keep-alive notices it.
    void SimulateDisconnectEditor() { m_connector.Disconnect(); }
    void FixHostNameForReconnect() { m_connector.ModifyHostName(true); }
    void Send(const MMessage& message) { m_connector.Send(message); }

    bool IsAttemptingToReconnect() const { return m_connectAttempts > 0; }
    // From an attempt to reconnect until SocketReconnectedEvent. The server knows nothing of a new
    // connection.
    bool IsResuming() const { return IsAttemptingToReconnect() || m_reconnect.IsRunning(); }
    CommandsManager& GetCommandsManager() { return m_commandsManager; }

    bool connected = false;

protected:
    void OnCreated() override;
    void OnFrame() override { m_connector.OnUpdate(); }

    virtual void RegisterCommands();
    virtual void HandleLoggedOutOrConnectedFromAnotherDevice();
    virtual void HandleServerShutDown();
    virtual void HandleLoggedOutOrConnectedFromS2SError();

private:
    void Open(ConnectCallback callback);
    void Close();
    void OnConnected();
    void OnConnectionLost();
    void OnAnswered();
    void OnReconnectEnded(bool success);
    void OnErrorReceived(const std::string& errorCode);
    Routine CheckConnection();
    Routine ReconnectLater();
    Routine TellReconnected();

    CommandsManager m_commandsManager;
    SocketConnectorV2 m_connector{m_commandsManager};

    Routine m_check;
    std::optional<double> m_echoSentTime; // of the unanswered ping
    Routine m_reconnect;
    int m_connectAttempts = 0;
};

}
