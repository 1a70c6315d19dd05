#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Confirms that coins were added to the balance.
class SuccessfulDepositpopup final : public PopupBase {
    COMPONENT(SuccessfulDepositpopup)

public:
    void Init(int64_t coins) { SetAmount(coins); }
    void SetAmount(int64_t coins);
    void CloseButtonClicked() override { HideThis(); }

private:
    Ref<ui::LabelBase> m_text;
};

}
