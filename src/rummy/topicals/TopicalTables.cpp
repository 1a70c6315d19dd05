#include "rummy/topicals/TopicalTables.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "rummy/lobby/rooms/OpenTableView.h"
#include "rummy/marketing/OfferedTable.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalTables)

void TopicalTables::Show()
{
    const auto zone = IMSController::Instance()->GetTopicalZone();
    const size_t count = zone ? zone->dynamicContent.content.size() : 0;
    const auto tables = Object()->GetAllBelow<OpenTableView>(true);
    OfferedTables offers;
    for (size_t index = 0; index < tables.size(); ++index) {
        tables[index]->Object()->SetActive(false);
        if (index >= count)
            continue;
        OrLeaveOut("table offer", [&] {
            offers.push_back(RummyModelParser::ParseRummyMatch(zone->dynamicContent.content[index]));
            tables[index]->Object()->SetActive(true);
            tables[index]->Setup(offers.back(), int(index), [](int entry) {
                const auto topicals = NewTopicalsController::Instance();
                if (!topicals->isCurrentlyCollecting)
                    topicals->OpenTableFromTopicalPopup(entry);
            });
        });
    }
    if (!Get<OfferedVouchers>()) // The popup may be shown again.
        OfferedVouchers::Attach(Object(), std::move(offers));
}

}
