/*
 * Checks how objects get their size and place: from the window, from anchors and offsets within
 * the parent, and through the parent's position, rotation and scale. Further tests go from world
 * to screen and back, and through the order of siblings. Most expected values can be worked out by
 * hand from the few numbers set just before them.
 */
#include "engine/WorldTest.h"

#include "engine/scene/Screen.h"

using namespace engine;

namespace placingTest {

class PlacingTest : public WorldTest {
protected:
    // The window size is shared by the whole program, so it is put back for the tests that follow.
    ~PlacingTest() override { Screen::SetWindow(1920, 1080); }
};

void ExpectNear(Vector3 actual, Vector3 expected)
{
    EXPECT_LT((actual - expected).Length(), 0.01f) << actual.x << " " << actual.y << " " << actual.z;
}

// Reads its size once, as progress bars do.
class Ruler final : public Component {
    COMPONENT(Ruler)

public:
    Vector2 size;

protected:
    // Runs within Add, so the size must be right before any step of the world.
    void OnCreated() override { size = Object()->Size(); }
};
REGISTER_COMPONENT(Ruler)

TEST_F(PlacingTest, TheScreenGrowsOnOneAxis)
{
    auto root = SceneObject::Make("canvas");
    root->SetAnchors({0, 0}, {1, 1});
    Screen::SetWindow(2340, 1080);
    EXPECT_EQ(root->Add<Ruler>()->size, (Vector2{2340, 1080}));
    Screen::SetWindow(1024, 768);
    // The narrower window keeps the width of 1920 and grows in height: 768 * 1920 / 1024 = 1440.
    EXPECT_EQ(root->Size(), (Vector2{1920, 1440}));
}

TEST_F(PlacingTest, InsetsAndStretchedWidths)
{
    auto parent = SceneObject::Make("parent");
    parent->SetSize({400, 300});
    auto child = SceneObject::Make("child", parent.Get());
    child->SetAnchors({0, 0}, {1, 0.5f});
    child->SetOffsetMin({10, 0});
    child->SetOffsetMax({-20, 0});
    EXPECT_EQ(child->Size(), (Vector2{370, 150}));
    child->SetInset(Edge::Top, 60, 50);
    EXPECT_EQ(child->OffsetMax(), (Vector2{-20, -60}));
    EXPECT_EQ(child->Size(), (Vector2{370, 50}));
    child->SetWidth(100);
    EXPECT_EQ(child->Width(), 100);
    // The width of 100 is held as 300 less than the stretched 400, so a parent of 500 gives 200.
    parent->SetWidth(500);
    EXPECT_EQ(child->Width(), 200);
}

TEST_F(PlacingTest, PlacesThroughTurnedParents)
{
    auto parent = SceneObject::Make("parent");
    parent->SetLocalPosition({100, 50});
    parent->SetLocalRotation({0, 0, 90});
    parent->SetLocalScale({2, 2, 0});
    auto child = SceneObject::Make("child", parent.Get());
    child->SetLocalPosition({10, 0});
    // The local 10 is doubled to 20 and turned by 90 degrees to point up, which gives 50 + 20 =
    // 70.
    ExpectNear(child->Position(), {100, 70});
    ExpectNear(child->Rotation(), {0, 0, 90});

    child->SetParent(nullptr);
    ExpectNear(child->LocalPosition(), {100, 70});
    ExpectNear(child->LocalRotation(), {0, 0, 90});
    child->SetParent(parent.Get(), Keep::Nothing);
    ExpectNear(child->Position(), {100, 50});
    child->SetPosition({100, 70});
    ExpectNear(child->LocalPosition(), {10, 0});
    child->SetRotation({0, 0, 30});
    ExpectNear(child->LocalRotation(), {0, 0, -60});
}

TEST_F(PlacingTest, ScreenPoints)
{
    auto card = SceneObject::Make("card");
    card->SetLocalPosition({200, 100, -500});
    // Halfway to the camera, objects appear twice as far from the centre.
    const Vector2 seen = Screen::FromWorld(card->Position());
    EXPECT_EQ(seen, (Vector2{960 + 400, 540 + 200}));
    const auto back = Screen::OntoPlane(*card, seen);
    ASSERT_TRUE(back);
    ExpectNear(Vector3(*back), {});
    card->SetLocalPosition({});
    card->SetLocalRotation({0, 90, 0});
    // Seen edge on, the card's plane runs along the line of sight and has no point to offer.
    EXPECT_FALSE(Screen::OntoPlane(*card, {960, 540}));
}

TEST_F(PlacingTest, SiblingOrder)
{
    auto hand = SceneObject::Make("hand");
    for (auto name : {"a", "b", "c", "d"})
        SceneObject::Make(name, hand.Get());
    const auto order = [&] {
        std::string names;
        for (const auto& child : hand->Children())
            names += child->Name();
        return names;
    };
    hand->Find("b")->SetLastSibling();
    EXPECT_EQ(order(), "acdb");
    hand->Find("d")->SetFirstSibling();
    EXPECT_EQ(order(), "dacb");
    // The index counts without the moved child: "d" is taken out of "dacb", leaving "acb", and
    // goes in at 2. An index past the end, as below, means last.
    hand->Find("d")->SetSiblingIndex(2);
    EXPECT_EQ(order(), "acdb");
    hand->Find("a")->SetSiblingIndex(99);
    EXPECT_EQ(order(), "cdba");
}

}
