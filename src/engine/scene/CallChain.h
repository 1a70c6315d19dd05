#pragma once

namespace engine {

// Limits nested calls made by templates and clips. Such data can describe a cycle, such as a button that
// clicks itself, or a chain that doubles at every step.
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
