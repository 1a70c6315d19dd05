#pragma once

#include "common/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class LabelBase;
}

namespace common {

// Tells the player something, and closes with OK.
class MessagePopup final : public PopupBase {
    COMPONENT(MessagePopup)

public:
    void SetMessage(const std::string& message);
    std::string Message() const;
    void SetHeader(const std::string& header); // if its template has one
    void SetButtonCaption(const std::string& caption);
    void DisableButton();
    void SetDepth(int depth) { DrawAt(depth); }
    void OnOk();
    void OnBack() override { OnOk(); }
    bool OkClicked() const { return m_okClicked; }

private:
    Ref<ui::LabelBase> m_messageText;
    Ref<SceneObject> m_button; // its first child is the caption
    Ref<SceneObject> m_headerContainer;
    Ref<ui::LabelBase> m_headerText;
    bool m_okClicked = false;
};

}
