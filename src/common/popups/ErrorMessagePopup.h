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
    void SetError_message(const std::string& text);
    void SetStack_error_message(const std::string& text);
    void OKClicked();
    void OnBackButtonClicked() override {}

private:
    Ref<ui::Label> m_error_text;
    Ref<ui::Label> m_stack_text;
};

}
