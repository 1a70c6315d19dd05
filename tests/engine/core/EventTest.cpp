/*
 * Checks which handlers an event treats as equal, what happens when the list changes during a
 * raise, and what survives a failure or a Clear.
 */
#include "engine/core/Event.h"
#include "engine/core/Console.h"

using namespace engine;

namespace {

struct Listener : Owner {
    void Hear() { ++calls; }
    void HearValue(int value) { sum += value; }
    void HearBound(std::string name, int value) { texts += name + std::to_string(value); }
    int calls = 0;
    int sum = 0;
    std::string texts;
};

TEST(EventTest, HandlersEqualByOwnerOperationAndValue)
{
    Listener a, b;
    Event<int> event;
    for (int i = 0; i < 2; ++i) {
        // The first round finds nothing to remove, the second removes the first round's handler.
        // One is left, so Hear runs once.
        event.Remove(&a, &Listener::Hear);
        event.Add(&a, &Listener::Hear);
    }
    event.Add(&a, &Listener::HearValue);
    event.Add(&a, &Listener::HearBound, "x");
    event.Add(&b, &Listener::HearBound, "y");
    // Matches nothing, since a's handler was bound to "x"; nor does b have a Hear to remove below.
    event.Remove(&a, &Listener::HearBound, "y");
    event.Remove(&b, &Listener::Hear);
    event.Raise(3);
    EXPECT_EQ(a.calls, 1);
    EXPECT_EQ(a.sum, 3);
    EXPECT_EQ(a.texts, "x3");
    event.Remove(&a, &Listener::HearBound, "x");
    event.Raise(4);
    EXPECT_EQ(a.texts, "x3");
    EXPECT_EQ(b.texts, "y3y4");
}

TEST(EventTest, RaisingWalksTheListAsItWas)
{
    Listener keeper;
    auto removed = std::make_unique<Listener>();
    auto dying = std::make_unique<Listener>();
    int added = 0;
    Event<> event;
    event.Add(&keeper, [&] {
        event.Remove(removed.get(), &Listener::Hear);
        event.Add(&keeper, [&] { ++added; });
        // This owner dies before its turn in the same raise, so its handler must be skipped.
        dying.reset();
    });
    event.Add(removed.get(), &Listener::Hear);
    event.Add(dying.get(), &Listener::Hear);
    event.Raise();
    EXPECT_EQ(removed->calls, 1);
    EXPECT_EQ(added, 0);
    event.Raise();
    // Removed during the first raise, it still had its turn then, but gets none now.
    EXPECT_EQ(removed->calls, 1);
    EXPECT_EQ(added, 1);
}

TEST(EventTest, FailuresAndBindings)
{
    std::vector<std::string> lines;
    console::SetSink([&](auto, const std::string& line) { lines.push_back(line); });
    Listener listener;
    Event<> event;
    int bound = 0;
    EXPECT_TRUE(event.IsEmpty());
    event.Bind(&listener, [&] { ++bound; });
    // The throw costs one console line and must not keep Hear from running.
    event.Add(&listener, [] { throw Error("broken"); });
    event.Add(&listener, &Listener::Hear);
    event.Raise();
    // The sink refers to a local list, so it goes first.
    console::SetSink({});
    EXPECT_EQ(listener.calls, 1);
    EXPECT_EQ(lines.size(), 1u);
    event.Clear();
    event.Raise();
    // One call for each raise: Clear drops handlers but keeps bindings.
    EXPECT_EQ(bound, 2);
    EXPECT_EQ(listener.calls, 1);
    EXPECT_TRUE(event.HasBindings());
}

}
