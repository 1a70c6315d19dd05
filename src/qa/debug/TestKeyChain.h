#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class InputField;
class LabelBase;
}

namespace qa {

// Tries out the device's store for secrets. It never shows a value, because others may be looking on.
class TestKeyChain final : public PopupBase {
    COMPONENT(TestKeyChain)

public:
    void SetValue();
    void GetValue();

private:
    Ref<ui::InputField> m_setKeyText;
    Ref<ui::InputField> m_setValueText;
    Ref<ui::InputField> m_getKeyText;
    Ref<ui::LabelBase> m_getValueText;
};

}
