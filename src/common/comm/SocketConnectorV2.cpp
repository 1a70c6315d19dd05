#include "common/comm/SocketConnectorV2.h"

#include "common/base/Log.h"
#include "common/comm/CommandsManager.h"
#include "engine/data/Format.h"

namespace common {

using engine::net::SocketClient;
using engine::net::SocketEvent;

void SocketConnectorV2::Connect(const std::string& host, int port, ConnectCallback callback)
{
    m_host = host;
    ++m_connection;
    m_connect_callback = std::move(callback);
    m_client.Connect(host, port);
}

void SocketConnectorV2::Disconnect()
{
    m_connect_callback = {};
    m_client.Close();
}

void SocketConnectorV2::Send(const MMessage& message)
{
    const std::string payload = Encoder::Encode(message);
    if (!m_client.Send(payload))
        LogError(Format("Cannot send to socket: message {0} of {1} bytes, the limit is {2}, connected: {3}",
                        message.Code, payload.size(), SocketClient::MaximumMessageSize, IsConnected()),
                 Module::Comm);
    else if (ShowMessageDebug)
        Log(Format("SocketConnectorV2 ({0}) Message Sent: {1}", m_connection, message), Module::Comm);
}

void SocketConnectorV2::OnUpdate()
{
    while (const auto event = m_client.NextEvent())
        Take(*event);
}

void SocketConnectorV2::Take(const SocketEvent& event)
{
    // The callback may connect anew.
    switch (event.kind) {
    case SocketEvent::Kind::Connected:
        Log(Format("SocketConnectorV2 Socket ({0}) connected to: {1}", m_connection, m_host), Module::Comm);
        if (const auto callback = std::exchange(m_connect_callback, {}))
            callback(true);
        Client_connected();
        break;
    case SocketEvent::Kind::Disconnected:
        Log("Socket disconnected in SocketConnectorV2", Module::Comm);
        if (!event.data.empty())
            LogWarning(event.data, Module::Comm);
        if (const auto callback = std::exchange(m_connect_callback, {}))
            callback(false);
        break;
    case SocketEvent::Kind::Data:
        try {
            const MMessage message = Decoder::Decode(event.data);
            if (ShowMessageDebug)
                Log(Format("SocketConnectorV2 ({0}) Message Received:  {1}", m_connection, message),
                    Module::Comm);
            m_commands_manager.ExecuteCommand(message);
        } catch (const Error& error) {
            LogError(Format("Cannot read a message of {0} bytes: {1}", event.data.size(), error.what()),
                     Module::Comm);
        }
        break;
    }
}

}
