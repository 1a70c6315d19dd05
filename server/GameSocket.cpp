/*
 * Runs a loopback TCP server on one thread, which alone accepts, reads and writes. Other threads
 * only change shared state under m_mutex (a connection's output, its closing flag, the timed
 * actions) and then call Wake, so that the sleeping poll starts over with it. Each pass of Run
 * accepts first, then runs due actions, then serves the sockets that poll reported. Callbacks and
 * actions run on that thread with the mutex free, so they can call Send, Close or After.
 */
#include "server/GameSocket.h"

#include "engine/core/Error.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <vector>

namespace server {

namespace {

constexpr size_t headerSize = 2;
constexpr size_t longestPayload = 0xFFFF;

bool WouldWait()
{
    return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR;
}

}

GameSocket::GameSocket(Events events)
    : m_events(std::move(events)),
      m_listener(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)),
      m_wake(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    // The port stays 0, so the system picks a free one, and getsockname reads it back.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    if (m_wake < 0 || bind(m_listener, plain, size) || listen(m_listener, SOMAXCONN) ||
        getsockname(m_listener, plain, &size))
        throw engine::Error("No port is free");
    m_port = ntohs(address.sin_port);
    m_thread = std::thread([this] { Run(); });
}

GameSocket::~GameSocket()
{
    // Set before the wake, or the thread could use up the wake, see no end and sleep on. Output
    // that is still unsent is dropped, and onClosed is not called for the lines closed here.
    m_isEnding = true;
    Wake();
    m_thread.join();
    for (const auto& [line, connection] : m_connections)
        close(connection.socket);
    close(m_listener);
    close(m_wake);
}

void GameSocket::Send(Line line, std::string_view payload)
{
    if (payload.size() > longestPayload)
        throw engine::Error("A message is too long for its frame");
    {
        const std::lock_guard lock(m_mutex);
        const auto found = m_connections.find(line);
        if (found == m_connections.end())
            return;
        std::string& out = found->second.out;
        // A payload of 300 bytes is 0x012C, so the bytes 1 and 44 go first.
        out += char(payload.size() >> 8);
        out += char(payload.size() & 0xFF);
        out += payload;
    }
    Wake();
}

void GameSocket::Close(Line line)
{
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_connections.find(line); found != m_connections.end())
            found->second.isClosing = true;
    }
    Wake();
}

void GameSocket::SendToAll(const std::string& payload)
{
    ForAll([this, payload](Line line) { Send(line, payload); });
}

void GameSocket::CloseAll()
{
    ForAll([this](Line line) { Close(line); });
}

// The thread does it, since it may have connections to accept yet.
void GameSocket::ForAll(std::function<void(Line)> action)
{
    After({}, [this, action = std::move(action)] {
        // Gathered first, because Send and Close lock m_mutex themselves and would hang if it were
        // held here.
        std::vector<Line> lines;
        {
            const std::lock_guard lock(m_mutex);
            for (const auto& [line, connection] : m_connections)
                lines.push_back(line);
        }
        std::ranges::for_each(lines, action);
    });
}

void GameSocket::After(std::chrono::milliseconds delay, std::function<void()> action)
{
    {
        const std::lock_guard lock(m_mutex);
        m_due.emplace(Clock::now() + delay, std::move(action));
    }
    Wake();
}

void GameSocket::Wake()
{
    eventfd_write(m_wake, 1);
}

void GameSocket::Run()
{
    while (!m_isEnding) {
        // The first two places are fixed, so lines[i] belongs to polled[i + 2].
        std::vector<pollfd> polled{{m_wake, POLLIN, 0}, {m_listener, POLLIN, 0}};
        std::vector<Line> lines;
        {
            const std::lock_guard lock(m_mutex);
            for (const auto& [line, connection] : m_connections) {
                const bool isWriting = !connection.out.empty() || connection.isClosing;
                polled.push_back({connection.socket, short(isWriting ? POLLIN | POLLOUT : POLLIN), 0});
                lines.push_back(line);
            }
        }
        poll(polled.data(), polled.size(), Wait());
        eventfd_t ignored;
        // Emptied before the state is looked at: a wake that comes later makes the next poll
        // return at once.
        eventfd_read(m_wake, &ignored);
        while (Accept())
            continue;
        RunDue();
        for (size_t i = 0; i < lines.size() && !m_isEnding; ++i)
            if (polled[i + 2].revents)
                Serve(lines[i]);
    }
}

// Until the next action is due, in milliseconds.
int GameSocket::Wait()
{
    using namespace std::chrono;
    const std::lock_guard lock(m_mutex);
    if (m_due.empty())
        return -1;
    // Rounded up, since 0.4 ms cut to 0 would make the loop spin until the action is due. An
    // overdue one gives 0, and one in five minutes gives 60000.
    return int(
        std::clamp<int64_t>(ceil<milliseconds>(m_due.begin()->first - Clock::now()).count(), 0, 60'000));
}

void GameSocket::RunDue()
{
    while (!m_isEnding) {
        std::unique_lock lock(m_mutex);
        if (m_due.empty() || m_due.begin()->first > Clock::now())
            return;
        // Taken out under the lock but called without it, so the action can enter others.
        const auto action = m_due.extract(m_due.begin()).mapped();
        lock.unlock();
        action();
    }
}

bool GameSocket::Accept()
{
    const int socket = accept4(m_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0)
        return false;
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    const std::lock_guard lock(m_mutex);
    // Numbers from a counter are not reused as descriptors are, so a late Send cannot reach a
    // newer connection.
    m_connections.emplace(++m_lastLine, Connection{socket});
    return true;
}

void GameSocket::Serve(Line line)
{
    std::vector<std::string> frames;
    bool isOpen;
    {
        const std::lock_guard lock(m_mutex);
        Connection& connection = m_connections.at(line);
        isOpen = Read(connection);
        // The bytes 0, 2, 'a', 'b', 0 give the frame "ab" and leave one byte, which waits for the
        // rest of its header.
        for (std::string& in = connection.in; in.size() >= headerSize;) {
            const size_t size = size_t(uint8_t(in[0])) << 8 | uint8_t(in[1]);
            if (in.size() < headerSize + size)
                break;
            frames.push_back(in.substr(headerSize, size));
            in.erase(0, headerSize + size);
        }
        // A closing line ends only when its output is empty; one whose peer is gone ends at once.
        isOpen = isOpen && Write(connection) && !(connection.isClosing && connection.out.empty());
        if (!isOpen) {
            close(connection.socket);
            m_connections.erase(line);
        }
    }
    // Frames that came with the end are still delivered, before onClosed; answers to them find no
    // line and are dropped.
    for (const std::string& frame : frames)
        m_events.onFrame(line, frame);
    if (!isOpen)
        m_events.onClosed(line);
}

// False once the other side is gone.
bool GameSocket::Read(Connection& connection)
{
    char bytes[16384];
    ssize_t count;
    while ((count = recv(connection.socket, bytes, sizeof bytes, 0)) > 0)
        connection.in.append(bytes, size_t(count));
    return count < 0 && WouldWait();
}

bool GameSocket::Write(Connection& connection)
{
    while (!connection.out.empty()) {
        // MSG_NOSIGNAL turns a write to a gone peer into an error instead of a signal that ends
        // the process.
        const ssize_t count =
            send(connection.socket, connection.out.data(), connection.out.size(), MSG_NOSIGNAL);
        if (count < 0)
            return WouldWait();
        connection.out.erase(0, size_t(count));
    }
    return true;
}

}
