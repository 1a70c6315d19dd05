/*
 * Runs a board walk that players advance with rolls, driven both by client requests and by events
 * from card matches. The constructor ties each request to a handler, which works on the player's
 * saved record and the plan's data in m_data. Roll takes a move from the wallet, Walk finds the
 * tile, Land applies it, and Pay hands out any goods. A beaten boss blocks further rolls until
 * Collect pays the prize and GoOn sets up the next tier or the grand prize. Beside this,
 * OnTableShown marks cards for a round and OnMove turns melded ones into items in the same record.
 */
#include "server/features/TieredGame.h"
#include "server/rules/Gin.h"

#include <algorithm>

namespace server {

namespace {

constexpr int eventMeldedMark = 13; // the client's number for a marked card in a meld

// The tiles without goods of their own, and the marks that stand for them.
const std::map<std::string, int> specialTiles{{"boss", 50}, {"mud", 51},   {"tunnel", 52}, {"double", 54},
                                              {"pen", 55},  {"wheel", 56}, {"go", 57},     {"empty", 59}};

// A walk around the village green. Each roll of the die leads to a tile, which gives goods, hurts the boss of
// the tier, or does something else. A beaten boss pays the tier's prize, and the last one the grand prize as
// well; after that the bosses come back. Marked cards in the melds of a match bring rolls.
//
// The record holds the "tier" from 1 with its "state", the "damage" to its boss, the state of the "grand"
// prize, the "tile", the "points" for passing GO, the end of a stay in the pen ("penned") with its "price"
// and the number that opens the gate ("key"), the end of doubled prizes ("doubled"), and the "items" towards
// the next roll. "match" has the marked cards of the running match.
class Monopoly : public TieredGame {
public:
    explicit Monopoly(World& world)
        : TieredGame(world, {.name = "board",
                             .feature = "monopoly",
                             .path = "/services/monopoly/",
                             .cheatPath = "/services/monopoly/cheats/",
                             .move = "MR",
                             .award = "QB",
                             .event = eventMeldedMark})
    {
        AddCommand("getActivePlan", &Monopoly::DescribePlan);
        AddCommand("getUserPlanProgress", &Monopoly::DescribeProgress);
        AddCommand("rollDice", [this](Game& game, const Json&) { return Roll(game, Die()); });
        AddCommand("collectPrize", &Monopoly::Collect);
        AddCommand("goCompleted", &Monopoly::OpenChest);
        AddCommand("handleOutOfPrison", &Monopoly::PayForGate);
        AddCommand("handleFtueDone", [](Game& game, const Json&) {
            game.record.Set("isGuided", true);
            return Success();
        });

        AddCheat("setRollsBalance", [this](Game& game, const Json& body) {
            SetMoves(game.player, std::clamp(body["rBl"].Int(), 0, 100'000));
        });
        // The request names the health left, while the record holds the damage done: with a health
        // of 500, a request for 120 stores 380. At least one point is left, because only a hit in
        // Land turns the state to won.
        AddCheat("setBossHpBalance", [this](Game& game, const Json& body) {
            const int health = HealthOf(game);
            game.record.Set("damage", health - std::clamp(body["bHb"].Int(), 1, health));
        });
        AddCheat("setTierOrderId", [this](Game& game, const Json& body) {
            StartTier(game, std::clamp(body["tOd"].Int(), 1, LastTier()));
        });
        // The request is a percentage of a full bar. Multiplying before dividing keeps the integer
        // result exact enough: a full bar of 60 at 50 percent gives 3000 / 100 = 30 points.
        AddCheat("fillGoBarCheat", [this](Game& game, const Json& body) {
            const int full = m_data["go"]["full"].Int();
            game.record.Set("points", full * std::clamp(body["fLr"].Int(), 0, 100) / 100);
        });
        AddCheat("setUpGoBar", [](Game& game, const Json& body) {
            game.record.Set("points", std::clamp(body["gBi"].Int(), 0, 100'000));
        });
        // The limit is one item short of an award, so the cheat itself cannot fill the bar.
        AddCheat("setInGameItemsBar", [this](Game& game, const Json& body) {
            game.record.Set("items", std::clamp(body["mIGi"].Int(), 0, m_items.ForAward() - 1));
        });
        // This goes through Add with its own path, since the tester needs the reply of the roll.
        // The chosen die still runs through Roll, so it costs a move and is refused while a prize
        // waits.
        Add("/services/monopoly/cheats/setNextRollValue", Needs::Tester,
            [this](Player& player, const Json& body) {
                std::optional<Game> game = Enter(player);
                return game ? Roll(*game, std::clamp(body["nRl"].Int(), 1, 6)) : Refusal(Refused::NoPlan);
            });
    }

    // --- matches

    void OnTableShown(const SeatedPlayer& who) override
    {
        std::optional<Game> game = Enter(who.player);
        if (!game || !m_items.FindTable(who.Table()))
            return;
        // Enter is given the record, so the copy of "match" is taken only afterwards. A copy taken
        // earlier and written back below could undo what Enter stored.
        m_items.Enter(game->record, who);
        Json match = game->record["match"];
        // Cards are marked once a round. When the same round is shown again, the stored cards
        // stay, so those already melded don't come back to be counted twice.
        if (match["round"].Int() != who.match.roundNumber)
            match.Set("round", who.match.roundNumber).Set("cards", ToText(MarkCards(who.match.round.rules)));
        game->record.Set("match", match);
        SendItems(*game, who, 0);
    }

    // The client reports its melds with each discard and knock.
    void OnMove(const SeatedPlayer& who, Seat mover, const Move& move) override
    {
        // Only the player's own moves count here, and a move without melds has nothing to offer.
        if (mover != who.seat || move.melds.empty())
            return;
        std::optional<Game> game = Enter(who.player);
        const Json* table = m_items.FindTable(who.Table());
        if (!game || !table || !MatchItems::IsIn(game->record, who))
            return;
        Cards marked = ParseCards(game->record["match"]["cards"].Text()).value_or(Cards());
        const size_t before = marked.size();
        // A working copy of the hand, from which each accepted meld is removed. A card named in
        // two melds is then missing for the second one, and the whole report is dropped.
        Cards hand = who.match.round.hands[mover];
        for (const Cards& meld : move.melds) {
            const auto rest = Without(hand, meld);
            // The client's melds are checked against the hand and the rules. The record is written
            // only after the loop, so one bad meld leaves it untouched, even if earlier melds held
            // marked cards.
            if (!rest || !gin::InMeldOrder(meld))
                return;
            hand = *rest;
            std::erase_if(marked, [&](Card card) { return std::ranges::count(meld, card) > 0; });
        }
        // Reports repeat melds that still lie in the hand. Their marked cards were struck off the
        // first time, so nothing changes and no message goes out.
        if (marked.size() == before)
            return;
        // Each marked card is worth the table's number of items: with 5 marks before, 3 left and 4
        // items a card, the player wins 2 * 4 = 8.
        const int won = int(before - marked.size()) * (*table)["items"].Int();
        game->record.Set("match", Json(game->record["match"]).Set("cards", ToText(marked)))
            .Set("items", game->record["items"].Int() + won);
        SendItems(*game, who, won);
    }

private:
    static constexpr const char* paid = "R"; // the client's letter for a collected prize

    void Begin(Game& game) override
    {
        // The points and items are written back instead of being cleared, so what the record
        // already holds goes on counting.
        game.record.Set("grand", openState)
            .Set("tile", 0)
            .Set("points", game.record["points"].Int())
            .Set("items", game.record["items"].Int());
        game.record.Set("isGuided", false).Set("penned", 0).Set("doubled", 0);
        StartTier(game, 1);
        m_world.wallet.Grant(game.player, Moves(m_data["guideRolls"].Long()));
    }

    // The client asks for the gate's number only here, so it stays for the whole tier.
    void StartTier(Game& game, int tier)
    {
        // The tile, the points and any doubling are left alone, so after a beaten boss the walk
        // goes on from where the player stands.
        game.record.Set("tier", tier).Set("state", openState).Set("damage", 0).Set("key", Die());
    }

    int Die() const { return m_world.random.Next(1, 7); }
    int HealthOf(const Game& game) const { return TierOf(game.record)["health"].Int(); }
    bool IsPenned(const Game& game) const
    {
        // The stay ends by itself once its time is over, even while "penned" still holds the old
        // end. Callers therefore ask here instead of testing the field for zero.
        return SecondsUntil(game.record["penned"], m_data["pen"]["minutes"].Long() * 60) > 0;
    }

    // --- answers

    Json DescribePlan(Game& game, const Json&)
    {
        Json chests = Json::Object();
        for (const Json& chest : m_data["chests"])
            chests.Set("chest" + chest["rarity"].Text(),
                       Json::Object({{"rarity", chest["rarity"]}, {"potentialGoods", chest["goods"]}}));
        return Success({{"pId", game.season.id},
                        {"sDe", game.season.start},
                        {"eDe", game.season.end},
                        {"bAs", Json::Array({game.season.plan["skin"]})},
                        {"iAs", Json::Array()},
                        {"dBl", MovesOf(game.player)},
                        {"chs", chests}});
    }

    Json DescribeProgress(Game& game, const Json&)
    {
        const Json& record = game.record;
        Json tiles = Json::Array();
        for (size_t i = 0; i < m_data["tiles"].Count(); ++i)
            tiles.Add(Json::Object({{"tileLocation", i}, {"monopolyTile", DescribeTile(i)}}));
        return Success({{"tSe", record["state"]},
                        {"pSs", record["grand"]},
                        {"cTOd", record["tier"]},
                        {"nTPJt", LastTier()},
                        {"dBe", MovesOf(game.player)},
                        {"pTLn", record["tile"]},
                        {"bHTd", HealthOf(game)},
                        {"bHBe", record["damage"]},
                        {"gBd", tiles},
                        {"tJPs", TierOf(record)["goods"]},
                        {"pJPs", DescribeGrandPrize(game)},
                        {"pEDe", IsPenned(game) ? record["penned"] : Json(0)},
                        {"oOPPe", record["price"].Int()},
                        {"oOPDe", record["key"]},
                        {"bLDEe", record["doubled"]},
                        {"gITd", m_data["go"]["full"]},
                        {"gIBe", record["points"]},
                        {"sGs", m_data["wheel"]},
                        {"gBe", game.player.gems},
                        {"nRAd", m_data["match"]["movesPerAward"]},
                        {"fSs", int(record["isGuided"].Bool())},
                        {"iMRs", m_data["guideRolls"]}});
    }

    // A tile in the plan is either an array of goods or a word. An array shows its first entry,
    // and "pack" a single pack of kind 0, as the real one is drawn only on landing. Any other word
    // must be in specialTiles, or at() throws.
    Json DescribeTile(size_t tile) const
    {
        const Json& content = m_data["tiles"][tile];
        if (content.IsArray())
            return content[0];
        if (content.Text() == "pack")
            return Json::Object({{"gTe", "K"}, {"cMRy", 0}, {"quy", 1}});
        return Json::Object({{"gTe", "BF"}, {"id", specialTiles.at(content.Text())}, {"quy", 1}});
    }

    // --- a roll

    Json Roll(Game& game, int die)
    {
        // The check for a waiting prize comes before the charge, so a refused roll costs nothing.
        // Without it, a player could walk on past a beaten boss before collecting.
        Json& record = game.record;
        if (record["state"].Text() == wonState || record["grand"].Text() == wonState)
            return Refusal(Refused::OutOfTurn);
        if (!m_world.wallet.Charge(game.player, Moves(1)))
            return Refusal(Refused::CannotPay);
        record.Set("isGuided", true); // The message about the guide's end may be lost.
        // The reply starts with values for a roll that wins nothing: -1 for no wheel segment and
        // an empty list of goods. Land and Pay replace them where needed.
        Json reply = Success({{"dRe", die}, {"fSSGIx", -1}, {"tPr", Json::Array()}});
        // In the pen, a die equal to "key" opens the gate and also moves the player by that
        // number. Any other die leaves the player in place but lowers the price, and the move is
        // spent either way.
        if (!IsPenned(game) || die == record["key"].Int()) {
            record.Set("penned", 0);
            Walk(game, die, reply);
        } else {
            LowerPrice(game);
            reply.Set("tLn", record["tile"]).Set("nTLn", record["tile"]);
        }
        return reply.Set("dBa", MovesOf(game.player))
            .Set("pEd", record["penned"])
            .Set("pRc", record["price"].Int())
            .Set("dPEd", record["doubled"])
            .Set("bHBe", record["damage"])
            .Set("gIb", record["points"])
            .Set("cBa", game.player.coins);
    }

    // Each failed roll makes the gate cheaper, and at zero it opens. With a price of 25 and a
    // discount of 10 the price goes 15, 5, 0, so the third miss frees the player, who walks with
    // the next roll.
    void LowerPrice(Game& game) const
    {
        const int price = std::max(0, game.record["price"].Int() - m_data["pen"]["discount"].Int());
        game.record.Set("price", price);
        if (price == 0)
            game.record.Set("penned", 0);
    }

    // Moves the player around the ring of tiles. With 24 tiles, a 5 from tile 22 reaches (22 + 5)
    // % 24 = 3. Mud slides the player one tile on, and a tunnel leads to the next tunnel ahead.
    // The tile at the end is the one that takes effect, and it isn't followed further if it is mud
    // or a tunnel itself.
    void Walk(Game& game, int steps, Json& reply)
    {
        const Json& tiles = m_data["tiles"];
        const size_t count = tiles.Count();
        const size_t start = size_t(game.record["tile"].Int());
        const size_t reached = (start + size_t(steps)) % count;
        size_t end = reached;
        // The tunnel loop steps before it tests, so it leaves the entrance first. It ends in any
        // case, since a lone tunnel is found again after a full turn.
        if (tiles[reached].Text() == "mud")
            end = (reached + 1) % count;
        else if (tiles[reached].Text() == "tunnel")
            do
                end = (end + 1) % count;
            while (tiles[end].Text() != "tunnel");

        // Ending on GO earns the landing points instead of the passing points, not both. A reached
        // tile lower than the start means that the die carried the player over the end of the
        // ring.
        if (tiles[end].Text() == "go")
            AddPoints(game, "landing");
        else if (reached < start)
            AddPoints(game, "passing");
        game.record.Set("tile", end);
        reply.Set("tLn", reached).Set("nTLn", end);
        Land(game, tiles[end], reply);
    }

    void AddPoints(Game& game, const char* reason) const
    {
        game.record.Set("points", game.record["points"].Int() + m_data["go"][reason].Int());
    }

    // Applies the final tile. Mud, tunnel, GO and empty tiles have no branch, because Walk has
    // already dealt with them or there is nothing to do.
    void Land(Game& game, const Json& tile, Json& reply)
    {
        Json& record = game.record;
        const std::string kind = tile.Text();
        if (tile.IsArray()) {
            Pay(game, tile, reply);
        } else if (kind == "pack") {
            const Json& rarities = m_data["randomPacks"];
            const Json& rarity = rarities[size_t(m_world.random.Next(int(rarities.Count())))];
            Pay(game, Json::Array().Add(Json::Object({{"gTe", "K"}, {"cMRy", rarity}, {"quy", 1}})), reply);
        } else if (kind == "wheel") {
            const int segment = m_world.random.Next(int(m_data["wheel"].Count()));
            reply.Set("fSSGIx", segment);
            Pay(game, Json::Array().Add(m_data["wheel"][size_t(segment)]), reply);
        } else if (kind == "boss") {
            const Json& damage = m_data["damage"];
            // The upper bound of Next is excluded, so the added 1 lets the greatest damage occur.
            const int hit = m_world.random.Next(damage["least"].Int(), damage["most"].Int() + 1);
            // The damage is capped at the boss's health, which the equality test below relies on.
            // With a health of 100, damage of 90 and a hit of 25 store 100 and win the tier.
            record.Set("damage", std::min(HealthOf(game), record["damage"].Int() + hit));
            if (record["damage"].Int() == HealthOf(game))
                record.Set("state", wonState);
        } else if (kind == "pen") {
            record.Set("penned", Now() + m_data["pen"]["minutes"].Long() * 60);
            record.Set("price", m_data["pen"]["price"]);
        } else if (kind == "double") {
            record.Set("doubled", Now() + m_data["doubleMinutes"].Long() * 60);
        }
    }

    // Grants the goods of a tile, doubled while the doubling lasts. Prizes from Collect and
    // OpenChest go straight to the wallet and are not doubled.
    void Pay(Game& game, const Json& goods, Json& reply) const
    {
        const bool isDoubled = SecondsUntil(game.record["doubled"], m_data["doubleMinutes"].Long() * 60) > 0;
        const int factor = isDoubled ? 2 : 1;
        Json won = Json::Array();
        // Each entry is copied, so the doubling changes the grant and not the plan's data. An
        // entry without a quantity counts as one.
        for (Json entry : goods)
            won.Add(entry.Set("quy", entry["quy"].Long(1) * factor));
        reply.Set("tPr", m_world.wallet.Grant(game.player, won));
    }

    // --- prizes

    Json Collect(Game& game, const Json& body)
    {
        const bool isGrand = body["jTe"].Int() == 1;
        // The state must be won, and GoOn changes it after payment, so a repeated request finds
        // nothing to collect.
        if (!game.Is(isGrand ? "grand" : "state", wonState))
            return Refusal(Refused::OutOfTurn);
        // The prize is granted before GoOn, which may move the record to another tier and so
        // change what TierOf finds.
        const Json won =
            m_world.wallet.Grant(game.player, isGrand ? m_data["grandPrize"] : TierOf(game.record)["goods"]);
        GoOn(game, isGrand);
        return Success({{"jTe", isGrand ? "P" : "T"}, {"cBe", game.player.coins}, {"gLt", won}});
    }

    // Before the last tier, the next one starts. After the last tier, the tier is marked paid and
    // the grand prize becomes won, which blocks rolls until it is collected. Collecting it starts
    // again at tier 1 with "grand" kept as paid, so later rounds go from the last tier straight to
    // the first without a second grand prize.
    void GoOn(Game& game, bool isGrand) override
    {
        if (!isGrand && game.Tier() < LastTier()) {
            StartTier(game, game.Tier() + 1);
        } else if (isGrand || game.Is("grand", paid)) {
            game.record.Set("grand", paid);
            StartTier(game, 1);
        } else {
            game.record.Set("state", paid).Set("grand", wonState);
        }
    }

    Json OpenChest(Game& game, const Json&)
    {
        const int points = game.record["points"].Int();
        const int full = m_data["go"]["full"].Int();
        if (points < full)
            return Refusal(Refused::CannotPay);
        // Points beyond a full bar are kept: 130 points with a bar of 100 open one chest and leave
        // 30.
        game.record.Set("points", points - full);
        const Json& chest = ChooseChest();
        const Json& goods = chest["goods"];
        const Json& won = goods[size_t(m_world.random.Next(int(goods.Count())))];
        return Success({{"rty", chest["rarity"]},
                        {"gIb", points - full},
                        {"gJt", m_world.wallet.Grant(game.player, Json::Array().Add(won))}});
    }

    // Draws a chest by weight; the chances need not add up to 100. With chances 70, 25 and 5, a
    // draw of 80 becomes 10 after the first chest and -15 after the second, so the second is
    // chosen. The draw is below the sum, so the index stays within the list.
    const Json& ChooseChest() const
    {
        const Json& chests = m_data["chests"];
        int chances = 0;
        for (const Json& chest : chests)
            chances += chest["chance"].Int();
        int chosen = m_world.random.Next(chances);
        size_t index = 0;
        while ((chosen -= chests[index]["chance"].Int()) >= 0)
            ++index;
        return chests[index];
    }

    Json PayForGate(Game& game, const Json&)
    {
        // A stay that has run out is refused here, so nobody pays for a gate that is already open.
        if (!IsPenned(game))
            return Refusal(Refused::OutOfTurn);
        const Json price = Json::Object({{"gTe", "G"}, {"quy", game.record["price"]}});
        if (!m_world.wallet.Charge(game.player, Json::Array().Add(price)))
            return Refusal(Refused::CannotPay);
        game.record.Set("penned", 0).Set("price", 0);
        return Success({{"gBe", game.player.gems}});
    }

    // --- matches

    Cards MarkCards(const Rules& rules) const
    {
        // Jokers are taken out before the shuffle, so they are never marked. The count is capped
        // at the cards left, as resize would otherwise fill up with default cards.
        Cards cards = rules.AllCards();
        std::erase_if(cards, std::mem_fn(&Card::IsJoker));
        m_world.random.Shuffle(cards);
        cards.resize(std::min(cards.size(), size_t(m_data["match"]["markedCards"].Int())));
        return cards;
    }

    // Sends the items just won, the bar's length and its present content, with the marked cards
    // not yet melded. OnTableShown passes zero to show the state without a win.
    void SendItems(const Game& game, const SeatedPlayer& who, int won) const
    {
        who.send({"Q2", Message::Of(game.season.id, 0, eventMeldedMark, won, m_items.ForAward(),
                                    game.record["items"].Int(), 0, who.match.id, 0,
                                    game.record["match"]["cards"].Text())});
    }
};

// The good "MR" is the same one that the constructor names as the move, and gems are spent in
// PayForGate.
const RegisteredFeature<Monopoly> registeredMonopoly("monopoly", {.goods = {"MR"}, .spendsGems = true});

}

}
