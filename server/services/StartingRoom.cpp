#include "server/match/RoomChoice.h"
#include "server/services/Service.h"

namespace server {

namespace {

constexpr int64_t buyInsInHand = 20;

// Names the room in which the lobby opens: that of the last match while the player can pay there, or else the
// dearest in which the balance lasts for a good while.
class StartingRoom : public Service {
public:
    explicit StartingRoom(World& world) : Service(world, "startingRoom") {}

    void AddToMatchStart(const SeatedPlayer& who, Json&) override
    {
        if (const auto room = RoomOf(m_world.rooms, who.Table().id))
            Record(who.player) = *room;
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        const Json& last = Record(player);
        const size_t affordable = RoomFor(m_world.rooms, player.coins, player.level);
        const size_t room = last && size_t(last.Int()) <= affordable
                                ? size_t(last.Int())
                                : RoomFor(m_world.rooms, player.coins / buyInsInHand, player.level);
        reply.Set("plr", Json(reply["plr"]).Set("iWd", m_world.rooms.Lobby()["rms"][room]["wId"]));
    }
};

const Registered<StartingRoom> registeredStartingRoom;

}

}
