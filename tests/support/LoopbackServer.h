#pragma once

#include <string>
#include <string_view>

// Builds an HTTP response that closes its connection. Headers may follow the status.
std::string Http(std::string_view body, std::string_view status = "200 OK");

namespace engine::net {

// One accepted connection, read and written byte by byte.
class LoopbackPeer {
public:
    explicit LoopbackPeer(int socket) : m_socket(socket) {}
    LoopbackPeer(LoopbackPeer&& other) noexcept : m_socket(std::exchange(other.m_socket, -1)) {}
    ~LoopbackPeer() { Close(); }

    std::string Read(size_t count); // less at the end of the connection
    std::string ReadHttpRequest();  // head and body
    void Write(std::string_view bytes);
    void Close();

private:
    int m_socket;
};

// Listens on a free port of this machine.
class LoopbackServer {
public:
    LoopbackServer();
    ~LoopbackServer();

    int Port() const { return m_port; }
    std::string Address(std::string_view path) const;
    LoopbackPeer Accept();
    std::string AnswerHttp(std::string_view response); // one request, which it returns
    bool HasCaller(int milliseconds) const;

private:
    int m_socket;
    int m_port;
};

}
