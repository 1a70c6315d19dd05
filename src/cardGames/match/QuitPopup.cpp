#include "cardGames/match/QuitPopup.h"

#include "engine/scene/Scene.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuitPopup, OnStay, OnQuit)

void QuitPopup::ShowCoins(const Ref<ui::LabelBase>& label, int64_t amount)
{
    label->SetText(wording::Coins(amount));
}

// After a lost connection the match can end while the question is open, and nobody would answer it.
void QuitPopup::OnCreated()
{
    PopupBase::OnCreated();
    engine::OnActiveSceneChanged().Add(this, [this](const engine::Scene*) { HideWhenInFront(); });
}

void QuitPopup::Answer(const Callback<>& action)
{
    if (!IsClosing() && IsInFront())
        action();
}

}
