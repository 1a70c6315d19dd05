/*
 * Tests the board game feature through its REST commands and through the messages of a match. Most
 * tests put the stored board into a known state, make a roll with a chosen die, and compare the
 * reply with the account or with monopoly.json. Asking for the progress begins the season, so the
 * record is changed only after that. In the matches, marked cards laid down in melds earn items,
 * and the end of the match turns whole awards of items into rolls.
 */
#include "server/accounts/Wallet.h"
#include "server/match/MatchTest.h"
#include "server/net/RestApi.h"
#include "support/Prizes.h"

namespace server {

namespace {

constexpr int oklahoma = 611; // one round, buy-in 15,000

class MonopolyTest : public MatchTest {
protected:
    MonopolyTest()
    {
        m_server.RunFeatures({"monopoly", "albums"});
        m_server.Change(m_player.Id(), [](Player& account) {
            // The cheat that chooses the die is refused to other accounts, as RollsCostOneEach
            // shows.
            account.isTester = true;
            account.gems = 100;
            account.coins = 100'000;
        });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/monopoly/" + command, body);
    }
    Json Progress() const { return Ask("getUserPlanProgress"); }
    // The reply is that of the roll itself, so no rollDice has to follow.
    Json Roll(int die) const { return Ask("cheats/setNextRollValue", Json::Object({{"nRl", die}})); }
    // Rolls from another tile.
    Json RollFrom(int tile, int die)
    {
        Set("tile", tile);
        return Roll(die);
    }
    Json Collect(int prize) const { return Ask("collectPrize", Json::Object({{"jTe", prize}})); }
    void Set(const std::string& member, const Json& value)
    {
        Progress(); // begins the season
        m_server.Change(m_player.Id(), [&](Player& account) { account.records["board"].Set(member, value); });
    }
    int64_t Gems() const { return m_server.Account(m_player.Id()).gems; }
    int64_t Rolls() const { return Progress()["dBe"].Long(); }
    int Error(const Json& reply) const { return reply["eNr"].Int(); }
    // Discards the drawn card, and reports these melds.
    void Discard(const std::string& card, const std::string& melds)
    {
        m_player.Tell("C4", "{{3," + card + "}}," + melds);
    }

    // Members are initialised in the order of their declaration, so this must stay above the two
    // numbers that are read from it.
    const Json m_data = ReadData("monopoly.json");
    const int m_forAward = m_data["match"]["itemsForAward"].Int();
    const int m_itemsAtOklahoma = m_data["match"]["tables"][1]["items"].Int();
};

}

TEST_F(MonopolyTest, ATileGivesWhatItShows)
{
    const Json plain = RollFrom(0, 1);
    const int64_t coins = CoinsIn(m_data["tiles"][1]);
    EXPECT_EQ(plain["tPr"][0]["quy"].Long(), coins);
    // The account begins with ten rolls and has made one. The 11 below is 9 - 1 + 3.
    EXPECT_EQ(plain["dBa"].Int(), 9);
    EXPECT_EQ(plain["cBa"].Long(), 100'000 + coins);
    EXPECT_EQ(RollFrom(14, 1)["dBa"].Int(), 11) << "three rolls for one";

    // A tunnel joins tiles 7 and 24 both ways: tLn is where the die leads, nTLn where the piece
    // ends up. The mud on tile 9 carries it one further, to 10.
    const Json tunnel = RollFrom(3, 4);
    EXPECT_EQ(std::pair(tunnel["tLn"].Int(), tunnel["nTLn"].Int()), std::pair(7, 24));
    EXPECT_EQ(RollFrom(22, 2)["nTLn"].Int(), 7);
    const Json mud = RollFrom(8, 1);
    EXPECT_EQ(std::pair(mud["tLn"].Int(), mud["nTLn"].Int()), std::pair(9, 10));
    EXPECT_GE(mud["bHBe"].Int(), 60) << "the mud ends at the boss";

    const Json pack = RollFrom(24, 1)["tPr"][0];
    EXPECT_EQ(pack["gTe"].Text(), "K");
    EXPECT_GT(pack["cMRy"].Int(), 0);
    // The outcome of the wheel is not fixed here, so the prize is checked against the entry of sGs
    // that the reply itself names.
    const Json wheel = RollFrom(12, 1);
    EXPECT_EQ(wheel["tPr"][0]["quy"].Int(), Progress()["sGs"][size_t(wheel["fSSGIx"].Int())]["quy"].Int());

    // Tile 20 starts a time of double coins, which is over ten minutes later.
    EXPECT_GT(RollFrom(19, 1)["dPEd"].Long(), 0);
    EXPECT_EQ(RollFrom(0, 1)["tPr"][0]["quy"].Long(), 2 * coins);
    m_server.Advance(10min);
    EXPECT_EQ(RollFrom(0, 1)["tPr"][0]["quy"].Long(), coins);
}

TEST_F(MonopolyTest, GoPointsOpenAChest)
{
    // Going past GO brings 4 points, and landing on it 10: 27 + 4 passes it, and 26 + 2 stops
    // there, which makes 14. The mud on tile 27 leads to GO for another 10. A chest costs 20, so
    // 14 are too few, and 24 leave 4.
    EXPECT_EQ(RollFrom(27, 4)["gIb"].Int(), 4);
    EXPECT_EQ(RollFrom(26, 2)["gIb"].Int(), 14);
    EXPECT_EQ(Error(Ask("goCompleted")), int(Refused::CannotPay));
    EXPECT_EQ(RollFrom(26, 1)["gIb"].Int(), 24) << "the mud ends at GO";
    const Json chest = Ask("goCompleted");
    EXPECT_EQ(chest["gIb"].Int(), 4);
    EXPECT_EQ(chest["gJt"].Count(), 1u);
    EXPECT_EQ(Error(Ask("goCompleted")), int(Refused::CannotPay));
}

TEST_F(MonopolyTest, FourWaysOutOfThePen)
{
    const auto enter = [&] {
        // The key is the die that opens the pen. Fixing it at 6 keeps the rolls of 1 and 2 below
        // from opening it by chance.
        Set("key", 6);
        const Json reply = RollFrom(13, 1);
        EXPECT_GT(reply["pEd"].Long(), 0);
        EXPECT_EQ(reply["pRc"].Int(), 10);
    };
    enter();
    // A wrong die leaves the piece on tile 14 and lowers the price from 10 gems to 8. The right
    // one also moves it: 14 + 6 = 20.
    const Json stays = Roll(1);
    EXPECT_EQ(std::tuple(stays["nTLn"].Int(), stays["pRc"].Int()), std::tuple(14, 8));
    const Json opens = Roll(6);
    EXPECT_EQ(std::pair(opens["nTLn"].Int(), opens["pEd"].Int()), std::pair(20, 0));

    enter();
    // One more wrong die takes off these last 2, and the pen opens with the piece still on its
    // tile.
    m_server.Change(m_player.Id(), [](Player& account) { account.records["board"].Set("price", 2); });
    const Json isFree = Roll(1);
    EXPECT_EQ(std::tuple(isFree["nTLn"].Int(), isFree["pRc"].Int(), isFree["pEd"].Int()),
              std::tuple(14, 0, 0));

    enter();
    EXPECT_EQ(Ask("handleOutOfPrison")["gBe"].Int(), 90);
    EXPECT_EQ(Error(Ask("handleOutOfPrison")), int(Refused::OutOfTurn));
    EXPECT_EQ(Gems(), 90);

    enter();
    m_server.Advance(1h);
    EXPECT_EQ(Progress()["pEDe"].Int(), 0);
    // A 2 is not the key, so the move to 16 shows that the hour alone has freed the piece.
    EXPECT_EQ(Roll(2)["nTLn"].Int(), 16);
}

TEST_F(MonopolyTest, BeatenBossesPayOnceAndThenComeBack)
{
    EXPECT_EQ(Error(Collect(0)), int(Refused::OutOfTurn));
    for (int tier = 1; tier <= 4; ++tier) {
        const Json progress = Progress();
        EXPECT_EQ(progress["cTOd"].Int(), tier);
        // One point short of defeat, so the roll does more damage than is left and has to be cut
        // off at the boss's health.
        Set("damage", progress["bHTd"].Int() - 1);
        EXPECT_EQ(RollFrom(3, 1)["bHBe"].Int(), progress["bHTd"].Int()) << "never beyond the health";
        EXPECT_EQ(Error(Roll(1)), int(Refused::OutOfTurn));
        // Read after the roll, so that coins from the tile cannot be mistaken for the prize.
        const int64_t before = Coins(m_player);
        EXPECT_EQ(Collect(0)["cBe"].Long(), before + progress["tJPs"][0]["quy"].Long());
        EXPECT_EQ(Error(Collect(0)), int(Refused::OutOfTurn));
    }
    EXPECT_EQ(Progress()["pSs"].Text(), "C");
    const int64_t before = Coins(m_player);
    EXPECT_EQ(Collect(1)["cBe"].Long(), before + CoinsIn(m_data["grandPrize"]));
    EXPECT_EQ(Error(Collect(1)), int(Refused::OutOfTurn));
    const Json again = Progress();
    EXPECT_EQ(std::pair(again["pSs"].Text(), again["cTOd"].Int()), std::pair(std::string("R"), 1));
    // The piece keeps its place when the tiers start over: the last accepted roll ended on tile 4.
    EXPECT_EQ(Roll(1)["nTLn"].Int(), 5);
}

TEST_F(MonopolyTest, PaysWhatWasWonWhenTheSeasonEnds)
{
    // The last boss is beaten, but neither its prize nor the grand prize is collected. The tiers
    // in the data count from zero, so tier 4 is tiers[3].
    Set("tier", 4);
    Set("state", "C");
    const int64_t before = Coins(m_player);
    m_server.Advance(24h * 14);
    EXPECT_EQ(Progress()["cTOd"].Int(), 1);
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Coins(m_player), before + CoinsIn(m_data["tiers"][3]["goods"]) + CoinsIn(m_data["grandPrize"]));
    EXPECT_EQ(Rolls(), 20) << "those of the last season stay";
}

TEST_F(MonopolyTest, RollsCostOneEach)
{
    Ask("cheats/setRollsBalance", Json::Object({{"rBl", 1}}));
    Set("tile", 21);
    EXPECT_EQ(Ask("rollDice")["sts"].Text(), "S");
    // The die of rollDice was not chosen and some tiles give rolls, so the balance is emptied by
    // hand.
    Ask("cheats/setRollsBalance", Json::Object({{"rBl", 0}}));
    EXPECT_EQ(Error(Ask("rollDice")), int(Refused::CannotPay));
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = false; });
    EXPECT_NE(Error(Roll(3)), 0);
}

TEST_F(MonopolyTest, MarkedCardsInMeldsBringRolls)
{
    Start(oklahoma,
          {.firstMover = North, .deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    const Message first = Parsed(m_player.Await("Q2"));
    EXPECT_EQ(first[3].Number(), 0);
    EXPECT_EQ(first[4].Number(), m_forAward);
    // A card takes two characters, so these are twelve marked cards.
    EXPECT_EQ(first[9].text.size(), 24u);
    m_server.Change(m_player.Id(), [](Player& account) {
        Json& board = account.records["board"];
        board.Set("match", Json(board["match"]).Set("cards", "3S7H8HQC"));
    });

    m_player.Reconnect();
    EXPECT_EQ(Parsed(m_player.Await("Q2"))[9].text, "3S7H8HQC") << "the same cards after a reconnect";
    m_player.Play("{{0}}");
    m_player.Await("C4");
    while (!m_player.IsToMove())
        m_server.Advance(1s);
    m_player.Play("{{1}}");
    // One draw cannot have brought three queens, so this report is false. Nothing in it counts,
    // not even the spades that are in the hand: the next Q2 shows 3S, 7H and 8H as won together.
    Discard("KC", "{{QCQHQS},{AS2S3S}}");
    EXPECT_EQ(Progress()["dBe"].Int(), 10);
    while (!m_player.IsToMove())
        m_server.Advance(1s);
    m_player.Play("{{1}}");
    Discard("KH", "{{AS2S3S},{9H8H7H}}");
    const Message won = Parsed(m_player.Await("Q2"));
    const int items = 3 * m_itemsAtOklahoma; // for three cards
    // Field 3 counts the items of this match and field 5 those held in all. They agree because the
    // account had none before.
    EXPECT_EQ(won[3].Number(), items);
    EXPECT_EQ(won[5].Number(), items);
    EXPECT_EQ(won[9].text, "QC");

    while (!m_player.IsToMove())
        m_server.Advance(1s);
    m_player.Play("{{1}}");
    m_player.Tell("X3", "1,60");
    EXPECT_EQ(m_player.Await("QB"), "QB{" + std::to_string(items / m_forAward) + "}");
    EXPECT_EQ(Rolls(), 10 + items / m_forAward);
}

// The table has shown them as won.
TEST_F(MonopolyTest, ItemsCountAlsoForWhoeverGivesUp)
{
    Start(oklahoma);
    m_player.Await("Q2");
    // Enough for one award with 5 left over: the rolls go from 10 to 11, and the next match begins
    // with 5 items.
    Set("items", m_forAward + 5);
    m_player.Tell("C7");
    EXPECT_EQ(Rolls(), 11);
    Start(oklahoma);
    EXPECT_EQ(Parsed(m_player.Await("Q2"))[5].text, "5");
}

}
