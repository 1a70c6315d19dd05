/*
 * Lets a bubble on an end panel speak the front sentence of the model's list, provided that
 * sentence is marked for the end panel.
 */
#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameLock)

void MiniGamePart::SayOnEndPanel(const Ref<SceneObject>& bubble) const
{
    const auto& sentences = m_model->assistant;
    const bool speaks = !sentences.empty() && sentences.front().isOnEndPanel;
    bubble->SetActive(speaks);
    if (speaks)
        bubble->GetBelow<ui::LabelBase>()->SetText(m_controller->SentenceOf(sentences.front()));
}

}
