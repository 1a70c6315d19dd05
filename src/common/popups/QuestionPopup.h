#pragma once

#include "common/popups/AnsweredPopup.h"

#include <optional>
#include <string>

namespace common {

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
    Ref<ui::LabelBase> m_title_text;
    Ref<SceneObject> m_title_object;
    Ref<ui::LabelBase> m_question_text;
    Ref<ui::LabelBase> m_yes_text;
    Ref<ui::LabelBase> m_no_text;
};

}
