#include "support/GinPlayer.h"
#include "support/WirePlayer.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarPartViews.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/decks/CardDeckGoodsViewItem.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/models/CardGamesModelParser.h"
#include "cardGames/models/ModelManager.h"
#include "common/platform/signIn/FacebookController.h"
#include "rummy/match/GameController.h"
#include "rummy/table/CardView.h"
#include "server/Files.h"

namespace avatarsTest {

using namespace cardGames;

constexpr const char* wardrobe = "/content/AvatarBundles_2/2_AvatarItems_200.bundle";
// Her hair and outfit come from a downloaded bundle.
constexpr const char* isla = "1|1|2|1_21|200_hf07|1_ff03|200_ou03|||";

class Avatars : public Scenario {
protected:
    void StartAs(const std::string& look, app::Setup setup = {})
    {
        game.Start(std::move(setup));
        const Json avatar = Json::Object({{"n", "Isla"}, {"me", 1}, {"d", look}});
        server.Change(app::Driver::PlayerId, [&](server::Player& player) { player.avatar = avatar; });
    }

    void Grant(const std::string& goods) { server.Grant(app::Driver::PlayerId, Json::Parse(goods)); }

    void OpenProfile()
    {
        game.Click("LobbyHeaderView/Player");
        game.Wait("RummyPlayerProfilePopup/Title", "My Profile");
    }

    void OpenEditor()
    {
        OpenProfile();
        game.Click("EditAvatar");
        game.Wait("AvatarCreationPopup/Shapes/Fat");
    }

    void Wear(const std::string& tab, const std::string& item)
    {
        game.Click("Tabs/" + tab);
        game.ScrollTo("ACContent/" + item);
        game.Click("ACContent/" + item);
        game.Wait("ACContent/" + item + "/Chosen");
    }

    void TypeName(const std::string& name)
    {
        game.Wait("NameEditor/Field");
        game.Key(Key::End);
        for (int i = 0; i < 20; ++i)
            game.Key(Key::Backspace);
        game.Type(name);
    }

    // The names of the items that the avatar at the path really shows.
    std::string Shown(const std::string& path)
    {
        std::string names;
        for (const auto& part : game.Find(path)->GetAllBelow<MAvatarPartView>())
            for (const auto& item : part->Object()->Children())
                names += (names.empty() ? "" : " ") + item->Name();
        return names;
    }

    void ExpectShown(const std::string& path, const std::string& names, double limit = 1)
    {
        const auto isDone = [&] {
            return !game.Find(path)->GetBelow<MAvatarView>()->IsLoading() && Shown(path) == names;
        };
        game.WaitUntil(isDone, path + " to show " + names + "; it showed " + Shown(path), limit);
    }

    static std::string AppliedFace()
    {
        const auto& faces = DeckController::Instance()->LoadedCards();
        return faces.empty() ? "card/2D" : faces.front()->Name();
    }

    std::string Preferred() { return Account().records["decks"]["preferred"].Text(); }

    GinPlayer player{game};
    const std::string header = "LobbyHeaderView/Player/Portrait";
};

// --- the editor

TEST_F(Avatars, ANewPlayerGetsAnAvatarAndANameThatTheServerKeeps)
{
    game.Start({.isNew = true});
    game.Click("WelcomeOverlay/Guest*");
    game.WaitUntil([] { return bool(MAvatarController::PlayerAvatar()); }, "the login");
    game.Run(2);
    const auto avatar = MAvatarController::PlayerAvatar();
    EXPECT_EQ(avatar->NickName, "Guest");
    EXPECT_FALSE(avatar->Hair.ID.empty() || avatar->Face.ID.empty() || avatar->Outfit.ID.empty());
    EXPECT_EQ(Account().avatar["d"].Text(), avatar->ToJson()["d"].Text());
}

TEST_F(Avatars, EveryCategoryIsEditedAndKeptAfterARestart)
{
    StartInLobby({.level = 10});
    OpenEditor();
    game.Click("Gender/Male");
    game.Click("Gender/Female");
    game.Click("Skin/Dark");
    game.Click("Shapes/Medium");
    game.Screenshot("body");
    Wear("Costume", "202_c01");
    ExpectShown("Preview", "c01");
    game.Screenshot("costume");
    Wear("Face", "1_ff04");
    game.Screenshot("face");
    Wear("Hair", "200_hf09");
    game.Screenshot("hair");
    Wear("Outfit", "200_ou05");
    game.Screenshot("outfit");
    Wear("Accessory", "1_a01");
    game.Screenshot("accessory");
    Wear("Trophy", "200_t01");
    game.Screenshot("trophy");
    Wear("Featured", "200_a05");
    game.Click("MyAvatar/Name");
    TypeName("  <b>Wren  ");
    game.Screenshot("name");
    game.Click("NameEditor/Accept");
    game.Screenshot("featured");
    game.Click("AvatarCreationPopup/Save");
    game.WaitGone("AvatarCreationPopup");

    EXPECT_EQ(Account().avatar["d"].Text(), "1|1|2|1_21|200_hf09|1_ff04|200_ou05|200_a05|200_t01|");
    EXPECT_FALSE(Account().avatar.Has("rand"));
    ExpectShown(header, "ou05 ff04 hf09 a05 t01");
    game.Restart();
    WaitForLobby();
    ExpectShown(header, "ou05 ff04 hf09 a05 t01");
    game.Wait("LobbyHeaderView/Level/Name", "<b>Wren");
}

TEST_F(Avatars, LockedItemsCannotBeWornAndPrizesAreHiddenUntilWon)
{
    StartAs(isla, {.level = 2});
    WaitForLobby();
    OpenEditor();
    game.Click("Tabs/Hair");
    game.ScrollTo("Locked/200_hf11");
    game.Wait("Locked/200_hf11", "LVL 12");
    game.Click("Locked/200_hf11");
    game.Screenshot("locked");
    EXPECT_EQ(game.Count("ACContent/201_hu02"), 0);
    game.Click("AvatarCreationPopup/CloseButton"); // Nothing has changed, so it does not ask.
    game.WaitGone("AvatarCreationPopup");

    MAvatarController::Instance()->NewInventoryItemsArrived({501, 505});
    OpenProfile();
    game.Wait("EditAvatar/Badge", "2");
    game.Click("EditAvatar");
    game.Wait("Tabs/Hair/Badge", "1");
    Wear("Hair", "201_hu02");
    game.Wait("201_hu02/New");
    game.Screenshot("new");
    game.Click("Tabs/Face");
    game.WaitGone("Tabs/Hair/Badge");
    game.Wait("Tabs/Accessory/Badge", "1");
    EXPECT_EQ(MAvatarController::PlayerAvatar()->NewItemCount, 1);
}

TEST_F(Avatars, ChangesAreUndoneOrDroppedAndTheEditorsBundlesAreReleased)
{
    const std::string plain = "1|0|0|1_21|1_hf01|1_ff01|1_of01|||";
    StartAs(plain);
    WaitForLobby();
    OpenEditor();
    game.Click("MyAvatar/Random");
    game.Run(1);
    EXPECT_NE(Shown("Preview"), "of01 ff01 hf01");
    game.Click("MyAvatar/Undo");
    ExpectShown("Preview", "of01 ff01 hf01");

    Wear("Hair", "200_hf07");
    EXPECT_TRUE(MAvatarController::Instance()->IsBundleLoaded("200"));
    game.Key(Key::Back);
    game.Wait("[Keep your new portrait?]");
    game.Key(Key::Back); // This only withdraws the question.
    game.WaitGone("[Keep your new portrait?]");
    game.Click("AvatarCreationPopup/CloseButton");
    game.Click("[No thanks]");
    game.WaitGone("AvatarCreationPopup");
    game.Run(1);

    EXPECT_EQ(Account().avatar["d"].Text(), plain);
    ExpectShown(header, "of01 ff01 hf01");
    EXPECT_FALSE(MAvatarController::Instance()->IsBundleLoaded("200"));
}

TEST_F(Avatars, ThePictureModesNeedTheSocialNetwork)
{
    StartAs(isla, {.testAccounts = true});
    WaitForLobby();
    OpenEditor();
    game.Click("Modes/Open");
    game.Wait("[You are not connected to Facebook*]");
    game.Click("[Cancel]");

    FacebookController::Instance()->Login(ModelManager::Instance().Get(), [](bool) {});
    game.Run(1);
    FacebookController::Instance()->GetUserDetails(ModelManager::Instance().Get(), [](bool) {});
    game.Run(1);
    game.Click("Modes/Open");
    game.Click("Choices/Photo");
    game.Wait("Preview/FacebookDisplayLarge");
    EXPECT_EQ(Shown("Preview"), "");
    game.Screenshot("photo");
    game.Click("Modes/Open");
    Wear("Hair", "1_hf02"); // A new item would not be seen, so both are shown from now on.
    game.Wait("Preview/FacebookDisplaySmall");
    game.Screenshot("both");
    game.Click("AvatarCreationPopup/Save");
    game.WaitGone("AvatarCreationPopup");
    EXPECT_EQ(Account().avatar["me"].Int(), 3);
    EXPECT_NE(Account().avatar["fID"].Text(), "");
}

// --- bundles that do not come

TEST_F(Avatars, FallbacksStandInForAMissingOrDamagedBundle)
{
    game.IgnoreErrors("2_AvatarItems_200.bundle");
    StartAs(isla);
    for (const server::Fault& fault :
         {server::Fault{.where = wardrobe, .times = 99, .status = 404},
          server::Fault{.where = wardrobe, .times = 99, .reply = "PK rubbish"}}) {
        server.ClearFaults();
        server.Inject(fault);
        game.Restart();
        WaitForLobby();
        ExpectShown(header, "of01 ff03 hf01");
    }
}

TEST_F(Avatars, ASlowContentServerDelaysNeitherTheStartNorTheAvatar)
{
    using namespace std::chrono_literals;
    server.Inject({.where = "/content/AvatarBundles_2/catalogue_200.json", .delay = 20s});
    server.Inject({.where = wardrobe, .delay = 10s});
    StartAs(isla);
    WaitForLobby(16);
    ExpectShown(header, "of01 ff03 hf01", 2);
    ExpectShown(header, "ou03 ff03 hf07", 40);
}

TEST_F(Avatars, AMissingListOfItemsIsAskedForAgain)
{
    game.ExpectError("Cannot load remote config");
    server.Inject({.where = "/content/AvatarBundles_2/avatar_bundles_list.json", .status = 503});
    StartAs(isla);
    WaitForLobby();
    ExpectShown(header, "ou03 ff03 hf07", 40);
}

TEST_F(Avatars, OnlyTheLastOfTwoQuickChangesIsShown)
{
    using namespace std::chrono_literals;
    StartAs("1|0|0|1_21|1_hf01|1_ff01|1_of01|||");
    WaitForLobby();
    server.Inject({.where = wardrobe, .delay = 1s});
    const auto avatar = MAvatarController::PlayerAvatar();
    for (const char* hair : {"200_hf07", "1_hf02"}) {
        avatar->Hair.ID = hair;
        avatar->FireOnModelChangedEvent(false);
    }
    game.Run(3);
    ExpectShown(header, "of01 ff01 hf02");
    EXPECT_FALSE(MAvatarController::Instance()->IsBundleLoaded("200"));
}

TEST_F(Avatars, AWithdrawnItemIsTakenOffAfterTheLogin)
{
    server.Inject({.where = "/content/AvatarBundles_2/avatar_bundles_list.json",
                   .reply = R"([{"id": "200", "version": "1", "action": "remove"}])"});
    StartAs("1|0|0|1_21|1_hf01|1_ff01|1_of01|200_a05||");
    WaitForLobby();
    EXPECT_EQ(Account().avatar["d"].Text(), "1|0|0|1_21|1_hf01|1_ff01|1_of01|||");
}

// --- the profile

TEST_F(Avatars, TheOwnProfileShowsTheServersStatisticsAndChecksANewName)
{
    StartAs(isla, {.level = 27, .coins = 1'234'567'890, .games = 6});
    server.Change(app::Driver::PlayerId, [](server::Player& player) {
        player.ginGames = player.contractGames = 6;
        player.statistics = {
            .gamesWon = 7, .winStreak = 2, .bestWinStreak = 4, .roundsWon = 10, .gins = 4, .knocks = 6};
    });
    WaitForLobby();
    OpenProfile();
    game.Wait("WinLose/Value", "7/5");
    EXPECT_EQ(game.Text("Stats/Style"), "60% by knocking\n40% by gin");
    game.Run(1);
    game.Screenshot("profile");

    game.Click("EditName");
    for (const char* name : {"Al", "ThirteenChars"}) {
        TypeName(name);
        game.Wait("NameEditor/Length");
        EXPECT_FALSE(game.CanClick("NameEditor/Accept")) << name;
    }
    TypeName("BigBASTARD");
    game.Click("NameEditor/Accept");
    game.Wait("NameEditor/Forbidden");
    TypeName("WWWWWWWWWWWW");
    game.Click("NameEditor/Accept");
    game.Wait("LobbyHeaderView/Level/Name", "WWWWWWWWWWWW");
    game.Screenshot("long-name");
    EXPECT_EQ(Account().avatar["n"].Text(), "WWWWWWWWWWWW");
}

TEST_F(Avatars, StatisticsWithoutALevelLeaveThePlayersLevelAlone)
{
    StartInLobby({.level = 27});
    server.Inject({.where = "/api/playerProfile", .reply = R"({"playerProfile": {"sts": "S", "nGPTl": 3}})"});
    OpenProfile();
    game.Wait("GamesPlayed/Value", "3");
    EXPECT_EQ(ModelManager::Instance()->m_user->GetLevel(), 27);
}

// --- at the table

TEST_F(Avatars, TwoPlayersSeeEachOthersAvatarDeckAndProfile)
{
    StartAs(isla);
    WaitForLobby();
    server::WirePlayer other(server, {.level = 31, .ginGames = 40, .contractGames = 2});
    server.Grant(other.Id(), Json::Parse(R"([{"gTe": "CD", "id": "3"}])"));
    server.Change(other.Id(), [](server::Player& rival) {
        rival.avatar = Json::Parse(
            R"({"n": "MrWanker", "me": 1, "d": "0|2|1|1_20|200_hm09|1_fm03|201_ou06|1_a01|201_t03|"})");
        rival.records["decks"].Set("preferred", "3");
    });
    server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(7);
    player.Join(7);
    EXPECT_NE(other.Await("C2").find(isla), std::string::npos);
    player.WaitForTurn();

    ExpectShown("Player/Picture", "ou03 ff03 hf07");
    ExpectShown("Opponent/Picture", "ou06 fm03 hm09 a01 t03");
    game.Wait("Opponent/Plate/Name", "Mr######");
    other.Tell("CA", "{A5}");
    game.Wait("Opponent/Signs/Tear");
    game.Screenshot("crying");
    EXPECT_FALSE(game.IsVisible("InGameDecksButton/Open")); // The player has only the default deck.

    game.Click("Opponent/Portrait");
    game.Wait("GamesPlayed/Value", "42");
    game.Wait("RummyPlayerProfilePopup/LevelBar", "LVL 31");
    game.Wait("RummyPlayerProfilePopup/Player/Name", "Mr######");
    game.Run(1);
    EXPECT_EQ(game.Find("RummyPlayerProfilePopup/Deck/Image")->Get<ui::Image>()->Sprite()->Name(),
              "CardDecks/deck_3_fan.png");
    EXPECT_FALSE(game.IsVisible("EditAvatar") || game.IsVisible("ChangeDeck") ||
                 game.IsVisible("RummyPlayerProfilePopup/Coins"));
    game.Screenshot("opponent");
    game.Key(Key::Back);
    game.WaitGone("RummyPlayerProfilePopup");

    game.Click("Player/Portrait");
    game.Wait("RummyPlayerProfilePopup/Title", "My Profile");
    EXPECT_FALSE(game.IsVisible("EditAvatar") || game.IsVisible("EditName"));
}

TEST_F(Avatars, AnOpponentWithBrokenAvatarDataGetsTheDefaultAvatar)
{
    StartInLobby();
    server::WirePlayer other(server);
    server.Change(other.Id(), [](server::Player& rival) {
        rival.avatar = Json::Parse(R"({"n": "Finn", "me": 1, "d": "man|9"})");
    });
    server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(7);
    player.Join(7);
    player.WaitForTurn();
    ExpectShown("Opponent/Picture", "o3071 fm04 h3070");
    game.Wait("Opponent/Plate/Name", "Finn");
}

TEST_F(Avatars, ADeckIsChosenAtTheTable)
{
    game.Start();
    Grant(R"([{"gTe": "CD", "id": "3"}, {"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    server.Change(app::Driver::PlayerId, [](server::Player& account) {
        account.records["clientCache"].Remove("IN_GAME_DECKS_BUTTON_SHOWN");
    });
    WaitForLobby();
    player.Join(7, {.firstMover = server::West});
    player.WaitForTurn();
    game.Wait("InGameDecksButton/Tooltip", "Change your deck here", 0.1);
    game.Screenshot("tooltip");
    game.WaitGone("InGameDecksButton/Tooltip");
    const auto cardsShow = [](const std::string& prefix) {
        const auto cards = engine::FindAll<rummy::CardView>();
        return std::ranges::count_if(cards, [&](const auto& card) {
            return std::ranges::any_of(
                card->Object()->template GetAllBelow<ui::Image>(), [&](const auto& image) {
                    return image->Sprite() && image->Sprite()->Name().starts_with(prefix);
                });
        });
    };

    game.Click("InGameDecksButton/Open");
    game.Run(0.5);
    game.Screenshot("menu");
    game.Click("InGameDecksButton/Down");
    game.Run(0.5);
    game.Click("InGameDecksButton/Down");
    game.Click("Deck 3");
    game.WaitUntil([&] { return Preferred() == "3"; }, "the server to hear of the deck");
    EXPECT_GE(cardsShow("Cards_"), 11); // the hand and the open card
    game.Run(1);
    game.Screenshot("midnight");

    game.Click("InGameDecksButton/Open");
    game.ScrollTo("Deck 0");
    game.Click("Deck 0");
    game.WaitUntil([&] { return Preferred() == "0"; }, "the server to hear of the default deck");
    EXPECT_EQ(cardsShow("Cards_"), 0);
}

// --- goods

TEST_F(Avatars, GoodsShowTheLastItemAskedForAndTheDecksImage)
{
    using namespace std::chrono_literals;
    StartInLobby();
    const auto goods =
        ModelParser::ParseGoodsList(Json::Parse(R"([{"gTe": "I", "id": 501}, {"gTe": "I", "id": 509}])"));
    const auto cell =
        Template::Make<CardGamesGoodsListItemView>("goods/GoodsCell", game.Find("Lobby Canvas"));
    cell->Object()->SetSize({200, 200});
    server.Inject({.where = "/content/AvatarBundles_2/2_AvatarItems_201.bundle", .delay = 1s});
    cell->Init(goods, GoodsListType::Items, 0, true, false);
    cell->Init(goods, GoodsListType::Items, 1, true, false);
    EXPECT_TRUE(game.IsVisible("Items/DownloadingBundleAnimation"));
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("Items/DownloadingBundleAnimation"));
    EXPECT_EQ(game.Count("Items/hu02"), 0);
    EXPECT_EQ(game.Wait("Items/c03/Shop")->Size(), Vector2(160, 160));
    game.Screenshot("item");

    goods->m_decks = {*ModelParser::ParseCardDeckModelData(server::ReadData("decks.json")[0])};
    cell->Init(goods, GoodsListType::Decks, 0, true, false);
    game.Run(1);
    EXPECT_EQ(cell->Object()->GetBelow<CardDeckGoodsViewItem>()->Need<ui::Image>("Image")->Sprite()->Name(),
              "CardDecks/deck_1_fan.png");
    game.Screenshot("deck");
}

// --- decks

TEST_F(Avatars, ANewDeckIsOpenedChosenAndKeptAfterARestart)
{
    StartInLobby();
    Grant(R"([{"gTe": "CD", "id": "3"}, {"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    DeckController::Instance()->NewDeckAwarded(
        ModelParser::ParseCardDeckModelData(server::ReadData("decks.json")[2]), true);
    game.Wait("NewDeckOpeningPopup/Name", "Midnight");
    game.Run(1);
    game.Screenshot("pack");
    game.Click("NewDeckOpeningPopup/Open/Button");
    game.Wait("NewDeckOpeningPopup/Continue");
    game.Screenshot("revealed");
    game.Click("NewDeckOpeningPopup/Continue/Button");

    game.Wait("Deck 3/Active"); // It was won first, so it comes last, on the second page.
    EXPECT_EQ(ModelManager::Instance()->m_user->DeckIDs(), std::vector<std::string>({"0", "3", "1", "2"}));
    game.Click("List/Previous");
    game.Click("Deck 2/Select");
    game.Screenshot("selection");
    game.Key(Key::Back);
    game.WaitUntil([&] { return Preferred() == "2"; }, "the server to hear of the deck");

    game.Restart();
    WaitForLobby();
    game.WaitUntil([] { return AppliedFace() == "Cards_0"; }, "the deck's art");
    EXPECT_EQ(ModelManager::Instance()->m_activeDeck->Name, "Heather");
}

TEST_F(Avatars, StorePackagesBringAnItemAndADeck)
{
    StartInLobby();
    const auto buy = [&](const std::string& package) {
        game.Click("BuyCoins");
        game.Click(package + "/Button");
        game.Click("TestStoreDialog/Buy");
        game.Wait("GoodsReceivedPopup");
        game.Key(Key::Back);
        game.WaitGone("GoodsReceivedPopup");
    };
    buy("CashierItem3");
    EXPECT_TRUE(ModelManager::Instance()->m_inventory.HasItem("503"));
    EXPECT_EQ(MAvatarController::PlayerAvatar()->NewItemCount, 1);
    buy("CashierItem4");
    game.Wait("NewDeckOpeningPopup/Name", "Midnight");
}

TEST_F(Avatars, ALevelUpMarksTheUnlockedItemsOfThePlayersGender)
{
    StartAs(isla, {.level = 4, .isTester = true});
    ApproachNextLevel();
    WaitForLobby();
    OpenEditor(); // Items are new if they were unlocked since the last visit.
    game.Key(Key::Back);
    game.WaitGone("AvatarCreationPopup");
    player.Join(7, {.firstMover = server::West});
    while (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
        player.Pass();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 60);
    game.Wait("Results");
    // Level 5 also unlocks a jacket for men and a trophy for everybody.
    EXPECT_EQ(MAvatarController::Instance()->GetNewAvatarItemIds(), MAvatarController::Marks{"O200_of03"});
}

TEST_F(Avatars, ADeckThatDoesNotLoadIsNotPreferredAndTheLastChoiceWins)
{
    using namespace std::chrono_literals;
    game.Start();
    Grant(R"([{"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    WaitForLobby();
    server.Inject({.where = "/content/CardDecks/deck_1.bundle", .status = 404});
    game.ExpectError("deck_1.bundle");
    OpenProfile();
    game.Click("ChangeDeck");
    game.Click("Deck 1/Select");
    game.Click("CardDeckSelectionPopup/CloseButton");
    game.Wait("MessagePopup", "This deck did not arrive*");
    EXPECT_EQ(Preferred(), "");
    EXPECT_EQ(AppliedFace(), "card/2D");

    server.Inject({.where = "/content/CardDecks/deck_1.bundle", .delay = 2s});
    for (const char* id : {"1", "2"})
        DeckController::Instance()->ChooseDeck(ModelManager::Instance()->m_user->FindDeck(id)->CardDeckModel);
    game.Run(4);
    EXPECT_EQ(ModelManager::Instance()->m_activeDeck->ID, "2");
    EXPECT_EQ(Preferred(), "2");
}

TEST_F(Avatars, TheDeckPopupClosesBeforeItsListHasArrived)
{
    using namespace std::chrono_literals;
    StartInLobby();
    server.Inject({.where = "/api/getDeckInventory", .delay = 3s});
    OpenProfile();
    game.Click("ChangeDeck");
    game.Click("CardDeckSelectionPopup/CloseButton");
    game.WaitGone("CardDeckSelectionPopup");
    game.Run(4);
    EXPECT_EQ(Preferred(), "");
}

}
