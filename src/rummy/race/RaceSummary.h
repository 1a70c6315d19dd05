#pragma once

#include "cardGames/endGame/SummaryWidgets.h"

namespace rummy {

// A row for what a match has brought in the race. If that has ended the race with a prize, it names the
// place.
class RaceSummary final : public AwardSummaryItem {
    COMPONENT(RaceSummary)

public:
    void Show(int64_t gain, bool areCoins);

private:
    void NamePlace();

    Ref<ui::LabelBase> m_place;
    float m_widthWithPlace = 0;
};

}
