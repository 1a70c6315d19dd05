/*
 * Looks up a lesson by the player's count of games of the table's kind, and turns its JSON entry
 * into the setup of a match: first mover, turn time, cards and the bot's moves.
 */
#include "server/match/Tutorials.h"

#include "server/Files.h"
#include "server/accounts/Player.h"

namespace server {

std::optional<MatchSetup> TutorialFor(const Player& player, const TableOffer& table)
{
    static const Json data = ReadData("tutorials.json");
    const Json& game = table.isRummy51 ? data["rummy51"][size_t(player.contractGames)]
                                       : data["games"][size_t(player.ginGames)];
    // Gin tables also need the variant 'R', while rummy 51 tables are checked by their subVariant
    // alone.
    const bool isRegular = (table.isRummy51 || table.variant == 'R') && table.subVariant == 'R';
    if (!game || !isRegular || table.buyIn > data["highestBuyIn"].Long())
        return std::nullopt;

    MatchSetup setup{.seat = North, .firstMover = game["firstMover"].Text() == "W" ? West : North};
    setup.turnTime = std::chrono::seconds(data["turnSeconds"].Int()); // nobody loses a lesson by reading
    setup.deals.push_back(
        {game["west"].Text(), game["north"].Text(), game["upCard"].Text(), game["stock"].Text()});
    for (const Json& move : game["botMoves"])
        setup.botMoves.push_back(move.Text());
    return setup;
}

}
