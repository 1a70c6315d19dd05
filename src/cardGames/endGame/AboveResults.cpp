/*
 * Gives its object a canvas of its own, sorted between the results and the popups, and switches it
 * on and off with the Covering event; the canvas and its group are made once, on the first event.
 */
#include "cardGames/endGame/AboveResults.h"

#include "cardGames/match/EndOfMatch.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SortingGroup.h"

namespace cardGames {

REGISTER_COMPONENT(AboveResults)

namespace {
constexpr int orderAboveResults = 21900; // they lie at 21800, and the popups at 22000
}

void AboveResults::OnCreated()
{
    EndOfMatch::Covering.Add(this, &AboveResults::Lift);
}

void AboveResults::Lift(bool isLifted)
{
    if (!m_canvas) {
        m_canvas = Object()->Add<ui::Canvas>();
        m_canvas->SetOverrides(true);
        m_canvas->SetOrder(orderAboveResults);
        m_group = Object()->Add<ui::SortingGroup>();
    }
    m_canvas->SetEnabled(isLifted);
    m_group->SetEnabled(isLifted);
}

}
