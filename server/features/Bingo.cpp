/*
 * Runs a bingo game that lasts for a season and is played through requests. A request enters the
 * season, which pays out what a finished season still owes, loads the cards from the player's
 * record, runs one command on them and writes them back. A draw pays with balls, marks tiles on
 * the large and the small cards, turns repeated numbers into points for the bar, and may leave
 * crates and a bomb for later draws. A complete large card stops draws and boosters until its
 * prize is collected, and so does the grand prize once enough cards are collected. Cards live in a
 * working copy until they are saved, while the counters are written to the record at once.
 */
#include "server/features/BingoCard.h"
#include "server/features/Seasons.h"
#include "server/services/Service.h"

#include <algorithm>
#include <optional>

namespace server {

namespace {

// The booster ids must run from 1 to this number without a gap, since the list for the client and
// the testers' check of ids both rely on that range.
constexpr int boosterCount = 3;
enum Booster { BlockBreaker = 1, Magnet, Joker }; // the client's ids
constexpr const char* crateType = "BF";           // the bar's only prize that is no possession

// Balls have id 0 throughout. The count of the player's balls looks for exactly this id, so balls
// kept under another one would not be found.
Json Balls(int64_t quantity)
{
    return Json::Array().Add(Json::Object({{"gTe", "BI"}, {"id", 0}, {"quy", quantity}}));
}

Json BoosterGood(int id, int64_t quantity)
{
    return Json::Object({{"gTe", "BB"}, {"id", id}, {"quy", quantity}});
}

// A small card whose prize is a booster. It has no lines and is complete with its last tile.
struct MiniCard {
    // The position of a number is its tile, and the marked set holds these positions, not the
    // numbers. With the numbers 12, 40 and 7, a drawn 40 marks tile 1.
    std::vector<int> numbers{};
    std::set<int> marked{};
    Json prize{};

    // The same form goes into the record and to the client, so a changed key affects both saved
    // games and replies.
    Json Save() const
    {
        return Json::Object(
            {{"tTs", numbers}, {"dTs", std::vector(marked.begin(), marked.end())}, {"gLt", prize}});
    }
    static MiniCard Read(const Json& saved)
    {
        MiniCard card{.prize = saved["gLt"]};
        for (const Json& number : saved["tTs"])
            card.numbers.push_back(number.Int());
        for (const Json& tile : saved["dTs"])
            card.marked.insert(tile.Int());
        return card;
    }
    // Returns the tile, or nullopt if the number is not on the card or is marked.
    std::optional<int> Mark(int number)
    {
        // For a number that is not on the card, the tile is one past the end. The first test below
        // then stops before the insertion, so the bad position never gets into the set.
        const auto found = std::ranges::find(numbers, number);
        const int tile = int(found - numbers.begin());
        if (found == numbers.end() || !marked.insert(tile).second)
            return std::nullopt;
        return tile;
    }
    // Comparing sizes is enough because the set holds each tile once and Mark adds only positions
    // that exist. A card without numbers would count as complete.
    bool IsComplete() const { return marked.size() == numbers.size(); }
};

// Draws numbers for the player's cards. Bingo balls pay for the draws, and come from finished matches. They
// and the boosters are goods, which outlive the season.
//
// The record holds the cards, the small cards ("minis"), how many cards were "dealt" and "collected", and the
// state of the season: "I" until enough cards are collected, "C" while the grand prize waits, and then "R",
// in which cards still pay. "points" fill the bar, whose "prizes" are the present one and the next. A point
// is earned by a number that is marked already. "isGuided" tells that the player has seen the guide.
class Bingo : public Service {
public:
    explicit Bingo(World& world) : Service(world, "bingo")
    {
        AddCommand("getActivePlan", &Bingo::DescribePlan);
        AddCommand("getUserPlanProgress", &Bingo::DescribeProgress);
        AddCommand("drawBingoBall", &Bingo::Draw);
        AddCommand("collectTierJackpot", &Bingo::CollectCard);
        AddCommand("collectPlanJackpot", &Bingo::CollectJackpot);
        AddCommand("useJokerBooster", &Bingo::UseJoker);
        AddCommand("useMagnetBooster", &Bingo::UseMagnet);
        AddCommand("useBlockBreakerBooster", &Bingo::UseBlockBreaker);
        AddCommand("setFtueCompleted", &Bingo::EndGuide);

        // The cleared record no longer has "cards", which makes the next Enter begin a new game.
        AddCheat("purgeUserPlan", [](Game& game, const Json&) { game.record = Json(); });
        AddCheat("resetDuplicationBar", [](Game& game, const Json&) { game.record.Set("points", 0); });
        AddCheat("resetFTUE", [](Game& game, const Json&) { game.record.Set("isGuided", false); });
        // The bar may not be stored full, because only FillBar pays its prize. With 10 points for
        // a full bar, a request for 50 stores 9, and the next point earns the prize.
        AddCheat("setDuplicationBarPoints", [this](Game& game, const Json& body) {
            game.record.Set("points", std::clamp(body["pts"].Int(), 0, m_data["barPoints"].Int() - 1));
        });
        AddCheat("setDuplicationBarBooster", &Bingo::ChooseBarPrize);
        AddCheat("setBingoInventoryBooster", &Bingo::SetQuantity);
        AddCheat("completeTiers", &Bingo::CompleteCards);
        // Registered without AddCheat because this command has a reply of its own, while AddCheat
        // answers with a bare success.
        Add("/services/bingo/cheat/drawCustomBingoBalls", Needs::Tester,
            [this](Player& player, const Json& body) { return DrawChosen(player, body); });
    }

    void EnterSeasons(Player& player) override { Enter(player); }

    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json& data) override
    {
        // Enter comes first in the condition, so even a player who gets no balls has the season
        // entered and a game begun. A winner gets balls also after a forfeit, a loser only if
        // there was none. The returned game can be dropped because Begin has saved it already.
        if (Enter(who.player) && (who.HasWon() || !isForfeit))
            GrantForMatch(who.player, Balls(m_data[who.HasWon() ? "ballsForWin" : "ballsForLoss"].Long()),
                          data);
    }

    // Offers may leave out the id of the balls.
    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        if (entry["gTe"].Text() != "BI")
            return false;
        granted.Add(m_world.wallet.Keep(player, Json(entry).Set("id", 0)));
        return true;
    }

private:
    // The player's game during one command.
    struct Game {
        Player& player;
        Json& record;
        Season season;
        // These are copies of what the record holds. A change to them is lost unless Save follows,
        // whereas "state", "points" and the other counters are set in the record directly.
        std::vector<BingoCard> cards{};
        std::vector<MiniCard> minis{};

        std::string State() const { return record["state"].Text(); }
    };
    using Command = Json (Bingo::*)(Game&, const Json&);

    // --- the season

    // Saves the game after the command.
    Json Play(Player& player, const std::function<Json(Game&)>& command)
    {
        std::optional<Game> game = Enter(player);
        if (!game)
            return Refusal(Refused::NoPlan);
        // The game is saved after a refusal too, so a command should make its checks before it
        // changes a card.
        const Json reply = command(*game);
        Save(*game);
        return reply;
    }

    void AddCommand(const std::string& name, Command command)
    {
        // The handler runs long after this method has returned, so it copies the member pointer.
        // The inner function may take references because Play calls it before returning.
        Add("/services/bingo/" + name, Needs::Signature, [=, this](Player& player, const Json& body) {
            return Play(player, [&](Game& game) { return (this->*command)(game, body); });
        });
    }

    template <class Change>
    void AddCheat(const std::string& name, Change change)
    {
        Add("/services/bingo/cheat/" + name, Needs::Tester, [=, this](Player& player, const Json& body) {
            std::optional<Game> game = Enter(player);
            if (!game)
                return Refusal(Refused::NoPlan);
            // A change is either a method of this class or a plain function object, and the two
            // need different call syntax. The constexpr test compiles only the fitting branch.
            if constexpr (std::is_member_function_pointer_v<Change>)
                (this->*change)(*game, body);
            else
                change(*game, body);
            // After a purge the record is null. Saving would put the old cards back without their
            // state and bar prizes, and Enter would then take them for a game that has begun.
            if (game->record)
                Save(*game);
            return Success();
        });
    }

    // Returns nullopt below the level, and between two seasons.
    std::optional<Game> Enter(Player& player)
    {
        if (!IsOpenTo(player))
            return std::nullopt;
        Json& record = Record(player);
        // Settles a record that is left from a season. The temporary game gets an empty season,
        // which CollectAll and the methods it calls do not read.
        const auto collect = [&](Json& left) {
            Game old{player, left, {}};
            Read(old);
            const Json goods = CollectAll(old);
            // A record without "cards" belongs to somebody who had no game. Saving would add empty
            // lists to it, and the presence of "cards" is what marks a game as begun.
            if (left.Has("cards"))
                Save(old);
            return goods;
        };
        // This must come before the cards are read below, so that what an earlier season left is
        // settled first and not played on.
        const Season season = EnterSeason(player, record, m_seasons, {.collect = collect});
        if (!season.IsRunning(Now()))
            return std::nullopt;
        Game game{player, record, season};
        if (record.Has("cards"))
            Read(game);
        else
            Begin(game);
        return game;
    }

    static void Read(Game& game)
    {
        // Read appends to the lists, so it needs a game whose lists are still empty.
        for (const Json& card : game.record["cards"])
            game.cards.emplace_back(card);
        for (const Json& card : game.record["minis"])
            game.minis.push_back(MiniCard::Read(card));
    }

    static void Save(const Game& game)
    {
        Json cards = Json::Array();
        for (const BingoCard& card : game.cards)
            cards.Add(card.Save());
        Json minis = Json::Array();
        for (const MiniCard& card : game.minis)
            minis.Add(card.Save());
        game.record.Set("cards", cards).Set("minis", minis);
    }

    void Begin(Game& game)
    {
        game.record.Set("state", "I").Set("collected", 0).Set("points", 0).Set("isGuided", false);
        // Both prizes are picked ahead because the client shows the present one and the one after
        // it.
        game.record.Set("prizes", Json::Array({BarPrize(), BarPrize()}));
        for (int i = 0; i < m_data["cardsAtOnce"].Int(); ++i)
            game.cards.push_back(DealCard(game));
        for (int i = 0; i < m_data["miniTiers"]["atOnce"].Int(); ++i)
            game.minis.push_back(DealMiniCard());
        m_world.wallet.Grant(game.player, Balls(m_data["guideBalls"].Long()));
        // Saved here and not left to the caller, since EnterSeasons and OnMatchEnded discard the
        // game that Enter returns. Without this, the next request would begin again and grant the
        // guide's balls once more.
        Save(game);
    }

    // Marks everything that is complete as collected, and returns its prizes.
    Json CollectAll(Game& game)
    {
        Json goods = Json::Array();
        for (BingoCard& card : game.cards)
            if (card.WaitsForCollection()) {
                goods = Wallet::Sum(goods, card.prize);
                MarkCollected(game, card);
            }
        // Tested after the loop, because a card collected there can be the one that unlocks the
        // grand prize. If 10 cards are needed, 9 are collected and one waits, the loop raises the
        // count to 10 and the state to "C", and the grand prize is paid in the same pass.
        if (game.State() == "C") {
            goods = Wallet::Sum(goods, m_data["jackpot"]);
            game.record.Set("state", "R");
        }
        // Needs the state to have left "C", or the collected cards would stay.
        ReplaceCollected(game);
        return goods;
    }

    BingoCard DealCard(Game& game)
    {
        const int number = game.record["dealt"].Int();
        game.record.Set("dealt", number + 1);
        // The kinds of cards take turns in the order of the data. With 5 kinds, the card with
        // number 6, which is the seventh, gets kind 6 % 5 = 1, the second in the list.
        const Json& kind = m_data["cards"][size_t(number) % m_data["cards"].Count()];
        const Json& tiles = m_data["tiles"];
        return {{.lines = kind["lines"].Int(),
                 .blocked = tiles["blocked"].Int(),
                 .magnetPairs = tiles["magnetPairs"].Int(),
                 .stars = tiles["stars"].Int(),
                 .crates = tiles["crates"].Int(),
                 .crateGoods = m_data["crates"],
                 .prize = kind["goods"]},
                m_world.random};
    }

    MiniCard DealMiniCard()
    {
        MiniCard card{.prize = OneOf(m_data["miniPrizes"])};
        std::vector<int> left = NumbersFrom(1, BingoCard::numberCount);
        // The numbers of a card must differ. Mark finds only the first tile with a number, so a
        // second copy could never be marked and the card could never be completed.
        for (int i = 0; i < m_data["miniTiers"]["tiles"].Int(); ++i)
            card.numbers.push_back(TakeOne(left, m_world.random));
        return card;
    }

    // The list must have an entry, and the result refers into it, so it must outlive the use of
    // the result, as the lists in m_data do.
    const Json& OneOf(const Json& list) const { return list[size_t(m_world.random.Next(int(list.Count())))]; }
    Json BarPrize() const { return OneOf(m_data["barPrizes"]); }

    // --- what the player has

    int64_t Quantity(const Player& player, const std::string& type, int id) const
    {
        // A player without an entry for the good has 0 of it, which is why the boosters are listed
        // for the client even when there are none.
        for (const Json& entry : m_world.wallet.Owned(player, type))
            if (entry["id"].Int() == id)
                return entry["quy"].Long();
        return 0;
    }
    int64_t BallsOf(const Player& player) const { return Quantity(player, "BI", 0); }
    Json BoostersOf(const Player& player) const
    {
        Json boosters = Json::Array();
        for (int id = 1; id <= boosterCount; ++id)
            boosters.Add(BoosterGood(id, Quantity(player, "BB", id)));
        return boosters;
    }

    // --- answers

    Json DescribePlan(Game& game, const Json&)
    {
        return Success(
            {{"pId", game.season.id},
             {"sDe", game.season.start},
             {"eDe", game.season.end},
             {"bAs", Json::Array({game.season.plan["skin"]})},
             {"iAs", Json::Array()},
             {"nTs", m_data["cardsForJackpot"]},
             {"nBs", m_data["draws"][1]["balls"]},
             {"pGLt", m_world.wallet.WithoutDoubles(game.player, m_data["jackpot"], game.season.start)}});
    }

    Json DescribeProgress(Game& game, const Json&)
    {
        Json cards = Json::Array();
        for (const BingoCard& card : game.cards)
            cards.Add(card.Describe(Now()));
        Json minis = Json::Array();
        for (const MiniCard& card : game.minis)
            minis.Add(card.Save());
        const Json& record = game.record;
        // The last entry only tells how many balls the guide gives. The balls themselves were
        // granted in Begin, and the number becomes 0 once the guide is over.
        return Success({{"pSe", record["state"]},
                        {"gBe", game.player.gems},
                        {"bIBae", BallsOf(game.player)},
                        {"sBDCt", m_data["draws"][0]["cost"]},
                        {"mBDCt", m_data["draws"][1]["cost"]},
                        {"nATs", record["collected"]},
                        {"trs", cards},
                        {"mTrs", minis},
                        {"dBTPs", record["points"]},
                        {"dBTd", m_data["barPoints"]},
                        {"dBBS", record["prizes"]},
                        {"iBs", BoostersOf(game.player)},
                        {"fCd", record["isGuided"]},
                        {"fBIQuy", record["isGuided"].Bool() ? Json(0) : m_data["guideBalls"]}});
    }

    // --- draws

    static bool CanPlay(const Game& game)
    {
        // In state "R" the player can go on, but a single complete card that is not collected
        // blocks all cards, for draws and for boosters.
        return game.State() != "C" && std::ranges::none_of(game.cards, &BingoCard::WaitsForCollection);
    }

    Json Draw(Game& game, const Json& body)
    {
        // Only the id 1 chooses the second kind of draw. Any other value, or none, gets the first.
        const Json& draw = m_data["draws"][body["dBId"].Int() == 1 ? 1 : 0];
        // Checked before the charge, so a refused draw costs nothing.
        if (!CanPlay(game))
            return Refusal(Refused::OutOfTurn);
        if (!m_world.wallet.Charge(game.player, Balls(draw["cost"].Long())))
            return Refusal(Refused::CannotPay);
        game.record.Set("isGuided", true); // The message about the guide's end may be lost.
        // Both kinds of draw take from the full range of numbers. Numbers from earlier draws can
        // come again, and these earn the points for the bar.
        std::vector<int> left = NumbersFrom(1, BingoCard::numberCount);
        std::vector<int> balls;
        for (int i = 0; i < draw["balls"].Int(); ++i)
            balls.push_back(TakeOne(left, m_world.random));
        return Show(game, balls);
    }

    Json DrawChosen(Player& player, const Json& body)
    {
        // Costs no balls and leaves the guide as it is. The numbers are used as they come: one
        // that is on no card has no effect, and one given twice can mark a tile first and then
        // earn a point.
        return Play(player, [&](Game& game) {
            if (!CanPlay(game))
                return Refusal(Refused::OutOfTurn);
            std::vector<int> balls;
            for (const Json& ball : body["bLt"])
                balls.push_back(ball.Int());
            return Show(game, balls);
        });
    }

    // What a draw changes on one card, and what it places there.
    struct CardUpdate {
        BingoChanges changes{};
        std::map<int, BingoBomb> bombs{};
        std::map<int, Json> crates{};
    };

    Json Show(Game& game, const std::vector<int>& balls)
    {
        // An update belongs to the card with the same index. This holds because no large card is
        // added or replaced during a draw.
        std::vector<CardUpdate> updates(game.cards.size());
        int points = 0;
        for (const int ball : balls) {
            for (size_t i = 0; i < game.cards.size(); ++i) {
                BingoCard& card = game.cards[i];
                const int tile = card.TileWith(ball);
                if (tile < 0 || card.isCollected)
                    continue;
                // Points count per card: a ball that is marked already on two cards earns 2. A
                // card that an earlier ball of this draw completed is not skipped, as it is not
                // collected yet.
                if (card.marked.contains(tile))
                    ++points;
                else
                    card.Hit(tile, Now(), updates[i].changes);
            }
        }
        Json reply = Success({{"dBs", balls}});
        // The small cards, the bar and the bomb follow once all balls have been applied, so a
        // crate or bomb placed now can be hit by a later draw at the earliest.
        MarkMiniCards(game, balls, reply);
        FillBar(game, points, updates, reply);
        PlaceBombs(game, int(balls.size()), updates);
        reply.Set("bIBae", BallsOf(game.player)); // The client adds the balls of the crates.

        Json cards = Json::Array();
        for (size_t i = 0; i < game.cards.size(); ++i) {
            // Must stay after the reading of the balls above. With 40 balls and 5 more from a
            // crate, the reply says 40 and the client arrives at 45; if it said 45, the client
            // would show 50. The boosters below are read after the grant and include it.
            m_world.wallet.Grant(game.player, updates[i].changes.prizes);
            cards.Add(Describe(game.cards[i], updates[i]));
        }
        return reply.Set("trs", cards).Set("iBs", BoostersOf(game.player));
    }

    Json Describe(const BingoCard& card, const CardUpdate& update) const
    {
        return Json::Object({{"tSe", card.State()},
                             {"nCBs", card.CountBingos()},
                             {"dTs", update.changes.daubed},
                             {"ubTs", update.changes.melted},
                             {"bmTs", BingoCard::Describe(update.bombs, Now())},
                             {"tBTs", BingoCard::Describe(update.changes.exploded, Now())},
                             {"cTe", BingoCard::Describe(update.crates)},
                             {"rDTs", Json::Array()}});
    }

    void MarkMiniCards(Game& game, const std::vector<int>& balls, Json& reply)
    {
        // Both lists have one entry for each small card, in the same order. A card that stays has
        // an empty object among the replacements.
        Json updates = Json::Array();
        Json replacements = Json::Array();
        for (MiniCard& card : game.minis) {
            std::vector<int> daubed;
            for (const int ball : balls)
                if (const auto tile = card.Mark(ball))
                    daubed.push_back(*tile);
            updates.Add(Json::Object({{"dTs", daubed}}));
            // Remembered before the card is replaced, because the new one would answer for itself.
            // The prize is granted at once, and the new card takes no balls of this draw.
            const bool isComplete = card.IsComplete();
            if (isComplete) {
                m_world.wallet.Grant(game.player, card.prize);
                card = DealMiniCard();
            }
            replacements.Add(isComplete ? card.Save() : Json::Object());
        }
        reply.Set("mTrs", updates).Set("nMTrs", replacements);
    }

    void FillBar(Game& game, int points, std::vector<CardUpdate>& updates, Json& reply)
    {
        const int full = m_data["barPoints"].Int();
        int total = game.record["points"].Int() + points;
        if (total >= full) {
            // A draw pays at most one bar prize, and the rest stays below a full bar. With 10 for
            // a full bar, 8 + 5 = 13 leaves 3, while 8 + 14 = 22 would leave 12 and is cut to 9.
            total = std::min(total - full, full - 1);
            // A copy and not a reference, since the next line replaces the list it comes from.
            const Json prize = game.record["prizes"][0];
            game.record.Set("prizes", Json::Array({game.record["prizes"][1], BarPrize()}));
            // Crates are put on cards and not into the wallet, and their quantity is the number of
            // crates.
            if (prize["gTe"].Text() == crateType)
                PlaceCrates(game, prize["quy"].Int(), updates);
            else
                m_world.wallet.Grant(game.player, Json::Array({prize}));
        }
        game.record.Set("points", total);
        reply.Set("dBCPs", points).Set("dBTPs", total).Set("dbTd", full).Set("dBBs", game.record["prizes"]);
    }

    void PlaceCrates(Game& game, int count, std::vector<CardUpdate>& updates)
    {
        for (int i = 0; i < count; ++i) {
            // The card is chosen anew for each crate, so they can spread over several cards. When
            // no card has a free tile, the remaining crates are dropped.
            const size_t chosen = ChooseCard(game);
            if (chosen == game.cards.size())
                return;
            BingoCard& card = game.cards[chosen];
            std::vector<int> free = card.FreeTiles();
            const int tile = TakeOne(free, m_world.random);
            // One pick goes to both places, so the client is shown the same crate that the card
            // keeps.
            card.crates[tile] = updates[chosen].crates[tile] = OneOf(m_data["crates"]);
        }
    }

    void PlaceBombs(Game& game, int balls, std::vector<CardUpdate>& updates)
    {
        const Json& bombs = m_data["bombs"];
        // More balls make a bomb likelier, but a draw places one at most. With 5 percent for a
        // ball, 4 balls give 20: the values 0 to 19 place a bomb, and 20 to 99 do not.
        if (m_world.random.Next(100) >= bombs["percentForBall"].Int() * balls)
            return;
        const size_t chosen = ChooseCard(game);
        if (chosen == game.cards.size())
            return;
        BingoCard& card = game.cards[chosen];
        std::vector<int> free = card.FreeTiles();
        const int tile = TakeOne(free, m_world.random);
        // The upper end of the range is not drawn itself, so the + 1 is needed for the last kind.
        card.AddBomb(tile, m_world.random.Next(1, bombs["kinds"].Int() + 1), Now() + bombs["seconds"].Long());
        updates[chosen].bombs[tile] = card.bombs[tile];
    }

    // Returns the index of a card with a free tile, or the number of cards if none has one.
    size_t ChooseCard(const Game& game)
    {
        // Callers must compare the result with the number of cards before they use it as an index.
        std::vector<int> fitting;
        for (size_t i = 0; i < game.cards.size(); ++i)
            if (game.cards[i].IsInPlay() && !game.cards[i].FreeTiles().empty())
                fitting.push_back(int(i));
        return fitting.empty() ? game.cards.size() : size_t(TakeOne(fitting, m_world.random));
    }

    // --- boosters

    // Returns null if there is no such card to use a booster on.
    static BingoCard* CardInPlay(Game& game, const Json& index)
    {
        // A missing index becomes -1 and is refused, where a default of 0 would pick the first
        // card. The pointer returned below refers into the game's list and holds only while no
        // card is added or removed.
        const int i = index.Int(-1);
        const bool exists = i >= 0 && i < int(game.cards.size());
        return exists && CanPlay(game) && game.cards[size_t(i)].IsInPlay() ? &game.cards[size_t(i)] : nullptr;
    }

    bool Pay(const Game& game, Booster booster) const
    {
        // Takes one booster. Callers check the target first, so that a refused use does not cost
        // one.
        return m_world.wallet.Charge(game.player, Json::Array({BoosterGood(booster, 1)}));
    }

    Json UseJoker(Game& game, const Json& body)
    {
        BingoCard* card = CardInPlay(game, body["trIdx"]);
        // A marked tile is refused, so a joker cannot earn points for the bar.
        if (!card || !BingoCard::HasTile(body["teIdx"]) || card->marked.contains(body["teIdx"].Int()))
            return Refusal(Refused::OutOfTurn);
        if (!Pay(game, Joker))
            return Refusal(Refused::CannotPay);
        CardUpdate update;
        card->blocked.erase(body["teIdx"].Int()); // It marks the tile, also through ice.
        card->Hit(body["teIdx"].Int(), Now(), update.changes);
        m_world.wallet.Grant(game.player, update.changes.prizes);
        return Success({{"trIdx", body["trIdx"]},
                        {"teIdx", body["teIdx"]},
                        {"tr", Describe(*card, update)},
                        {"bae", Quantity(game.player, "BB", Joker)}});
    }

    Json UseMagnet(Game& game, const Json& body)
    {
        BingoCard* card = CardInPlay(game, body["trIdx"]);
        const Json& tiles = body["teIdxs"];
        // Looks into the card without a null check, so the condition below has to test the card
        // first.
        const auto isFree = [&](const Json& tile) {
            return BingoCard::HasTile(tile) && !card->marked.contains(tile.Int()) &&
                   !card->blocked.contains(tile.Int()) && !card->magnets.contains(tile.Int());
        };
        if (!card || !isFree(tiles[0]) || !isFree(tiles[1]) || tiles[0].Int() == tiles[1].Int())
            return Refusal(Refused::OutOfTurn);
        if (!Pay(game, Magnet))
            return Refusal(Refused::CannotPay);
        // The pair is stored in both directions, so that either tile leads to the other: for tiles
        // 3 and 17, 3 holds 17 and 17 holds 3. This is also why the two must differ.
        card->magnets[tiles[0].Int()] = tiles[1].Int();
        card->magnets[tiles[1].Int()] = tiles[0].Int();
        return Success(
            {{"trIdx", body["trIdx"]}, {"teIdxs", tiles}, {"bae", Quantity(game.player, "BB", Magnet)}});
    }

    Json UseBlockBreaker(Game& game, const Json& body)
    {
        BingoCard* card = CardInPlay(game, body["trIdx"]);
        if (!card || !BingoCard::HasTile(body["teIdx"]) || !card->blocked.contains(body["teIdx"].Int()))
            return Refusal(Refused::OutOfTurn);
        if (!Pay(game, BlockBreaker))
            return Refusal(Refused::CannotPay);
        // The tile loses its ice but stays unmarked, unlike with the joker, so its number still
        // has to come.
        card->blocked.erase(body["teIdx"].Int());
        return Success({{"trIdx", body["trIdx"]},
                        {"teIdx", body["teIdx"]},
                        {"bae", Quantity(game.player, "BB", BlockBreaker)}});
    }

    // --- prizes

    Json CollectCard(Game& game, const Json& body)
    {
        const int i = body["tIdx"].Int(-1);
        if (i < 0 || i >= int(game.cards.size()) || !game.cards[size_t(i)].WaitsForCollection())
            return Refusal(Refused::OutOfTurn);
        BingoCard& card = game.cards[size_t(i)];
        // The prize has to be granted before ReplaceCollected, which may put a new card with
        // another prize in this place.
        const Json goods = m_world.wallet.Grant(game.player, card.prize);
        MarkCollected(game, card);
        ReplaceCollected(game);
        return Success({{"tIdx", i}, {"gLt", goods}});
    }

    void MarkCollected(Game& game, BingoCard& card) const
    {
        card.isCollected = true;
        const int collected = game.record["collected"].Int() + 1;
        game.record.Set("collected", collected);
        // Only "I" can turn into "C", so the grand prize comes once a season. If 10 cards are
        // needed, the tenth changes the state, and those collected later in "R" raise only the
        // count.
        if (game.State() == "I" && collected >= m_data["cardsForJackpot"].Int())
            game.record.Set("state", "C");
    }

    Json CollectJackpot(Game& game, const Json&)
    {
        if (game.State() != "C")
            return Refusal(Refused::OutOfTurn);
        const Json goods = m_world.wallet.Grant(game.player, m_data["jackpot"]);
        // Set before the replacement below, which does nothing in state "C". The cards that stayed
        // are then exchanged.
        game.record.Set("state", "R");
        ReplaceCollected(game);
        return Success({{"gLt", goods}});
    }

    // While the grand prize waits, the last card stays.
    void ReplaceCollected(Game& game)
    {
        // A new card takes the place of the old one, so the indices that the client sends for the
        // others stay valid.
        for (BingoCard& card : game.cards)
            if (card.isCollected && game.State() != "C")
                card = DealCard(game);
    }

    Json EndGuide(Game& game, const Json&)
    {
        game.record.Set("isGuided", true);
        return Success();
    }

    // --- testers' commands

    void ChooseBarPrize(Game& game, const Json& body)
    {
        // Changes the present prize and keeps the next. If nothing in the data matches, the bar
        // stays as it is.
        for (const Json& prize : m_data["barPrizes"])
            if (prize["gTe"].Text() == body["gTe"].Text() && prize["id"].Int() == body["id"].Int())
                game.record.Set("prizes", Json::Array({prize, game.record["prizes"][1]}));
    }

    void SetQuantity(Game& game, const Json& body)
    {
        const std::string type = body["gTe"].Text();
        const int id = body["id"].Int();
        const bool isKnown = type == "BI" ? id == 0 : type == "BB" && id >= 1 && id <= boosterCount;
        // The request names the wanted total, and the difference is granted or charged. With 30 in
        // hand, a request for 100 grants 70, and one for 10 charges 20.
        const int64_t change =
            std::clamp<int64_t>(body["quy"].Long(), 0, 1'000'000) - Quantity(game.player, type, id);
        const Json goods =
            Json::Array({Json::Object({{"gTe", type}, {"id", id}, {"quy", std::abs(change)}})});
        if (isKnown && change > 0)
            m_world.wallet.Grant(game.player, goods);
        else if (isKnown)
            (void)m_world.wallet.Charge(game.player, goods);
    }

    void CompleteCards(Game& game, const Json& body)
    {
        // No card is in play any more once one of them is complete.
        std::vector<BingoCard*> cards;
        // The pointers stay valid because the list of cards does not change here. A card named
        // twice does no harm, as marking a tile again changes nothing.
        for (const Json& index : body["trIdxs"])
            if (BingoCard* card = CardInPlay(game, index))
                cards.push_back(card);
        // The tiles are marked directly and not with Hit, so no prizes or other changes of a draw
        // come from them.
        for (BingoCard* card : cards)
            for (int tile = 0; tile < BingoCard::tiles; ++tile)
                card->marked.insert(tile);
    }

    // Must be declared before the seasons, which are built from it, as members are initialized in
    // the order of their declaration.
    const Json m_data = ReadData("bingo.json");
    const Seasons m_seasons{m_data};
};

const RegisteredFeature<Bingo> registeredBingo("bingo", {.goods = {"BI", "BB"}, .spendsGems = true});

}

}
