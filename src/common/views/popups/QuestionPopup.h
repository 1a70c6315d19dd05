#pragma once

#include "common/views/popups/AnsweredPopup.h"

#include <optional>
#include <string>

namespace common::views::popups {

// Asks the player yes or no. The back key means yes: callers put the harmless answer there.
class QuestionPopup final : public AnsweredPopup {
    COMPONENT(QuestionPopup)

public:
    void SetTexts(const std::optional<std::string>& title, const std::string& question_text,
                  const std::string& yes_text, const std::string& no_text);
    void YesButtonClicked() { Answer(yes_action); }
    void NoButtonClicked() { Answer(no_action); }
    void OnBackButtonClicked() override;

    Action yes_action;
    Action no_action;

private:
    engine::Ref<engine::ui::LabelBase> m_title_text;
    engine::Ref<engine::SceneObject> m_title_object;
    engine::Ref<engine::ui::LabelBase> m_question_text;
    engine::Ref<engine::ui::LabelBase> m_yes_text;
    engine::Ref<engine::ui::LabelBase> m_no_text;
};

}
