#include "cardGames/table/TableViewBase.h"

namespace cardGames {

REGISTER_COMPONENT(TableViewBase, tableRoomGraphic, tableIconGraphic)

}
