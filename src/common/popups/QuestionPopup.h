#pragma once

#include "common/popups/AnsweredPopup.h"

#include <optional>
#include <string>

namespace common {

// Asks the player yes or no. The back key means yes: callers put the harmless answer there.
class QuestionPopup final : public AnsweredPopup {
    COMPONENT(QuestionPopup)

public:
    void SetTexts(const std::optional<std::string>& title, const std::string& questionText,
                  const std::string& yesText, const std::string& noText);
    void OnYes() { Answer(yesAction); }
    void OnNo() { Answer(noAction); }
    void OnBack() override { OnYes(); }

    Action yesAction;
    Action noAction;

private:
    Ref<ui::LabelBase> m_titleText;
    Ref<SceneObject> m_titleObject;
    Ref<ui::LabelBase> m_questionText;
    Ref<ui::LabelBase> m_yesText;
    Ref<ui::LabelBase> m_noText;
};

}
