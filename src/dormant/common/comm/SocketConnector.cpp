/*
 * Carries messages over a plain byte stream, each behind a two-byte length. Opening only starts
 * the attempt; OnUpdate must then be called repeatedly to notice the connection, collect bytes,
 * dispatch complete frames and handle the end of the stream. A failed IPv4 attempt is followed by
 * an IPv6 one, and closing is reported only after that fails too or an established connection
 * ends.
 */
#include "dormant/common/comm/SocketConnector.h"

#include "common/base/Log.h"
#include "dormant/common/base/ByteUtils.h"
#include "engine/data/Format.h"

namespace common {

using engine::net::ByteStream;

namespace {

constexpr size_t lengthSize = 2;

}

void SocketConnector::Open()
{
    Log(Format("Connecting to {0}:{1}...", m_host, m_port), Module::Comm);
    OpenStream(ByteStream::Family::IPv4);
}

void SocketConnector::OpenStream(ByteStream::Family family)
{
    m_family = family;
    m_stream.emplace(m_host, m_port, ByteStream::Options{.family = family});
}

void SocketConnector::Close()
{
    m_stream.reset();
    m_incoming.clear();
    m_isConnected = false;
}

void SocketConnector::Send(const MMessage& message)
{
    if (!m_isConnected)
        return LogError("Cannot send to socket: it is not connected", Module::Comm);
    try {
        const std::string frame = ByteUtils::AddLength(Encoder::Encode(message));
        if (showRawMessage)
            Log(Format("Sending a frame of {0} bytes", frame.size()), Module::Comm);
        m_stream->Write(frame);
    } catch (const Error& error) {
        return LogError(Format("Cannot send to socket: {0}", error.what()), Module::Comm);
    }
    // Bytes that arrive during a send are only stored here; DispatchFrames hands them out.
    m_incoming += m_stream->Exchange();
    ReportSent(message);
}

void SocketConnector::OnUpdate()
{
    if (!m_stream)
        return;
    // Handlers called below may close or replace the stream. The copy lets the last check notice
    // this before it touches the stream.
    const int connection = m_connection;
    m_incoming += m_stream->Exchange();
    // Received bytes also prove a connection, even if the stream has already closed again by this
    // poll.
    if (!m_isConnected && (m_stream->GetState() == ByteStream::State::Open || !m_incoming.empty())) {
        m_isConnected = true;
        Log("Socket connected to: " + m_host, Module::Comm);
        ReportConnected();
    }
    // Runs before the check for a closed stream, so that complete frames sent just before the end
    // are still delivered.
    DispatchFrames();
    if (connection == m_connection && m_stream->GetState() == ByteStream::State::Closed)
        OnStreamClosed();
}

// A handler that disconnects empties the buffer, which ends the loop.
void SocketConnector::DispatchFrames()
{
    while (m_incoming.size() >= lengthSize) {
        // The high byte comes first: 0x01 0x2C is a payload of 300 bytes. The casts keep bytes
        // above 127 from becoming negative.
        const size_t length = size_t(uint8_t(m_incoming[0]) << 8 | uint8_t(m_incoming[1]));
        // An incomplete frame stays in the buffer, length included, until a later update brings
        // the rest.
        if (m_incoming.size() < lengthSize + length)
            return;
        const std::string payload = m_incoming.substr(lengthSize, length);
        // The frame leaves the buffer before its handler runs, since the handler may clear the
        // buffer or add to it.
        m_incoming.erase(0, lengthSize + length);
        if (showRawMessage)
            Log(Format("Received a frame of {0} bytes", lengthSize + length), Module::Comm);
        Dispatch(payload);
    }
}

void SocketConnector::OnStreamClosed()
{
    if (m_isConnected) {
        Log("Socket disconnected", Module::Comm);
    } else if (m_family == ByteStream::Family::IPv4) {
        Log("Trying to connect to IpV6 network...", Module::Comm);
        // Returns without reporting, as the attempt is still going on. The remembered family makes
        // this happen only once per opening.
        return OpenStream(ByteStream::Family::IPv6);
    } else {
        LogError("Cannot connect socket: " + m_stream->CloseReason(), Module::Comm);
    }
    // Closes before reporting, so that listeners find the connector disconnected and a connection
    // they open is not torn down here.
    Close();
    ReportClosed();
}

}
