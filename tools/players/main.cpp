// Prints what typical players experience at different levels, and whether the economy keeps its bands. See
// docs/economy.md.
#include "server/Files.h"
#include "tools/players/GemSale.h"
#include "tools/players/GrandPrizes.h"
#include "tools/players/MoneySales.h"
#include "tools/players/TypicalPlayer.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <future>
#include <limits>
#include <map>
#include <numeric>
#include <thread>

namespace {

using namespace server;

// PrintBands walks these levels in this order and compares each with the one before, so they have
// to rise.
constexpr int levels[] = {6, 10, 14, 17, 20, 30, 50};
constexpr int careerDays[] = {1, 3, 7, 14, 30, 60};
// Has to be one of `levels`: Run looks it up there and swaps it to the front without checking that
// it was found.
constexpr int longLifeLevel = 20; // at which the players live through a whole album
// Stands in for a day that did not come. It lies beyond the longest life of 56 days, so it sorts
// behind real days, and a median equals it when at least half of the players got nothing.
constexpr int never = 99;

struct Options {
    int players = 24; // at each level
    int careers = 40; // from the first level on
    int days = 60;    // of a career at most
    // hardware_concurrency may return 0 when the number of cores is unknown, and ForEach would
    // then start no worker and do no job.
    unsigned threads = std::max(1u, std::thread::hardware_concurrency());
    int rummy51 = TypicalPlayer::Habits().percentOfRummy51;
};

// --- lives

void ForEach(size_t count, unsigned threads, const std::function<void(size_t)>& run)
{
    // All workers draw their job numbers from this counter, so each job runs once and a slow one
    // holds up just its own worker. With 5 jobs and 3 threads it ends at 8, because each worker
    // draws one number past the end before it stops. `run` is called from several threads at once,
    // so callers write to a slot of their own or to atomics.
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    for (unsigned i = 0; i < threads; ++i)
        workers.push_back(std::async(std::launch::async, [&] {
            for (size_t job = next++; job < count; job = next++)
                run(job);
        }));
    // An exception ends just the worker that met it; the others go on with the remaining jobs. If
    // get throws here, the futures still wait for their threads when they are destroyed, and
    // `next` outlives them because it is declared first.
    for (std::future<void>& worker : workers)
        worker.get(); // throws what has gone wrong
}

// Players arrive in the first week of an album.
int64_t ArrivalOf(size_t number)
{
    // A fixed instant instead of the clock, so that arrivals do not depend on when the tool runs.
    constexpr int64_t anyTime = 1'800'000'000;
    const Seasons albums(ReadData("albums.json"));
    // Takes the album after the one at that instant and spreads the players over its first seven
    // days: number 9 arrives two days after the start, as 9 % 7 is 2.
    return albums.After(albums.At(anyTime), 1).start + int64_t(number % 7) * day;
}

// What one player's career leaves behind for the figures. `days` has one entry for each day lived,
// taken after the day is over, so days[0] is the end of the first day.
struct Career {
    struct Day {
        int level;
        int64_t coins;
    };
    std::vector<Day> days{};
    // Holds just levels that were reached by playing; the level at which the career starts has no
    // entry.
    std::map<int, int64_t> arrivals{}; // the coins with which the player has reached a level
};

// Plays one career from the default account. The third argument differs from player to player:
// here it is number + 1, in LiveAt it also depends on the level.
Career LiveFromTheFirstLevel(size_t number, const Options& options)
{
    TypicalPlayer player({}, ArrivalOf(number), number + 1, {.percentOfRummy51 = options.rummy51});
    Career career;
    for (int today = 0; today < options.days; ++today) {
        const int before = player.Account().level;
        player.LiveADay();
        career.days.push_back({player.Account().level, player.Account().coins});
        // A day can bring several levels. A player who goes from 4 to 7 gets entries for 5, 6 and
        // 7, all with the balance at the end of that day.
        for (int level = before + 1; level <= player.Account().level; ++level)
            career.arrivals[level] = player.Account().coins;
    }
    return career;
}

// What one player at a given starting level leaves behind. `firstWeek` feeds the figures per day,
// while `features` and `end` cover the whole life.
struct Life {
    int level;
    Diary firstWeek{};
    std::map<std::string, TypicalPlayer::FeatureSeen> features{};
    int64_t end = 0;
};

// Starts a player directly at a level, with coins that Run takes from the careers. Gems grow with
// the level: at level 20 they are firstGems + 200.
Life LiveAt(int level, int64_t coins, size_t number, const Options& options)
{
    TypicalPlayer player({.level = level, .coins = coins, .gems = firstGems + 10 * level}, ArrivalOf(number),
                         1000 * uint64_t(level) + number, {.percentOfRummy51 = options.rummy51});
    Life life{.level = level};
    for (int today = 0; today < (level == longLifeLevel ? 56 : 28); ++today) {
        player.LiveADay();
        // The copy has to be made after exactly seven days, because Figures divides the sums of
        // this diary by 7.
        if (today == 6)
            life.firstWeek = player.diary;
    }
    life.features = player.features;
    // The player's own clock after the last day. FinishersOf and DayOfFirstPrize measure against
    // it whether there was time enough for a season or a prize.
    life.end = player.Now();
    return life;
}

// --- figures

double Mean(const std::vector<double>& values)
{
    return values.empty() ? 0 : std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

// The value that the part of all values does not reach; 0.5 is the median.
double Quantile(std::vector<double> values, double part)
{
    // DayOfFirstPrize and OnDay deal with an empty sample before they call, because to them it
    // means something else than `never`.
    if (values.empty())
        return never;
    std::ranges::sort(values);
    // Picks an existing value and does not interpolate. Of 4 values, 0.5 takes index 2, the upper
    // of the middle two; of 40 values, 0.05 takes index 2, the third smallest. The minimum keeps a
    // part of 1 inside the range.
    return values[std::min(values.size() - 1, size_t(part * double(values.size())))];
}

// How many of the seasons that players have seen they have finished.
struct Finishers {
    int finished = 0;
    int all = 0;

    // Needs `all` above 0, which FinishersOf ensures by returning nullopt otherwise.
    double Share() const { return double(finished) / all; }
    // Whether a smaller part of all players finishes. A small sample has to miss the part by more.
    bool AreFewerThan(double part) const
    {
        constexpr double byChance = 3; // standard deviations, because many levels and features are compared
        // The spread of a binomial count is subtracted from the expected one. With a part of 0.75
        // and 48 seasons, 36 are expected and the deviation is sqrt(0.75 * 0.25 * 48) = 3, so the
        // answer is true below 36 - 9 = 27 finished seasons.
        return finished < part * all - byChance * std::sqrt(part * (1 - part) * all);
    }
};

// Owns all simulated lives and careers and answers the questions of the report. Its methods pick
// the sample of a level and reduce it to a mean, a median or a count. Nothing is cached, so each
// call goes through the sample again.
class Figures {
public:
    Figures(std::vector<Life> lives, std::vector<Career> careers)
        : m_lives(std::move(lives)), m_careers(std::move(careers))
    {
    }

    std::vector<double> Of(int level, const std::function<double(const Life&)>& value) const
    {
        std::vector<double> values;
        for (const Life& life : m_lives)
            if (life.level == level)
                values.push_back(value(life));
        return values;
    }

    // From 1, or `never` if most players get none. nullopt if the feature was open to nobody for a week.
    std::optional<double> DayOfFirstPrize(int level, const std::string& feature) const
    {
        std::vector<double> days;
        for (const Life& life : m_lives) {
            const auto seen = life.features.find(feature);
            if (life.level != level || seen == life.features.end())
                continue;
            const auto& [since, prize, seasons] = seen->second;
            // A player without a prize counts just when the feature was open for more than a week
            // of the life; otherwise a short remainder would pass for `never`. A player with a
            // prize always counts.
            if (prize || life.end - since > 7 * day)
                days.push_back(prize ? double(1 + (*prize - since) / day) : never);
        }
        return days.empty() ? std::nullopt : std::optional(Quantile(days, 0.5));
    }

    // Of those seasons that the players could see nearly whole; nullopt if there was none.
    std::optional<Finishers> FinishersOf(int level, const std::string& feature) const
    {
        Finishers finishers;
        for (const Life& life : m_lives)
            if (const auto seen = life.features.find(feature);
                life.level == level && seen != life.features.end())
                for (const auto& season : seen->second.seasons) {
                    // How late the player came into the season. More than a sixth of its length
                    // rules the season out: of 30 days, 5 may be missed, but not 6.
                    const int64_t missed = season.since - season.season.start;
                    const int64_t length = season.season.end - season.season.start;
                    // A season that outlasts the life without being finished is undecided and is
                    // left out. One that is already finished counts, even if it ends later.
                    if (missed * 6 > length || (season.season.end > life.end && !season.finished))
                        continue;
                    ++finishers.all;
                    finishers.finished += season.finished.has_value();
                }
        return finishers.all > 0 ? std::optional(finishers) : std::nullopt;
    }

    // A player who got nothing from the source counts as 0, so this is the mean over all players
    // of the level and not just over those who received something.
    double CoinsADay(int level, const std::string& source) const
    {
        return Mean(Of(level, [&](const Life& life) {
            const auto coins = life.firstWeek.coins.find(source);
            return coins == life.firstWeek.coins.end() ? 0 : double(coins->second) / 7;
        }));
    }
    double GemsADay(int level) const
    {
        return Mean(Of(level, [](const Life& life) {
            double sum = 0;
            for (const auto& [source, gems] : life.firstWeek.gems)
                sum += double(gems) / 7;
            return sum;
        }));
    }
    double FreeCoinsADay(int level) const
    {
        return Mean(Of(level, [](const Life& life) { return double(life.firstWeek.FreeCoins()) / 7; }));
    }
    // Averages the stake within each player first and then over the players, so frequent players
    // weigh no more than others. The maximum avoids a division by zero for a week without matches.
    double BuyIn(int level) const
    {
        return Mean(Of(level, [](const Life& life) {
            return double(life.firstWeek.staked) / std::max(1, life.firstWeek.matches);
        }));
    }
    double LostADay(int level) const
    {
        return Mean(Of(level, [](const Life& life) { return double(life.firstWeek.lost) / 7; }));
    }
    // Expresses the free coins of a day in buy-ins and spreads them over the matches of a day.
    // With 6000 free coins, a buy-in of 500 and 20 matches, that is 12 buy-ins, or 0.6 a match. It
    // divides the means of the level, not the values of single players.
    double FreeBuyInsAMatch(int level) const
    {
        const double matches =
            Mean(Of(level, [](const Life& life) { return double(life.firstWeek.matches) / 7; }));
        return FreeCoinsADay(level) / BuyIn(level) / matches;
    }

    // The coins with which players arrive at a level.
    static double Arrival(const std::vector<Career>& careers, int level, double part)
    {
        // Static because Run needs the median arrival to start the lives, before there is a
        // Figures object. Careers that have not reached the level are left out of the sample.
        std::vector<double> coins;
        for (const Career& career : careers)
            if (const auto arrival = career.arrivals.find(level); arrival != career.arrivals.end())
                coins.push_back(double(arrival->second));
        return Quantile(coins, part);
    }
    double Arrival(int level, double part) const { return Arrival(m_careers, level, part); }
    // `today` counts from 1. Careers shorter than that are skipped, and if none is long enough the
    // result is 0: with --days 20, the columns for 30 and 60 days show 0.
    double OnDay(int today, const std::function<double(const Career::Day&)>& value) const
    {
        std::vector<double> values;
        for (const Career& career : m_careers)
            if (career.days.size() >= size_t(today))
                values.push_back(value(career.days[size_t(today) - 1]));
        return values.empty() ? 0 : Quantile(values, 0.5);
    }

private:
    std::vector<Life> m_lives;
    std::vector<Career> m_careers;
};

// --- the report

void PrintRow(const std::string& name, const std::function<std::string(int level)>& text)
{
    std::printf("  %-12s", name.c_str());
    // All rows go through the levels in the same order and width, which is what lines them up with
    // the header row.
    for (const int level : levels)
        std::printf("%9s", text(level).c_str());
    std::printf("\n");
}

std::string Number(double value, int digits = 0)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", digits, value);
    return text;
}

void PrintTables(const Figures& figures)
{
    std::printf("\nThe day of the first prize, counted from the day on which the feature is open:\n");
    PrintRow("level", [](int level) { return std::to_string(level); });
    for (const auto& feature : TypicalPlayer::Places())
        PrintRow(feature.name, [&](int level) {
            const auto prize = figures.DayOfFirstPrize(level, feature.name);
            // The exact comparison works because Quantile hands back an element unchanged. A dash
            // means that there was no player to judge by, which differs from most players getting
            // nothing.
            return !prize ? "-" : *prize == never ? "never" : Number(*prize);
        });
    std::printf("\nPlayers who finish a season:\n");
    for (const auto& feature : TypicalPlayer::Places())
        PrintRow(feature.name, [&](int level) {
            const auto finishers = figures.FinishersOf(level, feature.name);
            return finishers && feature.hasGoal ? Number(100 * finishers->Share()) + " %" : "-";
        });
    std::printf("\nCoins a day in the first week:\n");
    // These sources are not among the places, so they are named by hand. The names have to match
    // the diary's keys, since CoinsADay shows an unknown source as 0.
    std::vector<std::string> sources{"gifts", "levels", "leftovers"};
    for (const auto& feature : TypicalPlayer::Places())
        sources.emplace_back(feature.name);
    for (const std::string& source : sources)
        PrintRow(source, [&](int level) { return Number(figures.CoinsADay(level, source)); });
    PrintRow("together", [&](int level) { return Number(figures.FreeCoinsADay(level)); });
    PrintRow("buy-ins/match", [&](int level) { return Number(figures.FreeBuyInsAMatch(level), 2); });
    PrintRow("buy-in", [&](int level) { return Number(figures.BuyIn(level)); });
    PrintRow("lost a day", [&](int level) { return Number(figures.LostADay(level)); });
    PrintRow("gems", [&](int level) { return Number(figures.GemsADay(level)); });
}

// Pairs a package of gems with the coins that the store gives for the same price, so that the two
// can be compared directly.
struct Package {
    double price;
    int64_t gems;
    int64_t coins; // for the same price
};

std::vector<Package> Packages()
{
    const Json store = ReadData("store.json");
    std::vector<Package> packages;
    const Json& ofCoins = store["bPe"]["pks"];
    // The index serves for both lists below, so the packages of gems have to stand in the same
    // order of prices as those of coins. PrintGemSales relies on exactly two results, the smaller
    // first.
    for (size_t i : {size_t(2), ofCoins.Count() - 1}) { // $4.99 and the largest
        Package package{.price = ofCoins[i]["cot"].Double(), .gems = 0, .coins = 0};
        for (const Json& entry : ofCoins[i]["gLt"])
            package.coins += entry["gTe"].Text() == "C" ? entry["quy"].Long() : 0;
        package.gems = store["iZMp"]["gems"]["dCt"]["cot"][i]["gLt"][0]["quy"].Long();
        packages.push_back(package);
    }
    return packages;
}

// Prints the coins for a dollar, and returns whether the store gives more everywhere.
bool PrintGemSales(unsigned threads)
{
    constexpr uint64_t evenings = 12;
    const std::vector<Package> packages = Packages();
    const std::vector<GemSale> sales = GemSale::All();
    // Atomic because evenings of the same cell may run on different threads at once. The vector
    // gets its full size here, as atomics can be neither copied nor moved.
    std::vector<std::atomic<int64_t>> coins(sales.size() * packages.size());
    ForEach(coins.size() * evenings, threads, [&](size_t job) {
        // A cell is one sale with one package, and its twelve evenings are consecutive jobs. With
        // two packages, job 41 belongs to cell 3, which is sale 1 with package 1, and passes 42 to
        // CoinsFor.
        const size_t cell = job / evenings;
        coins[cell] += sales[cell / packages.size()].CoinsFor(packages[cell % packages.size()].gems, job + 1);
    });
    std::printf("\nCoins for a dollar of gems, spent in one evening:%11s%9s\n", "$4.99", "$49.99");
    bool isStoreBest = true;
    for (size_t sale = 0; sale < sales.size(); ++sale) {
        std::printf("  %-46s", sales[sale].Name().c_str());
        for (size_t i = 0; i < packages.size(); ++i) {
            const double each = double(coins[sale * packages.size() + i]) / evenings;
            std::printf("%11.0f", each / packages[i].price);
            // Compares whole packages, not coins for a dollar, as both cost the same. A tie
            // already counts against the store.
            isStoreBest &= each < double(packages[i].coins);
        }
        std::printf("\n");
    }
    std::printf("  %-46s%11.0f%11.0f\n", "coins from the store",
                double(packages[0].coins) / packages[0].price, double(packages[1].coins) / packages[1].price);
    return isStoreBest;
}

// --- the bands

// Every smallest buy-in that a task asks for, and the level from which it does.
std::vector<std::pair<int, int64_t>> BuyInsAsked()
{
    std::vector<std::pair<int, int64_t>> asked;
    const auto add = [&](const std::string& file, const char* offers, const char* buyIn) {
        const Json data = ReadData(file);
        // An offer may name its own level; the level of the whole file is passed along as the
        // default.
        for (const Json& offer : data[offers])
            asked.emplace_back(offer["fromLevel"].Int(data["level"].Int()), offer[buyIn].Long());
    };
    add("missions.json", "stakes", "bet");
    add("race.json", "offers", "smallestBuyIn");
    add("quests.json", "offers", "leastBuyIn");
    return asked;
}

// A balance after ten losses at the tables that the player chooses, as a part of the one before.
double PartAfterTenLosses(double coins)
{
    // Read once and kept, because PrintBands calls this for each level.
    static const Rooms rooms;
    double left = coins;
    for (int loss = 0; loss < 10; ++loss) {
        // Stays 0 when no table fits the balance, and the loss then costs nothing.
        double buyIn = 0;
        // The player sits down at the dearest table whose buy-in fits twenty times into what is
        // left, so stakes shrink with the balance. With 1000 coins and tables of 10 and 50, the
        // first loss costs 50 and the other nine 10 each; 860 coins remain, a part of 0.86.
        for (const auto& [id, table] : rooms.Tables())
            if (double(table.buyIn) * 20 <= left)
                buyIn = std::max(buyIn, double(table.buyIn));
        left -= buyIn;
    }
    return left / coins;
}

int64_t LeastGiftsOfADay()
{
    const Json data = ReadData("bonuses.json");
    int64_t smallest = data["dailyPrizes"][0].Long();
    for (const Json& prize : data["dailyPrizes"])
        smallest = std::min(smallest, prize.Long());
    int64_t gift = 0; // of the inn, with its voucher
    for (const Json& entry : ReadData("campaigns/inn-gift.json")["zones"]["inn-gift"]["dCt"]["cot"][0]["gLt"])
        gift += entry["gTe"].Text() == "V" ? entry["vae"].Long() : entry["quy"].Long();
    // Counts three hourly gifts, the first step of the streak and the smallest daily prize, so a
    // lucky draw or a long streak does not enter the sum.
    return 3 * data["hourlyCoins"].Long() + data["streak"][0].Long() + smallest + gift;
}

int64_t SmallestBuyIn()
{
    int64_t smallest = std::numeric_limits<int64_t>::max();
    // Declaring the rooms in the loop header keeps them alive while their tables are read. Without
    // tables the result would be the largest int64_t.
    for (const Rooms rooms; const auto& [id, table] : rooms.Tables())
        smallest = std::min(smallest, table.buyIn);
    return smallest;
}

// Checks the measured figures against fixed limits and prints one line for each band. The result
// becomes the exit code of the program, so a single broken band makes the run fail.
bool PrintBands(const Figures& figures, bool isStoreBest)
{
    bool isAllKept = true;
    const auto print = [&](const std::string& band, bool isKept, const std::string& detail = "") {
        std::printf("  %-7s %s%s\n", isKept ? "kept" : "broken", band.c_str(),
                    detail.empty() ? "" : (": " + detail).c_str());
        isAllKept &= isKept;
    };
    // Each string collects the places where a band is broken, such as " 0.25 at level 30,". An
    // empty one means that the band is kept.
    std::string late, unfinished, poor, small, unbalanced;
    // High enough that the first level cannot fail the comparison with a level before it.
    double before = 1e9;
    for (const int level : levels) {
        const std::string place = " at level " + std::to_string(level) + ",";
        for (const auto& feature : TypicalPlayer::Places()) {
            const auto first = figures.DayOfFirstPrize(level, feature.name);
            // A limit of 0 means that none is set for the feature, and nullopt that no player
            // could be judged.
            if (first && feature.firstPrizeWithin > 0 && *first > feature.firstPrizeWithin)
                late += " " + std::string(feature.name) + place;
            const auto finishers = figures.FinishersOf(level, feature.name);
            if (finishers && feature.hasGoal && finishers->AreFewerThan(0.75))
                unfinished += " " + std::string(feature.name) + place;
        }
        const double free = figures.FreeBuyInsAMatch(level);
        // A tenth of slack lets small random rises pass: after 0.80, a level may show up to 0.88.
        if (free < 0.3 || free > 2 || free > before * 1.1)
            unbalanced += " " + Number(free, 2) + place;
        // Set even when the level is out of its band, so that the next one is compared with its
        // direct neighbour.
        before = free;
        // If the package held 3000 coins, the band would break above 2000 free coins a day.
        if (1.5 * figures.FreeCoinsADay(level) > double(Packages()[0].coins))
            small += place;
        // A loss takes at most a twentieth of the balance, so ten leave at least 0.95 to the tenth
        // power, about 0.599. The limit lies just below that.
        if (PartAfterTenLosses(figures.Arrival(level, 0.5)) < 0.59)
            poor += place;
    }
    std::string tooDear;
    // Uses the poorest twentieth on arrival: a buy-in of 100 asks for 2000 coins there. Tasks from
    // level 1 are measured at level 2, because careers record no arrival at the level where they
    // start.
    for (const auto& [level, buyIn] : BuyInsAsked())
        if (figures.Arrival(std::max(2, level), 0.05) < 20 * double(buyIn))
            tooDear += " " + std::to_string(buyIn) + " at level " + std::to_string(level) + ",";

    std::printf("\nBands:\n");
    print("the first prize on the first or second day, an album's first set in a week", late.empty(), late);
    print("three quarters of the players finish each season", unfinished.empty(), unfinished);
    print("all free coins are 0.3 to 2 buy-ins a match, and fewer at higher levels", unbalanced.empty(),
          unbalanced);
    print("gems bring fewer coins than the coin package of the same price", isStoreBest);
    print("nineteen of twenty players can pay what a task asks for twenty times", tooDear.empty(), tooDear);
    print("the coin package for $4.99 is worth more than a day and a half of free coins", small.empty(),
          small);
    print("ten losses in a row leave three fifths of the balance", poor.empty(), poor);
    print("the gifts of any day pay 30 buy-ins of the smallest table",
          LeastGiftsOfADay() >= 30 * SmallestBuyIn());
    // Like the strings above, the result is empty when the band is kept and otherwise becomes the
    // detail of the line.
    const std::string dear = PoorSales();
    print("what is sold for money is worth at least what the store gives for that price", dear.empty(), dear);
    const std::string ordinary = OrdinaryGrandPrizes();
    print("a grand prize is six times any other coin prize, and has something of its own", ordinary.empty(),
          ordinary);
    return isAllKept;
}

bool Run(const Options& options)
{
    // Careers have to be complete before the lives begin, since each life starts with the median
    // balance of the careers at its level. Both vectors get their full size first, so that jobs
    // can fill their own slots without a lock.
    std::vector<Career> careers(size_t(options.careers));
    ForEach(careers.size(), options.threads,
            [&](size_t i) { careers[i] = LiveFromTheFirstLevel(i, options); });

    // The long lives come first, so that all threads end at about the same time.
    std::vector<Life> lives(std::size(levels) * size_t(options.players));
    ForEach(lives.size(), options.threads, [&](size_t job) {
        std::vector<int> order(std::begin(levels), std::end(levels));
        // Swaps level 20 with level 6 and leaves the others in place, giving 20, 10, 14, 17, 6,
        // 30, 50.
        std::ranges::swap(order.front(), *std::ranges::find(order, longLifeLevel));
        // With 24 players at each level, jobs 0 to 23 live at level 20, and job 30 is player 6 at
        // level 10. The order of the results does not matter, because Figures filters by level.
        const int level = order[job / size_t(options.players)];
        lives[job] = LiveAt(level, int64_t(Figures::Arrival(careers, level, 0.5)),
                            job % size_t(options.players), options);
    });

    // Both vectors are empty after this, so whatever follows has to ask `figures`.
    const Figures figures(std::move(lives), std::move(careers));
    std::printf("A career without payments (medians):\n  day    ");
    for (const int today : careerDays)
        std::printf("%9d", today);
    std::printf("\n  level  ");
    for (const int today : careerDays)
        std::printf("%9.0f", figures.OnDay(today, [](const Career::Day& one) { return double(one.level); }));
    std::printf("\n  coins  ");
    for (const int today : careerDays)
        std::printf("%9.0f", figures.OnDay(today, [](const Career::Day& one) { return double(one.coins); }));
    std::printf("\n\nCoins on arrival:\n");
    PrintRow("level", [](int level) { return std::to_string(level); });
    PrintRow("median", [&](int level) { return Number(figures.Arrival(level, 0.5)); });
    PrintRow("poorest 5 %", [&](int level) { return Number(figures.Arrival(level, 0.05)); });
    PrintTables(figures);
    // The argument is evaluated first, so the table of gem sales appears before the bands.
    return PrintBands(figures, PrintGemSales(options.threads));
}

}

int main(int count, char** arguments)
{
    Options options;
    // Options come in pairs of name and value, hence the step of 2.
    for (int i = 1; i < count; i += 2) {
        const std::string option = arguments[i];
        // A missing value or one that is not a number becomes 0, which the options that need a
        // positive number reject.
        const int value = i + 1 < count ? std::atoi(arguments[i + 1]) : 0;
        if (option == "--players" && value > 0)
            options.players = options.careers = value;
        else if (option == "--days" && value > 0)
            options.days = value;
        else if (option == "--threads" && value > 0)
            options.threads = unsigned(value);
        else if (option == "--rummy51" && value >= 0)
            options.rummy51 = value;
        else {
            // The defaults come from a fresh Options, not from the one that is partly filled by
            // earlier arguments.
            std::printf("Options: --players N   players at each level (%d)\n"
                        "         --days N      the length of a career from the first level (%d)\n"
                        "         --rummy51 N   the share of matches of Rummy 51, in percent (%d)\n"
                        "         --threads N   by default one for each core\n",
                        Options().players, Options().days, Options().rummy51);
            // --help has no branch of its own and ends up here like an unknown option; just the
            // exit code tells them apart.
            return option == "--help" ? 0 : 2;
        }
    }
    try {
        // Exit code 0 means that all bands are kept, 1 that one is broken or the run failed.
        // Exceptions from the worker threads arrive here too, because ForEach rethrows them.
        return Run(options) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "economy: %s\n", error.what());
        return 1;
    }
}
