/*
 * Moves the coins of a match and keeps the players' statistics. TakeStakes charges the buy-ins and
 * notes each price as the player's stake, which stays open until Settle pays out or
 * RefundOpenStakes returns it. Settle works out the extra loss once, then books it for both seats
 * through SettleSeat. CountRound stands apart and runs for a finished round. A seat without a
 * player account, such as a bot's, is passed over.
 */
#include "server/match/Settlement.h"

#include "engine/core/Error.h"
#include "server/World.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace server {

namespace {

// Returns a goods list with the fitting voucher that expires first, or else with the coins.
Json PriceFor(World& world, const Participant& who, const TableOffer& table)
{
    // A voucher without an end counts as the longest-lived, so it is used only if no other fits.
    const auto lifetime = [](const Json& voucher) { return voucher["tLt"].Long(INT64_MAX); };
    // Expects an account; both callers rule out a seat without one first.
    const Player& player = *world.players.Find(who.player);
    Json best;
    for (const Json& voucher : world.wallet.Owned(player, "V", Wallet::graceOfSearch))
        if (who.wantsVoucher && table.Accepts(voucher) && (!best || lifetime(voucher) < lifetime(best)))
            best = voucher;
    if (!best)
        return Wallet::Coins(table.buyIn);
    // A voucher that ends during the search may have to be returned. No time left would mean no end.
    if (best.Has("tLt"))
        best.Set("tLt", std::max(best["tLt"].Long(), Wallet::graceOfSearch));
    return Json::Array().Add(best.Set("quy", 1));
}

// Takes the first star whose threshold lies above the gap, so thresholds must rise and the list
// must not be empty. With 10 and 20, a gap of 10 gets the second star, and a gap of 25 the last.
double MultiplierFor(const TableOffer& table, int gap)
{
    const auto star =
        std::ranges::find_if(table.stars, [&](const auto& star) { return gap < star.threshold; });
    return (star == table.stars.end() ? table.stars.back() : *star).multiplier;
}

// It grows with the match's length and the square root of the buy-in: a win in one round brings 110 at
// 100 coins, and 380 at 10,000.
int ExperienceFor(const MatchState& match, bool hasWon)
{
    constexpr int mostRounds = 10; // Nobody gains by playing every round to the wall.
    const double round = 80 + 3 * std::sqrt(double(match.table.buyIn));
    // A loser gets 0.6 of a winner's share: at 100 coins and three rounds, 198 against 330.
    return int(std::lround((hasWon ? round : 0.6 * round) * std::min(match.roundNumber, mostRounds)));
}

void CountMatch(Player& player, const TableOffer& table, bool hasWon)
{
    ++(table.isRummy51 ? player.contractGames : player.ginGames);
    Player::Statistics& statistics = player.statistics;
    statistics.gamesWon += hasWon;
    statistics.winStreak = hasWon ? statistics.winStreak + 1 : 0;
    statistics.bestWinStreak = std::max(statistics.bestWinStreak, statistics.winStreak);
}

Json SettleSeat(World& world, Player& player, const TableOffer& table, const ExtraLoss& extra, bool hasWon,
                int xp)
{
    // The winner gets both buy-ins and the extra loss: with 500 and 250, that is 1250.
    const int64_t payout = hasWon ? 2 * table.buyIn + extra.coins : 0;
    // Must be read before the stake is cleared, or it would be 0. Clearing it also keeps
    // RefundOpenStakes from returning a stake that has been played for.
    const int64_t paid = PaidCoins(player);
    player.stake = {};
    world.wallet.Grant(player, Wallet::Coins(payout));
    if (!hasWon && !world.wallet.Charge(player, Wallet::Coins(extra.coins)))
        throw engine::Error("A loss is larger than the balance");
    const Json levelUp = world.wallet.GrantExperience(player, xp);

    // Built after the wallet calls, so that it holds the new balance and experience.
    Json data = Json::Object({{"cBe", player.coins}, {"cGs", payout}, {"xp", player.xp}, {"xPt", xp}});
    data.Set("lUp", levelUp);
    if (table.HasStars())
        data.Set("pSFMr", extra.multiplier)
            .Set("pSTLs", hasWon ? 0 : paid + extra.coins)
            .Set("pSMRe", int(extra.isCapped));
    else if (table.coinsPerPoint > 0)
        data.Set("c4PPt", hasWon ? extra.coins : -extra.coins).Set("mRe", int(extra.isCapped));
    return data;
}

}

// Gives 0 for a stake paid with a voucher, so only coins count as paid.
int64_t PaidCoins(const Player& player)
{
    const Json& paid = player.stake[0];
    return paid["gTe"].Text() == "C" ? paid["quy"].Long() : 0;
}

// A voucher covers the whole buy-in. Otherwise, 350 coins at a buy-in of 500 leave 150 missing.
int64_t MissingCoins(World& world, const Participant& who, const TableOffer& table)
{
    if (who.IsBot() || PriceFor(world, who, table)[0].Has("vId"))
        return 0;
    return std::max<int64_t>(0, table.buyIn - world.players.Find(who.player)->coins);
}

bool TakeStakes(World& world, const std::array<Participant, 2>& seats, const TableOffer& table, int match)
{
    // Copies taken before the charge let a failed save undo coins, vouchers, stake and last match
    // together.
    std::vector<Player> before;
    for (const Participant& who : seats) {
        Player* player = world.players.Find(who.player);
        if (!player)
            continue;
        before.push_back(*player);
        const Json price = PriceFor(world, who, table);
        if (!world.wallet.Charge(*player, price))
            throw engine::Error("A buy-in cannot be paid");
        player->stake = price;
        player->lastMatch = match;
    }
    if (world.SaveAccounts())
        return true;
    for (const Player& player : before)
        *world.players.Find(player.id) = player;
    return false;
}

// Empties each stake as it is granted, so a second call can't return it again.
void RefundOpenStakes(World& world)
{
    for (auto& [id, player] : world.players.All())
        world.wallet.Grant(player, std::exchange(player.stake, {}));
    world.SaveAccounts();
}

ExtraLoss ExtraLossOf(World& world, const MatchState& match, Seat loser, bool isForfeit)
{
    const TableOffer& table = match.table;
    // A player who leaves while ahead is the loser too, which would make the gap negative.
    const int gap = std::max(0, match.scores[Other(loser)] - match.scores[loser]);
    ExtraLoss extra;
    if (table.HasStars()) {
        extra.multiplier = MultiplierFor(table, gap);
        // The buy-in is already paid, so only the part above 1 is extra: 1000 coins at 1.5 cost
        // 500 more.
        extra.coins = std::llround(double(table.buyIn) * (extra.multiplier - 1));
    } else if (table.coinsPerPoint > 0) {
        // Leaving never costs less than the match would at this score.
        const int points = isForfeit ? std::max(table.quitPoints, gap) : gap;
        // At 10 coins a point, 35 points make 350, which a cap of 300 cuts to 300. Landing exactly
        // on the cap counts as capped too.
        extra.coins = std::min(table.cap, table.coinsPerPoint * points);
        extra.isCapped = extra.coins == table.cap;
    }
    // Coins that the player buys or wins meanwhile are not at stake.
    if (const Player* player = world.players.Find(match.seats[loser].player)) {
        // Taking the smaller balance also covers coins spent since the start, so the charge in
        // SettleSeat can be met. The flag must be set before the sum is cut, or the comparison
        // would find no difference.
        const int64_t most = std::min(player->coins, match.coinsAtStart[loser]);
        extra.isCapped |= most < extra.coins;
        extra.coins = std::min(most, extra.coins);
    }
    return extra;
}

void CountRound(World& world, const MatchState& match)
{
    const RoundResult& result = *match.round.result;
    for (const Seat seat : bothSeats) {
        Player* player = world.players.Find(match.seats[seat].player);
        if (!player)
            continue;
        // Without a winner this is false for both seats, and the round counts only as played.
        const bool hasWon = result.winner == seat;
        ++player->statistics.roundsPlayed;
        player->statistics.roundsWon += hasWon;
        // An undercut win belongs to the defender, so it is neither a knock nor a gin. A gin isn't
        // counted as a knock as well.
        const bool hasKnocked = hasWon && !result.isUndercut && !match.table.isRummy51;
        player->statistics.gins += hasKnocked && result.isGin;
        player->statistics.knocks += hasKnocked && !result.isGin;
    }
}

std::array<Json, 2> Settle(World& world, MatchState& match, bool isForfeit)
{
    // Needs the winner to be set. It runs before the loop because settling a seat changes the
    // balance that limits the loss.
    const ExtraLoss extra = ExtraLossOf(world, match, Other(*match.winner), isForfeit);
    std::array<Json, 2> data;
    for (const Seat seat : bothSeats) {
        const bool hasWon = seat == match.winner;
        // Only the player who forfeits goes without experience; the winner gets the usual amount.
        const int xp = isForfeit && !hasWon ? 0 : ExperienceFor(match, hasWon);
        if (Player* player = world.players.Find(match.seats[seat].player)) {
            CountMatch(*player, match.table, hasWon);
            // SettleSeat clears the stake, so this comes first. With a buy-in of 500 in coins and
            // an extra loss of 250, the gains are 1250 - 500 = 750 and 0 - 750 = -750.
            const int64_t paid = PaidCoins(*player) + (hasWon ? 0 : extra.coins);
            data[seat] = SettleSeat(world, *player, match.table, extra, hasWon, xp);
            match.gains[seat] = data[seat]["cGs"].Long() - paid;
        }
    }
    return data;
}

}
