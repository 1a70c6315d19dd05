/*
 * Gives tests a real TCP server on the loopback interface, whose answers they write themselves.
 * LoopbackServer listens from its construction on, Accept hands out a LoopbackPeer for one
 * connection, and AnswerHttp does a whole exchange: accept, read the request, send the response.
 */
#include "support/LoopbackServer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

std::string Http(std::string_view body, std::string_view status)
{
    return "HTTP/1.1 " + std::string(status) +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
           std::string(body);
}

namespace engine::net {

namespace {

constexpr timeval patience{10, 0};

}

// Returns fewer bytes than asked for if the other side closes, an error occurs or the socket's
// timeout passes, so callers must check the size.
std::string LoopbackPeer::Read(size_t count)
{
    std::string bytes(count, 0);
    size_t size = 0;
    while (size < count) {
        ssize_t got = recv(m_socket, bytes.data() + size, count - size, 0);
        if (got <= 0)
            break;
        size += size_t(got);
    }
    bytes.resize(size);
    return bytes;
}

std::string LoopbackPeer::ReadHttpRequest()
{
    std::string request;
    // Reading single bytes stops exactly behind the empty line, so the body is still in the socket
    // for the counted read below.
    while (!request.ends_with("\r\n\r\n")) {
        std::string next = Read(1);
        if (next.empty())
            return request;
        request += next;
    }
    constexpr std::string_view lengthHeader = "Content-Length: ";
    if (size_t place = request.find(lengthHeader); place != std::string::npos)
        request += Read(std::stoul(request.substr(place + lengthHeader.size())));
    return request;
}

void LoopbackPeer::Write(std::string_view bytes)
{
    while (!bytes.empty()) {
        // Without MSG_NOSIGNAL, a client that has hung up would end the test program with SIGPIPE.
        ssize_t count = send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0)
            return;
        bytes.remove_prefix(size_t(count));
    }
}

void LoopbackPeer::Close()
{
    // The member becomes -1 before the call, so closing twice does no harm to a descriptor that
    // was reused meanwhile.
    if (m_socket >= 0)
        close(std::exchange(m_socket, -1));
}

LoopbackServer::LoopbackServer() : m_socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    // The port is still 0 here, which lets the system choose a free one. getsockname then tells
    // which.
    if (bind(m_socket, plain, size) != 0 || listen(m_socket, 8) != 0 ||
        getsockname(m_socket, plain, &size) != 0)
        throw std::runtime_error("No port to listen on");
    m_port = ntohs(address.sin_port);
}

LoopbackServer::~LoopbackServer()
{
    close(m_socket);
}

std::string LoopbackServer::Address(std::string_view path) const
{
    return "http://127.0.0.1:" + std::to_string(m_port) + std::string(path);
}

bool LoopbackServer::HasCaller(int milliseconds) const
{
    pollfd wait{m_socket, POLLIN, 0};
    return poll(&wait, 1, milliseconds) > 0;
}

LoopbackPeer LoopbackServer::Accept()
{
    if (!HasCaller(int(patience.tv_sec) * 1000))
        throw std::runtime_error("Nobody called");
    int socket = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC);
    // Limits each wait for data to ten seconds, so a silent client can't hang the test.
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    return LoopbackPeer(socket);
}

std::string LoopbackServer::AnswerHttp(std::string_view response)
{
    LoopbackPeer peer = Accept();
    std::string request = peer.ReadHttpRequest();
    peer.Write(response);
    return request;
}

}
