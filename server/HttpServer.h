#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace server {

class Troubles;

struct HttpRequest {
    std::string path;
    std::string query;
    std::string body;
    std::string token;
    std::string time;   // with the digest: the signature
    std::string digest; // empty if there is none
    bool isRetry = false;
};

struct HttpReply {
    std::string body;
    int status = 200;
};

// Answers POST requests, each on a thread of its own, and hands out the files of a folder below /content.
class HttpServer {
public:
    using Answer = std::function<HttpReply(const HttpRequest&)>;
    using Texts = std::map<std::string, std::string>; // by path: files that are in no folder

    // Listens on a free loopback port when the constructor returns.
    HttpServer(const std::string& contentFolder, const Texts& texts, Troubles& troubles, Answer answer);
    ~HttpServer();

    int Port() const { return m_port; }
    std::vector<HttpRequest> TakeReceived(); // all since the last call, also those that met trouble

private:
    struct Listener;

    std::unique_ptr<Listener> m_listener;
    int m_port = 0;
};

}
