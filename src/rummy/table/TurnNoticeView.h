#pragma once

#include "rummy/models/RummyGameState.h"

namespace rummy {

class BaseTableAnimationView;

// The line under the piles that says what the table is waiting for. When that is a draw, the stock is lit,
// and the pile too if its top card may be taken instead.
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
