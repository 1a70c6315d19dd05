#include "cardGames/table/TableViewBase.h"

namespace cardGames {

REGISTER_COMPONENT(TableViewBase)

void TableViewBase::Describe(Members<TableViewBase>& members)
{
    members.Field("tableRoomGraphic", &TableViewBase::tableRoomGraphic)
        .Field("tableIconGraphic", &TableViewBase::tableIconGraphic);
}

}
