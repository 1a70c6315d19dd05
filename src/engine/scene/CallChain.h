#pragma once

namespace engine {

// Limits the calls that templates and clips make from within each other. Such data can describe a circle,
// as a button that clicks itself does, or a chain that doubles at every step.
//
//     if (const CallChain chain; chain.MayContinue())
//         ... // the call
class CallChain {
public:
    CallChain();
    ~CallChain();
    CallChain(const CallChain&) = delete;

    // Returns false from the call that breaks a limit, which is logged, until the outermost call returns.
    bool MayContinue() const;
};

}
