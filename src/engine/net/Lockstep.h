#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace engine::net {

// Makes the network repeatable for a server in the same process. Clients that are made while a Lockstep
// exists start no threads. Their traffic crosses the real sockets only inside Settle, one request at a time,
// and their time-outs follow the game's clock.
class Lockstep {
public:
    // The server's side, which runs on the same thread.
    class Server {
    public:
        struct Connection {
            int64_t messagesReceived = 0;
            int64_t messagesSent = 0;
        };

        virtual ~Server() = default;
        // Answers what has arrived. Returns whether there was anything to do.
        virtual bool Serve() = 0;
        // The number of HTTP requests whose answer waits for a later time.
        virtual int HeldRequests() const = 0;
        // Returns nullopt before the connection from that TCP port is accepted and after it has ended.
        virtual std::optional<Connection> ConnectionFrom(int clientPort) const = 0;

        // Throws std::runtime_error if the condition is still false after a minute of real time.
        void ServeUntil(const std::function<bool()>& condition);
    };

    explicit Lockstep(Server& server);
    ~Lockstep();
    Lockstep(const Lockstep&) = delete;
    Lockstep& operator=(const Lockstep&) = delete;
    static Lockstep* Current();

    // Sends what is waiting and returns when everything that the server has to say for now has arrived.
    void Settle() { Run(Traffic::Deliver); }
    // Closes all connections and loses what has not been sent, as the death of the process would.
    void Cut() { Run(Traffic::Drop); }

    // --- for the clients
    enum class Traffic { Deliver, Drop };
    // Settles one client and returns false once that client has ended.
    using Channel = std::function<bool(Server&, Traffic)>;
    void Add(Channel channel) { m_channels.push_back(std::move(channel)); }

private:
    void Run(Traffic traffic);

    Server& m_server;
    std::vector<Channel> m_channels;
};

}
