/*
 * Puts the hand into its optimal arrangement on a click, and decides whether the button shines. A
 * click starts a coroutine that waits until the hand accepts a rearrangement and then leaves the
 * work to HandArranger, whose sort event runs the shine check again.
 */
#include "rummy/table/SortButtonView.h"

#include "common/services/LocalDataController.h"
#include "engine/ui/Effects.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hand/HandArranger.h"

namespace rummy {

REGISTER_COMPONENT(SortButtonView, m_button, m_shine, OnOptimalClick)

void SortButtonView::OnCreated()
{
    m_sortOnShinyTillLevel = LocalDataController::Instance()->GetSettingAsInt("shinySortTillLevel", 0);
    m_shine->SetEnabled(false);
    if (const auto game = GameController::Instance())
        HandArranger::Instance()->OnHandSorted.Add(this, &SortButtonView::CheckForShowShiny);
}

void SortButtonView::OnOptimalClick()
{
    m_sorting = SortWhenLanded();
}

// The drawn card may still be on its way to the hand. The button also takes clicks while it fades out, when
// the cards may already be leaving it.
Routine SortButtonView::SortWhenLanded()
{
    constexpr double longestFlight = 1;
    const auto hand = RummyGTFactory::Instance()->GetHandView();
    const auto isReady = [hand] { return !hand || hand->HandArrangementAllowed(); };
    if (!isReady())
        co_await Until(isReady, longestFlight);
    // A missing hand counts as ready, to end the wait at once, and the wait may also run out after
    // longestFlight. So each condition is tested here again.
    if (!hand || !hand->IsEnabled() || !hand->HandArrangementAllowed())
        co_return;
    HandArranger::Instance()->ArrangeOptimalHand();
    RummySoundsController::Instance()->playBestSortButton();
}

void SortButtonView::CheckForShowShiny()
{
    const auto user = RummyModelManager::Instance()->GetUser();
    // With a limit of 5, a user at level 5 still sees the shine and one at level 6 does not. A
    // missing user counts as new.
    const bool isExperienced =
        m_sortOnShinyTillLevel >= 0 && user && user->GetLevel() > m_sortOnShinyTillLevel;
    m_shine->SetEnabled(!isExperienced && !HandArranger::Instance()->IsOptimalHand());
}

}
