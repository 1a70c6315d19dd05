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
    void SetHeader(const std::string& header); // if its template has one
    void SetButtonCaption(const std::string& caption);
    void DisableButton();
    void SetDepth(int depth) { DrawAt(depth); }
    void OKClicked();
    void OnBackButtonClicked() override { OKClicked(); }
    bool Ok_clicked() const { return m_ok_clicked; }

private:
    Ref<ui::LabelBase> m_message_text;
    Ref<SceneObject> m_button; // its first child is the caption
    Ref<SceneObject> headerContainer;
    Ref<ui::LabelBase> headerText;
    bool m_ok_clicked = false;
};

}
