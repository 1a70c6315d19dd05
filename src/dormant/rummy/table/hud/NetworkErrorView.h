#pragma once

#include "foundation/Callback.h"

namespace rummy {

// A panel with a message and one button, which hides the panel and then runs an action.
class NetworkErrorView final : public Component {
    COMPONENT(NetworkErrorView)

public:
    void SetMessage(const std::string& message) { m_messageText->SetText(message); }
    void OnClick();

    Ref<ui::LabelBase> captionButton;
    Callback<> buttonAction;

private:
    Ref<ui::LabelBase> m_messageText;
};

}
