/*
 * Connects the parts of the screen to the controller and its model, and gives them shared helpers
 * for sound, goods and narrator text. The helpers use both references, so they may run only after
 * SetModel.
 */
#include "features/minigame/views/MiniGamePart.h"

#include "engine/ui/CanvasGroup.h"

namespace features::minigame {

REGISTER_COMPONENT(MiniGameLock)

void MiniGamePart::SetModel(const Ref<MiniGamesController>& controller)
{
    m_controller = controller;
    m_model = controller->Model();
    // Comes last, since the overrides subscribe to the model and read it at once.
    OnModelSet();
}

void MiniGamePart::PlayAudioClip(const engine::sound::ClipPointer& clip, bool loop) const
{
    m_controller->baseFeature()->Host().sounds->PlayAudioClip(clip, loop);
}

void MiniGamePart::PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods) const
{
    for (const auto& child : container->Children())
        child->Destroy();
    m_controller->baseFeature()->PopulateGoods(container, goods, container->Name());
    // The row's height sets both sides of every item, so a row 80 high gets items of 80 by 80.
    const float side = container->Height();
    for (const auto& child : container->Children())
        child->SetSize({side, side});
}

void MiniGamePart::SayOnEndPanel(const Ref<SceneObject>& bubble) const
{
    const auto& sentences = m_model->Assistant;
    // The emptiness test must come first, as front() needs at least one sentence.
    const bool speaks = !sentences.empty() && sentences.front().isOnEndPanel;
    bubble->SetActive(speaks);
    if (speaks)
        bubble->GetBelow<ui::LabelBase>()->SetText(m_controller->SentenceOf(sentences.front()));
}

void MiniGameLock::OnModelSet()
{
    const auto update = [this] { Get<ui::CanvasGroup>()->SetInteractable(m_controller->isInteractable()); };
    m_controller->onInteractableChanged.Add(this, update);
    // The event reports only later changes, so the present state is applied once by hand.
    update();
}

}
