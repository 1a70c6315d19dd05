/*
 * Places up to two promotional rooms among the worlds, numbers the list and picks the room to open
 * first. CreatePromoRooms can be repeated, since it starts by removing the promotional rooms of an
 * earlier run. AreAllTablesLocked guides both the placing and the choice of the opening room.
 */
#include "rummy/lobby/rooms/RoomOrder.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Log.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

namespace {

using WorldPointer = std::shared_ptr<World>;
using Zone = MarketingData::ZonePointer;

const std::string promoLocations[] = {"R1", "R2"};

Zone FirstBannerAt(const std::string& location)
{
    const auto zones = BannersAt(location);
    return zones.empty() ? nullptr : zones.front();
}

bool WantsRightSide(const Zone& zone)
{
    return zone->OptionalParam("promoLocation") != "L";
}

bool WantsToOpenFirst(const WorldPointer& promo)
{
    return promo && promo->promoIZone->OptionalParam("initialRoom") == "1";
}

// A reference that is not in the list stands for the first world.
WorldPointer InsertNewPromoWorld(std::vector<WorldPointer>& worlds, const WorldPointer& refWorld,
                                 const Zone& zone, bool after)
{
    const auto promo = std::make_shared<RummyWorld>();
    promo->id = zone->location;
    promo->worldType = World::WorldTypes::Promo;
    promo->promoIZone = zone;

    auto position = std::ranges::find(worlds, refWorld);
    if (position == worlds.end())
        position = worlds.begin();
    // The second check keeps an empty list from being stepped past its end.
    if (after && position != worlds.end())
        ++position;
    worlds.insert(position, promo);
    return promo;
}

// Moves the initial world down to the nearest one in which the player can play.
void LowerInitialWorld(RummyModelManager& model)
{
    const int initial = Json(model.initialWorldId).Int();
    // World ids are read as numbers. If the initial world is 3 and both 3 and 2 are locked, 1 is
    // taken if it is playable. If none is, the initial world stays.
    for (int id = std::min(initial, int(model.worlds.size())); id >= 1; --id) {
        if (!AreAllTablesLocked(model, std::to_string(id))) {
            model.initialWorldId = std::to_string(id);
            return;
        }
    }
}

}

int CreatePromoRooms(RummyModelManager& model)
{
    auto& worlds = model.worlds;
    std::erase_if(worlds, [](const auto& world) { return world->worldType == World::WorldTypes::Promo; });

    const WorldPointer initial = model.GetWorldById(model.initialWorldId);
    const auto goesAfterInitial = [&](const Zone& zone) {
        // If the initial room is fully locked, the promotion goes before it, whatever side the
        // zone asks for.
        return WantsRightSide(zone) && !AreAllTablesLocked(model, model.initialWorldId);
    };

    WorldPointer first, second;
    bool firstIsAfter = true;
    if (const Zone zone = FirstBannerAt(promoLocations[0])) {
        firstIsAfter = goesAfterInitial(zone);
        first = InsertNewPromoWorld(worlds, initial, zone, firstIsAfter);
    }
    if (const Zone zone = FirstBannerAt(promoLocations[1])) {
        second = first && firstIsAfter == WantsRightSide(zone)
                     ? InsertNewPromoWorld(worlds, first, zone, true)
                     : InsertNewPromoWorld(worlds, initial, zone, goesAfterInitial(zone));
    }

    // Numbering starts at 1 and waits for both insertions, which shift the rooms behind them.
    int index = 0;
    for (const auto& world : worlds)
        world->index = ++index;

    // A promotion that asks to open first beats the initial world, and the first promotion beats
    // the second.
    if (WantsToOpenFirst(first))
        return first->index;
    if (WantsToOpenFirst(second))
        return second->index;
    LowerInitialWorld(model);
    const WorldPointer opened = model.GetWorldById(model.initialWorldId);
    return opened ? opened->index : 1;
}

bool AreAllTablesLocked(const RummyModelManager& model, const std::string& worldId)
{
    if (worldId.empty()) {
        LogError("A room without an id was asked for");
        return true;
    }
    const auto world = std::dynamic_pointer_cast<RummyWorld>(model.GetWorldById(worldId));
    if (!world) {
        LogError("no world with id " + worldId + " found in model manager");
        return true;
    }
    // Special tables count as locked, and so does a regular room without single matches, because
    // all_of is true for an empty range. Rooms of other types never count as locked.
    return world->worldType == World::WorldTypes::Regular &&
           std::ranges::all_of(world->GetSingleMatches(),
                               [](const auto& offer) { return offer->isSpecial || offer->IsLocked(); });
}

}
