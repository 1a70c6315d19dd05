/*
 * Keeps two openings of a dimming mask aligned with things on the table. Both are measured anew
 * from the live objects in every late frame, so they follow a layout that moves. Focus measures at
 * once as well, so new spots need not wait for the next late frame.
 */
#include "rummy/tutorial/Spotlight.h"

#include "engine/scene/Screen.h"
#include "foundation/RectExtensions.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hud/PlayerView.h"

namespace rummy {

using engine::Screen;

namespace {

// An opening around nothing lies outside the screen.
void Surround(SceneObject& opening, const std::vector<Spot>& spots)
{
    // Stays empty until a spot has an object, so the union starts from the first real bounds and
    // not from a zero rectangle that would stretch it to the origin.
    std::optional<Rect> all;
    for (const Spot spot : spots) {
        const auto object = ObjectAt(spot);
        if (!object)
            continue;
        const Rect each = Screen::BoundsOf(*object);
        all = RectExtensions::Encapsulate(all.value_or(each), each);
    }
    if (!all)
        return opening.SetAnchoredPosition({0, Screen::Size().y * 2});
    RectExtensions::SetScreenRect(opening, *all);
}

}

Ref<SceneObject> ObjectAt(Spot spot)
{
    const auto view = TableViews::Animation();
    if (!view)
        return nullptr;
    switch (spot) {
    case Spot::Stock:
        return view->deckView->Object();
    case Spot::Pile:
        return view->pileView->Object();
    case Spot::Sort:
        return TableViews::Contents()->GetSortButton();
    case Spot::PassKnock:
        // The view is tested here because it can be absent while the table is there; the spot then
        // counts as nothing.
        return view->passKnockView ? view->passKnockView->Object() : nullptr;
    case Spot::Deadwood:
        return TableViews::Contents()->userPlayerView->Object()->Find("Deadwood");
    case Spot::None:
        break;
    }
    return nullptr;
}

REGISTER_COMPONENT(Spotlight, m_opening, m_deadwoodOpening)

void Spotlight::Focus(std::vector<Spot> spots)
{
    m_spots = std::move(spots);
    OnLateFrame();
}

void Spotlight::OnLateFrame()
{
    Surround(*m_opening, m_spots);
    Surround(*m_deadwoodOpening, {Spot::Deadwood});
}

}
