#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

class Contest;

// Tells how a contest has ended to a player who took part and won no prize.
class ContestResultPopup final : public PopupBase {
    COMPONENT(ContestResultPopup)

public:
    void Init(const std::shared_ptr<Contest>& contest);

private:
    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_place;
    Ref<ui::LabelBase> m_lastPrize;
};

}
