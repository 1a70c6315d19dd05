/*
 * Runs a seasonal event in which points from the tables open chests along a series of bars. Game
 * callbacks end in Award, which adds points to the player's record and tells the client; Collect
 * turns a reached chest into goods and may move the record to the next bar. Both first go through
 * Enter, which changes the season, works out what the old one still owes and begins the event once
 * no quest runs. Whether a chest is reached is never stored: StateOf derives it from the points
 * and the list of collected chests.
 */
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

// The client's numbers and letters.
enum Event { PickUp = 1, Stars, Knock, Gin };
constexpr const char* unreached = "I";
constexpr const char* reached = "C";
constexpr const char* collected = "A";
// This is the code of the goods in the wallet. The record keeps its balance under the member
// "points", which is a different string.
constexpr const char* points = "PH"; // the kind of goods

// A bar of chests that open one after the other. What happens at a table brings the points. When all chests
// of a bar have been collected, the surplus counts for the next bar. An event runs on the days on which the
// quests of the higher levels rest.
//
// The record holds the present bar ("bar"), its points and the numbers of the collected chests, and what the
// last match has brought ("match"). Points that are granted between two events wait in "saved". While a quest
// still runs, the client doesn't show the event, so it begins for the player after that.
class Topicals : public Service {
public:
    explicit Topicals(World& world) : Service(world, "topical")
    {
        const std::string path = "/services/topicalactivity/";
        Add(path + "getActivePlans", Needs::Signature, &Topicals::DescribePlan);
        Add(path + "getInGameConfigurations", Needs::Signature, &Topicals::DescribeTables);
        Add(path + "getUserPlanProgress", Needs::Signature, &Topicals::DescribeProgress);
        Add(path + "collectStagePrizes", Needs::Signature, &Topicals::Collect);
        // Without its "collected" list the record counts as not begun, so the next Enter starts
        // the event afresh, unless a quest holds it back.
        AddForTesters("/purgeUserPlan", [this](Player& player, const Json&) { Record(player) = Json(); });
        AddForTesters("/resetTopicalItemsBalance",
                      [this](Player& player, const Json&) { Record(player).Set("points", 0); });
        AddForTesters("awardTopicalItems", [&world](Player& player, const Json& body) {
            world.wallet.Grant(player, Json::Array({Json::Object({{"gTe", points}, {"quy", body["qty"]}})}));
        });
        AddForTesters("setBalance", [this](Player& player, const Json& body) {
            // A negative balance becomes 0, so -50 is stored as 0.
            Record(player).Set("points", std::max<int64_t>(body["iBe"].Long(), 0));
        });
        // The client keeps the flag of the introduction.
        AddForTesters("/restartFirstTimeUserExperience", [](Player&, const Json&) {});
    }

    void EnterSeasons(Player& player) override { Enter(player); }

    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        if (entry["gTe"].Text() != points)
            return false;
        // HasBegun may itself begin the event and move "saved" into "points", so the place has to
        // be chosen before the old amount is read. With 40 saved and no event begun, a grant of 10
        // makes 50 saved, which Enter later turns into the first points.
        const char* place = HasBegun(player) ? "points" : "saved";
        Record(player).Set(place, Record(player)[place].Long() + entry["quy"].Long(1));
        granted.Add(entry);
        return true;
    }

    Json AdaptZone(Player& player, const std::string&, const Json& zone) override
    {
        if (!Enter(player))
            return Json();
        return Json(zone).Set("dCt", Json::Object({{"cot", OfferFor(player)["tables"]}}));
    }

    // --- matches

    void OnMove(const SeatedPlayer& who, Seat mover, const Move& move) override
    {
        // The points go to the player who did not make the move: it is the opponent's picking up
        // that counts.
        if (mover != who.seat && (move.kind == MoveKind::PickUp || move.kind == MoveKind::PickUpAndDiscard))
            Award(who, PickUp);
    }

    void OnRoundScored(const SeatedPlayer& who) override
    {
        // The round must have its result by now, as it is read without a check.
        const RoundResult& result = *who.match.round.result;
        // A win by undercut brings nothing, and a gin counts as Gin alone, not also as a Knock.
        if (result.winner == who.seat && !result.isUndercut)
            Award(who, result.isGin ? Gin : Knock);
    }
    void OnMatchEnded(const SeatedPlayer& who, bool, Json&) override
    {
        // Without a star there is neither an award nor a message.
        if (who.StarsWon() > 0)
            Award(who, Stars, who.StarsWon());
    }

private:
    // The names of some testers' commands begin with a slash.
    void AddForTesters(const std::string& name, std::function<void(Player&, const Json&)> change)
    {
        // The name is appended as it is, so one with a leading slash gives a path with two slashes
        // in a row. The client's path has to match this exactly.
        Add("/services/admin/topicalactivity/" + name, Needs::Tester,
            [this, change](Player& player, const Json& body) {
                // Enter runs before the change, so that the change works on the record of the
                // present season. A request that names another season is refused, while one
                // without "pId" passes.
                const std::optional<Season> season = Enter(player);
                if (!season || (body["pId"] && body["pId"].Int() != season->id))
                    return Refusal(Refused::NoPlan);
                change(player, body);
                return Success();
            });
    }

    // --- commands

    Json DescribePlan(Player& player, const Json&)
    {
        const std::optional<Season> season = Enter(player);
        if (!season)
            return Refusal(Refused::NoPlan);
        return Success({{"pls", Json::Array({Json::Object({{"tId", season->id},
                                                           {"sDe", season->start},
                                                           {"eDe", season->end},
                                                           {"iBPh", m_data["theme"]},
                                                           {"lBPh", m_data["popup"]},
                                                           {"tTBPh", m_data["cloth"]}})})}});
    }

    Json DescribeTables(Player& player, const Json&)
    {
        const std::optional<Season> season = Enter(player);
        if (!season)
            return Refusal(Refused::NoPlan);
        const Json& tables = m_data["tables"];
        // A filter without variants fits no table.
        const Json variants = IsFull(Record(player)) ? Json::Array() : Json::Array({m_data["variant"]});
        Json filters = Json::Array();
        for (size_t i = 0; i < tables.Count(); ++i) {
            Json events = Json::Array();
            for (const Event event : {PickUp, Stars, Knock, Gin}) {
                const int won = PointsFor(event, tables[i]);
                events.Add(Json::Object({{"eId", int(event)}, {"val1", won}, {"itms", won}}));
            }
            // A table entry reaches up to one below the start of the next: with starts at 100 and
            // 500, the first covers 100 to 499. This needs the entries in ascending order, as
            // FindTable does too.
            const int64_t max =
                i + 1 < tables.Count() ? tables[i + 1]["fromBuyIn"].Long() - 1 : int64_t(INT32_MAX);
            filters.Add(Json::Object({{"gMe", "G"},
                                      {"gVt", variants},
                                      {"gSVt", m_data["subVariants"]},
                                      {"min", tables[i]["fromBuyIn"]},
                                      {"max", max},
                                      {"iSl", 0},
                                      {"ftr", tables[i]["factor"]},
                                      {"gEs", events}}));
        }
        return Success({{"iGCn", Json::Array({Json::Object({{"pId", season->id}, {"dFr", filters}})})}});
    }

    Json DescribeProgress(Player& player, const Json&)
    {
        return Enter(player) ? Progress(player) : Refusal(Refused::NoPlan);
    }

    Json Collect(Player& player, const Json& body)
    {
        // HasBegun also brings the record up to date, so the chest number is judged against the
        // bar of the present season.
        if (!HasBegun(player))
            return Refusal(Refused::NoPlan);
        Json& record = Record(player);
        // A request without a chest number becomes -1 and is refused below, before anything is
        // indexed with it.
        const int chest = body["oId"].Int(-1);
        const Json& thresholds = BarOf(record);
        if (chest < 0 || size_t(chest) >= thresholds.Count() || StateOf(record, chest) == unreached)
            return Refusal();
        if (StateOf(record, chest) == collected)
            return Refusal(Refused::AlreadyDone);
        // The prize is looked up by the chest's number alone, so chest 2 holds the same goods in
        // every bar. Progress is built after the marking and the grant; if this was the bar's last
        // chest, the answer already shows the next bar, and the same number then means a chest of
        // that one.
        const Json prize = OfferFor(player)["prizes"][size_t(chest)];
        MarkCollected(record, chest);
        const Json goods = m_world.wallet.Grant(player, prize);
        return Progress(player).Set("sPs", goods).Set("cBe", player.coins);
    }

    // --- the client's format

    Json Progress(Player& player)
    {
        const Json& record = Record(player);
        const Json& thresholds = BarOf(record);
        Json chests = Json::Array();
        // The thresholds, the chest pictures and the prizes are matched by index, so the data
        // needs as many of the latter two as the longest bar has thresholds.
        for (size_t i = 0; i < thresholds.Count(); ++i)
            chests.Add(Json::Object({{"tHd", thresholds[i]},
                                     {"sSe", StateOf(record, int(i))},
                                     {"oId", int(i)},
                                     {"sAId", m_data["chests"][i]},
                                     {"gLt", OfferFor(player)["prizes"][i]}}));
        return Success({{"tSs", chests}, {"iBe", record["points"].Long()}});
    }

    // --- the event

    // Brings the record to the present. Returns nullopt if the player has no event now.
    std::optional<Season> Enter(Player& player)
    {
        Json& record = Record(player);
        const auto collect = [&](Json& left) {
            Json goods = Json::Array();
            // Each pass marks one chest, and the last bar is never left, so the loop ends. Take
            // bars of 10, 20 and of 15, with 40 points: both chests of the first are collected, 40
            // - 20 = 20 points go on, and these open the chest at 15 as well.
            while (const auto chest =
                       FirstReached(left)) { // also those that the surplus opens in the next bar
                goods = Wallet::Sum(goods, OfferFor(player)["prizes"][size_t(*chest)]);
                MarkCollected(left, *chest);
            }
            return goods;
        };
        // The season changes before the checks below, so that chests left over from an old season
        // are settled even if the player has no event now.
        const Season season =
            EnterSeason(player, record, m_seasons, {.collect = collect, .lasting = {"saved"}});
        if (!IsOpenTo(player) || !season.IsRunning(Now()))
            return std::nullopt;
        // The presence of "collected", even as an empty list, marks the event as begun. Points
        // saved up to then become the starting balance, and are removed so that they count once.
        if (!record["collected"] && !IsQuestRunning(player))
            record.Set("collected", Json::Array()).Set("points", record["saved"].Long()).Remove("saved");
        return season;
    }
    // This is more than a question: through Enter it can change the season and begin the event.
    // Call it before reading the record.
    bool HasBegun(Player& player) { return Enter(player) && Record(player)["collected"]; }
    // One that began at a lower level goes on.
    bool IsQuestRunning(Player& player) const
    {
        Service* quests = m_world.Feature("quests");
        // A start of 0 stands for no quest, also when that feature isn't there, and a start in the
        // future doesn't hold the event back.
        const int64_t start = quests ? quests->NextSeason(player) : 0;
        return start > 0 && start <= Now();
    }

    // Returns the first chest that waits for the player.
    std::optional<int> FirstReached(const Json& record) const
    {
        // A record whose event has not begun has no list, and so nothing waits in it.
        for (int chest = 0; record["collected"] && chest < int(BarOf(record).Count()); ++chest)
            if (StateOf(record, chest) == reached)
                return chest;
        return std::nullopt;
    }

    // Collecting a bar's last open chest moves the record on. With thresholds 10, 20, 30 and 37
    // points, the third chest leaves 7 points, the next bar and an empty list. In the last bar the
    // list stays full, so its chests can't be collected again. The last threshold has to be the
    // highest, since it is what the bar costs.
    void MarkCollected(Json& record, int chest) const
    {
        const Json& thresholds = BarOf(record);
        Json chests = record["collected"];
        record.Set("collected", chests.Add(chest));
        if (chests.Count() == thresholds.Count() && size_t(record["bar"].Int()) + 1 < m_data["bars"].Count())
            record.Set("points", record["points"].Long() - thresholds[thresholds.Count() - 1].Long())
                .Set("bar", record["bar"].Int() + 1)
                .Set("collected", Json::Array());
    }

    // Beyond the last chest of the last bar, points are worth nothing.
    bool IsFull(const Json& record) const
    {
        const Json& thresholds = BarOf(record);
        return size_t(record["bar"].Int()) + 1 == m_data["bars"].Count() &&
               record["points"].Long() >= thresholds[thresholds.Count() - 1].Long();
    }
    const Json& BarOf(const Json& record) const { return m_data["bars"][size_t(record["bar"].Int())]; }
    const char* StateOf(const Json& record, int chest) const
    {
        // The list is checked first, because a collected chest usually still has enough points to
        // look reached. A threshold of 20 is reached at 20 points, not at 19.
        const auto isThis = [=](const Json& each) { return each.Int() == chest; };
        if (std::ranges::any_of(record["collected"], isThis))
            return collected;
        return record["points"].Long() >= BarOf(record)[size_t(chest)].Long() ? reached : unreached;
    }

    const Json& OfferFor(const Player& player) const
    {
        return m_data["offers"][IndexFor(player, m_data["offers"])];
    }

    // --- matches

    // Returns the table's entry in the data, or a missing value.
    const Json& FindTable(const TableOffer& table) const
    {
        const auto isAllowed = [&](const Json& letter) {
            return letter.Text() == std::string(1, table.subVariant);
        };
        const Json& tables = m_data["tables"];
        // Counts the entries that start at or below the buy-in; in ascending order, the last of
        // these is the one that fits. With starts at 100, 500 and 2000, a buy-in of 700 gives 2
        // and so index 1. A table that doesn't count gets the index past the end, which yields the
        // missing value.
        const auto reachedTables = std::ranges::count_if(
            tables, [&](const Json& each) { return table.buyIn >= each["fromBuyIn"].Long(); });
        const bool counts = !table.isRummy51 && m_data["variant"].Text() == std::string(1, table.variant) &&
                            std::ranges::any_of(m_data["subVariants"], isAllowed) && reachedTables > 0;
        return tables[counts ? size_t(reachedTables - 1) : tables.Count()];
    }

    int PointsFor(Event event, const Json& table) const
    {
        // The order must follow Event, which starts at 1: Knock is 3 and finds "knock".
        static constexpr const char* names[] = {"", "pickUp", "star", "knock", "gin"};
        // Halves round away from zero, so 3 points at a factor of 1.5 make 5. Award multiplies
        // after this rounding: two such stars bring 10, not 9.
        return int(std::lround(m_data["events"][names[event]].Double() * table["factor"].Double()));
    }

    void Award(const SeatedPlayer& who, Event event, int times = 1)
    {
        const Json& table = FindTable(who.Table());
        const std::optional<Season> season = Enter(who.player);
        if (!table || !season || !HasBegun(who.player) || IsFull(Record(who.player)))
            return;
        Json& record = Record(who.player);
        const int won = PointsFor(event, table) * times;
        // The total grows within one match and starts again at 0 when the match id differs. Only
        // the latest match is remembered.
        const int64_t before =
            record["match"]["id"].Int() == who.match.id ? record["match"]["total"].Long() : 0;
        // The balance may pass the last threshold, as MarkCollected carries the surplus over.
        const int64_t balance = record["points"].Long() + won;
        record.Set("points", balance)
            .Set("match", Json::Object({{"id", who.match.id}, {"total", before + won}}));

        const Json& thresholds = BarOf(record);
        // Picks the chest to show the client. With thresholds 10, 20, 30, a balance of 20 still
        // shows the chest at 20, and 21 the one at 30. A balance of 35 finds none, so the index is
        // held at the last chest.
        const auto next = std::ranges::find_if(
            thresholds, [=](const Json& threshold) { return threshold.Long() >= balance; });
        const size_t chest = std::min(size_t(next - thresholds.begin()), thresholds.Count() - 1);
        who.send({"PB", Message::Of(season->id, 1, int(event), won, thresholds[chest].Long(), balance,
                                    m_data["chests"][chest].Int(), who.match.id, before + won)});
    }

    // Must stay above m_seasons, which is built from it: members are initialised in the order of
    // their declaration.
    const Json m_data = ReadData("topicals.json");
    const Seasons m_seasons{m_data};
};

// The goods listed here carry the same code that TakeGoods accepts.
const RegisteredFeature<Topicals> registeredTopicals("topicals", {.goods = {points}});

}

}
