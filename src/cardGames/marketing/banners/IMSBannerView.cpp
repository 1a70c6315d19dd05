/*
 * Shows a zone without an injector: the first enabling attaches the view to its data, and the
 * placed image or bundle is then wired to run the zone's action. A bundle also gets its offer,
 * countdown and sounds, and both paths end by reporting the impression.
 */
#include "cardGames/marketing/banners/IMSBannerView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/banners/BannerParts.h"
#include "common/base/FindDeepChild.h"

namespace cardGames {

REGISTER_COMPONENT(IMSBannerView)

void IMSBannerView::OnEnabled()
{
    // Hiding and showing the banner again must not attach it twice.
    if (!std::exchange(m_loaded, true))
        Attach();
}

void IMSBannerView::OnGraphicPlaced(const Ref<SceneObject>& image)
{
    WireClick(image, this, [this] { ExecuteAction(); });
    ReportImpression();
}

void IMSBannerView::OnTemplatePlaced(const Ref<SceneObject>& root)
{
    // A linked button takes the click, so the bundle's own button stays unwired.
    if (!linkedButton) {
        WireClick(FindDeepChild(root, "ActionButton"), this, [this] {
            ReportActivity("BannerPressed");
            ExecuteAction();
        });
    }
    FillDirectOffer(root, *Model());
    if (!Model()->dynamicContent.content.empty())
        StartCountdown(FindDeepChild(root, "TimerBG"), FindDeepChild(root, "TimerText"));
    SetSoundsObject(FindDeepChild(root, "SFX"));
    ReportImpression();
}

}
