/*
 * Runs an invented feature through the real server and checks when features are called, what they
 * may add to answers and when they fall silent. Witness turns what it is told about a match into
 * "PB" messages and counts in its record of the player, so the tests can read the order of the
 * calls from the player's messages. The fixture lets only this feature run; tests that need
 * others, or none, call RunFeatures again. The last test needs no feature and starts a server of
 * its own.
 */
#include "server/match/MatchTest.h"
#include "server/services/Service.h"

#include "support/AllFeatures.h"
#include "support/ErrorText.h"

namespace server {

namespace {

// A feature that exists only here. It tells the client of everything that it learns about a match.
class Witness : public Service {
public:
    explicit Witness(World& world) : Service(world, "witness")
    {
        const auto succeed = [](Player&, const Json&) { return Success(); };
        Add("/services/witness/ask", Needs::Signature, succeed);
        // Open to testers without a signature; others get the same answer as for an unknown path.
        Add("/services/witness/cheat", Needs::UnsignedTester, succeed);
        // This path also has an answer when no feature serves it, an empty list of quests. While
        // Witness runs, its own answer comes first.
        Add("/services/quests/getQuests", Needs::Signature, succeed);
        Add("/services/witness/prize", Needs::Signature, [&world](Player& player, const Json&) {
            world.wallet.Grant(player, Json::Parse(R"([{"gTe":"PP","quy":5}])"));
            return Success();
        });
    }

    // The result tells whether the goods belong to this feature. The quantity is added to what the
    // record holds, so goods taken twice would show up as 10 crowns instead of 5.
    bool TakeGoods(Player& player, const Json& entry, Json&) override
    {
        if (entry["gTe"].Text() != "PP")
            return false;
        Record(player).Set("crowns", Record(player)["crowns"].Int() + entry["quy"].Int());
        return true;
    }

    // Each player can claim one gift, of a hundred coins for each level.
    Json AdaptZone(Player& player, const std::string& id, const Json& zone) override
    {
        const Json content = Json::Array({Json::Object({{"gds", 100 * player.level}})});
        // An empty Json withdraws the zone. That happens only to the stall, and only after
        // OnZoneUsed has noted the gift; otherwise a copy of the zone gets the coins as its
        // content.
        return id == "stall" && Record(player)["hasGift"] ? Json()
                                                          : Json(zone).Set("dCt", Json().Set("cot", content));
    }
    void OnZoneUsed(Player& player, const std::string&, size_t) override
    {
        Record(player).Set("hasGift", true);
    }
    void AddToOffers(Player& player, Json& offers) override
    {
        // Both values come from the record, so offers that are made after a match already include
        // it.
        offers.Set("fes", Record(player)["hasGift"]).Set("matches", Record(player)["matches"]);
    }
    void AddToMatchFeatures(Player&, Json& features) override { features.Set("qSGRe", 7); }

    void AddToMatchStart(const SeatedPlayer& who, Json& data) override { data.Set("table", who.Table().id); }
    void OnTableShown(const SeatedPlayer& who) override { who.send({"PB", {"shown"}}); }
    void OnMove(const SeatedPlayer& who, Seat mover, const Move& move) override
    {
        who.send({"PB", Message::Of("move", LetterOf(mover), int(move.kind))});
    }
    void OnRoundScored(const SeatedPlayer& who) override
    {
        Record(who.player).Set("rounds", Record(who.player)["rounds"].Int() + 1);
        who.send({"PB", {"scored"}});
    }
    void AddToRoundData(const SeatedPlayer& who, Json& data) override
    {
        data.Set("rounds", Record(who.player)["rounds"]);
    }
    // The message and the count come before the throw, as nothing after it would run. The tests
    // can thus see that the feature was called and that the match ended nevertheless.
    void OnMatchEnded(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        who.send({"PB", Message::Of("end", int(who.HasWon()), int(isForfeit))});
        Record(who.player).Set("matches", Record(who.player)["matches"].Int() + 1);
        throw std::runtime_error("a fault of the feature"); // must not keep the match from ending
    }
    void AddToMatchEnd(const SeatedPlayer& who, Json& data) override
    {
        data.Set("end", who.match.scores[who.seat]);
    }
};

// Registers the feature while the program starts, before a test can ask for it by name. The goods
// named here are the ones that TakeGoods accepts.
const RegisteredFeature<Witness> registered("witness", {.goods = {"PP"}});

class FeaturesTest : public MatchTest {
protected:
    FeaturesTest() { m_server.RunFeatures({"witness"}); }

    // The field holds packed JSON inside the message, so it has to be unpacked before its values
    // can be read.
    static Json Data(const std::string& message, size_t field)
    {
        return WirePlayer::Unpack(Parsed(message)[field]);
    }
};

}

TEST_F(FeaturesTest, FollowAMatchAndSendTheirMessagesBeforeItsEnd)
{
    // At 49 of 50 points, one won round ends the match. With the 7S picked up, North can meld
    // everything but the 9H, which becomes the discard.
    const std::string deal =
        Start(tables::toFiftyPoints, {.firstMover = North,
                                      .deals = {{.north = "2S3S4SASKHKDKC7D7H9H", .upCard = "7S"}},
                                      .scores = {0, 49}});
    EXPECT_EQ(Data(deal, 8)["table"].Int(), tables::toFiftyPoints);
    EXPECT_EQ(m_player.Next(), "PB{shown}");
    m_player.Play("{{2}}");
    EXPECT_EQ(m_player.Next(), "PB{move,N,2}");

    m_player.Play("{{6},{4,4S3S2SAS},{4,KHKDKC},{4,7D7H7S},{3,9H}}");
    m_player.Next(); // the defender's cards
    // The move is reported before the scoring, and the scoring before the end. The 1 and 0 say
    // that the player has won, and not by a forfeit.
    for (const char* expected : {"PB{move,N,6}", "PB{scored}", "PB{end,1,0}"})
        EXPECT_EQ(m_player.Next(), expected);
    const std::string end = m_player.Next();
    EXPECT_EQ(end.substr(0, 3), "C5{");
    EXPECT_EQ(Data(end, 7)["rounds"].Int(), 1);
    EXPECT_GE(Data(end, 8)["end"].Int(), 49);
    EXPECT_EQ(Data(end, 8)["ims"]["matches"].Int(), 1) << "The offers are those after the match.";
}

TEST_F(FeaturesTest, APlayerWhoMissedTheEndIsNotToldOfAwardsAgain)
{
    WirePlayer other(m_server, account);
    StartAgainst(other, tables::toFiftyPoints);
    // The match ends while the player is away. After the reconnection the end follows directly on
    // the "C8", without the "PB" messages that the feature sent in the meantime.
    m_player.Disconnect();
    other.Tell("C7");
    EXPECT_EQ(m_player.Reconnect().substr(0, 3), "C8{");
    EXPECT_EQ(m_player.Next().substr(0, 5), "C5{1,") << "The client adds up what features have sent.";

    m_player.Tell("CE", "1,0");
    m_player.Disconnect();
    EXPECT_EQ(m_player.Reconnect(), "C8{1}");
}

TEST_F(FeaturesTest, AnswerOnlyWhileTheyRun)
{
    const auto ask = [&](const std::string& path, bool isSigned = true) {
        return m_player.Rest().Ask("/services/" + path, Json::Object(), isSigned).Write();
    };
    constexpr const char* unknown = R"({"sts":"F","eNr":1})";
    EXPECT_EQ(ask("witness/ask"), R"({"sts":"S"})");
    EXPECT_EQ(ask("quests/getQuests"), R"({"sts":"S"})");
    EXPECT_EQ(ask("features/startGame"), R"({"sts":"S","qSGRe":{"startGame":7}})");
    EXPECT_EQ(ask("witness/cheat", false), unknown);
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    EXPECT_EQ(ask("witness/cheat", false), R"({"sts":"S"})");

    // Stopping the features takes effect on the running server: the path of Witness becomes
    // unknown, while the one for quests falls back to its empty list.
    m_server.RunFeatures({"none"});
    EXPECT_EQ(ask("witness/ask"), unknown);
    EXPECT_EQ(ask("quests/getQuests"), R"({"sts":"S","uQDa":[]})");
    // A misspelt name is an error that lists the possible ones, instead of a server that quietly
    // runs without the feature.
    EXPECT_NE(ErrorText([&] { m_server.RunFeatures({"witnes"}); }).find("all, none"), std::string::npos);
}

TEST_F(FeaturesTest, GiveNothingBelowTheirLevel)
{
    m_server.RunFeatures(AllFeatures());
    m_server.Access([&](World& world) {
        Player& beginner = world.players.Create({.level = 1});
        const std::string before = beginner.goods.Write();
        // Calls every path of the services with an empty request, so a feature added later is
        // covered as well. Goods, coins and gems must all stay as they were at the creation of the
        // account.
        for (const std::string& path : world.api.Paths())
            if (path.starts_with("/services/"))
                world.api.Run(path, beginner, Json::Object());
        EXPECT_EQ(beginner.goods.Write(), before);
        EXPECT_EQ(std::pair(beginner.coins, beginner.gems), std::pair(firstCoins, firstGems));
    });
}

TEST_F(FeaturesTest, ARetryDoesNotAddTheirGoodsAgain)
{
    // The same request is sent twice, the second time marked as a retry. Both succeed, but the 5
    // crowns are there once.
    for (const bool isRetry : {false, true}) {
        auto headers = m_player.Rest().Signature("{}");
        if (isRetry)
            headers.push_back("Retry: 1");
        EXPECT_EQ(m_player.Rest().Post("/services/witness/prize", "{}", headers).status, 200);
    }
    EXPECT_EQ(m_server.Account(m_player.Id()).records.at("witness")["crowns"].Int(), 5);
}

TEST_F(FeaturesTest, AdaptTheirOffersToThePlayer)
{
    m_server.AddCampaign("stall", Json::Parse(R"({"feature":"witness","zones":{
        "stall":{"acn":{"id":36,"vas":[{"vae":"a"}]}}}})"));
    const Json offered = m_player.SignIn()["ims"]["iZMp"]["stall"];
    // The claim sends back what the offer contained: the zone's own data and the first of its
    // action's values.
    const Json claim = Json::Object({{"mDa", offered["mDa"]}, {"aVe", offered["acn"]["vas"][0]}});
    const Json claimed = m_player.Rest().Ask("/api/claimDynamicBonus", claim);
    EXPECT_EQ(claimed["cBe"].Long(), startCoins + 100 * account.level);
    // The claim set hasGift, so AdaptZone gave nothing for the stall, and the answer names it as a
    // zone to remove.
    EXPECT_EQ(claimed["ims"]["rIZs"].Write(), R"(["stall"])");
    EXPECT_TRUE(claimed["ims"]["fes"].Bool());
}

TEST_F(FeaturesTest, BringTheirCampaignsFromTheirLevelOn)
{
    m_server.Access([](World& world) {
        world.campaigns.Add("stall", Json::Parse(R"({"feature":"witness","fromLevel":21,
            "zones":{"stall":{"tId":"BO","acn":{"id":1}}}})"));
        // No campaign is chosen to run, yet the stall is offered below: a campaign that names a
        // feature comes and goes with that feature.
        world.campaigns.Run({"none"});
    });
    const auto isOffered = [&] { return m_player.SignIn()["ims"]["iZMp"].Has("stall"); };
    EXPECT_FALSE(isOffered());
    // One level more is enough, so the account was at level 20, just below the 21 of the campaign.
    m_server.Change(m_player.Id(), [](Player& account) { ++account.level; });
    EXPECT_TRUE(isOffered());
    m_server.RunFeatures({});
    EXPECT_FALSE(isOffered());
}

TEST(NewAccountsTest, CanStartAtAChosenLevel)
{
    // An account that starts at level 12 also gets what the way there would have brought: more
    // than the first coins, some finished games and the decks of the levels passed.
    LocalServer server({.level = 12, .clock = Clock::Manual(), .ownThread = false});
    WireClient client(server);
    const Json reply = client.SignIn(Json::Object({{"dId", "phone"}}));
    EXPECT_EQ(reply["plr"]["lel"].Int(), 12);
    const Player player = server.Account(client.player);
    EXPECT_GT(player.coins, firstCoins);
    EXPECT_GE(player.ginGames, 5);
    EXPECT_EQ(client.Ask("/api/getDeckInventory", Json::Object())["cDINy"].Count(), 2u)
        << "the decks of levels 5 and 12";
}

}
