#include "rummy/race/RaceSummary.h"

#include "engine/ui/Layout.h"
#include "foundation/Wording.h"
#include "rummy/race/RummyRaceController.h"

namespace rummy {

REGISTER_COMPONENT(RaceSummary, m_place, m_widthWithPlace)

void RaceSummary::Show(int64_t gain, bool areCoins)
{
    ChangeCount(gain, areCoins);
    motion::Fade(Object(), 1, 0.5).From(0.F);
    const auto race = RummyRaceController::Instance();
    // The result of the race is asked for when the match ends, and may still be on its way.
    race->OnPlanProgressChanged.Add(this, &RaceSummary::NamePlace);
    NamePlace();
}

void RaceSummary::NamePlace()
{
    const auto race = RummyRaceController::Instance();
    if (!race->HasPrize())
        return;
    m_awardText->Object()->SetActive(false);
    m_place->Object()->SetActive(true);
    m_place->SetText(Format(m_place->Pattern(), wording::Place(race->TryGetRacer(0)->position)));
    Object()->SetWidth(m_widthWithPlace);
    ui::Layout::Update(*Object()->Parent());
}

}
