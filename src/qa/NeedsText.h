#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

namespace qa {

// Disables buttons that use a text while its field is empty.
class NeedsText final : public Component {
    COMPONENT(NeedsText)

protected:
    void OnCreated() override;

private:
    Ref<ui::InputField> m_field;
    std::vector<Ref<ui::Button>> m_buttons;
};

}
