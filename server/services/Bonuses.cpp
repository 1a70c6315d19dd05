#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

// The client's numbers for the types of bonuses.
constexpr int hourly = 1;
constexpr int daily = 12;

constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;

// The hourly bonus, and the daily one, which grows with a streak of days and adds a random prize.
class Bonuses : public Service {
public:
    explicit Bonuses(World& world) : Service(world, "bonuses")
    {
        Add("/api/claimBonus", Needs::Signature, &Bonuses::Claim);
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        const int64_t untilHourly = SecondsUntil(player, "nextHourly");
        const int64_t untilDaily = SecondsUntil(player, "nextDaily");
        Json bonuses = reply["bDa"];
        bonuses.Add(Json::Object({{"bTe", hourly},
                                  {"nSIl", untilHourly},
                                  {"iEd", int(untilHourly == 0)},
                                  {"rGs", Wallet::Coins(m_data["hourlyCoins"].Long())}}));
        bonuses.Add(
            Json::Object({{"bTe", daily},
                          {"nSIl", untilDaily},
                          {"iEd", int(untilDaily == 0)},
                          {"nSe", StreakLength()},
                          {"nSp", NextDay(player)},
                          {"cGs", m_data["dailyPrizes"]},
                          {"eCf", Json::Object({{"cDBs", m_data["streak"]}, {"fBs", Json::Array()}})}}));
        reply.Set("bDa", bonuses);
    }

private:
    Json Claim(Player& player, const Json& body)
    {
        const int type = body["bTe"].Int();
        Json awarded = type == hourly ? AwardHourly(player) : type == daily ? AwardDaily(player) : Json();
        if (!awarded)
            return Refusal();
        world.wallet.Grant(player, Wallet::Coins(awarded["cGs"].Long()));
        return Success({{"cBe", player.coins}, {"bAd", awarded.Set("bTe", type)}, {"ims", m_marketing}});
    }

    Json AwardHourly(Player& player)
    {
        if (SecondsUntil(player, "nextHourly") > 0)
            return {};
        Record(player).Set("nextHourly", Now() + hour);
        return Json::Object({{"nSIl", hour}, {"cGs", m_data["hourlyCoins"]}});
    }

    Json AwardDaily(Player& player)
    {
        if (SecondsUntil(player, "nextDaily") > 0)
            return {};
        const int today = NextDay(player);
        const int tomorrow = today % StreakLength() + 1;
        const size_t prize = size_t(world.random.Next(int(m_data["dailyPrizes"].Count())));
        const int64_t coins =
            m_data["streak"][size_t(today - 1)].Long() + m_data["dailyPrizes"][prize].Long();
        Record(player).Set("nextDaily", Now() + day).Set("nextDay", tomorrow);
        return Json::Object({{"nSIl", day}, {"nSp", tomorrow}, {"gIx", prize}, {"cGs", coins}});
    }

    // A player who stays away for a whole day starts again. The saved day may come from a longer streak.
    int NextDay(Player& player) const
    {
        const Json& record = Record(player);
        return record["nextDaily"].Long() + day < Now()
                   ? 1
                   : std::clamp(record["nextDay"].Int(), 1, StreakLength());
    }

    int StreakLength() const { return int(m_data["streak"].Count()); }
    int64_t SecondsUntil(Player& player, const char* time) const
    {
        return std::max<int64_t>(0, Record(player)[time].Long() - Now());
    }

    const Json m_data = ReadData("bonuses.json");
    const Json m_marketing = ReadData("store.json");
};

const Registered<Bonuses> registered;

}

}
