/*
 * Checks two helpers for rectangles: one fits a rectangle into bounds without going below a least
 * size, the other places an object so that it covers a given part of the screen.
 */
#include "foundation/RectExtensions.h"

#include "engine/WorldTest.h"
#include "engine/scene/Screen.h"

namespace foundation::rectTest {

TEST(RectExtensions, KeepsARectangleInsideTheBounds)
{
    const Rect bounds{0, 0, 100, 100};
    const struct {
        Rect rect;
        Rect expected;
    } cases[] = {
        {{20, 20, 40, 40}, {20, 20, 40, 40}},   // is inside already
        {{-90, 20, 100, 40}, {0, 20, 30, 40}},  // grows to the right
        {{90, -300, 500, 50}, {70, 0, 30, 30}}, // lies outside in one direction
        {{-500, -500, 900, 900}, bounds},       // covers the bounds
        {{100, 0, 10, 100}, {70, 0, 30, 30}},   // only touches them
    };
    // For the second case, only 10 of the width lie inside, less than the 30 required, so it grows
    // to 30 from the left border.
    for (const auto& [rect, expected] : cases)
        EXPECT_EQ(RectExtensions::ClosestIntersectionThatMeetsConstraints(rect, bounds, {30, 30}), expected);
}

TEST_F(WorldTest, AnObjectCoversAPartOfTheScreen)
{
    const auto parent = SceneObject::Make("Parent");
    // Scale, position and pivot all differ from the plain case, so the placing has to allow for
    // each of them.
    parent->SetLocalScale(2);
    parent->SetPosition({100, 50});
    const auto object = SceneObject::Make("Object", parent);
    object->SetPivot({0, 1});
    const Rect target{200, 300, 80, 40};
    RectExtensions::SetScreenRect(*object, target);
    EXPECT_EQ(engine::Screen::BoundsOf(*object), target);
}

}
