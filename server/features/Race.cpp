/*
 * Keeps one race per player as a state in that player's record. Join writes a race into it through
 * Begin, OnMatchEnded moves the rivals and the player on, and Collect pays the prize and has Leave
 * cut the record down to what the next race needs. No timer is involved: IsRunning, IsOver and
 * IsPausing tell the state from the record and the clock, and Racers rebuilds the standings from
 * the stored moments. Describe and Collect both rank through Racers and PrizeOf, so the prize
 * shown at the end is the one paid.
 */
#include "server/bots/Personality.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace server {

namespace {

// The client's numbers for what brings a racer forward.
enum Kind { Coins = 6, Wins = 7 };

// A race against four villagers. It ends when the player has what it takes, or after a day, and each day has
// one to join. A player who was the first gets the next race among winners, with better prizes and faster
// rivals.
//
// Each villager has a number of gains for the day, which differs from race to race. They come by the clock,
// but whenever the player has finished a match that counts, the villagers have played one too, and their next
// gain may come soon after.
//
// The record holds the present race: its kind, what it takes ("goal"), its "start" and "end", the player's
// "items", and the "rivals", each with the moments of his gains and how much each of them brings. "finish" is
// set when the player has reached the goal, and "seen" are the balances that the client has shown already.
// After a race the record holds the "next" moment at which one begins.
class Race : public Service {
public:
    explicit Race(World& world) : Service(world, "race")
    {
        const std::string path = "/services/race/";
        Add(path + "getActivePlan", Needs::Signature, &Race::DescribePlan);
        Add(path + "getUserPlanProgress", Needs::Signature, &Race::DescribeProgress);
        Add(path + "assignUserToRace", Needs::Signature, &Race::Join);
        Add(path + "collectPrize", Needs::Signature, &Race::Collect);
        Add(path + "getInGameConfigurations", Needs::Signature, &Race::DescribeTables);

        const std::string cheats = path + "cheats/";
        Add(cheats + "purgeUserPlan", Needs::Tester, &Race::Purge);
        Add(cheats + "instantWinCheat", Needs::Tester, &Race::WinAtOnce);
        Add(cheats + "instantLoseCheat", Needs::Tester, &Race::LoseAtOnce);
        Add(cheats + "setUserItemsBalance", Needs::Tester, &Race::SetItems);
        Add(cheats + "setShadowsItemsBalance", Needs::Tester, &Race::SetItemsOfRivals);
        Add(cheats + "setRaceTimer", Needs::Tester, &Race::SetTimer);
    }

    // A match at a table below the race's smallest buy-in moves neither the player nor the rivals.
    // In a race for wins a match brings 1 or 0, in one for coins what was won.
    void OnMatchEnded(const SeatedPlayer& who, bool, Json&) override
    {
        Json& race = Record(who.player);
        const int64_t buyIn = who.Table().buyIn;
        if (!IsRunning(who.player, race) || buyIn < race["smallestBuyIn"].Long())
            return;
        // The rivals go first, so they are measured against the player's items from before this
        // match.
        AdvanceRivals(race);
        const int64_t items = race["kind"].Int() == Wins ? int(who.HasWon()) : who.CoinsWon();
        SetItems(race, race["items"].Long() + items);
        who.send({"R2", Message::Of(race["number"].Int(), 0, 0, 0, 0, 0, 0, 0, items)});
    }

private:
    // --- the race

    bool IsRunning(const Player& player, const Json& race) const
    {
        // Begin writes the goal and Leave drops it, so a record with a goal holds a race that is
        // either running or waiting to be collected.
        return race["goal"] && !race["finish"] && EndOf(player, race) > Now();
    }
    bool IsOver(const Player& player, const Json& race) const
    {
        return race["goal"] && !IsRunning(player, race);
    }
    // No race ends further ahead. While it seems to, the machine's date is wrong.
    int64_t EndOf(const Player& player, const Json& race) const
    {
        return std::min(AfterMatch(player, race["end"].Long()), Now() + Length());
    }
    int64_t Length() const { return m_data["raceHours"].Long() * hour; }
    bool IsPausing(const Json& race) const
    {
        const int64_t wait = race["next"].Long() - Now();
        return wait > 0 && wait <= day;
    }

    // Reaching the goal ends the race and fixes the moment at which Racers ranks it. The callers
    // make sure that the race still runs, so an earlier finish is not overwritten.
    void SetItems(Json& race, int64_t items) const
    {
        race.Set("items", items);
        if (items >= race["goal"].Long())
            race.Set("finish", Now());
    }

    const Json& OfferFor(const Player& player) const
    {
        return m_data["offers"][IndexFor(player, m_data["offers"])];
    }

    // What the player can join next.
    struct Terms {
        int number;
        bool isForWinners;
        Kind kind;
        int64_t goal;
        int64_t smallestBuyIn;
        Json prizes;
    };
    // Changes nothing, so DescribePlan can show the terms that Begin will use. Begin copies them
    // into the record, and a running race keeps its goal even if the player's offer changes.
    Terms NextRace(const Player& player, const Json& race) const
    {
        const Json& offer = OfferFor(player);
        const int number = race["number"].Int() + 1;
        const bool isForWinners = race["hasWon"].Int() == 1;
        const Kind kind = number % 2 == 1 ? Wins : Coins;
        return {.number = number,
                .isForWinners = isForWinners,
                .kind = kind,
                .goal = kind == Wins ? m_data["winsToReach"].Long()
                                     : offer["buyIn"].Long() * m_data["buyInsToReach"].Long(),
                .smallestBuyIn = offer["smallestBuyIn"].Long(),
                .prizes = offer[isForWinners ? "winnersPrizes" : "prizes"]};
    }

    // Replaces the whole record, with any pause, last result and balances seen, so Join must first
    // make sure that no prize is waiting.
    void Begin(Player& player, Json& race)
    {
        const Terms terms = NextRace(player, race);
        const int steps = m_data["winsToReach"].Int();
        Json rivals = Json::Array();
        std::vector<Json> gainsOfRivals(m_data["gainsOfRivals"].begin(), m_data["gainsOfRivals"].end());
        m_world.random.Shuffle(gainsOfRivals); // Their lanes would tell who wins.
        for (const Json& range : gainsOfRivals) {
            int gains = m_world.random.Next(range[0].Int(), range[1].Int() + 1);
            if (terms.isForWinners)
                gains = std::min(steps, gains + m_data["winnersExtraGain"].Int());
            std::vector<int64_t> times;
            // Each gain falls at random into its own equal part of the race: with 4 gains in 24
            // hours, the third comes between hours 12 and 18. So the moments rise, as
            // AdvanceRivals and Racers need. Without gains the loop is skipped and nothing is
            // divided by 0.
            for (int i = 0; i < gains; ++i)
                times.push_back(Now() + Length() * i / gains + m_world.random.Next(int(Length()) / gains));
            // Four rivals take successive numbers and the next race goes on from there: for player
            // 10, race 1 uses -74 to -77 and race 2 begins at -78.
            const Json avatar =
                Personality::AvatarOf(-player.id * 7 - terms.number * 4 - int(rivals.Count()));
            // A rival needs as many gains as there are steps: a goal of 5000 in 5 steps makes 1000
            // each, and in a race for wins each is 1.
            rivals.Add(Json::Object({{"name", avatar["n"]},
                                     {"avatar", avatar.Write()},
                                     {"times", times},
                                     {"gain", terms.goal / steps}}));
        }
        race = Json::Object({{"number", terms.number},
                             {"isForWinners", int(terms.isForWinners)},
                             {"kind", int(terms.kind)},
                             {"goal", terms.goal},
                             {"smallestBuyIn", terms.smallestBuyIn},
                             {"prizes", terms.prizes},
                             {"start", Now()},
                             {"end", Now() + Length()},
                             {"items", 0},
                             {"rivals", rivals}});
    }

    // Those who are behind the player try harder than those who lead.
    void AdvanceRivals(Json& race) const
    {
        constexpr int longestDistance = 30; // in seconds
        const Json& chances = m_data["chancesOfRivals"];
        Json rivals = Json::Array();
        for (Json rival : race["rivals"]) {
            std::vector<int64_t> times;
            for (const Json& time : rival["times"])
                times.push_back(time.Long());
            // This finds the first gain still to come; one due this very second has already come.
            // With moments 100, 200 and 300 at second 200, two gains count and next is 300.
            const auto next = std::ranges::upper_bound(times, Now());
            const int64_t balance = rival["balance"].Long() + (next - times.begin()) * rival["gain"].Long();
            const Json& chance = chances[balance > race["items"].Long() ? "ahead" : "behind"];
            // Only the next gain is moved, so the number of gains stays as Begin drew it. A rival
            // with none left is passed over, and one level with the player counts as behind.
            if (next != times.end() && m_world.random.Next(100) < chance.Int())
                *next = Now() + m_world.random.Next(1, longestDistance + 1);
            // The moved gain can land behind the one after it if that was due within seconds, and
            // both upper_bound and the loop in Racers need rising moments.
            std::ranges::sort(times);
            rivals.Add(rival.Set("times", times));
        }
        race.Set("rivals", rivals);
    }

    // One racer as the race stands, or as it stood at its end.
    struct Racer {
        int64_t balance;
        int64_t arrival; // or the end of time
        int position = 1;
    };
    // Returns the player first, then the rivals in the record's order, which Describe and MarkSeen
    // rely on. Those who reached the goal rank by the moment, the others behind them by balance.
    // With a goal of 5, a rival there at second 900 comes before a player there at 1000, and a
    // rival with 4 is third.
    std::vector<Racer> Racers(const Player& player, const Json& race) const
    {
        // An ended race is ranked as of its end, so gains due later cannot change the places while
        // the prize waits.
        const int64_t now = race["finish"] ? race["finish"].Long() : std::min(Now(), EndOf(player, race));
        const int64_t goal = race["goal"].Long();
        const auto never = std::numeric_limits<int64_t>::max();
        std::vector<Racer> racers{{race["items"].Long(), race["items"].Long() >= goal ? now : never}};
        for (const Json& rival : race["rivals"]) {
            Racer racer{rival["balance"].Long(), never};
            for (const Json& time : rival["times"]) {
                if (time.Long() > now)
                    break;
                racer.balance += rival["gain"].Long();
                if (racer.balance >= goal && racer.arrival == never)
                    racer.arrival = time.Long();
            }
            racers.push_back(racer);
        }
        const auto isAhead = [](const Racer& one, const Racer& other) {
            return one.arrival != other.arrival ? one.arrival < other.arrival : one.balance > other.balance;
        };
        // The place is 1 plus the number of racers ahead. In a full tie the earlier in the list is
        // ahead, so no two share a place and the player wins his ties.
        for (size_t i = 0; i < racers.size(); ++i)
            for (size_t k = 0; k < racers.size(); ++k)
                if (isAhead(racers[k], racers[i]) || (k < i && !isAhead(racers[i], racers[k])))
                    ++racers[i].position;
        return racers;
    }
    // While the race runs, the first places show what can be won. In the end nobody wins without a step.
    Json PrizeOf(const Player& player, const Json& race, const Racer& racer) const
    {
        // If all stayed at 0, the player would win the tie and, but for this, the first prize.
        const bool isAtStart = IsOver(player, race) && racer.balance == 0;
        return isAtStart ? Json() : race["prizes"][size_t(racer.position) - 1];
    }

    // --- commands

    Json DescribePlan(Player& player, const Json&)
    {
        if (!IsOpenTo(player))
            return Refusal(Refused::NoPlan);
        const Json& race = Record(player);
        const bool hasRace = IsRunning(player, race) || IsOver(player, race);
        const char* state = IsRunning(player, race) ? "I"
                            : IsOver(player, race)  ? "C"
                            : IsPausing(race)       ? "A"
                                                    : "P";
        const Terms next = NextRace(player, race);
        return Success({{"racePlanId", hasRace ? race["number"].Int() : next.number},
                        {"raceClientStateMark", state},
                        {"isWinnerRace", hasRace ? race["isForWinners"].Int() : int(next.isForWinners)},
                        {"raceCoolDownEndDateSec",
                         hasRace ? player.MidnightAfter(race["start"].Long()) : race["next"].Long()},
                        {"raceEndDateSec", hasRace ? EndOf(player, race) : 0},
                        {"lastEntryDateSec", 0},
                        {"bundleAssets", Json::Array({"Race/lounge.bundle", "Race/lounge.bundle"})},
                        {"imageAssets", Json::Array()}});
    }

    Json DescribeProgress(Player& player, const Json& body)
    {
        Json& race = Record(player);
        if (!race["goal"])
            return Refusal(Refused::NoPlan);
        // The reply comes before MarkSeen, which overwrites the balances given here as the
        // previous ones.
        Json reply = Describe(player, race);
        if (!body["shouldKeepPreviousBalance"].Bool())
            MarkSeen(player, race);
        return reply;
    }

    Json Describe(const Player& player, const Json& race) const
    {
        Json list = Json::Array();
        const std::vector<Racer> racers = Racers(player, race);
        for (size_t i = 0; i < racers.size(); ++i) {
            const Json& rival = race["rivals"][i - 1];
            Json racer = Json::Object({{"competitorName", i == 0 ? player.avatar["n"] : rival["name"]},
                                       {"FBId", ""},
                                       {"avatarId", i == 0 ? Json(player.avatar.Write()) : rival["avatar"]},
                                       {"currentBalance", racers[i].balance},
                                       {"previousBalance", race["seen"][i].Long()},
                                       {"currentPosition", racers[i].position}});
            if (const Json prize = PrizeOf(player, race, racers[i]))
                racer.Set("racePrizes", prize);
            list.Add(racer);
        }
        return Success({{"raceClientStateMark", IsOver(player, race) ? "C" : "I"},
                        {"raceCompetitorsDataParam", list},
                        {"raceThreshold", race["goal"]},
                        {"gameEventMark", race["kind"]},
                        {"raceEndDateSec", EndOf(player, race)}});
    }

    void MarkSeen(const Player& player, Json& race) const
    {
        std::vector<int64_t> seen;
        for (const Racer& racer : Racers(player, race))
            seen.push_back(racer.balance);
        race.Set("seen", seen);
    }

    Json Join(Player& player, const Json&)
    {
        Json& race = Record(player);
        if (!IsOpenTo(player))
            return Refusal(Refused::NoPlan);
        // An ended race must be collected first, as Begin would wipe out its prize. Joining again
        // during a race only describes it.
        if (IsOver(player, race) || IsPausing(race))
            return Refusal(Refused::OutOfTurn);
        if (!IsRunning(player, race))
            Begin(player, race);
        return Describe(player, race);
    }

    Json Collect(Player& player, const Json& body)
    {
        Json& race = Record(player);
        if (!IsOver(player, race))
            return Refusal(Refused::OutOfTurn);
        const Racer own = Racers(player, race).front();
        const Json prize = PrizeOf(player, race, own);
        const bool asksForPrize = body["pzId"].Int() == 0;
        // A pzId of 0 is refused unless a prize is due, and any other is refused if one is. The
        // race then stays as it is, open to a matching request.
        if (asksForPrize != bool(prize))
            return Refusal(Refused::OutOfTurn);
        const Json granted = prize ? m_world.wallet.Grant(player, prize) : Json::Array();
        // With the goal gone the race is no longer over, so a second request is refused and the
        // prize is paid once.
        Leave(player, race, own);
        return Success({{"coinsBalance", player.coins}, {"racePrizes", granted}});
    }

    // The pause lasts until the midnight after the race's start, not its end, so a race collected
    // after that midnight leaves none. A first place without a prize, as in a tie at 0, does not
    // lead to a race among winners.
    void Leave(const Player& player, Json& race, const Racer& own) const
    {
        race = Json::Object({{"number", race["number"]},
                             {"hasWon", int(PrizeOf(player, race, own) && own.position == 1)},
                             {"next", player.MidnightAfter(race["start"].Long())}});
    }

    Json DescribeTables(Player& player, const Json&)
    {
        const Json& race = Record(player);
        if (!IsRunning(player, race))
            return Refusal(Refused::NoPlan);
        const Json filter = Json::Object(
            {{"min", race["smallestBuyIn"]}, {"max", std::numeric_limits<int>::max()}, {"iSl", 0}});
        const Json event = Json::Object({{"eId", race["kind"]}, {"itms", 1}});
        const Json tables = Json::Object({{"dFr", filter}, {"eGs", Json::Array({event})}});
        return Success({{"planId", race["number"]}, {"configurations", Json::Array({tables})}});
    }

    // --- for testers

    Json Purge(Player& player, const Json&)
    {
        // The number goes too, so the player starts again with race 1.
        Record(player) = Json();
        return Success();
    }

    Json WinAtOnce(Player& player, const Json&)
    {
        return Change(player, [this](Json& race) { SetItems(race, race["goal"].Long()); });
    }

    Json LoseAtOnce(Player& player, const Json&)
    {
        return Change(player, [this](Json& race) {
            // The emptied moments leave the rivals without an arrival, so they rank by balance
            // against a player at 0. The finish is set by hand, since SetItems sets it only at the
            // goal.
            SetRivals(race, {3, 3, 3, 3}, race["goal"].Long() / 3);
            race.Set("items", 0).Set("finish", Now());
        });
    }

    Json SetItems(Player& player, const Json& body)
    {
        return Change(player, [&](Json& race) { SetItems(race, body["rib"].Long()); });
    }

    Json SetItemsOfRivals(Player& player, const Json& body)
    {
        std::vector<int64_t> balances;
        for (const Json& balance : body["rsb"])
            balances.push_back(balance.Long());
        return Change(player, [&](Json& race) { SetRivals(race, balances, 1); });
    }

    Json SetTimer(Player& player, const Json& body)
    {
        return Change(player, [&](Json& race) { race.Set("end", Now() + body["rmed"].Long() * 60); });
    }

    // A change needs a running race, so a cheat cannot alter standings that wait to be collected.
    Json Change(Player& player, const std::function<void(Json& race)>& change)
    {
        Json& race = Record(player);
        if (!IsRunning(player, race))
            return Refusal(Refused::OutOfTurn);
        change(race);
        return Success();
    }

    static void SetRivals(Json& race, const std::vector<int64_t>& balances, int64_t factor)
    {
        Json rivals = Json::Array();
        for (size_t i = 0; i < race["rivals"].Count(); ++i) {
            Json rival = race["rivals"][i];
            // Without moments the rival stays at the given balance. Rivals past the end of the
            // list keep their gains.
            if (i < balances.size())
                rival.Set("balance", balances[i] * factor).Set("times", Json::Array());
            rivals.Add(rival);
        }
        race.Set("rivals", rivals);
    }

    const Json m_data = ReadData("race.json");
};

const RegisteredFeature<Race> registeredRace("race");

}

}
