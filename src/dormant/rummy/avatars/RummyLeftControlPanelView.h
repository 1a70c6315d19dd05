#pragma once

#include "dormant/cardGames/avatars/LeftControlPanelView.h"

namespace rummy {

// Marks its tabs in the same way as the buttons of its panels.
class RummyLeftControlPanelView final : public LeftControlPanelView {
    COMPONENT(RummyLeftControlPanelView)

    void InitTabButtons(int activeTabButtonIndex) override
    {
        InitButtonsForPanel(activeTabButtonIndex, m_tabButtonsList);
    }
};

}
