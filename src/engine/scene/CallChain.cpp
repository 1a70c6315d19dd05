/*
 * Tracks nesting and the total of calls in globals that all CallChain objects share, and that the
 * outermost one resets.
 */
#include "engine/scene/CallChain.h"

#include "engine/core/Console.h"

#include <utility>

namespace engine {

namespace {

constexpr int deepestChain = 32;
constexpr int mostCalls = 5000;

int depth = 0;
int calls = 0;
bool isBroken = false;

}

CallChain::CallChain()
{
    if (depth++ == 0) {
        calls = 0;
        isBroken = false;
    }
    // The 33rd nested call or the 5001st in total breaks the chain.
    if ((depth > deepestChain || ++calls > mostCalls) && !std::exchange(isBroken, true))
        console::Error("The events and clips of a view call each other without end");
}

CallChain::~CallChain()
{
    --depth;
}

bool CallChain::MayContinue() const
{
    return !isBroken;
}

}
