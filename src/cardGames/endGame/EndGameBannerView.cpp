/*
 * Slides the banner in from the right and out again, and lets the banner's own events show or hide
 * the close button. IsOpen turns true only when the slide in has ended, but false as soon as
 * closing begins.
 */
#include "cardGames/endGame/EndGameBannerView.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"

namespace cardGames {

REGISTER_COMPONENT(EndGameBannerView, m_banner, m_closeButton, CloseBanner)

namespace {
constexpr Vector2 wayIn{860, 0};
}

void EndGameBannerView::OnCreated()
{
    // The place from the layout must be read before the object is moved away from it.
    m_finalPosition = Object()->AnchoredPosition();
    Object()->SetAnchoredPosition(m_finalPosition + wayIn);
    for (const auto& event : {&m_banner->OnBannerDataArrived, &m_banner->OnBannerLoaded})
        event->Add(this, [this] { m_closeButton->SetActive(true); });
    m_banner->OnNoBanner.Add(this, [this] { m_closeButton->SetActive(false); });
}

void EndGameBannerView::OpenBanner()
{
    motion::MoveAnchored(Object(), m_finalPosition, 1).Then(this, &EndGameBannerView::ShowBanner);
}

void EndGameBannerView::ShowBanner()
{
    m_isOpen = true;
    OnShowBanner.Raise();
}

void EndGameBannerView::CloseBanner()
{
    m_isOpen = false;
    motion::MoveAnchored(Object(), m_finalPosition + wayIn, 0.2).Ease(motion::Ease::InQuad);
}

}
