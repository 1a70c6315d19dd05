#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace features::framework {

// Shows an error on the feature's own screen.
class IErrorDialog {
public:
    virtual ~IErrorDialog() = default;
    // The action runs when the player closes the dialog.
    virtual void ShowDialog(const std::string& header, const std::string& body,
                            std::function<void()> onClose) = 0;
};

// A message that lies hidden on the feature's screen until it is needed.
class FeatureMessageContainerView final : public Component, public IErrorDialog {
    COMPONENT(FeatureMessageContainerView)

public:
    void ShowDialog(const std::string& header, const std::string& body,
                    std::function<void()> onClose = {}) override;

private:
    Ref<ui::LabelBase> m_headerText; // optional
    Ref<ui::LabelBase> m_messageText;
    Ref<ui::Button> m_closeBtn;
};

}
