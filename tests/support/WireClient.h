#pragma once

#include "server/LocalServer.h"

// Minimal clients of the local server that wait for each answer. They share no code with the game, and work
// whether or not the server has its own thread.
namespace server {

// Sends HTTP requests.
class WireClient {
public:
    explicit WireClient(LocalServer& server)
        : m_deployment(server.Deployment()), m_unthreadedServer(server.HasOwnThread() ? nullptr : &server)
    {
    }

    struct Answer {
        int status = 0; // 0 if no answer came
        std::string body;
    };
    // Paths are relative to the server's address: "/api/login".
    Answer Get(const std::string& path) const { return Transfer(path, nullptr, {}); }
    Answer Post(const std::string& path, const std::string& body,
                std::vector<std::string> headers = {}) const;

    // Returns the member of the answer that is named after the command. The token is sent once there is one.
    Json Ask(const std::string& path, const Json& body, bool isSigned = true) const;
    Json SignIn(const Json& body);

    // Without a time stamp, which counts milliseconds, each signature gets a later one.
    std::vector<std::string> Signature(const std::string& body, std::optional<int64_t> stamp = {}) const;

    int player = 0;
    std::string token;

private:
    Answer Transfer(const std::string& path, const std::string* body,
                    const std::vector<std::string>& headers) const;

    Json m_deployment;
    LocalServer* m_unthreadedServer;
};

// A TCP connection, by default to the game socket.
class WireSocket {
public:
    explicit WireSocket(LocalServer& server) : WireSocket(server, server.Deployment()["game"]["port"].Int())
    {
    }
    WireSocket(LocalServer& server, int port);
    WireSocket(const WireSocket&) = delete;
    ~WireSocket();

    void Send(std::string_view message);
    // Returns how much the system took without blocking.
    size_t SendBytes(std::string_view bytes);
    // Returns the next message, "silence" after that much real time, or "closed".
    std::string Read(int milliseconds = 5000);
    std::string Ask(std::string_view message)
    {
        Send(message);
        return Read();
    }

    // Waits until the server has handled everything sent, and returns all that it has sent by then.
    std::vector<std::string> ReadAll();

    static std::string Frame(std::string_view message);

private:
    int LocalPort() const;

    LocalServer& m_server;
    int m_socket;
    std::string m_input;
    int64_t m_framesSent = 0;
    int64_t m_framesRead = 0;
};

}
