/*
 * Writes the table's id, variant and subvariant on a lobby tile. It looks at the tile's match in
 * each frame, but sets the text only when that match is another object than the one in m_match.
 */
#include "qa/debug/TableName.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"
#include "rummy/lobby/rooms/MatchView.h"

namespace qa {

REGISTER_COMPONENT(TableName)

void TableName::OnFrame()
{
    const auto tile = Object()->GetAbove<MatchView>();
    if (!tile || tile->RummyMatch() == m_match)
        return;
    m_match = tile->RummyMatch();
    Get<ui::LabelBase>()->SetText(
        Format("{0} {1} {2}", m_match->TableID(), m_match->variant, m_match->subVariant));
}

}
