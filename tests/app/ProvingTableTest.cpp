#include "engine/ui/UiTest.h"

#include "app/proving/CardFan.h"
#include "app/proving/ProvingPopup.h"
#include "app/proving/ProvingTable.h"
#include "engine/data/Random.h"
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
        return ui::Spot(*card->Object()).screen - Vector2{70, 0};
    }

    ui::Input input{world};
    Ref<SceneObject> table;
};

TEST_F(ProvingTableTest, DealsThenTurnsAlternate)
{
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);
    EXPECT_EQ(Fan("Hidden")->CardCount(), 10);
    EXPECT_EQ(table->Find("Pile")->ChildCount(), 1);
    EXPECT_EQ(Text("StockCount/Number"), "31");
    EXPECT_TRUE(OwnCards().front()->IsOpen());
    EXPECT_FALSE(Fan("Hidden")->Cards().front()->IsOpen());

    input.Click(table->Find("Stock"));
    world.Run(0.5);
    ASSERT_EQ(Fan("Hand")->CardCount(), 11);
    const auto thrown = OwnCards()[3];
    input.Press(Grip(thrown));
    input.MoveTo(table->Find("Pile"));
    world.Run(0.5);
    input.Release();
    world.Step();
    EXPECT_EQ(thrown->Object()->Parent(), table->Find("Pile"));
    EXPECT_EQ(Text("Notice/Text"), "Aldous is thinking");
    world.Run(5);
    EXPECT_EQ(Text("Notice/Text"), "Your turn: draw a card");
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);
    EXPECT_EQ(Fan("Hidden")->CardCount(), 10);
}

TEST_F(ProvingTableTest, ADraggedCardFindsRoomBetweenOthers)
{
    auto expected = OwnCards();
    const float before = expected[6]->Object()->Position().x;
    std::rotate(expected.begin() + 1, expected.begin() + 2, expected.begin() + 6);

    // From the second place to the sixth, a little above the others.
    input.Press(Grip(OwnCards()[1]));
    input.MoveTo(Grip(OwnCards()[5]).screen + Vector2{0, 60});
    world.Run(1);
    EXPECT_EQ(Fan("Hand")->CardCount(), 9);
    EXPECT_NEAR(expected[6]->Object()->Position().x, before, 1);
    EXPECT_GT(expected[6]->Object()->Position().x - expected[4]->Object()->Position().x, 190);
    input.Release();
    world.Run(0.5);
    EXPECT_EQ(OwnCards(), expected);

    // What may not be thrown yet comes back.
    input.Drag(Grip(OwnCards()[0]), table->Find("Pile"));
    world.Run(1);
    EXPECT_EQ(OwnCards(), expected);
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
    EXPECT_EQ(Fan("Hand")->CardCount(), 0);
    world.Run(5);
    EXPECT_EQ(Fan("Hand")->CardCount(), 10);
}

}
