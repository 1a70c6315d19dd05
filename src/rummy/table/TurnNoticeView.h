#pragma once

#include "rummy/models/RummyGameState.h"

namespace rummy {

class BaseTableAnimationView;

// The line under the piles that tells the player whose turn it is, and what to do in it.
class TurnNoticeView final : public Component {
    COMPONENT(TurnNoticeView)

protected:
    void OnFrame() override;

private:
    std::string NoticeFor(RummyGameState state) const;

    Ref<ui::LabelBase> m_text;
    Ref<BaseTableAnimationView> m_table;
    bool m_givesWayToToasts = false; // for a table that shows its toasts in the same place
    double m_lastAnswer = 0;         // when the table last waited for no answer
};

}
