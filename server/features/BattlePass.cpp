#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

constexpr const char* package = "season-pass";
constexpr int64_t lastDaysWithoutSale = 3 * day; // of a season, because little could be reached any more

// The prizes of each step, in the data and in the record. The client counts them as tiers, from 1.
constexpr const char* rows[] = {"free", "paid"};
constexpr size_t paidRow = 1;

// The client's letters for a step.
namespace step {
constexpr const char* ahead = "P";
constexpr const char* next = "I";
constexpr const char* reached = "C";
constexpr const char* collected = "A";
}

// A season of steps, which the player climbs with crowns. Each step has a prize for everybody and one for the
// owners of the season's pass. Crowns after the last step fill the vault, which the owners get when the
// season ends, together with all prizes that they have not collected.
//
// The record holds the "crowns", the collected steps of each row, the coins of the vault that have been
// paid ("paidCoins"), and whether the player has the season's pass ("passes", 0 or 1). The "spare" ones are
// for later seasons.
class BattlePass : public Service {
public:
    explicit BattlePass(World& world) : Service(world, "pass")
    {
        Add("/services/battlepass/getActivePlan", Needs::Token, &BattlePass::DescribePlan);
        Add("/services/battlepass/getUserPlanProgress", Needs::Token, &BattlePass::DescribeProgress);
        Add("/services/battlepass/collectStagePrizes", Needs::Token, &BattlePass::Collect);

        AddCheat("purgePlanUser", [](Json& record, const Json&) { record = Json(); });
        AddCheat("setBalance", [](Json& record, const Json& body) {
            record.Set("crowns", std::max(body["bBe"].Int(), 0));
        });
        AddCheat("setStage", [this](Json& record, const Json& body) {
            const auto number = size_t(std::clamp(body["sOId"].Int(), 1, int(Steps().Count())));
            record.Set("crowns", Steps()[number - 1]["crowns"]);
        });
        AddCheat("setTierEligibility", [](Json& record, const Json& body) {
            record.Set("passes", int(body["tEy"].Text() == "True"));
        });
    }

    void EnterSeasons(Player& player) override { Enter(player); }

    // Crowns that come between two seasons count for the next one.
    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        if (!IsCrowns(entry))
            return false;
        if (!IsOpenTo(player))
            return true;
        Enter(player);
        Json& record = Record(player);
        record.Set("crowns", record["crowns"].Long() + entry["quy"].Long(1));
        granted.Add(entry);
        return true;
    }

    void AddPackages(const Player&, std::vector<Package>& packages) const override
    {
        packages.push_back(PassForSale());
    }

    // A pass that the store confirms late, or that is bought twice, lasts for the season after.
    void OnPurchased(Player& player, const Package& bought, Json&) override
    {
        if (bought.id != package)
            return;
        Enter(player);
        Json& record = Record(player);
        record.Set("spare", record["spare"].Int() + 1);
        TakePass(record);
    }

private:
    Package PassForSale() const { return {package, m_data["product"].Text(), Json::Array()}; }

    static bool IsCrowns(const Json& good) { return good["gTe"].Text() == "PP"; }

    // --- the seasons

    Season Enter(Player& player)
    {
        const auto collect = [this](Json& left) {
            if (!left.Has("crowns")) // The player was not there.
                return Json();
            const int64_t coins = Owns(left, paidRow) ? CoinsInVault(left) - left["paidCoins"].Long() : 0;
            Json owed = Uncollected(left);
            if (coins > 0)
                owed = Wallet::Sum(Wallet::Coins(coins), owed);
            MarkCollected(left);
            left.Set("paidCoins", left["paidCoins"].Long() + coins);
            return owed;
        };
        const Season season =
            EnterSeason(player, Record(player), m_seasons, {.collect = collect, .lasting = {"spare"}});
        Json& record = Record(player);
        if (season.IsRunning(Now()))
            TakePass(record);
        // The first step needs no crowns, so its prize is owed to everybody who was there.
        if (IsOpenTo(player) && season.IsRunning(Now()))
            record.Set("crowns", record["crowns"].Long());
        return season;
    }

    // Gives the season its pass if the player has one.
    static void TakePass(Json& record)
    {
        if (!Owns(record, paidRow) && record["spare"].Int() > 0)
            record.Set("passes", 1).Set("spare", record["spare"].Int() - 1);
    }

    // The road's name and look follow the year.
    const Json& ImagesOf(const Season& season) const
    {
        return LookAt(m_data["looks"], season.Middle())["images"];
    }

    Json Uncollected(const Json& record) const
    {
        Json goods = Json::Array();
        for (size_t row = 0; row < std::size(rows); ++row)
            for (size_t i = 0; i < StepsReached(record); ++i)
                if (Owns(record, row) && !IsCollected(record, row, i))
                    goods = Wallet::Sum(goods, PrizeOf(row, i));
        return goods;
    }

    // --- the steps, which are counted from 0 here and from 1 in the record and by the client

    const Json& Steps() const { return m_data["steps"]; }
    int64_t EndOfRoad() const { return Steps()[Steps().Count() - 1]["crowns"].Long(); }
    Json PrizeOf(size_t row, size_t i) const { return Json::Array().Add(Steps()[i][rows[row]]); }
    static bool Owns(const Json& record, size_t row) { return row != paidRow || record["passes"].Int() > 0; }
    size_t StepsWith(int64_t crowns) const
    {
        return size_t(std::ranges::count_if(
            Steps(), [=](const Json& each) { return each["crowns"].Long() <= crowns; }));
    }
    size_t StepsReached(const Json& record) const { return StepsWith(record["crowns"].Long()); }
    static bool IsCollected(const Json& record, size_t row, size_t i)
    {
        return std::ranges::any_of(record[rows[row]],
                                   [=](const Json& number) { return size_t(number.Int()) == i + 1; });
    }

    int64_t BulksInVault(const Json& record) const
    {
        const int64_t more = record["crowns"].Long() - EndOfRoad();
        return std::clamp<int64_t>(more / m_data["vault"]["crowns"].Long(), 0,
                                   m_data["vault"]["most"].Long());
    }
    int64_t CoinsInVault(const Json& record) const
    {
        return BulksInVault(record) * m_data["vault"]["coins"].Long();
    }

    // --- commands

    void AddCheat(const std::string& name, std::function<void(Json& record, const Json& body)> change)
    {
        Add("/services/battlepass/cheat/" + name, Needs::UnsignedTester,
            [=, this](Player& player, const Json& body) {
                Enter(player);
                change(Record(player), body);
                return Success();
            });
    }

    Json DescribePlan(Player& player, const Json&)
    {
        const Season season = Enter(player);
        return season.IsRunning(Now()) ? Describe(season, player) : Refusal(Refused::NoPlan);
    }

    Json Describe(const Season& season, Player& player) const
    {
        const Json& record = Record(player);
        // The client sells the second entry.
        Json products = Json::Array({Json::Object({{"oId", 1}, {"tCt", "0"}, {"pId", ""}, {"ePId", ""}})});
        if (Owns(record, paidRow) || Now() < season.end - lastDaysWithoutSale) {
            products.Add(Json::Object(
                {{"oId", 2}, {"tCt", m_data["price"]}, {"pId", package}, {"ePId", m_data["product"]}}));
        }
        return Success({{"iAs", ImagesOf(season)},
                        {"sDe", season.start},
                        {"eDe", season.end},
                        {"pId", season.id},
                        {"pSe", step::next},
                        {"tCPe", products}});
    }

    Json DescribeProgress(Player& player, const Json&)
    {
        const Season season = Enter(player);
        if (!season.IsRunning(Now()))
            return Refusal(Refused::NoPlan);
        const Json& record = Record(player);
        const bool isVaultOpen = StepsReached(record) == Steps().Count();
        Json tiers = Json::Array();
        for (size_t row = 0; row < std::size(rows); ++row)
            tiers.Add(Json::Object({{"bTe", rows[row]},
                                    {"oId", row + 1},
                                    {"iEe", Owns(record, row)},
                                    {"bSs", DescribeSteps(player, season, row)}}));
        return Success({{"bBe", record["crowns"].Long()},
                        {"cSe", StepsReached(record)},
                        {"vSe", isVaultOpen ? "I" : "L"},
                        {"cBNm", BulksInVault(record)},
                        {"vBTd", m_data["vault"]["crowns"]},
                        {"vBCPe", m_data["vault"]["coins"]},
                        {"mNBs", m_data["vault"]["most"]},
                        {"bTs", tiers}});
    }

    Json DescribeSteps(Player& player, const Season& season, size_t row) const
    {
        const Json& record = Record(player);
        const size_t reached = StepsReached(record);
        Json steps = Json::Array();
        for (size_t i = 0; i < Steps().Count(); ++i) {
            const bool isCollected = IsCollected(record, row, i);
            const char* state = isCollected    ? step::collected
                                : i < reached  ? step::reached
                                : i == reached ? step::next
                                               : step::ahead;
            const Json prize = isCollected
                                   ? m_world.wallet.WithoutDoubles(player, PrizeOf(row, i), season.start)
                                   : m_world.wallet.WithoutDoubles(player, PrizeOf(row, i));
            steps.Add(Json::Object(
                {{"oId", i + 1}, {"tHd", Steps()[i]["crowns"]}, {"sTe", state}, {"gLt", prize}}));
        }
        return steps;
    }

    Json Collect(Player& player, const Json& body)
    {
        const Season season = Enter(player);
        if (!season.IsRunning(Now()))
            return Refusal(Refused::NoPlan);
        Json& record = Record(player);
        const auto row = size_t(body["tOId"].Int() - 1);
        const auto i = size_t(body["sOId"].Int() - 1);
        if (row >= std::size(rows) || i >= Steps().Count())
            return Refusal(Refused::UnknownAction);
        if (IsCollected(record, row, i))
            return Refusal(Refused::AlreadyDone);
        if (!Owns(record, row) || i >= StepsReached(record))
            return Refusal(Refused::OutOfTurn);
        Json collected = record[rows[row]] ? record[rows[row]] : Json::Array();
        record.Set(rows[row], collected.Add(i + 1));
        return Success({{"sPs", m_world.wallet.Grant(player, PrizeOf(row, i))}});
    }

    void MarkCollected(Json& record) const
    {
        for (size_t row = 0; row < std::size(rows); ++row) {
            Json reached = Json::Array();
            for (size_t i = 0; i < StepsReached(record); ++i)
                reached.Add(i + 1);
            if (Owns(record, row))
                record.Set(rows[row], reached);
        }
    }

    const Json m_data = ReadData("battlePass.json");
    const Seasons m_seasons{m_data};
};

const RegisteredFeature<BattlePass> registeredBattlePass("battlePass",
                                                         {.goods = {"PP"}, .needs = {"missions"}});

}

}
