#pragma once

#include "engine/scene/Component.h"

#include <memory>

namespace cardGames {

// The contest's slate and the race's standings open in the same place beside the results, one after the
// other: each begins when it is quiet, and holds its voice while it is open.
struct BesideResults {
    using Voice = std::shared_ptr<void>;
    static Voice Speak();
    static bool IsQuiet();
};

// Hides its object while the melds of a knock need the place, until the results or the next round.
class HidesFromMelds final : public Component {
    COMPONENT(HidesFromMelds)

protected:
    void OnCreated() override;

private:
    void Show(bool isShown);
};

}
