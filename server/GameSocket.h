#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

namespace server {

// TCP lines that carry frames: two bytes of length, high byte first, and that many bytes. One thread serves
// them all and keeps the time; whatever it calls may call back. Every operation may be called from any
// thread.
class GameSocket {
public:
    using Line = int; // a number that is given once

    struct Events {
        std::function<void(Line, std::string_view payload)> onFrame;
        std::function<void(Line)> onClosed; // by either side
    };

    // Listens on a free loopback port when the constructor returns.
    explicit GameSocket(Events events);
    ~GameSocket();

    int Port() const { return m_port; }
    void Send(Line line, std::string_view payload);
    void Close(Line line); // once everything is sent
    // All that have connected before the call.
    void SendToAll(const std::string& payload);
    void CloseAll();
    void After(std::chrono::milliseconds delay, std::function<void()> action);

private:
    using Clock = std::chrono::steady_clock;
    struct Connection {
        int socket;
        std::string in{};
        std::string out{};
        bool isClosing = false;
    };

    void Run();
    int Wait();
    void RunDue();
    bool Accept();
    void ForAll(std::function<void(Line)> action);
    void Serve(Line line);
    bool Read(Connection& connection);
    bool Write(Connection& connection);
    void Wake();

    Events m_events;
    int m_listener;
    int m_wake;
    int m_port = 0;
    std::atomic<bool> m_isEnding = false;

    std::mutex m_mutex; // of what follows; never held while others are called
    std::map<Line, Connection> m_connections;
    std::multimap<Clock::time_point, std::function<void()>> m_due;
    Line m_lastLine = 0;

    std::thread m_thread;
};

}
