#pragma once

#include "kits/slots/SlotStructureClass.h"

namespace kits {

// Answers that the service of the slot machines could give, for a machine without one.
struct SampleReplies {
    static SlotStructureClass::InitThreeReelsSlotClass InitThreeReelsSlot();
    static SlotStructureClass::SpinThreeReelsSlotClass SpinThreeReelsSlot();
};

}
