/*
 * Registers the component together with its room and icon images, either of which may be null.
 */
#include "cardGames/table/TableViewBase.h"

namespace cardGames {

REGISTER_COMPONENT(TableViewBase, m_tableRoomGraphic, m_tableIconGraphic)

}
