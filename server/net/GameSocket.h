#pragma once

#include "server/net/TcpServer.h"

#include <chrono>

namespace server {

class Faults;
class Scheduler;

// Carries the frames of the game protocol: two bytes of length, high byte first, and that many bytes.
class GameSocket {
public:
    struct Handlers {
        std::function<void(ConnectionId, std::string_view payload)> onFrame;
        std::function<void(ConnectionId)> onClosed; // by either side
    };
    struct Traffic {
        int peerPort = 0;
        int64_t framesReceived = 0;
        int64_t framesSent = 0;
    };

    GameSocket(Scheduler& scheduler, Faults& faults, int port, Handlers handlers); // as TcpServer takes it

    // Drops the connection if the payload does not fit a frame or the peer has stopped reading.
    void Send(ConnectionId id, std::string_view payload);
    void Close(ConnectionId id); // after what has been sent
    std::vector<Traffic> TrafficOfConnections() const;

    TcpServer& Tcp() { return m_tcp; }

private:
    void Travel(ConnectionId id, std::function<void()> arrive);
    size_t ReadFrame(ConnectionId id, std::string_view input);
    void WriteFrame(ConnectionId id, std::string_view payload);
    void SendHeldFrames(ConnectionId id);

    Scheduler& m_scheduler;
    Faults& m_faults;
    Handlers m_handlers;
    std::map<ConnectionId, std::vector<std::string>> m_held;      // behind a frame that a fault delays
    std::map<ConnectionId, std::vector<std::string>> m_overtaken; // frames that wait for the next one
    std::map<ConnectionId, Traffic> m_traffic;
    std::map<ConnectionId, std::chrono::milliseconds> m_ways; // as they were at its first message
    TcpServer m_tcp;
};

}
