#pragma once

#include "engine/scene/Component.h"

namespace common {

// Sets the draw order of a drop-down list's canvas each time the list opens, so that it is drawn on top.
class DropDownTemplateSortingFix final : public Component {
    COMPONENT(DropDownTemplateSortingFix)

protected:
    void OnEnabled() override;

private:
    int m_sortingOrder = 0;
};

}
