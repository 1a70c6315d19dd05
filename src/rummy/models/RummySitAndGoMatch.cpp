#include "rummy/models/RummySitAndGoMatch.h"

#include "engine/data/Numbers.h"

namespace rummy {

std::int32_t RummySitAndGoMatch::TableID() const
{
    return engine::data::ParseNumber<int>(id).value_or(0);
}

}
