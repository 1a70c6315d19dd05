/*
 * Tells a player when the hourly and daily bonuses are due, and pays them out. BonusesOf only
 * reads the player for the login reply, while Claim checks the time, sets the next one and adds
 * the coins. Both rely on SecondsUntil and NextDay, so what the login announces is what a claim
 * made in time brings. Times are in seconds, and steps of the streak count from 1.
 */
#include "server/commands/Bonuses.h"

#include "engine/data/Random.h"
#include "server/RestApi.h"
#include "server/World.h"
#include "server/commands/Commands.h"

#include <algorithm>

namespace server {

namespace {

constexpr int hourly = 1;
constexpr int daily = 12;

constexpr int64_t hourlyCoins = 500;
constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;
// What each day of a streak brings, and what the bag may hold besides.
const std::vector<int> streak{500, 1000, 1500, 2500, 5000};
const std::vector<int> prizes{250, 500, 750, 1000, 1500, 2500, 5000};

// Zero means that the bonus is due; the callers test for just that.
int64_t SecondsUntil(int64_t time)
{
    return std::max<int64_t>(0, time - Now());
}

// The day of the streak that comes next. Who stays away for a whole day begins again. The step may come from
// a longer streak, or from somebody who edited the accounts.
int NextDay(const Player& player)
{
    return player.nextDailyBonus + day < Now() ? 1 : std::clamp(player.dailyStep, 1, int(streak.size()));
}

Json Claim(World& world, Player& player, const Json& body)
{
    const int type = body["bTe"].Int();
    Json awarded = Json::Object({{"bTe", type}});
    int64_t coins = 0;
    // A claim that comes too early matches neither branch and is refused before anything about the
    // player changes.
    if (type == hourly && !SecondsUntil(player.nextHourlyBonus)) {
        player.nextHourlyBonus = Now() + hour;
        coins = hourlyCoins;
        awarded.Set("nSIl", hour);
    } else if (type == daily && !SecondsUntil(player.nextDailyBonus)) {
        // The reply names the prize by its index, which fits the list that BonusesOf sends, so
        // both must use the same order.
        const size_t prize = engine::data::SystemRandom() % prizes.size();
        // Must come before nextDailyBonus is moved on, since NextDay tells from the old time
        // whether the streak was broken.
        const int today = NextDay(player);
        coins = streak[size_t(today - 1)] + prizes[prize];
        player.nextDailyBonus = Now() + day;
        // Day 5 of 5 leads to 5 % 5 + 1 = 1, so a finished streak starts over.
        player.dailyStep = today % int(streak.size()) + 1;
        awarded.Set("nSIl", day).Set("nSp", player.dailyStep).Set("gIx", prize);
    } else {
        return Refusal();
    }
    player.coins += coins;
    return Success({{"cBe", player.coins}, {"bAd", awarded.Set("cGs", coins)}, {"ims", world.offers["ims"]}});
}

}

Json BonusesOf(const Player& player)
{
    const int64_t untilHourly = SecondsUntil(player.nextHourlyBonus);
    const int64_t untilDaily = SecondsUntil(player.nextDailyBonus);
    return Json::Array({
        Json::Object({{"bTe", hourly},
                      {"nSIl", untilHourly},
                      {"iEd", int(!untilHourly)},
                      {"rGs", Json::Array({Json::Object({{"gTe", "C"}, {"quy", hourlyCoins}})})}}),
        Json::Object({{"bTe", daily},
                      {"nSIl", untilDaily},
                      {"iEd", int(!untilDaily)},
                      {"nSe", streak.size()},
                      {"nSp", NextDay(player)},
                      {"cGs", prizes},
                      {"eCf", Json::Object({{"cDBs", streak}, {"fBs", Json::Array()}})}}),
    });
}

void AddBonuses(RestApi& api, World& world)
{
    api.Add("/api/claimBonus", RestApi::Needs::Signature,
            [&world](Player& player, const Json& body) { return Claim(world, player, body); });
}

}
