/*
 * Connects a banner's life cycle to an injector that fills the graphic. When a graphic is placed,
 * the factory picks the injector, which runs at once, and then the impression and the two load
 * events go out. Newer data for a graphic that stays is handed to the same injector, while
 * clearing or destroying the banner drops it. The injector in turn asks the view whether a click
 * may pass, so all nodes of a banner share one click delay.
 */
#include "cardGames/marketing/banners/IMSBannerViewV2.h"

#include "cardGames/marketing/banners/IMSInjectorFactory.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/data/Text.h"

namespace cardGames {

REGISTER_COMPONENT(IMSBannerViewV2, m_addModeRemove, m_clickProtectionDelay, OnBannerLoaded)

namespace {

// The server writes the version of a zone's graphic into the third part of its metadata.
std::optional<std::string> VersionOf(const IMSInteractionZone& zone)
{
    // Metadata "a+b+7" gives "7", while "a+b" has only two parts and gives no version.
    const auto parts = engine::data::Split(zone.metadata, "+");
    return parts.size() >= 3 ? std::optional(std::string(parts[2])) : std::nullopt;
}

}

Ref<IMSBannerViewV2> IMSBannerViewV2::Make(const Ref<SceneObject>& parent, std::string location)
{
    const auto view = Template::Make<IMSBannerViewV2>("marketing/banners/Banner", parent);
    // The location is set only once the template exists, so nothing that runs during its creation
    // can read it.
    view->location = std::move(location);
    return view;
}

void IMSBannerViewV2::OnFirstFrame()
{
    Attach();
}

void IMSBannerViewV2::OnEnabled()
{
    // There is no injector until a graphic is placed. One that is created while the banner is
    // already enabled gets this call only at the next enabling.
    if (m_injector)
        m_injector->OnBannerEnable();
}

void IMSBannerViewV2::OnDisabled()
{
    if (m_injector)
        m_injector->OnBannerDisable();
}

void IMSBannerViewV2::OnDestroyed()
{
    // The injector hears of the end before the base class cleans up.
    DropInjector();
    BannerView::OnDestroyed();
}

// With the delay of 1.5, a click accepted at 10 blocks others until 11.5. A refused click at 11
// does not extend that time, and one at exactly 11.5 passes.
bool IMSBannerViewV2::AcceptClick()
{
    if (Clock::Now() < m_clicksBlockedUntil)
        return false;
    m_clicksBlockedUntil = Clock::Now() + m_clickProtectionDelay;
    return true;
}

// The version is that of the graphic, in which the same offer may have got another price. A video rests after
// a click, and only a new banner finds out whether it does.
bool IMSBannerViewV2::IsShowing(const IMSInteractionZone& zone) const
{
    // HasGraphic comes first, so Model() is not read without a graphic. The test that a version
    // exists is needed because two missing versions would compare as equal. Contents are compared
    // by their written JSON, entry by entry and in order.
    return HasGraphic() && zone.action.id != marketing::Action::ClaimRewardedVideo &&
           zone.id == Model()->id && zone.source == Model()->source && VersionOf(zone) &&
           VersionOf(zone) == VersionOf(*Model()) &&
           std::ranges::equal(zone.dynamicContent.content, Model()->dynamicContent.content, {}, &Json::Write,
                              &Json::Write);
}

void IMSBannerViewV2::OnZoneTaken()
{
    Model()->addModeRemove = m_addModeRemove;
    if (LocalDataController::Instance()->GetSettingAsBool("SendBannerFirebase", true))
        AnalyticsController::Instance()->LogEvent("Banner_View",
                                                  {{"location", location}, {"source", Model()->source}});
}

void IMSBannerViewV2::OnZoneRenewed()
{
    // The flag is set on the newer data too, before the injector can use it for a click.
    Model()->addModeRemove = m_addModeRemove;
    if (m_injector)
        m_injector->SetZone(Model());
}

void IMSBannerViewV2::ClearGraphic()
{
    DropInjector();
    BannerView::ClearGraphic();
}

void IMSBannerViewV2::DropInjector()
{
    // The member is emptied before the call, so a nested drop does nothing, and the local pointer
    // keeps the injector alive until OnBannerDestroy returns.
    if (const auto injector = std::exchange(m_injector, nullptr))
        injector->OnBannerDestroy();
}

void IMSBannerViewV2::OnGraphicPlaced(const Ref<SceneObject>& image)
{
    m_injector = IMSInjectorFactory::Instance()->CreateForGraphic(*Model());
    m_injector->InjectGraphics(*this, image, Model());
    CompleteInjection();
}

void IMSBannerViewV2::OnTemplatePlaced(const Ref<SceneObject>& root)
{
    // The member is set before Inject runs, so Injector() already returns this injector to code
    // that is called on the way.
    m_injector = IMSInjectorFactory::Instance()->CreateForBundle(*Model());
    m_injector->Inject(*this, root, Model());
    CompleteInjection();
}

void IMSBannerViewV2::CompleteInjection()
{
    ReportImpression();
    OnInjectionCompleted.Raise(m_injector);
    OnBannerLoaded.Raise(index);
}

void IMSBannerViewV2::OnGraphicFailed()
{
    AnalyticsController::Instance()->LogEvent("IMS_load_banner_image_failed",
                                              {{"location", location}, {"izone_id", Model()->id}});
}

void IMSBannerViewV2::OnBundleFailed(const std::string& error)
{
    AnalyticsController::Instance()->LogEvent(
        "IMS_load_banner_failed", {{"location", location}, {"izone_id", Model()->id}, {"error", error}});
    LoggerController::Instance()->SendLogDataToServer("IMSPopup_load", "Cannot load popup for banner " +
                                                                           Model()->id + ", error: " + error);
}

}
