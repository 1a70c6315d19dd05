/*
 * Declares a popup whose text, depth and closing time are all given in one call.
 */
#pragma once

#include "common/views/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class LabelBase;
}

namespace common::views::popups {

// A message that closes by itself, over everything else.
class AutoMessagePopup final : public PopupBase {
    COMPONENT(AutoMessagePopup)

public:
    void SetAllData(const std::string& message, double time_to_close, int depth);
    // The back key does nothing here, so it can't cut the message short.
    void OnBackButtonClicked() override {}

private:
    engine::Routine CloseAfter(double seconds);

    engine::Ref<engine::ui::LabelBase> m_message_text;
};

}
