#include "rummy/missions/RummyMission.h"

#include "cardGames/missions/MissionModelParser.h"
#include "foundation/Lists.h"

namespace rummy {

namespace {

// "RW" stands for a variant and a sub-variant that count together.
std::string ParseUnifiedVariantAndSub(const std::string& letters)
{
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
    std::shared_ptr<Challenge> CreateChallenge(std::int32_t order_id, std::int32_t progress,
                                               std::int32_t prize, ChallengeStatus status,
                                               GoodsPointer imsGoodsList) const override
    {
        return std::make_shared<RummyChallenge>(order_id, progress, prize, status, std::move(imsGoodsList));
    }

private:
    std::shared_ptr<Challenge> ParseChallengePackage(const Json& json) const override;
};

// The parser instance that the whole game uses.
const RummyMissionModelParser parser;

std::shared_ptr<Challenge> RummyMissionModelParser::ParseChallengePackage(const Json& json) const
{
    auto filter = std::make_shared<RummyTableFilterData>();
    filter->m_minBuyIn = filter->m_maxBuyIn = json["bet"].Int();
    if (json["gVs"].IsEmpty()) {
        filter->m_playingVariants = ParseVariantsFromString(ReadValues<std::string>(json["gVt"]));
        filter->m_playingSubVariants = ParseSubVariantsFromString(ReadValues<std::string>(json["sGVt"]));
    } else {
        filter->UnifiedVariants = ReadEach(
            json["gVs"], [](const Json& letters) { return ParseUnifiedVariantAndSub(letters.Text()); });
    }
    return std::make_shared<RummyChallenge>(*MissionModelParser::ParseChallengePackage(json),
                                            ChallengeType(json["tId"].Int()), std::move(filter));
}

}

}
