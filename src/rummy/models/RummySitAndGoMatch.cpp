/*
 * Derives what a table offer does not state directly: its numeric id, the variant in force and the
 * place of a round in the match.
 */
#include "rummy/models/RummySitAndGoMatch.h"

#include "engine/data/Numbers.h"

namespace rummy {

std::int32_t RummySitAndGoMatch::TableID() const
{
    return engine::data::ParseNumber<int>(id).value_or(0);
}

Variant RummySitAndGoMatch::PlayedVariant() const
{
    return variant == Variant::Regular && subVariant == SubVariant::GinOnly ? Variant::GinOnly : variant;
}

RummySitAndGoMatch::RoundKind RummySitAndGoMatch::KindOfRound(std::int32_t round) const
{
    if (round == 1 && numOfRounds == 1)
        return RoundKind::Single;
    // With numOfRounds at 3 and a win type other than Points, round 2 is Ordinary, 3 is Last and 4
    // is Extra.
    if (winType == WinType::Points || round < numOfRounds)
        return RoundKind::Ordinary;
    return round == numOfRounds ? RoundKind::Last : RoundKind::Extra;
}

}
