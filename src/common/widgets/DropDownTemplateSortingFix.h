#pragma once

#include "engine/scene/Component.h"

namespace common {

// Puts a list that drops down above what its canvas belongs to, each time it opens.
class DropDownTemplateSortingFix final : public Component {
    COMPONENT(DropDownTemplateSortingFix)

protected:
    void OnEnabled() override;

private:
    int SortingOrder = 0;
};

}
