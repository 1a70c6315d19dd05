/*
 * Loads a banner's graphic through the base class and leaves its content to an injector from the
 * factory. Each zone is first marked with the popup mode and reported to analytics, and then the
 * base class updates the view. Once the graphic is placed, the injector fills it and listeners are
 * told. The injector lives until the graphic is cleared or the banner is destroyed, and it
 * receives newer data of the zone in between.
 */
#include "cardGames/marketing/banners/IMSBannerView_v2.h"

#include "cardGames/marketing/banners/IMSInjectorFactory.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/data/Text.h"

namespace cardGames {

REGISTER_COMPONENT(IMSBannerView_v2, m_addModeRemove, m_clickProtectionDelay, OnBannerLoaded)

namespace {

// The server writes the version of a zone's graphic into the third part of its metadata.
std::optional<std::string> VersionOf(const IMSInteractionZone& zone)
{
    // At least three parts are needed: "x+y+2" gives "2", and "x+y" gives nothing.
    const auto parts = engine::data::Split(zone.metadata, "+");
    return parts.size() >= 3 ? std::optional(std::string(parts[2])) : std::nullopt;
}

}

Ref<IMSBannerView_v2> IMSBannerView_v2::Make(const Ref<SceneObject>& parent, std::string location)
{
    const auto view = Template::Make<IMSBannerView_v2>("marketing/banners/Banner", parent);
    view->Location = std::move(location);
    return view;
}

void IMSBannerView_v2::OnFirstFrame()
{
    Attach();
}

void IMSBannerView_v2::OnEnabled()
{
    // Before the graphic is placed there is nobody to tell, and an injector that arrives later is
    // not told of this enabling.
    if (m_injector)
        m_injector->OnBannerEnable();
}

void IMSBannerView_v2::OnDisabled()
{
    if (m_injector)
        m_injector->OnBannerDisable();
}

void IMSBannerView_v2::OnDestroyed()
{
    // OnBannerDestroy has to run while the base class has not yet begun its own cleanup.
    DropInjector();
    BannerView::OnDestroyed();
}

// An accepted click sets the end of the block, and refused ones leave it alone. With a delay of
// 1.5, a click at 20 shuts out those before 21.5.
bool IMSBannerView_v2::AcceptClick()
{
    if (Clock::Now() < m_clicksBlockedUntil)
        return false;
    m_clicksBlockedUntil = Clock::Now() + m_clickProtectionDelay;
    return true;
}

bool IMSBannerView_v2::IsShowing(const IMSInteractionZone& zone) const
{
    // A zone without a version never counts as shown, so it is loaded again. Without that test,
    // two zones that both lack a version would match.
    return HasGraphic() && zone.id == Model()->id && zone.source == Model()->source && VersionOf(zone) &&
           VersionOf(zone) == VersionOf(*Model());
}

// Needs a model, since it writes to it at once. The flag is in place before the base class starts
// on the graphic.
void IMSBannerView_v2::UpdateView()
{
    Model()->addModeRemove = m_addModeRemove;
    if (LocalDataController::Instance()->GetSettingAsBool("SendBannerFirebase", true))
        AnalyticsController::Instance()->LogEvent("Banner_View",
                                                  {{"location", Location}, {"source", Model()->source}});
    BannerView::UpdateView();
}

void IMSBannerView_v2::OnZoneRenewed()
{
    Model()->addModeRemove = m_addModeRemove;
    if (m_injector)
        m_injector->SetZone(Model());
}

void IMSBannerView_v2::ClearGraphic()
{
    DropInjector();
    BannerView::ClearGraphic();
}

void IMSBannerView_v2::DropInjector()
{
    // Emptying the member first makes a second drop harmless, while the local pointer holds the
    // injector during its last call.
    if (const auto injector = std::exchange(m_injector, nullptr))
        injector->OnBannerDestroy();
}

void IMSBannerView_v2::OnGraphicPlaced(const Ref<SceneObject>& image)
{
    m_injector = IMSInjectorFactory::Instance()->CreateForGraphic(*Model());
    m_injector->InjectGraphics(*this, image, Model());
    CompleteInjection();
}

void IMSBannerView_v2::OnTemplatePlaced(const Ref<SceneObject>& root)
{
    m_injector = IMSInjectorFactory::Instance()->CreateForBundle(*Model());
    m_injector->Inject(*this, root, Model());
    CompleteInjection();
}

void IMSBannerView_v2::CompleteInjection()
{
    // The impression is reported before the events, so a listener that replaces the banner can't
    // come in between. Listeners receive an injector that has finished its work.
    ReportImpression();
    OnInjectionCompleted.Raise(m_injector);
    OnBannerLoaded.Raise(Index);
}

void IMSBannerView_v2::OnGraphicFailed()
{
    AnalyticsController::Instance()->LogEvent("IMS_load_banner_image_failed",
                                              {{"location", Location}, {"izone_id", Model()->id}});
}

void IMSBannerView_v2::OnBundleFailed(const std::string& error)
{
    AnalyticsController::Instance()->LogEvent(
        "IMS_load_banner_failed", {{"location", Location}, {"izone_id", Model()->id}, {"error", error}});
    LoggerController::Instance()->SendLogDataToServer("IMSPopup_load", "Cannot load popup for banner " +
                                                                           Model()->id + ", error: " + error);
}

}
