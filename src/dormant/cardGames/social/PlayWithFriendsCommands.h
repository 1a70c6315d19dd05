#pragma once

namespace common {
class CommandsManager;
}

namespace cardGames {

// Registers the handlers of the game server's answers about private tables: "CJ", "CK" and "CL". They report
// to the CardGamesPlayWithFriendsController, and drop the answer with a warning if the game has none.
void RegisterPlayWithFriendsCommands(CommandsManager& commands);

}
