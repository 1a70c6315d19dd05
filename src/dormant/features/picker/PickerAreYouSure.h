#pragma once

#include "features/picker/views/PickerPart.h"

namespace features::picker {

// Asks a player who leaves whether that was meant.
class PickerAreYouSure final : public PickerPart {
    COMPONENT(PickerAreYouSure)

public:
    void OnYes();
    void OnNo() { m_container->SetActive(false); }

private:
    void OnModelSet() override;

    Ref<SceneObject> m_container;
};

// A panel for a player without pickers. It stays hidden.
class PickerEmptyBarView final : public PickerPart {
    COMPONENT(PickerEmptyBarView)

private:
    void OnModelSet() override;

    Ref<SceneObject> m_container;
};

}
