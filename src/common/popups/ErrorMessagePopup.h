#pragma once

#include "common/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class Label;
}

namespace common {

// Shows an error with its details. It is a hidden part of the scene, and is activated without the popup
// queue.
class ErrorMessagePopup final : public PopupBase {
    COMPONENT(ErrorMessagePopup)

public:
    void SetErrorMessage(const std::string& text);
    void SetStackErrorMessage(const std::string& text);
    void OnOk();
    void OnBack() override {}

private:
    Ref<ui::Label> m_errorText;
    Ref<ui::Label> m_stackText;
};

}
