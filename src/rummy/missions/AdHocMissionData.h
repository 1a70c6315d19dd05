#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"

namespace rummy {

// Writes a sum into the label of its object that follows from the progress in the ad-hoc missions. The
// content of their campaigns uses it:
//
//     <AdHocMissionData addCoinsSprite="true">
//       <sumParts><item factor="5000" partType="PlayFinishedChallenges"/></sumParts>
//     </AdHocMissionData>
class AdHocMissionData final : public Component {
    COMPONENT(AdHocMissionData)

public:
    // Play stands for the mission of matches, and Purchase for that of purchases.
    enum class PartType : int32_t {
        PlayChallengeProgress, // in the open challenge
        PlayFinishedChallenges,
        PurchaseChallengeProgress,
        PurchaseFinishedChallenges,
        Const
    };
    struct SumPart {
        float factor = 1;
        PartType partType{};

        static const engine::MemberLists& Members();
    };

protected:
    void OnFirstFrame() override;

private:
    std::vector<SumPart> m_sumParts;
    bool m_addCoinsSprite = false;
};
ENUM_NAMES(AdHocMissionData::PartType, PlayChallengeProgress, PlayFinishedChallenges,
           PurchaseChallengeProgress, PurchaseFinishedChallenges, Const)

}
