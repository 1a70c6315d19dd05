// The rules of the lobby's views, beside the real services but with models that the tests make.
#include "cardGames/marketing/VariantRoomPopup.h"
#include "common/popups/PopupManager.h"
#include "rummy/lobby/OverlayTableUnlocked.h"
#include "support/Scenario.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/HolidayLayersController.h"
#include "common/base/Deployment.h"
#include "common/marketing/IMSController.h"
#include "common/services/StateController.h"
#include "engine/data/Collections.h"
#include "engine/data/Xml.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/header/LobbyHeaderView.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/lobby/rooms/MatchView.h"
#include "rummy/lobby/rooms/OpenTableView.h"
#include "rummy/lobby/rooms/RoomOrder.h"
#include "rummy/models/RummyModelManager.h"
#include "server/net/MakeZip.h"

namespace rummy {

namespace {

using BonusTypes = Bonus::BonusTypes;

// Makes a table with a target of 40 points that the tests adjust as they need. Its worldId is "1"
// whichever room it is put in, so a room with that id should exist.
std::shared_ptr<RummySitAndGoMatch> Offer(int buyIn, int minLevel = 1)
{
    auto offer = std::make_shared<RummySitAndGoMatch>();
    offer->worldId = "1";
    offer->buyIn = buyIn;
    offer->minLevel = minLevel;
    offer->target = 40;
    return offer;
}

// Makes a bonus from the extra arguments, gives it its coins and adds it to the shared model. The
// returned pointer is the same bonus, so a test can still change its interval or entitlement
// afterwards.
template <class Kind, class... Arguments>
std::shared_ptr<Kind> Worth(int64_t coins, Arguments... arguments)
{
    auto bonus = std::make_shared<Kind>(arguments...);
    bonus->imsGoodsList->SetCoinsValue(coins);
    RummyModelManager::Instance()->bonuses.push_back(bonus);
    return bonus;
}

class LobbyViews : public Scenario {
protected:
    void SetUp() override
    {
        // The game starts without a scene, so each test opens just the views it needs. Model and
        // marketing are fetched after the start, and the player gets level 10, on which the
        // expected rooms and locks depend.
        m_game.Start({.scene = ""});
        m_model = RummyModelManager::Instance();
        m_player->SetLevel(10, 100, 0, false);
        m_model->SetUser(m_player);
        m_marketing = IMSController::Instance();
    }

    // One room for each level, with one table that opens at that level.
    void SetRooms(const std::vector<int>& levels, std::string initialId)
    {
        m_model->worlds.clear();
        m_model->initialWorldId = std::move(initialId);
        for (const int level : levels) {
            const auto world = std::make_shared<RummyWorld>();
            // The id is taken before the room is added, so ids count from 1: the first room is "1"
            // and is called "Room 1".
            world->id = std::to_string(m_model->worlds.size() + 1);
            world->name = "Room " + world->id;
            world->AddPage(std::make_shared<Page>(Page{1, "regular", "", {Offer(100, level)}}), -1);
            m_model->worlds.push_back(world);
        }
    }

    // Adds the banner behind those already at the location. The list holds the same object that is
    // returned, so a test can set its id, order or content later.
    MarketingData::ZonePointer AddBanner(const std::string& location,
                                         std::map<std::string, std::string> params = {})
    {
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->location = location;
        zone->source = "Banners/market-store.png";
        zone->optionalParams = std::move(params);
        m_marketing->bannersByLocations[location].push_back(zone);
        return zone;
    }

    template <class View>
    Ref<View> Open(const std::string& name)
    {
        return m_game.OpenView(name)->Get<View>();
    }

    Ref<SceneObject> MakeOnScreen(const std::string& xml)
    {
        std::vector<std::string> problems;
        const Template view("test", Template::ReadDraft(engine::data::ParseXml(xml, "test"), problems),
                            problems);
        EXPECT_EQ(problems, std::vector<std::string>());
        return view.Make(m_game.OpenView("startup/Dusk"));
    }

    Ref<RummyModelManager> m_model;
    std::shared_ptr<RummyUser> m_player = std::make_shared<RummyUser>();
    Ref<IMSController> m_marketing;
};

TEST_F(LobbyViews, PromoRoomsStandAroundTheInitialRoom)
{
    using Params = std::optional<std::map<std::string, std::string>>;
    // An unset value means no banner at all. A banner without a promoLocation goes to the right of
    // the initial room, "L" puts it on the left, and initialRoom makes the promo room itself the
    // one to open.
    const Params none, right{{{"x", ""}}}, left{{{"promoLocation", "L"}}}, opens{{{"initialRoom", "1"}}};
    // Take {10, right, left}: room 2 opens at the player's level, so it stays the initial room, R2
    // goes before it and R1 after it, giving "1 R2 2 R1 3". With level 11 the second room is out
    // of reach and room 1 takes its place, also as the point around which promo rooms stand.
    const struct {
        int levelOfSecond; // The player has level 10, and the server names the second room.
        Params r1, r2;
        std::string rooms;
        std::string first;
    } cases[] = {
        {10, none, none, "1 2 3", "2"},          {11, none, none, "1 2 3", "1"},
        {-1, none, none, "1 2 3", "1"},          {10, left, none, "1 R1 2 3", "2"},
        {10, right, none, "1 2 R1 3", "2"},      {11, right, none, "1 R1 2 3", "1"},
        {10, right, right, "1 2 R1 R2 3", "2"},  {10, left, left, "1 R1 R2 2 3", "2"},
        {10, right, left, "1 R2 2 R1 3", "2"},   {10, opens, left, "1 R2 2 R1 3", "R1"},
        {10, opens, opens, "1 2 R1 R2 3", "R1"}, {10, left, opens, "1 R1 2 R2 3", "R2"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        SetRooms({1, each.levelOfSecond, 20}, "2");
        m_marketing->bannersByLocations.clear();
        if (each.r1)
            AddBanner("R1", *each.r1);
        if (each.r2)
            AddBanner("R2", *each.r2);

        const int first = CreatePromoRooms(*m_model);
        std::vector<std::string> ids;
        for (const auto& world : m_model->worlds)
            ids.push_back(world->id);
        EXPECT_EQ(engine::data::Join(ids, " "), each.rooms);
        // CreatePromoRooms returns a position that counts from 1. For "1 R1 2 3" opening at room 2
        // it is 3, which is index 2 here.
        EXPECT_EQ(ids.at(size_t(first - 1)), each.first);

        m_marketing->bannersByLocations.clear();
        // The second call works on the list that the first one has already extended, so it has to
        // take its own rooms out again.
        CreatePromoRooms(*m_model);
        EXPECT_EQ(m_model->worlds.size(), 3U) << "the promo rooms go with their banners";
    }
}

TEST_F(LobbyViews, TheLobbyOpensWhereThePlayerLastPlayed)
{
    const auto panel = Open<LobbyMainPanelView>("lobby/rooms/MainPanel");
    // Rooms count from 1, and a lastRoom of 0 means none, so the initial room 4 opens. At uvsLevel
    // 3 the last room wins even if it is lower; at 4 the higher of the two does, so 3 gives Room 4
    // and 5 gives Room 5. The 9 lies past the end and leads to the last room.
    const struct {
        int segment;
        int lastRoom;
        const char* opens;
    } cases[] = {{3, 0, "Room 4"}, {3, 3, "Room 3"}, {4, 3, "Room 4"}, {4, 5, "Room 5"}, {3, 9, "Room 5"}};
    for (const auto& each : cases) {
        SetRooms({1, 1, 1, 1, 1}, "4");
        m_model->worlds[1]->worldType = World::WorldTypes::Virtual; // It has a number but no view.
        m_player->uvsLevel = each.segment;
        m_model->worldIndexForLastMatch = each.lastRoom;
        panel->PopulateRooms();
        m_game.Run(1);
        EXPECT_EQ(m_game.Text("Room/Name"), each.opens) << each.segment << ' ' << each.lastRoom;
        EXPECT_EQ(m_game.Count("Dots/Dot"), 4);
        EXPECT_FALSE(m_game.IsVisible("Tabs")) << "a single page needs none";
    }
}

TEST_F(LobbyViews, ThePlayerReturnsToTheSameRoomWhenAPromoRoomHasMoved)
{
    const auto panel = Open<LobbyMainPanelView>("lobby/rooms/MainPanel");
    AddBanner("R1");
    SetRooms({1, 1, 1}, "1");
    panel->PopulateRooms();
    panel->SetInitialWorldView(3); // the second room, behind the promo room
    // With room 2 as the initial one, the promo room moves behind it: "1 R1 2 3" becomes "1 2 R1
    // 3". Position 3 now belongs to R1, so the panel must remember the room and not its number.
    SetRooms({1, 1, 1}, "2");
    panel->PopulateRooms();
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("Room/Name"), "Room 2");
}

TEST_F(LobbyViews, OneBadTableOrRoomSpoilsNothingElse)
{
    SetRooms({1}, "1");
    auto& tables = std::static_pointer_cast<RummyWorld>(m_model->worlds[0])->pages[0]->matches;
    const auto unplayable = Offer(200), stray = Offer(300);
    // Variant::Missing stands for a table the client cannot play, and no room has the id "8".
    unplayable->variant = Variant::Missing;
    stray->worldId = "8";
    tables.insert(tables.end(), {unplayable, nullptr, stray, Offer(400), Offer(500), Offer(600, -1)});
    m_game.ExpectError("unimplemented variant type for Gin");
    m_game.ExpectError("There is no room");

    Open<LobbyMainPanelView>("lobby/rooms/MainPanel")->PopulateRooms();
    // The unplayable table and the null get no tile, so the five tiles are 100, 300, 400, 500 and
    // 600. The stray table is reported but still shown as the second, and the minimum level of -1
    // marks the fifth as upcoming.
    m_game.Wait("Table2/BuyIn", "*300");
    m_game.Wait("Table5/Lock", "Upcoming");
    m_game.Run(1);
    EXPECT_LT(m_game.MiddleOf("Table5").x, 1920 - 200) << "five tiles shrink to fit";
}

TEST_F(LobbyViews, TheLocksForLevelAndBalanceAreIndependent)
{
    // The table asks for level 20 and the player has 10, yet the tile starts unlocked: Init does
    // not apply the level lock, which comes from LockMatch below.
    const auto offer = Offer(100, 20);
    const auto tile = Open<MatchView>("lobby/rooms/Tile");
    m_player->SetCoins(5000);
    tile->Init(offer, 1.5F);
    EXPECT_FALSE(tile->IsLocked()) << "a limit of 0 is none";
    m_game.Wait("Goal", "40 points*×1.5");

    offer->maxBalance = 6000;
    // A balance equal to the limit is still allowed, and one coin more locks the tile. The tile
    // follows the player's coins by itself, without another Init.
    m_player->SetCoins(6000);
    EXPECT_FALSE(tile->IsLocked());
    m_player->SetCoins(6001);
    m_game.Wait("Lock", "You are too rich*");
    m_game.Screenshot("too-rich");
    // The -1 is a marker that starting a join would overwrite, so finding it unchanged after the
    // click shows that the locked tile ignored the tap.
    m_model->guaranteedPack = -1;
    m_game.Click("Tile");
    EXPECT_EQ(m_model->guaranteedPack, -1) << "the tap has begun a join";

    tile->LockMatch();
    // At 10 coins the balance lock no longer applies, so what remains is the level lock alone, and
    // it goes only with UnlockMatch.
    m_player->SetCoins(10);
    m_game.Wait("Lock", "Level 20");
    tile->UnlockMatch();
    m_game.WaitGone("Lock");
    EXPECT_TRUE(m_game.IsVisible("Play"));
}

TEST_F(LobbyViews, TheLeftPanelOffersWhatIsDue)
{
    const auto panel = Open<LobbyLeftPanelView>("lobby/LeftPanel");
    // Lets the panel settle and joins the names of the visible items in this fixed order, so one
    // comparison covers both what is shown and what is hidden.
    const auto shown = [&] {
        m_game.Run(0.3);
        std::vector<std::string> names;
        for (const char* name : {"DailyBonus", "HourlyBonus", "HourlyCountdown", "FreeCoins", "HourlyVideo"})
            if (m_game.IsVisible(name))
                names.emplace_back(name);
        return engine::data::Join(names, " ");
    };
    panel->UpdateBonusView();
    EXPECT_EQ(shown(), "") << "the server has sent no bonus";

    const auto hourly = Worth<HourlyBonus>(500);
    const auto daily = Worth<DailyBonus>(0);
    // Intervals of one and two hours let the two skips of 3600 seconds below make the bonuses due
    // one after the other.
    hourly->SetInterval(3600);
    daily->SetInterval(7200);
    // A video offer needs an entitled bonus as well as a banner. FreeCoins has its F5 banner but
    // stays hidden until this bonus is entitled, while the hourly video is entitled from the start
    // and waits for the V2 banner.
    const auto video = Worth<RewardedVideoBonus>(300, BonusTypes::RewardedVideoBonus);
    Worth<RewardedVideoBonus>(400, BonusTypes::RewardedHourlyVideoBonus)->isEntitled = true;
    AddBanner("F5")->dynamicContent.content = {Json::Parse(R"({"gLt": [{"gTe": "C", "quy": 750}]})")};
    panel->UpdateBonusView();
    EXPECT_EQ(shown(), "HourlyCountdown") << "the day's last video has been watched";
    video->isEntitled = true;
    panel->UpdateBonusView();
    EXPECT_EQ(shown(), "HourlyCountdown FreeCoins");
    m_game.Wait("HourlyCountdown", "00:59:59");
    // The amount comes from the goods in the F5 banner, not from the 300 coins of the bonus.
    m_game.Wait("FreeCoins", "*750");

    AddBanner("V2");
    panel->UpdateBonusView();
    // While the countdown runs, the hourly video takes the place of the free coins. They return
    // once the hourly bonus is due.
    EXPECT_EQ(shown(), "HourlyCountdown HourlyVideo");
    m_game.Screenshot("countdown");

    m_game.Skip(3600);
    EXPECT_EQ(shown(), "HourlyBonus FreeCoins");
    m_game.Wait("Bonuses/Badge", "1");
    m_game.Skip(3600);
    // Now both bonuses are due: the daily one is shown in place of the hourly one, but the badge
    // counts the two.
    EXPECT_EQ(shown(), "DailyBonus FreeCoins");
    m_game.Wait("Bonuses/Badge", "2");

    m_player->uvsLevel = 8;
    // Both bonuses are still due, so the badge goes because of the uvsLevel of 8 alone.
    panel->UpdateBonusView();
    m_game.WaitGone("Bonuses/Badge", 0.1);
}

// A running feature that spends gems, which is enough for the header to show the gem box for as
// long as the object exists.
struct GemFeature : Owner, Feature {
    GemFeature() { Describe({.name = "Fair", .spendsGems = true}); }
    bool IsRunning() const override { return true; }
    void OpenScreen() override {}
};

TEST_F(LobbyViews, TheHeaderShowsGemsWhereTheyCanBeSpentOrBought)
{
    const auto header = Open<LobbyHeaderView>("lobby/header/Header");
    m_game.Run(0.1);
    m_player->SetGemsBalance(7);
    EXPECT_FALSE(header->IsHeaderGemsActive());
    {
        // The block limits the feature's life: once it ends, ShowHeaderGems finds no reason to
        // show gems to a player of level 10.
        const GemFeature feature;
        m_player->SetGemsBalance(8);
        m_game.Wait("GemBox", "8");
    }
    header->ShowHeaderGems();
    EXPECT_FALSE(header->IsHeaderGemsActive());
    // Level 15 brings the gems without any feature, whereas level 10 did not.
    m_player->SetLevel(15, 100, 0, false);
    header->ShowHeaderGems();
    EXPECT_TRUE(header->IsHeaderGemsActive());

    m_player->SetLevel(6, 100, 0, false);
    header->ShowHeaderGems();
    EXPECT_FALSE(header->IsHeaderGemsActive());
    const auto gemPage = std::make_shared<IMSInteractionZone>();
    gemPage->templateId = IMSController::imsPoMinigameTemplate;
    m_marketing->AddIZone(gemPage);
    // The header reacts to this event on its own, so the new gem page makes the gems appear at
    // level 6 without another call to ShowHeaderGems.
    m_marketing->IMSEventDataChanged.Raise();
    EXPECT_TRUE(header->IsHeaderGemsActive());
}

TEST_F(LobbyViews, TheSignInNoticeWaitsForPopups)
{
    const auto header = Open<LobbyHeaderView>("lobby/header/Header");
    StateController::Instance()->SetSignedInProvider("Google");
    PopupManager::Instance()->ShowMessagePopup("Hello", PopupManager::AddMode::ShowAndRemove);
    m_game.Wait("MessagePopup");
    header->ShowSignedInIndicatorState();
    // Six seconds are longer than the notice stays up, which is at most 5.1 as checked below. Its
    // time must therefore start when the popup closes and not when it was requested.
    m_game.Run(6);
    EXPECT_FALSE(m_game.IsVisible("SignedIn"));
    m_game.Click("MessagePopup/OK");
    m_game.Wait("SignedIn", "You're signed in with Google");
    m_game.WaitGone("SignedIn", 5.1);
}

TEST_F(LobbyViews, TheUnlockOverlayShowsTheThreeDearestTables)
{
    std::vector tables{Offer(1000), Offer(250), Offer(5000), Offer(500)};
    // The tables hold plain pointers to these rooms, so the rooms have to outlive the overlay.
    RummyWorld village, hills, cellar;
    village.name = "Village", hills.name = "Hills", cellar.name = "Cellar";
    tables[0]->world = &village, tables[1]->world = &cellar, tables[2]->world = &hills,
    tables[3]->world = &village;
    PopupManager::Instance()->Show<OverlayTableUnlocked>(PopupManager::AddMode::ShowAndRemove, {}, tables);
    m_game.Wait("OverlayTableUnlocked/Title", "New tables for you");
    // The cheapest table, at 250, is left out and takes Cellar with it. Village has two of the
    // remaining tables but is named once.
    m_game.Wait("OverlayTableUnlocked/Rooms", "Village · Hills");
    m_game.Run(2);
    EXPECT_EQ(m_game.Count("Tables/MatchView"), 3);
    // The three tables stand from cheapest to dearest: 500, 1,000 and 5,000.
    m_game.Wait("Tables/MatchView[0]/BuyIn", "* 500");
    m_game.Wait("Tables/MatchView[2]/BuyIn", "* 5,000");
    m_game.Screenshot("unlocked");

    // A tap on one of the tables is enough to close the overlay.
    m_game.Press(m_game.MiddleOf("Tables/MatchView[1]"));
    m_game.Release();
    m_game.WaitGone("OverlayTableUnlocked");
}

TEST_F(LobbyViews, TheVariantRoomListsOrderedBannersFirst)
{
    AddBanner("M1")->id = "Loose";
    // This banner is added last but has an order, so it comes before the loose one and is selected
    // at first. Its VariantTab action has nothing to open, which is reported without keeping the
    // popup from listing it.
    const auto ordered = AddBanner("M1");
    ordered->id = "Ordered";
    ordered->order = 1;
    ordered->action.id = marketing::Action::VariantTab;
    m_game.ExpectError("Ordered has no child to open");
    VariantRoomPopup::Open(PopupManager::AddMode::ShowAndRemove);

    m_game.Wait("Categories/Ordered/Selected");
    EXPECT_EQ(m_game.Find("VariantCategoryItem[0]")->Name(), "Ordered");
    EXPECT_EQ(m_game.Count("VariantCategoryItem"), 2);
    EXPECT_FALSE(m_game.IsVisible("Down"));
    m_game.Click("Categories/Loose");
    // Going from the mark to its parent shows that the selection has moved to the clicked
    // category.
    EXPECT_EQ(m_game.Find("Categories/Selected")->Parent()->Name(), "Loose");
    m_game.Screenshot("variants");
}

TEST_F(LobbyViews, AnOpenTableHandsBackItsIndex)
{
    const auto offer = Offer(25'000);
    // Thresholds and multipliers belong together by index: 0 goes with 1 and 20 with 3. The goal
    // advertises the higher multiplier, ×3.
    offer->starsThresholds = {0, 20};
    offer->starsMultipliers = {1, 3};
    std::vector<int> opened;
    Open<OpenTableView>("lobby/rooms/OpenTable")->Setup(offer, 2, [&](int index) {
        opened.push_back(index);
    });
    m_game.Wait("Goal", "40 points*×3");
    m_game.Screenshot("open-table");
    m_game.Click("Play[*25K]");
    // The callback receives the index given to Setup, and one click calls it once.
    EXPECT_EQ(opened, std::vector{2});
}

TEST_F(LobbyViews, TheSideTabLinksToTheOtherGames)
{
    m_game.OpenView("AppsSideTab");
    // The rows are reached through the handle, so it is clicked first.
    m_game.Click("Handle");
    m_game.Click("Rows/Orwyn");
    EXPECT_FALSE(m_game.IsVisible("Rows/Marrowfell"));
    // The whole list is compared, so exactly one address may have been opened, the one the current
    // deployment gives for that row.
    EXPECT_EQ(m_game.OpenedAddresses(), std::vector{Deployment::Current().links.at("Orwyn")});
}

TEST_F(LobbyViews, HolidayPiecesAreDownloadedOnceAndPlacedOnceInEachLobby)
{
    const std::string path = "/content/HolidayLayers/holidaylayers_android.bundle";
    // The bundle is a zip of object drafts. The stray piece must be ignored, which is why two
    // children are expected below and not three.
    m_server.Inject({.where = path,
                     .reply = MakeZip({{"HolidayCenter.xml", "<object name='Centre' at='5 6'/>"},
                                       {"HolidayBottomLeft.xml", "<object name='Bottom'/>"},
                                       {"Stray.xml", "<object name='Stray'/>"}})});
    // Each round stands for a new lobby with an empty container. The second must get its pieces
    // from what the first has downloaded.
    for (int lobby = 0; lobby < 2; ++lobby) {
        const auto container = SceneObject::Make("Holidays");
        HolidayLayersController::Instance()->LoadLayers(3, true, container);
        m_game.Run(1);
        // Loading again into the same container must not add the pieces twice.
        HolidayLayersController::Instance()->LoadLayers(3, true, container);
        ASSERT_EQ(container->ChildCount(), 2);
        EXPECT_EQ(container->Find("Centre")->AnchoredPosition(), Vector2(5, 6));
        // The draft gives this piece no position, so it is placed at 0, 122, while the centre
        // piece keeps the 5, 6 of its draft.
        EXPECT_EQ(container->Find("Bottom")->AnchoredPosition(), Vector2(0, 122));
        container->Destroy();
    }
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), path, &server::LocalServer::Received::path), 1);
}

}

}
