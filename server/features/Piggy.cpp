#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

constexpr int noPlan = -1;
constexpr const char* reminderZone = "piggy-reminder";

// The numbers are the client's.
enum State { Accumulating, Full, Asleep };
constexpr const char* stateNames[] = {"accumulating", "full", "asleep"}; // in data/piggy.json

// A savings bank that fills with the matches that its player finishes, and that a purchase breaks. Its price
// stays, so that no match makes it a worse buy. It sleeps for a while after the purchase. If nobody buys it
// in time, it ends at the player's midnight: whoever plays each evening sees its last hours count down. The
// next one begins with the first match or sign-in after that.
//
// The record holds the present bank: its number ("plan"), what it holds and costs ("offer", an entry of the
// data when it began), its state and the end of that ("until"), its coins, and how many of them the last
// match has added ("delta"). While a weekend's boost is promised, the bank is sold as a package of its own,
// which pays the boost also when the store confirms the purchase after the weekend; "boosts" has when those
// weekends began. "previous" has the packages of the banks before, for the same reason. "before" is that bank
// itself: if only a wrong date has ended it, it goes on when the date is right again.
class Piggy : public Service {
public:
    explicit Piggy(World& world) : Service(world, "piggy")
    {
        AddAtEveryLevel("/services/piggy/getPiggy", Needs::Signature, &Piggy::Describe);
        Add("/services/piggy/endGameSingle", Needs::Signature, &Piggy::DescribeDeposit);
    }

    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        if (!IsOpenTo(who.player))
            return;
        Json& bank = Update(who.player);
        bank.Set("delta", 0);
        const bool hasGivenUp = isForfeit && !who.HasWon();
        if (hasGivenUp || bank["state"].Int() != Accumulating)
            return;
        const Json before = bank;
        int64_t delta = Deposit(who.player, bank, who.HasWon());
        if (bank["until"].Long() <= Now()) { // It has ended during the match, which counts for the next one.
            bank = before;
            Begin(who.player, bank);
            delta = Deposit(who.player, bank, who.HasWon());
        }
        bank.Set("delta", delta);
    }

    void AddPackages(const Player& player, std::vector<Package>& packages) const override
    {
        const auto record = player.records.find("piggy");
        if (record == player.records.end() || !record->second)
            return;
        const Json& bank = record->second;
        std::ranges::copy(PackagesOf(bank), std::back_inserter(packages));
        for (const Json& each : bank["previous"])
            packages.push_back({each["package"].Text(), each["product"].Text(), each["goods"]});
    }

    void OnPurchased(Player& player, const Package& package, Json&) override
    {
        Json& bank = Record(player);
        if (bank && std::ranges::count(PackagesOf(bank), package.id, &Package::id) > 0)
            bank.Set("state", int(Asleep)).Set("until", Now() + SecondsOf(Asleep));
    }

    // The client decides whether to show the reminder. One that it would not show must not take the turn of
    // another campaign.
    Json AdaptZone(Player& player, const std::string& id, const Json& zone) override
    {
        if (id != reminderZone || !IsOpenTo(player))
            return zone;
        const Json& bank = Update(player);
        const Json& offer = OfferOf(bank);
        const int64_t saved = bank["coins"].Long() - offer["initialCoins"].Long();
        const int64_t room = offer["cap"].Long() - offer["initialCoins"].Long();
        const bool isNearlyFull = saved * 100 >= room * m_data["remindsAtPercent"].Long();
        const bool isNearlyOver = bank["until"].Long() - Now() <= m_data["remindsAtHours"].Long() * hour;
        return IsAwake(bank) && (isNearlyFull || isNearlyOver) ? zone : Json();
    }

private:
    // --- commands

    Json Describe(Player& player, const Json&)
    {
        // The client shows a lock below the level, but wants an answer.
        if (!IsOpenTo(player))
            return Success({{"pPId", noPlan}, {"pSe", int(Asleep)}});
        Json& bank = Update(player);
        const Json& offer = OfferOf(bank);
        const bool isAwake = IsAwake(bank);
        const Season boost = m_boosts.At(Now());
        const bool isBoosted = isAwake && boost.start < bank["until"].Long();
        if (isBoosted)
            Promise(bank, boost.start);
        const std::string id = isBoosted ? BoostedIdOf(bank, boost.start) : IdOf(bank);
        return Success({{"pPId", bank["plan"]},
                        {"pSe", bank["state"]},
                        {"cBe", isAwake ? bank["coins"] : Json(0)},
                        {"iCs", offer["initialCoins"]},
                        {"cap", offer["cap"]},
                        {"cOt", offer["price"]},
                        {"pId", id},
                        {"ePId", offer["product"]},
                        {"pMDa", id},
                        {"pGDt", DescribeGoods(offer)},
                        {"cRLt", Json::Array({Json::Array({m_data["remindsAtPercent"]})})},
                        {"eDe", isAwake ? bank["until"].Long() - Now() : 0},
                        {"cMr", isBoosted ? m_data["boost"]["factor"] : Json(1)},
                        {"cMSDe", isBoosted ? boost.start - Now() : 0},
                        {"cMEDe", isBoosted ? boost.end - Now() : 0}});
    }

    // The client takes the first range that fits.
    static Json DescribeGoods(const Json& offer)
    {
        Json ranges = Json::Array();
        for (const Json& range : offer["goods"])
            ranges.Add(Json::Object({{"mPe", range["fromPercent"]},
                                     {"mXPe", 100},
                                     {"pGs", Json::Object({{"gILt", range["goods"]}})}}));
        return ranges;
    }

    Json DescribeDeposit(Player& player, const Json&)
    {
        if (!IsOpenTo(player))
            return Refusal(Refused::NoPlan);
        const Json& bank = Update(player);
        return Success({{"pCDa", bank["delta"]},
                        {"pPId", bank["plan"]},
                        {"pSe", bank["state"]},
                        {"pTCs", IsAwake(bank) ? bank["coins"] : Json(0)}});
    }

    // --- the bank

    static bool IsAwake(const Json& bank) { return bank["state"].Int() != Asleep; }
    static std::string IdOf(const Json& bank) { return "piggy-" + bank["plan"].Text(); }
    static std::string BoostedIdOf(const Json& bank, int64_t start)
    {
        return IdOf(bank) + "-boosted-" + std::to_string(start);
    }
    static void Promise(Json& bank, int64_t boost)
    {
        const Json boosts = bank["boosts"] ? bank["boosts"] : Json::Array();
        if (std::ranges::none_of(boosts, [=](const Json& each) { return each.Long() == boost; }))
            bank.Set("boosts", Json(boosts).Add(boost));
    }
    static const Json& OfferOf(const Json& bank) { return bank["offer"]; }

    // Brings the bank to the present.
    Json& Update(Player& player)
    {
        Json& bank = Record(player);
        if (!bank || HasEnded(player, bank)) {
            Json before = bank["before"];
            if (before && !HasEnded(player, before))
                bank = before.Set("before", Json(bank).Remove("before"));
            else
                Begin(player, bank);
        }
        return bank;
    }

    // A state that would last longer than it can was entered while the clock was wrong.
    bool HasEnded(const Player& player, const Json& bank) const
    {
        const int64_t left = AfterMatch(player, bank["until"].Long()) - Now();
        const int64_t longest =
            IsAwake(bank) ? std::max(SecondsOf(Accumulating), SecondsOf(Full)) + day : SecondsOf(Asleep);
        return left <= 0 || left > longest;
    }

    int64_t SecondsOf(int state) const { return m_data["hours"][stateNames[state]].Long() * hour; }

    void Begin(const Player& player, Json& bank) const
    {
        constexpr size_t mostPackages = 20;
        Json previous = Json::Array();
        if (bank["plan"])
            for (const Package& each : PackagesOf(bank))
                previous.Add(
                    Json::Object({{"package", each.id}, {"product", each.product}, {"goods", each.goods}}));
        for (const Json& older : bank["previous"])
            if (previous.Count() < mostPackages)
                previous.Add(older);
        const Json& offer = m_data["offers"][IndexFor(player, m_data["offers"])];
        const Json before = Json(bank).Remove("before");
        bank = Json::Object({{"plan", bank["plan"].Int() + 1},
                             {"offer", offer},
                             {"coins", offer["initialCoins"]},
                             {"delta", 0},
                             {"previous", previous},
                             {"before", before}});
        StayAwake(player, bank, Accumulating);
    }

    // A bank never ends earlier than its player has read.
    void StayAwake(const Player& player, Json& bank, State state) const
    {
        const int64_t end = player.MidnightAfter(Now() + SecondsOf(state));
        bank.Set("state", int(state)).Set("until", std::max(end, bank["until"].Long()));
    }

    // Returns how many coins the match adds.
    int64_t Deposit(const Player& player, Json& bank, bool hasWon) const
    {
        const Json& offer = OfferOf(bank);
        const int64_t before = bank["coins"].Long();
        const int64_t cap = offer["cap"].Long();
        const int64_t percent = m_data[hasWon ? "percentOfWin" : "percentOfLoss"].Long();
        const int64_t after = std::min(cap, before + (cap - offer["initialCoins"].Long()) * percent / 100);
        bank.Set("coins", after);
        if (after == cap)
            StayAwake(player, bank, Full);
        return after - before;
    }

    std::vector<Package> PackagesOf(const Json& bank) const
    {
        const std::string product = OfferOf(bank)["product"].Text();
        std::vector<Package> packages{{IdOf(bank), product, GoodsOf(bank, 1)}};
        const int64_t lastSeen = IsAwake(bank) ? Now() : bank["until"].Long() - SecondsOf(Asleep);
        const auto add = [&](const std::string& id, const Json& start) {
            packages.push_back(
                {id, product,
                 GoodsOf(bank, lastSeen < start.Long() ? 1 : m_data["boost"]["factor"].Double())});
        };
        for (const Json& start : bank["boosts"])
            add(BoostedIdOf(bank, start.Long()), start);
        return packages;
    }

    // Returns what a purchase pays. A sleeping bank pays what it held when it fell asleep.
    Json GoodsOf(const Json& bank, double factor) const
    {
        const Json& offer = OfferOf(bank);
        const int64_t coins = bank["coins"].Long();
        const int64_t saved = coins - offer["initialCoins"].Long();
        const int64_t room = offer["cap"].Long() - offer["initialCoins"].Long();
        Json goods = Wallet::Coins(std::llround(double(coins) * factor));
        const auto range = std::ranges::find_if(offer["goods"], [&](const Json& each) {
            return saved * 100 >= room * each["fromPercent"].Long();
        });
        if (range != offer["goods"].end())
            for (const Json& entry : (*range)["goods"])
                goods.Add(entry);
        return goods;
    }

    const Json m_data = ReadData("piggy.json");
    const Seasons m_boosts{m_data["boost"]};
};

const RegisteredFeature<Piggy> registeredPiggy("piggy");

}

}
