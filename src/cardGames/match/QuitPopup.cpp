#include "cardGames/match/QuitPopup.h"

#include "common/base/FormatUtils.h"
#include "engine/scene/Scene.h"

namespace cardGames {

REGISTER_COMPONENT(QuitPopup, OnStay, OnQuit)

void QuitPopup::ShowCoins(const Ref<ui::LabelBase>& label, int64_t amount)
{
    label->SetText(FormatUtils::FormatBalanceWithCoinSprite(amount, 1, false, true));
}

// After a lost connection the match can end while the question is open, and nobody would answer it.
void QuitPopup::OnCreated()
{
    PopupBase::OnCreated();
    engine::OnActiveSceneChanged().Add(this, [this](const engine::Scene*) { HideThis(); });
}

void QuitPopup::Answer(const Callback<>& action)
{
    if (!IsClosing() && IsInFront())
        action();
}

}
