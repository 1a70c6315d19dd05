#pragma once

#include "cardGames/match/QuitPopup.h"

namespace cardGames {

// Asks before the player leaves a coins-for-points table, which costs the buy-in and a penalty.
class C4PQuitPopup final : public QuitPopup {
    COMPONENT(C4PQuitPopup)

public:
    void Init(int64_t buyIn, int64_t penalty, Callback<> stay, Callback<> quit);

private:
    Ref<ui::LabelBase> m_totalCoinsLost;
    Ref<ui::LabelBase> m_buyInCoinsLost;
    Ref<ui::LabelBase> m_penaltyCoinsLost;
};

}
