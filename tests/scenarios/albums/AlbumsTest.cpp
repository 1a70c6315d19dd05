// The albums, from the first pack to the next album.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/DateUtils.h"
#include "common/base/FormatUtils.h"
#include "common/popups/PopupManager.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/match/Reconnection.h"

namespace {

constexpr int table = 710; // buy-in 25,000: one pack is sure
constexpr const char* album = "Footer/AlbumButton";
constexpr double hour = 3600;

class Albums : public MatchScenario {
protected:
    using Json = server::Json;

    void Start(app::Setup setup = {})
    {
        setup.level = std::max(setup.level, 14);
        setup.coins = 2'000'000;
        setup.isTester = true;
        setup.features.push_back("albums");
        StartInLobby(std::move(setup));
    }
    // The player has four cards of each set, and whatever the change adds.
    void StartWithCards(const std::function<void(Json& record)>& change = {}, const char* goods = "[]",
                        app::Setup setup = {.level = 15})
    {
        Start(std::move(setup));
        std::string cards;
        for (int set = 0; set < 16; ++set)
            cards += "1101001000";
        Change([&](Json& record) {
            SetCards(record, cards);
            if (change)
                change(record);
        });
        server.Grant(app::Driver::PlayerId, Json::Parse(goods));
        game.Restart();
        WaitForLobby();
    }
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("albums", change); }
    // A digit for each card. Complete sets get the state that is given.
    static void SetCards(Json& record, const std::string& cards, char complete = 'A')
    {
        std::string sets(cards.size() / 10, 'I');
        for (size_t set = 0; set < sets.size(); ++set)
            if (cards.substr(set * 10, 10).find('0') == std::string::npos)
                sets[set] = complete;
        Json present = record["albums"][size_t(0)];
        const std::string state(1, sets.find('I') == std::string::npos ? complete : 'I');
        record.Set("albums",
                   Json::Array({present.Set("cards", cards).Set("sets", sets).Set("state", state)}));
    }
    Json Record() { return Account().records["albums"]; }
    Json Present() { return Record()["albums"][Record()["albums"].Count() - 1]; }
    size_t OwnedPacks()
    {
        size_t packs = 0;
        for (const Json& goods : Account().goods)
            packs += goods["gTe"].Text() == "K";
        return packs;
    }

    void Open()
    {
        game.Click(album);
        game.Wait("CollectiblesPopup/Book/Album/Sets");
        game.Run(1);
    }
    void Close()
    {
        game.Click("Screen/Back");
        game.WaitGone("CollectiblesPopup");
    }
    void OpenPack(int rarity)
    {
        game.Click("Piles/Pack" + std::to_string(rarity));
        game.Wait("Packs/Cards/Card");
    }
    static int64_t PrizeOfSet(size_t set)
    {
        return server::ReadData("albums.json")["prizes"]["sets"][set].Long();
    }
    void CollectSetPrize(size_t set = 0)
    {
        game.Wait("Award/Title", "SET'S PRIZE", 20);
        game.Wait("Award/Coins", common::FormatUtils::FormatBalance(PrizeOfSet(set)));
        Save("set-prize", 1.6);
        game.Click("Award/Collect");
    }
    void ExpectCoins(int64_t coins)
    {
        EXPECT_EQ(Account().coins, coins);
        EXPECT_EQ(cardGames::ModelManager::Instance()->m_user->GetCoins(), coins);
    }
};

TEST_F(Albums, OpenWithTheirLevelAndLeadToTheFirstPack)
{
    Start({.seesIntroductions = true});
    game.Wait(album, "LVL 15");
    ApproachNextLevel();
    player.Join(110, {.firstMover = server::North});
    player.WaitForTurn();
    EndMatch();
    BackToLobby();
    game.Wait("CollectiblesUnlockedPopup", 30);
    Save("unlocked");
    game.Click("CollectiblesUnlockedPopup");
    game.WaitGone("CollectiblesUnlockedPopup");
    if (game.IsVisible("OverlayTableUnlocked"))
        game.Click("OverlayTableUnlocked");
    game.Wait("AlbumLobbyFTUE/Bubble");
    Save("introduction");
    game.Click("AlbumLobbyFTUE/Bubble");

    for (const char* stage : {"Welcome", "Prize", "ToPacks", "ToOpen"}) {
        game.Wait(std::string("Guide/") + stage);
        Save(std::string("guide-") + stage, 1.2);
        game.Click(std::string("Guide/") + stage);
    }
    game.Wait("Packs/Cards/Card[1]");
    Save("first-cards", 1.2);
    game.WaitGone("Packs/Piles", 20);
    EXPECT_EQ(OwnedPacks(), 2u);
    EXPECT_TRUE(game.IsVisible("Sets/New")) << "a set has a new card";
    Save("first-album");
    game.Click("Sill/Archive");
    game.Wait("AlbumsArchivePopup");
    game.Key(Key::Back);
    game.Wait("Sets/New"); // It has not been looked at yet.
    game.Click("PacksButton");
    game.Wait("Packs/Piles");
    game.Key(Key::Back);
    game.WaitGone("Packs/Piles");
    EXPECT_TRUE(game.IsVisible("Album/Sets"));
}

TEST_F(Albums, ThePagesTurnByButtonAndBySwipe)
{
    StartWithCards();
    Open();
    Save("album");
    game.Click("Sets/Set2");
    game.Wait("Set/Title", "Fell Birds");
    Save("set");
    game.Click("Set/Next");
    game.Wait("Set/Title", "Hill Farm");
    game.Run(1);
    game.Drag("Set/Plants", {300, 0});
    game.Wait("Set/Title", "Fell Birds");
    game.Run(1);
    game.Drag("Set/Plants", {-15, 0}); // too short
    game.Run(1);
    EXPECT_EQ(game.Text("Set/Title"), "Fell Birds");
    game.Key(Key::Back);
    game.Wait("Album/Sets");

    game.Click("InfoButton");
    for (int page = 1; page <= 5; ++page) {
        Save("info-" + std::to_string(page), 0.5);
        if (page < 5)
            game.Click("Info/Next");
    }
    EXPECT_FALSE(game.IsVisible("Info/Next"));
    game.Key(Key::Back);
    game.WaitGone("Info/Panel");
    game.Key(Key::Back);
    game.WaitGone("CollectiblesPopup");
}

TEST_F(Albums, AMatchBringsItsPackOnce)
{
    StartWithCards();
    const size_t packs = OwnedPacks();
    game.Wait("Table1/Strip/Packs", "1x");
    Save("tables");
    player.Join(table, {.firstMover = server::North});
    player.WaitForTurn();
    const int turn = Record()["match"][size_t(0)]["turn"].Int();
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(3);
    for (int i = 0; i < turn; ++i) {
        EXPECT_FALSE(game.IsVisible("CollectibleDeckOverlay"));
        player.WaitForTurn();
        player.PlayMove();
        if (player.CurrentTurn() != GinPlayer::Turn::Draw)
            player.PlayMove();
    }
    game.Wait("CollectibleDeckOverlay/Plate", "You got a new pack");
    game.Run(0.6);
    game.Screenshot("pack-at-table");
    player.WaitForTurn();
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(4);
    EXPECT_FALSE(game.IsVisible("CollectibleDeckOverlay")) << "it does not appear twice";
    player.WaitForTurn();
    EndMatch();
    // Asked after a reconnect in the last moment, the server no longer names the packs.
    rummy::InGameFeatures::Readers.Find("cSGRe")->take(Json::Parse(R"({"sts": "S", "pAd": []})"), true);
    game.Wait("Results/SummaryPacks/First", 60);
    EXPECT_FALSE(game.IsVisible("Results/SummaryPacks/Second"));
    Save("results", 2);
    BackToLobby();
    EXPECT_EQ(OwnedPacks(), packs + 1);
    game.Wait(album, std::to_string(packs + 1));
}

TEST_F(Albums, APurchaseBringsPacksAndABooster)
{
    server.AddCampaign("packs", Json::Parse(R"({"zones": {"packs": {
        "tId": "S1", "lon": "H1", "src": "Banners/starter-purse.bundle", "acn": {"id": 2, "vas": [{"vae": "packs", "ePId": "com.vantrellgames.marrowfell.0.99_packs_1"}]},
        "dCt": {"cot": [{"gLt": [{"gTe": "K", "cMRy": 4, "quy": 2, "cQy": 5, "qCMRy": 1}, {"gTe": "CB", "id": 3, "quy": 1}], "cot": "0.99"}]}}}})"));
    StartWithCards();
    game.Wait(album, "3");
    game.Click("StarterPurse/ActionButton");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    Save("received");
    game.Key(Key::Back);
    game.WaitGone("GoodsReceivedPopup");
    game.Wait(album, "5");
    game.Wait("LobbyActiveBooster/Booster/Timer", "00:00:*");
    Save("booster");
    game.WaitGone("LobbyActiveBooster/Booster", 80);
    Open();
    game.Wait("Offer/AlbumPack");
    Save("offer-beside-album");
    game.Click("Offer/AlbumPack/ActionButton");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    game.Key(Key::Back);
    game.WaitGone("GoodsReceivedPopup");
    game.Click("PacksButton");
    game.Wait("Piles/Pack4/Count", "3");
}

TEST_F(Albums, TheNextBoosterFollowsOneThatRanOutDuringAMatch)
{
    StartWithCards({}, R"([{"gTe": "CB", "id": 3, "quy": 1}, {"gTe": "CB", "id": 1, "quy": 30}])");
    game.Wait("Table1/Strip/Packs/RarityMania");
    Save("boosted-tables");
    player.Join(table, {.firstMover = server::North});
    player.WaitForTurn();
    game.Run(60);
    EndMatch();
    BackToLobby();
    game.Wait("Table1/Strip/Packs/CardBoom");
    EXPECT_FALSE(game.IsVisible("Table1/Strip/Packs/RarityMania"));
}

TEST_F(Albums, APackHoldsBallsForBingo)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 3, "balls": 2}])", {.level = 18, .features = {"bingo"}});
    game.Wait("Buttons/Bingo");
    const auto bingo = rummy::BingoService::Instance()->Controller();
    const int balls = bingo->bingoItemsCount();
    Open();
    game.Click("PacksButton");
    game.Wait("Piles/Pack3/Bingo/Count", "1");
    EXPECT_FALSE(game.IsVisible("Piles/Pack2/Bingo"));
    Save("bingo-packs");
    OpenPack(3);
    EXPECT_FALSE(game.IsVisible("Packs/Bingo"));
    game.Wait("Packs/BingoReward/Text", "+2");
    Save("bingo-reward", 0.6);
    EXPECT_EQ(bingo->bingoItemsCount(), balls + 2);
    game.Wait("Packs/Message", 20);
    EXPECT_FALSE(game.IsVisible("Packs/BingoReward"));
    EXPECT_FALSE(game.IsVisible("Piles/Pack3/Bingo"));
    game.Click("Packs/Bingo");
    game.Wait("BingoPopup");
    EXPECT_FALSE(game.IsVisible("CollectiblesPopup"));
}

TEST_F(Albums, APackThatCompletesTheAlbumPaysBothPrizesOnce)
{
    // The last card has one star, and the server prefers cards that the player lacks.
    StartWithCards([](Json& record) { SetCards(record, "0" + std::string(159, '1')); },
                   R"([{"gTe": "K", "cMRy": 1, "quy": 12}])");
    const int64_t coins = Account().coins;
    Open();
    game.Click("PacksButton");
    while (Present()["state"].Text() == "I") {
        game.Wait("Packs/Message", 20);
        OpenPack(1);
    }
    Save("last-card", 1.5);
    CollectSetPrize();
    const int64_t forTheAlbum = server::CoinsIn(server::ReadData("albums.json")["prizes"]["album"]);
    game.Wait("Award/Title", "ALBUM COMPLETE!", 20);
    Save("album-prize", 1.6);
    game.Click("Award/Collect");
    Feast();
    game.WaitGone("Award/Title", 20);
    game.Run(3);
    ExpectCoins(coins + PrizeOfSet(0) + forTheAlbum);
    if (game.IsVisible("Packs/Close"))
        game.Click("Packs/Close");
    game.Wait("Reactivation/Panel", 10);
    game.Click("CloseReactivation");
    Save("complete");
    EXPECT_EQ(Present()["sets"].Text(), std::string(16, 'A'));
}

TEST_F(Albums, SeveralPacksOpenTogether)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 1, "quy": 3}])");
    Open();
    game.Click("PacksButton");
    const size_t packs = OwnedPacks();
    game.Click("Piles/Pack1/All");
    game.Wait("Packs/Cards/Card");
    const size_t opened = packs - OwnedPacks();
    EXPECT_GE(opened, 3);
    Save("several-packs");
    EXPECT_GT(size_t(game.Count("Packs/Cards/Card")), opened);
}

TEST_F(Albums, ACollectedSetBringsAnOfferOfPacks)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C'); });
    const size_t packs = OwnedPacks();
    Open();
    CollectSetPrize();
    game.WaitGone("Award/Title", 20);
    game.Click("Screen/Back");
    game.Wait("AlbumPacks/Item_3");
    Save("offer");
    game.Click("AlbumPacks/Item_3/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(OwnedPacks(), packs + 4);
}

TEST_F(Albums, TheGiftFillsOpensAndRises)
{
    StartWithCards([](Json& record) {
        record.Set("stars", 59);
        Json gift = record["gift"];
        record.Set("gift", gift.Set("points", 1));
    });
    Open();
    game.Click("GiftBox");
    game.Wait("Gift/Panel/Title", "COLLECT DUPLICATE CARDS TO PLAY");
    EXPECT_FALSE(game.CanClick("Panel/Gift2"));
    Save("filling");
    game.Key(Key::Back);
    Close();

    Change([](Json& record) { record.Set("stars", 200); });
    game.Restart();
    WaitForLobby();
    Open();
    game.Wait("GiftBox/Count", "1");
    game.Click("GiftBox");
    game.Wait("Gift/Panel/Title", "CHOOSE A GIFT");
    game.Click("Panel/Gift2");
    game.Run(1.2);
    game.Screenshot("opening");
    game.Wait("Gift/Panel/Collect");
    Save("revealed", 1.5);
    game.Click("Gift/Panel/Collect");
    game.Wait("LevelUp/Level", "Gift level 2");
    Save("level-up");
    game.WaitGone("LevelUp/Level");
    game.Wait("Gift/Panel/Title", "NEXT ROUND IN:");
    game.Wait("Gift/Panel/Timer", "03:59:*");
    Save("cooldown");
    ExpectCoins(Account().coins);
    EXPECT_EQ(Record()["stars"].Int(), 140);
    game.Skip(4 * hour);
    game.Wait("Gift/Panel/Title", "CHOOSE A GIFT", 5);
}

TEST_F(Albums, AWildCardBecomesTheChosenCard)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    game.Wait("Sill/WildCard/Timer", "71:5*");
    game.Click("Sill/WildCard");
    Save("wild-cards");
    game.Click("WildCards/Panel/Wild4");
    game.Wait("WildHeader/Title");
    Save("choose-a-set");
    game.Key(Key::Back); // It leads back to the other wild cards.
    game.Click("WildCards/Panel/Wild4");
    game.Wait("WildHeader/Title");
    game.Click("Sets/Set13");
    game.Wait("Set/Title", "Weather");
    Save("choose-a-card");
    game.Click("Cards/Card10/Swap");
    game.Wait("Card10/Swap/Tooltip", "The wild card rarity is not enough to replace this card.");
    game.Click("Card10/Swap/Tooltip");
    game.Click("Cards/Card6/Swap");
    game.Wait("Swap/Question/Name", "Frost 4 Stars Card");
    Save("question");
    game.Click("Swap/Question/Confirm");
    for (int i = 1; i <= 4; ++i)
        Save("swap-" + std::to_string(i), 1.1);
    game.WaitGone("Swap/Flight");
    game.Wait("Set/Title", "Weather");
    Save("swapped");
    EXPECT_EQ(Present()["cards"].Text().substr(120, 10), "1101011000");
    EXPECT_EQ(OwnedPacks(), 3u);
}

TEST_F(Albums, AWildCardWithoutAMissingCardBecomesStarsAndAnotherOneExpires)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(159, '1') + "0"); },
                   R"([{"gTe": "K", "cMRy": 4, "iJr": 1}, {"gTe": "K", "cMRy": 5, "iJr": 1}])");
    Open();
    game.Click("Sill/WildCard");
    game.Click("WildCards/Panel/Wild4");
    game.Wait("GiftBox/Tooltip", "*turned into 20 stars*");
    Save("stars");
    game.Click("GiftBox/Tooltip");
    EXPECT_EQ(Record()["stars"].Int(), 20);

    ComeBackAfter(72 * hour - 60);
    Open();
    game.Click("Sill/WildCard");
    game.Wait("Wild5/Tooltip", "This wild card has expired.", 60);
    Save("expired");
}

TEST_F(Albums, ACompleteAlbumOffersAnEarlierOne)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(160, '1')); });
    Open();
    game.Wait("Reactivation/Album2");
    Save("offers", 1.5);
    game.Click("Reactivation/Album1/Open");
    game.WaitUntil([this] { return Record()["albums"].Count() == 2; }, "the earlier album");
    game.WaitGone("Reactivation/Panel");
    game.Wait("Title/Text", "The Fell Book");
    game.Run(1.5);
    EXPECT_TRUE(game.IsVisible("Sets/Set4"));
    EXPECT_FALSE(game.IsVisible("Sets/Set5"));
    Save("earlier");
    game.Click("PacksButton/Tooltip");
    EXPECT_FALSE(game.IsVisible("PacksButton/Tooltip"));
}

TEST_F(Albums, TheNextAlbumBeginsWithoutARestart)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C'); });
    const int old = Present()["id"].Int();
    const int64_t coins = Account().coins;
    const double left = double(Present()["end"].Long() - common::DateUtils::UnixTimestamp());
    ComeBackAfter(left - 30);
    Open();
    game.Wait("EndsIn/Text", "ENDS IN: 00:00:*");
    game.Wait("GenericMessagePopup", "*The album has already ended*", 40);
    game.Click("GenericMessagePopup/Regular");
    game.WaitGone("CollectiblesPopup");
    game.WaitGone("GenericMessagePopup");
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");

    Open();
    game.Wait("Sets/Set1/Progress", "0/10");
    EXPECT_GT(Present()["id"].Int(), old);
    EXPECT_EQ(Account().coins, coins + PrizeOfSet(0)) << "the prize that the player has not collected";
    game.Click("Sill/Archive");
    game.Wait("AlbumsArchivePopup/Album2/Progress", "10/160");
    Save("archive");
    game.Click("AlbumsArchivePopup/Album2");
    game.Wait("EndsIn/Text", "COLLECTION PERIOD HAS ENDED");
    game.Run(1);
    for (const char* part : {"PacksButton", "InfoButton", "Screen/Offer", "Sill/Prize"})
        EXPECT_FALSE(game.IsVisible(part)) << part;
    Save("archived");
}

TEST_F(Albums, WhatIsInterruptedIsNeitherLostNorOfferedTwice)
{
    StartWithCards([](Json& record) {
        SetCards(record, "1111111111" + std::string(150, '0'), 'C');
        record.Set("stars", 100);
    });
    Open();
    CollectSetPrize();
    game.Run(0.2);
    game.Restart(Exit::Kill);
    WaitForLobby();
    const int64_t coins = Account().coins;
    EXPECT_EQ(Present()["sets"].Text()[0], 'A');
    Open();
    EXPECT_FALSE(game.IsVisible("Award/Title"));

    game.Click("PacksButton");
    const size_t packs = OwnedPacks();
    OpenPack(2);
    game.Key(Key::Back);
    game.WaitGone("Packs/Piles");
    game.Click("PacksButton");
    game.Wait("Packs/Message");
    EXPECT_EQ(OwnedPacks(), packs - 1);
    EXPECT_FALSE(game.CanClick("Piles/Pack2"));
    game.Click("Packs/Close");

    game.Click("GiftBox");
    game.Click("Panel/Gift1");
    game.Run(0.5);
    game.Key(Key::Back);
    Close();
    game.Run(2);
    ExpectCoins(Account().coins);
    EXPECT_GE(Account().coins, coins);
    Open();
    game.Click("GiftBox");
    game.Wait("Gift/Panel/Title", "NEXT ROUND IN:");
}

TEST_F(Albums, TellThePlayerWhatFailsAndGoOn)
{
    StartWithCards([](Json& record) {
        SetCards(record, "1111111111" + std::string(150, '0'), 'C');
        record.Set("stars", 100);
    });
    const auto fail = [this](const std::string& command) {
        server.Inject({.where = "/services/collectibles/" + command,
                       .reply = R"({")" + command + R"(": {"sts": "F", "eNr": 1}})"});
    };
    const auto expectMessage = [this](const std::string& text) {
        game.Wait("MessagePopup", text);
        game.Click("MessagePopup/[OK]");
        game.WaitGone("MessagePopup");
    };
    fail("getAlbumData");
    game.Click(album);
    expectMessage("The album cannot be opened right now*");
    Open();
    fail("claimSetGoods");
    game.Click("Award/Collect");
    expectMessage("Reward cannot be claimed!*");
    game.Click("Award/CloseButton");
    game.WaitGone("Award");
    Close();
    Open();
    game.Click("Award/Collect");
    game.WaitGone("Award/Title", 10);
    game.Click("PacksButton");
    fail("openPack");
    game.Click("Piles/Pack1");
    expectMessage("This pack cannot be opened right now*");
    OpenPack(1);
    game.Wait("Packs/Message", 20);
    game.Click("Packs/Close");
    game.Click("GiftBox");
    fail("openGift");
    game.Click("Panel/Gift1");
    expectMessage("The gift cannot be opened right now*");
    game.Click("Panel/Gift1");
    game.Wait("Gift/Panel/Collect");
}

TEST_F(Albums, AnAlbumThatTheServerDoesNotKnowIsLookedForAgain)
{
    game.IgnoreErrors("Cannot find asset bundle file");
    Start({.level = 15});
    for (const char* field : {R"("aId":)", R"("cAIx":)"}) { // the album's number, and that of its art
        SCOPED_TRACE(field);
        const auto change = [field](std::string list) {
            return list.insert(list.find(field) + std::string_view(field).size(), "9");
        };
        server.Inject({.where = "/services/collectibles/getAlbumsList", .change = change});
        game.Restart();
        WaitForLobby();
        game.Click(album);
        game.Wait("Message");
        game.Key(Key::Back);
        game.WaitGone("Message");
        Open();
    }
}

TEST_F(Albums, WithoutAnEndAreOnlyAnnounced)
{
    Start({.level = 15});
    server.Inject({.where = "/services/collectibles/getAlbumsList",
                   .times = 99,
                   .reply = R"({"getAlbumsList": {"sts": "S", "aALt": [{"aId": 1, "cAIx": 1}]}})"});
    game.Restart();
    game.Wait("AlbumButton/ComingSoon");
    game.Run(5);
    game.Screenshot("announced");
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "nothing has ended";
    game.Click(album);
    game.Wait("MessagePopup", "*coming soon*");
}

}
