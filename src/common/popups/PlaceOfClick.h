#pragma once

#include "common/popups/PopupBase.h"
#include "foundation/BalanceHold.h"

#include <optional>
#include <string>

namespace common {

// Where the player was when they clicked. An answer that comes late belongs there. If the player has gone on
// to another popup or to a match, or has lost the session, it becomes news.
//
//     const auto answered = [place = PlaceOfClick()](const Prize& prize) {
//         place.Answer({popups.Get(), [=] { popups->Show<PrizePopup>(mode, {}, prize); }}, prize.credited);
//     };
class PlaceOfClick {
public:
    PlaceOfClick();
    // For what comes in front of other popups, such as something that the player has paid for: only another
    // PlaceOfPlayer() or a lost session counts as left.
    explicit PlaceOfClick(std::string place) : m_place(std::move(place)) {}

    bool IsLeft() const;
    // Runs `show` now or when its turn among the news comes. The header then shows at once what was credited.
    void Answer(const Callback<>& show, BalanceHold credited = {}) const;

private:
    std::string m_place;
    std::optional<Ref<PopupBase>> m_popup; // that was in front, if it counts
};

}
