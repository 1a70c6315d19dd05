#pragma once

#include "engine/data/Json.h"
#include "server/LocalServer.h"

namespace server {

// As little of a client as it takes to ask the server something: it waits for each answer.
class Client {
public:
    explicit Client(const LocalServer& server) : m_deployment(server.Deployment()) {}

    struct Answer {
        int status = 0; // 0: none came
        std::string body;
    };
    // Below the server's address: "/api/login".
    Answer Get(const std::string& path) const { return Transfer(path, nullptr, {}); }
    Answer Post(const std::string& path, const std::string& body,
                std::vector<std::string> headers = {}) const;

    // The answer's member that is named after the command; the token goes along once there is one.
    Json Ask(const std::string& path, const Json& body, bool isSigned = true) const;
    Json SignIn(const Json& body);

    std::vector<std::string> Signature(const std::string& body) const;

    int player = 0;
    std::string token;

private:
    Answer Transfer(const std::string& path, const std::string* body,
                    const std::vector<std::string>& headers) const;

    Json m_deployment;
};

// A line to the game socket.
class Line {
public:
    explicit Line(const LocalServer& server);
    Line(const Line&) = delete;
    ~Line();

    void Send(std::string_view message) { SendBytes(Frame(message)); }
    void SendBytes(std::string_view bytes);
    // "silence" after the time, "closed" at the end of the line.
    std::string Read(int milliseconds = 5000);
    std::string Ask(std::string_view message)
    {
        Send(message);
        return Read();
    }

    static std::string Frame(std::string_view message);

private:
    int m_socket;
};

}
