#pragma once

#include "features/framework/views/FeaturePart.h"
#include "features/picker/TollgrovePickerController.h"

namespace features::picker {

// The base of the parts of the screen.
class PickerPart : public FeaturePart<TollgrovePickerController> {
protected:
    void PlaySound(std::string_view clipName) const { m_controller->baseFeature()->PlaySound(clipName); }
};

}
