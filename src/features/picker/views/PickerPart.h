#pragma once

#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "features/framework/screen/FeaturePart.h"
#include "features/picker/TollgrovePickerController.h"

namespace features::picker {

// The base of the parts of the screen.
class PickerPart : public FeaturePart<TollgrovePickerController> {
public:
    // Waits for one pass of the state. Behind another popup there is nothing to wait for.
    static Task<> Play(Ref<motion::Animator> animator, std::string state);

protected:
    void PlaySound(std::string_view clipName) const { m_controller->BaseFeature()->PlaySound(clipName); }
};

// Makes the controls of its canvas group unusable while the server is asked, and while an answer is played.
class PickerLock final : public FeatureLock<TollgrovePickerController> {
    COMPONENT(PickerLock)
};

}
