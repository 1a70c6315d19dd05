/*
 * Tests the feature in which hammers break boxes, through its REST commands and through a match.
 * What a box holds does not depend on its position: the stored contents are used from the front,
 * by whichever box is broken next, so a test can decide them beforehand. Gems fill tubs, the cup
 * with id 35 completes a tier, and collecting its prize puts up the next board. In a match, draws
 * from the stock can earn items, which become hammers when it ends.
 */
#include "server/World.h"
#include "server/accounts/Wallet.h"
#include "server/match/MatchTest.h"
#include "server/net/RestApi.h"
#include "support/FixedRandom.h"
#include "support/Prizes.h"

namespace server {

namespace {

constexpr int oklahoma = 611; // one round, buy-in 15,000

class PickerTest : public MatchTest {
protected:
    PickerTest()
    {
        m_server.RunFeatures({"picker", "albums"});
        m_server.Change(m_player.Id(), [](Player& account) {
            account.isTester = true;
            account.coins = 100'000;
        });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/picker/" + command, body);
    }
    Json Progress() const { return Ask("getUserPlanProgress"); }
    Json Break(int box, int hammers = 1) const
    {
        return Ask("openBox", Json::Object({{"sBIx", box}, {"sMr", hammers}}));
    }
    Json Collect(int prize) const { return Ask("collectPrize", Json::Object({{"pzId", prize}})); }
    // Writes straight into the stored record, so the values a test sets have to fit together by
    // themselves.
    void Set(const std::string& member, const Json& value)
    {
        Progress(); // begins the season
        m_server.Change(m_player.Id(),
                        [&](Player& account) { account.records["picker"].Set(member, value); });
    }
    // Decides what the next boxes hold.
    void Hide(const char* contents) { Set("contents", Json::Parse(contents)); }
    // Stops after 60 seconds of server time, so that a turn that never comes makes the test fail
    // instead of hang.
    void WaitForTurn()
    {
        for (int second = 0; second < 60 && !m_player.IsToMove(); ++second)
            m_server.Advance(1s);
    }
    int Hammers() const { return Progress()["pBe"].Int(); }
    int Error(const Json& reply) const { return reply["eNr"].Int(); }

    const Json m_data = ReadData("picker.json");
    const int m_forAward = m_data["match"]["itemsForAward"].Int();
};

}

TEST_F(PickerTest, HammersMultiplyWhatABoxHolds)
{
    const Json first = Progress();
    EXPECT_EQ(std::tuple(first["pBe"].Int(), first["bSe"].Count(), first["cTOId"].Int()),
              std::tuple(8, 8u, 1));

    Hide(
        R"([{"gTe": "C", "quy": 700}, {"gTe": "C", "quy": 5}, {"gTe": "PR", "quy": 2}, {"gTe": "C", "quy": 10},
             {"gTe": "BF", "id": 37, "quy": 1}, {"gTe": "C", "quy": 1}])");
    // Two hammers pay 700 * 2 = 1,400 coins, and the second one also uses up the entry with 5
    // coins. The next box therefore finds the PR entry, which gives two hammers for the one it
    // costs: 6 - 1 + 2 = 7.
    const Json coins = Break(3, 2);
    EXPECT_EQ(coins["bGLt"][0]["quy"].Int(), 1400);
    EXPECT_EQ(std::pair(coins["pBe"].Int(), coins["bSe"][3].Int()), std::pair(6, 0));
    EXPECT_EQ(Coins(m_player), 101'400);
    EXPECT_EQ(Error(Break(3)), int(Refused::OutOfTurn)) << "the box is broken";
    // Eight boxes have the indices 0 to 7.
    EXPECT_EQ(Error(Break(8)), int(Refused::OutOfTurn)) << "there is no such box";
    EXPECT_EQ(Error(Break(-1)), int(Refused::OutOfTurn));

    EXPECT_EQ(Break(0)["pBe"].Int(), 7) << "one for two";
    // The 99 are cut to five, which leaves 7 - 5 = 2. The further hammers must not use up the BF
    // entry that follows, as the next box still has to hold it.
    EXPECT_EQ(Break(1, 99)["pBe"].Int(), 2) << "five at most";
    EXPECT_EQ(Break(2)["bGLt"][0]["id"].Int(), 37);
    // Only one hammer is left. The refusal must take neither that one nor the box.
    EXPECT_EQ(Error(Break(4, 2)), int(Refused::CannotPay));
    EXPECT_EQ(Hammers(), 1);
    EXPECT_EQ(Progress()["bSe"][4].Int() > 0, true);
}

TEST_F(PickerTest, FurtherHammersOnlyStrikeWhereTheyMultiply)
{
    Hide(R"([{"gTe": "BF", "id": 37, "quy": 1}, {"gTe": "BF", "id": 36, "quy": 1}, {"gTe": "C", "quy": 1}])");
    // The entries with ids 37 and 36 are not multiplied, so five hammers cost no more than one: 8,
    // then 7, then 6.
    EXPECT_EQ(Break(0, 5)["pBe"].Int(), 7);
    EXPECT_EQ(Break(1, 5)["pBe"].Int(), 6);
}

TEST_F(PickerTest, TheWayToTheCupTakesAsManyHammersHoweverTheyAreSwung)
{
    const char* board = R"([{"gTe": "C", "quy": 1}, {"gTe": "BF", "id": 37, "quy": 1}, {"gTe": "C", "quy": 1},
                            {"gTe": "BF", "id": 30, "quy": 1}, {"gTe": "C", "quy": 1}, {"gTe": "BF", "id": 35, "quy": 1},
                            {"gTe": "C", "quy": 1}, {"gTe": "C", "quy": 1}])";
    // The cup is the sixth entry, so the way to it costs six hammers whether they strike singly,
    // in twos or in fours.
    for (const int atOnce : {1, 2, 4}) {
        Hide(board);
        // The pass before has broken boxes, completed the tier and spent hammers, so all of that
        // is put back along with the contents.
        Set("boxes", std::vector<int>(8, 1));
        Set("state", "I");
        Ask("cheat/setPickersBalance", Json::Object({{"quy", 20}}));
        for (int box = 0; box < 8 && Progress()["tSe"].Text() != "C"; ++box)
            Break(box, atOnce);
        EXPECT_EQ(Hammers(), 20 - 6) << atOnce << " at once";
    }
}

TEST_F(PickerTest, AFullTubPaysAndStartsAgain)
{
    Hide(R"([{"gTe": "BF", "id": 30, "quy": 1}, {"gTe": "BF", "id": 30, "quy": 1}, {"gTe": "C", "quy": 1}])");
    const Json gem = Break(0);
    EXPECT_EQ(std::pair(gem["mJDa"][0]["cld"].Int(), gem["mJGLt"].Count()), std::pair(1, size_t(0)));
    const int64_t before = Coins(m_player);
    const Json full = Break(1, 3);
    // The tub held 1 gem and gets 3 more. It is full at 3, so it pays once and keeps 1 + 3 - 3 =
    // 1.
    EXPECT_EQ(full["bGLt"][0]["quy"].Int(), 3);
    EXPECT_EQ(full["mJDa"][0]["cld"].Int(), 1) << "what is left over";
    EXPECT_EQ(Coins(m_player), before + full["mJGLt"][0]["quy"].Long());
    EXPECT_EQ(Progress()["mJs"][1]["cld"].Int(), 0) << "the other tubs keep theirs";
}

TEST_F(PickerTest, ATubMayComeOrGoDuringTheSeason)
{
    Hide(R"([{"gTe": "BF", "id": 34, "quy": 1}, {"gTe": "BF", "id": 29, "quy": 1}, {"gTe": "C", "quy": 1}])");
    // The record now has a count for the first tub only. The others must be read as empty, and a
    // gem with id 34 still has to reach the fifth.
    Set("gems", Json::Array({2}));
    EXPECT_EQ(Progress()["mJs"][4]["cld"].Text(), "0");
    const Json ofNewTub = Break(0)["mJDa"];
    EXPECT_EQ(std::pair(ofNewTub[0]["cld"].Int(), ofNewTub[4]["cld"].Int()), std::pair(2, 1));
    // A stored gem may belong to no tub in the data. The box must then give one that does, or it
    // could never be used.
    const Json gem = Break(1)["bGLt"][0];
    EXPECT_TRUE(std::ranges::any_of(m_data["tubs"], [&](const Json& tub) {
        return tub["gem"].Int() == gem["id"].Int();
    })) << gem.Write();
}

TEST_F(PickerTest, TheCupsLeadToTheGrandPrizeAndBeyond)
{
    // Enough for every board below, so that no step fails for want of hammers.
    Ask("cheat/setPickersBalance", Json::Object({{"quy", 100}}));
    const char* cup = R"([{"gTe": "BF", "id": 35, "quy": 1}, {"gTe": "C", "quy": 1}])";
    const int tiers = Progress()["nTs"].Int();
    for (int tier = 1; tier <= tiers; ++tier) {
        EXPECT_EQ(Progress()["cTOId"].Int(), tier);
        EXPECT_EQ(Error(Collect(0)), int(Refused::OutOfTurn));
        // Collecting the prize puts up a new board, so box 1 is whole again in each round.
        Hide(cup);
        EXPECT_EQ(Break(1)["sts"].Text(), "S");
        EXPECT_EQ(Progress()["tSe"].Text(), "C");
        EXPECT_EQ(Error(Break(2)), int(Refused::OutOfTurn)) << "the prize comes first";
        const int64_t before = Coins(m_player);
        const Json prize = Collect(0);
        EXPECT_EQ(prize["pzId"].Text(), "0");
        EXPECT_EQ(Coins(m_player), before + prize["gLt"][0]["quy"].Long());
    }
    EXPECT_EQ(Progress()["pSe"].Text(), "C");
    EXPECT_EQ(Error(Break(2)), int(Refused::OutOfTurn));
    const int64_t before = Coins(m_player);
    EXPECT_EQ(Collect(1)["pzId"].Text(), "1");
    EXPECT_EQ(Coins(m_player), before + CoinsIn(m_data["grandPrize"]));
    EXPECT_EQ(Error(Collect(1)), int(Refused::OutOfTurn));

    // After the grand prize the state stays L and the tiers count on beyond the last one in the
    // data, each still with a prize of its own.
    for (int more = 1; more <= 2; ++more) {
        const Json board = Progress();
        EXPECT_EQ(std::pair(board["pSe"].Text(), board["cTOId"].Int()),
                  std::pair(std::string("L"), tiers + more));
        Hide(cup);
        Break(1);
        EXPECT_EQ(Collect(0)["sts"].Text(), "S");
    }
}

TEST_F(PickerTest, EveryBoardHoldsWhatItsTierSays)
{
    const auto countOf = [](const Json& contents, int id) {
        return std::ranges::count_if(
            contents, [=](const Json& each) { return each["gTe"].Text() == "BF" && each["id"].Int() == id; });
    };
    const std::pair<int, size_t> sizes[] = {{1, 8}, {4, 12}, {10, 18}};
    for (const auto& [tier, boxes] : sizes) {
        Ask("cheat/setTier", Json::Object({{"tOId", tier}}));
        const Json record = m_server.Account(m_player.Id()).records["picker"];
        EXPECT_EQ(record["contents"].Count(), boxes);
        EXPECT_EQ(record["boxes"].Count(), boxes);
        EXPECT_EQ(countOf(record["contents"], 35), 1);
        // None below tier 3, one from 3 to 6, two from 7 on. The three tiers above try each of
        // these ranges once.
        EXPECT_EQ(countOf(record["contents"], 36), tier < 3 ? 0 : tier < 7 ? 1 : 2);
    }
    Ask("cheat/purgeUserPlan");
    // A purge begins the plan anew. Its first entry may not be one of those with ids 35 to 37.
    const Json first = m_server.Account(m_player.Id()).records["picker"]["contents"][0];
    EXPECT_LE(first["id"].Int(), 34) << "the guide explains the tubs after the first box";
}

TEST_F(PickerTest, PaysWhatWasWonWhenTheSeasonEnds)
{
    Ask("cheat/setTier", Json::Object({{"tOId", 10}}));
    // The prize of tier 10 and the grand prize are both won but not collected. Tier 10 is
    // tiers[9], as the data count from zero.
    Set("state", "C");
    const int64_t before = Coins(m_player);
    m_server.Advance(24h * 11);
    EXPECT_EQ(Progress()["cTOId"].Int(), 1);
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Coins(m_player), before + CoinsIn(m_data["tiers"][9]["goods"]) + CoinsIn(m_data["grandPrize"]));
    // Eight kept from the old season and eight for the new one.
    EXPECT_EQ(Hammers(), 16) << "those of the last season stay";
}

TEST_F(PickerTest, DrawsFromTheStockBringHammers)
{
    Start(oklahoma,
          {.firstMover = North, .deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    EXPECT_EQ(Parsed(m_player.Await("P2"))[3].text, "0");
    m_player.Reconnect();
    EXPECT_EQ(Parsed(m_player.Await("P2"))[4].Number(), m_forAward) << "after a reconnect too";
    // One item short of an award, so that a single successful draw completes it.
    Set("items", m_forAward - 1);
    const auto items = [this] { return m_server.Account(m_player.Id()).records["picker"]["items"].Int(); };
    m_player.Play("{{0}}");
    WaitForTurn();
    // Done after the other side has moved and right before the draw, so that nothing else uses up
    // the prepared 0, which makes this draw a successful one.
    m_server.Access(
        [this](World& world) { world.random = BeginningWith(0, m_data["match"]["oneDrawOf"].Int()); });
    m_player.Play("{{1}}");
    m_player.Play("{{3," + ToText({m_player.Match().round.hands[North].back()}) + "}}");
    const int itemsOfADraw = m_data["match"]["tables"][1]["items"].Int();
    EXPECT_EQ(items(), m_forAward - 1 + itemsOfADraw);
    // Only whole awards count, so the division has to come first. If 10 items made an award of 2
    // hammers, 12 items would give 12 / 10 * 2 = 2 and leave 2 items.
    const int won = items() / m_forAward * m_data["match"]["movesPerAward"].Int();
    const int left = items() % m_forAward;
    // The end of the match turns the items into hammers, so both are read before it.
    const int before = Hammers();
    WaitForTurn();
    m_player.Tell("X3", "1,60");
    EXPECT_EQ(m_player.Await("P5"), "P5{" + std::to_string(won) + "}");
    EXPECT_EQ(Hammers(), before + won);
    EXPECT_EQ(Progress()["iCd"].Int(), left);
}

}
