/*
 * Makes the id of each player who signs in the default of two tester lists.
 */
#include "app/standIns/TesterSettings.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"

namespace app {

// The listener keeps a reference to settings, which must live as long as it.
TesterSettings::TesterSettings(engine::device::LocalRemoteSettings& settings)
{
    cardGames::LobbyLife::SignedIn.Add(this, [&settings] {
        const std::string id = std::to_string(cardGames::SignedInPlayer()->userId);
        for (const char* list : {"LoginAsOtherUserEnabledIds", "UserLogEnabledIds"})
            settings.SetDefault(list, id);
    });
}

}
