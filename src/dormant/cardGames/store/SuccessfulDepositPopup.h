#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Confirms that coins were added to the balance.
class SuccessfulDepositPopup final : public PopupBase {
    COMPONENT(SuccessfulDepositPopup)

public:
    void Init(int64_t coins) { SetAmount(coins); }
    void SetAmount(int64_t coins);

private:
    Ref<ui::LabelBase> m_text;
};

}
