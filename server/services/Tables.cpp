#include "server/services/Service.h"

namespace server {

namespace {

// Describes a table to a client that returns to a match and does not find the table in its lobby.
class Tables : public Service {
public:
    explicit Tables(World& world) : Service(world, "tables")
    {
        Add("/api/getTable", Needs::Token, [&world](Player&, const Json& body) {
            const TableOffer* table = world.rooms.Find(body["gTId"].Int());
            return table ? Json(table->json).Set("sts", "S") : Refusal();
        });
    }
};

const Registered<Tables> registeredTables;

}

}
