#include "server/match/RoomChoice.h"
#include "server/services/Service.h"

namespace server {

namespace {

constexpr int64_t buyInsInHand = 20;

// Names the room in which the lobby opens: that of the last match while the player can pay there, or else the
// dearest in which the balance lasts for a good while. If the balance pays nowhere, a voucher may.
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
        const Json& room = m_world.rooms.Lobby()["rms"][ChooseFor(player).value_or(0)];
        reply.Set("plr", Json(reply["plr"]).Set("iWd", room["wId"]));
    }

private:
    std::optional<size_t> ChooseFor(Player& player)
    {
        const Rooms& rooms = m_world.rooms;
        const auto affordable = RoomFor(rooms, player.coins, player.level);
        if (!affordable)
            return RoomFor(rooms, m_world.wallet.Owned(player, "V"), player.level);
        const Json& last = Record(player);
        if (last && size_t(last.Int()) <= *affordable)
            return size_t(last.Int());
        return RoomFor(rooms, player.coins / buyInsInHand, player.level);
    }
};

const Registered<StartingRoom> registeredStartingRoom;

}

}
