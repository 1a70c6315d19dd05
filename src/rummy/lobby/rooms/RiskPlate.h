#pragma once

namespace rummy {

class RummySitAndGoMatch;

// Shows the plate "Risk" of a table's tile if a loss there can cost more than the buy-in, and says how much.
// A downloaded tile may have none.
void ShowRisk(const Ref<SceneObject>& tile, const RummySitAndGoMatch& offer);

}
