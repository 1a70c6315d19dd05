#include "server/bots/Personality.h"
#include "server/features/ContestField.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

constexpr int contestIdsPerSeason = 10;
constexpr int contestSeasonsShown = 2; // of those that have ended, and of those to come
// Players see their own contests for a day, so that who plays each evening learns of the last result.
constexpr int ownContestSeasonsShown = 5;
constexpr int mostOldEntries = 20;
constexpr double poolShare = 0.02;
constexpr int64_t secondsBetweenLooks = 60; // while the results wait for a match
constexpr int64_t secondsBetweenPools = 60; // The client counts the pool up for as long.
constexpr const char* zoneWithTables = "contest-leaders";

// Contests among all accounts and a field of bots. A match at a table of the contest brings its buy-in times
// a factor in points, and the best players share the pool.
//
// The record's "entries" hold the player's points ("points") in each contest by its id, and since when the
// player has them ("since"). When the contest is final they also have "rank", and "prize" until the player
// has claimed it ("isClaimed").
class Contests : public Service {
public:
    explicit Contests(World& world) : Service(world, "contests")
    {
        AddAtEveryLevel("/api/getContests", Needs::Token, &Contests::List);
        AddAtEveryLevel("/api/getContestsPayTable", Needs::Token, &Contests::DescribePaytable);
        AddAtEveryLevel("/api/getContestsLeaderBoard", Needs::Token, &Contests::DescribeLeaderboard);
        AddAtEveryLevel("/api/getContestsAwards", Needs::Token, &Contests::ListAwards);
        AddAtEveryLevel("/api/getContestsDynamicData", Needs::Token, &Contests::DescribeChanges);
        Add("/api/claimContestPrize", Needs::Signature, &Contests::Claim);
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        reply.Set("cOts", List(player, {})["cOts"]).Set("cAd", ListAwards(player, {})["cAd"]);
    }

    // A match counts for the contest that was running when it began.
    void AddToMatchStart(const SeatedPlayer& who, Json& data) override
    {
        const auto contest = IsOpenTo(who.player) ? ContestFor(who.Table()) : std::nullopt;
        m_contestsOfMatches[who.player.id] = contest ? contest->id : 0;
        AddStanding(who.player, data);
    }

    void AddToRoundData(const SeatedPlayer& who, Json& data) override { AddStanding(who.player, data); }

    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        const auto contest = ContestOfMatch(who.player);
        if (!contest)
            return;
        const bool hasGivenUp = isForfeit && !who.HasWon();
        const double factor = hasGivenUp ? 0 : FactorOf(*contest, who.Table(), who.HasWon());
        const auto points = int64_t(double(who.Table().buyIn) * factor);
        if (points <= 0)
            return;
        const std::string id = std::to_string(contest->id);
        Json entry = Record(who.player)["entries"][id];
        entry.Set("points", entry["points"].Long() + points);
        // Of two opponents with as many, the winner comes first.
        SetEntry(Record(who.player), id, entry.Set("since", Now() + int(!who.HasWon())));
    }

    void AddToMatchEnd(const SeatedPlayer& who, Json& data) override { AddStanding(who.player, data); }

    // A contest whose results are final keeps its places and its pool.
    void KeepAfterDeletion(Player& deleted, Player& empty) override
    {
        Settle();
        Json entries = Json::Object();
        for (const auto& [id, entry] : Record(deleted)["entries"].Members())
            if (entry.Has("rank"))
                entries.Set(id, Json(entry).Remove("prize"));
        Record(empty).Set("entries", entries);
    }

    // Nothing is advertised while no contest runs, and the popups are for players who have no part in one
    // yet. The client shows the contest with the largest pool, so the tables are those of that one.
    Json AdaptZone(Player& player, const std::string& id, const Json& zone) override
    {
        const auto hasScored = [&](const ContestRun& contest) {
            return contest.start <= Now() && HasEntered(player, contest);
        };
        const auto contests = ContestsOf(m_seasons.At(Now()));
        const bool isKnown = !zone["lon"] && std::ranges::any_of(contests, hasScored);
        if (!m_seasons.IsRunning(Now()) || contests.empty() || isKnown)
            return {};
        if (id != zoneWithTables)
            return zone;
        const auto best = std::ranges::max_element(
            contests, {}, [this](const ContestRun& contest) { return PoolOf(contest, Rank(contest)); });
        return Json(zone).Set("dCt", Json::Object({{"cot", best->plan["tables"]}}));
    }

private:
    using Ranking = std::vector<ContestScore>; // the best player comes first

    bool HasEntered(Player& player, const ContestRun& contest)
    {
        return Record(player)["entries"][std::to_string(contest.id)]["points"].Long() > 0;
    }

    // --- the schedule

    // No results are final before the last match that counts for the contest is over.
    bool IsAwaited(int contest) const
    {
        return std::ranges::any_of(m_contestsOfMatches, [&](const auto& entry) {
            const Player* player = entry.second == contest ? m_world.players.Find(entry.first) : nullptr;
            return player && player->atTableSince;
        });
    }

    std::vector<ContestRun> ContestsOf(const Season& season) const
    {
        std::vector<ContestRun> contests;
        for (const Json& plan : season.plan["contests"]) {
            const int id = season.id * contestIdsPerSeason + int(contests.size());
            const int64_t final = season.end + m_data["grace"].Long();
            contests.push_back({id, season.start, season.end,
                                IsAwaited(id) ? std::max(final, Now() + secondsBetweenLooks) : final, plan});
        }
        return contests;
    }

    // Those that the client is shown, from the oldest to the last one to come.
    std::vector<ContestRun> Shown() const
    {
        const Season present = m_seasons.At(Now());
        std::vector<ContestRun> contests;
        for (int distance = -ownContestSeasonsShown; distance <= contestSeasonsShown; ++distance)
            for (ContestRun& contest : ContestsOf(m_seasons.After(present, distance)))
                contests.push_back(std::move(contest));
        return contests;
    }

    std::optional<ContestRun> Find(int id) const
    {
        const auto contests = Shown();
        const auto found = std::ranges::find(contests, id, &ContestRun::id);
        return found == contests.end() ? std::nullopt : std::optional(*found);
    }

    std::optional<ContestRun> ContestFor(const TableOffer& table) const
    {
        for (const ContestRun& contest : Shown())
            if (contest.start <= Now() && Now() < contest.end && table.buyIn >= contest.MinBuyIn() &&
                table.buyIn <= contest.MaxBuyIn() && table.isRummy51 == (contest.plan["game"].Text() == "5"))
                return contest;
        return std::nullopt;
    }

    std::optional<ContestRun> ContestOfMatch(Player& player) const
    {
        const auto match = m_contestsOfMatches.find(player.id);
        return match == m_contestsOfMatches.end() ? std::nullopt : Find(match->second);
    }

    // Clients know the factors of the tables that multiply the score, so these are no data.
    double FactorOf(const ContestRun& contest, const TableOffer& table, bool hasWon) const
    {
        switch (table.subVariant) {
        case 'W':
        case 'Q':
            return hasWon ? 4 : 2;
        case 'S':
            return hasWon ? 5 : 2.5;
        case 'P':
            return hasWon ? 6 : 3;
        default:
            return hasWon ? m_data["winFactor"].Double() : contest.plan["loseFactor"].Double();
        }
    }

    // --- the standings

    Ranking Rank(const ContestRun& contest) const { return Rank(contest, Now()); }
    // The points that the clock brings the bots are those of that time.
    Ranking Rank(const ContestRun& contest, int64_t time) const
    {
        Ranking ranking = ContestRivals(contest, m_data["winFactor"].Double(), time);
        const std::string id = std::to_string(contest.id);
        for (const auto& [playerId, player] : m_world.players.All()) {
            const auto record = player.records.find("contests");
            if (record == player.records.end())
                continue;
            const Json& entry = record->second["entries"][id];
            if (const int64_t points = entry["points"].Long(); points > 0)
                ranking.push_back({playerId, points, entry["since"].Long()});
        }
        // People come before bots with as many points, and whoever had them first before the others.
        std::ranges::sort(ranking, std::greater(), [](const ContestScore& score) {
            return std::tuple(score.points, score.player > 0, -score.since, score.player);
        });
        return ranking;
    }

    static int64_t PoolOf(const ContestRun& contest, const Ranking& ranking)
    {
        double points = 0;
        for (const ContestScore& score : ranking)
            points += double(score.points);
        return contest.plan["pool"].Long() + int64_t(points * poolShare);
    }

    static int RankOf(const Ranking& ranking, int player)
    {
        const auto found = std::ranges::find(ranking, player, &ContestScore::player);
        return found == ranking.end() ? 0 : int(found - ranking.begin()) + 1;
    }

    // Reads "4-6" as 4 and 6, and "3" as 3 and 3.
    static std::pair<int, int> ReadRange(const std::string& text)
    {
        const size_t dash = text.find('-');
        const int first = std::stoi(text);
        return {first, dash == std::string::npos ? first : std::stoi(text.substr(dash + 1))};
    }

    int64_t PrizeOf(const ContestRun& contest, const Ranking& ranking, int rank) const
    {
        const auto covers = [](const std::string& text, int number) {
            const auto [first, last] = ReadRange(text);
            return first <= number && number <= last;
        };
        const Json& paytable = m_data["paytable"];
        for (const auto& [players, shares] : paytable["num_pl"].Members())
            for (size_t line = 0; covers(players, int(ranking.size())) && line < shares.Count(); ++line)
                if (covers(paytable["place"][line].Text(), rank)) {
                    const auto prize =
                        int64_t(double(PoolOf(contest, ranking)) * shares[line].Double() / 100);
                    return (prize + 5) / 10 * 10; // Players are shown prizes in tens.
                }
        return 0;
    }

    // --- the results

    static void SetEntry(Json& record, const std::string& id, const Json& entry)
    {
        record.Set("entries", Json(record["entries"]).Set(id, entry));
    }

    // Writes the result of every contest that has become final into the records of all its players at once,
    // so that it doesn't matter who signs in first, or when. A contest that became final on a wrong date goes
    // on.
    void Settle()
    {
        std::map<int, Ranking> rankings;
        for (auto& [playerId, player] : m_world.players.All()) {
            const auto record = player.records.find("contests");
            if (record == player.records.end())
                continue;
            std::vector<Json::Member> entries;
            for (const auto& [key, entry] : record->second["entries"].Members()) {
                const int id = std::stoi(key);
                const auto contests = ContestsOf(m_seasons.WithId(id / contestIdsPerSeason));
                const auto contest = std::ranges::find(contests, id, &ContestRun::id);
                if (contest == contests.end())
                    continue;
                Json settled = entry;
                if (Now() < contest->final && !entry["isClaimed"].Bool()) {
                    settled.Remove("rank").Remove("prize");
                } else if (!entry.Has("rank")) {
                    const auto [ranking, isNew] = rankings.try_emplace(id);
                    if (isNew)
                        ranking->second = Rank(*contest);
                    const int rank = RankOf(ranking->second, playerId);
                    settled.Set("rank", rank).Set("prize", PrizeOf(*contest, ranking->second, rank));
                }
                entries.push_back({key, settled});
            }
            const auto hasNoPrize = [](const Json::Member& entry) {
                return entry.value["prize"].Long() <= 0;
            };
            while (std::ranges::count_if(entries, hasNoPrize) > mostOldEntries)
                entries.erase(std::ranges::find_if(entries, hasNoPrize));
            record->second.Set("entries", Json::Object(entries));
        }
    }

    // --- commands

    Json List(Player& player, const Json&)
    {
        Settle();
        Json completed = Json::Array();
        Json running = Json::Array();
        Json future = Json::Array();
        const int64_t oldest = m_seasons.After(m_seasons.At(Now()), -contestSeasonsShown).start;
        for (const ContestRun& contest : Shown()) {
            if (contest.start < oldest && !HasEntered(player, contest))
                continue;
            Json& list = Now() >= contest.final ? completed : Now() >= contest.start ? running : future;
            list.Add(Describe(contest, player));
        }
        return Success({{"cOts", Json::Object({{"fUe", future}, {"oGg", running}, {"cOd", completed}})}});
    }

    Json Describe(const ContestRun& contest, const Player& player) const
    {
        const Ranking ranking = Rank(contest);
        const int64_t pool = PoolOf(contest, ranking);
        const int64_t next = Now() < contest.start ? contest.start : contest.end;
        const int64_t poolBefore = PoolOf(contest, Rank(contest, Now() - secondsBetweenPools));
        return Json::Object(
            {{"ctId", contest.id},
             {"pOTs", Json::Array({m_data["paytable"]["pOId"]})},
             {"dRn", contest.end - contest.start},
             {"tTs", next - Now()},
             {"wFr", m_data["winFactor"]},
             {"lFr", contest.plan["loseFactor"]},
             {"eAt", contest.end},
             {"gTe", contest.final - contest.end},
             {"bet", Json::Object({{"sTt", contest.MinBuyIn()}, {"eNd", contest.MaxBuyIn()}})},
             {"rak", RankOf(ranking, player.id)},
             {"tPs", ranking.size()},
             {"tPPl", pool},
             {"pTPPl", poolBefore},
             {"iSl", 0},
             {"gMe", contest.plan["game"]},
             {"gVt", Json::Array()},
             {"sGVt", Json::Array()}});
    }

    Json DescribePaytable(Player&, const Json& body)
    {
        const Json& paytable = m_data["paytable"];
        if (body["pOTs"][0].Int() != paytable["pOId"].Int())
            return Refusal();
        return Success({{"pOTs", Json::Array({paytable})}});
    }

    Json DescribeLeaderboard(Player&, const Json& body)
    {
        const auto contest = Find(body["ctId"].Int());
        if (!contest)
            return Refusal();
        const Ranking ranking = Rank(*contest);
        return Success({{"ctId", contest->id}, {"pLs", DescribePlayers(ranking, 0, int(ranking.size()))}});
    }

    Json ListAwards(Player& player, const Json&)
    {
        Settle();
        Json awards = Json::Array();
        for (const auto& [id, entry] : Record(player)["entries"].Members())
            if (entry["prize"].Long() > 0)
                awards.Add(
                    Json::Object({{"ctId", std::stoi(id)}, {"rak", entry["rank"]}, {"pre", entry["prize"]}}));
        return Success({{"cAd", awards}});
    }

    Json DescribeChanges(Player& player, const Json& body)
    {
        Json changes = Json::Array();
        for (const Json& id : body["ctIds"]) {
            const auto contest = Find(id.Int());
            if (!contest)
                continue;
            const Ranking ranking = Rank(*contest);
            changes.Add(Json::Object({{"ctId", contest->id},
                                      {"pPl", PoolOf(*contest, ranking)},
                                      {"rak", RankOf(ranking, player.id)},
                                      {"tPs", ranking.size()}}));
        }
        return Success({{"data", changes}});
    }

    Json Claim(Player& player, const Json& body)
    {
        Settle();
        const int64_t prize = TakePrize(player, std::to_string(body["ctId"].Int()));
        if (prize <= 0)
            return Refusal(Refused::AlreadyDone);
        const Json goods = m_world.wallet.Grant(player, Wallet::Coins(prize));
        return Success({{"cBe", player.coins}, {"bAd", Json::Object({{"rGs", goods}})}});
    }

    // Returns 0 if no prize waits.
    int64_t TakePrize(Player& player, const std::string& contest) const
    {
        const Json entry = Record(player)["entries"][contest];
        const int64_t prize = std::max<int64_t>(entry["prize"].Long(), 0);
        if (prize > 0)
            SetEntry(Record(player), contest, Json(entry).Set("prize", 0).Set("isClaimed", true));
        return prize;
    }

    // --- leaderboards

    Json DescribePlayers(const Ranking& ranking, int begin, int end) const
    {
        Json players = Json::Array();
        for (int index = std::max(0, begin); index < std::min(end, int(ranking.size())); ++index) {
            const ContestScore& score = ranking[size_t(index)];
            const Player* player = m_world.players.Find(score.player);
            players.Add(Json::Object({{"uky", score.player},
                                      {"rak", index + 1},
                                      {"avr", player ? player->avatar : Personality::AvatarOf(score.player)},
                                      {"pts", score.points}}));
        }
        return players;
    }

    // The first three, and the player with both neighbours. The best player has two behind.
    void AddStanding(Player& player, Json& data) const
    {
        const auto contest = ContestOfMatch(player);
        if (!contest)
            return;
        const Ranking ranking = Rank(*contest);
        const int rank = RankOf(ranking, player.id);
        const int first = std::max(0, rank - 2);
        data.Set("mLBs", Json::Array({Json::Object(
                             {{"ctId", contest->id},
                              {"pLs", rank == 0 ? Json::Array() : DescribePlayers(ranking, first, first + 3)},
                              {"tOp3", DescribePlayers(ranking, 0, 3)}})}));
    }

    const Json m_data = ReadData("contests.json");
    const Seasons m_seasons{m_data};
    std::map<int, int> m_contestsOfMatches; // of each player's last match, or 0
};

const RegisteredFeature<Contests> registeredContests("contests");

}

}
