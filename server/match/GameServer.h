#pragma once

#include "server/net/GameSocket.h"
#include "server/net/Message.h"
#include "server/services/Service.h"

namespace server {

class Faults;

// Answers the messages of the game socket.
class GameServer : public Service {
public:
    GameServer(World& world, Faults& faults);

    void OnDeviceChanged(Player& player) override;

    GameSocket& Socket() { return m_socket; }

private:
    struct Guest {
        int player = 0; // 0 until a message has shown who it is
        int table = 0;  // 0 while the player sits nowhere
    };

    void OnFrame(ConnectionId id, std::string_view payload);
    void Handle(ConnectionId id, const Message& message);
    Message Join(Guest& guest, const Message& message);
    void Send(ConnectionId id, const Message& message) { m_socket.Send(id, message.Write()); }

    Faults& m_faults;
    std::map<ConnectionId, Guest> m_guests;
    GameSocket m_socket;
};

}
