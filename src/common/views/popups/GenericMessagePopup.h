/*
 * Declares a message popup whose caller supplies the texts and one action for each button. A
 * button passes its own action to Answer, while the back key hides the popup without choosing any
 * of them.
 */
#pragma once

#include "common/views/popups/AnsweredPopup.h"
#include "engine/ui/Image.h"

#include <optional>
#include <string>

namespace common::views::popups {

// Tells the player something, with up to three buttons.
class GenericMessagePopup final : public AnsweredPopup {
    COMPONENT(GenericMessagePopup)

public:
    // What is missing takes no room. The panel grows with its text.
    void SetTexts(const std::optional<std::string>& title, const std::string& messageText,
                  const std::string& regularButtonText, const std::optional<std::string>& subTitleText,
                  const std::string& ctaBtnText, const std::string& quitBtnText);
    void OnRegularButtonClicked() { Answer(m_regular_action); }
    void OnCTAButtonClicked() { Answer(m_CTA_action); }
    void OnQuitButtonClicked() { Answer(m_quit_action); }
    // Callers can't count on one of the three actions being passed on, since this way out skips
    // them all.
    void OnBackButtonClicked() override { HideThis(); }

    // The actions are read at the click, so a caller may still set or replace them after SetTexts.
    Action m_regular_action;
    Action m_CTA_action;
    Action m_quit_action;

private:
    void FitTexts();

    engine::Ref<engine::ui::Image> m_titleBGImage;
    engine::Ref<engine::SceneObject> m_subTitle;
    engine::Ref<engine::ui::LabelBase> m_titleText;
    engine::Ref<engine::ui::LabelBase> m_subTitleText;
    engine::Ref<engine::ui::LabelBase> m_messageText;
    engine::Ref<engine::SceneObject> m_buttonsContainer;
    engine::Ref<engine::SceneObject> m_textsContainer;
    engine::Ref<engine::SceneObject> m_words;   // in it, below the picture
    engine::Ref<engine::SceneObject> m_picture; // above a short message
    engine::Ref<engine::ui::LabelBase> m_regularButtonText;
    // Linked apart from its caption, because a button that is missing has to give up its room and
    // not only its words.
    engine::Ref<engine::SceneObject> m_regularButton;
    engine::Ref<engine::ui::LabelBase> m_CTAButtonText;
    engine::Ref<engine::SceneObject> m_CTAButton;
    engine::Ref<engine::ui::LabelBase> m_quitButtonText;
    engine::Ref<engine::SceneObject> m_quitButton;
};

}
