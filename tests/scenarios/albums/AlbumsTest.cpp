// The albums, from the first pack to the next album.
#include "server/World.h"
#include "support/ChangeReply.h"
#include "support/FixedRandom.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/albums/CollectibleCardView.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "common/popups/PopupManager.h"
#include "engine/core/Clock.h"
#include "engine/scene/Screen.h"
#include "engine/sound/AudioSource.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/match/InGameFeatures.h"
#include "rummy/match/Reconnection.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/StartupChain.h"
#include "server/Files.h"
#include "server/features/Seasons.h"

namespace {

// The first two digits of the match scenarios' tables mean nothing to these tests. What matters is
// that a match here brings a pack, so tests that only need cards on the screen join table 110
// instead.
constexpr int table = 710; // buy-in 25,000: one pack is sure
constexpr const char* album = "Footer/AlbumButton";
// In seconds, and a double, as it goes into Skip and ComeBackAfter: 4 * hour is 14,400.
constexpr double hour = 3600;

// Fixture for the album tests. A test starts the game with one of the Start methods, arranges what
// the server will answer, acts through m_game, and then compares what the player sees with the
// server's own state from Record(), Present(), OwnedPacks() and Account(). An arranged answer must
// be in place before the step that makes the client ask, or that step gets the ordinary one.
class Albums : public MatchScenario {
protected:
    using Json = server::Json;

    // Signs in a player for whom the albums are switched on. What the test put into the setup
    // stays, except the coins and the tester mark, which are overwritten.
    void Start(app::Setup setup = {})
    {
        // Raises a low level and leaves a high one alone: 20 stays 20, while a setup with a level
        // below 14 gets 14. One level more opens the albums, as the button's "Level 15" shows.
        setup.level = std::max(setup.level, 14);
        setup.coins = 2'000'000;
        setup.isTester = true;
        // Appended, so that features a test asked for, such as "race" or "bingo", remain beside
        // it.
        setup.features.push_back("albums");
        StartInLobby(std::move(setup));
    }
    // The program starts this many seconds before the album ends.
    void StartBeforeTheEnd(double seconds)
    {
        // Level 15 has the albums open from the start, so no unlocking comes in between.
        Start({.level = 15});
        const server::Seasons seasons(server::ReadData("albums.json"));
        const int64_t now = engine::Clock::UnixSeconds();
        // Moves time on by what is left of the season, less the wanted rest. With 10,000 seconds
        // left and 60 wanted, the player comes back after 9,940. The season must have more left
        // than the test asks for, or the time to pass would be negative.
        ComeBackAfter(double(seasons.At(now).end - now) - seconds);
    }
    // The player has four cards of each set, and whatever the change adds.
    void StartWithCards(const std::function<void(Json& record)>& change = {}, const char* goods = "[]",
                        app::Setup setup = {.level = 15})
    {
        // The account has to exist before its record can be changed, so the game is started once
        // here, and again below when the record is ready.
        Start(std::move(setup));
        std::string cards;
        // Sixteen sets of ten digits make 160 characters. Cards 1, 2, 4 and 7 of each set are
        // owned.
        for (int set = 0; set < 16; ++set)
            cards += "1101001000";
        // The test's change runs after SetCards, so it can replace the cards or only add to the
        // record, for example with stars.
        Change([&](Json& record) {
            SetCards(record, cards);
            if (change)
                change(record);
        });
        // The goods are a JSON list. An entry with "gTe" of "K" is a pack, and with "iJr" as well
        // it is a wild card; "CB" is a booster.
        m_server.Grant(app::Driver::playerId, Json::Parse(goods));
        // The client has read the albums already in the first start. Without a restart it would go
        // on showing the state from before the change.
        m_game.Restart();
        WaitForLobby();
    }
    static bool IsHeard(const char* clip)
    {
        // Looks through all audio sources for one that plays the clip now. The order of the two
        // tests matters: the clip's name is read only from a source that is playing.
        return std::ranges::any_of(engine::FindAll<engine::sound::AudioSource>(), [=](const auto& source) {
            return source->IsPlaying() && source->Clip()->Name() == clip;
        });
    }
    // Changes the albums' record on the server only. A client that is running learns of it when it
    // next reads the albums, so callers restart the game afterwards.
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("albums", change); }
    // A digit for each card. Complete sets get the state that is given.
    static void SetCards(Json& record, const std::string& cards, char complete = 'A')
    {
        // Derives the sets' states from the cards. Each set begins as 'I' and becomes complete
        // when its ten digits hold no '0'. With 'C' its prize still waits to be collected, with
        // 'A' it has been collected. Ten ones and 150 zeros with 'C' give "C" and fifteen times
        // "I". The length should be a multiple of ten, as a remainder forms no set.
        std::string sets(cards.size() / 10, 'I');
        for (size_t set = 0; set < sets.size(); ++set)
            if (cards.substr(set * 10, 10).find('0') == std::string::npos)
                sets[set] = complete;
        // The list is replaced by one with a single album, so an earlier album that was in the
        // record is gone.
        Json present = record["albums"][size_t(0)];
        // The album as a whole is complete only if no set is 'I', and it then gets the same letter
        // as the sets. A test that needs a different one for the album, such as collected sets
        // with the album's prize still waiting, sets "state" afterwards.
        const std::string state(1, sets.find('I') == std::string::npos ? complete : 'I');
        record.Set("albums",
                   Json::Array({present.Set("cards", cards).Set("sets", sets).Set("state", state)}));
    }
    // Read from the account at each call, so it shows what the server holds now and not what it
    // held when the test began.
    Json Record() { return Account().records["albums"]; }
    // The last album in the record. The record needs at least one, because the index is the count
    // less one.
    Json Present() { return Record()["albums"][Record()["albums"].Count() - 1]; }
    size_t OwnedPacks()
    {
        // Counts the entries of type "K", adding one for each match. An entry's "quy" plays no
        // part, and a wild card counts too, since it has the same type.
        size_t packs = 0;
        for (const Json& goods : Account().goods)
            packs += goods["gTe"].Text() == "K";
        return packs;
    }

    void Refuse(const std::string& command, std::chrono::milliseconds delay = {})
    {
        // The reply is fixed, so the server's state stays as it was and the same action can
        // succeed later. For "openPack" it reads {"openPack": {"sts": "F", "eNr": 1}}. The answer
        // holds for one request unless Refuse is called again.
        m_server.Inject({.where = "/services/collectibles/" + command,
                         .delay = delay,
                         .reply = R"({")" + command + R"(": {"sts": "F", "eNr": 1}})"});
    }
    void DoAndRefuse(const std::string& command, int number)
    {
        // Differs from Refuse in when the answer is made. Here the server carries out the command
        // and only its answer is exchanged for a refusal, so the pack, prize or gift is used up
        // although the client hears that it failed.
        const std::string refusal =
            R"({")" + command + R"(": {"sts": "F", "eNr": )" + std::to_string(number) + "}}";
        // The lambda runs when the request comes, long after this method has returned, so it holds
        // its own copy of the text.
        m_server.Inject({.where = "/services/collectibles/" + command,
                         .change = [refusal](const std::string&) { return refusal; }});
    }
    // The server's answers have this list with each element changed.
    void ChangeEach(const std::string& command, const std::string& list,
                    std::function<Json(Json each)> change)
    {
        // Ninety-nine times, so that the change also holds when the client reads the list again
        // after a restart or a second opening.
        m_server.Inject({.where = "/services/collectibles/" + command,
                         .times = 99,
                         .change = ChangeReply([=](Json& reply) {
                             // Builds a new list from the changed elements and puts it in the old
                             // one's place, in the same order.
                             Json changed = Json::Array();
                             for (const Json& each : reply[list])
                                 changed.Add(change(each));
                             reply.Set(list, changed);
                         })});
    }
    // The client takes the number 802 to mean that an earlier attempt has succeeded. It then goes
    // on as after a success, or tells the player that the thing has been used, where other numbers
    // bring a message of failure.
    void DoAndAnswerDoneBefore(const std::string& command) { DoAndRefuse(command, 802); }
    void Open()
    {
        // Needs the lobby with nothing in front of the button. The second at the end lets the book
        // settle, so that the next click or picture does not meet it in motion.
        m_game.Click(album);
        m_game.Wait("CollectiblesPopup/Book/Album/Sets");
        m_game.Run(1);
    }
    void OpenSets(int count) // in place of all sixteen
    {
        // The text "tSs":16 has eight characters, six for the key with its colon and two for the
        // number. For 4 sets it becomes "tSs":4. Only the first one in the list is changed, and
        // the list has to contain it, since replace throws for a place that was not found. Callers
        // restart the game so that the list is read again.
        const auto change = [count](std::string list) {
            return list.replace(list.find(R"("tSs":16)"), 8, R"("tSs":)" + std::to_string(count));
        };
        m_server.Inject({.where = "/services/collectibles/getAlbumsList", .times = 99, .change = change});
    }
    void Close()
    {
        // Meant for the page with all sets. From the page of a single set the same button leads
        // only back to the sets, and the wait would fail.
        m_game.Click("Screen/Back");
        m_game.WaitGone("CollectiblesPopup");
    }
    void OpenPack(int rarity)
    {
        // The packs' page must be open already. The method returns as soon as the first card is
        // there, while the others may still be turning; tests that need the end wait for
        // "Packs/Message".
        m_game.Click("Piles/Pack" + std::to_string(rarity));
        m_game.Wait("Packs/Cards/Card");
    }
    static int64_t PrizeOfSet(size_t set)
    {
        // The index begins at 0, while the names on the screen begin at 1: the prize of
        // "Sets/Set1" is PrizeOfSet(0). Reading the server's data keeps the tests right when the
        // amounts change.
        return server::ReadData("albums.json")["prizes"]["sets"][set].Long();
    }
    void CollectSetPrize(size_t set = 0)
    {
        // The argument says which prize is expected, it does not choose one: the game decides
        // which set's award comes first. The wait is long because the cards of a pack may be shown
        // before it. The method ends with the click, so a test that needs the coins waits for the
        // award to go.
        m_game.Wait("Award/Title", "A set is complete!", 20);
        m_game.Wait("Award/Prize", common::wording::ShortAmount(PrizeOfSet(set)));
        Save("set-prize", 1.6);
        m_game.Click("Award/Collect");
    }
    void ExpectCoins(int64_t coins)
    {
        // The server and the client each keep a balance. A prize that is credited twice on the
        // screen, or not at all, shows only in the second line.
        EXPECT_EQ(Account().coins, coins);
        EXPECT_EQ(cardGames::ModelManager::Instance()->user->GetCoins(), coins);
    }
};

// The remote setting is known before the server's level.
TEST_F(Albums, OpenFromTheServersLevelOn)
{
    // The setting asks for level 60 and the player has 20, so the button can open only if the
    // server's level outweighs the setting.
    Start({.level = 20, .settings = {{"MinCollectiblesLevel", 60}}});
    m_game.Wait(album, 10);
}

// Follows a new player from the locked button through the match that brings level 15, the
// introduction in the lobby and the guide, to the first opened pack.
TEST_F(Albums, OpenWithTheirLevelAndLeadToTheFirstPack)
{
    Start({.seesIntroductions = true});
    m_game.Wait(album, "Level 15");
    // Puts the player just before level 15, so that a single match is enough to reach it.
    ApproachNextLevel();
    m_player.Join(110, {.firstMover = server::North});
    m_player.WaitForTurn();
    EndMatch();
    BackToLobby();
    m_game.Wait("CollectiblesUnlockedPopup", 30);
    Save("unlocked");
    m_game.Click("CollectiblesUnlockedPopup");
    m_game.WaitGone("CollectiblesUnlockedPopup");
    // The same level may also unlock a table. Its overlay would lie over the bubble, so it is
    // clicked away if it is there.
    if (m_game.IsVisible("OverlayTableUnlocked"))
        m_game.Click("OverlayTableUnlocked");
    m_game.Wait("AlbumLobbyFTUE/Bubble");
    Save("introduction");
    m_game.DoubleClick("AlbumLobbyFTUE/Bubble"); // opens it once

    // Each click on a stage brings the next one. The last click opens the pack, which is why the
    // cards appear without a call of OpenPack.
    for (const char* stage : {"Welcome", "Prize", "ToPacks", "ToOpen"}) {
        m_game.Wait(std::string("Guide/") + stage);
        Save(std::string("guide-") + stage, 1.2);
        m_game.Click(std::string("Guide/") + stage);
    }
    m_game.Wait("Packs/Cards/Card[1]");
    Save("first-cards", 1.2);
    m_game.WaitGone("Packs/Piles", 20);
    // The guide has used one pack, and two are left.
    EXPECT_EQ(OwnedPacks(), 2u);
    EXPECT_TRUE(m_game.IsVisible("Sets/New")) << "a set has a new card";
    Save("first-album");
    m_game.Click("Sill/Archive");
    m_game.Wait("AlbumsArchivePopup");
    m_game.Key(Key::Back);
    m_game.Wait("Sets/New"); // It has not been looked at yet.
    m_game.Click("PacksButton");
    m_game.Wait("Packs/Piles");
    // The two ways out differ: the button closes only the packs and leaves the album open, while
    // the Back key further down closes the whole album.
    m_game.Click("Packs/Close");
    m_game.WaitGone("Packs/Piles");
    EXPECT_TRUE(m_game.IsVisible("Album/Sets"));
    m_game.Click("PacksButton");
    m_game.Wait("Packs/Piles");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
}

// The guide counts as seen only when it is finished. Here it is left at its fourth stage, and the
// next visit starts with the first.
TEST_F(Albums, TheGuideBeginsAnewIfThePlayerLeftIt)
{
    Start({.level = 15});
    // The client keeps its own hints on the server. Without this one it believes that the guide
    // has not been shown, but only after a restart, when the hints are read again.
    ChangeRecord("clientCache", [](Json& hints) { hints.Remove("albumGuideShown"); });
    m_game.Restart();
    WaitForLobby();
    Open();
    for (const char* stage : {"Welcome", "Prize", "ToPacks"}) {
        m_game.Click(std::string("Guide/") + stage);
        m_game.Run(1.2); // Only then does the next stage take a click.
    }
    m_game.Wait("Guide/ToOpen");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    Open();
    m_game.Wait("Guide/Welcome");
}

TEST_F(Albums, ThePagesTurnByButtonAndBySwipe)
{
    StartWithCards();
    Open();
    Save("album");
    m_game.Click("Sets/Set2");
    m_game.Wait("Set/Title", "Fell Birds");
    Save("set");
    // Gives the place of an element on the screen, to compare the places of two elements.
    const auto area = [this](const char* path) { return engine::Screen::BoundsOf(*m_game.Find(path)); };
    // The pack's top has to lie below the arrow, or the offer would cover it and catch its clicks.
    EXPECT_LT(area("Offer/AlbumPack/Pack").Top(), area("Set/Next").y) << "the pack on sale hides the arrow";
    m_game.Click("Set/Next");
    // The second set is open, so the next one is the third, and its own tune has to start at once.
    EXPECT_TRUE(IsHeard("album-set-3"));
    m_game.Wait("Set/Title", "Hill Farm");
    m_game.Run(1);
    // A swipe to the right turns back, from the third set to the second. The seconds before each
    // swipe let the page come to rest.
    m_game.Drag("Set/Plants", {300, 0});
    m_game.Wait("Set/Title", "Fell Birds");
    m_game.Run(1);
    m_game.Drag("Set/Plants", {-15, 0}); // too short
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("Set/Title"), "Fell Birds");
    m_game.Key(Key::Back);
    m_game.Wait("Album/Sets");

    m_game.Click("InfoButton");
    // Five pages need four clicks. The arrow must be missing on the fifth, which the check after
    // the loop confirms.
    for (int page = 1; page <= 5; ++page) {
        Save("info-" + std::to_string(page), 0.5);
        if (page < 5)
            m_game.Click("Info/Next");
    }
    EXPECT_FALSE(m_game.IsVisible("Info/Next"));
    // The first Back closes only the information, and the second one the album.
    m_game.Key(Key::Back);
    m_game.WaitGone("Info/Panel");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
}

// The second click comes while the set is still opening. The packs must win, and the set must not
// appear over them a moment later.
TEST_F(Albums, ASetGivesWayToThePageThatIsClickedAfterIt)
{
    StartWithCards();
    Open();
    m_game.Click("Sets/Set2");
    m_game.Click("PacksButton");
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("Packs/Piles"));
    EXPECT_FALSE(m_game.IsVisible("Set/Title"));
}

// The match announces its pack at a certain turn. Reconnecting before and after that turn, and two
// late answers without packs, must neither lose the pack nor show it again.
TEST_F(Albums, AMatchBringsItsPackOnce)
{
    StartWithCards({}, "[]", {.level = 15, .features = {"race"}}); // whose banner gives way to the pack
    const size_t packs = OwnedPacks();
    m_game.Wait("Table1/Strip/Packs", "×1");
    Save("tables");
    Join(table, {.deals = {slowDeal}});
    // The server has fixed in advance at which turn the pack comes. The test reads it there
    // instead of assuming a number.
    const int turn = Record()["match"][size_t(0)]["turn"].Int();
    // A reconnect before the pack is due must not bring it forward, as the check in the loop
    // shows.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(3);
    for (int i = 0; i < turn; ++i) {
        EXPECT_FALSE(m_game.IsVisible("CollectibleDeckOverlay"));
        m_player.WaitForTurn();
        m_player.PlayMove();
        // A turn takes one move or two. Unless the player's next step is a draw, the turn is
        // unfinished and needs the second move.
        if (m_player.CurrentTurn() != GinPlayer::Turn::Draw)
            m_player.PlayMove();
    }
    m_game.Wait("CollectibleDeckOverlay/Plate", "A new pack of cards");
    m_game.Run(0.6);
    m_game.Screenshot("pack-at-table");
    m_player.WaitForTurn();
    // Now the pack has been shown. The state that the server sends after this reconnect must not
    // make it appear again.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("CollectibleDeckOverlay")) << "it does not appear twice";
    m_player.WaitForTurn();
    // Asked after a reconnect in the last moment, the server no longer names the packs.
    const auto answer = [] {
        // Hands the client an answer with an empty list of packs, without going through the
        // server. It is given once before the match ends and once after, as either could wipe out
        // the pack that the client remembers for the results.
        rummy::InGameFeatures::readers.Find("cSGRe")->take(Json::Parse(R"({"sts": "S", "pAd": []})"), true);
    };
    answer();
    EndMatch();
    answer();
    m_game.Wait("Results/SummaryPacks/First", 60);
    EXPECT_FALSE(m_game.IsVisible("Results/SummaryPacks/Second"));
    Save("results", 2);
    BackToLobby();
    // One more on the server, and the same number on the button below: the results have not just
    // drawn a pack that nobody owns.
    EXPECT_EQ(OwnedPacks(), packs + 1);
    m_game.Wait(album, std::to_string(packs + 1));
}

// The player leaves the match before its end. A pack that has appeared belongs to the player all
// the same.
TEST_F(Albums, APackThatHasAppearedStaysAfterAReconnectAndAQuit)
{
    StartWithCards();
    const size_t packs = OwnedPacks();
    Join(table, {.deals = {slowDeal}});
    // Plays on to the turn at which the pack comes, so that the reconnect below happens just after
    // it.
    m_player.PlayUntilTurn(Record()["match"][size_t(0)]["turn"].Int());
    m_player.WaitForTurn();
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_player.WaitForTurn();
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Click("QuestionPopup/[Leave]");
    m_game.Wait("Results/SummaryPacks/First", 60);
    BackToLobby();
    EXPECT_EQ(OwnedPacks(), packs + 1);
    m_game.Wait(album, std::to_string(packs + 1));
}

TEST_F(Albums, APurchaseBringsPacksAndABooster)
{
    // The campaign has to be there before the game starts, for the client to find it in its first
    // lobby. It sells two packs of rarity 4 together with a booster, so the number on the button
    // goes from 3 to 5.
    m_server.AddCampaign("packs", Json::Parse(R"({"zones": {"packs": {
        "tId": "S1", "lon": "H1", "src": "Banners/starter-purse.bundle", "acn": {"id": 2, "vas": [{"vae": "packs", "ePId": "com.vantrellgames.marrowfell.0.99_packs_1"}]},
        "dCt": {"cot": [{"gLt": [{"gTe": "K", "cMRy": 4, "quy": 2, "cQy": 5, "qCMRy": 1}, {"gTe": "CB", "id": 3, "quy": 1}], "cot": "0.99"}]}}}})"));
    StartWithCards();
    m_game.Wait(album, "3");
    m_game.Click("StarterPurse/ActionButton");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    Save("received");
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Wait(album, "5");
    // Less than a minute is left, so a wait of 80 seconds is enough to see the booster end.
    m_game.Wait("LobbyActiveBooster/Booster/Timer", "00:00:*");
    Save("booster");
    m_game.WaitGone("LobbyActiveBooster/Booster", 80);
    // The same offer is also shown beside the album, where it is bought a second time.
    Open();
    m_game.Wait("Offer/AlbumPack/PackText", "5 cards*1 with*");
    Save("offer-beside-album");
    m_game.Click("Offer/AlbumPack/ActionButton");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Click("PacksButton");
    m_game.Wait("Piles/Pack4/Count", "3");
}

TEST_F(Albums, TablesHaveSpaceForAllKindsOfTheirPacks)
{
    Start();
    const auto row = engine::Template::Make("albums/TablePacks");
    // The row of icons on a table is a fixed template and does not grow. A table with more kinds
    // of packs than icons would leave some out without any error.
    const size_t icons = row->GetAllBelow<cardGames::CollectibleCardView>(true).size();
    constexpr size_t ofWildBoost = 1;
    // Every table in the server's data is checked, so a new kind of pack added there fails here
    // first. One place more is needed for the pack of the wild boost.
    for (const Json& tables : server::ReadData("albums.json")["tables"])
        EXPECT_GE(icons, tables["packs"].Count() + ofWildBoost) << tables.Write();
}

TEST_F(Albums, TheNextBoosterFollowsOneThatRanOutDuringAMatch)
{
    // The first booster lasts one minute and the second thirty. They follow each other, so the
    // second may begin only when the first has ended.
    StartWithCards({}, R"([{"gTe": "CB", "id": 3, "quy": 1}, {"gTe": "CB", "id": 1, "quy": 30}])");
    m_game.Wait("Table1/Strip/Packs/RarityMania");
    Save("boosted-tables");
    m_player.Join(table, {.firstMover = server::North});
    m_player.WaitForTurn();
    // The minute passes at the table, where the lobby cannot see the booster run out. On the way
    // back it has to show the second one and no trace of the first.
    m_game.Run(60);
    EndMatch();
    BackToLobby();
    m_game.Wait("Table1/Strip/Packs/CardBoom");
    EXPECT_FALSE(m_game.IsVisible("Table1/Strip/Packs/RarityMania"));
}

TEST_F(Albums, ABoosterThatTheServerDidNotTellIsAskedForInTheNextLobby)
{
    // Asks for the controller at each call. A pointer kept from here would be older than the
    // restarts that follow.
    const auto albums = [] { return cardGames::CardGamesCollectiblesController::Instance(); };
    StartWithCards({}, R"([{"gTe": "CB", "id": 3, "quy": 60}])");
    // Spoils the one request that would have told of the booster. It must stand before the
    // restart, because the client asks while it starts.
    Refuse("getInGameConfigurations");
    m_game.Restart();
    WaitForLobby();
    Open(); // This reads the albums, but not the boosters.
    Close();
    EXPECT_FALSE(albums()->ActiveBooster());
    // Stands for a return to the lobby without playing a match. The client uses that moment to ask
    // again for what it is missing.
    cardGames::LobbyLife::LobbyShown.Raise(false);
    m_game.Run(1);
    EXPECT_TRUE(albums()->ActiveBooster());
}

TEST_F(Albums, APackHoldsBallsForBingo)
{
    // One pack holds two balls. Its pile shows "1", the number of packs with balls, and the opened
    // pack shows "+2", the balls themselves.
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 3, "balls": 2}])", {.level = 18, .features = {"bingo"}});
    m_game.Wait("Buttons/Bingo");
    const auto bingo = rummy::BingoService::Instance()->Controller();
    const int balls = bingo->BingoItemsCount();
    Open();
    m_game.Click("PacksButton");
    m_game.Wait("Piles/Pack3/Bingo/Count", "1");
    EXPECT_FALSE(m_game.IsVisible("Piles/Pack2/Bingo"));
    Save("bingo-packs");
    OpenPack(3);
    // While the reward is on the screen, the button that leads to bingo is hidden. It comes once
    // the reward has gone.
    EXPECT_FALSE(m_game.IsVisible("Packs/Bingo"));
    m_game.Wait("Packs/BingoReward/Text", "+2");
    Save("bingo-reward", 0.6);
    // The balls are credited by the time the reward is shown, so a player who leaves now does not
    // lose them.
    EXPECT_EQ(bingo->BingoItemsCount(), balls + 2);
    m_game.Wait("Packs/Message", 20);
    EXPECT_FALSE(m_game.IsVisible("Packs/BingoReward"));
    EXPECT_FALSE(m_game.IsVisible("Piles/Pack3/Bingo"));
    m_game.Click("Packs/Bingo");
    m_game.Wait("BingoPopup");
    // Bingo takes the place of the album and does not open on top of it.
    EXPECT_FALSE(m_game.IsVisible("CollectiblesPopup"));
}

// The first set lacks one card and the other fifteen have been collected. The pack that brings the
// card therefore pays one set's prize and then the album's, and a later pack pays neither again.
TEST_F(Albums, APackThatCompletesTheAlbumPaysBothPrizesOnce)
{
    // The last card has one star, and the server prefers cards that the player lacks.
    StartWithCards([](Json& record) { SetCards(record, "0" + std::string(159, '1')); },
                   R"([{"gTe": "K", "cMRy": 1, "quy": 12}])");
    const int64_t coins = Account().coins;
    Open();
    m_game.Click("PacksButton");
    // Which pack brings the card is open, so the loop asks the server after each one. The message
    // shows that the pack before has been dealt with and the next one can be clicked.
    while (Present()["state"].Text() == "I") {
        m_game.Wait("Packs/Message", 20);
        OpenPack(1);
    }
    Save("last-card", 1.5);
    CollectSetPrize();
    // The album's prize holds more than coins, so only its coins are taken for the sum below.
    const int64_t forTheAlbum = server::CoinsIn(server::ReadData("albums.json")["prizes"]["album"]);
    m_game.Wait("Award/Title", "The album is complete!", 20);
    Save("album-prize", 1.6);
    m_game.Click("Award/Collect");
    m_game.Wait("CometOverlay");
    Save("album-prize-flight", 0.6);
    m_game.WaitGone("Award/Title", 20);
    m_game.Run(3);
    // Start, first set and album, each once. The other sets were marked as collected and must add
    // nothing.
    ExpectCoins(coins + PrizeOfSet(0) + forTheAlbum);

    // Turns the album's state in the answer from collected back to waiting, as an answer would say
    // that was made before the prize was claimed. The text "aSe":"A" has nine characters.
    const auto callComplete = [](std::string reply) {
        return reply.replace(reply.find(R"("aSe":"A")"), 9, R"("aSe":"C")");
    };
    m_server.Inject({.where = "/services/collectibles/openPack", .change = callComplete});
    OpenPack(1);
    m_game.Wait("Packs/Message", 20);
    EXPECT_FALSE(m_game.IsVisible("Award/Title")) << "its prize was collected";
    // The page of packs may have closed by itself, so its button is used only if it is there.
    if (m_game.IsVisible("Packs/Close"))
        m_game.Click("Packs/Close");
    m_game.Wait("Reactivation/Panel", 10);
    m_game.Click("CloseReactivation");
    Save("complete");
    EXPECT_EQ(Present()["sets"].Text(), std::string(16, 'A'));
}

// The player claims the album's prize, leaves before the answer comes, and does the same once
// more. Two claims are under way, and only one may count.
TEST_F(Albums, APrizeThatComesLateIsCreditedOnce)
{
    StartWithCards([](Json& record) {
        SetCards(record, std::string(160, '1'), 'A');
        // SetCards has marked the sets and the album as collected. Putting the album back to 'C'
        // leaves exactly one prize open, the album's.
        record.Set("albums", Json::Array({Json(record["albums"][size_t(0)]).Set("state", "C")}));
    });
    // Only the first claim is held back for twelve seconds. The second one is answered at once and
    // so overtakes it.
    m_server.Inject({.where = "/services/collectibles/claimAlbumGoods", .delay = std::chrono::seconds(12)});
    for (int i = 0; i < 2; ++i) {
        m_game.Click(album);
        m_game.Wait("Award/Title", "The album is complete!", 20);
        m_game.Click("Award/Collect");
        m_game.Run(1);
        m_game.Key(Key::Back);
        m_game.Run(1);
    }
    // Long enough for the delayed answer to arrive. A balance compared earlier would miss a second
    // credit.
    m_game.Run(10);
    EXPECT_GT(Account().gems, 50);
    ExpectBalancesOfServer();
}

// The album's prize includes a deck of cards with an opening of its own. If the answer comes
// during a match, the goods and the deck have to wait for the lobby.
TEST_F(Albums, TheDeckOfALatePrizeDoesNotCoverTheCards)
{
    StartWithCards([](Json& record) {
        SetCards(record, std::string(160, '1'), 'A');
        record.Set("albums", Json::Array({Json(record["albums"][size_t(0)]).Set("state", "C")}));
    });
    m_server.Inject({.where = "/services/collectibles/claimAlbumGoods", .delay = std::chrono::seconds(12)});
    Open();
    m_game.Click("Award/Collect");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    Join(110);
    // The answer comes within these seconds, while the player is at the table.
    m_game.Run(12);
    EXPECT_GT(Account().gems, 50);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    // What was held back comes now, in order: first the goods, and after they are closed, the
    // deck.
    m_game.Wait("GoodsReceivedPopup", 20);
    m_game.Key(Key::Back);
    m_game.Wait("NewDeckOpeningPopup", 5);
}

TEST_F(Albums, ACollectedSetBringsAnOfferOfPacks)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C'); });
    const size_t packs = OwnedPacks();
    Open();
    CollectSetPrize();
    m_game.WaitGone("Award/Title", 20);
    // The offer comes when the album is left, not over the award.
    m_game.Click("Screen/Back");
    m_game.Wait("AlbumPacks/Item_3");
    Save("offer");
    m_game.Click("AlbumPacks/Item_3/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    // The third item brings four packs, which the server has to own before the offer counts as
    // paid.
    EXPECT_EQ(OwnedPacks(), packs + 4);
}

// Each collected set calls for an offer. Two in one visit must still give a single one.
TEST_F(Albums, TwoSetsCollectedInOneVisitBringOneOffer)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(20, '1') + std::string(140, '0'), 'C'); });
    Open();
    CollectSetPrize(0);
    CollectSetPrize(1);
    m_game.WaitGone("Award/Title", 20);
    m_game.Click("Screen/Back");
    m_game.Wait("AlbumPacks/Item_3");
    m_game.Click("AlbumPacks/closeBtn");
    m_game.WaitGone("AlbumPacks");
    // Time for a second offer to appear, if one were waiting behind the first.
    m_game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Albums, ACompleteAlbumBringsNoOfferOfPacks)
{
    // One set's prize waits, and the wild card completes the last set after it has been collected.
    const auto fill = [](Json& record) {
        // The first set lacks card 1, the second waits with its prize, and the other fourteen are
        // collected: "IC" and fourteen times "A". SetCards alone cannot make this mixture, so the
        // states are replaced afterwards.
        SetCards(record, "0" + std::string(159, '1'));
        Json present = record["albums"][size_t(0)];
        record.Set("albums", Json::Array({present.Set("sets", "IC" + std::string(14, 'A'))}));
    };
    StartWithCards(fill, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    // Index 1 is the second set. Collecting it would bring an offer, were the album not complete
    // before the player leaves.
    CollectSetPrize(1);
    m_game.WaitGone("Award/Title", 20);
    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Wait("WildHeader/Title");
    // Puts the wild card in the place of the only missing card, which completes the first set and
    // with it the album.
    m_game.Click("Sets/Set1");
    m_game.Click("Cards/Card1/Swap");
    m_game.Click("Swap/Question/Confirm");
    CollectSetPrize(0);
    m_game.Wait("Award/Title", "The album is complete!", 20);
    m_game.Click("Award/Collect");
    m_game.WaitGone("Award/Title", 20);
    m_game.Click("Screen/Back"); // to the sets
    m_game.Wait("Album/Sets");
    Close();
    m_game.Click("NewDeckOpeningPopup/Open/Button"); // It is a part of the prize.
    m_game.Click("NewDeckOpeningPopup/Continue/Button");
    m_game.Wait("CardDeckSelectionPopup");
    m_game.Key(Key::Back);
    m_game.Run(2);
    // Packs are of no use to a complete album, so nothing may follow the deck.
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Albums, TheOfferAfterALatePrizeDoesNotCoverTheCards)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C'); });
    Open();
    // Four seconds are enough to leave the album and sit down at a table before the answer is
    // there.
    m_server.Inject({.where = "/services/collectibles/claimSetGoods", .delay = std::chrono::seconds(4)});
    CollectSetPrize();
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    m_player.Join(110, {.firstMover = server::North});
    m_game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

// An offer that is due when the album closes must not appear if the album closes because the
// session has ended.
TEST_F(Albums, TheOfferAfterASetDoesNotCoverTheSignIn)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C'); });
    Open();
    CollectSetPrize();
    m_game.WaitGone("Award/Title", 20);
    m_game.Minimise();
    // 400 seconds in the background are longer than the session lasts, so the player has to sign
    // in again.
    m_game.Skip(400); // The session ends.
    m_game.Restore();
    m_game.WaitGone("CollectiblesPopup");
    // A short look, taken before the sign-in is over, since that is when the offer would be in the
    // way.
    m_game.Run(0.2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Albums, TheGiftFillsOpensAndRises)
{
    StartWithCards([](Json& record) {
        // A gift costs 60 stars, so 59 leave it one short and no gift can be chosen. The one point
        // brings the gift's next level within reach of a single gift.
        record.Set("stars", 59);
        Json gift = record["gift"];
        record.Set("gift", gift.Set("points", 1));
    });
    Open();
    m_game.Click("GiftBox");
    m_game.Wait("Gift/Panel/Title", "A card that you already have brings stars");
    EXPECT_FALSE(m_game.CanClick("Panel/Gift2"));
    Save("filling");
    m_game.Key(Key::Back);
    Close();

    // 200 stars pay for the gift. The points from before are still in the record.
    Change([](Json& record) { record.Set("stars", 200); });
    m_game.Restart();
    WaitForLobby();
    Open();
    m_game.Wait("GiftBox/Count", "1");
    m_game.Click("GiftBox");
    m_game.Wait("Gift/Panel/Title", "Choose a gift");
    m_game.Click("Panel/Gift2");
    m_game.Run(1.2);
    m_game.Screenshot("opening");
    m_game.Wait("Gift/Panel/Collect");
    Save("revealed", 1.5);
    m_game.Click("Gift/Panel/Collect");
    m_game.Wait("LevelUp/Level", "Gift level 2");
    Save("level-up");
    m_game.WaitGone("LevelUp/Level");
    // The box has to be waited for after each gift, even though 140 stars would pay for two more.
    m_game.Wait("Gift/Panel/Title", "The next gifts come in");
    m_game.Wait("Gift/Panel/Timer", "03:59:*");
    Save("cooldown");
    // Compares the client's coins with the server's, because a gift may bring coins and the amount
    // is not known here.
    ExpectCoins(Account().coins);
    // 200 stars less the 60 that the gift costs.
    EXPECT_EQ(Record()["stars"].Int(), 140);
    // The waiting time is four hours, as the timer that starts at 03:59 shows. Afterwards the
    // stars that are left allow the next choice.
    m_game.Skip(4 * hour);
    m_game.Wait("Gift/Panel/Title", "Choose a gift", 5);
}

// A pack's answer also tells the number of stars. If it comes after a gift has been opened, it
// must not put back the 60 stars that were spent meanwhile.
TEST_F(Albums, APackThatOpensLateDoesNotBringTheStarsOfAGiftBack)
{
    StartWithCards([](Json& record) { record.Set("stars", 100); });
    // Eight seconds give time to leave, come back and open a gift. The ten seconds further down
    // let the pack's answer arrive after all that.
    m_server.Inject({.where = "/services/collectibles/openPack", .travel = std::chrono::seconds(8)});
    Open();
    m_game.Click("PacksButton");
    m_game.Click("Piles/Pack1");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    Open();
    m_game.Click("GiftBox");
    m_game.Click("Panel/Gift1");
    m_game.Run(10);
    EXPECT_EQ(cardGames::CardGamesCollectiblesController::Instance()->GetCurrentAlbum()->disposedStars,
              Record()["stars"].Int());
}

// Leads through the whole exchange: choose the wild card, a set and a card, and confirm. On the
// way it tries a step back and a card that is too good.
TEST_F(Albums, AWildCardBecomesTheChosenCard)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    m_game.Wait("Sill/WildCard/Timer", "3 days");
    m_game.Click("Sill/WildCard");
    Save("wild-cards");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Wait("WildHeader/Title");
    Save("choose-a-set");
    m_game.Key(Key::Back); // It leads back to the other wild cards.
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Wait("WildHeader/Title");
    m_game.Click("Sets/Set13");
    m_game.Wait("Set/Title", "Weather");
    Save("choose-a-card");
    // The tenth card has more than the four stars of this wild card, so the click explains why and
    // asks nothing.
    m_game.Click("Cards/Card10/Swap");
    m_game.Wait("Card10/Swap/Tooltip", "This card has more stars than your wild card.");
    m_game.Click("Card10/Swap/Tooltip");
    m_game.Click("Cards/Card6/Swap");
    m_game.Wait("Swap/Question/Name", "Frost, 4 stars");
    Save("question");
    m_game.Click("Swap/Question/Confirm");
    for (int i = 1; i <= 4; ++i)
        Save("swap-" + std::to_string(i), 1.1);
    m_game.WaitGone("Swap/Flight");
    m_game.Wait("Set/Title", "Weather");
    Save("swapped");
    // Set 13 begins at (13 - 1) * 10 = 120. Its digits were "1101001000", and the sixth has become
    // 1.
    EXPECT_EQ(Present()["cards"].Text().substr(120, 10), "1101011000");
    // The wild card was an entry among the goods like a pack. It is used up, and the three packs
    // are untouched.
    EXPECT_EQ(OwnedPacks(), 3u);
}

TEST_F(Albums, NoCardIsChosenWhileThePageTurns)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Click("Sets/Set2");
    // The place is noted while the page stands still. A press on that bare point reaches whatever
    // lies there during the turn, which a click by name would not show.
    const engine::Vector2 card = m_game.MiddleOf("Cards/Card3/Swap");
    m_game.Click("Set/Next");
    m_game.Press(card);
    m_game.Release();
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("Swap/Question"));
    // After the turn the same card can be chosen, so the press before was refused only because of
    // the movement.
    m_game.Click("Cards/Card3/Swap");
    m_game.Wait("Swap/Question");
}

TEST_F(Albums, AGiftThatThePlayerDidNotWaitForIsShown)
{
    // Opens a gift whose answer takes twelve seconds and leaves at once. The list of received
    // requests is emptied first, so that a count made later covers only the requests from this
    // visit on.
    const auto leave = [this] {
        Open();
        m_game.Click("GiftBox");
        m_server.TakeReceived();
        m_server.Inject({.where = "/services/collectibles/openGift", .delay = std::chrono::seconds(12)});
        m_game.Click("Panel/Gift2");
        m_game.Click("[Leave]");
        m_game.WaitGone("CollectiblesPopup");
    };
    StartWithCards([](Json& record) { record.Set("stars", 200); });
    leave();
    // The player is in the lobby when the gift arrives, and is told there.
    m_game.Wait("GoodsReceivedPopup");
    Save("told");
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsReceivedPopup");

    // Ends the waiting time that the first gift has started and gives back the stars. Otherwise no
    // second gift could be chosen.
    Change([](Json& record) {
        Json gift = record["gift"];
        record.Set("stars", 200).Set("gift", gift.Set("until", 0));
    });
    m_game.Restart();
    WaitForLobby();
    leave();
    // This time the player is back before the answer. The gift is shown in its usual place.
    Open();
    m_game.Click("GiftBox");
    m_game.Click("Panel/Gift2");
    m_game.Wait("Gift/Panel/Collect");
    Save("shown", 1.5);
    const auto received = m_server.TakeReceived();
    // One request for two clicks: the second click has joined the request that was still under way
    // and has not spent another gift.
    EXPECT_EQ(
        std::ranges::count(received, "/services/collectibles/openGift", &server::LocalServer::Received::path),
        1);
}

TEST_F(Albums, TheGiftCountsDownAfterALookAtAWildCard)
{
    // The minute counts from here and not from the opening of the album, so starting the game
    // takes a part of it.
    const Json gift =
        Json::Object({{"level", 1}, {"points", 0}, {"until", engine::Clock::UnixSeconds() + 60}});
    StartWithCards([&](Json& record) { record.Set("stars", 100).Set("gift", gift); },
                   R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Wait("WildHeader/Title");
    m_game.Key(Key::Back);
    m_game.Run(1);
    m_game.Key(Key::Back);
    // Looking at a wild card hides the box for a while. Its countdown must go on and free the gift
    // when the minute is over.
    m_game.Wait("Sill/GiftBox", "Gift", 70);
}

TEST_F(Albums, TheTuneOfAWildCardEndsWithItsAlbum)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Wait("WildHeader/Title");
    EXPECT_TRUE(IsHeard("wildcard-music"));
    // The album is closed by the end of the session here and not by the player. Its music has to
    // stop on that way too.
    m_game.Sleep(400); // The session ends.
    m_game.WaitGone("CollectiblesPopup");
    WaitForLobby();
    EXPECT_FALSE(IsHeard("wildcard-music"));
}

TEST_F(Albums, AWildCardWithoutAMissingCardBecomesStarsAndAnotherOneExpires)
{
    // Only the last card is missing, and it has more stars than a wild card of four. Three of
    // these wild cards have nothing to become, and the one of rarity 5 is kept to see it expire.
    StartWithCards([](Json& record) { SetCards(record, std::string(159, '1') + "0"); },
                   R"([{"gTe": "K", "cMRy": 4, "iJr": 1}, {"gTe": "K", "cMRy": 4, "iJr": 1},
                       {"gTe": "K", "cMRy": 4, "iJr": 1}, {"gTe": "K", "cMRy": 5, "iJr": 1}])");
    Open();
    // Three ways to go on while the tooltip is open: a click on itself, on a set and on the arrow.
    // Each has to close it within a second. The order counts, because the arrow exists only on the
    // page that the second click opens.
    for (const char* leadsOn : {"GiftBox/Tooltip", "Sets/Set2", "Set/Next"}) {
        m_game.Click("Sill/WildCard");
        EXPECT_FALSE(m_game.CanClick("WildCards/Panel/Wild6"));
        m_game.Click("WildCards/Panel/Wild4");
        m_game.Wait("GiftBox/Tooltip", "*turned into 20 stars*");
        // In the last round a set's page is open, and the picture is wanted only of the album.
        if (!m_game.IsVisible("Set/Title"))
            Save("stars");
        m_game.Click(leadsOn);
        m_game.WaitGone("GiftBox/Tooltip", 1);
    }
    // Three wild cards at 20 stars each.
    EXPECT_EQ(Record()["stars"].Int(), 60);

    // A wild card lasts three days. Coming back after 72 hours less a minute leaves one minute to
    // watch it expire.
    ComeBackAfter(72 * hour - 60);
    Open();
    m_game.Click("Sill/WildCard");
    // The hint on how to get a wild card shows only to a player without one, and the last is still
    // valid.
    EXPECT_FALSE(m_game.IsVisible("WildCards/Panel/HowToGetOne"));
    m_game.Wait("Wild5/Tooltip", "This wild card has expired.", 60);
    Save("expired");
    EXPECT_TRUE(m_game.IsVisible("WildCards/Panel/HowToGetOne"));
}

TEST_F(Albums, TheButtonNoLongerCountsAWildCardThatHasExpired)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    ComeBackAfter(72 * hour - 60);
    Open();
    Close();
    // Three packs and the wild card. When the minute is over the number has to fall by itself,
    // without another visit to the album.
    m_game.Wait(album, "4");
    m_game.Wait(album, "3", 70);
}

TEST_F(Albums, AWildCardExpiresWhileThePlayerChoosesItsCard)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    ComeBackAfter(72 * hour - 60);
    Open();
    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Click("Sets/Set13");
    m_game.Click("Cards/Card6/Swap");
    m_game.Wait("Swap/Question/Name");
    // The remaining minute runs out while the question is open, so the confirmation comes too
    // late.
    m_game.Run(60);
    m_game.Click("Swap/Question/Confirm");
    m_game.Wait("MessagePopup", "This wild card has expired.");
    Save("expired");
    m_game.Click("MessagePopup/OK");
    // With the card gone there is nothing left to choose, and the album returns to its ordinary
    // page.
    m_game.WaitGone("WildHeader");
    m_game.Wait("Sill/PacksButton");
}

TEST_F(Albums, ACompleteAlbumOffersAnEarlierOne)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(160, '1')); });
    Open();
    m_game.Wait("Reactivation/Album2");
    Save("offers", 1.5);
    m_game.Click("CloseReactivation");
    m_game.Click("Sill/Archive");
    m_game.Wait("AlbumsArchivePopup");
    m_game.Run(1); // Meanwhile the list of albums is read again.
    m_game.Key(Key::Back);
    m_game.Wait("Sill/PacksButton");
    Close();

    Open();
    // The first attempt is refused and can be repeated. The second is carried out but answered as
    // done before, which has to open the album like any success.
    Refuse("assignReactivatedAlbum");
    m_game.Click("Reactivation/Album1/Open");
    m_game.Wait("MessagePopup", "The album did not open*");
    m_game.Click("MessagePopup/[OK]");
    DoAndAnswerDoneBefore("assignReactivatedAlbum");
    m_game.Click("Reactivation/Album1/Open");
    // Asks the server's record, since the answer that the client got was not the ordinary one.
    m_game.WaitUntil([this] { return Record()["albums"].Count() == 2; }, "the earlier album");
    m_game.WaitGone("Reactivation/Panel");
    m_game.Wait("Title/Text", "The Fell Book");
    m_game.Run(1.5);
    // The earlier album is smaller, with four sets. The places for the others must not stay from
    // the album before.
    EXPECT_TRUE(m_game.IsVisible("Sets/Set4"));
    EXPECT_FALSE(m_game.IsVisible("Sets/Set5"));
    Save("earlier");
    m_game.Click("PacksButton/Tooltip");
    EXPECT_FALSE(m_game.IsVisible("PacksButton/Tooltip"));
}

// The album on display changes and its end with it. This must not be taken for the end of an
// album.
TEST_F(Albums, AnEarlierOneWithATimeOfItsOwnEndsNone)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(160, '1')); });
    // Gives the albums different ends by adding 9,999 seconds for each unit of "aBc": with 1 it is
    // 9,999 more, with 2 it is 19,998.
    ChangeEach("getAlbumsList", "aALt",
               [](Json album) { return album.Set("eDe", album["eDe"].Long() + album["aBc"].Int() * 9999); });
    Open();
    m_game.Click("Reactivation/Album1/Open");
    m_game.WaitGone("Reactivation/Panel");
    m_game.Wait("Title/Text", "The Fell Book");
    Close();
    // Makes the lobby check the albums again, which is when the message about an ended one would
    // come.
    cardGames::LobbyLife::LobbyShown.Raise(false);
    m_game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Albums, TheAlbumIsStillThereWhenItsArchiveFails)
{
    StartWithCards();
    Open();
    Refuse("getAlbumsArchive");
    // Three cut connections count as one failure, because the client repeats a cut request before
    // it troubles the player. Together with the refusal that makes the two rounds of the loop.
    m_server.Inject({.where = "/services/collectibles/getAlbumsArchive", .times = 3, .cut = true});
    for (int failure = 0; failure < 2; ++failure) {
        m_game.Click("Sill/Archive");
        m_game.Click("MessagePopup[The archive did not open*]/OK");
        m_game.Wait("Sill/PacksButton");
    }
    m_game.Click("Sill/Archive");
    m_game.Wait("AlbumsArchivePopup/Album1/Progress");
    // The archive has opened, but an album in it does not. After the message the player is back in
    // the present album.
    Refuse("getAlbumData");
    m_game.Click("AlbumsArchivePopup/Album1");
    m_game.Click("MessagePopup[The album did not open*]/OK");
    m_game.Wait("Sill/PacksButton");
    Close();
}

// A player who no longer wants to wait sits down at a table. Neither the album nor the message of
// its failure may then come up over the cards.
TEST_F(Albums, OneThatOpensLateDoesNotCoverTheCards)
{
    Start({.level = 15});
    Refuse("getAlbumData");
    m_game.Click(album);
    m_game.Click("MessagePopup/[OK]");
    for (const bool isRefused : {false, true}) { // the list of albums comes late, then the album
        SCOPED_TRACE(isRefused);
        constexpr auto delay = std::chrono::seconds(10);
        if (isRefused) {
            Refuse("getAlbumData", delay);
            Refuse("getAlbumData"); // The game asks again, because the buy-in has been paid since.
        } else {
            m_server.Inject({.where = "/services/collectibles/getAlbumsList", .delay = delay});
        }
        // The opening hangs on the delayed answer, and the notice offers to leave. The match is
        // joined within the ten seconds, so that the answer arrives there.
        m_game.Click(album);
        m_game.Click("WaitingNotice/Leave");
        Join(110);
        m_game.Run(12);
        EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
        EndMatch();
        m_game.Click("Controls/Lobby", 40);
        WaitForLobby();
    }
    // The failure from the last round was kept back during the match and is told in the lobby.
    m_game.Click("MessagePopup[The album did not open*]/OK");
}

TEST_F(Albums, AnEarlierOneThatOpensLateDoesNotCoverTheCards)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(160, '1')); });
    Open();
    m_server.Inject(
        {.where = "/services/collectibles/assignReactivatedAlbum", .delay = std::chrono::seconds(10)});
    m_game.Click("Reactivation/Album1/Open");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    Join(110);
    m_game.Run(10);
    EXPECT_FALSE(m_game.IsVisible("CollectiblesPopup"));
    // The server has opened the earlier album all the same. Only its appearance on the screen was
    // dropped.
    EXPECT_EQ(Record()["albums"].Count(), 2u);
}

// The album ends while it is open. Its prize is paid, the stars move on to the next album, and the
// old one goes to the archive.
TEST_F(Albums, TheNextAlbumBeginsWithoutARestart)
{
    StartWithCards([](Json& record) {
        SetCards(record, std::string(10, '1') + std::string(150, '0'), 'C');
        record.Set("stars", 70);
    });
    const int old = Present()["id"].Int();
    const int64_t coins = Account().coins;
    // The time is taken from the record's own end, so the player comes back thirty seconds before
    // it, whatever the season's length.
    const double left = double(Present()["end"].Long() - common::DateUtils::UnixTimestamp());
    ComeBackAfter(left - 30);
    Open();
    m_game.Wait("EndsIn/Text", "Ends in 00:00:*");
    m_game.Wait("GenericMessagePopup", "The next one is on its way*", 40);
    Save("end");
    m_game.Click("GenericMessagePopup/Regular");
    m_game.WaitGone("CollectiblesPopup");
    m_game.WaitGone("GenericMessagePopup");

    Open();
    // The new album has no cards yet, but the 70 stars have come along.
    m_game.Wait("Sets/Set1/Progress", "0/10");
    m_game.Wait("GiftBox/Stars", "70/60");
    // The new album's number is higher, so this is not the old one with its cards taken away.
    EXPECT_GT(Present()["id"].Int(), old);
    EXPECT_EQ(Account().coins, coins + PrizeOfSet(0))
        << "The album has collected its prize before it closed.";
    m_game.Click("Sill/Archive");
    m_game.Wait("AlbumsArchivePopup/Album2/Progress", "10/160");
    Save("archive");
    m_game.Click("AlbumsArchivePopup/Album2");
    m_game.Wait("EndsIn/Text", "It has ended");
    m_game.Run(1);
    // An archived album is only there to be looked at, so whatever would act on it is hidden.
    for (const char* part : {"PacksButton", "InfoButton", "Screen/Offer", "Sill/Prize"})
        EXPECT_FALSE(m_game.IsVisible(part)) << part;
    Save("archived");
}

// A prize, a pack and a gift are each broken off halfway. After coming back, each must be used up
// once on the server and not be offered again.
TEST_F(Albums, WhatIsInterruptedIsNeitherLostNorOfferedTwice)
{
    StartWithCards([](Json& record) {
        SetCards(record, "1111111111" + std::string(150, '0'), 'C');
        record.Set("stars", 100);
    });
    Open();
    CollectSetPrize();
    m_game.Run(0.2);
    // The program is killed before the award has finished. The server has the claim by then, as
    // the 'A' below shows.
    m_game.Restart(Exit::Kill);
    WaitForLobby();
    const int64_t coins = Account().coins;
    EXPECT_EQ(Present()["sets"].Text()[0], 'A');
    Open();
    EXPECT_FALSE(m_game.IsVisible("Award/Title"));

    m_game.Click("PacksButton");
    // Counted after the restart and before the opening, so exactly one pack has to be missing
    // later.
    const size_t packs = OwnedPacks();
    OpenPack(2);
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    Open();
    m_game.Click("PacksButton");
    m_game.Wait("Packs/Message");
    EXPECT_EQ(OwnedPacks(), packs - 1);
    // That was the only pack of its kind, so its pile can't be clicked any more.
    EXPECT_FALSE(m_game.CanClick("Piles/Pack2"));
    m_game.Click("Packs/Close");

    m_game.Click("GiftBox");
    m_game.Click("Panel/Gift1");
    m_game.Run(0.5);
    m_game.Key(Key::Back);
    Close();
    m_game.Run(2);
    // Whatever the gift brought, the client has to hold the same coins as the server although the
    // opening was not watched.
    ExpectCoins(Account().coins);
    EXPECT_GE(Account().coins, coins);
    Open();
    m_game.Click("GiftBox");
    m_game.Wait("Gift/Panel/Title", "The next gifts come in");
}

TEST_F(Albums, APrizeThatArrivesAfterTheAlbumHasClosedNoLongerMarksTheButton)
{
    StartWithCards([](Json& record) { SetCards(record, "1111111111" + std::string(150, '0'), 'C'); });
    Open();
    m_server.Inject({.where = "/services/collectibles/claimSetGoods", .delay = std::chrono::seconds(1)});
    CollectSetPrize();
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    // The claim is still unanswered, so the button marks a waiting prize at first. The mark has to
    // go when the answer comes, a second after the claim.
    m_game.Wait("Footer/AlbumButton/Prize", 0.5);
    m_game.WaitGone("Footer/AlbumButton/Prize", 2);
}

// Takes the requests in turn: each is refused once, the player gets a message that fits, and the
// same action then works.
TEST_F(Albums, TellThePlayerWhatFailsAndGoOn)
{
    StartWithCards([](Json& record) {
        SetCards(record, "1111111111" + std::string(150, '0'), 'C');
        record.Set("stars", 100);
    });
    // Closes the message and waits until it has gone, so that the next check does not find the old
    // one.
    const auto expectMessage = [this](const std::string& text) {
        m_game.Wait("MessagePopup", text);
        m_game.Click("MessagePopup/[OK]");
        m_game.WaitGone("MessagePopup");
    };
    Refuse("getAlbumData");
    m_game.Click(album);
    expectMessage("The album did not open*");
    Open();
    Refuse("claimSetGoods");
    m_game.Click("Award/Collect");
    expectMessage("The prize can't be collected now*");
    // After the failure the award can be closed without collecting. The prize stays and is offered
    // on the next visit.
    m_game.Click("Award/CloseButton");
    m_game.WaitGone("Award");
    Close();
    Open();
    m_game.Click("Award/Collect");
    m_game.WaitGone("Award/Title", 10);
    m_game.Click("PacksButton");
    Refuse("openPack");
    m_game.Click("Piles/Pack1");
    expectMessage("The pack can't be opened*");
    OpenPack(1);
    m_game.Wait("Packs/Message", 20);
    m_game.Click("Packs/Close");
    m_game.Click("GiftBox");
    Refuse("openGift");
    m_game.Click("Panel/Gift1");
    expectMessage("The gift can't be opened*");
    m_game.Click("Panel/Gift1");
    m_game.Wait("Gift/Panel/Collect");
}

// A set may have no prize, and the answer to an earlier claim may have been lost.
TEST_F(Albums, APrizeIsCollectedAlsoByAnAnswerThatBringsNothing)
{
    StartWithCards([](Json& record) { SetCards(record, "1111111111" + std::string(150, '0'), 'C'); });
    // Success without goods, and a failure with the number for what was done before. Both mean
    // that there is nothing more to collect, so the award has to go without a message.
    for (const char* answer : {R"("sts": "S", "sGs": null)", R"("sts": "F", "eNr": 802)"}) {
        SCOPED_TRACE(answer);
        // The arranged answer never reaches the server's record, where the prize still waits.
        // After a restart the second round therefore begins like the first.
        m_game.Restart();
        WaitForLobby();
        Open();
        m_server.Inject({.where = "/services/collectibles/claimSetGoods",
                         .reply = std::string(R"({"claimSetGoods": {)") + answer + "}}"});
        CollectSetPrize();
        m_game.WaitGone("Award/Title", 10);
        m_game.Run(1);
        EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
        EXPECT_FALSE(m_game.IsVisible("Award/Title"));
        // The client must not add the amount that the award has shown, as the server has paid
        // nothing.
        ExpectBalancesOfServer();
    }
}

TEST_F(Albums, WhatAnEarlierAttemptHasUsedIsGone)
{
    StartWithCards({}, R"([{"gTe": "K", "cMRy": 4, "iJr": 1}])");
    Open();
    m_game.Click("PacksButton");
    const std::string packs = m_game.Text("Piles/Pack1/Count");
    DoAndAnswerDoneBefore("openPack");
    m_game.Click("Piles/Pack1");
    m_game.Click("MessagePopup[The server has opened your last pack*]/OK");
    m_game.WaitGone("MessagePopup");
    // If the pack was the last of its kind the count has gone, so its text is read only while it
    // is visible. Otherwise it must differ from the one before.
    EXPECT_TRUE(!m_game.IsVisible("Piles/Pack1/Count") || m_game.Text("Piles/Pack1/Count") != packs);
    m_game.Click("Packs/Close");

    m_game.Click("Sill/WildCard");
    m_game.Click("WildCards/Panel/Wild4");
    m_game.Click("Sets/Set13");
    m_game.Click("Cards/Card6/Swap");
    DoAndAnswerDoneBefore("useJoker");
    m_game.Click("Swap/Question/Confirm");
    m_game.Click("MessagePopup[You have used this wild card*]/OK");
    m_game.WaitGone("WildHeader");
    // The server did exchange the card, in spite of its answer. The sixth card of set 13 is there.
    EXPECT_EQ(Present()["cards"].Text().substr(120, 10), "1101011000");
}

// A later attempt is a new one for the server.
TEST_F(Albums, WhatWasUsedWithoutAnAnswerIsNotOfferedAgain)
{
    StartWithCards([](Json& record) {
        SetCards(record, std::string(20, '1') + std::string(140, '0'), 'C');
        record.Set("stars", 100);
    });
    Open();
    // The first set's prize is paid, but the client hears of a failure. It must look at the
    // server's state again and go on to the second set, not offer the first one once more.
    DoAndRefuse("claimSetGoods", 2);
    m_game.Click("Award/Collect");
    m_game.Click("MessagePopup[The prize can't be collected*]/OK");
    m_game.Wait("Award/Name", "Fell Birds"); // the second set
    // A true refusal by contrast. This prize is still owed, and it comes back below when the packs
    // are closed.
    Refuse("claimSetGoods");
    m_game.Click("Award/Collect");
    m_game.Click("MessagePopup[The prize can't be collected*]/OK");
    m_game.Click("Award/CloseButton");
    m_game.Click("PacksButton");
    m_game.Wait("Piles/Pack1/Count", "2");
    DoAndRefuse("openPack", 2);
    m_game.Click("Piles/Pack1");
    m_game.Click("MessagePopup[The pack can't be opened*]/OK");
    // One pack was used although the client was told otherwise, so the pile goes from 2 to 1.
    m_game.Wait("Piles/Pack1/Count", "1");
    m_game.Click("Packs/Close");
    m_game.Wait("Award/Name", "Fell Birds");
    m_game.Click("Award/Collect");
    m_game.WaitGone("Award", 10);
    m_game.Click("GiftBox");
    DoAndRefuse("openGift", 2);
    m_game.Click("Panel/Gift1");
    m_game.Click("MessagePopup[The gift can't be opened*]/OK");
    // The gift was opened on the server too, and the waiting time has begun.
    m_game.Wait("Gift/Panel/Title", "The next gifts come in");
}

TEST_F(Albums, APackShowsTheCardsOfASetThatWasAddedMeanwhile)
{
    StartWithCards();
    m_server.Inject({.where = "/services/collectibles/getAlbumData",
                     .change = ChangeReply([](Json& reply) {
                         // The client gets to know only the first set, while packs can bring cards
                         // of all sixteen. An opened pack must still show its cards.
                         reply.Set("cSDa", Json::Array().Add(reply["cSDa"][size_t(0)]));
                     })});
    Open();
    m_game.Click("PacksButton");
    // The client reports that the numbers of sets do not match. That is expected here and must not
    // fail the test.
    m_game.IgnoreErrors("different counts");
    OpenPack(1);
    m_game.Run(1);
    EXPECT_NE(m_game.Text("Packs/Cards"), "");
}

TEST_F(Albums, APackWithASureAceLiesAmongTheBest)
{
    Start({.level = 15});
    // Turns the packs of rarity 2 into a rarity of 6, which has no pile of its own. They have to
    // be found in pile 5, the highest.
    ChangeEach("getAlbumData", "cPDa",
               [](Json pack) { return pack["mRy"].Int() == 2 ? pack.Set("mRy", 6) : pack; });
    // Takes the list "cCs" out of the answer as well. The opening must reach its end without it.
    m_server.Inject({.where = "/services/collectibles/openPack",
                     .change = ChangeReply([](Json& reply) { reply.Remove("cCs"); })});
    Open();
    m_game.Click("PacksButton");
    OpenPack(5);
    m_game.Wait("Packs/Message", 20);
    m_game.Click("Packs/Close");
    Close();
    Open();
    EXPECT_FALSE(m_game.IsVisible("PacksButton/Tooltip")) << "The player has cards now.";
}

TEST_F(Albums, ANewCardMarksOnlyItsOwnSetIfEachSetNumbersItsCardsAnew)
{
    Start({.level = 15});
    // Gives every set the card numbers 1 and 2. A search by number alone would find the new card
    // in each of the sets.
    ChangeEach("getAlbumData", "cSDa",
               [](Json set) { return set.Set("cDa", Json::Parse(R"([{"cId": 1}, {"cId": 2}])")); });
    Open();
    const auto albums = cardGames::CardGamesCollectiblesController::Instance();
    const auto present = albums->GetCurrentAlbum();
    // Marks one card of the first set directly in the client's model and lets the controller
    // refresh the album from it.
    present->sets[0].setCards[0].isNew = true;
    albums->GetAlbumForVisualUpdates(present);
    m_game.Run(1);
    EXPECT_TRUE(present->sets[0].HasNewCard());
    EXPECT_FALSE(present->sets[1].HasNewCard());
}

TEST_F(Albums, AnEndedOneStillPaysItsPrizes)
{
    StartWithCards([](Json& record) { SetCards(record, "1111111111" + std::string(150, '0'), 'C'); });
    const int64_t coins = Account().coins;
    const std::string end = R"("eDe":)" + std::to_string(Present()["end"].Long());
    // Puts a time that is long past in the place of the album's end. Both the list and the album's
    // data have to name it, or the client would have two different ends.
    const auto endAlbum = [end](std::string reply) {
        return reply.replace(reply.find(end), end.size(), R"("eDe":1700000000)");
    };
    for (const char* command : {"getAlbumsList", "getAlbumData"})
        m_server.Inject(
            {.where = std::string("/services/collectibles/") + command, .times = 99, .change = endAlbum});
    m_game.Restart();
    WaitForLobby();
    Open();
    EXPECT_EQ(m_game.Text("EndsIn/Text"), "It has ended");
    // Gives the client time to notice the end. The album must stay open with its award.
    m_game.Run(8);
    CollectSetPrize();
    m_game.WaitGone("Award/Title", 10);
    ExpectCoins(coins + PrizeOfSet(0));
    Close();
    m_game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "It takes no more packs.";
}

TEST_F(Albums, SetsThatTheServerHasNotOpenedAreLocked)
{
    StartWithCards();
    // Only the first four sets are open. The restart makes the client read the changed list.
    OpenSets(4);
    m_game.Restart();
    WaitForLobby();
    Open();
    Save("locked", 2);
    EXPECT_FALSE(m_game.CanClick("Sets/Set5"));
    m_game.Click("Sets/Set4");
    m_game.Wait("Set/Title");
    m_game.Wait("Set/Previous");
    // The fourth set is the last open one, so there is a way back but none onward.
    EXPECT_FALSE(m_game.IsVisible("Set/Next"));
}

TEST_F(Albums, ALargerOneShowsAllItsSetsAndCards)
{
    constexpr int sets = 26, cards = 14;
    StartWithCards();
    // Makes an album of 26 sets with 14 cards out of the server's 16 with 10, to see whether the
    // pages make room for them.
    const auto enlarge = [](const std::string& reply) {
        const Json whole = Json::Parse(reply);
        const Json album = whole["getAlbumData"];
        Json larger = Json::Array();
        for (int set = 0; set < sets; ++set) {
            // Sets 17 to 26 repeat the first ten: index 16 gives 0, and index 25 gives 9.
            Json its = album["cSDa"][size_t(set % 16)];
            Json more = its["cDa"];
            // Copies the cards from the beginning until there are 14. With ten cards the copy is
            // of card 0, with eleven of card 1, and so on. The new numbers do not meet each other:
            // the first set adds 1010 to 1013, the second 1024 to 1027.
            while (more.Count() < cards)
                more.Add(Json(more[more.Count() - 10]).Set("cId", 1000 + set * cards + int(more.Count())));
            larger.Add(its.Set("sId", set + 1).Set("cDa", more));
        }
        return Json(whole).Set("getAlbumData", Json(album).Set("cSDa", larger)).Write();
    };
    OpenSets(sets);
    m_server.Inject({.where = "/services/collectibles/getAlbumData", .times = 99, .change = enlarge});
    m_game.Restart();
    WaitForLobby();
    Open();
    Save("larger", 2);
    // Counts the visible children of a page and checks that the middle of the named part of each
    // lies inside the book. The count shows that none is missing, the middle that none has been
    // pushed out.
    const auto inSight = [this](const char* path, const char* part) {
        const engine::Rect frame = engine::Screen::BoundsOf(*m_game.Find("CollectiblesPopup/Book"));
        int shown = 0;
        for (const auto& child : m_game.Find(path)->Children())
            if (child->IsShown()) {
                const engine::Rect place = engine::Screen::BoundsOf(*child->Need(part));
                EXPECT_TRUE(frame.Contains(place.Centre())) << path << shown;
                ++shown;
            }
        return shown;
    };
    EXPECT_EQ(inSight("Album/Sets", "Icon"), sets);
    m_game.Click("Sets/Set2");
    m_game.Wait("Set/Title");
    Save("larger-set", 2);
    EXPECT_EQ(inSight("Set/Cards", "Art"), cards);
}

TEST_F(Albums, APackThatHasOpenedWithoutAnAnswerIsToldLater)
{
    m_game.IgnoreErrors("Cannot parse response");
    StartWithCards([](Json&) {});
    Open();
    m_game.Click("PacksButton");
    const std::string openPack = "/services/collectibles/openPack";
    // The server opens the pack, but its answer cannot be read. Three times, so that the client's
    // repeated attempts fail too and it can only say that the pack may have opened.
    m_server.Inject({.where = openPack, .times = 3, .change = [](const std::string&) { return "{"; }});
    m_game.Click("Piles/Pack1");
    m_game.Click("MessagePopup[*it may have worked*]/OK");
    m_game.WaitGone("MessagePopup");
    m_game.Click("Packs/Close");
    Close();
    // Later the client learns what happened and tells it in the lobby, without the player asking.
    m_game.Wait("MessagePopup", "The server has opened your last pack*", 30);
}

TEST_F(Albums, AnAlbumThatTheServerDoesNotKnowIsLookedForAgain)
{
    m_game.IgnoreErrors("Cannot use the bundle");
    Start({.level = 15});
    for (const char* field : {R"("aId":)", R"("cAIx":)"}) { // the album's number, and that of its art
        SCOPED_TRACE(field);
        const auto change = [field](std::string list) {
            // Puts a 9 in front of the number, so that 12 becomes 912, which the server does not
            // know. The change holds for one list, and the next opening gets a correct one.
            return list.insert(list.find(field) + std::string_view(field).size(), "9");
        };
        m_server.Inject({.where = "/services/collectibles/getAlbumsList", .change = change});
        m_game.Restart();
        WaitForLobby();
        m_game.Click(album);
        m_game.Wait("Message");
        m_game.Key(Key::Back);
        m_game.WaitGone("Message");
        // Opens only if the client has dropped the wrong list and asked for it again.
        Open();
    }
}

TEST_F(Albums, TheNextPlayerHasOneAlthoughTheFormerOnesIsOnItsWay)
{
    Start({.level = 15});
    // The list for the first player is under way for twelve seconds. It arrives when another
    // player has signed in, and must not be taken for theirs.
    m_server.Inject({.where = "/services/collectibles/getAlbumsList", .travel = std::chrono::seconds(12)});
    m_game.Restart();
    WaitForLobby();
    m_server.CreateAccount(Account().device, {.level = 15});
    // The device would still lead to the former account. Without its identities the next sign-in
    // finds the new one.
    m_server.Change(app::Driver::playerId, [](server::Player& former) { former.identities.clear(); });
    rummy::LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    // Longer than the twelve seconds, so the old answer has come in before the album is opened.
    m_game.Run(15);
    Open();
}

TEST_F(Albums, ADeviceWhoseDateIsAheadEndsNone)
{
    Start({.level = 15});
    // One year ahead, in milliseconds. The LL keeps the product, about 31.5 billion, from
    // overflowing an int.
    engine::Clock::SetWall(engine::Clock::UnixMilliseconds() + 365 * 24 * 3'600'000LL);
    rummy::StartupChain::Instance()->ShowWelcomeOverlay();
    WaitForLobby();
    m_server.TakeReceived();
    m_game.Run(100);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    // By its own clock the client believes that the album is over, while the server still names
    // the same one. It asks again, but at most eight times in the 100 seconds.
    EXPECT_LE(std::ranges::count(m_server.TakeReceived(), "/services/collectibles/getAlbumsList",
                                 &server::LocalServer::Received::path),
              8)
        << "The pauses between the questions grow.";
}

TEST_F(Albums, AnEndIsToldOnce)
{
    StartBeforeTheEnd(60);
    m_game.Wait("MessagePopup", "*album has ended, and another one is open.", 70);
    m_game.Click("MessagePopup/[OK]");
    // Long enough for the client to check the albums again. The end that was told must not come up
    // once more.
    m_game.Run(100);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Albums, AnEndIsToldToWhoWasAway)
{
    StartBeforeTheEnd(3600);
    // The end lies in the middle of the absence: one hour before it at the start, one hour after
    // it at the return.
    ComeBackAfter(7200);
    m_game.Wait("MessagePopup", "*album has ended, and another one is open.");
    m_game.Click("MessagePopup/[OK]");
    ComeBackAfter(3600);
    m_game.Run(5);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "it was told";
}

TEST_F(Albums, AnEndThatIsPutOffIsNotTold)
{
    StartBeforeTheEnd(7200);
    const int64_t end = engine::Clock::UnixSeconds() + 7200;
    const auto putOff = [end](std::string list) {
        // The key with its colon has six characters, so the number begins right after them. Of the
        // calculated end only the number of digits is used for the cut, and the new end is a day
        // later.
        const size_t place = list.find(R"("eDe":)") + 6;
        return list.replace(place, std::to_string(end).size(), std::to_string(end + 24 * 3600));
    };
    m_server.Inject({.where = "/services/collectibles/getAlbumsList", .times = 99, .change = putOff});
    // The return makes the client read the list again. It finds another end than the one it
    // remembers, and must not conclude that the album is over.
    ComeBackAfter(3600);
    m_game.Run(5);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

// During the search for an opponent, or during the match.
class AlbumsEnd : public Albums, public testing::WithParamInterface<int> {};
// The seconds that are left when the player goes to the table.
INSTANTIATE_TEST_SUITE_P(SecondsBefore, AlbumsEnd, testing::Values(5, 30));

TEST_P(AlbumsEnd, IsToldOnceAfterTheMatch)
{
    StartBeforeTheEnd(GetParam());
    Join(table);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    // Passes the end by five seconds with either value. The message has to wait until the player
    // is back in the lobby.
    m_game.Run(GetParam() + 5);
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    m_game.Wait("MessagePopup", "*album has ended, and another one is open*");
    m_game.Click("MessagePopup/OK");
    m_game.Run(5);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    // The message promises another album, so it has to open, and with packs.
    Open();
    EXPECT_TRUE(m_game.CanClick("PacksButton"));
}

TEST_F(Albums, WithoutAnEndAreOnlyAnnounced)
{
    Start({.level = 15});
    // An album with a number but no end. The client may only announce it, and must not take the
    // missing end for one that has passed.
    m_server.Inject({.where = "/services/collectibles/getAlbumsList",
                     .times = 99,
                     .reply = R"({"getAlbumsList": {"sts": "S", "aALt": [{"aId": 1, "cAIx": 1}]}})"});
    m_game.Restart();
    m_game.Wait("AlbumButton/ComingSoon");
    m_game.Run(5);
    m_game.Screenshot("announced");
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "nothing has ended";
    EXPECT_FALSE(m_game.CanClick(album));
}

TEST_F(Albums, AnAnnouncedOneIsNotCalledOpen)
{
    StartBeforeTheEnd(60);
    // The only album in the list is one without an end, so the message has to say that it comes
    // soon and not that it is open.
    m_server.Inject({.where = "/services/collectibles/getAlbumsList",
                     .times = 99,
                     .reply = R"({"getAlbumsList": {"sts": "S", "aALt": [{"aId": 999, "cAIx": 1}]}})"});
    m_game.Wait("MessagePopup", "*album has ended. Another one comes soon.", 70);
}

TEST_F(Albums, OneThatTheServerEndsEarlyStaysOpenWithItsPrizes)
{
    StartWithCards([](Json& record) { SetCards(record, std::string(20, '1') + std::string(140, '0'), 'C'); });
    const int64_t coins = Account().coins;
    Open();
    // Marks the album as ended in its data, while the time of its end has not come.
    const auto end = ChangeReply([](Json& reply) { reply.Set("sTe", "R"); });
    m_server.Inject({.where = "/services/collectibles/getAlbumData", .times = 99, .change = end});
    // Refused on purpose while the album is open, as this is how the client gets to see the new
    // state without leaving. The same prize is then collected in the second attempt.
    Refuse("claimSetGoods"); // The client then reads the album again.
    CollectSetPrize(0);
    m_game.Click("MessagePopup/OK");
    CollectSetPrize(0);
    CollectSetPrize(1);
    m_game.WaitGone("Award/Title", 20);
    // Two waiting prizes, each paid once, although the first one took two attempts.
    EXPECT_EQ(Account().coins, coins + PrizeOfSet(0) + PrizeOfSet(1));
    m_game.Wait("EndsIn/Text", "It has ended");
    EXPECT_FALSE(m_game.IsVisible("Sill/WildCard"));
    // The album's pages still turn. It has only lost what would change it.
    m_game.Click("Sets/Set3");
    m_game.Wait("Cards/Card1");
    m_game.Key(Key::Back);
    m_game.Wait("Album/Sets");
    m_game.Key(Key::Back);
    m_game.WaitGone("CollectiblesPopup");
    EXPECT_FALSE(m_game.IsVisible("Table1/Strip/Packs")) << "Matches bring no packs for it.";
}

}
