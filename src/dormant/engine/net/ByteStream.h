#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine::net {

// A TCP connection, plain or inside TLS, that never blocks: it makes progress only inside Exchange. It does
// not take part in a Lockstep.
class ByteStream {
public:
    enum class State { Connecting, Open, Closed };
    enum class Family { Any, IPv4, IPv6 };
    struct Options {
        bool isSecure = false; // The server's certificate must be valid for the host.
        Family family = Family::Any;
        double timeout = 3; // The real seconds that connecting may take.
    };

    ByteStream(const std::string& host, int port, Options options);
    ~ByteStream();

    // Queues the bytes for the next Exchange.
    void Write(std::string_view bytes) { m_outgoing += bytes; }
    // Goes on connecting, sends what is queued and returns what has arrived. The call that finds the
    // connection closed still returns its last bytes.
    std::string Exchange();

    State GetState() const { return m_state; }
    const std::string& CloseReason() const { return m_closeReason; }

private:
    struct Handles;

    void ContinueConnecting();
    void Flush();
    std::string Read();
    void End(std::string reason);

    std::unique_ptr<Handles> m_handles;
    State m_state = State::Connecting;
    std::string m_outgoing;
    std::string m_closeReason;
};

// Returns the host and port as they appear in a URL, with an IPv6 host in brackets.
std::string Authority(const std::string& host, int port);

}
