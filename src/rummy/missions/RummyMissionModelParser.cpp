/*
 * Supplies rummy's own mission and challenge types to the shared parser through its virtual
 * methods. A challenge package is read by the base class first and then gets its type and a table
 * filter, whose variants RummyMissionController compares with those of a match.
 */
#include "rummy/missions/RummyMission.h"

#include "cardGames/missions/MissionModelParser.h"
#include "foundation/Lists.h"

namespace rummy {

namespace {

// "RW" stands for a variant and a sub-variant that count together.
std::string ParseUnifiedVariantAndSub(const std::string& letters)
{
    // Only the first two letters are read, so a longer text passes and its rest is ignored.
    if (letters.size() < 2)
        throw Error("\"" + letters + "\" is no pair of variants");
    return engine::NameOf(GetVariant(letters.substr(0, 1))) +
           engine::NameOf(GetSubVariant(letters.substr(1, 1)));
}

class RummyMissionModelParser final : public MissionModelParser {
public:
    std::shared_ptr<Mission> CreateMission(DateTime end) const override
    {
        return std::make_shared<RummyMission>(end);
    }
    std::shared_ptr<Mission> CreateMissionWithProgress(const Mission& mission,
                                                       const AdHocMissionProgress& progress) const override
    {
        return std::make_shared<RummyMission>(mission, progress);
    }
    std::shared_ptr<Challenge> CreateChallenge(std::int32_t orderId, std::int32_t progress,
                                               std::int64_t prize, ChallengeStatus status,
                                               GoodsPointer imsGoodsList) const override
    {
        return std::make_shared<RummyChallenge>(orderId, progress, prize, status, std::move(imsGoodsList));
    }

private:
    std::shared_ptr<Challenge> ParseChallengePackage(const Json& json) const override;
};

// The parser instance that the whole game uses.
const RummyMissionModelParser parser;

std::shared_ptr<Challenge> RummyMissionModelParser::ParseChallengePackage(const Json& json) const
{
    auto filter = std::make_shared<RummyTableFilterData>();
    // A package names one bet, so the range has a single value: a bet of 500 gives 500 to 500.
    filter->minBuyIn = filter->maxBuyIn = json["bet"].Long();
    // The pairs in gVs take precedence; gVt and sGVt are read just when it is empty.
    if (json["gVs"].IsEmpty()) {
        filter->playingVariants = ParseVariantsFromString(ReadValues<std::string>(json["gVt"]));
        filter->playingSubVariants = ParseSubVariantsFromString(ReadValues<std::string>(json["sGVt"]));
    } else {
        filter->unifiedVariants = ReadEach(
            json["gVs"], [](const Json& letters) { return ParseUnifiedVariantAndSub(letters.Text()); });
    }
    // The qualified call reaches the base class's version; an unqualified one would call this
    // override again without end.
    return std::make_shared<RummyChallenge>(*MissionModelParser::ParseChallengePackage(json),
                                            ChallengeType(json["tId"].Int()), std::move(filter));
}

}

}
