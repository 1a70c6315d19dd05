/*
 * Finds the room for a table, a number of coins or some vouchers by searching from the last room
 * back, so that the first match is the dearest.
 */
#include "server/match/RoomChoice.h"

#include <algorithm>
#include <functional>

namespace server {

namespace {

// Returns the last room with a table that matches.
std::optional<size_t> LastRoomWith(const Rooms& rooms, const std::function<bool(const TableOffer&)>& matches)
{
    const Json& list = rooms.Lobby()["rms"];
    // Compares before it decrements, so the unsigned index stops at 0 and an empty lobby is
    // skipped. The result of Find is used unchecked because the constructor of Rooms adds each
    // table listed here.
    for (size_t room = list.Count(); room-- > 0;)
        for (const Json& page : list[room]["tbs"])
            for (const Json& table : page["tes"])
                if (matches(*rooms.Find(table["tId"].Int())))
                    return room;
    return std::nullopt;
}

}

std::optional<size_t> RoomOf(const Rooms& rooms, int table)
{
    return LastRoomWith(rooms, [=](const TableOffer& each) { return each.id == table; });
}

std::optional<size_t> RoomFor(const Rooms& rooms, int64_t coins, int level)
{
    const auto isOpen = [=](const TableOffer& each) { return each.buyIn <= coins && each.minLevel <= level; };
    return LastRoomWith(rooms, isOpen);
}

std::optional<size_t> RoomFor(const Rooms& rooms, const Json& vouchers, int level)
{
    return LastRoomWith(rooms, [&](const TableOffer& each) {
        const auto isAccepted = [&](const Json& voucher) { return each.Accepts(voucher); };
        return each.minLevel <= level && std::ranges::any_of(vouchers, isAccepted);
    });
}

}
