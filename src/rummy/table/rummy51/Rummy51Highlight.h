#pragma once

namespace rummy {

enum class AddToMeldMode { LEFT, Right, TakeJoker };

// A place on a table meld where the player's card may go. It pulses, and lights up steadily while a drop
// would land on it.
class Rummy51Highlight final : public Component {
    COMPONENT(Rummy51Highlight)

public:
    bool IsOn() const { return Object()->IsActive(); }
    void EnableHighlightIndication(bool isActive) { Get<motion::Animator>()->SetFlag("aimed", isActive); }

    std::string meldId; // the table's own
    AddToMeldMode mode = AddToMeldMode::LEFT;
    int jokerIndex = -1;
};

}
