#include "server/services/Service.h"

namespace server {

namespace {

constexpr size_t largestCache = 256 << 10;

// The client shows these hints only when their flag is 0, not when it is absent: the guide to the stars, and
// the tooltip of the deck button at the table.
constexpr const char* offeredHints[] = {"sFt", "IN_GAME_DECKS_BUTTON_SHOWN"};

// Keeps the flags that the client stores with the account, such as the hints that were shown.
class ClientCache : public Service {
public:
    explicit ClientCache(World& world) : Service(world, "clientCache")
    {
        Add("/services/clientcache/getAll", Needs::Signature, &ClientCache::GetAll);
        Add("/services/clientcache/set", Needs::Signature, &ClientCache::Set);
        Add("/services/clientcache/delete", Needs::Signature, &ClientCache::Delete);
    }

private:
    Json GetAll(Player& player, const Json&)
    {
        Json flags = Record(player) ? Record(player) : Json::Object();
        for (const char* hint : offeredHints)
            if (!flags[hint])
                flags.Set(hint, 0);
        return Success({{"cachedData", flags}});
    }

    Json Set(Player& player, const Json& body)
    {
        Json flags = Record(player);
        if (flags.Set(body["key"].Text(), body["value"]).Write().size() > largestCache)
            return Refusal();
        Record(player) = flags;
        return Success();
    }

    Json Delete(Player& player, const Json& body)
    {
        if (Record(player))
            Record(player).Remove(body["key"].Text());
        return Success();
    }
};

const Registered<ClientCache> registeredClientCache;

}

}
