/*
 * Gives each player a quest for the season and carries it through matches, prizes and the change
 * of seasons. Almost all entry points call Update first, which settles what an ended season left
 * and begins a new quest, so that the rest works on a present record. A match start stores the
 * awards, and the match end turns them or the score into points. Stages are not stored as reached
 * but counted from the points, while "collected" tells which prizes are dealt with. Goods wait in
 * "won" between the match end and the request that pays them, or become owed.
 */
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

// The client's numbers and letters.
enum QuestState { Active = 1, Complete };
constexpr const char* boost = "I"; // The other version awards the points that the player scores.
constexpr const char* stageReached = "C";
constexpr const char* stageAwarded = "A";
// Sent at the highest level of momentum, where the design's factors have no further entry.
constexpr int noNextFactor = -1;

Json Joined(const Json& goods, const Json& more)
{
    // Works on a copy, so the caller's list stays as it is. Entries are appended, not summed,
    // which is why it also serves for the lists of stage numbers.
    Json joined = goods;
    for (const Json& entry : more)
        joined.Add(entry);
    return joined;
}

// Stages that the player reaches with points, each with a prize. Each season has one quest, which ends when
// the player has collected every prize.
//
// The record holds the season's quest: its "number", which is also its id, its entry in the data's designs
// and offers, its points, the numbers of the collected stages, the momentum ("matches", "until"), and its
// "end" while it runs. "last" is the highest number so far. "match" has the awards of the last match. "won"
// are the goods of the stages that it has reached, which the client fetches at the end of the match. If it
// didn't, they are owed.
class Quests : public Service {
public:
    explicit Quests(World& world) : Service(world, "quests")
    {
        // Has to answer players for whom quests are not open yet, too. Update begins no quest for
        // them, and without a running one the answer is an empty list.
        AddAtEveryLevel("/services/quests/getQuests", Needs::Signature, &Quests::Describe);
        Add("/services/quests/endGameSingle", Needs::Signature, &Quests::DescribeMatchEnd);
        Add("/services/quests/collectStagePrizes", Needs::Signature, &Quests::Collect);
        Add("/services/admin/quests//progressStage", Needs::Tester, &Quests::GoToStage);
        Add("/services/admin/quests//resetAll", Needs::Tester, &Quests::Reset);
    }

    void EnterSeasons(Player& player) override { Update(player); }
    // Goods that the client hasn't fetched by the next login become owed.
    void ReadLogin(Player& player, const Json&) override { OweWon(player); }

    void AddToMatchStart(const SeatedPlayer& who, Json&) override
    {
        Json& quest = Update(who.player);
        // The awards are fixed here and kept with the match's id, so the match end pays what was
        // announced. For a match that doesn't count, "match" goes away, and OnMatchEnded then
        // finds no matching id: no points and no momentum.
        if (IsRunning(quest) && Counts(quest, who.Table()))
            quest.Set("match",
                      Json::Object({{"id", who.match.id}, {"awards", AwardsFor(quest, who.Table())}}));
        else
            quest.Remove("match");
    }

    void AddToMatchFeatures(Player& player, Json& features) override
    {
        // Reads what AddToMatchStart has stored, so the match's own awards are there only after
        // that call.
        features.Set("qSGRe", Json::Object({{"qDADa", Record(player)["match"]["awards"]}}));
    }

    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        Json& quest = Update(who.player);
        // Must come before this match fills "won", or goods of an earlier match would be mixed
        // with the new ones. It also stands before the return below, so that they become owed even
        // if this match doesn't count.
        OweWon(who.player);
        if (quest["match"]["id"].Int() != who.match.id || !IsRunning(quest))
            return;
        // Taken before the points change, so that the loop below sees just the stages that this
        // match reaches. With targets 100, 250 and 400, going from 90 to 260 points gives 0 before
        // and 2 after, and stages 1 and 2 are won.
        const int before = StagesReached(quest);
        const bool hasGivenUp = isForfeit && !who.HasWon();
        quest.Set("points", quest["points"].Long() + PointsOf(quest, who, hasGivenUp));
        // Comes after the points, so that a match is valued with the momentum of those before it
        // and raises only that of the following ones.
        if (!hasGivenUp)
            AddMomentum(quest);
        // The last stage of such a quest is collected in a popup of its own, and those of the other in its
        // popup.
        for (int stage = before + 1;
             !IsBoost(quest) && stage <= StagesReached(quest) && stage < Stages(quest); ++stage) {
            // The stage counts as collected from here on, although its goods are paid or owed
            // later. Otherwise Collect or CollectAll would pay it a second time.
            quest.Set("won", Joined(quest["won"], PrizeOf(quest, stage)));
            quest.Set("collected", Joined(quest["collected"], Json::Array({stage})));
        }
    }

    Json AdaptZone(Player& player, const std::string&, const Json& zone) override
    {
        const Json& quest = Update(player);
        if (zone["lon"]) // The banner opens the popup of the present quest.
            return IsRunning(quest)
                       ? Json(zone).Set("chn", Json::Array({"quest-" + DesignOf(quest)["id"].Text()}))
                       : Json();
        // The client keeps the zone, and a quest may begin before it gets another one.
        const Json& offer =
            IsRunning(quest) ? OfferOf(quest) : m_data["offers"][IndexFor(player, m_data["offers"])];
        // Without a running quest, the offer is chosen in the same way as in Begin, so the tables
        // are those that a quest beginning now would have.
        return Json(zone).Set("dCt", Json::Object({{"cot", offer["tables"]}}));
    }

    // Some seasons are without quests for the player.
    int64_t NextSeason(Player& player) override
    {
        const Season present = m_seasons.At(Now());
        // While a quest runs, the present season is the answer, though its start has passed. A
        // player who has finished the quest is told of a later season.
        if (IsRunning(Update(player)))
            return present.start;
        // Looks as many seasons ahead as there are plans, and skips those whose last level the
        // player has already passed. If none is left, the answer is 0.
        for (int i = 1; i <= int(m_data["plans"].Count()); ++i)
            if (const Season next = m_seasons.After(present, i); IsFor(player, next))
                return next.start;
        return 0;
    }

private:
    // --- commands

    Json Describe(Player& player, const Json&)
    {
        const Json& quest = Update(player);
        return Success({{"uQDa", IsRunning(quest) ? Json::Array({DescribeQuest(quest)}) : Json::Array()}});
    }

    // Pays what the match has won. A retried request is answered again without paying again, and one for an
    // earlier match finds nothing to pay.
    Json DescribeMatchEnd(Player& player, const Json&)
    {
        Json& quest = Update(player);
        // Nothing is paid here without a running quest. What an ended season left in "won" has
        // been settled by Update, and what remains after the last prize was collected stays until
        // OweWon.
        if (!IsRunning(quest))
            return Success({{"qId", 0}});
        const Json goods = Pay(player, quest["won"]);
        quest.Remove("won");
        return Success({{"qId", quest["number"]},
                        {"cQSDa", DescribeReached(quest)},
                        {"mDa", DescribeMomentum(quest)},
                        {"sDa", DescribeStage(quest)},
                        {"sTe", int(StateOf(quest))},
                        {"tBe", goods.IsEmpty() ? Json(0) : Json(player.coins)},
                        {"gLt", Json::Array({Json::Object({{"gILt", goods}})})}});
    }

    Json Collect(Player& player, const Json& body)
    {
        Json& quest = Update(player);
        if (!IsRunning(quest) || body["qId"].Int() != quest["number"].Int() || body["sIds"].IsEmpty())
            return Refusal();
        // A copy, written back only when all stages have passed the checks. If one of them is
        // refused, neither the record nor the wallet has changed.
        Json collected = quest["collected"];
        Json prizes = Json::Array();
        for (const Json& stage : body["sIds"]) {
            if (Contains(collected, stage.Int()))
                return Refusal(Refused::AlreadyDone);
            // Has to precede PrizeOf, which uses the number as a position in the list of prizes.
            if (stage.Int() < 1 || stage.Int() > StagesReached(quest))
                return Refusal();
            // Added at once, so that a stage named twice in one request is refused at its second
            // mention.
            collected.Add(stage.Int());
            prizes = Joined(prizes, PrizeOf(quest, stage.Int()));
        }
        quest.Set("collected", collected);
        const Json goods = Pay(player, prizes);
        return Success({{"sIds", body["sIds"]}, {"gLt", goods}, {"cBe", player.coins}});
    }

    // Gives the points with which the stage begins. Prizes that were collected stay so.
    Json GoToStage(Player& player, const Json& body)
    {
        Json& quest = Update(player);
        const int stage = body["sNr"].Int();
        if (!IsRunning(quest) || body["qId"].Int() != quest["number"].Int() || stage > Stages(quest))
            return Refusal();
        // Stage 3 begins with the target of stage 2, which is at position 1. With targets 100, 250
        // and 400 the player gets 250 points, has reached two stages and is in the third. Stage 1
        // begins with 0.
        quest.Set("points", stage > 1 ? DesignOf(quest)["targets"][size_t(stage - 2)] : Json(0));
        return Success();
    }

    // The season's quest begins again.
    Json Reset(Player& player, const Json&)
    {
        const int last = Update(player)["last"].Int();
        // Keeps only the number before the present one. If "last" was 5, it becomes 4, and the
        // next Begin makes quest 5 again, with the same design. The limit of 0 is for a player who
        // has had no quest yet.
        Record(player) = Json::Object({{"last", std::max(last - 1, 0)}});
        return Success();
    }

    // --- the client's format

    Json DescribeQuest(const Json& quest) const
    {
        const Json& design = DesignOf(quest);
        // Three lists with one entry for each prize, so that positions match the stages even where
        // an entry is empty. A prize of coins and goods shows the goods as main and the coins as
        // secondary; one of coins alone shows them as main, and its secondary entry is empty.
        Json whole, main, secondary;
        for (const Json& prize : OfferOf(quest)["prizes"]) {
            const Json goods = prize["goods"] ? prize["goods"] : Json::Array();
            const Json coins = prize["coins"] ? Wallet::Coins(prize["coins"].Long()) : Json::Array();
            const bool hasGoods = !goods.IsEmpty();
            whole.Add(AsList(Joined(coins, goods)));
            main.Add(AsList(hasGoods ? goods : coins));
            secondary.Add(AsList(hasGoods ? coins : Json::Array()));
        }
        Json json = Json::Object({{"rDn", design["name"]},
                                  {"qId", quest["number"]},
                                  {"nSs", Stages(quest)},
                                  {"rId", design["id"]},
                                  {"sDe", quest["start"]},
                                  {"eDe", quest["end"]},
                                  {"sTe", int(StateOf(quest))},
                                  {"qCTe", design["version"]},
                                  {"sDTs", design["targets"]},
                                  {"qTBPh", design["icons"]},
                                  {"qTTPh", design["cloth"]}});
        return json.Set("gLt", whole)
            .Set("mGLt", main)
            .Set("sGLt", secondary)
            .Set("cSDa", DescribeStage(quest))
            .Set("cMDa", DescribeMomentum(quest))
            .Set("cQSDa", DescribeReached(quest))
            .Set("dFr", DescribeTables(OfferOf(quest)["leastBuyIn"].Long()))
            .Set("uIGQDa", DescribeBags(quest));
    }

    static Json AsList(const Json& goods) { return Json::Object({{"gILt", goods}}); }

    Json DescribeTables(int64_t from, int64_t to = INT32_MAX) const
    {
        return Json::Object(
            {{"gMe", "G"}, {"gVt", Json::Array({m_data["variant"]})}, {"min", from}, {"max", to}});
    }

    Json DescribeBags(const Json& quest) const
    {
        // Static, because the reference below needs a value that outlives the expression. A full
        // quest thus lists no tables, just as Counts accepts none.
        static const Json none;
        const Json& bags = !IsFull(quest) ? DesignOf(quest)["bags"] : none;
        const int64_t least = OfferOf(quest)["leastBuyIn"].Long();
        Json tables = Json::Array();
        for (size_t rank = 0; rank < bags.Count(); ++rank) {
            // Expects the bags in rising order of buy-in. With bags from 0, 100 and 500 and a
            // least buy-in of 200, the first would span 200 to 99 and is left out, the second
            // spans 200 to 499, and the third has no upper end. The rank still counts the bags
            // left out, as in AwardsFor.
            const int64_t from = std::max(least, bags[rank]["fromBuyIn"].Long());
            const int64_t to = rank + 1 < bags.Count() ? bags[rank + 1]["fromBuyIn"].Long() - 1 : INT32_MAX;
            if (from <= to)
                tables.Add(Json::Object(
                    {{"dFr", DescribeTables(from, to)},
                     {"bgDt", Json::Object({{"bId", int(rank)}, {"qty", bags[rank]["count"]}})}}));
        }
        return tables;
    }

    // The stage that the player is in, or the last one once all are reached.
    Json DescribeStage(const Json& quest) const
    {
        const Json& targets = DesignOf(quest)["targets"];
        // With targets 100 and 250 and 120 points, one stage is reached, so this is stage 2, from
        // 100 to 250 with 120 so far. The limit keeps the position valid when all are reached.
        const int stage = std::min(StagesReached(quest) + 1, Stages(quest));
        const Json& target = targets[size_t(stage - 1)];
        return Json::Object({{"cSNm", stage},
                             {"sDp", stage > 1 ? targets[size_t(stage - 2)] : Json(0)},
                             {"cDp", std::min(quest["points"].Long(), target.Long())},
                             {"tDp", target}});
    }

    Json DescribeReached(const Json& quest) const
    {
        Json stages = Json::Array();
        for (int stage = 1; stage <= StagesReached(quest); ++stage)
            stages.Add(
                Json::Object({{"sId", stage},
                              {"sNm", stage},
                              {"sTe", Contains(quest["collected"], stage) ? stageAwarded : stageReached}}));
        return stages;
    }

    Json DescribeMomentum(const Json& quest) const
    {
        const Json& factors = DesignOf(quest)["factors"];
        const Json& steps = m_data["momentum"]["matches"];
        const int matches = MomentumMatches(quest);
        const size_t level = MomentumLevel(quest);
        const bool isHighest = level == steps.Count();
        // Progress is told within the level, not in total. With steps at 2 and 5 matches, 3
        // matches are level 1, which starts at 2 and is 3 long, so the client gets 1 of 3. The
        // highest level has no length and is shown as 1 of 1.
        const int start = level > 0 ? steps[level - 1].Int() : 0;
        const int length = isHighest ? 1 : steps[level].Int() - start;
        return Json::Object({{"cMSNm", int(level)},
                             {"sMDp", 0},
                             {"cMDp", isHighest ? 1 : matches - start},
                             {"tMDp", length},
                             {"eDe", level > 0 ? quest["until"] : Json(0)},
                             {"fAr", factors[level]},
                             {"nMSr", isHighest ? Json(noNextFactor) : factors[level + 1]}});
    }

    // --- the quest

    // Brings the record to the present: settles the quest of an ended season, and begins the next one.
    Json& Update(Player& player)
    {
        Json& quest = Record(player);
        // "last" outlives the season, so that the numbers, and with them the choice of designs, go
        // on from one quest to the next.
        const Season season =
            EnterSeason(player, quest, m_seasons,
                        {.collect = [this](Json& left) { return CollectAll(left); }, .lasting = {"last"}});
        // Written anew each time, so that a running quest follows its season if the end changes in
        // the data.
        if (IsRunning(quest))
            quest.Set("end", season.end);
        if (!IsOpenTo(player) || !season.IsRunning(Now()))
            return quest;

        // A finished quest loses its "end" but keeps its "number", which prevents a second one in
        // the same season. The end is removed by the first Update after the last prize was
        // collected, so Collect itself still works on a running quest.
        if (!quest["number"] && IsFor(player, season))
            Begin(player, quest, season.end);
        else if (int(quest["collected"].Count()) >= Stages(quest))
            quest.Remove("end");
        return quest;
    }

    static bool IsFor(const Player& player, const Season& season)
    {
        // The last level itself is included, and a plan without one is for everybody. Update asks
        // this only before a quest begins, so a player who rises above the level keeps the running
        // one.
        const Json& lastLevel = season.plan["untilLevel"];
        return !lastLevel || player.level <= lastLevel.Int();
    }

    void Begin(const Player& player, Json& quest, int64_t end) const
    {
        // Numbers start from 1, and the designs take turns: with three of them, quest 4 gets
        // position 3 % 3 = 0, the first again.
        const int number = quest["last"].Int() + 1;
        // The offer is stored as a position, so it stays the same when the player's level changes
        // during the quest. The entries in the data must therefore keep their order while quests
        // run.
        quest.Set("number", number)
            .Set("last", number)
            .Set("design", (number - 1) % int(m_data["designs"].Count()))
            .Set("offer", IndexFor(player, m_data["offers"]))
            .Set("start", Now())
            .Set("end", end)
            .Set("points", 0)
            .Set("collected", Json::Array());
    }

    void OweWon(Player& player)
    {
        Json& quest = Record(player);
        // Goods from "won" go either this way or through DescribeMatchEnd. Both remove the entry
        // afterwards, so that the other finds nothing.
        Wallet::Owe(player, quest["won"]);
        quest.Remove("won");
    }

    Json CollectAll(Json& quest) const
    {
        // The stages behind "won" are already marked as collected, so the loop passes over them
        // and adds only the prizes that the player has left lying.
        Json goods = quest["won"] ? quest["won"] : Json::Array();
        Json collected = quest["collected"];
        for (int stage = 1; IsRunning(quest) && stage <= StagesReached(quest); ++stage) {
            if (Contains(collected, stage))
                continue;
            goods = Joined(goods, PrizeOf(quest, stage));
            collected.Add(stage);
        }
        quest.Set("collected", collected).Remove("won");
        return goods;
    }

    Json PrizeOf(const Json& quest, int stage) const
    {
        // Stages count from 1, and the prizes from 0. An offer needs at least as many prizes as
        // the design has targets.
        const Json& prize = OfferOf(quest)["prizes"][size_t(stage - 1)];
        return Joined(prize["coins"] ? Wallet::Coins(prize["coins"].Long()) : Json::Array(), prize["goods"]);
    }

    // Returns the goods as the client has to be told them.
    Json Pay(Player& player, const Json& goods) const
    {
        return goods.IsEmpty() ? Json::Array() : m_world.wallet.Grant(player, goods);
    }

    // The presence of "end" is the mark of a running quest, and the clock isn't asked. The answer
    // is therefore only as fresh as the last Update.
    static bool IsRunning(const Json& quest) { return bool(quest["end"]); }
    const Json& DesignOf(const Json& quest) const
    {
        // The remainder keeps the position valid if the data has fewer designs than when the quest
        // began. The list must not be empty.
        return m_data["designs"][size_t(quest["design"].Int()) % m_data["designs"].Count()];
    }
    const Json& OfferOf(const Json& quest) const
    {
        return m_data["offers"][size_t(quest["offer"].Int()) % m_data["offers"].Count()];
    }
    bool IsBoost(const Json& quest) const { return DesignOf(quest)["version"].Text() == boost; }
    int Stages(const Json& quest) const { return int(DesignOf(quest)["targets"].Count()); }
    int StagesReached(const Json& quest) const
    {
        const int64_t points = quest["points"].Long();
        // The count serves as the number of the last stage reached, which holds only if the
        // targets rise from stage to stage.
        return int(std::ranges::count_if(DesignOf(quest)["targets"],
                                         [=](const Json& target) { return points >= target.Long(); }));
    }
    bool IsFull(const Json& quest) const { return StagesReached(quest) == Stages(quest); }
    // A boost quest stays active until its prizes are collected, because its popup offers them.
    QuestState StateOf(const Json& quest) const
    {
        return !IsBoost(quest) && IsFull(quest) ? Complete : Active;
    }
    static bool Contains(const Json& stages, int stage)
    {
        return std::ranges::any_of(stages, [=](const Json& each) { return each.Int() == stage; });
    }

    // --- matches

    bool Counts(const Json& quest, const TableOffer& table) const
    {
        return !IsFull(quest) && !table.isRummy51 &&
               m_data["variant"].Text() == std::string(1, table.variant) &&
               table.buyIn >= OfferOf(quest)["leastBuyIn"].Long();
    }

    // What the match will award at its turns, with the momentum at its start.
    Json AwardsFor(const Json& quest, const TableOffer& table) const
    {
        const Json& design = DesignOf(quest);
        const Json& bags = design["bags"];
        // The rank is the position of the last bag that the buy-in affords. With bags from 0, 100
        // and 500, a buy-in of 250 affords two, which gives rank 1. The lower limit of 1 gives a
        // buy-in below the first bag rank 0 rather than -1.
        const auto rank =
            std::max<int64_t>(
                1, std::ranges::count_if(
                       bags, [&](const Json& bag) { return table.buyIn >= bag["fromBuyIn"].Long(); })) -
            1;
        const Json& bag = bags[size_t(rank)];
        const double factor = design["factors"][MomentumLevel(quest)].Double();
        Json awards = Json::Array();
        for (const Json& turn : design["turns"])
            awards.Add(Json::Object({{"bId", int(rank)},
                                     {"bCt", bag["count"]},
                                     {"dPs", std::lround(bag["points"].Double() * factor)},
                                     {"qId", quest["number"]},
                                     {"tNm", turn}}));
        return awards;
    }

    int64_t PointsOf(const Json& quest, const SeatedPlayer& who, bool hasGivenUp) const
    {
        if (IsBoost(quest)) { // The bags have been shown, and are kept even by a player who gives up.
            // Adds the stored points, which already contain the factor and are rounded, so the sum
            // equals what the bags showed even if the momentum has run out since. With 40 points
            // each at turns 3, 6 and 9, a player who has received seven turns gets 80.
            int64_t points = 0;
            for (const Json& award : quest["match"]["awards"])
                if (award["tNm"].Int() <= who.match.turnsReceived[who.seat])
                    points += award["dPs"].Long();
            return points;
        }
        if (hasGivenUp)
            return 0;
        const int won = who.HasWon() ? DesignOf(quest)["pointsOfWin"].Int() : 0;
        // The points for winning are multiplied too: a score of 80 with 20 for the win and a
        // factor of 1.5 gives 150. The momentum is that at the end of the match, so it may have
        // expired during play.
        return std::lround((who.match.scores[who.seat] + won) *
                           DesignOf(quest)["factors"][MomentumLevel(quest)].Double());
    }

    // Matches that follow each other soon raise the momentum.
    void AddMomentum(Json& quest) const
    {
        // The count is read while the old "until" still stands, so after a pause it starts again
        // with 1. If "until" were renewed first, an expired count would come back to life. Each
        // match that counts here restarts the full time.
        quest.Set("matches", MomentumMatches(quest) + 1)
            .Set("until", Now() + m_data["momentum"]["minutes"].Long() * 60);
    }
    int MomentumMatches(const Json& quest) const
    {
        const int64_t longest = m_data["momentum"]["minutes"].Long() * 60;
        // An expired count stays in the record and is merely read as 0, so "matches" must not be
        // used directly.
        return SecondsUntil(quest["until"], longest) > 0 ? quest["matches"].Int() : 0;
    }
    size_t MomentumLevel(const Json& quest) const
    {
        const int matches = MomentumMatches(quest);
        // The level is the number of steps reached, from 0 up to their count. The factors of a
        // design therefore need one entry more than there are steps.
        return size_t(std::ranges::count_if(m_data["momentum"]["matches"],
                                            [=](const Json& needed) { return matches >= needed.Int(); }));
    }

    // Must stay above m_seasons, which is built from it, because members are initialized in the
    // order of their declaration.
    const Json m_data = ReadData("quests.json");
    const Seasons m_seasons{m_data};
};

const RegisteredFeature<Quests> registeredQuests("quests");

}

}
