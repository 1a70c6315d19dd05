/*
 * Fills the table views below its object with the matches found in the topical marketing zone.
 * Every view is first switched off, then the entries are parsed in order and each usable one
 * switches on the next free view. A click hands the entry's index to NewTopicalsController, which
 * opens the table.
 */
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
    for (const auto& table : tables)
        table->Object()->SetActive(false);
    // Entry and view are counted apart: if entry 0 can't be parsed, entry 1 takes view 0 but still
    // reports index 1 when clicked.
    for (size_t entry = 0; entry < count && offers.size() < tables.size(); ++entry) {
        OrLeaveOut("table offer", [&] {
            offers.push_back(RummyModelParser::ParseRummyMatch(zone->dynamicContent.content[entry]));
            const auto& table = tables[offers.size() - 1];
            table->Object()->SetActive(true);
            table->Setup(offers.back(), int(entry), [](int clicked) {
                const auto topicals = NewTopicalsController::Instance();
                if (!topicals->isCurrentlyCollecting)
                    topicals->OpenTableFromTopicalPopup(clicked);
            });
        });
    }
    if (!Get<OfferedVouchers>()) // The popup may be shown again.
        OfferedVouchers::Attach(Object(), std::move(offers));
}

}
