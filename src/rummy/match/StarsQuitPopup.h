#pragma once

#include "cardGames/match/QuitPopup.h"

namespace rummy {

// Asks before the player leaves a stars table.
class StarsQuitPopup final : public QuitPopup {
    COMPONENT(StarsQuitPopup)

public:
    void Init(int64_t totalLoss, Callback<> stay, Callback<> quit);

private:
    Ref<ui::LabelBase> m_lossText;
};

}
