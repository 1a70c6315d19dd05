/*
 * Runs a climb from box to box, with all of its state in the player's record. Every command first
 * passes through Enter, which settles a past season and refuses when no season runs. Play then
 * looks up the action, checks the state, charges the price and carries the action out, in that
 * order. The content of a box is settled before the player opens it: GoTo draws and shuffles the
 * boxes of a stage and stores them, and OpenBox reads the one stored as "next". End puts the
 * record back to where a climb can begin.
 */
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <optional>

namespace server {

namespace {

// The client's letters for the state of a climb.
namespace climb {
constexpr const char* notBegun = "P";
constexpr const char* climbing = "I";
constexpr const char* atTheTop = "C";
// The goods won stay in the record in this state, so that a revival can go on with them; leaving
// drops them.
constexpr const char* fallen = "D";
constexpr const char* resting = "L"; // the state between two climbs of the free plan
}

// What a box can hold in place of goods.
enum Marker { Fall = 40, SkipStages = 41, WinAll = 42 };

Json Marked(Marker marker, int quantity)
{
    return Json::Array().Add(Json::Object({{"gTe", "BF"}, {"id", int(marker)}, {"quy", quantity}}));
}

// Looks at the first entry alone, which is all that Marked writes. Greeting also asks this of the
// empty boxes that End leaves.
bool Holds(const Json& box, Marker marker)
{
    return box[0]["gTe"].Text() == "BF" && box[0]["id"].Int() == marker;
}

bool Includes(const Json& list, int number)
{
    return std::ranges::any_of(list, [=](const Json& each) { return each.Int() == number; });
}

// A climb by stages, with a few boxes at each. One of them holds a fall, and after that only gems help. The
// player can go home with all that was won before any box. A ticket or some gems pay for a climb; in every
// other season it is free, but the next one has to wait unless gems pay for it.
//
// The record holds the "state", the "stage" from 1 and the "best" one, the goods "won", what was "paid",
// which comes back if the season ends before the first box is opened, and how often gems have "revived" the
// player. Whichever box the player opens, it is "next", and the "others" show the rest.
class MiniGame : public Service {
public:
    explicit MiniGame(World& world) : Service(world, "minigame")
    {
        Add("/services/minigame/getActivePlan", Needs::Token, &MiniGame::DescribePlan);
        Add("/services/minigame/getUserPlanProgress", Needs::Token, &MiniGame::DescribeProgress);
        Add("/services/minigame/play", Needs::Token, &MiniGame::Play);

        AddCheat("awardGems", [this](Game& game, int gems) { Grant(game, "G", gems); });
        AddCheat("awardTickets", [this](Game& game, int tickets) { Grant(game, "T", tickets); });
        AddCheat("skipStages", [this](Game& game, int stage) { GoTo(game, stage); });
        AddCheat("skipTiers", [this](Game& game, int) { GoTo(game, LastStage()); });
        // The next Enter finds no "state" and so sets up a fresh record through End.
        AddCheat("purgeUserPlan", [](Game& game, int) { game.record = Json(); });
    }

    void EnterSeasons(Player& player) override { Enter(player); }

    // Takes tickets up to the cap and drops the rest: with a cap of 10 and 8 owned, 5 more add 2.
    // The answer is true even if none fit, since the entry has been dealt with.
    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        if (entry["gTe"].Text() != "T")
            return false;
        const int64_t room = m_data["ticketCap"].Long() - TicketsOf(player);
        const int64_t fitting = std::min(entry["quy"].Long(1), room);
        if (fitting > 0)
            granted.Add(m_world.wallet.Keep(player, Json(entry).Set("id", 0).Set("quy", fitting)));
        return true;
    }

    // Tickets pay for nothing in a season of free climbs, nor between two seasons.
    Json AdaptZone(Player&, const std::string& id, const Json& zone) override
    {
        const Season season = m_seasons.At(Now());
        return id == "climb-ticket" && (IsFree(season) || !season.IsRunning(Now())) ? Json() : zone;
    }

private:
    static bool IsFree(const Season& season) { return season.plan["type"].Text() == "L"; }

    // The player's game during one command.
    struct Game {
        // References, so what an action sets is set in the player's own record. The struct must
        // not outlive the command.
        Player& player;
        Json& record;
        Season season;

        bool Is(const char* state) const { return record["state"].Text() == state; }
        bool IsFree() const { return MiniGame::IsFree(season); }
    };

    // Returns nullopt below the level, and between two seasons.
    std::optional<Game> Enter(Player& player)
    {
        if (!IsOpenTo(player))
            return std::nullopt;
        Json& record = Record(player);
        // What a past season still owes: nothing after a fall, otherwise the goods won, or the
        // price if a climb is under way with nothing won. The state is checked because End leaves
        // "paid" in place; without that, the price of a finished climb would come back.
        const auto collect = [](Json& left) {
            const std::string state = left["state"].Text();
            Json won = state == climb::fallen ? Json::Array() : left["won"];
            if (state == climb::climbing && won.IsEmpty() && left["paid"]) // No box has been opened.
                won = left["paid"];
            left.Remove("state"); // The next climb can begin.
            return won;
        };
        const Season season =
            EnterSeason(player, record, m_seasons, {.collect = collect, .lasting = {"best"}});
        // Checked after EnterSeason, so a past season is settled even while no new one runs.
        if (!season.IsRunning(Now()))
            return std::nullopt;
        Game game{player, record, season};
        // No state means a new or purged record, or one whose last season has just been settled.
        // End fills in the fields of a climb that has not begun.
        if (!record.Has("state"))
            End(game);
        return game;
    }

    void AddCheat(const std::string& name, std::function<void(Game&, int)> change)
    {
        Add("/services/minigame/cheats/" + name, Needs::UnsignedTester,
            [=, this](Player& player, const Json& body) {
                std::optional<Game> game = Enter(player);
                if (!game)
                    return Refusal(Refused::NoPlan);
                const char* number = body.Has("nSI") ? "nSI" : body.Has("nTI") ? "nTI" : "qTy";
                change(*game, body[number].Int());
                return Success();
            });
    }

    void Grant(const Game& game, const char* type, int quantity) const
    {
        m_world.wallet.Grant(game.player,
                             Json::Array().Add(Json::Object({{"gTe", type}, {"quy", quantity}})));
    }

    // --- answers

    Json DescribePlan(Player& player, const Json&)
    {
        const std::optional<Game> game = Enter(player);
        if (!game)
            return Refusal(Refused::NoPlan);
        const Json& skin = game->season.plan["skin"];
        return Success({{"bAs", skin ? Json::Array({skin}) : Json::Array()},
                        {"iAs", Json::Array({m_data["icon"], m_data["icon"]})},
                        {"lPh", m_data["narrator"]},
                        {"sDe", game->season.start},
                        {"eDe", game->season.end},
                        {"pId", game->season.id},
                        {"tCp", m_data["ticketCap"]},
                        {"tPe", game->season.plan["type"]}});
    }

    Json DescribeProgress(Player& player, const Json&)
    {
        const std::optional<Game> game = Enter(player);
        if (!game)
            return Refusal(Refused::NoPlan);
        const Json& record = game->record;
        const auto balance = [](const char* type, int64_t quantity) {
            return Json::Object({{"id", type}, {"quy", quantity}});
        };
        return Success({{"pTe", game->season.plan["type"]},
                        {"sTe", record["state"]},
                        {"nSs", LastStage()},
                        {"tMSr", record["best"]},
                        {"cSe", record["stage"]},
                        {"sSs", m_data["safeStages"]},
                        {"sUSs", m_data["superStages"]},
                        {"cEn", SecondsOfRest(record) > 0 ? record["restedAt"] : Json(0)},
                        {"mEFt", m_data["entryTickets"]},
                        {"uMb", balance("T", TicketsOf(player))},
                        {"gEFt", m_data["entryGems"]},
                        {"uGb", balance("G", player.gems)},
                        {"rCs", RevivalsLeft(record)},
                        {"tRs", m_data["revivals"].Count()},
                        {"pId", game->season.id},
                        {"sPs", Boxes(record)},
                        {"uATp", record["won"]},
                        {"tJp", Json::Object({{"jts", m_data["jackpot"]}})},
                        {"aSe", Say(Greeting(*game))}});
    }

    static Json Boxes(const Json& record)
    {
        return Json::Object({{"gLt", record["next"]}, {"rmGs", record["others"]}});
    }

    // "revived" is the index of the next price. With three prices and one revival used, the second
    // and third are left; after three the list is empty and PriceOfRevival has nothing to offer.
    Json RevivalsLeft(const Json& record) const
    {
        Json left = Json::Array();
        for (size_t i = size_t(record["revived"].Int()); i < m_data["revivals"].Count(); ++i)
            left.Add(m_data["revivals"][i]);
        return left;
    }

    int64_t TicketsOf(const Player& player) const
    {
        const Json owned = m_world.wallet.Owned(player, "T");
        return owned[0]["quy"].Long();
    }

    // --- the narrator

    using Topics = std::vector<std::string>;

    Topics Greeting(const Game& game) const
    {
        const Json& record = game.record;
        const auto isFall = [](const Json& box) { return Holds(box, Fall); };
        // On a stage that can have a fall, its absence marks the firm ground that GoTo gives after
        // a revival. Begin gives the same, but at that time "revived" is 0.
        const bool hasFall = isFall(record["next"]) || std::ranges::any_of(record["others"], isFall);
        const bool mayFall = !Includes(m_data["safeStages"], record["stage"].Int());
        if (game.Is(climb::climbing))
            return {mayFall && !hasFall && record["revived"].Int() > 0 ? "revived" : StageTopic(record)};
        if (game.Is(climb::fallen))
            return {"fell"};
        if (game.Is(climb::atTheTop))
            return {"reachedTop"};
        // "best" lasts from season to season, so the rules are told until the player has got
        // beyond the first stage once.
        if (record["best"].Int() <= 1)
            return {"rules", "welcome"};
        return {SecondsOfRest(record) > 0 ? "tired" : "welcome"};
    }

    std::string StageTopic(const Json& record) const
    {
        const int stage = record["stage"].Int();
        // The order decides where a stage fits more than one topic: the first and the last stage
        // keep their own even if they are listed as safe or super, and safe goes before super.
        return stage == 1                               ? "first"
               : stage == LastStage()                   ? "last"
               : Includes(m_data["safeStages"], stage)  ? "safe"
               : Includes(m_data["superStages"], stage) ? "super"
                                                        : "next";
    }

    // Chooses a sentence on each topic.
    Json Say(const Topics& topics) const
    {
        constexpr const char *onPanel = "4", *inBubble = "1"; // where the client shows a sentence
        Json sentences = Json::Array();
        for (const std::string& topic : topics) {
            // Each topic that a greeting or an action returns needs at least one sentence in the
            // data.
            const Json& choice = m_data["sentences"][topic];
            const bool endsClimb = topic == "fell" || topic == "reachedTop";
            sentences.Add(
                Json::Object({{"sntcId", choice[size_t(m_world.random.Next(int(choice.Count())))].Text()},
                              {"oId", endsClimb ? onPanel : inBubble},
                              {"cId", topic == "rules" ? "1" : "0"}})); // the player taps to go on
        }
        return Json::Object({{"ses", sentences}});
    }

    // --- the climb

    // An action of the player. The price is missing if the player can't have it at all.
    struct Action {
        std::vector<const char*> states; // in which it is possible
        Json (MiniGame::*priceFor)(const Game&) const;
        Topics (MiniGame::*carryOut)(Game&);
    };

    Json Play(Player& player, const Json& body)
    {
        // "M" and "G" both begin a climb and differ in how it is paid for, which is how gems get
        // round the rest in a free season.
        static const std::map<std::string, Action> actions{
            {"M", {{climb::notBegun, climb::resting}, &MiniGame::OrdinaryPrice, &MiniGame::Begin}},
            {"G", {{climb::notBegun, climb::resting}, &MiniGame::PriceInGems, &MiniGame::Begin}},
            {"P", {{climb::climbing}, &MiniGame::Nothing, &MiniGame::OpenBox}},
            {"R", {{climb::fallen}, &MiniGame::PriceOfRevival, &MiniGame::Revive}},
            {"C", {{climb::climbing, climb::atTheTop}, &MiniGame::Nothing, &MiniGame::Collect}},
            {"Q", {{climb::fallen}, &MiniGame::Nothing, &MiniGame::Leave}},
        };
        std::optional<Game> game = Enter(player);
        if (!game)
            return Refusal(Refused::NoPlan);
        const auto action = actions.find(body["aTe"].Text());
        if (action == actions.end())
            return Refusal(Refused::UnknownAction);
        const auto& [states, priceFor, carryOut] = action->second;
        if (std::ranges::none_of(states, [&](const char* state) { return game->Is(state); }))
            return Refusal(Refused::OutOfTurn);
        // Worked out before the action changes the record: Revive raises the count that picks the
        // price. Charging also comes first, so a player who can't pay keeps the record as it was.
        const Json price = (this->*priceFor)(*game);
        if (!price || !m_world.wallet.Charge(player, price))
            return Refusal(Refused::CannotPay);

        const Topics topics = (this->*carryOut)(*game);
        // Noted for both ways to begin, a free one included, where the empty list replaces the
        // price of an earlier climb. The price of a revival is not noted, so the end of a season
        // doesn't return it.
        if (carryOut == &MiniGame::Begin)
            game->record.Set("paid", price);
        const Json& record = game->record;
        return Success({{"rLt", RevivalsLeft(record).Count()},
                        {"gTe", 0},
                        {"aTe", action->first},
                        {"uMb", TicketsOf(player)},
                        {"uGb", player.gems},
                        {"sTe", record["state"]},
                        {"pId", game->season.id},
                        {"uATp", record["won"]},
                        {"sPs", Boxes(record)},
                        {"aSe", Say(topics)}});
    }

    static Json Price(const char* type, const Json& quantity)
    {
        return Json::Array().Add(Json::Object({{"gTe", type}, {"id", 0}, {"quy", quantity}}));
    }

    Json Nothing(const Game&) const { return Json::Array(); }
    Json PriceInGems(const Game&) const { return Price("G", m_data["entryGems"]); }
    Json OrdinaryPrice(const Game& game) const
    {
        if (!game.IsFree())
            return Price("T", m_data["entryTickets"]);
        return SecondsOfRest(game.record) == 0 ? Json::Array() : Json(); // Only gems shorten the rest.
    }
    int64_t SecondsOfRest(const Json& record) const
    {
        return SecondsUntil(record["restedAt"], m_data["restHours"].Long() * hour);
    }
    Json PriceOfRevival(const Game& game) const
    {
        const Json left = RevivalsLeft(game.record);
        return left.IsEmpty() ? Json() : Price("G", left[0]);
    }

    Topics Begin(Game& game)
    {
        // Sets neither "won" nor "revived". They are clear because End alone gives the two states
        // from which a climb can begin.
        GoTo(game, 1, Ground::Firm);
        return {"first"};
    }

    Topics OpenBox(Game& game)
    {
        Json& record = game.record;
        const Json box = record["next"];
        const int stage = record["stage"].Int();
        if (Holds(box, Fall)) {
            record.Set("state", climb::fallen);
            return {"fell"};
        }
        // Every box here but a fall holds the jackpot, since Fill adds no other marker at the last
        // stage. So the prize is taken from the data without a look at the box.
        if (stage == LastStage()) {
            record.Set("state", climb::atTheTop).Set("won", Wallet::Sum(record["won"], m_data["jackpot"]));
            return {"reachedTop"};
        }
        std::string reaction = "won";
        int steps = 1;
        // A short cut wins no goods. One with quantity 2 opened at stage 4 makes 3 steps, to stage
        // 7.
        if (Holds(box, SkipStages)) {
            reaction = "skipped";
            steps += box[0]["quy"].Int();
        } else if (Holds(box, WinAll)) {
            // Fill adds at most one marker besides the fall, so the other boxes hold goods once
            // the fall is left out.
            reaction = "wonAll";
            for (const Json& other : record["others"])
                if (!Holds(other, Fall))
                    record.Set("won", Wallet::Sum(record["won"], other));
        } else {
            record.Set("won", Wallet::Sum(record["won"], box));
        }
        // The new stage must be stored first, as StageTopic reads it from the record.
        GoTo(game, stage + steps);
        return {reaction, StageTopic(record)};
    }

    Topics Revive(Game& game)
    {
        // The stage and the goods won stay as they are; the boxes are drawn anew.
        game.record.Set("revived", game.record["revived"].Int() + 1);
        GoTo(game, game.record["stage"].Int(), Ground::Firm);
        return {"revived"};
    }

    Topics Collect(Game& game)
    {
        // Before Leave, because End empties the list of goods won.
        m_world.wallet.Grant(game.player, game.record["won"]);
        return Leave(game);
    }

    Topics Leave(Game& game)
    {
        if (!game.IsFree())
            game.record.Set("restedAt", 0);
        else if (game.record["paid"].IsEmpty()) // A paid climb doesn't put the next free one off.
            game.record.Set("restedAt", Now() + m_data["restHours"].Long() * hour);
        End(game);
        return {};
    }

    // Resets what belongs to one climb, but leaves "restedAt" alone, which the wait for the next
    // one needs. With 4 boxes in the data, "next" and 3 "others" are set, all empty.
    void End(Game& game) const
    {
        game.record.Set("state", game.IsFree() ? climb::resting : climb::notBegun)
            .Set("stage", 1)
            .Set("best", std::max(1, game.record["best"].Int()))
            .Set("won", Json::Array())
            .Set("revived", 0)
            .Set("next", Json::Array())
            .Set("others", Json::Array(std::vector<Json>(size_t(m_data["boxes"].Int() - 1), Json::Array())));
    }

    int LastStage() const { return m_data["stages"].Int(); }

    // Nobody falls at the first box of a climb, or again at once after paying to get up.
    enum class Ground { Loose, Firm };

    // Continues the climb there, with new boxes.
    void GoTo(Game& game, int stage, Ground ground = Ground::Loose)
    {
        stage = std::clamp(stage, 1, LastStage());
        // Fill puts the fall first, so without this shuffle "next" would be the fall wherever
        // there is one. The list needs at least one box for front() to be valid.
        const std::vector<Json> boxes = Shuffled(Fill(stage, ground));
        game.record.Set("state", climb::climbing)
            .Set("stage", stage)
            .Set("best", std::max(stage, game.record["best"].Int()))
            .Set("next", boxes.front())
            .Set("others", Json::Array({boxes.begin() + 1, boxes.end()}));
    }

    std::vector<Json> Fill(int stage, Ground ground) const
    {
        const bool isSafe = Includes(m_data["safeStages"], stage);
        std::vector<Json> boxes;
        if (!isSafe && ground == Ground::Loose)
            boxes.push_back(Marked(Fall, 1));
        // One draw from 0 to 99 decides on both markers. With 10 percent of skips and 5 of the
        // other, 0 to 9 asks for a short cut, 10 to 14 for a box that wins all, and the rest for
        // neither.
        const int chance = m_world.random.Next(100);
        const int skips = m_data["percentOfSkips"].Int();
        // With 10 stages, a box at stage 8 can skip 1 and lead to 10, and at stage 9 none. There a
        // draw for a short cut gives no marker at all, since the next test needs a higher number.
        const int mostSkipped =
            std::min(2, LastStage() - stage - 1); // A short cut leads no further than the top.
        if (chance < skips && mostSkipped > 0)
            boxes.push_back(Marked(SkipStages, 1 + m_world.random.Next(mostSkipped)));
        else if (chance >= skips && stage < LastStage() && chance < skips + m_data["percentOfWinAll"].Int())
            boxes.push_back(Marked(WinAll, 1));
        // The fall and the marker count towards the number of boxes, and prizes fill up what is
        // left. Shuffling first makes it chance which prizes are left out. If the data has too
        // few, there are fewer boxes.
        for (const Json& prize : Shuffled(PrizesAt(stage)))
            if (int(boxes.size()) < m_data[isSafe ? "boxesAtSafeStages" : "boxes"].Int())
                boxes.push_back(prize);
        return boxes;
    }

    std::vector<Json> PrizesAt(int stage) const
    {
        if (stage == LastStage())
            return std::vector<Json>(size_t(m_data["boxes"].Int()), m_data["jackpot"]);
        Json prizes;
        // The last range that has begun wins, so they must be sorted: with ranges from 1 and 5,
        // stage 6 takes the second.
        for (const Json& range : m_data["prizes"])
            if (range["fromStage"].Int() <= stage)
                prizes = range["goods"];
        return {prizes.begin(), prizes.end()};
    }

    std::vector<Json> Shuffled(std::vector<Json> items) const
    {
        m_world.random.Shuffle(items);
        return items;
    }

    // Declared before the seasons, which are built from it: members are set up in this order.
    const Json m_data = ReadData("miniGame.json");
    const Seasons m_seasons{m_data};
};

const RegisteredFeature<MiniGame> registeredMiniGame("miniGame", {.goods = {"T"}, .spendsGems = true});

}

}
