#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

struct pollfd;

namespace server {

using ConnectionId = int; // never reused

// Accepts TCP connections on a loopback port and moves their bytes without ever blocking.
//
// No peer can hold up the others: each pass reads a limited amount from each connection, a peer that does not
// read its answers is not read either, and the longest idle connection makes room when there are too many.
class TcpServer {
public:
    struct Handlers {
        // Handles the first request in the input and returns its size, or 0 if it has to wait.
        std::function<size_t(ConnectionId, std::string_view input)> onInput;
        std::function<void(ConnectionId)> onClosed;
    };

    // Takes another free port if the given one is 0 or in use. A connection is dropped when more than
    // longestInput bytes wait to be handled.
    TcpServer(int port, size_t longestInput, Handlers handlers);
    TcpServer(const TcpServer&) = delete;
    ~TcpServer();

    int Port() const { return m_port; }
    std::vector<ConnectionId> Connections() const;
    int PeerPort(ConnectionId id) const { return m_connections.at(id).peerPort; }
    bool IsOpen(ConnectionId id) const { return m_connections.contains(id); }
    size_t UnsentBytes(ConnectionId id) const;

    // These ignore connections that are gone. They take effect in Serve, so they never call a handler.
    bool Send(ConnectionId id, std::string_view bytes); // returns whether the connection is open
    void Close(ConnectionId id);                        // after everything is sent
    void Drop(ConnectionId id);                         // at once
    // When there are too many connections, the others are closed first.
    void Prefer(ConnectionId id);

    // Makes one pass over all connections and returns whether anything happened.
    bool Serve();
    // Appends the descriptors on which a caller can wait for the next pass.
    void ListDescriptors(std::vector<pollfd>& descriptors) const;

private:
    struct Connection {
        int socket;
        int peerPort;
        int64_t lastActive;
        std::string input{};
        std::string output{};
        bool isClosing = false;
        bool isPreferred = false;

        bool WantsInput() const;
    };

    bool Accept();
    bool Read(Connection& connection);
    bool Handle(ConnectionId id, Connection& connection);
    bool Write(Connection& connection);
    void Remove(ConnectionId id);
    void RemoveLongestIdle();

    size_t m_longestInput;
    Handlers m_handlers;
    int m_listener;
    int m_port = 0;
    bool m_isOutOfDescriptors = false;
    std::map<ConnectionId, Connection> m_connections;
    ConnectionId m_lastId = 0;
    int64_t m_activity = 0;
};

}
