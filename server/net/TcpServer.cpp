/*
 * Serves connections from this machine on non-blocking sockets, without threads. Each call of
 * Serve is one pass: it accepts clients, reads and handles the input of each connection, and then
 * writes. Send, Close and Drop only change a connection's buffer and flags; the writing step acts
 * on them and removes a connection once it is closing and has no output left. Between passes,
 * ListDescriptors tells what to wait for.
 */
#include "server/net/TcpServer.h"

#include "engine/core/Error.h"
#include "server/net/ErrorBoundary.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

namespace server {

namespace {

constexpr size_t mostConnections = 256;
constexpr size_t bytesPerPass = 16 << 10;
// A client that does not fetch its answers is not read any further, which keeps its output from
// piling up.
constexpr size_t outputThatStopsInput = 64 << 10;

// An interrupted call counts as well, since the next pass simply repeats it.
bool WouldBlock()
{
    return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR;
}

bool IsReadable(int descriptor)
{
    pollfd polled{descriptor, POLLIN, 0};
    return poll(&polled, 1, 0) > 0;
}

}

bool TcpServer::Connection::WantsInput() const
{
    return !isClosing && output.size() < outputThatStopsInput;
}

TcpServer::TcpServer(int port, size_t longestInput, Handlers handlers)
    : m_longestInput(longestInput),
      m_handlers(std::move(handlers)),
      m_listener(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    const auto isBoundTo = [&](int wanted) {
        address.sin_port = htons(uint16_t(wanted));
        return bind(m_listener, plain, size) == 0;
    };
    const int on = 1; // Otherwise the connections of an earlier server would hold the port for a minute.
    setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    // If the wanted port is taken, port 0 lets the system choose one, and getsockname tells which.
    // A socket that could not be created also ends up here, because bind fails on it.
    if ((!isBoundTo(port) && !isBoundTo(0)) || listen(m_listener, SOMAXCONN) ||
        getsockname(m_listener, plain, &size)) {
        // The destructor does not run when the constructor throws.
        close(m_listener);
        throw engine::Error("No port is free");
    }
    m_port = ntohs(address.sin_port);
}

TcpServer::~TcpServer()
{
    for (const auto& [id, connection] : m_connections)
        close(connection.socket);
    close(m_listener);
}

// Serve loops over this copy because it removes connections on the way.
std::vector<ConnectionId> TcpServer::Connections() const
{
    std::vector<ConnectionId> ids;
    for (const auto& [id, connection] : m_connections)
        ids.push_back(id);
    return ids;
}

size_t TcpServer::UnsentBytes(ConnectionId id) const
{
    const auto found = m_connections.find(id);
    return found == m_connections.end() ? 0 : found->second.output.size();
}

// True means only that the bytes are queued; a later Serve sends them.
bool TcpServer::Send(ConnectionId id, std::string_view bytes)
{
    const auto found = m_connections.find(id);
    if (found == m_connections.end() || found->second.isClosing)
        return false;
    found->second.output += bytes;
    return true;
}

// Output that is queued already is still sent before the connection goes.
void TcpServer::Close(ConnectionId id)
{
    if (const auto found = m_connections.find(id); found != m_connections.end())
        found->second.isClosing = true;
}

// The connection is only marked, because handlers may call this while Serve loops over the map.
void TcpServer::Drop(ConnectionId id)
{
    if (const auto found = m_connections.find(id); found != m_connections.end()) {
        found->second.isClosing = true;
        found->second.output.clear();
    }
}

void TcpServer::Prefer(ConnectionId id)
{
    if (const auto found = m_connections.find(id); found != m_connections.end())
        found->second.isPreferred = true;
}

bool TcpServer::Serve()
{
    bool isActive = Accept();
    for (auto& [id, connection] : m_connections) {
        isActive |= Read(connection);
        isActive |= Handle(id, connection);
    }
    // Handlers also write to other connections than their own, so writing comes last.
    for (const ConnectionId id : Connections()) {
        Connection& connection = m_connections.at(id);
        isActive |= Write(connection);
        if (connection.isClosing && connection.output.empty()) {
            Remove(id);
            isActive = true;
        }
    }
    return isActive;
}

void TcpServer::ListDescriptors(std::vector<pollfd>& descriptors) const
{
    // A listener that cannot accept stays readable, and waiting on it would spin.
    if (!m_isOutOfDescriptors)
        descriptors.push_back({m_listener, POLLIN, 0});
    for (const auto& [id, connection] : m_connections) {
        const int events = (connection.WantsInput() ? POLLIN : 0) | (connection.output.empty() ? 0 : POLLOUT);
        descriptors.push_back({connection.socket, short(events), 0});
    }
}

bool TcpServer::Accept()
{
    // The limit ensures that every connection is served at least once before it can count as idle.
    size_t accepted = 0;
    // That makes 64 new connections a pass; further clients wait in the listener's queue.
    for (; accepted < mostConnections / 4 && IsReadable(m_listener); ++accepted) {
        sockaddr_in peer{};
        socklen_t size = sizeof peer;
        const int socket =
            accept4(m_listener, reinterpret_cast<sockaddr*>(&peer), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
        const bool lacksDescriptor = socket < 0 && (errno == EMFILE || errno == ENFILE);
        // While there are connections, closing one can free a descriptor, so the listener is left
        // out of the waiting only when there are none.
        m_isOutOfDescriptors = lacksDescriptor && m_connections.empty();
        if (socket < 0) {
            // The freed descriptor serves the next pass. If this pass has accepted anyone, nobody
            // is removed yet, so that the newcomers are served first.
            if (lacksDescriptor && accepted == 0 && !m_connections.empty())
                RemoveLongestIdle();
            break;
        }
        if (m_connections.size() >= mostConnections)
            RemoveLongestIdle();
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        // Ids count up and are not reused, so a late answer to a closed connection cannot reach
        // another client. Activity is a counter, too, which is enough to order connections by
        // their last use.
        m_connections.emplace(++m_lastId, Connection{socket, ntohs(peer.sin_port), ++m_activity});
    }
    return accepted > 0;
}

bool TcpServer::Read(Connection& connection)
{
    if (!connection.WantsInput())
        return false;
    char bytes[bytesPerPass];
    // One call a pass, with at most 16 KB, keeps a busy client from holding up the others.
    const ssize_t count = recv(connection.socket, bytes, sizeof bytes, 0);
    if (count < 0 && WouldBlock())
        return false;
    // Zero means that the client has finished sending. Either way no more input is handled, but
    // queued output is still written.
    if (count > 0)
        connection.input.append(bytes, size_t(count));
    else
        connection.isClosing = true;
    connection.lastActive = ++m_activity;
    return true;
}

bool TcpServer::Handle(ConnectionId id, Connection& connection)
{
    size_t handled = 0;
    const bool isComplete = RunGuarded([&] {
        // The condition is checked before each request, as the handler may have closed the
        // connection or filled its output.
        while (connection.WantsInput() && handled < connection.input.size()) {
            const size_t size = m_handlers.onInput(id, std::string_view(connection.input).substr(handled));
            // The handler needs more input, so the rest is kept until the next bytes arrive.
            if (size == 0)
                break;
            handled += size;
        }
    });
    connection.input.erase(0, handled);
    // The limit applies to what is left after handling, so many short requests may exceed it
    // together. An exception in the handler ends the connection, too.
    if (!isComplete || connection.input.size() > m_longestInput)
        Drop(id);
    return handled > 0;
}

bool TcpServer::Write(Connection& connection)
{
    if (connection.output.empty())
        return false;
    // Without MSG_NOSIGNAL, writing to a connection that the client has closed would raise SIGPIPE
    // and end the process by default.
    const ssize_t count =
        send(connection.socket, connection.output.data(), connection.output.size(), MSG_NOSIGNAL);
    if (count < 0 && WouldBlock())
        return false;
    connection.isClosing |= count < 0;
    // A partial send keeps the rest for the next pass. After an error all output goes, or Serve
    // would not remove the connection.
    connection.output.erase(0, count < 0 ? std::string::npos : size_t(count));
    return true;
}

void TcpServer::Remove(ConnectionId id)
{
    close(m_connections.at(id).socket);
    m_connections.erase(id);
    // The connection is gone by now, so a Send to it from onClosed returns false.
    RunGuarded([&] { m_handlers.onClosed(id); });
}

void TcpServer::RemoveLongestIdle()
{
    // Preference outweighs activity: (false, 90) sorts before (true, 5), so a preferred connection
    // goes only if there is no other kind.
    const auto importance = [](const auto& entry) {
        return std::pair(entry.second.isPreferred, entry.second.lastActive);
    };
    Remove(std::ranges::min_element(m_connections, {}, importance)->first);
}

}
