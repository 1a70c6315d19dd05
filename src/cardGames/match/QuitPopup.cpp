#include "cardGames/match/QuitPopup.h"

#include "common/base/FormatUtils.h"

namespace cardGames {

REGISTER_COMPONENT(QuitPopup, StayClicked, QuitClicked)

void QuitPopup::ShowCoins(const Ref<ui::LabelBase>& label, int64_t amount)
{
    label->SetText(FormatUtils::FormatBalanceWithCoinSprite(amount, 1, false, true));
}

void QuitPopup::Answer(const Callback<>& action)
{
    if (!IsClosing() && IsInFront())
        action();
}

}
