#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace common {

// Takes the back key while its object is shown, so that the key closes an explanation and not the popup below
// it: <BackKeyEvents back="GoodsTooltipView.HideToolTip"/>.
class BackKeyEvents final : public Component {
    COMPONENT(BackKeyEvents)

public:
    Event<> OnBack;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
