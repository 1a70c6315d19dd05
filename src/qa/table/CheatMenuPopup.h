#pragma once

#include "common/popups/PopupBase.h"
#include "engine/ui/InputField.h"
#include "rummy/match/MatchTypes.h"

namespace qa {

// Lets a tester choose how the running gin round ends.
class CheatMenuPopup final : public PopupBase {
    COMPONENT(CheatMenuPopup)

public:
    void OnSendCheat(EndRoundResult result);
    void RandomCheat();
    void OnEndMatchWithPointGap(bool win);

private:
    Ref<ui::InputField> m_pointGapInput;
};

}
