#pragma once

#include "common/albums/CollectiblesConfigModelDefilterEdition.h"

namespace rummy {

// The packs that a match at a table can bring, whether they are sure, and the boosts on them.
class CollectibleTableView final : public Component {
    COMPONENT(CollectibleTableView)

public:
    void UpdateDisplay(const CollectiblesConfigModelDefilterEdition& configuration);
};

}
