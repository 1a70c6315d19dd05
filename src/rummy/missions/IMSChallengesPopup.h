#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"

namespace rummy {

// The offer that reminds the player of the open challenge of the daily mission (template "CH").
class IMSChallengesPopup final : public IMSPopup {
    COMPONENT(IMSChallengesPopup)

protected:
    void InstantiatePrefab() override;

private:
    Routine m_missionExpireRoutine;
};

}
