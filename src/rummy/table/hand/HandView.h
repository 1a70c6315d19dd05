#pragma once

#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

// The hand at the gin table. It has slots for the hand between turns and for one card more.
class HandView final : public BaseHandView, public SingleInstance<HandView> {
    COMPONENT(HandView)

public:
    void SetDefaultHandSize() override;
};

}
