/*
 * Defines the `leftovers` addition, and extends the message about an ended season only if that
 * addition is announced.
 */
#include "foundation/EndOfSeason.h"

namespace foundation {

const Addition
    leftovers("leftovers", {"getLeftovers", "claimLeftovers", "lOs"},
              "What ended seasons have left, for all features in one place: entries (`lst`) with "
              "`id`, origin (`org`) and goods (`gLt`), which the player claims by `ids`. `nEd` has "
              "the seconds until the next season ends. The best 20 unopened packs are for the next album, "
              "and the others become stars.");

std::string TellEndOfSeason(std::string end, const std::string& kept)
{
    // `kept` is appended as it is, so it must bring its own line break or space.
    return leftovers.IsAnnounced() ? std::move(end) + kept : end;
}

}
