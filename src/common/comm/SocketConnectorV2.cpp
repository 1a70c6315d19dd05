/*
 * Carries messages between the base connector and a TCP client. Send encodes a message and hands
 * it over at once, while incoming data and connection changes wait as events until OnUpdate takes
 * them. Take then turns each event into the matching report or dispatch of the base class.
 */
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
    // The client only says that it has refused the payload, so the reason is derived from the
    // size: above the limit it is the length, otherwise the connection.
    const std::string reason = payload.size() > SocketClient::maximumMessageSize
                                   ? Format("it has {0} bytes, and the limit is {1}", payload.size(),
                                            SocketClient::maximumMessageSize)
                                   : "the connection is closed";
    LogError(Format("Cannot send to socket: message {0}, because {1}", message.code, reason), Module::Comm);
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
        // A disconnect can carry a text, which is logged before the closing is reported.
        if (!event.data.empty())
            LogWarning(event.data, Module::Comm);
        return ReportClosed();
    case SocketEvent::Kind::Data:
        return Dispatch(event.data, event.age);
    }
}

}
