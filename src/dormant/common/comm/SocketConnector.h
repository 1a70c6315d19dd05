#pragma once

#include "common/comm/Connector.h"
#include "dormant/engine/net/ByteStream.h"

#include <optional>

namespace common {

// A connector without a thread, which frames the messages itself. It tries IPv4 first and then IPv6.
class SocketConnector final : public Connector {
public:
    using Connector::Connector;

    bool IsConnected() const override { return m_isConnected; }
    void Send(const MMessage& message) override;
    void OnUpdate() override;

    bool showRawMessage = false; // Logs the size of each frame. The bytes may hold the login token.

private:
    void Open() override;
    void Close() override;
    const char* Name() const override { return "SocketConnector"; }
    void OpenStream(engine::net::ByteStream::Family family);
    void DispatchFrames();
    void OnStreamClosed();

    std::optional<engine::net::ByteStream> m_stream;
    engine::net::ByteStream::Family m_family{};
    std::string m_incoming; // the bytes of frames that are not dispatched yet
    bool m_isConnected = false;
};

}
