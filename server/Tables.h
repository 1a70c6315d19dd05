#pragma once

#include "server/GameSocket.h"
#include "server/Message.h"

#include <map>
#include <string_view>

namespace server {

class Troubles;
struct World;

// What players do at the game socket: they keep their lines alive and sit down at tables. The world's mutex
// guards the guests too: who calls an operation holds it.
class Tables {
public:
    Tables(World& world, Troubles& troubles);

    int Port() const { return m_socket.Port(); }
    void SendTo(int player, const Message& message);
    void SendToAll(const std::string& text) { m_socket.SendToAll(text); }
    void CloseAll() { m_socket.CloseAll(); }

private:
    using Line = GameSocket::Line;
    struct Guest {
        int player = 0; // 0 until a message has shown who it is
        int table = 0;  // 0 while the player sits nowhere
    };

    void OnFrame(Line line, std::string_view payload);
    void Handle(Line line, const Message& message);
    Message Join(Guest& guest, const Message& message);
    void Send(Line line, const Message& message) { m_socket.Send(line, message.Write()); }

    World& m_world;
    Troubles& m_troubles;
    std::map<Line, Guest> m_guests;
    GameSocket m_socket; // last: its thread uses the others
};

}
