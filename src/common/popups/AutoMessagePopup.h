#pragma once

#include "common/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class LabelBase;
}

namespace common {

// A message that closes by itself, over everything else.
class AutoMessagePopup final : public PopupBase {
    COMPONENT(AutoMessagePopup)

public:
    void SetAllData(const std::string& message, double timeToClose, int depth);
    void OnBack() override {}

private:
    Routine CloseAfter(double seconds);

    Ref<ui::LabelBase> m_messageText;
};

}
