#include "server/bots/Personality.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <limits>

namespace server {

namespace {

// The client's numbers for what brings a racer forward.
enum Kind { Coins = 6, Wins = 7 };

// A race against four villagers, who advance by the clock. It ends when the player has what it takes, or
// after a day. A player who was the first gets the next race among winners, with better prizes and faster
// rivals. New races begin until the last day of a season.
//
// The record holds the present race: its kind, what it takes ("goal"), its "start" and "end", the player's
// "items", and the "rivals", each with the moments of his gains and how much each of them brings. "finish" is
// set when the race is over, and "seen" are the balances that the client has shown already.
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

    void AddToMatchEnd(const SeatedPlayer& who, bool, Json&) override
    {
        Json& race = Update(who.player);
        if (!IsRunning(race) || !who.HasWon() || who.Table().buyIn < race["smallestBuyIn"].Long())
            return;
        const int64_t items = race["kind"].Int() == Wins ? 1 : who.Table().buyIn;
        SetItems(race, race["items"].Long() + items);
        who.send({"R2", Message::Of(race["number"].Int(), 0, 0, 0, 0, 0, 0, 0, items)});
    }

private:
    // --- the race

    bool IsOpenTo(const Player& player) const { return player.level >= m_data["level"].Int(); }
    static bool IsRunning(const Json& race) { return race["goal"] && !race["finish"]; }
    static bool IsOver(const Json& race) { return race["goal"] && race["finish"]; }

    // Ends a race whose time has run out.
    Json& Update(Player& player)
    {
        Json& race = Record(player);
        if (IsRunning(race) && race["end"].Long() <= Now())
            race.Set("finish", race["end"]);
        return race;
    }

    void SetItems(Json& race, int64_t items) const
    {
        race.Set("items", items);
        if (items >= race["goal"].Long())
            race.Set("finish", Now());
    }

    const Json& OfferFor(const Player& player) const
    {
        const auto isReached = [&](const Json& offer) { return player.level >= offer["fromLevel"].Int(); };
        const auto reached = std::ranges::count_if(m_data["offers"], isReached);
        return m_data["offers"][size_t(std::max<int64_t>(reached, 1) - 1)];
    }

    int64_t LastEntry(const Season& season) const { return season.end - m_data["raceHours"].Long() * hour; }
    bool CanJoin(const Season& season) const { return season.IsRunning(Now()) && Now() < LastEntry(season); }

    void Begin(Player& player, Json& race)
    {
        const Json& offer = OfferFor(player);
        const int number = race["number"].Int() + 1;
        const bool isForWinners = race["hasWon"].Int() == 1;
        const Kind kind = number % 2 == 1 ? Wins : Coins;
        const int steps = m_data["winsToReach"].Int();
        const int64_t goal = kind == Wins ? steps : offer["buyIn"].Long() * m_data["buyInsToReach"].Long();
        const int64_t length = m_data["raceHours"].Long() * hour;

        Json rivals = Json::Array();
        for (const Json& range : m_data["gainsOfRivals"]) {
            int gains = world.random.Next(range[0].Int(), range[1].Int() + 1);
            if (isForWinners)
                gains = std::min(steps, gains + m_data["winnersExtraGain"].Int());
            std::vector<int64_t> times;
            for (int i = 0; i < gains; ++i)
                times.push_back(Now() + length * (i + 1) / (gains + 1) + world.random.Next(int(hour)));
            const Json avatar = Personality::AvatarOf(-player.id * 7 - number * 4 - int(rivals.Count()));
            rivals.Add(Json::Object({{"name", avatar["n"]},
                                     {"avatar", avatar.Write()},
                                     {"times", times},
                                     {"gain", goal / steps}}));
        }
        race = Json::Object({{"number", number},
                             {"isForWinners", int(isForWinners)},
                             {"kind", int(kind)},
                             {"goal", goal},
                             {"smallestBuyIn", offer["smallestBuyIn"]},
                             {"prizes", offer[isForWinners ? "winnersPrizes" : "prizes"]},
                             {"start", Now()},
                             {"end", Now() + length},
                             {"items", 0},
                             {"rivals", rivals}});
    }

    // One racer as the race stands, or as it stood at its end.
    struct Racer {
        int64_t balance;
        int64_t arrival; // or the end of time
        int position = 1;
    };
    std::vector<Racer> Racers(const Json& race) const
    {
        const int64_t now = race["finish"] ? race["finish"].Long() : Now();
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
        for (size_t i = 0; i < racers.size(); ++i)
            for (size_t k = 0; k < racers.size(); ++k)
                if (isAhead(racers[k], racers[i]) || (k < i && !isAhead(racers[i], racers[k])))
                    ++racers[i].position;
        return racers;
    }
    static Json PrizeOf(const Json& race, const Racer& racer)
    {
        return race["prizes"][size_t(racer.position) - 1];
    }

    // --- commands

    Json DescribePlan(Player& player, const Json&)
    {
        if (!IsOpenTo(player))
            return Refusal(Refused::NoPlan);
        const Json& race = Update(player);
        const Season season = m_seasons.At(Now());
        const bool hasRace = IsRunning(race) || IsOver(race);
        const char* state = IsRunning(race) ? "I" : IsOver(race) ? "C" : CanJoin(season) ? "P" : "A";
        const bool isForWinners = hasRace ? race["isForWinners"].Int() == 1 : race["hasWon"].Int() == 1;
        const Season next = season.IsRunning(Now()) ? m_seasons.Number(season.id + 1) : season;
        return Success({{"racePlanId", race["number"].Int() + (hasRace ? 0 : 1)},
                        {"raceClientStateMark", state},
                        {"isWinnerRace", int(isForWinners)},
                        {"raceCoolDownEndDateSec", next.start},
                        {"raceEndDateSec", hasRace ? race["end"].Long() : season.end},
                        {"lastEntryDateSec", LastEntry(season)},
                        {"bundleAssets", Json::Array({"Race/lounge.bundle", "Race/lounge.bundle"})},
                        {"imageAssets", Json::Array()}});
    }

    Json DescribeProgress(Player& player, const Json& body)
    {
        Json& race = Update(player);
        if (!race["goal"])
            return Refusal(Refused::NoPlan);
        Json reply = Describe(player, race);
        if (!body["shouldKeepPreviousBalance"].Bool())
            MarkSeen(race);
        return reply;
    }

    Json Describe(const Player& player, const Json& race) const
    {
        Json list = Json::Array();
        const std::vector<Racer> racers = Racers(race);
        for (size_t i = 0; i < racers.size(); ++i) {
            const Json& rival = race["rivals"][i - 1];
            Json racer = Json::Object({{"competitorName", i == 0 ? player.avatar["n"] : rival["name"]},
                                       {"FBId", ""},
                                       {"avatarId", i == 0 ? Json(player.avatar.Write()) : rival["avatar"]},
                                       {"currentBalance", racers[i].balance},
                                       {"previousBalance", race["seen"][i].Long()},
                                       {"currentPosition", racers[i].position}});
            if (const Json prize = PrizeOf(race, racers[i]))
                racer.Set("racePrizes", prize);
            list.Add(racer);
        }
        return Success({{"raceClientStateMark", IsOver(race) ? "C" : "I"},
                        {"raceCompetitorsDataParam", list},
                        {"raceThreshold", race["goal"]},
                        {"gameEventMark", race["kind"]},
                        {"raceEndDateSec", race["end"]}});
    }

    void MarkSeen(Json& race) const
    {
        std::vector<int64_t> seen;
        for (const Racer& racer : Racers(race))
            seen.push_back(racer.balance);
        race.Set("seen", seen);
    }

    Json Join(Player& player, const Json&)
    {
        Json& race = Update(player);
        if (!IsOpenTo(player) || !CanJoin(m_seasons.At(Now())))
            return Refusal(Refused::NoPlan);
        if (IsOver(race))
            return Refusal(Refused::OutOfTurn);
        if (!IsRunning(race))
            Begin(player, race);
        return Describe(player, race);
    }

    Json Collect(Player& player, const Json& body)
    {
        Json& race = Update(player);
        if (!IsOver(race))
            return Refusal(Refused::OutOfTurn);
        const Racer own = Racers(race).front();
        const Json prize = PrizeOf(race, own);
        const bool asksForPrize = body["pzId"].Int() == 0;
        if (asksForPrize != bool(prize))
            return Refusal(Refused::OutOfTurn);
        const Json granted = prize ? world.wallet.Grant(player, prize) : Json::Array();
        race = Json::Object({{"number", race["number"]}, {"hasWon", int(own.position == 1)}});
        return Success({{"coinsBalance", player.coins}, {"racePrizes", granted}});
    }

    Json DescribeTables(Player& player, const Json&)
    {
        const Json& race = Update(player);
        if (!IsRunning(race))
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

    Json Change(Player& player, const std::function<void(Json& race)>& change)
    {
        Json& race = Update(player);
        if (!IsRunning(race))
            return Refusal(Refused::OutOfTurn);
        change(race);
        return Success();
    }

    static void SetRivals(Json& race, const std::vector<int64_t>& balances, int64_t factor)
    {
        Json rivals = Json::Array();
        for (size_t i = 0; i < race["rivals"].Count(); ++i) {
            Json rival = race["rivals"][i];
            if (i < balances.size())
                rival.Set("balance", balances[i] * factor).Set("times", Json::Array());
            rivals.Add(rival);
        }
        race.Set("rivals", rivals);
    }

    const Json m_data = ReadData("race.json");
    const Seasons m_seasons{m_data["season"]};
};

const RegisteredFeature<Race> registeredRace("race");

}

}
