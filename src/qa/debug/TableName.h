#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {
class LabelBase;
}

namespace rummy {
class RummySitAndGoMatch;
}

namespace qa {

// Names the table and the variant of a lobby tile.
class TableName final : public Component {
    COMPONENT(TableName)

protected:
    void OnFrame() override;

private:
    std::shared_ptr<RummySitAndGoMatch> m_match; // a tile is filled anew for another page
};

}
