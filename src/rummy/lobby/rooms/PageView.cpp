/*
 * Builds a page's row of tiles when it first becomes active and animates the row in and out. Leave
 * marks its page as leaving, fades the tiles and deactivates the page; the next page's Enter
 * clears that mark. A caller of Leave therefore has to follow it with SelectPage or EndTransition,
 * or input stays refused.
 */
#include "rummy/lobby/rooms/PageView.h"

#include "common/base/Log.h"
#include "common/base/OrLeaveOut.h"
#include "engine/ui/LineGroup.h"
#include "rummy/lobby/rooms/MatchView.h"
#include "rummy/lobby/rooms/WorldViewManager.h"

namespace rummy {

REGISTER_COMPONENT(PageView)

void PageView::InitPageView(std::shared_ptr<Page> page)
{
    m_page = std::move(page);
    Object()->SetName(m_page->title);
}

// Most pages are never looked at, so the tiles wait until the page comes into sight.
void PageView::OnEnabled()
{
    // Without a page the test stops before the exchange, so the flag stays false and a later
    // activation can still build the tiles.
    if (!m_page || std::exchange(m_hasTiles, true))
        return;
    for (const auto& match : m_page->matches) {
        if (const auto offer = std::dynamic_pointer_cast<RummySitAndGoMatch>(match))
            OrLeaveOut("table", [&] { AddTile(offer); });
        else
            LogWarning("Left out a table of another game");
    }
    FitTiles();
}

void PageView::AddTile(const std::shared_ptr<RummySitAndGoMatch>& offer)
{
    const auto tile = WorldViewManager::Instance()->TileOf(*offer)->Make<MatchView>(Object());
    m_matchViews.push_back(tile);
    tile->Object()->SetName(Format("Table{0}", m_matchViews.size()));
    tile->Init(offer, offer->MaxMultiplier());
    if (offer->IsLocked())
        tile->LockMatch();
    tile->Show();
}

// The server decides how many tables a page has. A row that is too long for the room shrinks.
void PageView::FitTiles()
{
    const float needed = Get<ui::LineGroup>()->PreferredSize().x;
    const float available = Object()->Parent()->Width();
    // If the tiles need 1500 and the room has 1200, the row becomes 1500 wide at a scale of 0.8.
    // If they need 900, it is 1200 wide at full size.
    Object()->SetWidth(std::max(needed, available));
    Object()->SetLocalScale(needed > available ? available / needed : 1);
}

void PageView::SelectImmediately()
{
    Object()->SetActive(true);
    for (const auto& tile : m_matchViews)
        tile->Show();
}

void PageView::DeSelectPageImmediately()
{
    for (const auto& tile : m_matchViews)
        tile->Hide();
    Object()->SetActive(false);
}

void PageView::SelectPage(bool animateToRight)
{
    // Activation comes first, because on a first visit it creates the tiles that Enter then fades
    // in.
    Object()->SetActive(true);
    Enter(animateToRight);
}

Routine PageView::Enter(bool animateToRight)
{
    for (int i = 0; i < int(m_matchViews.size()); ++i)
        m_matchViews[i]->FadeIn(fadeTime, PlaceInLine(i, animateToRight) * fadeDelayTime);
    // With four tiles the wait is 0.3 seconds, so the transition ends as the last tile starts its
    // fade. Each tile still refuses clicks until its own fade is done.
    if (LastPlace() > 0)
        co_await Seconds(LastPlace() * fadeDelayTime);
    EndTransition();
}

Routine PageView::Leave(double stagger, bool animateToRight)
{
    s_leavingPage = this;
    for (int i = 0; i < int(m_matchViews.size()); ++i)
        m_matchViews[i]->FadeOut(fadeTime, PlaceInLine(i, animateToRight) * stagger);
    // Covers the last tile's delay and its fade: four tiles take 0.5 seconds at a stagger of 0.1,
    // or 0.2 without one.
    co_await Seconds(fadeTime + LastPlace() * stagger);
    Object()->SetActive(false);
}

int PageView::PlaceInLine(int tile, bool fromFirst) const
{
    return fromFirst ? tile : LastPlace() - tile;
}

}
