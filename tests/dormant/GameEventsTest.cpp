/*
 * Raises an event by name and checks which listeners answer, in which order and with which number.
 */
#include "dormant/common/base/GameEvents.h"
#include "engine/WorldTest.h"

TEST_F(WorldTest, EventsOfTemplates)
{
    using namespace common;
    std::vector<std::string> log;
    const auto raiser = SceneObject::Make("raiser")->Add<EventRaiser>();
    raiser->RaiseEvent();
    EXPECT_TRUE(Logged("no event was set for the raiser on raiser"));

    const auto listen = [&](const std::string& name, const std::string& event) {
        const auto listener = SceneObject::Make(name)->Add<EventListener>();
        listener->gameEvent = event;
        // name is copied into the handler because the argument is gone once listen returns, while
        // log lives until the test ends.
        listener->ResponseForSentInt.Add(
            nullptr, [&log, name](int value) { log.push_back(name + std::to_string(value)); });
        return listener;
    };
    listen("A", "Opened");
    listen("B", "Opened");
    listen("hidden", "Opened")->Object()->SetActive(false);
    listen("other", "Closed");
    raiser->eventToRaise = "Opened";
    raiser->sentInt = 3;
    raiser->Call("RaiseEvent");
    // Listeners answer last one first, so B comes before A; the inactive one and the one for
    // another event stay silent.
    EXPECT_EQ(log, (std::vector<std::string>{"B3", "A3"}));
}
