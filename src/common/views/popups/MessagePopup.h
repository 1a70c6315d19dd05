#pragma once

#include "common/views/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class LabelBase;
}

namespace common::views::popups {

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
    engine::Ref<engine::ui::LabelBase> m_message_text;
    engine::Ref<engine::SceneObject> m_button; // its first child is the caption
    engine::Ref<engine::SceneObject> headerContainer;
    engine::Ref<engine::ui::LabelBase> headerText;
    bool m_ok_clicked = false;
};

}
