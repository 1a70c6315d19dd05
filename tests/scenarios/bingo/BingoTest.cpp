// Bingo, from the lobby's shelf to the grand prize.
#include "server/World.h"
#include "support/ChangeReply.h"
#include "support/ChangedAnswer.h"
#include "support/FixedRandom.h"
#include "support/LeaveOut.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/startup/LobbyController.h"

#include <numeric>

using namespace std::chrono_literals;

namespace {

using engine::data::Json;
using features::bingo::BingoCommands;
using features::bingo::BingoTierModel;
using rummy::BingoService;
using rummy::RummyBingoController;

// Plays bingo on a client and a server that run in the same test. The helpers write a known state
// into the server's record, the client fetches it on opening or refreshing, and
// ExpectTheServersState compares the two afterwards.
class Bingo : public MatchScenario {
protected:
    // Starts with cards that have nothing but numbers. The first column of the first card has the numbers 1
    // to 5, the second one 16 to 20, and so on. The other cards have none of these.
    void Start(int64_t gems = 300)
    {
        // Set before the sign-in, so that the policy already applies to the first replies.
        m_server.SetFaultPolicy(LeaveOutDefaults);
        StartInLobby({.level = 18, .gems = gems, .isTester = true, .features = {"bingo"}});
        m_game.Wait("Buttons/Bingo");
        // The cards are dealt by chance. They are rewritten before the screen opens, so tests know
        // which ball hits which tile.
        ChangeRecord([](Json& record) {
            Json cards = Json::Array();
            for (Json card : record["cards"]) {
                Json numbers = Json::Array();
                // Tiles run row by row, and each column has its own range of 15. Tile 12 is column
                // 2, row 2: 30 + 2 + 1 = 33 on the first card, and 38 on the others, which share
                // their numbers. The offset is 1 only while no card has been added yet.
                for (int tile = 0; tile < 25; ++tile)
                    numbers.Add(tile % 5 * 15 + tile / 5 + (cards.Count() ? 6 : 1));
                // Ice, stars, magnets, crates, bombs and marks go, so a test meets just those it
                // puts there itself.
                for (const char* things : {"dTs", "bTs", "sTs", "mTs", "bmTs", "cTs"})
                    card.Set(things, Json::Array());
                cards.Add(card.Set("tTs", numbers));
            }
            // A guided player gets no first guide, which would otherwise lie over the screen on
            // its first opening.
            record.Set("cards", cards).Set("isGuided", true);
        });
    }
    // Changes the server's record. With the screen already open, the client has to be told with
    // RefreshProgress, as the test of the bar does.
    void ChangeRecord(const std::function<void(Json& record)>& change)
    {
        Scenario::ChangeRecord("bingo", change);
    }
    // Rebuilds the whole list, because each card is changed as a copy and has to be put back. An
    // index beyond the last card changes nothing.
    void ChangeCard(int index, const std::function<void(Json& card)>& change)
    {
        ChangeRecord([&](Json& record) {
            Json cards = Json::Array();
            for (int i = 0; i < int(record["cards"].Count()); ++i) {
                Json card = record["cards"][size_t(i)];
                if (i == index)
                    change(card);
                cards.Add(card);
            }
            record.Set("cards", cards);
        });
    }
    // In seconds since 1970.
    int64_t In(int seconds)
    {
        // Goes by the server's clock, which tests move forward, and not by that of the machine.
        return std::chrono::duration_cast<std::chrono::seconds>(m_server.Now().time_since_epoch()).count() +
               seconds;
    }
    // Takes a JSON list of goods. Tests call it before opening the screen, which then shows the
    // new amounts.
    void Give(const std::string& goods) { m_server.Grant(app::Driver::playerId, Json::Parse(goods)); }
    // Marks the explanations of boosters and tiles as seen.
    void SkipExplanations()
    {
        // The flags are kept by the client. A test that wants one of the explanations sets its
        // flag back to false afterwards.
        for (const char* name :
             {"duplicate", "iceTile", "blockBreaker", "joker", "magnet", "plusOne", "bombTile"})
            Controller().SetLocalFTUEState(name, true);
    }
    void Open()
    {
        // A visible card shows that the plan and the progress have arrived. The second after it
        // lets the opening finish.
        m_game.Click("Buttons/Bingo");
        m_game.Wait("BingoPopup/Cards/Card");
        m_game.Run(1);
    }
    static RummyBingoController& Controller() { return *BingoService::Instance()->Controller(); }
    void WaitForEnd()
    {
        // A sequence keeps the controller from being interactable. Call this after the action has
        // begun, since before that it returns at once. The limit of 120 seconds leaves room for
        // long celebrations.
        m_game.WaitUntil([] { return Controller().IsInteractable(); }, "the end of the sequence", 120);
    }
    void Draw(const std::vector<int>& balls)
    {
        // Chosen balls take the route drawCustomBingoBalls, so faults for them have to name that
        // one. The buttons on the screen use drawBingoBall.
        Controller().Draw(BingoCommands::DrawBalls(balls));
        WaitForEnd();
    }
    // Compares the client's progress with the server's record, card by card, and then the owned
    // balls and boosters. Call it when the sequence has ended, as the client may lag behind during
    // one.
    void ExpectTheServersState()
    {
        const Json record = Account().records["bingo"];
        // Turns the client's flags into the server's form, a list of positions in ascending order:
        // true, false, true becomes [0,2]. The texts are compared, so the order counts too.
        const auto indexes = [](const std::vector<bool>& flags) {
            Json list = Json::Array();
            for (size_t i = 0; i < flags.size(); ++i)
                if (flags[i])
                    list.Add(i);
            return list.Write();
        };
        const auto& tiers = Controller().Progress().tiers;
        // Stops here if the numbers of cards differ, because the loop reads both sides with the
        // same index.
        ASSERT_EQ(tiers.size(), record["cards"].Count());
        for (size_t i = 0; i < tiers.size(); ++i) {
            SCOPED_TRACE(i);
            const BingoTierModel& tier = tiers[i];
            const Json& card = record["cards"][i];
            EXPECT_EQ(indexes(tier.markedTiles), card["dTs"].Write());
            EXPECT_EQ(indexes(tier.blockedTiles), card["bTs"].Write());
            // The server stores a magnet once with its two tiles, while the client notes the
            // partner at both ends and a negative number elsewhere. One magnet on the server is
            // therefore two on the client.
            EXPECT_EQ(std::ranges::count_if(tier.magnetizedTiles, [](int partner) { return partner >= 0; }),
                      2 * int(card["mTs"].Count()));
            // For crates and bombs just the number is compared, not the place or the contents.
            EXPECT_EQ(
                std::ranges::count_if(tier.cratedTiles, [](const auto& goods) { return !goods.IsEmpty(); }),
                int(card["cTs"].Count()));
            EXPECT_EQ(
                std::ranges::count_if(tier.bombedTiles, [](const auto& bomb) { return bomb.has_value(); }),
                int(card["bmTs"].Count()));
        }
        // Balls are the goods BI with id 0. Boosters are BB, with ids that the client knows by
        // name.
        EXPECT_EQ(Controller().BingoItemsCount(), Owned("BI", 0));
        for (const auto& [id, name] : {std::pair(1, "blockBreaker"), {2, "magnet"}, {3, "joker"}})
            EXPECT_EQ(Controller().GetBoosterCount(name), Owned("BB", id)) << name;
    }

    // Read from the game's data, so the expected amounts follow it.
    const int m_guideBalls = server::ReadData("bingo.json")["guideBalls"].Int();
};

TEST_F(Bingo, IsIntroducedAndExplainedOnce)
{
    // Start isn't used, because it marks the player as guided and would suppress what is tested
    // here.
    StartInLobby({.level = 18, .seesIntroductions = true, .features = {"bingo"}});
    m_game.Wait("BingoLobbyFTUE");
    Save("introduction");
    EXPECT_FALSE(m_game.CanClick("BuyCoins")) << "the lobby is dark";
    // The badge already counts the balls of the guide, whereas the screen shows 0 until the player
    // has collected them.
    EXPECT_EQ(m_game.Text("Buttons/Bingo/Badge"), std::to_string(m_guideBalls));
    m_game.Click("BingoLobbyFTUE/Bubble");
    m_game.Wait("FirstGuide/Panel");
    EXPECT_EQ(m_game.Text("Controls/Top/Balls/Amount"), "0");
    Save("guide");
    m_game.Click("FirstGuide/Panel/Paper/Collect");
    m_game.WaitGone("FirstGuide/Panel");
    EXPECT_EQ(m_game.Text("Controls/Top/Balls/Amount"), "0") << "the balls are on their way";
    m_game.Wait("Controls/Top/Balls/Amount", std::to_string(m_guideBalls));
    m_game.Wait("DrawMany/Hand");
    m_game.Run(1);
    // The cards are as the server dealt them, so it depends on chance whether something on them
    // needs an explanation. The same holds after the draw below.
    if (m_game.IsVisible("Explanations/Panel"))
        m_game.Click("Understood");
    Save("hand");
    m_game.Click("Controls/Top/Info");
    m_game.Wait("BingoInfo");
    Save("info");
    m_game.Click("BingoInfo/CloseButton");
    m_game.WaitGone("BingoInfo");
    m_game.Click("DrawOne");
    // The hand that points at the button goes with the first draw, whichever button the player
    // takes.
    m_game.WaitGone("DrawMany/Hand");
    WaitForEnd();
    m_game.Run(1);
    if (m_game.IsVisible("Explanations/Panel"))
        m_game.Click("Understood");
    m_game.Click("Controls/Top/CloseButton");
    m_game.WaitGone("BingoPopup");
    // One ball has been drawn since, and the badge has to know it without a new sign-in.
    EXPECT_EQ(m_game.Text("Buttons/Bingo/Badge"), std::to_string(m_guideBalls - 1));

    Open();
    EXPECT_FALSE(m_game.IsVisible("FirstGuide/Panel"));
}

TEST_F(Bingo, IsNotIntroducedToAPlayerWhoHasOpenedIt)
{
    // The late plan lets the other introduction come first. Bingo's own would follow, but the
    // player opens the game before it can.
    m_server.Inject({.where = "/services/bingo/getActivePlan", .delay = std::chrono::seconds(2)});
    StartInLobby({.level = 18, .seesIntroductions = true, .features = {"picker", "bingo"}});
    m_game.Wait("PickerLobbyFTUE");
    m_game.Wait("Buttons/Bingo");
    m_game.Key(Key::Back);
    m_game.Click("Buttons/Bingo");
    m_game.Click("FirstGuide/Panel/Paper/Collect");
    m_game.Wait("Controls/Top/Balls/Amount", std::to_string(m_guideBalls));
    m_game.Run(3);
    if (m_game.IsVisible("Explanations/Panel"))
        m_game.Click("Understood");
    m_game.Click("Controls/Top/CloseButton");
    m_game.WaitGone("BingoPopup");
    // Leaves time for the introduction, which must have been dropped when the player opened the
    // game.
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("BingoLobbyFTUE"));
}

TEST_F(Bingo, ACardMarksTheButtonUntilItsPrizeIsCollected)
{
    Start();
    SkipExplanations();
    const auto takeBalls = [this] {
        // Takes away all goods, the balls among them. Otherwise the badge would show their number.
        m_server.Change(app::Driver::playerId,
                        [](server::Player& account) { account.goods = Json::Array(); });
    };
    // The second argument runs while the player is away, so the sign-in already finds the change.
    ComeBackAfter(0, takeBalls);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Bingo/Badge"));
    std::vector<int> tiles(25);
    std::iota(tiles.begin(), tiles.end(), 0);
    // The player leaves while the prize flies, or before it has arrived.
    for (const int delay : {0, 1}) {
        ComeBackAfter(0, [&] { ChangeCard(delay, [&](Json& card) { card.Set("dTs", tiles); }); });
        m_game.Wait("Buttons/Bingo/Prize");
        Open();
        m_server.Inject(
            {.where = "/services/bingo/collectTierJackpot", .delay = std::chrono::seconds(delay)});
        m_game.Click(engine::data::Format("Cards/Card[{0}]/Collect/Button", delay));
        m_game.Run(0.3);
        m_game.Key(Key::Back);
        m_game.WaitGone("BingoPopup");
        // The mark has to go within two seconds, also when the answer arrives after the screen has
        // closed.
        m_game.WaitGone("Buttons/Bingo/Prize", 2);
    }
}

TEST_F(Bingo, AnOfferAfterACardWaitsUntilThePlayerIsBackFromAMatch)
{
    using common::IMSController;
    m_server.AddCampaign("offer", Json::Parse(R"({"events": {"48": [{"id": 1, "iZs": ["offer"]}]},
        "zones": {"offer": {"tId": "OC", "src": "Offers/store-news.bundle", "shows": 1, "acn": {"id": 1}}}})"));
    Start();
    SkipExplanations();
    // The first row, tiles 0 to 4, is marked and nRBs is 1, so the prize can be collected without
    // a draw.
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3,4]")); });
    Open();
    // Drops an offer that may have been fetched already, so that the award itself has to ask for
    // it.
    IMSController::Instance()->ClearEvent(IMSController::TierAwarded); // Some servers tell it when asked.
    // The offer arrives 10 seconds after the request. By then the player sits at a table.
    m_server.Inject({.where = "/api/ims", .travel = std::chrono::seconds(10)});
    m_game.Click("Cards/Card[0]/Collect/Button");
    m_game.Run(3);
    WaitForEnd();
    m_game.Click("Controls/Top/CloseButton");
    m_game.WaitGone("BingoPopup");
    Join(13); // Oklahoma
    m_game.Run(10);
    // More than 10 seconds have passed since the award, so the offer is there but must not disturb
    // the game.
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    EndMatch();
    BackToLobby();
    m_game.Wait("IMSOpenCashierPopup");
}

TEST_F(Bingo, APrizeThatIsPaidWhileTheScreenClosesLeavesNoMark)
{
    Start();
    SkipExplanations();
    std::vector<int> tiles(25);
    std::iota(tiles.begin(), tiles.end(), 0);
    for (const bool isGrandPrize : {false, true}) {
        SCOPED_TRACE(isGrandPrize);
        // Either the whole plan or the first card is made ready to collect while the player is
        // away.
        ComeBackAfter(0, [&] {
            if (isGrandPrize)
                ChangeRecord([](Json& record) { record.Set("state", "C"); });
            else
                ChangeCard(0, [&](Json& card) { card.Set("dTs", tiles); });
        });
        m_game.Wait("Buttons/Bingo/Prize");
        Open();
        // The server pays after 0.3 seconds, but the player leaves after 0.2. The answer thus
        // meets a screen that is closing.
        m_server.Inject({.where = isGrandPrize ? "/services/bingo/collectPlanJackpot"
                                               : "/services/bingo/collectTierJackpot",
                         .delay = std::chrono::milliseconds(300)});
        m_game.Click(isGrandPrize ? "PlanCollection/Panel/Collect" : "Cards/Card[0]/Collect/Button");
        m_game.Run(0.2);
        m_game.Key(Key::Back);
        // The screen can no longer show the prize, so a receipt in the lobby has to tell of it.
        m_game.Click("GoodsReceivedPopup/OK");
        m_game.WaitGone("Buttons/Bingo/Prize", 2);
    }
}

TEST_F(Bingo, ACardThatIsCompleteMarksTheButtonWhenThePlayerHasLeftDuringTheDraw)
{
    Start();
    // Tiles 0 to 3 are marked and one row is enough. Ball 61 is tile 4 (60 + 0 + 1) and completes
    // the card.
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3]")); });
    SkipExplanations();
    Open();
    // Calls the controller and not the helper Draw, which would wait for the end. The player has
    // to leave in the middle.
    Controller().Draw(BingoCommands::DrawBalls({61}));
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.WaitGone("BingoPopup");
    m_game.Wait("Buttons/Bingo/Prize", 2);
}

TEST_F(Bingo, MarksWhatTheServerHasDrawn)
{
    Start();
    // Five minutes, so that the bomb can't run out before a ball reaches it.
    const int64_t end = In(300);
    ChangeCard(0, [&](Json& card) {
        // Nine keeps the card from being completed. Its first row has tiles 1 to 3 marked, a star
        // on 2, one end of a magnet on 0 and a crate with 7 gems on 4. Ice lies on 5, and the bomb
        // on 12 names its four neighbours.
        card.Set("nRBs", 9)
            .Set("dTs", Json::Parse("[1,2,3]"))
            .Set("sTs", Json::Parse("[2]"))
            .Set("bTs", Json::Parse("[5]"))
            .Set("mTs", Json::Parse(R"([{"teIdxs":[0,24]}])"))
            .Set("cTs", Json::Parse(R"([{"tIdx":4,"gLt":[{"gTe":"G","quy":7}]}])"))
            .Set("bmTs", Json::Array({Json::Object({{"tIdx", 12},
                                                    {"bPTIdxs", std::vector{7, 11, 13, 17}},
                                                    {"bCId", 1},
                                                    {"expTISs", end}})}));
    });
    // The balls may hit the other cards as well in later changes of this test, so these are kept
    // from completion too.
    for (const int other : {1, 2, 3})
        ChangeCard(other, [](Json& card) { card.Set("nRBs", 9); });
    const int64_t gems = Account().gems;
    SkipExplanations();
    Open();
    Save("before");
    EXPECT_TRUE(m_game.IsVisible("Cards/Card[0]/StarThing")) << "it counts when its line is finished";

    // Gives the server a random source with a fixed beginning, so that a draw adds no bomb to
    // those expected. It is set anew before each draw, because a draw uses the values up.
    const auto avoidNewBombs = [this] {
        m_server.Access([](server::World& world) { world.random = server::BeginningWith(99, 100); });
    };
    // Ball 2 is tile 5 with the ice. Ball 1 is tile 0, whose magnet also marks tile 24. Ball 61 is
    // tile 4 with the crate and fills the first row.
    avoidNewBombs();
    // The ice breaks, and the row is finished with the magnet and the crate. Its star counts.
    Controller().Draw(BingoCommands::DrawBalls({2, 1, 61}));
    m_game.Run(1.4);
    Save("cannon", 0.4);
    m_game.Wait("Deliveries/CrateGoods", "×7");
    Save("marks", 0.4);
    Save("line", 0.6);
    WaitForEnd();
    ExpectTheServersState();
    // Two of nine: one for the finished row and one for the star in it.
    EXPECT_EQ(m_game.Text("Cards/Card[0]/Body/Dial/Count"), "2/9");
    // The 7 gems of the crate are on the server's account. The client's display follows when they
    // have landed.
    EXPECT_EQ(Account().gems, gems + 7);
    m_game.Wait("Controls/Top/Gems/Amount", std::to_string(gems + 7));

    m_game.Wait("BombTimers/BombTimer");
    avoidNewBombs();
    // Ball 33 is tile 12 (30 + 2 + 1), where the bomb lies.
    Controller().Draw(BingoCommands::DrawBalls({33}));
    // Waits for the bomb to leave the client's progress before waiting for the end of the
    // sequence.
    m_game.WaitUntil([] { return !Controller().Progress().tiers[0].bombedTiles[12]; }, "the bomb", 30);
    WaitForEnd();
    m_game.WaitGone("BombTimers/BombTimer");
    ExpectTheServersState();
    Save("after");
}

TEST_F(Bingo, AnExplanationComesBeforeThePlayerCanDrawAgain)
{
    Start();
    ChangeCard(0, [](Json& card) {
        // The ice on tile 5 is what needs an explanation. The crate on tile 4 is there to give the
        // draw something that goes on after it.
        card.Set("bTs", Json::Parse("[5]"))
            .Set("cTs", Json::Parse(R"([{"tIdx":4,"gLt":[{"gTe":"G","quy":7}]}])"));
    });
    SkipExplanations();
    Open();
    // Comes after opening, or the explanation would appear at once and not after the draw.
    Controller().SetLocalFTUEState("iceTile", false);
    Draw({61}); // opens the crate, whose gems fly longer than the draw lasts
    // No time may pass here: the explanation has to be up as soon as the draw ends, so the player
    // can't slip in another one.
    EXPECT_TRUE(m_game.IsVisible("Explanations/Panel"));
    EXPECT_FALSE(m_game.CanClick("DrawOne"));
}

TEST_F(Bingo, ACrateThatOpensAfterThePlayerHasLeftIsTold)
{
    Start();
    SkipExplanations();
    ChangeCard(
        0, [](Json& card) { card.Set("cTs", Json::Parse(R"([{"tIdx":4,"gLt":[{"gTe":"G","quy":7}]}])")); });
    Open();
    // The server opens the crate at once, but its answer travels for a second and arrives 0.05
    // seconds after the player presses Back.
    m_server.Inject({.where = "/services/bingo/cheat/drawCustomBingoBalls", .travel = 1s});
    Controller().Draw(BingoCommands::DrawBalls({61}));
    m_game.Run(0.95); // The screen still fades out when the answer comes.
    m_game.Key(Key::Back);
    // The gems can't fly on a closed screen, so the receipt tells of them.
    m_game.Wait("GoodsReceivedPopup");
}

TEST_F(Bingo, ABombRunsOutOfTime)
{
    Start();
    // Fourteen seconds are enough to open the screen and see the timer at between 10 and 19
    // seconds.
    const int64_t end = In(14);
    ChangeCard(0, [&](Json& card) {
        card.Set("bmTs", Json::Array({Json::Object(
                             {{"tIdx", 12}, {"bPTIdxs", std::vector{7}}, {"bCId", 2}, {"expTISs", end}})}));
    });
    SkipExplanations();
    Open();
    m_game.Wait("BombTimers/BombTimer", "00:00:1*");
    Save("ticking", 4);
    m_game.WaitGone("BombTimers/BombTimer", 20);
    m_game.WaitGone("Cards/Card[0]/BombThing");
    // Ball 33 hits tile 12, where the bomb was. It has to count as an ordinary tile now.
    Draw({33});
    ExpectTheServersState();
    // Just tile 12 is marked. Had the bomb still worked, tile 7 would be marked with it.
    EXPECT_EQ(std::ranges::count(Controller().Progress().tiers[0].markedTiles, true), 1);
}

TEST_F(Bingo, UsesTheBoosters)
{
    Start();
    // One block breaker, two magnets and one joker.
    Give(R"([{"gTe":"BB","id":1,"quy":1},{"gTe":"BB","id":2,"quy":2},{"gTe":"BB","id":3,"quy":1}])");
    // The ice on tile 6 brings the explanation of frozen tiles and later gives the block breaker
    // its target.
    ChangeCard(0, [](Json& card) { card.Set("bTs", Json::Parse("[6]")); });
    Open();
    // Each booster is explained once.
    for (const char* name : {"Frozen tiles", "Block breaker", "Joker", "Magnet"}) {
        m_game.Wait("Explanations/Panel/Paper/Title", name);
        m_game.Click("Understood");
        // Raised by hand to bring up the next explanation without playing on to another card.
        Controller().OnNewTierReached.Raise();
    }
    m_game.Run(0.5);
    EXPECT_FALSE(m_game.IsVisible("Explanations/Panel"));

    const auto tile = [](int index) { return engine::data::Format("Cards/Card[0]/Tile {0}/Face", index); };
    m_game.Click("Boosters/Joker");
    Save("joker");
    // With a booster selected, Back puts it away and must not close the screen.
    m_game.Key(Key::Back);
    m_game.Wait("Controls/Bottom/DrawOne");
    EXPECT_TRUE(m_game.IsVisible("BingoPopup"));
    m_game.Click("Boosters/Joker");
    m_game.Run(1);
    // A touch on the caller, which is outside the cards, is the second way to put the booster
    // away.
    m_game.Press(m_game.MiddleOf("Caller"));
    m_game.Release();
    m_game.Wait("Controls/Bottom/DrawOne");

    m_server.Inject(ChangedAnswer("bingo", "useJokerBooster", [](Json& use) {
        use.Set("tr", Json(use["tr"]).Remove("tSe")); // The card takes boosters all the same.
    }));
    m_game.Click("Boosters/Joker");
    // Tile 18 is free and away from the ice, so the joker can mark it directly.
    m_game.Click(tile(18));
    Save("joker-flies", 0.4);
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_TRUE(Controller().Progress().tiers[0].markedTiles[18]);

    m_game.Click("Boosters/BlockBreaker");
    m_game.Run(0.5);
    m_game.Click(tile(6));
    Save("breaker-works", 1);
    WaitForEnd();
    ExpectTheServersState();

    // A magnet needs two tiles. Touching the first one again takes it back, so in the end tiles 1
    // and 2 are joined and tile 0 isn't.
    m_game.Click("Boosters/Magnet");
    m_game.Run(0.5);
    m_game.Click(tile(0));
    m_game.Run(1);
    m_game.Click(tile(0)); // changes his mind
    m_game.Click(tile(1));
    m_game.Click(tile(2));
    Save("magnet", 0.3);
    WaitForEnd();
    ExpectTheServersState();
    // Ball 16 is tile 1 (15 + 0 + 1). The magnet has to mark tile 2 with it, though no ball for
    // that was drawn.
    Draw({16});
    ExpectTheServersState();
    EXPECT_TRUE(Controller().Progress().tiers[0].markedTiles[2]);
}

TEST_F(Bingo, PaysCardsTheGrandPrizeAndMore)
{
    Start();
    // Leaves enough balls to play on after the grand prize.
    Give(R"([{"gTe":"BI","quy":50}])");
    const int required = 5;
    // Three of five cards are already collected, so the two completed below bring the grand prize.
    ChangeRecord([&](Json& record) { record.Set("collected", required - 2); });
    ChangeCard(0, [](Json& card) { card.Set("dTs", Json::Parse("[0,1,2,3]")); });
    // The third card has other numbers: its tile 4 is 60 + 0 + 6 = 66. Balls 61 and 66 therefore
    // complete the cards 0 and 2 in a single draw.
    ChangeCard(2, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3]")); });
    SkipExplanations();
    // The client completes the season, whatever the server calls it until then.
    m_server.Inject(
        ChangedAnswer("bingo", "getUserPlanProgress", [](Json& progress) { progress.Remove("pSe"); }));
    Open();
    const int64_t coins = Account().coins;
    const Json data = server::ReadData("bingo.json");
    // The expected sum is that of two cards and the jackpot, taken from the game's data.
    const int64_t prizes = server::CoinsIn(data["cards"][0]["goods"]) +
                           server::CoinsIn(data["cards"][2]["goods"]) + server::CoinsIn(data["jackpot"]);
    Controller().Draw(BingoCommands::DrawBalls({61, 66}));
    m_game.Run(4.6);
    // Six pictures half a second apart follow the celebration, whose steps are too short for a
    // single one.
    for (int i = 0; i < 6; ++i)
        Save("blast-" + std::to_string(i), 0.5);
    WaitForEnd();
    m_game.Run(0.5);
    Save("complete");
    // Drawing has to wait until the completed cards are collected.
    EXPECT_FALSE(m_game.CanClick("Controls/Bottom/DrawOne"));
    m_game.Click("Cards/Card[0]/Collect/Button");
    Save("collected", 0.4);
    Save("star", 0.8);
    // The other completed card follows.
    m_game.Click("Cards/Card[2]/Collect/Button", 60);
    m_game.Wait("PlanCollection/Panel");
    Save("grand-prize", 1.5);
    m_game.Click("PlanCollection/Panel/Collect");
    m_game.Wait("CometOverlay");
    Save("grand-prize-flight", 0.6);
    m_game.WaitGone("PlanCollection/Panel");
    Save("curtain", 0.3);
    WaitForEnd();
    m_game.Run(1);
    Save("playing-on");
    // The state is no longer that of a completed plan: new cards are there, and drawing can go on.
    EXPECT_EQ(Controller().Progress().planState, "R");
    EXPECT_EQ(Account().coins, coins + prizes);
    m_game.Wait("Controls/Top/Gems/Amount", std::to_string(Account().gems));
    ExpectTheServersState();
    m_game.Click("Controls/Bottom/DrawOne");
    WaitForEnd();
    ExpectTheServersState();
    m_game.Click("Controls/Top/CloseButton");
    m_game.WaitGone("BingoPopup");
    ExpectBalancesOfServer();
}

TEST_F(Bingo, TheGrandPrizeMayTakeManyCards)
{
    Start();
    int required = 0;
    // The policy refers to the variable itself, so each refresh below sees the number of the
    // current round. The change for a reply copies it.
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (where == "/services/bingo/getActivePlan")
            return server::Fault{.change = ChangeReply([=](Json& plan) { plan.Set("nTs", required); })};
        if (where == "/services/bingo/getUserPlanProgress")
            return server::Fault{.change = ChangeReply([](Json& progress) {
                                     // Adds 23 cards to those the server has counted, so the
                                     // screen shows a long row of collected ones.
                                     progress.Set("nATs", progress["nATs"].Int() + 23);
                                 })};
        return std::nullopt;
    });
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3,4]")); });
    SkipExplanations();
    Open();
    // The three numbers test how the row of cards fits the screen. The last, 25, stays for the
    // collection below.
    for (const int cards : {10, 60, 25}) {
        required = cards;
        Controller().RefreshPlan();
        m_game.Run(1);
        Save(engine::data::Format("{0}-cards", cards));
    }
    m_game.Click("Cards/Card[0]/Collect/Button");
    m_game.Run(3);
    WaitForEnd();
    // With 23 added, one more card still falls short of 25, so the grand prize must not open.
    EXPECT_FALSE(m_game.IsVisible("PlanCollection/Panel"));
}

TEST_F(Bingo, AGrandPrizeThatIsNotCollectedWaits)
{
    Start();
    // The plan is complete, with the five cards it takes, but its prize hasn't been collected.
    ChangeRecord([](Json& record) { record.Set("state", "C").Set("collected", 5); });
    ComeBackAfter(0);
    m_game.Wait("Buttons/Bingo/Prize");
    Save("button");
    // SkipExplanations isn't called in this test, so a tip could be due when the screen opens.
    Open();
    m_game.Wait("PlanCollection/Panel/Collect");
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("Explanations/Panel")) << "A tip would lie over the prize.";
    // Leaving without collecting must neither lose the prize nor block the way out. The mark
    // returns to the button.
    m_game.Key(Key::Back);
    m_game.WaitGone("BingoPopup");
    m_game.Wait("Buttons/Bingo/Prize");
    Open();
    m_game.Click("PlanCollection/Panel/Collect");
    m_game.WaitGone("PlanCollection/Panel");
}

TEST_F(Bingo, TheCurtainOpensBehindAMessage)
{
    using common::PopupManager;
    Start();
    ChangeRecord([](Json& record) { record.Set("state", "C"); });
    SkipExplanations();
    m_game.Click("Buttons/Bingo");
    m_game.Click("PlanCollection/Panel/Collect");
    m_game.Wait("Curtain/Left");
    // The message comes while the curtain moves. Its sequence has to reach the end all the same,
    // or the close button would stay out of reach.
    PopupManager::Instance()->ShowMessagePopup("News", PopupManager::AddMode::ShowAndKeep);
    m_game.Click("MessagePopup/OK");
    m_game.Click("Controls/Top/CloseButton");
    m_game.WaitGone("BingoPopup");
}

TEST_F(Bingo, APrizeWhoseAnswerWasLostIsNotOfferedAgain)
{
    Start();
    m_game.IgnoreErrors("collectPlanJackpot");
    m_game.IgnoreErrors("Bingo Server");
    ChangeRecord([](Json& record) { record.Set("state", "C"); });
    SkipExplanations();
    m_game.Click("Buttons/Bingo");
    // The server pays and starts anew, but its answer doesn't arrive. The client sees a failure
    // although the prize is gone.
    m_server.Inject({.where = "/services/bingo/collectPlanJackpot", .cutAfter = true});
    m_game.Click("PlanCollection/Panel/Collect");
    m_game.Click("MessagePopup/OK");
    // The client has to ask for the state again and find that nothing is left to collect.
    m_game.WaitGone("PlanCollection/Panel");
    WaitForEnd();
    ExpectTheServersState();
    // Three seconds are the limit, so the controls have to be free almost at once.
    m_game.Click("Controls/Bottom/DrawOne", 3);
}

TEST_F(Bingo, WhatTheServerHasDoneWithoutAnAnswerIsShown)
{
    Start();
    m_game.IgnoreErrors("Bingo Server");
    m_game.IgnoreErrors("Transferred a partial file");
    Give(R"([{"gTe":"BB","id":3,"quy":1}])");
    // Four cards are collected, so the one completed here is the fifth and leads to the grand
    // prize.
    ChangeRecord([](Json& record) { record.Set("collected", 4); });
    // The first row lacks tiles 3 and 4. Ball 46 is tile 3 (45 + 0 + 1), and the joker marks tile
    // 4.
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2]")); });
    SkipExplanations();
    Open();
    // The draw, the joker and the collection lose their answers one after another. Every time the
    // server has acted, so the client must fetch the result and not simply repeat its request.
    m_server.Inject({.where = "/services/bingo/cheat/drawCustomBingoBalls", .cutAfter = true});
    Controller().Draw(BingoCommands::DrawBalls({46}));
    m_game.Click("MessagePopup/OK");
    WaitForEnd();
    ExpectTheServersState();

    m_game.Click("Boosters/Joker");
    m_game.Run(0.5);
    m_server.Inject({.where = "/services/bingo/useJokerBooster", .cutAfter = true});
    m_game.Click("Cards/Card[0]/Tile 4/Face");
    m_game.Click("MessagePopup/OK");
    WaitForEnd();
    ExpectTheServersState();
    m_server.Inject({.where = "/services/bingo/collectTierJackpot", .cutAfter = true});
    m_game.Click("Cards/Card[0]/Collect/Button"); // Until then the server refuses every draw.
    m_game.Click("MessagePopup/OK");
    // The client has never seen an answer to the collection, yet the fifth card has to open the
    // grand prize.
    m_game.Wait("PlanCollection/Panel/Collect");
    WaitForEnd();
    ExpectTheServersState();
}

TEST_F(Bingo, ACardCountsOnceAlsoIfTheProgressIsAskedForMeanwhile)
{
    constexpr std::chrono::milliseconds late(300);
    Start();
    SkipExplanations();
    for (const bool countsIt : {false, true}) { // the progress that arrives before the prize
        SCOPED_TRACE(countsIt);
        ComeBackAfter(0, [this] {
            // Three cards are collected and the prize makes it four. Counted twice it would be
            // five, and the grand prize would open wrongly.
            ChangeRecord([](Json& record) { record.Set("collected", 3); });
            ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3,4]")); });
        });
        Open();
        // A delay holds the request back before the server handles it, so its progress already
        // includes the collected card. Travel holds the finished answer back, so its progress is
        // from before the collection. The client must cope with both.
        m_server.Inject({.where = "/services/bingo/getUserPlanProgress",
                         .delay = countsIt ? late : late * 0,
                         .travel = countsIt ? late * 0 : late});
        // The answer with the prize takes two seconds, so the progress of either kind arrives
        // first.
        m_server.Inject({.where = "/services/bingo/collectTierJackpot", .travel = std::chrono::seconds(2)});
        Controller().RefreshProgress();
        m_game.Click("Cards/Card[0]/Collect/Button");
        m_game.Run(8);
        EXPECT_FALSE(m_game.IsVisible("PlanCollection/Panel/Collect")) << "The grand prize takes five cards.";
        ExpectTheServersState();
    }
}

TEST_F(Bingo, SellsWhatThePlayerLacks)
{
    Start();
    SkipExplanations();
    Open();
    // Two balls are too few for DrawMany, which has to open the shop instead of failing.
    Controller().Cheat("setBingoInventoryBooster", {{"gTe", "BI"}, {"id", 0}, {"quy", 2}});
    m_game.Wait("Controls/Top/Balls/Amount", "2");
    m_game.Run(0.5);
    const int64_t gems = Account().gems;
    m_game.Click("Controls/Bottom/DrawMany");
    m_game.Wait("BingoShop/ViewExchange");
    Save("balls", 1);
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.WaitGone("BingoShop");
    Save("comets", 0.6);
    // The 2 balls and the 5 bought make 7, paid with 10 gems.
    m_game.Wait("Controls/Top/Balls/Amount", "7");
    EXPECT_EQ(Account().gems, gems - 10);
    m_game.Wait("Controls/Top/Gems/Amount", std::to_string(gems - 10));
    ExpectTheServersState();

    m_game.Run(1);
    // No joker is owned, so the button offers some for sale instead of selecting one.
    m_game.Click("Boosters/Joker");
    m_game.Wait("BingoShop/ViewExchange");
    Save("jokers", 1);
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.WaitGone("BingoShop");
    m_game.Wait("Boosters/Joker/Quantity", "1");
    ExpectTheServersState();
    // The shop shows its goods flying to their place, so a receipt would tell of them twice.
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));

    m_game.Click("Controls/Top/Balls/Buy");
    m_game.Wait("BingoShop");
    m_game.Run(1);
    // Closing the shop without buying has to give the controls back.
    m_game.Click("BingoShop/closeBtn");
    m_game.WaitGone("BingoShop");
    m_game.Click("Controls/Bottom/DrawOne");
    WaitForEnd();
    ExpectTheServersState();
}

TEST_F(Bingo, HandsOutTheBoostersOfSmallCardsAndOfTheBar)
{
    Start();
    ChangeRecord([](Json& record) {
        const Json prizes = Json::Parse(R"([{"gTe":"BB","id":2,"quy":1},{"gTe":"BF","id":107,"quy":2}])");
        // The bar stands one point before its end, which is 24. Its first prize is a magnet and
        // the next one two crates.
        record.Set("points", 23).Set("prizes", prizes);
        // The first small card lacks two of its six numbers, 74 and 75, and holds a joker. The
        // second has none marked, so ball 50 alone doesn't finish it.
        record.Set("minis", Json::Parse(R"([
            {"tTs":[70,71,72,73,74,75],"dTs":[0,1,2,3],"gLt":[{"gTe":"BB","id":3,"quy":1}]},
            {"tTs":[50,51,52,53,54,55],"dTs":[],"gLt":[{"gTe":"BB","id":1,"quy":1}]}])"));
    });
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 9).Set("dTs", Json::Parse("[0]")); });
    SkipExplanations();
    Open();
    Save("before");
    // Ball 1 hits tile 0, which is marked already, and so gives a point both times: 23 + 1 = 24
    // fills the bar, and the second point is left over. Balls 74 and 75 are on no large card.
    Controller().Draw(BingoCommands::DrawBalls({1, 1, 74, 75, 50}));
    m_game.Wait("Boosters/Joker/Quantity", "1");
    Save("small-card", 0.2);
    m_game.Wait("Boosters/Magnet/Quantity", "1");
    Save("bar", 0.2);
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_EQ(Controller().Progress().duplicationBar.points, 1);

    // The next prize of the bar is two crates, which land on the cards.
    ChangeRecord([](Json& record) { record.Set("points", 23); });
    Controller().RefreshProgress();
    m_game.Run(1);
    Controller().Draw(BingoCommands::DrawBalls({1}));
    // Again 23 + 1 = 24, this time without a rest. Waiting for 0 catches the moment when the bar
    // is emptied.
    m_game.WaitUntil([] { return Controller().Progress().duplicationBar.points == 0; }, "the full bar", 30);
    Save("crates", 1.2);
    WaitForEnd();
    ExpectTheServersState();
    Save("after");
}

TEST_F(Bingo, ADrawMayBringBallsAndLeaveOutTheBoostersOfTheBar)
{
    Start();
    ChangeCard(0, [](Json& card) {
        // The crate on tile 0 holds 7 balls, so the draw costs a ball and brings some at the same
        // time.
        card.Set("nRBs", 9).Set("cTs", Json::Parse(R"([{"tIdx":0,"gLt":[{"gTe":"BI","id":0,"quy":7}]}])"));
    });
    SkipExplanations();
    Open();
    const std::string promised = Controller().Progress().duplicationBar.currentBooster;
    // Takes the boosters of the bar out of the reply. The client has to keep the one it already
    // shows.
    const auto change = ChangeReply([](Json& draw) { draw.Remove("dBBs"); });
    m_server.Inject({.where = "/services/bingo/cheat/drawCustomBingoBalls", .change = change});
    Draw({1});
    ExpectTheServersState();
    EXPECT_EQ(Controller().Progress().duplicationBar.currentBooster, promised);
}

TEST_F(Bingo, SellsGemsOnTheWay)
{
    // Five gems don't pay for a joker, so the shop begins with gems and goes on to jokers after
    // the purchase.
    Start(5);
    SkipExplanations();
    Open();
    m_game.Click("Boosters/Joker");
    m_game.Wait("BingoShop/ViewGemstore");
    Save("gems", 1);
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("BingoShop/ViewExchange");
    Save("jokers", 1);
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.Wait("Boosters/Joker/Quantity", "1");
    // 43 gems are left from the first 5 and those bought, less the price of the joker.
    m_game.Wait("Controls/Top/Gems/Amount", "43");
    ExpectTheServersState();

    m_game.Run(1);
    m_game.Click("Controls/Top/Gems/Buy");
    m_game.Wait("IMSCashierPopup");
    Save("store", 1);
    m_game.Click("CashierItem3/Button[$4.99]");
    m_game.Click("TestStoreDialog/Buy");
    m_game.WaitGone("TestStoreDialog");
    m_game.Run(3);
    // Back closes the store and must lead to the bingo screen, where the 43 gems have become 343.
    m_game.Key(Key::Back);
    m_game.Wait("BingoPopup/Controls/Top/Gems/Amount", "343");
}

TEST_F(Bingo, TheStoreTellsWhatItHasSoldBesidesGems)
{
    Start();
    Open();
    // The bingo screen shows gems but no coins, so a purchase of coins needs a receipt. The
    // amounts are those of the two packages.
    for (const auto& [item, coins] : {std::pair("CashierItem2", "50,000"), {"CashierItem5", "1,000,000"}}) {
        m_game.Click("Controls/Top/Gems/Buy");
        m_game.Click("CoinStore");
        m_game.Wait("CashierItem2/CoinsAmount");
        m_game.Click(std::string(item) + "/Button");
        m_game.Click("TestStoreDialog/Buy");
        m_game.Wait("GoodsReceivedPopup", '*' + std::string(coins) + '*');
        m_game.Click("GoodsReceivedPopup/OK");
        // After the receipt the bingo screen has to be back, which the second round needs as well.
        m_game.Wait("BingoPopup/Cards/Card");
        m_game.Run(1);
    }
}

TEST_F(Bingo, TheOfferAfterTheStoreTellsOnceWhatItHasSold)
{
    // The gems at the start, the store page and package bought there, the view of the offer that
    // follows, and the amount its receipt has to name.
    struct Case {
        int64_t gems;
        const char *page, *package, *offer, *receipt;
    };
    // With 60 gems the offer can exchange them for goods. With 3, and after buying only coins, it
    // has to sell gems first.
    const Case cases[] = {{60, "CoinStore", "CashierItem2", "ViewExchange", "×5"},
                          {60, "GemStore", "CashierItem3", "ViewExchange", "×5"},
                          {3, "CoinStore", "CashierItem2", "ViewGemstore", "×50"}};
    Start();
    SkipExplanations();
    m_server.RunCampaigns({"gem-swap"});
    for (const Case& each : cases) {
        SCOPED_TRACE(engine::data::Format("{0} after {1}", each.offer, each.page));
        m_server.Change(app::Driver::playerId, [&](server::Player& account) { account.gems = each.gems; });
        // The client learns the new amount of gems with this sign-in.
        ComeBackAfter(0);
        Open();
        m_game.Click("Controls/Top/Gems/Buy");
        m_game.Click(each.page);
        m_game.Run(1);
        m_game.Click(engine::data::Format("{0}/Button", each.package));
        m_game.Click("TestStoreDialog/Buy");
        m_game.Run(4);
        m_game.Key(Key::Back); // closes the receipt, or the store
        m_game.Click(engine::data::Format("GemSwap/{0}/Item_1/Button", each.offer));
        // An offer that sells gems is paid with money, so the store's dialog comes between.
        if (each.gems < 6)
            m_game.Click("TestStoreDialog/Buy");
        m_game.Wait("GoodsReceivedPopup", each.receipt);
        m_game.Click("GoodsReceivedPopup/OK");
        m_game.Run(2);
        // The store and the offer must not both report the purchase, so no second receipt may
        // follow.
        EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
        ExpectBalancesOfServer();
    }
}

TEST_F(Bingo, ShowsTheGemsOfAPlayerWhoHasSignedInAgain)
{
    Start();
    SkipExplanations();
    // Signing in again may replace the player whose balance the screen follows. The screen has to
    // follow the new one.
    rummy::LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    m_game.Wait("WelcomeOverlay");
    m_game.WaitGone("WelcomeOverlay");
    Open();
    // Changes the client's balance alone, so the 42 can reach the screen only through the player's
    // own notice.
    cardGames::SignedInPlayer()->SetGemsBalance(42);
    m_game.Wait("Controls/Top/Gems/Amount", "42");
}

TEST_F(Bingo, ASeasonEndsDuringADraw)
{
    Start();
    const double left = double(Controller().RemainingSeconds());
    // Returns a minute before the end, so that the season still runs while the screen opens.
    ComeBackAfter(left - 60);
    m_game.Wait("Buttons/Bingo");
    SkipExplanations();
    Open();
    // Five seconds are left, and the draw started now lasts beyond the end of the season.
    m_game.Skip(double(Controller().RemainingSeconds() - 5));
    m_game.Click("Controls/Bottom/DrawMany");
    m_game.WaitGone("BingoPopup");
    m_game.Wait("MessagePopup", "The bingo season has ended*");
    m_game.Run(3);
    Save("message");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    m_game.WaitGone("Buttons/Bingo");
    // The interrupted draw must still have ended, or the controller would stay blocked.
    WaitForEnd();
}

TEST_F(Bingo, OtherCardsWaitForTheEndOfADraw)
{
    Start();
    SkipExplanations();
    Open();
    // These numbers aren't on the first card but on the other three, at their tiles 5, 10, 6 and
    // 11. The draw therefore works on cards that the new progress leaves out.
    Controller().Draw(BingoCommands::DrawBalls({7, 8, 22, 23}));
    m_game.Run(1);
    m_server.Inject(ChangedAnswer(
        "bingo", "getUserPlanProgress",
        [](Json& progress) { progress.Set("trs", Json::Array({progress["trs"][0]})); }, 2));
    // Asks for the plan in the middle of the draw. The single card it brings may take the place of
    // the four only when the draw has ended.
    Controller().RefreshPlan();
    WaitForEnd();
    m_game.WaitUntil([] { return Controller().Progress().tiers.size() == 1; }, "the new cards");
    EXPECT_TRUE(m_game.CanClick("Controls/Bottom/DrawOne"));
}

TEST_F(Bingo, OtherCardsPutTheSelectedBoosterAway)
{
    Start();
    Give(R"([{"gTe":"BB","id":3,"quy":1}])");
    SkipExplanations();
    Open();
    // The new cards arrive two seconds later, when the joker has been selected. The three seconds
    // below outlast that.
    m_server.Inject({.where = "/services/bingo/getUserPlanProgress", .travel = 2s});
    Controller().RefreshPlan();
    m_game.Click("Boosters/Joker");
    m_game.Run(3);
    // The draw button is back, so the selection made for the old cards is gone.
    EXPECT_TRUE(m_game.CanClick("Controls/Bottom/DrawOne"));
}

TEST_F(Bingo, NothingLocksThePlayerIn)
{
    const auto fail = [this](const char* command) { FailRequest("bingo", command); };
    Start();
    m_game.IgnoreErrors("Bingo Server");
    m_game.IgnoreErrors("HTTP status 500");
    Give(R"([{"gTe":"BB","id":2,"quy":2},{"gTe":"BB","id":3,"quy":1}])");
    // Ball 61 is all the first card lacks. It is drawn late in the test, for the prizes that fail.
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3]")); });
    SkipExplanations();
    Open();
    // The button uses this route, unlike the helper Draw.
    fail("drawBingoBall");
    m_game.Click("Controls/Bottom/DrawOne");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");

    // The first tile of a magnet is forgotten with the screen.
    const auto tile = [](int index) { return engine::data::Format("Cards/Card[0]/Tile {0}/Face", index); };
    m_game.Click("Boosters/Magnet");
    m_game.Run(0.5);
    m_game.Click(tile(10));
    m_game.Click("CloseButton");
    m_game.WaitGone("BingoPopup");
    Open();
    m_game.Click("Boosters/Magnet");
    m_game.Run(0.5);
    m_game.Click(tile(11));
    m_game.Run(1);
    // Both magnets are still there, so tile 11 was taken as a first tile and not joined with tile
    // 10 from before.
    EXPECT_EQ(Controller().GetBoosterCount("magnet"), 2);
    // Touching the tile again frees it, after which Back puts the magnet away and the draw button
    // returns.
    m_game.Click(tile(11));
    m_game.Key(Key::Back);
    m_game.Wait("Controls/Bottom/DrawOne");

    // He leaves during the request, which fails.
    m_game.Click("Boosters/Joker");
    m_game.Run(0.5);
    fail("useJokerBooster");
    m_game.Click(tile(12));
    // Leaves by the controller, as a click might not get through during the request. The message
    // of the failure still has to come, and the screen has to close.
    Controller().ExitFeature();
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("BingoPopup");
    Open();

    // A prize that can't be collected yet waits.
    Draw({61});
    fail("collectTierJackpot");
    // The progress fails as well, so the client can't learn from the server what became of the
    // prize. The card keeps its button.
    fail("getUserPlanProgress");
    m_game.Click("Cards/Card[0]/Collect/Button");
    m_game.Click("MessagePopup/OK", 60);
    WaitForEnd();

    // Without the new cards he can't go on.
    fail("getUserPlanProgress");
    m_game.Click("Cards/Card[0]/Collect/Button");
    m_game.Click("MessagePopup/OK", 60);
    m_game.WaitGone("BingoPopup");
    m_game.Run(1);
    Open();
    ExpectTheServersState();
    m_game.Click("Controls/Bottom/DrawOne");

    // He leaves during the draw and is back at once.
    m_game.Run(1);
    // Closing and opening follow each other without a frame between them, while the draw still
    // runs.
    Controller().ExitFeature();
    Controller().OpenPopup();
    m_game.Run(1);
    m_game.Wait("BingoPopup/Cards/Card");
    // The draw of the old screen has to end, and its result has to be on the new one.
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_TRUE(m_game.CanClick("Controls/Bottom/DrawOne"));
}

TEST_F(Bingo, TurnsThePages)
{
    Start();
    SkipExplanations();
    Open();
    const Json kinds = server::ReadData("bingo.json")["cards"];
    // Knows a card by the amount of its prize, written as on the screen. Positions wouldn't do,
    // because each page begins at position 0 again.
    const auto isShown = [&](size_t card) {
        const int64_t prize = server::CoinsIn(kinds[card]["goods"]);
        return m_game.IsVisible("Cards/[" + foundation::wording::ShortAmount(prize) + "]");
    };
    EXPECT_TRUE(isShown(0));
    m_game.Click("Arrows/Next");
    m_game.Run(1);
    EXPECT_TRUE(isShown(3));
    EXPECT_FALSE(isShown(0));
    // The second page is the last, so Next goes round to the first.
    m_game.Click("Arrows/Next");
    m_game.Run(1);
    EXPECT_TRUE(isShown(0));
    // Dragging to the left by 300 turns to the next page, even when the drag begins on a tile.
    m_game.Drag("Cards/Card[0]/Tile 4/Face", engine::Vector2(-300, 0));
    m_game.Run(1);
    EXPECT_TRUE(isShown(3));
    m_game.Click("Arrows/Previous");
    m_game.Run(1);
    EXPECT_TRUE(isShown(0));
}

TEST_F(Bingo, StaysClosedWhenANewSessionEndsItsStore)
{
    Start(5);
    SkipExplanations();
    Open();
    m_game.Click("Controls/Top/Gems/Buy");
    m_game.Wait("IMSCashierPopup");
    m_game.Run(1);
    // The new sign-in takes two seconds, in which the store is gone and the lobby isn't ready.
    m_server.Inject({.where = "/api/login", .travel = std::chrono::seconds(2)});
    m_game.Sleep(400);
    // Looks every quarter of a second for five seconds, because the screen might come back for a
    // moment that a single look at the end would miss.
    for (int i = 0; i < 20; ++i) {
        m_game.Run(0.25);
        ASSERT_FALSE(m_game.IsVisible("BingoPopup"));
    }
}

// A long evening, after which both sides still agree.
TEST_F(Bingo, StaysInStepWithTheServer)
{
    Start();
    // 40 draws of 5 balls need 200, so 300 last for the whole test.
    Give(R"([{"gTe":"BI","quy":300}])");
    SkipExplanations();
    Open();
    for (int draw = 0; draw < 40; ++draw) {
        // Draws by chance as the player does, unlike the chosen balls elsewhere, so any mix of
        // tiles and boosters may come up.
        Controller().DrawBalls(5, 5);
        WaitForEnd();
        ExpectTheServersState();
        // One draw can complete several cards. All are collected before the next draw, since the
        // server refuses to draw while a prize waits.
        while (const auto next = Controller().Progress().NextCompletedTierIndex()) {
            Controller().CollectTier(*next);
            WaitForEnd();
        }
        // Checked after the cards, because the last one collected is what completes the plan.
        // Collecting it brings the cards for the next draws.
        if (Controller().Progress().planState == "C") {
            Controller().CollectPlan();
            WaitForEnd();
        }
    }
    ExpectBalancesOfServer();
    // The progress keeps its own count of gems, which has to match the server's after all the
    // crates.
    EXPECT_EQ(Controller().Progress().gemsBalance, Account().gems);
}

}
