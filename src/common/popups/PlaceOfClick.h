#pragma once

#include "common/popups/PopupBase.h"
#include "foundation/BalanceHold.h"

namespace common {

// Where the player was when they clicked. An answer that comes late belongs there. If the player has gone on
// to another popup or to a match, it becomes news.
//
//     const auto answered = [place = PlaceOfClick()](const Prize& prize) {
//         place.Answer({popups, [=] { popups->Show<PrizePopup>(mode, {}, prize); }}, prize.credited);
//     };
class PlaceOfClick {
public:
    PlaceOfClick();

    bool IsLeft() const;
    // Runs `show` now or when its turn among the news comes. The header then shows at once what was credited.
    void Answer(const Callback<>& show, BalanceHold credited = {}) const;

private:
    std::string m_place;
    Ref<PopupBase> m_popup; // that was in front
};

}
