/*
 * Runs a carousel of three slots on a container that moves. InitBannersView builds one set of
 * pages per location, SetBanners puts the current page and its neighbours into the slots, and
 * StartAutoScroll slides the container by one slot. When the slide ends, OnMoveComplete changes
 * the current page and calls SetBanners again, which keeps the cycle going. A press stops the
 * slide, and the release either swipes or counts as a tap.
 */
#include "dormant/cardGames/marketing/banners/IMSRotatingBannerView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/PageDots.h"

namespace cardGames {

REGISTER_COMPONENT(IMSRotatingBannerView, m_locationPrefix, m_pageTemplate, m_storageBanners, m_activeBanners,
                   m_prev, m_curr, m_next, m_indicationPoints, m_defaultBanner, m_moveDuration, m_shiftOffset,
                   OnDefaultBannerTapped)

namespace {

// The wait before a page turns by itself. After the view is enabled again the shorter
// secondsAfterShowing holds for the first turn.
constexpr double secondsPerPage = 3;
constexpr double secondsAfterShowing = 0.5;
constexpr double secondsBetweenTaps = 1;

}

void IMSRotatingBannerView::OnFirstFrame()
{
    InitBannersView();
    IMSController::Instance()->IMSEventDataChanged.Add(this, &IMSRotatingBannerView::InitBannersView);
}

void IMSRotatingBannerView::OnEnabled()
{
    // On the first enabling there are no pages yet, so nothing starts here; OnFirstFrame builds
    // them, and SetBanners starts the scroll.
    if (m_banners.size() > 1)
        StartAutoScroll(secondsAfterShowing, 1);
}

void IMSRotatingBannerView::OnDisabled()
{
    m_move.Stop();
}

// --- pages

void IMSRotatingBannerView::InitBannersView()
{
    // The slide must stop before the pages go, or its end would call OnMoveComplete on a list that
    // is being rebuilt.
    m_move.Stop();
    for (const auto& page : std::exchange(m_banners, {}))
        if (page)
            page->Object()->Destroy();
    m_currentPage = 0;

    const int count = int(BannersAt(m_locationPrefix).size());
    // With two banners, pages 0 to 3 get the indices 0, 1, 0, 1. With only two pages the next and
    // the previous would be the same page, and one slot would stay empty.
    for (int number = 0; number < (count == 2 ? 4 : count); ++number) {
        const auto page = m_pageTemplate->Make<IMSBannerViewV2>(m_storageBanners);
        page->Object()->SetName(Format("Banner#_{0}", number + 1));
        page->isRotatingBanner = true;
        page->location = m_locationPrefix;
        page->index = number % count;
        m_banners.push_back(page);
    }
    m_indicationPoints->SetCount(count);
    m_defaultBanner->SetActive(count == 0);
    if (count > 0)
        SetBanners();
}

// Wraps around at both ends: with 4 pages, offset -1 from page 0 gives (0 - 1 + 4) % 4 = 3. There
// must be at least one page, as the count is the divisor.
int IMSRotatingBannerView::PageAt(int offset) const
{
    const int count = int(m_banners.size());
    return (m_currentPage + offset + count) % count;
}

void IMSRotatingBannerView::SetBanners()
{
    // There is one dot per banner, not per page, so with two banners page 3 lights dot 1.
    m_indicationPoints->SetSilently(m_currentPage % m_indicationPoints->Count());
    // The container returns to its origin in the same step in which the pages change slots. The
    // page that has slid into view becomes the one in m_curr, so the picture does not jump.
    m_activeBanners->SetLocalPosition({});
    for (int page = 0; page < int(m_banners.size()); ++page) {
        const auto& parent = page == m_currentPage ? m_curr
                             : page == PageAt(1)   ? m_next
                             : page == PageAt(-1)  ? m_prev
                                                   : m_storageBanners;
        m_banners[size_t(page)]->Object()->SetParent(parent, engine::Keep::Local);
    }
    if (m_banners.size() > 1 && IsRunning())
        StartAutoScroll(secondsPerPage, 1);
}

void IMSRotatingBannerView::StartAutoScroll(double delay, int direction)
{
    m_move.Stop();
    // Moving to the next page shifts the container left: with an offset of 400, direction 1 ends
    // at x = -400, and -1 at 400.
    m_move = motion::Move(m_activeBanners, motion::Axis::X, -m_shiftOffset * float(direction), m_moveDuration)
                 .Ease(motion::Ease::OutCirc)
                 .Delay(delay)
                 .Then(this, [this, direction] { OnMoveComplete(direction); });
}

void IMSRotatingBannerView::OnMoveComplete(int direction)
{
    m_currentPage = PageAt(direction);
    SetBanners();
}

// --- the pointer

// The page must not turn under the finger, or the tap would run another banner's action.
void IMSRotatingBannerView::OnPointerDown(const ui::PointerEventPointer& event)
{
    m_pressX = event->position.x;
    m_move.Stop();
}

void IMSRotatingBannerView::OnPointerUp(const ui::PointerEventPointer& event)
{
    const float way = event->position.x - m_pressX;
    // A swipe to the right has a positive way and brings the previous page. The slide starts at
    // once, from wherever the press stopped the container.
    if (std::abs(way) < clickThreshold)
        OnTap();
    else if (m_banners.size() > 1)
        StartAutoScroll(0, way > 0 ? -1 : 1);
}

void IMSRotatingBannerView::OnTap()
{
    // A press may have stopped the slide halfway, so the nearest page becomes current first: at x
    // = -250 with an offset of 400, 0.625 rounds to 1, the next page; at -150 the page stays. This
    // comes before the tap block, so that even an ignored tap restarts the scroll.
    if (!m_banners.empty())
        OnMoveComplete(int(std::lround(-m_activeBanners->LocalPosition().x / m_shiftOffset)));
    if (Clock::Now() < m_tapsBlockedUntil)
        return;
    // One block serves both the default banner and the pages, so a quick second tap runs no second
    // action.
    m_tapsBlockedUntil = Clock::Now() + secondsBetweenTaps;
    if (m_banners.empty())
        OnDefaultBannerTapped.Raise();
    else if (const auto& page = m_banners[size_t(m_currentPage)]; page->HasGraphic())
        IMSController::Instance()->ExecuteAction(page->Model(), 0);
}

}
