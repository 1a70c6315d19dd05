/*
 * Keeps one place on the screen filled with the graphic of its marketing zone. Attach subscribes
 * to the marketing data, UpdateModel picks the zone by location and index, and UpdateView clears
 * the old graphic and starts a Download, which answers with a sprite or a template. An answer with
 * a graphic goes through TakeGraphic to OnGraphicPlaced or OnTemplatePlaced; a failed one leads to
 * another try after a pause. Listeners of the banner's events may destroy it, so code that
 * continues after raising one must check that it still exists.
 */
#include "cardGames/marketing/banners/BannerView.h"

#include "cardGames/marketing/MarketingContent.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "common/services/SoundsController.h"
#include "engine/core/Jobs.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/sound/AudioSource.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(BannerView, location, index, linkedButton, destroyOnTimerExpired, m_loader, OnNoBanner,
                   OnBannerDataArrived, OnTimerExpired)

// The download of one zone's graphic. It owns the callback, so an answer that comes after the banner has
// moved on to another zone is dropped.
class BannerView::Download final : public Owner {
public:
    explicit Download(BannerView& view) : m_view(view) {}

    ~Download() override
    {
        // Only a bundle that has arrived sets m_usesBundle, so a download that failed or is still
        // running unloads nothing. The asset manager may already be gone.
        if (const auto assets = m_usesBundle ? RemoteAssetManager::Instance() : nullptr)
            assets->UnloadBundle(m_source);
    }

    void Start(IMSInteractionZone& zone)
    {
        const auto assets = RemoteAssetManager::Instance();
        const engine::content::BundleVersion version("1"); // A changed bundle gets a new path.
        m_source = zone.source;
        zone.loadingStartTime = DateTime::LocalNow();
        // Has to be asked before the load begins, as the load itself may put the graphic into the
        // cache.
        zone.loadedFromCache =
            zone.isAssetBundle
                ? engine::content::BundleLoader::IsCached(assets->CdnBase() + m_source, version)
                : assets->IsImageCached(m_source);
        if (zone.isAssetBundle)
            return assets->LoadIMSAsset(assets->CdnBase(), zone.source, version, this, &Download::OnBundle);
        assets->GetImage(assets->CdnBase(), zone.source, this,
                         [this](const SpritePointer& sprite, bool hasArrived) {
                             // m_hasFailed is still false at the first failure, so OnGraphicFailed
                             // isn't called again for each further try. OnGraphicLoaded follows in
                             // either case and handles the missing sprite.
                             if (!hasArrived && !m_view.m_hasFailed)
                                 m_view.OnGraphicFailed();
                             m_view.OnGraphicLoaded(sprite);
                         });
    }

    // The content server may have a bad moment.
    Task<> StartAgainAfter(double pause)
    {
        co_await RealSeconds(pause);
        // UpdateView replaces m_download, so a direct call would destroy this object while its
        // routine is still running. If the object is gone before the posted call runs, the call is
        // dropped.
        engine::Post(WhileAlive(this, [this] { m_view.UpdateView(); })); // which destroys this object
    }

private:
    void OnBundle(const TemplatePointer& view, const std::string& error)
    {
        // Set before the view is told, because the view may react by destroying this object, and
        // the destructor needs the flag.
        m_usesBundle = bool(view);
        m_view.OnAssetBundleLoaded(view, error);
    }

    BannerView& m_view;
    std::string m_source;
    bool m_usesBundle = false;
};

// It is no routine of the view, because those end when the view is hidden.
class BannerView::Countdown final : public Owner {
public:
    Task<> Run(BannerView& view, Ref<ui::LabelBase> label, int64_t expires)
    {
        // The time left is worked out anew from the end time at each step, so delays don't add up.
        // A limit that has already passed skips the loop and is reported right away; a label that
        // has been destroyed ends the countdown without a report.
        while (label && DateUtils::TotalSeconds(expires) > 0) {
            label->SetText(wording::TimeLeft(DateUtils::TotalSeconds(expires)));
            co_await engine::NextFullSecond();
        }
        // The listeners may destroy the banner, and with it this object.
        if (label)
            engine::Post(WhileAlive(this, [&view] { view.OnCountdownEnded(); }));
    }
};

BannerView::BannerView() = default;
BannerView::~BannerView() = default;

void BannerView::OnDestroyed()
{
    SetSoundsObject(nullptr);
    m_countdown.reset();
    m_download.reset();
}

// --- following the data

void BannerView::Attach()
{
    const auto marketing = IMSController::Instance();
    if (!marketing)
        return;
    // Each listener is removed before it is added, so attaching again doesn't double it. A
    // rotating banner doesn't follow changes of the data, but can still take its first zone below.
    marketing->IMSEventDataChanged.Remove(this, &BannerView::UpdateModel);
    if (!isRotatingBanner)
        marketing->IMSEventDataChanged.Add(this, &BannerView::UpdateModel);
    PurchaseController::PricesArrived.RemoveAllOf(this);
    // Rebuilds only a graphic that is already in place; one that is still loading isn't requested
    // a second time.
    PurchaseController::PricesArrived.Add(this, [this] {
        if (m_model && m_hasGraphic)
            UpdateView();
    });
    // A banner beside the game has its zone already.
    if (!m_model && (marketing->HasEvents() || marketing->HasBannerByLocation(location)))
        UpdateModel();
}

void BannerView::UpdateModel()
{
    if (location.empty())
        return;
    const auto* banners = IMSController::Instance()->GetBannersZoneListByLocation(location);
    // A missing list, an index past its end and a negative index, which the cast makes huge, all
    // mean that there is no banner.
    if (!banners || size_t(index) >= banners->size())
        return NoModelAction();

    const ZonePointer zone = (*banners)[size_t(index)];
    // If the banner already shows this zone, the graphic stays: there is no new download and no
    // second impression.
    if (m_model && IsShowing(*zone)) {
        m_model = zone; // its content and limits are newer
        return OnZoneRenewed();
    }
    // Turns false if the banner is destroyed during the steps below, in which case the event must
    // not be raised.
    const Ref<BannerView> alive = this;
    // Moving from a failed "a.png" to "b.png" clears the flag, so the loader shows again; the same
    // source keeps it.
    m_hasFailed &= m_model && m_model->source == zone->source; // Its loader doesn't come back in vain.
    m_model = zone;
    m_isImpressionReported = false;
    SetParentInteractable(true);
    OnZoneTaken();
    UpdateView();
    if (alive)
        OnBannerDataArrived.Raise(index);
}

void BannerView::NoModelAction()
{
    Log("Marketing has no banner for the place " + location);
    m_model = nullptr;
    // Dropping the download keeps a late answer from placing the graphic of a zone that is gone.
    m_download.reset();
    ClearGraphic();
    if (m_loader)
        m_loader->SetActive(false);
    SetParentInteractable(false);
    OnNoBanner.Raise(index);
}

void BannerView::SetParentInteractable(bool isInteractable)
{
    const auto parent = Object()->Parent();
    if (const auto button = parent ? parent->Get<ui::Button>() : nullptr)
        button->SetInteractable(isInteractable);
}

// --- loading

void BannerView::UpdateView()
{
    Log("Loading graphics for banner with location: " + location, Module::IMS);
    ClearGraphic();
    if (!m_loader)
        m_loader = Template::Make("marketing/banners/Loader", Object());
    m_loader->SetActive(!m_hasFailed);
    // The previous download keeps its bundle in memory until the new one has asked for it.
    const auto previous = std::exchange(m_download, std::make_unique<Download>(*this));
    // Runs only after m_download is set, because a failed answer uses that member to schedule the
    // next try.
    m_download->Start(*m_model);
}

// The countdown and the sound source belong to nodes of the graphic, so they go before it. The
// linked button loses its listener here and gets it back in TakeGraphic, which keeps it to one.
void BannerView::ClearGraphic()
{
    m_hasGraphic = false;
    m_countdown.reset();
    SetSoundsObject(nullptr);
    engine::Destroy(m_graphic);
    if (linkedButton)
        linkedButton->OnClick.RemoveAllOf(this);
}

void BannerView::OnGraphicLoaded(const SpritePointer& bannerSprite)
{
    m_loader->SetActive(false);
    // A linked button serves as the graphic itself, so there a missing sprite is no failure and no
    // image is made. Elsewhere the next try is scheduled before the event, whose listeners may
    // destroy the banner.
    if (!bannerSprite && !linkedButton) {
        StartAgainLater();
        return OnNoBanner.Raise(index);
    }
    if (!linkedButton) {
        m_graphic = SceneObject::Make("Image", Object());
        const auto image = m_graphic->Add<ui::Image>();
        image->SetSprite(bannerSprite);
        image->SetNativeSize();
        // An image may have more pixels than its area has units, for high-density screens.
        const Vector2 room = Object()->Size(), size = m_graphic->Size();
        // Only shrinks, and keeps the proportions: an 800 x 400 image in a 400 x 300 area has the
        // ratios 0.5 and 0.75 and becomes 400 x 200. One of 200 x 100 keeps its size, because the
        // factor is limited to 1.
        if (room.x > 0 && room.y > 0)
            m_graphic->SetSize(size * std::min({1.0F, room.x / size.x, room.y / size.y}));
    }
    TakeGraphic();
    OnGraphicPlaced(m_graphic);
}

void BannerView::OnAssetBundleLoaded(const TemplatePointer& loadedObj, const std::string& error)
{
    m_loader->SetActive(false);
    if (!loadedObj) {
        if (!m_hasFailed) // The report carries the whole log.
            OnBundleFailed(error);
        StartAgainLater();
        return OnNoBanner.Raise(index);
    }
    m_graphic = loadedObj->Make(Object());
    m_graphic->SetAnchoredPosition({});
    TakeGraphic();
    // Features fill their nodes first, and the banner fills those that it knows afterwards.
    MarketingContent::Placed.Raise(m_graphic);
    OnTemplatePlaced(m_graphic);
}

void BannerView::StartAgainLater()
{
    m_hasFailed = true;
    // Failures in a row take one pause after another from m_pause, and TakeGraphic resets it after
    // a success.
    m_download->StartAgainAfter(m_pause.Next());
}

void BannerView::TakeGraphic()
{
    m_hasGraphic = true;
    m_hasFailed = false;
    m_pause.Reset();
    m_model->loadingFinishTime = DateTime::LocalNow();
    if (linkedButton)
        linkedButton->OnClick.Add(this, &BannerView::ExecuteAction);
}

// --- services for the graphic

void BannerView::ExecuteAction()
{
    IMSController::Instance()->ExecuteAction(m_model, 0);
}

void BannerView::ReportImpression()
{
    // The flag is set even while the setting is off, so turning the setting on later doesn't
    // report the zone that is already showing.
    if (!std::exchange(m_isImpressionReported, true) &&
        LocalDataController::Instance()->GetSettingAsBool("BannersImpressionTracking", false))
        IMSController::Instance()->FireImpressionTracking(*m_model);
}

void BannerView::SetSoundsObject(const Ref<SceneObject>& sounds)
{
    // Gives null if there is no SoundsController, so the calls below can use its instance without
    // a test. Passing a null node only removes the earlier source.
    const auto sourceOf = [](const Ref<SceneObject>& node) {
        return node && SoundsController::Instance() ? node->Get<engine::sound::AudioSource>() : nullptr;
    };
    if (const auto earlier = sourceOf(std::exchange(m_soundsObject, sounds)))
        SoundsController::Instance()->RemoveIMSBannerAudioSource(earlier);
    if (const auto source = sourceOf(sounds))
        SoundsController::Instance()->AddIMSBannerAudioSource(source);
}

void BannerView::StartCountdown(const Ref<SceneObject>& timerBg, const Ref<SceneObject>& timerText)
{
    m_countdown.reset();
    const auto& limit = m_model->viewLimit;
    const auto label = timerText ? timerText->Get<ui::LabelBase>() : nullptr;
    // Without a limit or a label no countdown runs, so OnTimerExpired isn't raised and
    // destroyOnTimerExpired has no effect.
    if (!limit || !label)
        return;
    timerText->SetActive(true);
    if (timerBg && limit->isVisible)
        timerBg->SetActive(true);
    m_countdown = std::make_unique<Countdown>();
    m_countdown->Run(*this, label, limit->expires);
}

void BannerView::OnCountdownEnded()
{
    const Ref<BannerView> alive = this;
    OnTimerExpired.Raise(index);
    // A listener may have destroyed the banner, so alive has to be tested before the member is
    // read.
    if (alive && destroyOnTimerExpired)
        Object()->Destroy();
}

}
