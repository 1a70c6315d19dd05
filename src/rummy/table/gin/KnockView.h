#pragma once

namespace rummy {

// The group of objects that shows a knock. The table's clip moves them and reports its end here, for the log.
class KnockView final : public Component {
    COMPONENT(KnockView)

public:
    void OnAnimationDone();
};

}
