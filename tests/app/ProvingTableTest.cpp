/*
 * Plays the Table scene through simulated clicks, drags and keys, and lets the world run between
 * them so that animations and the opponent's turns can finish. The tests read the result from the
 * scene itself: the cards of each fan, the children of the pile and the texts of the labels.
 */
#include "engine/ui/UiTest.h"

#include "app/proving/CardFan.h"
#include "app/proving/ProvingPopup.h"
#include "app/proving/ProvingTable.h"
#include "engine/data/Random.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using namespace app::proving;

namespace {

// Plays the scene that the program opens, as a player would.
class ProvingTableTest : public UiTest {
protected:
    ProvingTableTest()
    {
        // A fixed seed, set before the scene loads and deals, makes each test get the same cards
        // on every run.
        data::Random::Shared() = data::Random(1);
        SceneLoader::Load("Table");
        world.Run(5);
        table = FindFirst<ProvingTable>()->Object();
    }

    Ref<CardFan> Fan(const char* name) { return table->Find(name)->Get<CardFan>(); }
    std::string Text(const char* path) { return table->Find(path)->Get<ui::LabelBase>()->Text(); }
    std::vector<Ref<ProvingCard>> OwnCards() { return Fan("Hand")->Cards(); }
    // Its left side: the next card covers its middle.
    static ui::Spot Grip(const Ref<ProvingCard>& card)
    {
        return ui::Spot(card->Object()).screen - Vector2{70, 0};
    }

    ui::Input input{world};
    Ref<SceneObject> table;
};

// Of 52 cards, two hands of 10 and one on the pile leave 31 in the stock. Each turn takes the hand
// to 11 cards and back to 10, with the opponent's turn played in the 5 seconds after the throw.
TEST_F(ProvingTableTest, DealsThenTurnsAlternate)
{
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);
    EXPECT_EQ(Fan("Hidden")->CardCount(), 10);
    EXPECT_EQ(table->Find("Pile")->ChildCount(), 1);
    EXPECT_EQ(Text("StockCount/Number"), "31");
    EXPECT_TRUE(OwnCards().front()->IsOpen());
    EXPECT_FALSE(Fan("Hidden")->Cards().front()->IsOpen());

    for (int turn = 0; turn < 5; ++turn) {
        EXPECT_EQ(Text("Notice/Text"), "Your turn: draw a card");
        input.Click(table->Find("Stock"));
        world.Run(0.5);
        ASSERT_EQ(OwnCards().size(), 11u);
        const auto thrown = OwnCards()[3];
        input.Press(Grip(thrown));
        input.MoveTo(table->Find("Pile"));
        world.Run(0.5);
        input.Release();
        world.Step();
        EXPECT_EQ(thrown->Object()->Parent(), table->Find("Pile"));
        EXPECT_EQ(Text("Notice/Text"), "Aldous is thinking");
        world.Run(5);
        EXPECT_EQ(OwnCards().size(), 10u);
        EXPECT_EQ(Fan("Hidden")->CardCount(), 10);
    }
    // A new deal clears the cards that five turns have thrown, and leaves one on the pile.
    table->Get<motion::Animator>()->SetTrigger("deal");
    world.Run(5);
    EXPECT_EQ(table->Find("Pile")->ChildCount(), 1);
}

TEST_F(ProvingTableTest, ADraggedCardFindsRoomBetweenOthers)
{
    auto expected = OwnCards();
    const float before = expected[6]->Object()->Position().x;
    // Moves the card at index 1 to index 5, and those at 2 to 5 one place down. From index 6 on
    // nothing changes, so that card must hold its place during the drag.
    std::rotate(expected.begin() + 1, expected.begin() + 2, expected.begin() + 6);

    // From the second place to the sixth, a little above the others.
    input.Press(Grip(OwnCards()[1]));
    input.MoveTo(Grip(OwnCards()[5]).screen + Vector2{0, 60});
    world.Run(1);
    EXPECT_NEAR(expected[6]->Object()->Position().x, before, 1);
    // While the card is held, its future neighbours are spread apart to leave room for it.
    EXPECT_GT(expected[6]->Object()->Position().x - expected[4]->Object()->Position().x, 190);
    input.Release();
    world.Run(0.5);
    EXPECT_EQ(OwnCards(), expected);

    // What may not be thrown yet comes back.
    input.Drag(Grip(OwnCards()[0]), table->Find("Pile"));
    world.Run(1);
    EXPECT_EQ(OwnCards(), expected);
}

TEST_F(ProvingTableTest, ARoundIsPlayedToItsEnd)
{
    const std::string scores = Text("Player/Points") + Text("Opponent/Points");
    // Draws, sorts, knocks and throws until the popup appears; 20 turns are a bound, so that a
    // round that never ends fails instead of looping.
    for (int turn = 0; turn < 20 && !FindFirst<ProvingPopup>(); ++turn) {
        input.Click(table->Find("Stock"));
        world.Run(0.3);
        input.Click(table->Find("SortButton"));
        world.Run(0.5);
        input.Click(table->Find("Knock"));
        // The last one is of least use: it is thrown with two taps.
        input.Click(Grip(OwnCards().back()));
        input.Click(Grip(OwnCards().back()));
        world.Run(6);
    }
    ASSERT_TRUE(FindFirst<ProvingPopup>());
    EXPECT_TRUE(Fan("Hidden")->Cards().front()->IsOpen());
    EXPECT_NE(Text("Player/Points") + Text("Opponent/Points"), scores);
    input.Click(FindFirst<ProvingPopup>()->Panel()->Find("Next"));
    world.Run(6);
    EXPECT_FALSE(FindFirst<ProvingPopup>());
    EXPECT_EQ(Text("Notice/Text"), "Your turn: draw a card");
}

TEST_F(ProvingTableTest, APopupCoversTheTableUntilItIsClosed)
{
    input.Click(table->Find("Menu"));
    world.Run(0.6);
    ASSERT_TRUE(FindFirst<ProvingPopup>());
    input.PressKey(render::Key::Back);
    world.Run(0.3);
    EXPECT_FALSE(FindFirst<ProvingPopup>());
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);

    input.Click(table->Find("Menu"));
    world.Run(0.6);
    input.Click(FindFirst<ProvingPopup>()->Panel()->Find("NewDeal"));
    world.Run(0.5);
    // Half a second after NewDeal the old hand is gone and no new card has come yet.
    EXPECT_EQ(Fan("Hand")->CardCount(), 0);
    world.Run(5);
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);
}

}
