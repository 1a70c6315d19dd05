/*
 * Plays the slot machines in two ways: over the wire, where session, balance and free games count,
 * and directly on SlotMachine, where given symbols are judged. The wire tests have to open a
 * machine before they spin, because a spin doesn't name one. Where a result must be known, they
 * put the symbols of the next spin into the account beforehand. The last test draws at random and
 * estimates what share of the bets comes back.
 */
#include "server/Files.h"
#include "server/services/SlotMachine.h"
#include "support/WireClient.h"

namespace server {

namespace {

constexpr int threeReels = 1;
constexpr int fiveReels = 7;

class SlotsTest : public testing::Test {
protected:
    SlotsTest() { m_client.SignIn(Json::Object({{"dId", "phone"}})); }

    // Returns the whole answer, because its member tells the machine.
    Json Post(const std::string& command, const Json& body) const
    {
        return Json::TryParse(m_client.Post("/slots/" + command, body.Write()).body);
    }
    // The command is the same for both machines, but the answer comes under a member that names
    // the kind opened: initThreeReelsSlot or initFiveReelsSlot. Spin works likewise.
    Json Open(int machine) const { return Post("initThreeReelsSlot", Json::Object({{"sMId", machine}})); }
    Json Spin(int bet = 100) const { return Post("spinThreeReelsSlot", Json::Object({{"tBt", bet}})); }
    int64_t Coins() const { return m_server.Account(m_client.player).coins; }
    // Sets the symbols for one spin, reel by reel, three for each. It has to be called again
    // before each spin whose result matters.
    void PrepareSymbols(const Json& symbols)
    {
        m_server.Change(m_client.player,
                        [&](Player& player) { player.records["slots"].Set("next", Json::Array({symbols})); });
    }

    LocalServer m_server{{.clock = Clock::Manual(86'400 * 20'000), .seed = 7}};
    WireClient m_client{m_server};
};

}

TEST_F(SlotsTest, ASpinIsOnTheMachineThatTheSessionOpenedLast)
{
    // No machine is open yet, so the spin is refused with a code of its own, different from the
    // 900 for an unknown machine.
    EXPECT_EQ(Spin()["spinThreeReelsSlot"]["eNr"].Int(), 5001);
    EXPECT_EQ(Open(2)["initThreeReelsSlot"]["eNr"].Int(), 900);
    EXPECT_EQ(Open(threeReels)["initThreeReelsSlot"]["cBe"].Long(), Coins());
    EXPECT_EQ(Spin()["spinThreeReelsSlot"]["sRt"].Count(), 9U);
    EXPECT_EQ(Open(fiveReels)["initFiveReelsSlot"]["bLt"].Count(), 6U);
    const Json spin = Spin()["spinFiveReelsSlot"];
    EXPECT_EQ(spin["sRt"].Count(), 15U);
    EXPECT_EQ(spin["cBe"].Long(), Coins());
}

TEST_F(SlotsTest, RefusesWhatItCannotPlay)
{
    Open(threeReels);
    EXPECT_EQ(Spin(150)["spinThreeReelsSlot"]["eNr"].Int(), 900);
    // 150 coins are too few for a bet of 200, which is itself valid, as the test of the free games
    // shows. The balance must stay untouched.
    m_server.Change(m_client.player, [](Player& player) { player.coins = 150; });
    EXPECT_EQ(Spin(200)["spinThreeReelsSlot"]["eNr"].Int(), 1001);
    EXPECT_EQ(Coins(), 150);

    m_server.SetMaintenance(true);
    EXPECT_EQ(Spin()["spinThreeReelsSlot"]["eNr"].Int(), 5002);
    m_server.SetMaintenance(false);
    m_client.SignIn(Json::Object({{"dId", "phone"}, {"eUy", "somebody"}}));
    // The same user signs in on a second device, which ends the first session. The first client is
    // then told 800, while a session ended by the server gives 401.
    WireClient(m_server).SignIn(Json::Object({{"dId", "tablet"}, {"eUy", "somebody"}}));
    EXPECT_EQ(Open(threeReels)["initThreeReelsSlot"]["eNr"].Int(), 800);
    m_server.EndSessions();
    EXPECT_EQ(Open(threeReels)["initThreeReelsSlot"]["eNr"].Int(), 401);
}

TEST_F(SlotsTest, FreeGamesCostNothingAndKeepTheirBet)
{
    Open(fiveReels);
    const int64_t before = Coins();
    // Puts one symbol at the same place on the first three reels, at the indexes 0, 3 and 6, and
    // fills the rest. "Gi" there wins six free games.
    const auto blank = [](const std::string& first) {
        return Json::Array(
            {first, "Cl", "Di", first, "He", "Sp", first, "Cu", "La", "Cl", "Di", "He", "Cl", "Di", "He"});
    };
    PrepareSymbols(blank("Gi"));
    const Json won = Spin(200)["spinFiveReelsSlot"];
    EXPECT_EQ(won["fSLt"].Int(), 6);
    // The spin that wins the free games is still paid for; only the six after it are free.
    EXPECT_EQ(Coins(), before - 200 + won["tPt"].Int());

    for (int left = 5; left >= 0; --left) {
        const int64_t balance = Coins();
        PrepareSymbols(Json::Array(
            {"St", "Cl", "Di", "St", "He", "Sp", "St", "Cu", "La", "Cl", "Di", "He", "Cl", "Di", "He"}));
        const Json spin = Spin(100)["spinFiveReelsSlot"]; // the bet that is sent does not count
        EXPECT_EQ(spin["fSLt"].Int(), left);
        EXPECT_EQ(spin["fSWn"].Int(), 6);
        // The bet of 200 is kept from the spin that won the free games. A line has a twentieth of
        // it, 10, and pays 75 times that: 750. The bet of 100 sent here would give 375.
        EXPECT_EQ(spin["lPts"][1].Int(), 200 / 20 * 75);
        EXPECT_EQ(Coins(), balance + spin["tPt"].Int());
        const Json opened = Open(fiveReels)["initFiveReelsSlot"];
        EXPECT_EQ(opened["fSLt"].Int(), left);
        // Opening the machine again must preselect the kept bet, through an index into the list of
        // bets. After the last free game this no longer matters.
        EXPECT_TRUE(left == 0 || opened["bLt"][size_t(opened["iTIx"].Int())].Int() == 200);
    }
    PrepareSymbols(blank("La"));
    const int64_t balance = Coins();
    const Json paid = Spin(100)["spinFiveReelsSlot"];
    // With the free games used up, the bet that is sent is taken again.
    EXPECT_EQ(Coins(), balance - 100 + paid["tPt"].Int());
}

TEST(SlotMachineTest, JudgesTheLines)
{
    const Json data = ReadData("slots.json");
    const SlotMachine three(data["machines"][0]);
    const SlotMachine five(data["machines"][1]);
    struct Case {
        const char* name;
        const SlotMachine& machine;
        SlotMachine::Symbols symbols;
        std::map<size_t, int> points; // of the lines that win, for a bet of 100
    };
    // The symbols go reel by reel, so the middle row of three reels is at the indexes 1, 4 and 7,
    // and the diagonal of the third winning case at 0, 4 and 8. "Z" stands for a place without a
    // symbol, and "St" replaces others, as in "He", "St", "He".
    const Case cases[] = {
        {"the middle row", three, {"Z", "He", "Z", "Z", "St", "Z", "Z", "He", "Z"}, {{0, 400}}},
        {"all reels between two symbols",
         three,
         {"Cl", "Z", "Ch", "Cl", "Z", "Ch", "Cl", "Z", "St"},
         {{1, 200}, {2, 3000}}},
        {"only the outer reels between",
         three,
         {"La", "Z", "Sp", "Z", "La", "Z", "Cl", "Z", "La"},
         {{3, 1200}}},
        {"no symbol is no win", three, {"Z", "He", "Z", "Z", "Di", "Z", "Z", "He", "Z"}, {}},
        {"wild symbols alone can be worth more",
         five,
         {"Z", "St", "Z", "Z", "St", "Z", "Z", "St", "Z", "Z", "Cl", "Z", "Z", "Z", "Z"},
         {{0, 375}, {10, 0}}},
        {"a run begins at the left",
         five,
         {"Z", "Di", "Z", "Z", "Cl", "Z", "Z", "Cl", "Z", "Z", "Cl", "Z", "Z", "Cl", "Z"},
         {}},
    };
    for (const auto& [name, machine, symbols, points] : cases) {
        const SlotMachine::Result result = machine.Judge(symbols, 100);
        int total = 0;
        for (size_t line = 0; line < result.points.size(); ++line) {
            const auto expected = points.find(line);
            // A line that is not in the map must bring nothing, so a case also fails for a win too
            // many.
            EXPECT_EQ(result.points[line], expected == points.end() ? 0 : expected->second)
                << name << ", line " << line;
            total += result.points[line];
        }
        EXPECT_EQ(result.total, total) << name;
    }
}

TEST(SlotMachineTest, PaysBackAboutWhatItTakes)
{
    // The fixed seed makes the result repeatable. Both machines draw from the same sequence, so
    // the draws of the second depend on how many the first has taken.
    engine::data::Random random(3);
    for (const Json& data : ReadData("slots.json")["machines"]) {
        const SlotMachine machine(data);
        constexpr int spins = 10'000;
        int64_t paid = 0;
        int free = 0;
        for (int spin = 0; spin < spins; ++spin) {
            const auto result = machine.Judge(machine.Draw(random), 100);
            paid += result.total;
            free += result.freeGames;
        }
        // Free games bring wins without a bet, so the share is raised by their number per spin. If
        // 800,000 points come back for 1,000,000 and 1,000 free games are won in 10,000 spins, it
        // is 0.8 * 1.1 = 0.88. Free games won during free games are left out.
        const double share = double(paid) / (100.0 * spins) * (1 + double(free) / spins);
        EXPECT_GT(share, 0.8) << machine.Id();
        EXPECT_LT(share, 1.05) << machine.Id();
    }
}

}
