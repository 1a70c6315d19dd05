#pragma once

#include "rummy/models/RummyGameState.h"

namespace rummy {

class BaseTableAnimationView;

// The line under the piles that says what the table is waiting for, and the light on the stock when that is a
// draw.
class TurnNoticeView final : public Component {
    COMPONENT(TurnNoticeView)

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    std::string NoticeFor(RummyGameState state) const;

    Ref<SceneObject> m_line;
    Ref<ui::LabelBase> m_text;
    Ref<BaseTableAnimationView> m_table;
    float m_riseAboveToasts = 0; // for a table that shows its toasts in the same place
    float m_height = 0;
    bool m_isRaised = false;
};

}
