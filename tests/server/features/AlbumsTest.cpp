/*
 * Plays the album feature over its services and checks replies, coins, packs and the stored
 * record. Each helper sends a new request, so it reads the state of that moment, and the reply of
 * one step supplies the ids for the next. States that would take long to reach by playing are
 * written straight into the account's "albums" record, and deadlines are reached by advancing the
 * server's clock. Cards, sets and packs are therefore asked for again after a change and not kept.
 * Set ids in requests count from 1, while the lists in replies and data count from 0.
 */
#include "server/match/MatchTest.h"

#include "support/Prizes.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

constexpr int expensive = 710; // buy-in 25,000

class AlbumsTest : public MatchTest {
protected:
    AlbumsTest()
    {
        m_server.RunFeatures({"albums"});
        m_server.Change(m_player.Id(), [](Player& account) {
            // The lowest level that works: at 14 the list of albums is empty and the commands are
            // refused.
            account.level = 15;
            account.coins = 1'000'000'000;
            // The admin commands for albums need this flag; without it they do not answer "S".
            account.isTester = true;
        });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/collectibles/" + command, body);
    }
    Json Albums() const { return Ask("getAlbumsList")["aALt"]; }
    // Takes the last album listed. With a reactivated album beside the current one, that is the
    // reactivated one, so Album, Packs and Open then work on it. The list must not be empty, so
    // ids have to be fetched before a test lowers the player's level.
    int AlbumId() const
    {
        const Json albums = Albums();
        return albums[albums.Count() - 1]["aId"].Int();
    }
    Json Album() const { return Ask("getAlbumData", Json::Object({{"aId", AlbumId()}})); }
    size_t Packs() const { return Album()["cPDa"].Count(); }
    Json Open(const Json& pack) const
    {
        return Ask("openPack", Json::Object({{"aId", AlbumId()}, {"pId", pack["pId"]}}));
    }
    // Uses the first wild card among the packs. The set follows from the card, ten cards to a set:
    // card 153 gives (153 + 9) / 10 = 16, and card 10 still gives 1. A negative card sends -1 for
    // both ids, which asks for stars instead of a card. Without a wild card no request is sent and
    // the result is empty, which tests read as false.
    Json UseWildCard(int card) const
    {
        for (const Json& pack : Album()["cPDa"])
            if (pack["iJr"].Int() == 1)
                return Ask("useJoker", Json::Object({{"aId", AlbumId()},
                                                     {"jId", pack["pId"]},
                                                     {"cId", card},
                                                     {"sId", card < 0 ? -1 : (card + 9) / 10}}));
        return {};
    }
    void Grant(const char* goods) { m_server.Grant(m_player.Id(), Json::Parse(goods)); }
    void ChangeRecord(const std::function<void(Json&)>& change)
    {
        Albums(); // There is a record from the first request on.
        m_server.Change(m_player.Id(), [&](Player& account) { change(account.records["albums"]); });
    }
    // Counts from 0, unlike the "sId" of requests: PrizeOfSet(0) belongs to set 1.
    static int64_t PrizeOfSet(size_t set) { return ReadData("albums.json")["prizes"]["sets"][set].Long(); }
    // A digit for each card.
    void SetCards(const std::string& cards)
    {
        // Expects 160 digits, the digit at index i standing for card i + 1. A set with a zero
        // among its ten digits becomes 'I' and a full one 'A', which counts as already paid. A
        // test that wants an unclaimed prize must change the set to 'C' afterwards. The list is
        // replaced by this one album, so others in it are dropped.
        ChangeRecord([&](Json& record) {
            Json album = record["albums"][size_t(0)];
            std::string sets(16, 'A');
            for (size_t set = 0; set < sets.size(); ++set)
                if (cards.substr(set * 10, 10).find('0') != std::string::npos)
                    sets[set] = 'I';
            record.Set("albums", Json::Array({album.Set("cards", cards).Set("sets", sets)}));
        });
    }
};

}

TEST_F(AlbumsTest, AMatchBringsThePacksThatItAnnounces)
{
    // New packs are appended, so the old count is also the index of the first new one.
    const size_t before = Packs();
    Start(expensive);
    const Json announced =
        m_player.Rest().Ask("/services/features/startGame", Json::Object())["cSGRe"]["startGame"]["pAd"];
    ASSERT_EQ(announced.Count(), 1u);
    EXPECT_GT(announced[0]["tNm"].Int(), 0);
    // The start only announces the pack; it arrives when the match is over.
    EXPECT_EQ(Packs(), before);
    m_player.Tell("X3", "0,60");
    ASSERT_EQ(Packs(), before + 1) << "a loser gets them too";
    EXPECT_EQ(Album()["cPDa"][before]["pId"].Int(), announced[0]["pId"].Int());

    Start(expensive);
    m_player.Tell("C7");
    EXPECT_EQ(Packs(), before + 1) << "but not one who gives up";
}

TEST_F(AlbumsTest, SomePacksOfMatchesHoldBallsWhileBingoRuns)
{
    m_server.RunFeatures({"albums", "bingo"});
    const auto holdsBalls = [](const Json& pack) { return pack["iBo"].Int() == 1; };
    Json pack;
    // Not each match brings a pack with balls, so up to 30 are played until one turns up.
    for (int match = 0; match < 30 && !pack; ++match) {
        Start(expensive);
        m_player.Tell("X3", "1,60");
        for (const Json& each : Album()["cPDa"])
            if (holdsBalls(each))
                pack = each;
    }
    ASSERT_TRUE(pack);
    const auto balls = [this] {
        int64_t count = 0;
        // Adds up the entries of type "BI" in the account itself, so the reply to the opened pack
        // is compared with what was really stored.
        m_server.Change(m_player.Id(), [&](const Player& account) {
            for (const Json& goods : account.goods)
                count += goods["gTe"].Text() == "BI" ? goods["quy"].Long() : 0;
        });
        return count;
    };
    const int64_t before = balls();
    const Json reward = Open(pack)["pARs"][size_t(0)];
    EXPECT_GT(reward["quy"].Int(), 0);
    EXPECT_EQ(balls(), before + reward["quy"].Int());
}

TEST_F(AlbumsTest, TestersChangeTheAlbum)
{
    const auto change = [this](const std::string& command, Json body) {
        return m_player.Rest().Ask("/services/admin/collectibles//" + command, body.Set("aId", AlbumId()));
    };
    struct Case {
        const char* command;
        int set; // or 0 for all
        std::string sets;
        char album;
    };
    // The cases share one album and build on each other, so their order matters. Filling set 16
    // completes what "almostFullAlbum" left open, and "almostFullSet" then opens set 1 while set
    // 16 stays 'C'. The last case leaves the album at 'A', which the end of the test relies on.
    for (const auto& [command, set, sets, album] :
         {Case{"fullAlbum", 0, std::string(16, 'C'), 'C'},
          Case{"almostFullAlbum", 0, std::string(15, 'A') + "I", 'I'},
          Case{"fullSet", 16, std::string(15, 'A') + "C", 'C'},
          Case{"almostFullSet", 1, "I" + std::string(14, 'A') + "C", 'I'},
          Case{"clearSet", 2, "II" + std::string(13, 'A') + "C", 'I'},
          Case{"clearAlbum", 0, std::string(16, 'I'), 'I'},
          Case{"fullAlbumAwarded", 0, std::string(16, 'A'), 'A'}}) {
        SCOPED_TRACE(command);
        change(command, set > 0 ? Json::Object({{"sId", set}}) : Json::Object());
        std::string states;
        const Json present = Album();
        for (const Json& each : present["cSDa"])
            states += each["sTe"].Text();
        EXPECT_EQ(states, sets);
        EXPECT_EQ(present["sTe"].Text(), std::string(1, album));
    }

    // Two packs of rarity 5 and one wild card of rarity 6 make three more. Clearing rarity 5 takes
    // away what is left of the first two, so just the wild card remains on top of the earlier
    // packs.
    const size_t packs = Packs();
    change("givePack", Json::Object({{"nPs", 2}, {"mRy", 5}, {"nCs", 7}}));
    change("giveJoker", Json::Object({{"nPs", 1}, {"mRy", 6}, {"nCs", 1}}));
    ASSERT_EQ(Packs(), packs + 3);
    EXPECT_EQ(Open(Album()["cPDa"][packs])["ddLt"].Count(), 7u);
    change("clearPacks", Json::Object({{"mRy", 5}}));
    EXPECT_EQ(Packs(), packs + 1);
    // Read only after the pack was opened, because cards that the player already has can bring
    // stars.
    const int stars = Album()["nDSs"].Int();
    change("giveStars", Json::Object({{"nSt", 60}}));
    EXPECT_EQ(Album()["nDSs"].Int(), stars + 60);

    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = false; });
    EXPECT_NE(change("clearAlbum", Json::Object())["sts"].Text(), "S");
    // The refused command must also have changed nothing: a cleared album would show 'I'.
    EXPECT_EQ(Album()["sTe"].Text(), "A");
}

TEST_F(AlbumsTest, APackThatCompletesTheAlbumLeadsToBothPrizesOnce)
{
    // Only card 1 is missing, so set 1 is open and the other fifteen count as paid.
    SetCards("0" + std::string(159, '1'));
    Grant(R"([{"gTe": "K", "cMRy": 1}])");
    Json last;
    // Which cards a pack holds is left to chance, so packs are opened until card 1 appears, with
    // 60 as the limit. The newest pack is the last in the list.
    for (int i = 0; i < 60 && last["aSe"].Text() != "C"; ++i) {
        Grant(R"([{"gTe": "K", "cMRy": 1}])");
        last = Open(Album()["cPDa"][Packs() - 1]);
        ASSERT_EQ(last["ddLt"].Count(), 2u);
    }
    EXPECT_EQ(last["ssLt"].Count(), 16u);
    EXPECT_EQ(last["ssLt"][size_t(0)]["sts"].Text(), "C");
    EXPECT_EQ(last["ssLt"][size_t(1)]["sts"].Text(), "A");
    // The cards drawn on the way were duplicates, and they have become stars.
    EXPECT_GT(last["nDs"].Int(), 0);

    const int64_t coins = Coins(m_player);
    const Json album = Json::Object({{"aId", AlbumId()}});
    const Json set = Json(album).Set("sId", 1);
    const int64_t forTheSet = PrizeOfSet(0);
    const int64_t forTheAlbum = CoinsIn(ReadData("albums.json")["prizes"]["album"]);
    // Both claims are measured from the same starting balance, so the second must show the two
    // prizes together.
    EXPECT_EQ(Ask("claimSetGoods", set)["cBe"].Long(), coins + forTheSet);
    EXPECT_EQ(Ask("claimAlbumGoods", album)["cBe"].Long(), coins + forTheSet + forTheAlbum);
    // A request that is no repetition, because time has passed.
    m_server.Advance(200s);
    EXPECT_EQ(Ask("claimSetGoods", set)["sts"].Text(), "F");
    EXPECT_EQ(Ask("claimAlbumGoods", album)["sts"].Text(), "F");
    // There are sixteen sets, so 17 is the first id beyond them.
    EXPECT_EQ(Ask("claimSetGoods", Json(album).Set("sId", 17))["sts"].Text(), "F");
}

TEST_F(AlbumsTest, APlayerOfFiveMatchesADayCanCompleteIt)
{
    // Jumps to the end of the running album, given in seconds since the epoch, so that the count
    // of days starts with a fresh one.
    const std::chrono::seconds nextAlbum(Albums()[size_t(0)]["eDe"].Long());
    m_server.Advance(nextAlbum - m_server.Now().time_since_epoch());
    int days = 0;
    for (; days < 56 && Albums()[size_t(0)]["sTe"].Text() == "I"; ++days) {
        for (int match = 0; match < 5; ++match) {
            Start(expensive);
            m_player.Tell("X3", "1,60");
        }
        // The list of packs is fetched once, but the cards are asked for again at each wild card,
        // because packs opened before it may have filled gaps.
        for (const Json& pack : Album()["cPDa"]) {
            if (pack["iJr"].Int() == 0) {
                Open(pack);
                continue;
            }
            // Ends up as the last missing card that the rarity of the wild card allows. If none is
            // found it stays -1, and the wild card is turned into stars.
            int best = -1;
            for (const Json& set : Album()["cSDa"])
                for (const Json& card : set["cDa"])
                    if (card["cOr"].Int() == 0 && card["rAy"].Int() <= pack["mRy"].Int())
                        best = card["cId"].Int();
            UseWildCard(best);
        }
        // Tried once a day; a refusal for lack of stars is simply ignored.
        Ask("openGift", Json::Object({{"aId", AlbumId()}}));
        m_server.Advance(24h);
    }
    // The album should take more than two weeks but be done before the limit of 56 days, at which
    // the loop gives up.
    EXPECT_GT(days, 14);
    EXPECT_LT(days, 56);
}

TEST_F(AlbumsTest, AWildCardBecomesAMissingCardUpToItsRarityOrElseStars)
{
    // Sets 1 to 15 are full, and the last ten digits leave cards 153, 159 and 160 open. That makes
    // 157 cards. A wild card of rarity 5 can become 153 or 159, but not 160.
    SetCards(std::string(150, '1') + "1101111100"); // of 2, 5 and 6 stars
    const auto grant = [this] { Grant(R"([{"gTe": "K", "cMRy": 5, "iJr": 1}])"); };
    grant();
    EXPECT_EQ(UseWildCard(160)["sts"].Text(), "F") << "an ace is rarer";
    EXPECT_EQ(UseWildCard(1)["sts"].Text(), "F") << "the player has it";
    EXPECT_EQ(UseWildCard(-1)["sts"].Text(), "F") << "a card fits";
    // The three refusals before did not use up the wild card, so the same one still works here.
    EXPECT_EQ(UseWildCard(159)["ddLt"][size_t(0)]["new"].Int(), 1);
    EXPECT_FALSE(UseWildCard(153)) << "it is used up";
    grant();
    // 157 cards at the start and two from wild cards make 159.
    EXPECT_EQ(UseWildCard(153)["cCs"].Int(), 159);
    grant();
    // Only card 160 is missing now and it is too rare, so nothing fits and stars are given.
    const Json stars = UseWildCard(-1);
    EXPECT_EQ(stars["nDs"].Int(), 35);
    EXPECT_TRUE(stars["ddLt"].IsEmpty());
    grant();
    m_server.Advance(72h);
    EXPECT_FALSE(UseWildCard(-1)) << "it has expired";
}

TEST_F(AlbumsTest, GiftsCostStarsAndTimeAndRise)
{
    const Json album = Json::Object({{"aId", AlbumId()}});
    // Refused for lack of stars; the same request succeeds once the record holds 1000.
    EXPECT_EQ(Ask("openGift", album)["sts"].Text(), "F");
    ChangeRecord([](Json& record) { record.Set("stars", 1000); });
    const int64_t coins = Coins(m_player);
    const Json first = Ask("openGift", album);
    // The first gift costs 60 of the 1000 stars.
    EXPECT_EQ(first["nDs"].Int(), 940);
    EXPECT_EQ(first["rGSL"].Count(), 2u);
    EXPECT_EQ(first["cBe"].Long(), Coins(m_player));
    // The gift is drawn by chance, so coins must rise only if its first item is coins.
    EXPECT_TRUE(Coins(m_player) > coins || first["gGs"]["gILt"][size_t(0)]["gTe"].Text() != "C");
    m_server.Advance(200s);
    // There are stars enough, so it is the waiting time that refuses; four hours later the gift
    // opens.
    EXPECT_EQ(Ask("openGift", album)["sts"].Text(), "F");
    m_server.Advance(4h);
    const Json second = Ask("openGift", album);
    EXPECT_EQ(std::pair(second["gLv"].Int(), second["cGp"].Int()), std::pair(2, 0));
    EXPECT_EQ(second["sTd"].Int(), 90);
}

TEST_F(AlbumsTest, AnAlbumEndsWithItsPrizesPaidAndItsPacksKept)
{
    SetCards(std::string(10, '1') + std::string(150, '0'));
    // SetCards marks the full first set as paid. Here it becomes 'C', complete but unclaimed, so
    // that a prize is left to be owed when the album ends.
    ChangeRecord([](Json& record) {
        Json album = record["albums"][size_t(0)];
        record.Set("albums", Json::Array({album.Set("sets", "C" + std::string(15, 'I'))}));
    });
    const Json old = Albums()[size_t(0)];
    const size_t packs = Packs();
    // The level of the gift belongs to the player and not to the album, so it must survive the
    // change to a new one.
    ChangeRecord([](Json& record) { record.Set("gift", Json(record["gift"]).Set("level", 3)); });
    const int64_t coins = Coins(m_player);
    m_server.Advance(24h * 200);
    EXPECT_GT(Albums()[size_t(0)]["aId"].Int(), old["aId"].Int());
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Coins(m_player), coins + PrizeOfSet(0));
    // The old packs are still there, and three have been added.
    EXPECT_EQ(Packs(), packs + 3);
    EXPECT_EQ(m_server.Account(m_player.Id()).records["albums"]["gift"]["level"].Int(), 3);
    const Json archive = Ask("getAlbumsArchive")["aALt"];
    ASSERT_EQ(archive.Count(), 2u);
    EXPECT_EQ(archive[size_t(1)]["sTe"].Text(), "R");
    EXPECT_EQ(archive[size_t(1)]["cCs"].Int(), 10);
    // The ended album can still be looked at by its id, but a claim for its set is refused, since
    // the prize was paid as owed.
    const Json asked = Json::Object({{"aId", old["aId"]}});
    EXPECT_EQ(Ask("getAlbumData", asked)["cSDa"][size_t(0)]["cDa"][size_t(0)]["cOr"].Int(), 1);
    EXPECT_EQ(Ask("claimSetGoods", Json(asked).Set("sId", 1))["sts"].Text(), "F");
    m_server.Advance(24h * 200);
    EXPECT_EQ(Ask("getAlbumsArchive")["aALt"][size_t(2)]["aId"].Int(), old["aId"].Int())
        << "the oldest comes last";
}

TEST_F(AlbumsTest, ACompleteAlbumOffersEarlierOnesOneAtATime)
{
    const auto offer = [this](size_t index) { return Ask("getAlbumsList")["rALt"][index]; };
    const auto choose = [&](size_t index) {
        return Ask("assignReactivatedAlbum", Json::Object({{"aId", offer(index)["aId"]}}))["sts"].Text();
    };
    // Refused as long as the current album is not complete.
    EXPECT_EQ(choose(0), "F");
    // Setting the state alone is enough to unlock the offers; cards and sets stay as they are.
    ChangeRecord([](Json& record) {
        Json album = record["albums"][size_t(0)];
        record.Set("albums", Json::Array({album.Set("state", "A")}));
    });
    EXPECT_EQ(choose(1), "S");
    EXPECT_EQ(offer(1)["sTe"].Text(), "A");
    // While one reactivated album runs, a second is refused.
    EXPECT_EQ(choose(0), "F");
    EXPECT_EQ(Albums().Count(), 2u);
    // AlbumId picks the last of the two listed, so this is the reactivated album, with eight sets
    // instead of sixteen.
    EXPECT_EQ(Album()["cSDa"].Count(), 8u);
    Grant(R"([{"gTe": "K", "cMRy": 5}])");
    EXPECT_EQ(Open(Album()["cPDa"][Packs() - 1])["ddLt"].Count(), 6u) << "it has cards of all rarities";
    EXPECT_NE(Albums()[size_t(0)]["cAIx"].Int(), Albums()[size_t(1)]["cAIx"].Int());
    m_server.Advance(24h * 60);
    EXPECT_EQ(Albums().Count(), 1u);
}

TEST_F(AlbumsTest, BoostersRunOneAfterTheOther)
{
    const auto running = [this] { return Ask("getInGameConfigurations"); };
    // Granted together, 60 minutes each. The second begins only when the first has run out, so
    // after one hour booster 4 is running and after two hours none is.
    Grant(R"([{"gTe": "CB", "id": 2, "quy": 60}, {"gTe": "CB", "id": 4, "quy": 60}])");
    EXPECT_EQ(running()["bUDa"][size_t(0)]["bId"].Int(), 2);
    EXPECT_EQ(running()["tPLt"][size_t(0)]["nGp"].Int(), 1);
    EXPECT_EQ(running()["tPLt"][size_t(1)]["nGp"].Int(), 2) << "one more than without it";
    m_server.Advance(1h);
    EXPECT_EQ(running()["bUDa"][size_t(0)]["bId"].Int(), 4);
    const Json rarities = running()["tPLt"][size_t(0)]["gRs"];
    EXPECT_EQ(rarities[rarities.Count() - 1].Int(), 101) << "a wild card of four stars";
    m_server.Advance(1h);
    EXPECT_TRUE(running()["bUDa"].IsEmpty());
}

TEST_F(AlbumsTest, GivesNothingBelowItsLevel)
{
    // Built before the level drops, because afterwards no album is listed to take the ids from.
    // With ids that exist, the level is what the refusals are about.
    const Json album = Json::Object({{"aId", AlbumId()}, {"pId", Album()["cPDa"][size_t(0)]["pId"]}});
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 14; });
    EXPECT_TRUE(Albums().IsEmpty());
    for (const char* command : {"getAlbumData", "openPack", "useJoker", "openGift", "assignReactivatedAlbum"})
        EXPECT_EQ(Ask(command, album)["sts"].Text(), "F") << command;
}

TEST_F(AlbumsTest, FollowTheYearButARunningOneStaysAsItIs)
{
    const auto asset = [this] { return Albums()[size_t(0)]["cAIx"].Int(); };
    constexpr int fellBook = 2, winterBook = 3;
    EXPECT_EQ(asset(), winterBook) << "in January";
    ChangeRecord([](Json& record) {
        Json album = record["albums"][size_t(0)];
        record.Set("albums", Json::Array({album.Set("asset", fellBook)}));
    });
    EXPECT_EQ(asset(), fellBook) << "An earlier version had begun it.";
    // The running album ends within this week, so the next one is chosen by the season again.
    m_server.Advance(24h * 7);
    EXPECT_EQ(asset(), winterBook);
    m_server.Advance(24h * 180);
    EXPECT_EQ(asset(), fellBook) << "in July";
}

TEST_F(AlbumsTest, NoAlbumHasTwoCardsOfOneName)
{
    for (const Json& look : ReadData("albums.json")["looks"]) {
        // Gives the running album one look after the other, so that the names come from the
        // server's own reply. The insertion into the set fails at a name seen before.
        ChangeRecord([&](Json& record) {
            Json album = record["albums"][size_t(0)];
            record.Set("albums", Json::Array({album.Set("asset", look["asset"])}));
        });
        std::set<std::string> names;
        const Json album = Album();
        for (const Json& set : album["cSDa"])
            for (const Json& card : set["cDa"])
                EXPECT_TRUE(names.insert(card["nAe"].Text()).second) << card["nAe"].Text();
    }
}

TEST_F(AlbumsTest, EachBoosterThatTheClientKnowsIsAmongTheGifts)
{
    const Json texts = Json::Parse(ReadFile(ServerFolder() + "/content/GoodsData.json"))["goods"];
    const auto known = std::ranges::count(texts, "CB", [](const Json& text) { return text["id"].Text(); });
    // Without this the loop below would run zero times and the test would pass without checking
    // anything.
    EXPECT_GT(known, 0);
    const std::string gifts = ReadData("albums.json")["gift"].Write();
    // Takes the ids to run from 1 without gaps. The comma at the end of the searched text keeps id
    // 1 from matching 10. The search also depends on "gTe" being written directly before "id".
    for (int id = 1; id <= known; ++id)
        EXPECT_NE(gifts.find(R"({"gTe":"CB","id":)" + std::to_string(id) + ','), gifts.npos) << id;
}

}
