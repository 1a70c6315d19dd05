#pragma once

#include "common/popups/PopupBase.h"
#include "rummy/match/MatchTypes.h"

namespace qa {

// Lets a tester end the running Rummy 51 round, or have other cards dealt.
class Rummy51CheatMenuPopup final : public PopupBase {
    COMPONENT(Rummy51CheatMenuPopup)

public:
    void SendRoundCheatCommand(bool isWin);
    void SendContractSetRoundCommand(Rummy51Deal deal);
};

}
