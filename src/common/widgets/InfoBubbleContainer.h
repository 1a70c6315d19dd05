#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace engine::ui {
class LabelBase;
}

namespace common {

// A bubble with a short explanation.
class InfoBubble final : public Component {
    COMPONENT(InfoBubble)

public:
    void SetData(const std::string& description);

private:
    Ref<ui::LabelBase> m_description;
};

// An information button that opens its bubble towards the middle of the screen. The next click closes it;
// in a list, only one on that list does.
class InfoBubbleContainer final : public Component {
    COMPONENT(InfoBubbleContainer)

public:
    enum class Placement { RightUp, RightDown, LeftUp, LeftDown, None };

    void SetData(const std::string& description);
    void SetPlacement(Placement placement);
    void Hide();
    void OnClick();
    const std::vector<Ref<InfoBubble>>& InfoBubbles() const { return m_infoBubbles; }

private:
    void HideBubbles();

    std::vector<Ref<InfoBubble>> m_infoBubbles; // one for each placement, in their order
    Ref<SceneObject> m_blackingOut;             // catches the next click
    bool m_isActive = false;
};

ENUM_NAMES(InfoBubbleContainer::Placement, RightUp, RightDown, LeftUp, LeftDown, None)

}
