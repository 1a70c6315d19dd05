/*
 * Loads table cloths and card faces through the shared TableGraphicsLoader and checks what it then
 * holds. A cloth is requested for an offer and ends up in loadedTable, either at once from the
 * built-in art or after a download that a TableVersion setting turns on. Downloads finish only
 * while the game runs, so the tests read the result after letting time pass. The loader is shared
 * state, which is why a test clears it or first fills it with another cloth.
 */
#include "support/GinPlayer.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "support/MakePng.h"

namespace {

using namespace rummy;
using TableArt = Scenario;

std::shared_ptr<RummySitAndGoMatch> Offer(Variant variant, SubVariant subVariant = SubVariant::Regular)
{
    const auto offer = std::make_shared<RummySitAndGoMatch>();
    offer->variant = variant;
    offer->subVariant = subVariant;
    // With this world, a Regular offer falls under the setting TableVersion_room3, and "_v2" there
    // makes the loader ask for room3_v2.jpg.
    offer->worldId = "3";
    return offer;
}

TEST_F(TableArt, EveryKindOfTableHasABuiltInCloth)
{
    m_game.Start({.scene = ""});
    const auto loader = TableGraphicsLoader::Instance();
    for (const Variant variant :
         {Variant::Regular, Variant::Oklahoma, Variant::GinOnly, Variant::Faceless, Variant::Go7,
          Variant::Jokers, Variant::JokersGinOnly, Variant::Kalooki51}) {
        // The enumerators are walked as integers from 0 to C4PQ, so one added after C4PQ is not
        // covered until this bound moves.
        for (int subVariant = 0; subVariant <= int(SubVariant::C4PQ); ++subVariant) {
            const auto offer = Offer(variant, SubVariant(subVariant));
            // Without this, the cloth of the previous pass would satisfy the expectation even if
            // nothing was loaded.
            loader->loadedTable = nullptr;
            loader->LoadTableSprites(offer);
            EXPECT_TRUE(loader->loadedTable) << TableGraphicsLoader::GetTableSpriteKey(*offer);
        }
    }
    EXPECT_THROW(loader->LoadTableSprites(Offer(Variant::GoBig)), Error);
}

TEST_F(TableArt, AFailedDownloadIsReportedAndDoesNotShowTheLastRoom)
{
    m_game.Start({.settings = {{"TableVersion_room3", "_v2"}}});
    WaitForLobby();
    const auto loader = TableGraphicsLoader::Instance();
    loader->LoadTableSprites(Offer(Variant::Oklahoma));
    ASSERT_TRUE(loader->loadedTable);

    const Owner listener;
    std::vector<bool> reports;
    loader->OnGraphicsLoaded.Add(&listener, [&](bool loaded, const auto&) { reports.push_back(loaded); });
    m_game.ExpectError("HTTP status 404");
    loader->LoadTableSprites(Offer(Variant::Regular));
    // The failure is not reported from inside the call, but once the game has run.
    EXPECT_TRUE(reports.empty());
    m_game.Run(10);
    EXPECT_EQ(reports, std::vector{false});
    EXPECT_FALSE(loader->loadedTable);

    // The player has chosen another table meanwhile.
    m_game.ExpectError("HTTP status 404");
    loader->LoadTableSprites(Offer(Variant::Regular));
    // The later request wins: one report is added, true for the Oklahoma cloth, and the failed
    // Regular download adds none.
    loader->LoadTableSprites(Offer(Variant::Oklahoma));
    m_game.Run(10);
    EXPECT_EQ(reports, (std::vector{false, true}));
}

TEST_F(TableArt, ADownloadedClothLiesOnTheTableAndIsFetchedOnce)
{
    StartInLobby({.settings = {{"TableVersion_room1", "_v2"}}});
    m_server.Inject({.where = "/content/tableGraphics/Dynamic/room1_v2.jpg",
                     .delay = std::chrono::seconds(2),
                     .reply = MakePng(32, 18)});
    const auto expectCloth = [this] {
        const auto cloth = m_game.Find("Play/Graphics/Cloth")->Get<ui::Image>();
        EXPECT_EQ(cloth->Sprite()->Size(), Vector2(32, 18));
        // The sprite keeps its 32 by 18 pixels, so only the width of the object shows the
        // stretching.
        EXPECT_GT(cloth->Object()->Width(), 1800) << "it is stretched over the table";
    };
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    expectCloth();

    // The server does not have the file, so after a restart only the cache can supply it.
    m_game.Restart();
    m_game.Wait("TableView");
    player.WaitForTurn();
    expectCloth();
}

TEST_F(TableArt, TheTimeInTheBackgroundDoesNotCountForTheDownload)
{
    StartInLobby({.settings = {{"TableVersion_room3", "_v2"}}});
    m_server.Inject({.where = "/content/tableGraphics/Dynamic/room3_v2.jpg",
                     .delay = std::chrono::seconds(2),
                     .reply = MakePng(32, 18)});
    const auto loader = TableGraphicsLoader::Instance();
    loader->LoadTableSprites(Offer(Variant::Regular));
    // Forty seconds asleep far exceed the two that the reply takes. The three seconds of running
    // afterwards must be enough to finish the download.
    m_game.Sleep(40);
    m_game.Run(3);
    EXPECT_TRUE(loader->loadedTable);
}

TEST_F(TableArt, EachCardHasItsOwnFace)
{
    m_game.Start({.scene = ""});
    // The string holds two characters for each card, with 0 for the ten: 2D, AD, 2C, 0H and AS.
    for (const Card card : CardsList("2DAD2C0HAS")) {
        EXPECT_EQ(TableGraphicsLoader::Instance()->CardModelToSprite(card)->Name(),
                  "card/" + card.ToString());
    }
    EXPECT_EQ(TableGraphicsLoader::Instance()->CardModelToSprite(Card("$J"))->Name(), "card/$J");

    TableGraphicsLoader::Instance()->SetUseAltCards(true);
    TableGraphicsLoader::Instance()->LoadCardsGraphicsToMemory();
    EXPECT_EQ(TableGraphicsLoader::Instance()->CardModelToSprite(Card("0H"))->Name(), "card-large/0H");
}

}
