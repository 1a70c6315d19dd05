// The board kit, played in its own scene. No server takes part.
#include "support/Scenario.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/views/world/FeatureWorld.h"
#include "kits/boardKit/BoardKitViews.h"

// A board whose goods decide how long it is.
class FairBoard final : public kits::BaseBoardView {
    COMPONENT(FairBoard)

public:
    // Read only while the tiles are generated, so a new value shows once the board has been
    // regenerated.
    int length = 3;

protected:
    // Tiles are numbered from 0 and made under the board's own object, so a board of length 5 has
    // five child objects. A length of 0 gives an empty board.
    std::vector<engine::Ref<kits::BaseTileView>> GenerateBoard() override
    {
        std::vector<engine::Ref<kits::BaseTileView>> tiles;
        for (int i = 0; i < length; ++i) {
            const auto tile = engine::Template::Find("boardKit/Tile")->Make<kits::BoardKitTile>(Object());
            tile->SetGoods(m_goods);
            tile->Init(i);
            tiles.push_back(tile);
        }
        return tiles;
    }
    // With true, OnBoardChange makes new tiles, and so a changed length takes effect.
    bool BoardRequiresRegenerationOnBoardChange() const override { return true; }

private:
    const kits::TollgroveGoodsList m_goods = features::TollgroveGoodsJsonParser::ParseGoodsList(
        engine::data::Json::Parse(R"([{"gTe": "C", "quy": 5}])"));
};
REGISTER_COMPONENT(FairBoard)

namespace {

using engine::data::Format;
using features::FeatureWorld;

class KitsBoard : public Scenario {
protected:
    void Start()
    {
        m_game.Start({.scene = "BoardKit"});
        m_game.Wait("RollButton/Count", "×0");
        m_game.Click("Guide/Start");
        // The guide's button brings the ten rolls. Waiting for the full count keeps a test from
        // clicking while it still runs up.
        m_game.Wait("RollButton/Count", "×10");
    }
    kits::BoardKitGame& Game() { return *m_game.Wait("Lounge")->Get<kits::BoardKitGame>(); }
    // Between turns the condition holds already, so a turn must have begun before the call;
    // otherwise it returns without waiting for one.
    void WaitForTurnEnd()
    {
        m_game.WaitUntil([this] { return !Game().IsInTurn(); }, "the end of the turn");
        m_game.Run(0.1);
    }
    // Returns whether the walker stands on its tile.
    bool IsInPlace()
    {
        const auto walker = Game().character;
        const auto tile = Game().board->TryGetTile(Game().CurrentTile());
        // A distance below one unit counts as in place, which leaves room for rounding.
        return (FeatureWorld::PositionOf(walker->Object()) - walker->PositionOn(tile)).Length() < 1;
    }
};

TEST_F(KitsBoard, TheWalkerMovesAsItsTileSays)
{
    Start();
    const auto isDrawn = [this](int tile) {
        return Game().board->TryGetTile(tile)->Object()->Need("NC_CULLING")->IsActive();
    };
    EXPECT_TRUE(isDrawn(0));
    EXPECT_FALSE(isDrawn(36)) << "far above the window";

    // Each throw starts where the one before has ended, so the rows can't change places. Five from
    // tile 0 reaches tile 5, whose banana takes the walker to 3; five more reach 8, whose ladder
    // leads to 17. The last throw goes from 38 past the end of the board to 1.
    const struct {
        const char* face;
        const char* movement; // the state of the walker's clip on its way
        int tile;
    } throws[] = {
        {"Five", "banana", 3}, {"Five", "ladder", 17},         {"Two", "booster", 22},
        {"Two", "snake", 13},  {"Three", "teleportStart", 28}, {"Four", "teleportOneWayStart", 38},
        {"Five", "walk", 1},
    };
    for (const auto& [face, movement, tile] : throws) {
        SCOPED_TRACE(movement);
        m_game.Click(Format("Choice/{0}", face));
        const auto isOnItsWay = [&] { return Game().character->Anim()->CurrentState() == movement; };
        // Seeing the clip proves that the turn has begun, which WaitForTurnEnd relies on.
        m_game.WaitUntil(isOnItsWay, movement);
        m_game.Run(0.2);
        m_game.Screenshot(movement);
        WaitForTurnEnd();
        EXPECT_EQ(Game().CurrentTile(), tile);
        EXPECT_TRUE(IsInPlace());
    }
}

TEST_F(KitsBoard, GivesRollsAndUsesThemByTapsAndByHolding)
{
    Start();
    m_game.Wait("RollButton/Hand");
    m_game.Click("RollButton/Disc");
    EXPECT_FALSE(m_game.IsVisible("RollButton/Hand"));
    EXPECT_EQ(m_game.Text("RollButton/Count"), "×9");
    WaitForTurnEnd();
    EXPECT_NE(Game().CurrentTile(), 0);

    const auto hold = [&](double seconds) {
        m_game.Press(m_game.PointOn("RollButton/Disc"));
        m_game.Run(seconds);
        m_game.Release();
    };
    const int rolls = Game().Rolls();
    hold(0.4);
    // Time enough for a roll to lower the count, had the short press started one.
    m_game.Run(0.5);
    EXPECT_EQ(Game().Rolls(), rolls) << "neither a tap nor long enough";

    hold(1.2);
    m_game.Wait("RollButton/Auto");
    const int first = Game().CurrentTile();
    // Both conditions are needed: the new tile shows that a roll has been played, the missing Auto
    // sign that rolling by itself is over.
    m_game.WaitUntil([&] { return Game().CurrentTile() != first && !m_game.IsVisible("RollButton/Auto"); },
                     "the last roll", 300);
    WaitForTurnEnd();
    while (Game().Rolls() > 0) { // which its tile has brought
        m_game.Click("RollButton/Disc");
        WaitForTurnEnd();
    }
    EXPECT_EQ(m_game.Text("RollButton/Count"), "×0");
    EXPECT_TRUE(m_game.IsVisible("RollButton/Count/Buy"));

    // Without rolls the same button fetches ten new ones instead of starting a turn.
    m_game.Click("RollButton/Disc");
    m_game.Wait("RollButton/Count", "×10");
    hold(1.2);
    m_game.Click("RollButton/Disc");
    WaitForTurnEnd();
    // A pause in which the next roll would start if the hold were still in force.
    m_game.Run(1);
    EXPECT_FALSE(Game().IsInTurn()) << "a touch stops it";
}

TEST_F(KitsBoard, RollsOnceTheAwardedRollsAreThere)
{
    // The fixture's Start would wait for the count to reach ten; here the button is pressed while
    // the count may still be running.
    m_game.Start({.scene = "BoardKit"});
    m_game.Click("Guide/Start");
    m_game.Press(m_game.PointOn("RollButton/Disc"));
    m_game.Wait("RollButton/Auto");
    m_game.Release();
    m_game.WaitUntil([this] { return Game().IsInTurn(); }, "the first roll");
    m_game.Click("RollButton/Disc");
    m_game.Run(1.2); // longer than the count to ten takes
    EXPECT_EQ(m_game.Text("RollButton/Count"), Format("×{0}", Game().Rolls()));
}

TEST_F(KitsBoard, CanGrow)
{
    Start();
    const auto board = engine::SceneObject::Make("Fair", Game().board->Object())->Add<FairBoard>();
    board->Initialize();
    board->length = 5;
    board->OnBoardChange();
    EXPECT_EQ(board->TilesAmount(), 5);
    // Three old and five new tiles would make eight children. The old ones may leave the scene
    // later than the board's own list, hence the short run.
    m_game.Run(0.1);
    EXPECT_EQ(board->Object()->ChildCount(), 5) << "the old tiles are gone";
}

TEST_F(KitsBoard, ShowsWhatTheWalkerWins)
{
    Start();
    m_game.Click("Choice/One");
    m_game.Wait("Won/Goods", "500");
    m_game.Run(0.3);
    m_game.Screenshot("won");
    m_game.WaitGone("Won/Goods");

    // The rosette doubles the coins.
    for (const char* face : {"Six", "Six", "One"}) {
        // The first throw has left the walker on tile 1, so these lead to 7, 13 and 14.
        m_game.Click(Format("Choice/{0}", face));
        WaitForTurnEnd();
    }
    EXPECT_EQ(Game().CurrentTile(), 14);
    m_game.Screenshot("doubled");
    EXPECT_EQ(m_game.Text("Tile15/NC_ContentQuantity"), "3,000");

    // Deliveries that overlap have a container each, which later ones use again.
    const auto deliver = [&] { Game().delivery->OnTileGoodsReceived(Game().Tiles()[1].goods); };
    const auto containers = [&] { return Game().delivery->Object()->ChildCount(); };
    deliver();
    m_game.Run(0.5);
    deliver();
    EXPECT_EQ(containers(), 2);
    // After this both deliveries are over, so the third finds a free container and the number
    // stays at 2.
    m_game.Run(2);
    deliver();
    EXPECT_EQ(containers(), 2);
}

}
