#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

constexpr const char* offerZone = "calendar-offer";
constexpr const char* giftsZone = "calendar-gifts";

// Sells a week of daily gifts. The first one opens with the purchase, and each other one at midnight.
// The campaign "calendar" has the price and the gifts.
//
// The record holds the season, the time of the purchase ("bought"), its day where the player was ("day"), the
// "gifts" that were sold, and the indices of the days that have been collected ("claimed").
class GiftCalendar : public Service {
public:
    explicit GiftCalendar(World& world) : Service(world, "calendar") {}

    void CheckData() const override { GiftsForSale(); } // throws if the campaign is missing
    void EnterSeasons(Player& player) override { Enter(player); }

    void AddToOffers(Player& player, Json& offers) override
    {
        const Season season = Enter(player);
        if (!IsOnSale(player, season) && !IsBought(player))
            return;
        Json days = Json::Array();
        for (size_t i = 0; i < GiftsOf(Record(player)).Count(); ++i)
            days.Add(DescribeDay(player, i));
        Json plan = Json::Object({{"fTy", "GCAL"}, {"pId", season.id}, {"sDe", season.start}});
        if (IsBought(player)) {
            plan.Set("pSs", IsFinished(player) ? "C" : "I")
                .Set("iZe", giftsZone)
                .Set("eDe", season.end)
                .Set("sSe", days);
        } else {
            const Json tier = Json::Object({{"mur", 1}, {"sPw", days}});
            // The days that the sale has begun.
            plan.Set("pSs", "L")
                .Set("nOSe", (Now() - season.start) / day + 1)
                .Set("iZe", offerZone)
                .Set("eDe", EndOfSale(season))
                .Set("trs", Json::Array({tier}));
        }
        offers.Set("fes", Json::Array({plan}));
    }

    Json AdaptZone(Player& player, const std::string& id, const Json& zone) override
    {
        const Season season = Enter(player);
        if (id == offerZone)
            return IsOnSale(player, season) ? zone : Json();
        if (id == giftsZone)
            return IsBought(player) ? WithOpenDays(player, zone) : Json();
        if (!IsOnSale(player, season) && (!IsBought(player) || IsFinished(player)))
            return {};
        // The banner names the plan that it opens. Gifts that wait come before other banners.
        const Json action = Json(zone["acn"]).Set("vas", Json::Array({Json::Object({{"pId", season.id}})}));
        const Json& order = m_data["bannerOrder"][!IsBought(player)    ? "onSale"
                                                  : HasOpenDay(player) ? "open"
                                                                       : "bought"];
        // The lobby may stay open until there is nothing left to open.
        const int64_t end = IsBought(player) ? season.end : EndOfSale(season);
        return Json(zone)
            .Set("acn", action)
            .Set("orr", order)
            .Set("vLt", Json::Object({{"exs", end}, {"iVe", 0}}));
    }
    void OnZoneUsed(Player& player, const std::string& id, size_t index) override
    {
        Json& record = Record(player);
        if (id == giftsZone && StatusOf(player, index) == open)
            record.Set("claimed", Json(record["claimed"]).Add(index));
        else if (id == offerZone && IsBought(player)) // on another device: both are paid for
            Wallet::Owe(player, SumOf(GiftsForSale(), [](size_t) { return true; }));
        else if (id == offerZone)
            Begin(player).Set("claimed", Json::Array()).Set("gifts", GiftsForSale());
    }

private:
    static constexpr const char* locked = "L";
    static constexpr const char* open = "O";
    static constexpr const char* awarded = "A";

    const Json& GiftsForSale() const
    {
        return m_world.campaigns.Need("calendar")["zones"][giftsZone]["dCt"]["cot"];
    }
    // Those that the player has bought, or can buy.
    const Json& GiftsOf(const Json& record) const
    {
        return record["gifts"] ? record["gifts"] : GiftsForSale();
    }

    // The other days hold nothing for a claim to take.
    Json WithOpenDays(Player& player, const Json& zone) const
    {
        const Json& gifts = GiftsOf(Record(player));
        Json days = Json::Array();
        for (size_t i = 0; i < gifts.Count(); ++i)
            days.Add(StatusOf(player, i) == open ? gifts[i] : Json::Object({{"gLt", Json::Array()}}));
        return Json(zone).Set("dCt", Json::Object({{"cot", days}}));
    }

    Season Enter(Player& player)
    {
        const auto collect = [this](Json& left) {
            if (!left["bought"])
                return Json::Array();
            const Json gifts = SumOf(GiftsOf(left), [&](size_t index) { return !IsClaimed(left, index); });
            Json days = Json::Array();
            for (size_t i = 0; i < GiftsOf(left).Count(); ++i)
                days.Add(i);
            left.Set("claimed", days);
            return gifts;
        };
        const Season season = EnterSeason(player, Record(player), m_seasons, {.collect = collect});
        // The date was ahead when the calendar was bought. Its days begin now.
        if (Record(player)["bought"].Long() > Now())
            Begin(player);
        return season;
    }

    Json& Begin(Player& player)
    {
        return Record(player).Set("bought", Now()).Set("day", player.DayAt(Now()));
    }

    static Json SumOf(const Json& gifts, const std::function<bool(size_t index)>& isIncluded)
    {
        Json goods = Json::Array();
        for (size_t i = 0; i < gifts.Count(); ++i)
            if (isIncluded(i))
                goods = Wallet::Sum(goods, gifts[i]["gLt"]);
        return goods;
    }

    bool IsBought(Player& player) const { return bool(Record(player)["bought"]); }
    bool IsFinished(Player& player) const
    {
        return Record(player)["claimed"].Count() == GiftsOf(Record(player)).Count();
    }
    bool IsOnSale(Player& player, const Season& season) const
    {
        return !IsBought(player) && season.IsRunning(Now()) && Now() < EndOfSale(season);
    }
    // A late buyer still gets the whole week.
    int64_t EndOfSale(const Season& season) const { return season.start + m_data["saleHours"].Long() * hour; }

    int64_t UnlockTimeOf(const Player& player, const Json& record, size_t index) const
    {
        const int64_t bought = record["bought"].Long();
        return index == 0 ? bought : player.StartOfDay(record["day"].Long() + int64_t(index));
    }
    static bool IsClaimed(const Json& record, size_t index)
    {
        return std::ranges::any_of(record["claimed"],
                                   [&](const Json& each) { return size_t(each.Int()) == index; });
    }
    const char* StatusOf(Player& player, size_t index) const
    {
        const Json& record = Record(player);
        return IsClaimed(record, index)                       ? awarded
               : Now() >= UnlockTimeOf(player, record, index) ? open
                                                              : locked;
    }
    bool HasOpenDay(Player& player) const
    {
        for (size_t i = 0; i < GiftsOf(Record(player)).Count(); ++i)
            if (StatusOf(player, i) == open)
                return true;
        return false;
    }
    Json DescribeDay(Player& player, size_t index) const
    {
        Json stage = Json::Object({{"gLt", GiftsOf(Record(player))[index]["gLt"]}});
        if (!IsBought(player))
            return stage;
        return stage.Set("sts", StatusOf(player, index))
            .Set("aFm", UnlockTimeOf(player, Record(player), index));
    }

    const Json m_data = ReadData("giftCalendar.json");
    const Seasons m_seasons{m_data};
};

const RegisteredFeature<GiftCalendar> registeredGiftCalendar("giftCalendar");

}

}
