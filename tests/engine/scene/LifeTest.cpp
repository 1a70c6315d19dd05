/*
 * Checks which hooks a component hears over its life, in which order, and what happens when a hook
 * hides or destroys something midway. Each Witness writes its object's name and the hook to a
 * shared log, then runs the action the test gave it. The tests step the world by hand and compare
 * the whole log, so a hook too many fails just as a missing one does.
 */
#include "engine/WorldTest.h"

#include "engine/scene/Template.h"

using namespace engine;

namespace lifeTest {

using Log = std::vector<std::string>;
// Outlives the single test, as does onCreated, so the fixture has to reset both.
Log log;

class Witness;
std::function<void(Witness&)> onCreated; // shared, because it must be set before an instance exists

// Records its hook calls, and runs the test's action in one of them.
class Witness : public Component {
    COMPONENT(Witness)

public:
    std::function<void(Witness&)> onEnabled;
    std::function<void(Witness&)> onDisabled;
    std::function<void(Witness&)> onFrame;

protected:
    void OnCreated() override { Note("created", onCreated); }
    void OnEnabled() override { Note("enabled", onEnabled); }
    void OnFirstFrame() override { Note("first", {}); }
    // Writes nothing, so that tests can run several steps and still compare the exact log.
    void OnFrame() override
    {
        if (onFrame)
            onFrame(*this);
    }
    void OnDisabled() override { Note("disabled", onDisabled); }
    void OnDestroyed() override { Note("destroyed", {}); }

private:
    void Note(const std::string& hook, const std::function<void(Witness&)>& act)
    {
        // The entry comes before the action, so whatever the action sets off is listed after the
        // hook that caused it.
        log.push_back(Object()->Name() + " " + hook);
        if (act)
            act(*this);
    }
};
REGISTER_COMPONENT(Witness)

class LifeTest : public WorldTest {
protected:
    LifeTest()
    {
        log.clear();
        onCreated = {};
    }
};

// On a hidden object a component is created at once, but enabled only when the object is shown.
// Its first frame comes in the next step, and only once.
TEST_F(LifeTest, MadeHiddenThenShown)
{
    auto object = SceneObject::Make("a", nullptr, false);
    object->Add<Witness>();
    m_world.Step();
    EXPECT_EQ(log, Log({"a created"}));
    object->SetActive(true);
    EXPECT_EQ(log, Log({"a created", "a enabled"}));
    m_world.Step();
    m_world.Step();
    EXPECT_EQ(log, Log({"a created", "a enabled", "a first"}));
}

// Hiding within the created hook prevents the enabling that would follow. As nothing was enabled,
// there is no disabled entry either.
TEST_F(LifeTest, HidingItselfWhenCreated)
{
    onCreated = [](Witness& witness) { witness.Object()->SetActive(false); };
    auto object = SceneObject::Make("a");
    object->Add<Witness>();
    EXPECT_EQ(log, Log({"a created"}));
    object->SetActive(true);
    EXPECT_EQ(log, Log({"a created", "a enabled"}));
}

TEST_F(LifeTest, DestroyingItselfWhenCreated)
{
    auto object = SceneObject::Make("a");
    for (auto other : {object, object, SceneObject::Make("child", object.Get())})
        other->Add<Witness>();
    // Lets the originals have their first frame now, so that the log later holds entries of the
    // copy alone.
    m_world.Step();
    log.clear();
    onCreated = [](Witness& witness) { witness.Object()->Destroy(); };
    // The copy's first component destroys the whole copy while it is being made, so the caller
    // gets an empty reference.
    EXPECT_FALSE(Copy(*object));
    m_world.Step();
    EXPECT_EQ(log, Log({"a created", "a destroyed"})) << "the other components hear nothing";
}

TEST_F(LifeTest, AComponentDestroyedOnTheWayHearsNoMore)
{
    auto object = SceneObject::Make("a");
    onCreated = [](Witness& witness) { witness.Destroy(); };
    object->Add<Witness>();
    m_world.Run(2 * Clock::step);
    EXPECT_EQ(std::exchange(log, {}), Log({"a created", "a destroyed"}));

    onCreated = {};
    // While hidden, both are created but not enabled. Showing the object then enables them in
    // turn, and the first destroys the second before it is reached.
    object->SetActive(false);
    auto first = object->Add<Witness>();
    auto second = object->Add<Witness>();
    first->onEnabled = [&](Witness&) { second->Destroy(); };
    log.clear();
    object->SetActive(true);
    m_world.Run(2 * Clock::step);
    EXPECT_EQ(log, Log({"a enabled", "a destroyed", "a first"}));
}

TEST_F(LifeTest, DestroyingATree)
{
    auto root = SceneObject::Make("root");
    auto shown = SceneObject::Make("shown", root.Get());
    auto hidden = SceneObject::Make("hidden", root.Get(), false);
    for (auto object : {root, shown, hidden})
        object->Add<Witness>();
    size_t seen = 0;
    // Runs in the middle of the destruction: all three witnesses can still be found, and neither
    // destroying the root again nor showing it adds a hook call.
    root->Get<Witness>()->onDisabled = [&](Witness& witness) {
        seen = witness.Object()->GetAllBelow<Witness>(true).size();
        witness.Object()->Destroy();
        witness.Object()->SetActive(true);
    };
    auto component = hidden->Get<Witness>();
    log.clear();
    root->Destroy();
    EXPECT_EQ(seen, 3u);
    // The shown components are all disabled before the first is destroyed, parents ahead of
    // children. The hidden one was never enabled, so it is only destroyed.
    EXPECT_EQ(log, Log({"root disabled", "shown disabled", "root destroyed", "shown destroyed",
                        "hidden destroyed"}));
    EXPECT_FALSE(root || shown || hidden || component);
    Destroy(root);
    EXPECT_THROW(root->Destroy(), Error);
}

TEST_F(LifeTest, ChildrenGoAtOnce)
{
    auto parent = SceneObject::Make("parent");
    for (int i = 0; i < 5; ++i)
        SceneObject::Make("old", parent.Get());
    // Children leave the list while it is being walked, and the count falls at once, so four of
    // the five go and one stays.
    for (const auto& child : parent->Children())
        if (parent->ChildCount() > 1)
            child->Destroy();
    EXPECT_EQ(parent->ChildCount(), 1);
    parent->Child(0)->Destroy();
    for (auto name : {"x", "y", "z"})
        SceneObject::Make(name, parent.Get());
    EXPECT_EQ(parent->ChildCount(), 3);
    EXPECT_EQ(parent->Find("y"), parent->Child(1));
}

TEST_F(LifeTest, MovingBetweenShownParentsRaisesNothing)
{
    auto from = SceneObject::Make("from");
    auto to = SceneObject::Make("to");
    auto hidden = SceneObject::Make("hidden", nullptr, false);
    auto object = SceneObject::Make("a", from.Get());
    object->Add<Witness>();
    log.clear();
    object->SetParent(to.Get());
    EXPECT_TRUE(log.empty());
    object->SetParent(hidden.Get());
    EXPECT_EQ(log, Log({"a disabled"}));
    EXPECT_THROW(to->SetParent(to.Get()), ArgumentError);
}

TEST_F(LifeTest, AFailingFrameHookStopsNobody)
{
    auto first = SceneObject::Make("first")->Add<Witness>();
    auto second = SceneObject::Make("second")->Add<Witness>();
    int frames = 0;
    first->onFrame = [](Witness&) { throw Error("broken"); };
    second->onFrame = [&](Witness&) { ++frames; };
    m_world.Run(2 * Clock::step);
    EXPECT_EQ(frames, 2);
    // One line for each of the two steps: the failing component is called again in the next frame.
    EXPECT_EQ(m_console, Log(2, "lifeTest.Witness.OnFrame: broken"));
}

TEST_F(LifeTest, SwitchedOffOnlyFramesStop)
{
    auto witness = SceneObject::Make("a")->Add<Witness>();
    int frames = 0, heard = 0;
    witness->onFrame = [&](Witness&) { ++frames; };
    Event<> event;
    event.Add(witness.Get(), [&] { ++heard; });
    m_world.Step();
    witness->SetEnabled(false);
    m_world.Step();
    event.Raise();
    EXPECT_EQ(frames, 1);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(witness->Object()->IsShown());
    witness->SetEnabled(true);
    m_world.Step();
    EXPECT_EQ(frames, 2);
}

TEST_F(LifeTest, LookUps)
{
    auto root = SceneObject::Make("root");
    auto hidden = SceneObject::Make("hidden", root.Get(), false);
    auto deep = SceneObject::Make("deep", hidden.Get());
    deep->Add<Witness>();
    EXPECT_FALSE(root->GetBelow<Witness>());
    EXPECT_TRUE(root->GetBelow<Witness>(true));
    // Find follows a path of names from child to child, through hidden objects too, but does not
    // search deeper by itself.
    EXPECT_EQ(root->Find("hidden/deep"), deep);
    EXPECT_FALSE(root->Find("deep"));
    EXPECT_EQ(deep->Get<Component>()->Class().fullName, "lifeTest.Witness");
    EXPECT_EQ(FindAll<Witness>(true).size(), 1u);
}

}
