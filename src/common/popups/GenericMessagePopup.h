#pragma once

#include "common/popups/AnsweredPopup.h"
#include "engine/ui/Image.h"

#include <optional>
#include <string>

namespace common {

// Tells the player something, with up to three buttons.
class GenericMessagePopup final : public AnsweredPopup {
    COMPONENT(GenericMessagePopup)

public:
    // Missing texts take no space. The panel grows with its text.
    void SetTexts(const std::optional<std::string>& title, const std::string& messageText,
                  const std::string& regularButtonText, const std::optional<std::string>& subTitleText,
                  const std::string& ctaBtnText, const std::string& quitBtnText);
    void OnRegularClick() { Answer(regularAction); }
    void OnCTAClick() { Answer(ctaAction); }
    void OnQuit() { Answer(quitAction); }
    void OnClose() override { OnQuit(); }

    Action regularAction;
    Action ctaAction;
    Action quitAction;

private:
    void FitTexts();
    void FitButtons();

    Ref<ui::Image> m_titleBGImage;
    Ref<SceneObject> m_subTitle;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_subTitleText;
    Ref<ui::LabelBase> m_messageText;
    Ref<SceneObject> m_buttonsContainer;
    Ref<SceneObject> m_textsContainer;
    Ref<SceneObject> m_words;   // in the panel, below the illustration
    Ref<SceneObject> m_picture; // above a short message
    Ref<ui::LabelBase> m_regularButtonText;
    Ref<SceneObject> m_regularButton;
    Ref<ui::LabelBase> m_ctaButtonText;
    Ref<SceneObject> m_ctaButton;
    Ref<ui::LabelBase> m_quitButtonText;
    Ref<SceneObject> m_quitButton;
};

}
