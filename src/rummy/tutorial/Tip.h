#pragma once

namespace rummy {

// A bubble that explains one thing and then removes itself. Its clip decides how long it stays, and leaves
// early on the trigger "Exit".
class Tip : public Component {
    COMPONENT(Tip)

public:
    void Exit() { Get<motion::Animator>()->SetTrigger("Exit"); }
    void Remove() { Object()->Destroy(); }
};

}
