#pragma once

#include "cardGames/rewards/BonusPopup.h"

namespace rummy {

// A small popup for the invite bonus alone.
class InviteBonusPopup final : public BonusPopup {
    COMPONENT(InviteBonusPopup)

public:
    void Show(PopupManager* manager) override;
    void OnCollect();

private:
    void OnClaimed(Award awarded);

    Ref<ui::LabelBase> m_subTitleText;
    Ref<ui::LabelBase> m_amountText;
    Ref<ui::Button> m_collectButton;
};

}
