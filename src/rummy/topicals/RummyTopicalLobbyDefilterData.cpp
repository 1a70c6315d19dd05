/*
 * Turns a JSON list into records that each join a table filter with its amount and the match
 * events that earn items there.
 */
#include "rummy/topicals/RummyTopicalLobbyDefilterData.h"

#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace rummy {

namespace {

RummyTopicalEvent ParseTopicalEvent(const Json& json)
{
    // The id is cast from the raw number, so a number outside the enum is kept as it came.
    return {RummyTopicalEvent::TopicalEventId(json["eId"].Int()), json["val1"].Int(), json["itms"].Int()};
}

}

std::vector<RummyTopicalLobbyDefilterData>
RummyTopicalLobbyDefilterData::ParseTopicalDefilterData(const Json& filters)
{
    return ReadEach(filters, [](const Json& json) {
        // The filter is read from the same JSON object as the other two fields. The cast is
        // static, so ModelParser has to produce rummy filters here.
        return RummyTopicalLobbyDefilterData{
            .m_tableFilterData =
                std::static_pointer_cast<RummyTableFilterData>(ModelParser::ParseTableFilterData(json)),
            .m_amount = json["ftr"].Float(),
            .m_topicalEvents = ReadEach(json["gEs"], ParseTopicalEvent),
        };
    });
}

}
