/*
 * Supplies the initial handlers of PlayerStateOnServer, which use a map in memory and return the
 * caller's fallback for an unknown key.
 */
#include "common/services/ServerPlayerState.h"

namespace common {

namespace {

std::map<std::string, int>& Kept()
{
    static std::map<std::string, int> kept;
    return kept;
}

}

ServerPlayerState PlayerStateOnServer = {
    [](const std::string& key, int otherwise) {
        const auto found = Kept().find(key);
        return found == Kept().end() ? otherwise : found->second;
    },
    [](const std::string& key, int value) { Kept()[key] = value; },
};

}
