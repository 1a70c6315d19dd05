/*
 * Covers searches for objects by name below a given one, the lookup of components and root objects
 * in the scene, and small helpers that set texts and edges. The tests build little object trees
 * and compare the very objects that come back, as several share a name. Failed lookups in the
 * scene return nothing and leave a line in the log.
 */
#include "engine/WorldTest.h"

#include "common/base/FindDeepChild.h"
#include "common/base/SceneUtils.h"
#include "common/base/ViewUtils.h"
#include "common/widgets/AnimationCallback.h"
#include "engine/scene/Scene.h"

using namespace common;
using engine::Ref;
using engine::SceneObject;

using SceneServicesTest = WorldTest;

TEST_F(SceneServicesTest, SearchByName)
{
    const auto top = SceneObject::Make("T");
    const auto a = SceneObject::Make("A", &*top, false);
    const auto x = SceneObject::Make("X", &*a);
    const auto deep = SceneObject::Make("T", &*x);
    const auto b = SceneObject::Make("B", &*top);
    const auto shallow = SceneObject::Make("T", &*b);

    // The search goes down one branch before it tries the next: the T below A and X is found ahead
    // of the one directly below B. The starting object is called T as well but isn't a match for
    // itself.
    EXPECT_EQ(FindDeepChild(top, "T"), deep);
    EXPECT_EQ(FindDeepChild(b, "T"), shallow);
    EXPECT_FALSE(FindDeepChild(shallow, "T"));
    EXPECT_FALSE(FindDeepChild(top, "t"));
    EXPECT_EQ(FindDeepChildren(top, "T"), (std::vector{deep, shallow}));

    SceneObject::Make("Xy", &*top);
    std::vector<Ref<SceneObject>> found;
    EXPECT_TRUE(FindDeepChildrenContains(top, "X", found));
    // Here a part of the name is enough, and the order differs: Xy, a direct child, comes ahead of
    // X, which lies one level deeper.
    EXPECT_EQ(found, (std::vector{top->Child(2), x}));
    // The list still holds the matches from before when it is passed in; the result must be false
    // nevertheless.
    EXPECT_FALSE(FindDeepChildrenContains(top, "Z", found));
}

TEST_F(SceneServicesTest, PartsOfTheScreenByClass)
{
    const auto view = SceneObject::Make("Lobby", nullptr, false);
    const auto part = SceneObject::Make("Part", &*view)->Add<AnimationCallback>();
    EXPECT_EQ(SceneUtils::GetStoredComponent<AnimationCallback>(), part);
    EXPECT_EQ(SceneUtils::GetRootGameObject("Lobby"), view);
    view->Destroy();
    EXPECT_FALSE(SceneUtils::GetStoredComponent<AnimationCallback>());
    EXPECT_TRUE(Logged("No component of type AnimationCallback found"));
    EXPECT_FALSE(SceneUtils::GetRootGameObject("Lobby"));
    EXPECT_TRUE(Logged("No scene object is called Lobby"));

    // A component of the active scene takes precedence over a kept one.
    const auto kept = SceneObject::Make("kept")->Add<AnimationCallback>();
    kept->Object()->KeepAcrossScenes();
    EXPECT_EQ(SceneUtils::GetStoredComponent<AnimationCallback>(), kept);
    const auto shown = SceneObject::Make("shown")->Add<AnimationCallback>();
    SceneUtils::RefreshComponents();
    EXPECT_EQ(SceneUtils::GetStoredComponent<AnimationCallback>(), shown);
}

TEST_F(SceneServicesTest, TextsAndEdges)
{
    const auto object = SceneObject::Make("button");
    const auto plain = SceneObject::Make("plain", &*object)->Add<engine::ui::Label>();
    const auto caption = SceneObject::Make("caption", &*object)->Add<engine::ui::RichLabel>();
    AssetBundleUtils::SetTextForTransform(caption->Object(), "5", true);
    // The flag asks for a coin in front of the text. A rich label gets it as a sprite tag, a plain
    // label gets the text alone.
    EXPECT_EQ(caption->Text(), "<sprite=coin>5");
    AssetBundleUtils::SetTextForTransform(plain->Object(), "5", true);
    EXPECT_EQ(plain->Text(), "5");

    RectTransformExtensions::SetTop(*object, 60);
    RectTransformExtensions::SetRight(*object, 5);
    // Distances count inwards from the edge, but offsets count to the right and upwards, so both
    // change their sign.
    EXPECT_EQ(object->OffsetMax(), engine::Vector2(-5, -60));
}
