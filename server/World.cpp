#include "server/World.h"

namespace server {

const Json& World::FindTable(int id) const
{
    static const Json none;
    for (const Json& room : offers["lby"]["rms"])
        for (const Json& page : room["tbs"])
            for (const Json& table : page["tes"])
                if (table["tId"].Int() == id)
                    return table;
    return none;
}

}
