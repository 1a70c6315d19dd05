#pragma once

#include "common/comm/CommandsBuilder.h"

namespace cardGames {
class Match;
class User;
}

namespace rummy {

class RummyTable;
class RummyUser;

// What all handlers of match messages share: the server's names for seats, its list of players, and the
// invented opponent that a request for a table proposes.
struct MultiPlayerUtils {
    enum class ServerPosition { W, N, E, S };
    using BotData = std::vector<CommandsBuilder::Bot>;

    static void DeleteLastGameFlag();

    static std::string IntToTablePosLetter(int pos);
    // Accepts a letter in either case, or a digit. Throws an Error for anything else.
    static ServerPosition GetServerPosition(std::string_view text);

    // Seats the listed players at the given table, or at a new one, and makes it the live table. Returns
    // true if the opponent is among them.
    static bool GenerateTableAndPlayers(const CompositeParam& players, std::shared_ptr<RummyTable> table);
    static std::shared_ptr<RummyUser> GenerateUser(const CompositeParam& userData, bool isBot);

    static BotData GenerateRandomBotData(const Match& match, int numberOfPlayers);
    static BotData ReGenerateBotDataFromExisting(const std::vector<std::shared_ptr<User>>& bots);
};

}
