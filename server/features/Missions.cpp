/*
 * Keeps the player's missions in the record and moves them along with matches, purchases and
 * claims. Update settles past seasons, begins new missions and returns copies of the running ones;
 * a caller that changes a copy has to write it back with Save. Matches and purchases both end in
 * Advance, which closes a challenge, opens the next one and pays or stores what is due. For a
 * match, AddToMatchStart opens a tally in the record, OnRoundScored adds to it, and OnMatchEnded
 * takes it out and turns it into progress. Prizes of whole missions lie apart from the runs until
 * they are claimed.
 */
#include "server/features/Challenges.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace server {

namespace {

// The statuses of missions and challenges, as the client reads them.
constexpr const char* locked = "L";
constexpr const char* inProgress = "I";
constexpr const char* completed = "C"; // its prize waits
constexpr const char* awarded = "A";

bool Is(const Json& challenge, const char* status)
{
    return challenge["cSs"].Text() == status;
}

// Returns a reference into the mission, or to an empty value if no challenge is open. Whoever
// changes the mission has to copy the challenge first, as Advance does.
const Json& ActiveChallenge(const Json& mission)
{
    static const Json none;
    const auto active =
        std::ranges::find_if(mission["chs"], [](const Json& each) { return Is(each, inProgress); });
    return active == mission["chs"].end() ? none : *active;
}

void Replace(Json& mission, const Json& changed)
{
    Json challenges = Json::Array();
    for (const Json& each : mission["chs"])
        challenges.Add(each["oId"].Int() == changed["oId"].Int() ? changed : each);
    mission.Set("chs", challenges);
}

constexpr int dailyType = 1; // all others are ad-hoc missions
constexpr int customersType = 3;
constexpr int playersType = 5; // Only here does the balance after a match include what a challenge pays.
// Keeps the ids of ad-hoc missions apart from the daily one's, which are the bare season ids: type
// 3 in season 12 gives 3000012. Season ids have to stay below this number.
constexpr int idsPerKind = 1'000'000;
constexpr const char* noticeZone = "notice";    // points to the open task of the daily mission
constexpr const char* newsZone = "-news";       // announces a mission that the player has not begun
constexpr const char* popupZone = "-popup";     // explains it
constexpr const char* matchesZone = "-matches"; // what these two show while purchases don't count
constexpr const char* resultsZone = "-results"; // stands beside the results of matches that can advance it

// Missions are lists of challenges, of which one is open at a time. Everybody has a daily one, whose
// challenges pay when the player collects them. Those of ad-hoc missions pay at once, and the mission itself
// has a prize to collect. Campaigns show these missions, by zones whose ids begin with the mission's name.
//
// The record holds the present run of each mission by its name in data/missions.json: its season, and the
// mission in the form in which the client reads it. "match" counts the rounds of the running match. "paused"
// has the missions that the last match could not advance, because a purchase was due.
class Missions : public Service {
public:
    explicit Missions(World& world) : Service(world, "missions")
    {
        // The daily mission must come first here, because Describe takes the front one for it.
        for (const auto& [name, kind] : m_data["missions"].Members())
            m_kinds.push_back({name, kind, Seasons(kind)});
        Add("/api/getChallenges", Needs::Token, &Missions::Describe);
        Add("/api/claimChallengePrize", Needs::Signature, &Missions::ClaimChallenge);
        Add("/api/claimMissionPrize", Needs::Signature, &Missions::ClaimMission);
        Add("/api/cheatMission", Needs::UnsignedTester, &Missions::SetProgress);
    }

    void CheckData() const override
    {
        for (const Kind& kind : m_kinds)
            if (kind.data["type"].Int() != dailyType) // The notice board shows that one.
                m_world.campaigns.Need(kind.name);
    }
    void EnterSeasons(Player& player) override { Update(player); }
    void AddToLogin(Player& player, Json& reply) override
    {
        const Json missions = Describe(player, {});
        // The login has its own status, which the one from Describe must not replace.
        for (const auto& [key, value] : missions.Members())
            if (key != "sts")
                reply.Set(key, value);
    }

    void AddToMatchStart(const SeatedPlayer& who, Json& data) override
    {
        Json missions, ids;
        for (const Json& mission : Update(who.player)) {
            missions.Add(Json::Object({{"id", mission["mId"]},
                                       {"mTe", mission["mTe"]},
                                       {"iCe", int(IsAdvancedAt(mission, who.Table()))}}));
            ids.Add(mission["mId"]);
        }
        data.Set("mCs", missions);
        // In the first round the tally starts anew; later the rounds counted so far are kept.
        Json match = who.match.roundNumber > 1 ? Record(who.player)["match"] : Json();
        Record(who.player).Set("match", match.Set("missions", ids));
    }
    void OnRoundScored(const SeatedPlayer& who) override
    {
        const RoundResult& result = *who.match.round.result;
        const bool hasWon = result.winner == who.seat;
        Json match = Record(who.player)["match"];
        match.Set("won", match["won"].Int() + hasWon)
            .Set("gin", match["gin"].Int() + (hasWon && result.isGin));
        Record(who.player).Set("match", match);
    }
    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json& data) override
    {
        const Json match = Record(who.player)["match"];
        const MatchReport report = ReportOf(who, isForfeit, data, match);
        Json paused = Json::Object();
        // Noted before Advance, so a mission that comes to a purchase through this very match is
        // not held as paused.
        for (const Json& mission : Update(who.player))
            if (AsksForPurchases(ActiveChallenge(mission)))
                paused.Set(mission["mId"].Text(), 1);
        Record(who.player).Remove("match").Set("paused", paused);
        Json updates;
        // Counts the coins that the client adds to the balance by itself. If the player has 5000
        // and 300 of them came from a mission of type 3, 4700 is sent; for type 5 it would be
        // 5000.
        int64_t addedByClient = 0;
        for (Json mission : MissionsOf(who, match)) {
            const Json update =
                Advance(who.player, mission, ProgressAfterMatch(ActiveChallenge(mission), report));
            if (mission["mTe"].Int() != playersType)
                addedByClient += Wallet::CoinsIn(update["rGs"]);
            updates.Add(update);
        }
        data.Set("chs", updates).Set("cBe", who.player.coins - addedByClient);
    }
    // Every purchase counts, whichever service sells its package. What is paid with gems counts too, so that
    // no mission with matches needs money; only the errands are for customers. The client adds what they pay
    // to the purchase's balance.
    void OnPurchased(Player& player, const Package& package, Json& reply) override
    {
        Json updates;
        for (Json mission : Update(player)) {
            if (package.product.empty() && mission["mTe"].Int() == customersType)
                continue;
            const int64_t before = ActiveChallenge(mission)["uCPs"].Long();
            if (const int64_t after = ProgressAfterPurchase(ActiveChallenge(mission)); after > before)
                updates.Add(Advance(player, mission, after));
        }
        reply.Set("chs", updates);
    }
    // Only the lobby's button checks the level.
    Json AdaptZone(Player& player, const std::string& id, const Json& zone) override
    {
        if (id == noticeZone)
            return HasOpenTask(player, "daily") ? zone : Json();
        // Tells whether a zone's id begins with the mission's name and the mission has something
        // to show. The name is tested first, so other missions aren't updated for nothing. News
        // also needs a mission not begun and enough hours left, and a zone for results is hidden
        // while the mission is paused.
        const auto isRunning = [&](const Kind& kind) {
            const Season season = kind.seasons.At(Now());
            const int64_t left = season.end - Now();
            return id.starts_with(kind.name) && IsOpen(kind, player) && !HasFinished(player, kind.name) &&
                   season.IsRunning(Now()) &&
                   (!id.ends_with(newsZone) ||
                    (!HasBegun(player, kind.name) && left >= m_data["newsHours"].Long() * hour)) &&
                   !(id.ends_with(resultsZone) &&
                     Record(player)["paused"].Has(Record(player)[kind.name]["mission"]["mId"].Text()));
        };
        // The first match wins, so no mission's name may be the beginning of another's.
        const auto kind = std::ranges::find_if(m_kinds, isRunning);
        if (kind == m_kinds.end())
            return {};
        const Json& zones = m_world.campaigns.Need(kind->name)["zones"];
        const Json& whileMatchesCount = zones[kind->name + matchesZone];
        // The popup and the news stay as they are while a purchase is due. Otherwise they take
        // "src" and "acn" from the matches zone, if the campaign has one.
        if (!whileMatchesCount || !(id.ends_with(popupZone) || id.ends_with(newsZone)) ||
            AsksForPurchases(ActiveChallenge(Record(player)[kind->name]["mission"])))
            return zone;
        return Json(zone).Set("src", whileMatchesCount["src"]).Set("acn", whileMatchesCount["acn"]);
    }

private:
    struct Kind {
        std::string name;
        Json data;
        Seasons seasons;
    };

    // There is always a daily mission, so this is about the others.
    const Kind& NextOfPlayers(Player& player)
    {
        return *std::ranges::min_element(m_kinds, {}, [&](const Kind& kind) {
            const bool isDaily = kind.data["type"].Int() == dailyType;
            return isDaily ? std::numeric_limits<int64_t>::max() : StartFor(player, kind);
        });
    }

    // A mission that the player has finished begins again with its next season.
    int64_t StartFor(Player& player, const Kind& kind)
    {
        const Season season = kind.seasons.At(Now());
        return HasFinished(player, kind.name) ? kind.seasons.After(season, 1).start : season.start;
    }

    // --- commands

    Json Describe(Player& player, const Json&)
    {
        Json missions = Json::Array();
        // A copy, so the record keeps "ends", which the client gets as the time left instead.
        for (Json mission : Update(player)) {
            const Json& active = ActiveChallenge(mission);
            mission.Set("eDIl", mission["ends"].Long() - Now())
                .Set("cCId", active["oId"].Int())
                .Remove("ends");
            missions.Add(mission);
        }
        const Json prizes = Record(player)["prizes"];
        Json reply = Success({{"msns", missions}, {"mAGs", prizes ? prizes : Json::Array()}});
        if (const Kind& daily = m_kinds.front(); IsOpen(daily, player)) {
            const int64_t next = daily.seasons.At(Now()).end;
            reply.Set("nMDe", next).Set("nMDIl", next - Now());
        }
        return reply;
    }

    Json ClaimChallenge(Player& player, const Json& body)
    {
        for (Json mission : Update(player)) {
            for (const Json& challenge : mission["chs"]) {
                // Only daily challenges rest at "completed", so those of other missions end in the
                // refusal below.
                if (mission["mId"].Text() != body["mId"].Text() ||
                    challenge["oId"].Text() != body["oId"].Text() || !Is(challenge, completed))
                    continue;
                const Json granted = m_world.wallet.Grant(player, challenge["gLt"]);
                // Marked and saved at once, so a second claim finds nothing completed. The loop
                // has to end here, because the list that it walks has been replaced.
                MarkCollected(mission, challenge);
                Save(player, mission);
                return Success({{"cBe", player.coins}, {"rGs", granted}});
            }
        }
        return Refusal(Refused::AlreadyDone);
    }

    Json ClaimMission(Player& player, const Json& body)
    {
        // The prizes lie outside the runs, so one can be claimed after its mission's season is
        // over. Those of other missions are gathered here to stay in the record.
        Json left = Json::Array(), granted;
        for (const Json& prize : Record(player)["prizes"]) {
            if (prize["mId"].Int() == body["mId"].Int())
                granted = m_world.wallet.Grant(player, prize["gLt"]);
            else
                left.Add(prize);
        }
        if (!granted)
            return Refusal(Refused::AlreadyDone);
        Record(player).Set("prizes", left);
        // A mission that still runs is marked too, which lets HasFinished hide its zones. If its
        // season is over, there is nothing left to mark.
        for (Json mission : Update(player))
            if (mission["mId"].Int() == body["mId"].Int())
                Save(player, mission.Set("mSs", awarded));
        return Success({{"cBe", player.coins}, {"rGs", granted}});
    }

    // Completes the challenges before the named one, whose progress it sets.
    Json SetProgress(Player& player, const Json& body)
    {
        for (Json mission : Update(player)) {
            // Without an "mId" the mission's own id is the default, so the first running mission
            // is taken.
            if (mission["mId"].Int() != body["mId"].Int(mission["mId"].Int()))
                continue;
            // With "oId" 3 and challenge 1 open, this gives 1 and 2 their full count, with all
            // that Advance pays for it. ActiveChallenge is asked anew each time, because Advance
            // opens the next one.
            while (ActiveChallenge(mission) && ActiveChallenge(mission)["oId"].Int() < body["oId"].Int())
                Advance(player, mission, ActiveChallenge(mission)["thd"][0].Long());
            if (ActiveChallenge(mission)["oId"].Int() == body["oId"].Int())
                Advance(player, mission, body["cPs"].Long());
            return Success();
        }
        return Refusal();
    }

    // --- the missions of a player

    int LevelOf(const Kind& kind) const { return std::max(Level(), kind.data["fromLevel"].Int()); }
    // The higher of the service's level and the mission's counts: with 5 and 12, it opens at 12.
    bool IsOpen(const Kind& kind, const Player& player) const { return player.level >= LevelOf(kind); }

    // Brings the record to the present, and returns the running missions.
    std::vector<Json> Update(Player& player)
    {
        std::vector<Json> running;
        for (const Kind& kind : m_kinds) {
            if (!IsOpen(kind, player))
                continue;
            Json run = Record(player)[kind.name];
            // Works on a copy of the run, which is written back below even between seasons, so
            // that what was settled is not settled again.
            const Season season = EnterSeason(player, run, kind.seasons, {.collect = CollectAll});
            if (season.IsRunning(Now())) {
                // A mission that has begun is kept with the stakes it began with, even if the
                // player would now get others.
                Json mission = run["mission"] ? run["mission"] : Begin(player, kind, season);
                AddCrowns(player, mission);
                run.Set("mission", mission.Set("ends", season.end));
                running.push_back(run["mission"]);
            }
            Record(player).Set(kind.name, run);
        }
        return running;
    }

    bool HasOpenTask(Player& player, const std::string& kind)
    {
        // Without this the answer could come from a season that is over.
        Update(player);
        return bool(ActiveChallenge(Record(player)[kind]["mission"]));
    }

    // The prize for all of its tasks has been collected too.
    bool HasFinished(Player& player, const std::string& kind)
    {
        Update(player);
        return Record(player)[kind]["mission"]["mSs"].Text() == awarded;
    }

    bool HasBegun(Player& player, const std::string& kind)
    {
        Update(player);
        // The first challenge tells it all, since the others stay locked until it is reached.
        const Json& first = Record(player)[kind]["mission"]["chs"][0];
        return !Is(first, inProgress) || first["uCPs"].Long() > 0;
    }

    // Finds the run by the mission's id and changes nothing else in it. If the mission isn't in
    // the record any more, nothing is written.
    void Save(Player& player, const Json& mission)
    {
        for (const Kind& kind : m_kinds)
            if (Json run = Record(player)[kind.name]; run["mission"]["mId"].Text() == mission["mId"].Text())
                Record(player).Set(kind.name, run.Set("mission", mission));
    }

    // Gathers the prizes of challenges that were reached but not collected when the season ended.
    // The prize of a whole mission isn't among them; it waits under "prizes".
    static Json CollectAll(Json& run)
    {
        Json goods = Json::Array();
        Json mission = run["mission"];
        for (Json challenge : run["mission"]["chs"])
            if (Is(challenge, completed)) {
                goods = Wallet::Sum(goods, challenge["gLt"]);
                MarkCollected(mission, challenge);
            }
        run.Set("mission", mission);
        return goods;
    }

    static void MarkCollected(Json& mission, Json challenge)
    {
        Replace(mission, challenge.Set("cSs", awarded));
        if (std::ranges::all_of(mission["chs"], [](const Json& each) { return Is(each, awarded); }))
            mission.Set("mSs", awarded);
    }

    Json Begin(const Player& player, const Kind& kind, const Season& season) const
    {
        const int64_t bet = m_data["stakes"][IndexFor(player, m_data["stakes"])]["bet"].Long();
        const bool isDaily = kind.data["type"].Int() == dailyType;
        Json challenges = Json::Array();
        const Json& planned = season.plan["challenges"];
        for (const Json& challenge : planned) {
            Json described = DescribeChallenge(challenge, bet, int(challenges.Count()) + 1);
            // The last challenge of a daily mission gets "S": at the third of three, 2 have been
            // added and 2 + 1 is 3.
            challenges.Add(
                described.Set("cBr", isDaily && challenges.Count() + 1 == planned.Count() ? "S" : "R"));
        }
        return Json::Object({{"mId", isDaily ? season.id : idsPerKind * kind.data["type"].Int() + season.id},
                             {"mTe", kind.data["type"]},
                             {"mAs", kind.data["asset"].Text()},
                             {"mSs", inProgress},
                             {"gLt", PrizeOf(season.plan, bet)},
                             {"chs", challenges},
                             {"ends", season.end}});
    }

    // The season's road may open to the player while the mission runs.
    void AddCrowns(const Player& player, Json& mission) const
    {
        const Service* road = m_world.Feature("battlePass");
        if (!road || !road->IsOpenTo(player))
            return;
        const Json& crowns = m_data["crowns"];
        const auto isCrowns = [&](const Json& good) { return good["gTe"].Text() == crowns["gTe"].Text(); };
        const Json challenges = mission["chs"];
        // Update comes here again and again, so a challenge that has crowns must not get them
        // twice. One that is awarded has been paid and stays as it is.
        for (Json challenge : challenges)
            if (!Is(challenge, awarded) && std::ranges::none_of(challenge["gLt"], isCrowns))
                Replace(mission, challenge.Set("gLt", Json(challenge["gLt"]).Add(crowns)));
    }

    static Json PrizeOf(const Json& planned, int64_t bet)
    {
        Json goods = Json::Array();
        // A prize of 2.5 at a bet of 100 gives 250 coins. Coins come before other goods, so
        // DescribeChallenge finds them first for "pre".
        if (const double bets = planned["prize"].Double(); bets > 0)
            goods = Wallet::Coins(std::llround(bets * double(bet)));
        for (const Json& entry : planned["goods"])
            goods.Add(entry);
        return goods;
    }

    static Json DescribeChallenge(const Json& planned, int64_t bet, int order)
    {
        // With 10 "bets" at a bet of 500, the threshold is 5000; a plain "count" doesn't grow with
        // the stakes. Advance compares progress with this first entry, so it must stay in front.
        Json thresholds =
            Json::Array({planned["bets"] ? Json(planned["bets"].Long() * bet) : planned["count"]});
        for (const char* second : {"multiplier", "points", "rounds"})
            if (planned[second])
                thresholds.Add(planned[second]);
        const Json goods = PrizeOf(planned, bet);
        return Json::Object({{"tId", planned["task"]},
                             {"cSs", order == 1 ? inProgress : locked},
                             {"thd", thresholds},
                             {"oId", order},
                             {"uCPs", 0},
                             {"pre", goods[0]["quy"]},
                             {"bet", bet},
                             {"bOr", "N"},
                             {"gLt", goods}});
    }

    // --- progress

    // Returns those that the match advances. The client does not know a mission that has begun since its
    // start.
    std::vector<Json> MissionsOf(const SeatedPlayer& who, const Json& match)
    {
        std::vector<Json> missions = Update(who.player);
        std::erase_if(missions, [&](const Json& mission) {
            const auto isSame = [&](const Json& id) { return id.Int() == mission["mId"].Int(); };
            return std::ranges::none_of(match["missions"], isSame) || !IsAdvancedAt(mission, who.Table());
        });
        return missions;
    }

    // False for a mission with no open challenge, so after a match Advance can rely on having one.
    bool IsAdvancedAt(const Json& mission, const TableOffer& table) const
    {
        const Json& active = ActiveChallenge(mission);
        return active && CountsAt(active, table);
    }

    static MatchReport ReportOf(const SeatedPlayer& who, bool isForfeit, const Json& data, const Json& match)
    {
        // A forfeited round without a result hasn't passed through OnRoundScored, so it is added
        // here. A player with 1 round won whose opponent gives up in the next has won 2.
        const bool hasWonByForfeit = isForfeit && who.HasWon() && !who.match.round.result; // this round, too
        return {.table = who.Table(),
                .hasWon = who.HasWon(),
                .hasQuit = isForfeit && !who.HasWon(),
                .points = who.match.scores[who.seat],
                .rounds = who.match.roundNumber,
                .roundsWon = match["won"].Int() + hasWonByForfeit,
                .roundsWonWithGin = match["gin"].Int(),
                .stars = who.StarsWon(),
                .coinsWon = who.CoinsWon(),
                .hasLevelledUp = bool(data["lUp"])};
    }

    // Pays what is due at once, and returns what the client is told.
    Json Advance(Player& player, Json& mission, int64_t progress)
    {
        const bool isDaily = mission["mTe"].Int() == dailyType;
        Json challenge = ActiveChallenge(mission);
        Json granted = Json::Array();
        // Capped at the threshold: 12 of 10 is kept as 10, and the other 2 don't go to the next
        // challenge.
        challenge.Set("uCPs", std::min(progress, challenge["thd"][0].Long()));
        if (progress >= challenge["thd"][0].Long()) {
            challenge.Set("cSs", isDaily ? completed : awarded);
            if (!isDaily)
                granted = m_world.wallet.Grant(player, challenge["gLt"]);
            // Numbers start at 1 and indices at 0, so the "oId" of this challenge is the index of
            // the next: 2 leads to the third. After the last one there is nothing, and the mission
            // is complete.
            if (Json next = mission["chs"][size_t(challenge["oId"].Int())])
                Replace(mission, next.Set("cSs", inProgress));
            else
                Complete(player, mission);
        }
        Replace(mission, challenge);
        // After Replace and Complete, since the mission is a copy and their changes would be lost.
        Save(player, mission);
        return Json::Object({{"mId", mission["mId"]},
                             {"mTe", mission["mTe"]},
                             {"mSs", mission["mSs"]},
                             {"oId", challenge["oId"]},
                             {"uCPs", challenge["uCPs"]},
                             {"sts", challenge["cSs"]},
                             {"rGs", granted}});
    }

    void Complete(Player& player, Json& mission)
    {
        mission.Set("mSs", completed);
        // Nothing to claim then, so no entry waits under "prizes".
        if (mission["gLt"].IsEmpty())
            return;
        const Json prize =
            Json::Object({{"mId", mission["mId"]}, {"mTe", mission["mTe"]}, {"gLt", mission["gLt"]}});
        Record(player).Set("prizes", Json(Record(player)["prizes"]).Add(prize));
    }

    const Json m_data = ReadData("missions.json");
    std::vector<Kind> m_kinds; // the daily mission first
};

const RegisteredFeature<Missions> registeredMissions("missions");

}

}
