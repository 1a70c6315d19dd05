/*
 * Carries length-prefixed messages over TCP, with a Connection that the client shares with a
 * detached thread or, in lockstep, with a channel. Send queues bytes and signals an eventfd; the
 * other side writes them, reads the socket, cuts the stream into messages and queues these as
 * events for NextEvent. A mutex guards both queues and the flags. Closing only sets a flag, which
 * the thread sees on its next pass.
 */
#include "engine/net/SocketClient.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/net/Lockstep.h"

#include <cerrno>
#include <chrono>
#include <deque>
#include <fcntl.h>
#include <mutex>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace engine::net {

namespace {

constexpr int millisecondsForOneAddress = 5000;
constexpr int millisecondsToSayGoodbye = 1000;
constexpr const char* closedByPeer = "The other side closed the connection";

class Descriptor {
public:
    explicit Descriptor(int number = -1) : m_number(number) {}
    Descriptor(Descriptor&& other) noexcept : m_number(std::exchange(other.m_number, -1)) {}
    // The argument is taken by value, so the old descriptor ends up in `other` and is closed with
    // it. Assigning Descriptor() therefore closes the socket.
    Descriptor& operator=(Descriptor other)
    {
        std::swap(m_number, other.m_number);
        return *this;
    }
    ~Descriptor()
    {
        if (m_number >= 0)
            close(m_number);
    }
    operator int() const { return m_number; }

private:
    int m_number;
};

// In lockstep, the game's clock is the only one.
double SecondsNow()
{
    if (Lockstep::Current())
        return Clock::RealNow();
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

[[noreturn]] void Fail(int error)
{
    throw Error(std::generic_category().message(error));
}

}

// Shared by the client and its thread. The thread is never joined, because a name lookup can take long and
// can't be interrupted.
class SocketClient::Connection {
public:
    void Run(const std::string& host, int port);
    void End(const std::string& reason) { Raise(SocketEvent::Kind::Disconnected, reason); }
    // Replaces Run in lockstep. Returns false once the connection has ended.
    bool Settle(const std::string& host, int port, Lockstep::Server& server, Lockstep::Traffic traffic);
    void Close();
    bool Send(std::string_view message);
    bool IsConnected() const;
    std::optional<SocketEvent> NextEvent();

private:
    void Open(const std::string& host, int port);
    void OpenAddress(const addrinfo& address);
    void Exchange();
    bool CatchUp(Lockstep::Server& server);
    int LocalPort() const;
    void SayGoodbye();
    bool Write();
    bool Read();
    void TakeMessages();
    void Raise(SocketEvent::Kind kind, std::string data = {});
    bool IsClosed() const;

    // A signal stays pending until it is read, so one that comes just before a poll is not lost.
    // It must not block, because Exchange reads it even when only the socket has woken the poll.
    const Descriptor m_wake{eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)};
    Descriptor m_socket; // only the thread uses it and the received data
    std::string m_incoming;
    int m_messagesReceived = 0;
    int m_localPort = 0; // in lockstep, once it is open

    mutable std::mutex m_mutex; // guards all below
    struct Arrival {
        double time;
        SocketEvent event;
    };
    std::deque<Arrival> m_arrivals;
    std::string m_outgoing;
    // Counts messages when they are queued, not when they are written, so CatchUp goes on until
    // the server has received those still waiting here.
    int m_messagesSent = 0;
    bool m_isConnected = false;
    bool m_isClosed = false;
};

// Connected must be raised before Exchange, since Send refuses messages until then. An Error from
// either step becomes the reason in the final event, and the socket is closed before that event is
// queued.
void SocketClient::Connection::Run(const std::string& host, int port)
{
    std::string reason = closedByPeer;
    try {
        Open(host, port);
        Raise(SocketEvent::Kind::Connected);
        Exchange();
    } catch (const Error& error) {
        reason = error.what();
    }
    m_socket = Descriptor();
    End(reason);
}

bool SocketClient::Connection::Settle(const std::string& host, int port, Lockstep::Server& server,
                                      Lockstep::Traffic traffic)
{
    const bool isDropped = traffic == Lockstep::Traffic::Drop;
    // A connection that was never opened ends here without touching the network and without an
    // event.
    if (m_localPort == 0 && (isDropped || IsClosed()))
        return false;
    std::string reason = closedByPeer;
    try {
        if (m_localPort == 0) {
            Open(host, port);
            m_localPort = LocalPort();
            Raise(SocketEvent::Kind::Connected);
        }
        // Dropped traffic skips CatchUp, so queued messages are lost. After Close, CatchUp still
        // runs once and delivers them before the socket is closed below.
        if (!isDropped && CatchUp(server) && !IsClosed())
            return true;
    } catch (const Error& error) {
        reason = error.what();
    }
    m_socket = Descriptor();
    // Waits until the server has noticed the end too, so that no trace of this connection is left
    // for a later Settle.
    server.ServeUntil([&] { return !server.ConnectionFrom(m_localPort); });
    End(reason);
    return false;
}

// Exchanges messages until both sides have them all. Returns false if the server closes the connection.
bool SocketClient::Connection::CatchUp(Lockstep::Server& server)
{
    bool isOpen = true;
    server.ServeUntil([&] {
        const auto state = server.ConnectionFrom(m_localPort);
        // Both directions must agree: after two calls of Send, the server must have counted two
        // messages received, and each message it has sent must have been taken here. Until the
        // server has accepted the connection there is no state, and the exchange goes on.
        if (state && state->messagesReceived == m_messagesSent && state->messagesSent == m_messagesReceived)
            return true;
        Write();
        isOpen = Read();
        return !isOpen;
    });
    return isOpen;
}

// The server sees this number as the port of its peer, which is how ConnectionFrom finds the
// connection.
int SocketClient::Connection::LocalPort() const
{
    sockaddr_in6 address{}; // the port lies at the same offset in both address families
    socklen_t size = sizeof address;
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin6_port);
}

// Tries the addresses in the order of the lookup until one connects. The error of the last one is
// passed on; after Close, the current error is passed on at once and no further address is tried.
void SocketClient::Connection::Open(const std::string& host, int port)
{
    addrinfo wanted{};
    // Without a socket type, the lookup would list the same address several times, once for each
    // type.
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found))
        throw Error(gai_strerror(error));
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> addresses(found, freeaddrinfo);

    for (const addrinfo* address = found; address; address = address->ai_next) {
        try {
            OpenAddress(*address);
            return;
        } catch (const Error&) {
            if (!address->ai_next || IsClosed())
                throw;
        }
    }
}

void SocketClient::Connection::OpenAddress(const addrinfo& address)
{
    m_socket = Descriptor(socket(address.ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    int on = 1;
    // Small messages go out at once instead of waiting for earlier data to be acknowledged.
    setsockopt(m_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    if (connect(m_socket, address.ai_addr, address.ai_addrlen) == 0)
        return;
    if (errno != EINPROGRESS)
        Fail(errno);

    // Send refuses messages before the connection is open, so only Close can signal m_wake here.
    // It ends the wait early with no event on the socket, which then counts as a time-out.
    pollfd waits[] = {{m_socket, POLLOUT, 0}, {m_wake, POLLIN, 0}};
    poll(waits, 2, millisecondsForOneAddress);
    if (!waits[0].revents)
        Fail(ETIMEDOUT);
    // A refused connection also ends the poll, so only SO_ERROR tells whether the attempt
    // succeeded.
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(m_socket, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error)
        Fail(error);
}

void SocketClient::Connection::Exchange()
{
    while (true) {
        // Must be read before Write. A message queued before Close is then certain to be seen by
        // the last Write; in the other order, both could slip in between and the message would be
        // lost.
        const bool isLast = IsClosed();
        const bool isAllWritten = Write();
        if (isLast)
            return SayGoodbye();
        // POLLOUT is requested only while bytes are left over. A socket with free buffer space is
        // always writable, and the loop would spin.
        pollfd waits[] = {{m_socket, short(isAllWritten ? POLLIN : POLLIN | POLLOUT), 0},
                          {m_wake, POLLIN, 0}};
        poll(waits, 2, -1);
        eventfd_t count;
        // Resets the counter to zero, or the next poll would return at once.
        eventfd_read(m_wake, &count);
        // A hang-up or an error also leads to Read, which turns it into an end or an exception.
        if ((waits[0].revents & ~POLLOUT) && !Read())
            return;
    }
}

// Closing a socket that has unread data resets the connection, which can lose the data that was sent last.
void SocketClient::Connection::SayGoodbye()
{
    shutdown(m_socket, SHUT_WR);
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(millisecondsToSayGoodbye);
    pollfd wait{m_socket, POLLIN, 0};
    char unread[4096];
    // The limit is checked before each wait, and a wait can take its full second. If data comes
    // after 0.9 seconds, the goodbye can last until 1.9.
    while (std::chrono::steady_clock::now() < end && poll(&wait, 1, millisecondsToSayGoodbye) > 0 &&
           recv(m_socket, unread, sizeof unread, 0) > 0)
        continue;
}

// Returns false if the kernel's buffer is full and bytes remain. A partial send is normal: if 4 of
// 10 bytes are taken, the other 6 are tried next.
bool SocketClient::Connection::Write()
{
    std::lock_guard lock(m_mutex);
    while (!m_outgoing.empty()) {
        // Without MSG_NOSIGNAL, writing to a connection that the peer has closed would raise
        // SIGPIPE, which ends the process by default.
        ssize_t count = send(m_socket, m_outgoing.data(), m_outgoing.size(), MSG_NOSIGNAL);
        if (count < 0 && errno == EAGAIN)
            return false;
        // Nothing can be sent any more, but there may still be something to read.
        m_outgoing.erase(0, count < 0 ? std::string::npos : size_t(count));
    }
    return true;
}

// Returns true while the connection is open, even if nothing has arrived, and false at the end of
// the stream. Data beyond one buffer stays in the socket for the next call.
bool SocketClient::Connection::Read()
{
    char buffer[16 << 10];
    ssize_t count = recv(m_socket, buffer, sizeof buffer, 0);
    if (count < 0) {
        if (errno == EAGAIN || errno == EINTR)
            return true;
        Fail(errno);
    }
    m_incoming.append(buffer, size_t(count));
    TakeMessages();
    return count > 0;
}

// Messages can arrive in pieces or several at once. From the bytes 0, 3, a, b, c, 0 it takes "abc"
// and keeps the last byte, the first half of the next length.
void SocketClient::Connection::TakeMessages()
{
    size_t begin = 0;
    while (m_incoming.size() - begin >= 2) {
        // The casts matter where char is signed: a length byte above 127 would otherwise turn
        // negative.
        size_t length = size_t(uint8_t(m_incoming[begin]) << 8 | uint8_t(m_incoming[begin + 1]));
        if (m_incoming.size() - begin - 2 < length)
            break;
        Raise(SocketEvent::Kind::Data, m_incoming.substr(begin + 2, length));
        ++m_messagesReceived;
        begin += 2 + length;
    }
    m_incoming.erase(0, begin);
}

// The flag and the event change under one lock. The time is taken here, so the age of an event is
// how long it has waited in the queue.
void SocketClient::Connection::Raise(SocketEvent::Kind kind, std::string data)
{
    std::lock_guard lock(m_mutex);
    m_isConnected = kind != SocketEvent::Kind::Disconnected;
    m_arrivals.push_back({SecondsNow(), {kind, std::move(data)}});
}

std::optional<SocketEvent> SocketClient::Connection::NextEvent()
{
    std::lock_guard lock(m_mutex);
    if (m_arrivals.empty())
        return std::nullopt;
    Arrival arrival = std::move(m_arrivals.front());
    m_arrivals.pop_front();
    arrival.event.age = SecondsNow() - arrival.time;
    return std::move(arrival.event);
}

bool SocketClient::Connection::Send(std::string_view message)
{
    {
        std::lock_guard lock(m_mutex);
        if (!m_isConnected)
            return false;
        // A message of 300 bytes gets the prefix 1, 44. The caller has checked that the size fits
        // into two bytes. Prefix and text are added under one lock, so Write can't send one
        // without the other being queued.
        m_outgoing += {char(message.size() >> 8), char(message.size())};
        m_outgoing += message;
        ++m_messagesSent;
    }
    eventfd_write(m_wake, 1);
    return true;
}

void SocketClient::Connection::Close()
{
    {
        std::lock_guard lock(m_mutex);
        m_isClosed = true;
    }
    eventfd_write(m_wake, 1);
}

bool SocketClient::Connection::IsClosed() const
{
    std::lock_guard lock(m_mutex);
    return m_isClosed;
}

bool SocketClient::Connection::IsConnected() const
{
    std::lock_guard lock(m_mutex);
    return m_isConnected;
}

void SocketClient::Connect(std::string host, int port)
{
    Close();
    // A new object for each attempt keeps late events of the previous connection out of the new
    // queue.
    m_connection = std::make_shared<Connection>();
    // The channel holds a share of the connection, which thus lives until Settle returns false.
    if (Lockstep* lockstep = Lockstep::Current())
        return lockstep->Add(std::bind_front(&Connection::Settle, m_connection, std::move(host), port));
    try {
        // The thread owns a share as well, so the connection outlives this client if a lookup is
        // still running.
        std::thread([connection = m_connection, host = std::move(host), port] {
            connection->Run(host, port);
        }).detach();
    } catch (const std::system_error& error) { // The user has as many processes as he may. That can pass.
        m_connection->End(error.what());
    }
}

void SocketClient::Close()
{
    if (auto connection = std::exchange(m_connection, nullptr))
        connection->Close();
}

bool SocketClient::Send(std::string_view message)
{
    return message.size() <= maximumMessageSize && m_connection && m_connection->Send(message);
}

bool SocketClient::IsConnected() const
{
    return m_connection && m_connection->IsConnected();
}

std::optional<SocketEvent> SocketClient::NextEvent()
{
    return m_connection ? m_connection->NextEvent() : std::nullopt;
}

}
