#include "common/comm/SocketConnectorV2.h"

#include "common/base/Log.h"
#include "engine/data/Format.h"

namespace common {

using engine::net::SocketClient;
using engine::net::SocketEvent;

void SocketConnectorV2::Send(const MMessage& message)
{
    const std::string payload = Encoder::Encode(message);
    if (m_client.Send(payload))
        return ReportSent(message);
    LogError(Format("Cannot send to socket: message {0} of {1} bytes, the limit is {2}, connected: {3}",
                    message.code, payload.size(), SocketClient::maximumMessageSize, IsConnected()),
             Module::Comm);
}

void SocketConnectorV2::OnUpdate()
{
    while (const auto event = m_client.NextEvent())
        Take(*event);
}

void SocketConnectorV2::Take(const SocketEvent& event)
{
    switch (event.kind) {
    case SocketEvent::Kind::Connected:
        Log(Format("Connection {0} to {1} is open", m_connection, m_host), Module::Comm);
        return ReportConnected();
    case SocketEvent::Kind::Disconnected:
        Log("Socket disconnected in SocketConnectorV2", Module::Comm);
        if (!event.data.empty())
            LogWarning(event.data, Module::Comm);
        return ReportClosed();
    case SocketEvent::Kind::Data:
        return Dispatch(event.data, event.age);
    }
}

}
