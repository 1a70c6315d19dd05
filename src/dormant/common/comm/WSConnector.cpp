/*
 * Sends and receives messages through a WebSocket that is polled from OnUpdate. Open starts the
 * socket and a two-second deadline, which the opened event removes. A close, a failure and a
 * missed deadline all go through End, which drops the socket and the deadline before it reports.
 */
#include "dormant/common/comm/WSConnector.h"

#include "common/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/data/Format.h"

namespace common {

using engine::net::WebSocketEvent;

namespace {

constexpr double secondsToOpen = 2;

}

void WSConnector::Open()
{
    m_socket.emplace(m_host, m_port, m_isSecure);
    m_deadline = Clock::RealNow() + secondsToOpen;
}

void WSConnector::Close()
{
    m_socket.reset();
    m_deadline.reset();
}

void WSConnector::Send(const MMessage& message)
{
    if (m_socket && m_socket->Send(Encoder::Encode(message)))
        ReportSent(message);
    else
        LogError(Format("Trying to send message on a closed web socket. Message: {0}", message),
                 Module::Comm);
}

void WSConnector::OnUpdate()
{
    // Tests the socket again in each round, because an event or its handler may have closed it.
    while (const auto event = m_socket ? m_socket->NextEvent() : std::nullopt)
        Take(*event);
    // Checked after the events, so a socket whose opening was waiting in the queue is not timed
    // out.
    if (m_deadline && Clock::RealNow() >= *m_deadline) {
        LogError("WebSocket was unable to connect!", Module::Comm);
        End();
    }
}

void WSConnector::Take(const WebSocketEvent& event)
{
    switch (event.kind) {
    case WebSocketEvent::Kind::Opened:
        m_deadline.reset();
        Log(Format("WebSocket connected to {0}:{1}", m_host, m_port), Module::Comm);
        return ReportConnected();
    case WebSocketEvent::Kind::Binary:
        return Dispatch(event.data);
    case WebSocketEvent::Kind::Text:
        // Logs the message and drops it; the connection stays open.
        return LogError("WebSocket text messages are not supported", Module::Comm);
    case WebSocketEvent::Kind::Closed:
        Log("WebSocket disconnected: " + event.data, Module::Comm);
        return End();
    case WebSocketEvent::Kind::Failed:
        LogError("WebSocket Error : " + event.data, Module::Comm);
        return End();
    }
}

void WSConnector::End()
{
    // Resetting first keeps the deadline from firing again, and spares a connection that a
    // listener opens during the report.
    Close();
    ReportClosed();
}

}
