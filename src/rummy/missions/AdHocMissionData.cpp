/*
 * Writes its label once, on the first frame, as the sum of factor times value over the configured
 * parts, so later progress does not change the text.
 */
#include "rummy/missions/AdHocMissionData.h"

#include "cardGames/missions/MissionController.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_RECORD(AdHocMissionData::SumPart, factor, partType)
REGISTER_COMPONENT(AdHocMissionData, m_sumParts, m_addCoinsSprite)

namespace {

int ProgressIn(MissionTypes type)
{
    // A missing mission, or one without an active challenge, counts as 0.
    const auto mission = MissionController::Instance()->model.GetMission(type);
    const auto challenge = mission ? mission->GetActiveChallenge() : nullptr;
    return challenge ? challenge->progress : 0;
}

int FinishedIn(MissionTypes type)
{
    const auto mission = MissionController::Instance()->model.GetMission(type);
    return mission ? mission->NumFinishedChallenges() : 0;
}

int ValueOf(AdHocMissionData::PartType type)
{
    using enum AdHocMissionData::PartType;
    switch (type) {
    case PlayChallengeProgress:
        return ProgressIn(MissionTypes::PlayOnly);
    case PlayFinishedChallenges:
        return FinishedIn(MissionTypes::PlayOnly);
    case PurchaseChallengeProgress:
        return ProgressIn(MissionTypes::PurchaseOnly);
    case PurchaseFinishedChallenges:
        return FinishedIn(MissionTypes::PurchaseOnly);
    // Const falls out of the switch to the 1 below, so such a part adds exactly its factor.
    case Const:
        break;
    }
    return 1;
}

}

void AdHocMissionData::OnFirstFrame()
{
    double sum = 0;
    // A factor of 5000 with 3 finished challenges gives 15000, and a Const part with factor 1000
    // makes it 16000. Fractions are cut off only after the whole sum.
    for (const SumPart& part : m_sumParts)
        sum += double(part.factor) * ValueOf(part.partType);
    Get<ui::LabelBase>()->SetText(m_addCoinsSprite ? wording::ShortCoins(int64_t(sum))
                                                   : wording::ShortAmount(int64_t(sum)));
}

}
