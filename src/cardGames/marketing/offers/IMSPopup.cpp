/*
 * Loads a zone's offer content from a remote bundle and runs the popup around it. Init starts the
 * load; Show and OnAssetBundleLoaded can come in either order, and the later one places the
 * content, except in a variant room, which doesn't wait for Show. Until then a loader stands in,
 * and a failure or timeout ends in GiveUp, which informs a player who asked for the popup and
 * otherwise closes it. Placed content is wired by looking up nodes by name, so a layout may leave
 * parts out. The remaining helpers choose and fill panels for goods.
 */
#include "cardGames/marketing/offers/IMSPopup.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/marketing/MarketingContent.h"
#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/offers/PurchaseOfferCounting.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSLoader.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "common/widgets/ButtonsOverViewRummy.h"
#include "engine/core/Jobs.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSPopup, m_content)

namespace {

// All marketing bundles have this version; a new one gets a new path.
engine::content::BundleVersion FixedVersion()
{
    return engine::content::BundleVersion("1");
}

// An offer that comes by itself leaves without a word if its content is missing.
bool HasPlayerAsked(const IMSInteractionZone& zone)
{
    // A default event means that no event opened the zone, which counts as a press. An offer for
    // something the player lacks counts as asked for too.
    const bool isClick = zone.openingEvent == marketing::Event();
    const auto* offer = Feature::OfferOf(zone.openingEvent);
    return isClick || (offer && offer->lack != Feature::ScreenOffer::Lack::Nothing);
}

void SetVolume(const Ref<SceneObject>& node, bool isEffect)
{
    const auto state = StateController::Instance();
    if (const auto source = node->Get<engine::sound::AudioSource>())
        source->SetVolume(isEffect ? state->GetSFXSetting() : state->GetMusicSetting());
}

std::string ClassNameOf(const IMSPopup& popup)
{
    const std::string name = engine::FullName(typeid(popup));
    // Keeps what follows the last separator, so "a::B" gives "B". Without a separator, npos + 1
    // wraps to 0 and the whole name stays.
    return name.substr(name.find_last_of(":.") + 1);
}

}

// --- loading

void IMSPopup::Init(ZonePointer iZone, OpenType openType, bool isInVariantRoom)
{
    m_iZone = std::move(iZone);
    m_isInVariantRoom = isInVariantRoom;
    m_shouldWaitBeforeCloseButton = openType == OpenType::Action;
    m_iZone->loadingStartTime = DateTime::LocalNow();
    // Has to be asked before LoadContent, whose download could itself put the bundle in the cache.
    m_iZone->loadedFromCache = engine::content::BundleLoader::IsCached(
        RemoteAssetManager::Instance()->CdnBase() + m_iZone->source, FixedVersion());
    Object()->SetName(isInVariantRoom ? m_iZone->id : Object()->Name() + " - " + m_iZone->id);
    LoadContent(m_iZone->source);
}

void IMSPopup::LoadContent(const std::string& source)
{
    // Remembered so that OnDestroyed can unload the same bundle.
    m_bundle = source;
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadIMSAsset(assets->CdnBase(), source, FixedVersion(), this, &IMSPopup::OnAssetBundleLoaded);
}

void IMSPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Content that arrived early is placed now. Otherwise the loader is made once, and a repeated
    // Show adds neither a second loader nor second content.
    if (m_loadedObj && !m_prefabInstance) {
        InstantiatePrefab();
    } else if (!m_prefabInstance && !m_loader) {
        m_loader = Template::Make<IMSLoader>("marketing/IMSLoader", Object());
        m_loader->Object()->SetFirstSibling();
        // After a failed load the loader is still needed, as GiveUp puts its message there, but
        // there is nothing left to wait for.
        if (!m_loadingFailed) {
            TellSlowLoading();
            if (!IsAskedFor())
                AbortLoading();
        }
    }
    // From now on, arriving content is placed at once and a failing load gives up at once.
    m_isShown = true;
    // Giving up may hide the popup, so it is posted to run after Show has returned, and dropped if
    // the popup is gone by then.
    if (m_loadingFailed)
        return engine::Post(WhileAlive(this, [this] { GiveUp(); }));
    HandleTimer();
}

// In the variant room the answer is no, whatever the zone says, so missing content there brings up
// no message.
bool IMSPopup::IsAskedFor() const
{
    return !m_isInVariantRoom && (!m_iZone || HasPlayerAsked(*m_iZone)); // The store has no zone.
}

// Until then nothing shows the wait but the loader itself.
Routine IMSPopup::TellSlowLoading()
{
    constexpr int ownDelay = 2; // of the notice
    const int interval = LocalDataController::Instance()->GetSettingAsInt("IMSSlowLoadingInterval", 5);
    m_waiting = Waiting::Unseen();
    // An interval of 5 waits 3 seconds here and leaves 2 to the notice. An interval of 1 gives 0,
    // not a negative wait.
    co_await RealSeconds(std::max(interval - ownDelay, 0));
    m_waiting = Waiting::ForServer(false, "Still loading…");
}

// Nobody waits long for what they have not asked for.
Routine IMSPopup::AbortLoading()
{
    // Limits the setting to a sensible range: 0 waits 2 seconds and 300 waits 60. Arriving content
    // stops this routine first.
    co_await RealSeconds(
        std::clamp(LocalDataController::Instance()->GetSettingAsInt("IMSLoadingAbortInterval", 5), 2, 60));
    AnalyticsController::Instance()->LogEvent("IMS_load_popup_abort",
                                              {{"type", ClassNameOf(*this)}, {"izone_id", ZoneId()}});
    GiveUp();
}

void IMSPopup::GiveUp()
{
    Log("There is no content for IMSPopup " + ZoneId(), Module::IMS);
    // Relies on m_loader, which Show makes before this can run.
    if (IsAskedFor())
        WireButton(m_loader->ShowMissing()->Object(), [this] { HideThis(); });
    else
        HideWhenInFront();
    if (m_iZone)
        ContentMissing.Raise(*m_iZone);
}

void IMSPopup::OnAssetBundleLoaded(const TemplatePointer& loadedObj, const std::string& error)
{
    if (m_iZone)
        m_iZone->loadingFinishTime = DateTime::LocalNow();
    // Ends the slow notice and the timeout, so neither can hit a popup that has its content. This
    // must precede InstantiatePrefab, because it would stop the new countdown as well.
    StopAllRoutines();
    m_waiting = {};
    // Built-in content may replace the bundle, and the empty name then keeps OnDestroyed from
    // unloading something that was not received.
    if (!loadedObj)
        m_bundle.clear();
    m_loadedObj = loadedObj ? loadedObj : BuiltInContent();
    if (!m_loadedObj)
        return OnLoadFailed(error);
    // A popup not yet shown leaves this to Show, and one that is closing no longer needs an
    // instance.
    if ((m_isInVariantRoom || m_isShown) && !IsClosing())
        InstantiatePrefab();
}

void IMSPopup::OnLoadFailed(const std::string& error)
{
    m_loadingFailed = true;
    AnalyticsController::Instance()->LogEvent(
        "IMS_load_popup_failed", {{"type", ClassNameOf(*this)}, {"izone_id", ZoneId()}, {"error", error}});
    // If the popup isn't shown yet, Show sees m_loadingFailed later and gives up itself.
    if (m_isShown)
        GiveUp();
    if (m_iZone) {
        LoggerController::Instance()->SendLogDataToServer(
            "IMSPopup_load", "Cannot load popup for iZone " + m_iZone->id + ", error: " + error);
    }
}

void IMSPopup::OnDestroyed()
{
    // Only a popup that has received the content counts as a user of the bundle.
    if (m_bundle.empty() || !m_loadedObj || engine::World::Current().IsQuitting())
        return;
    Log("Unloading bundle for iZone " + ZoneId(), Module::IMS);
    RemoteAssetManager::Instance()->UnloadBundle(m_bundle);
}

// --- the content

void IMSPopup::InstantiatePrefab()
{
    if (m_loader)
        m_loader->Object()->SetActive(false);
    m_prefabInstance = m_loadedObj->Make(m_content ? m_content : Object());
    const auto scaleFactor = FindDeepChild(Object(), "ScaleFactor");
    // Cancels the node's scale: 0.8 gives 1.25, and their product is 1. A missing, zero or
    // negative scale gives 1, which avoids dividing by zero. The search follows Make, so a node
    // inside the new content counts too.
    const float scale = scaleFactor && scaleFactor->LocalScale().x > 0 ? 1 / scaleFactor->LocalScale().x : 1;
    m_prefabInstance->SetLocalScale({scale, scale, 1});
    m_prefabInstance->SetLocalPosition({});
    // Listeners get the content before its buttons, texts and timer are set up below.
    MarketingContent::Placed.Raise(m_prefabInstance);

    HandleCloseButton();
    HandleNickname();
    HandleTimer();
    HandleUseLimit();
    HandleSounds();
    if (m_iZone) {
        // Tracked here rather than in Show, so an offer whose content never came counts as no
        // impression.
        IMSController::Instance()->FireImpressionTracking(*m_iZone);
        HandleOfferLeftCounter();
    }
}

void IMSPopup::HandleCloseButton()
{
    if (m_isInVariantRoom) {
        SetDeepActive(Object(), "closeBtn", false);
        return;
    }
    const auto close = [this] { OnClose(); };
    m_closeButton = WireButton(FindDeepChild(Object(), "closeBtn"), close);
    // A closeBtn node without a button component also counts as missing. The spare is made just
    // for a zone whose type is neither "N" nor "W".
    if (!m_closeButton && m_iZone && m_iZone->closeBtnType != "N" && m_iZone->closeBtnType != "W")
        m_closeButton =
            WireButton(Template::Make("marketing/offers/parts/SpareCloseButton", Object()), close);
}

Ref<ui::Button> IMSPopup::WireButton(const Ref<SceneObject>& node, std::function<void()> action)
{
    const auto button = node ? node->Get<ui::Button>() : nullptr;
    if (!button)
        return nullptr;
    // Replaces this popup's earlier handler, so wiring a button twice doesn't run two actions per
    // press. A null node is accepted and gives null.
    button->OnClick.RemoveAllOf(this);
    button->OnClick.Add(this, std::move(action));
    if (!node->Get<ButtonsOverViewRummy>())
        node->Add<ButtonsOverViewRummy>();
    return button;
}

std::optional<float> IMSPopup::LayoutVersion() const
{
    return ReadLayoutVersion(Object());
}

void IMSPopup::OnClose()
{
    HideThis();
}

void IMSPopup::OnBack()
{
    // Back does what the close button would: it is refused while that button is unusable, but
    // works if there is none. Going through the virtual OnClose keeps a subclass's waiting time in
    // force.
    const bool isForcedUpdate = m_iZone && m_iZone->IsForcedUpdate();
    if (!isForcedUpdate && (!m_closeButton || m_closeButton->IsUsable()))
        OnClose();
}

void IMSPopup::HandleNickname()
{
    FillNickname(Object());
}

void IMSPopup::HandleTimer()
{
    const auto container = FindDeepChild(Object(), "TimerContainer");
    if (!container || !m_iZone || !m_iZone->viewLimit)
        return;
    container->SetActive(true);
    // Both Show and InstantiatePrefab come here, and without the stop two countdowns would write
    // to one label.
    m_countdown.Stop();
    if (const auto text = FindDeep<ui::LabelBase>(container, "TimerText"))
        m_countdown = CountDown(text);
}

// The limit may change or vanish while the offer is shown.
Routine IMSPopup::CountDown(Ref<ui::LabelBase> text)
{
    text->Object()->SetActive(true);
    while (m_iZone->viewLimit) {
        const int64_t left = DateUtils::TotalSeconds(m_iZone->viewLimit->expires);
        // A limit that has already passed, say 3 seconds ago, is shown as 0 rather than as a
        // negative time.
        text->SetText(wording::TimeLeft(std::max<int64_t>(left, 0)));
        if (left <= 0) {
            // In the variant room the expired offer stays, with its label at zero.
            if (!m_isInVariantRoom)
                HideWhenInFront();
            co_return;
        }
        co_await engine::NextFullSecond();
    }
    // Reached when the limit vanishes, not when it runs out, so the label goes but the offer stays
    // open.
    text->Object()->SetActive(false);
}

void IMSPopup::HandleUseLimit()
{
    const auto container = FindDeepChild(Object(), "UseLimitContainer");
    if (!container)
        return;
    const auto limit = m_iZone ? m_iZone->useLimit : std::nullopt;
    // A maximum of 5 with 2 used shows "3 left"; a maximum of 1, or no limit, hides the container.
    container->SetActive(limit && limit->max > 1); // that there is one goes without saying
    if (limit)
        SetDeepText(container, {"UseLimitText"}, Format("{0} left", int64_t(limit->max) - limit->count));
}

void IMSPopup::HandleSounds()
{
    if (const auto sounds = FindDeepChild(Object(), "Sounds")) {
        // Looks at direct children alone. Each one not named BGSound follows the effects setting.
        for (const auto& sound : sounds->Children())
            SetVolume(sound, sound->Name() != "BGSound");
    }
}

void IMSPopup::HandleOfferLeftCounter()
{
    // The counters need an expiry time, so without a limit they are not initialized. The caller
    // has already checked m_iZone.
    if (!m_iZone->viewLimit)
        return;
    for (const auto& counter : Object()->GetAllBelow<PurchaseOfferCounting>())
        counter->Init(m_iZone->id, m_iZone->viewLimit->expires);
}

void IMSPopup::ChangeAudioOutputToCorrectMixer(const Ref<SceneObject>& root,
                                               const std::string& targetObjectsNames, bool sfxOutput)
{
    std::vector<Ref<SceneObject>> sources;
    // Finding nothing is just logged, and the loop below then has no sources to set.
    if (!FindDeepChildrenContains(root, targetObjectsNames, sources)) {
        LogWarning("no audio sources to route to mixer output containing the name " + targetObjectsNames +
                   " found under parent " + root->Name());
    }
    for (const auto& source : sources)
        SetVolume(source, sfxOutput);
}

// --- goods panels

std::string IMSPopup::CoinsText(int64_t coins)
{
    return wording::Coins(coins);
}

PanelType IMSPopup::GetPurchasedItemType(const IMSGoodsList& goodsList, bool shouldGoSmall)
{
    // Zero or negative coins count as none. The size matters just when there are other goods:
    // coins alone give the Coins panel either way.
    if (goodsList.CoinsValue() <= 0)
        return shouldGoSmall ? PanelType::GoodsSmall : PanelType::GoodsLarge;
    if (!goodsList.HasNonCoinsItems())
        return PanelType::Coins;
    return shouldGoSmall ? PanelType::CoinsGoodsSmall : PanelType::CoinsGoodsLarge;
}

int IMSPopup::GetSmallItemsGridSize(const Ref<SceneObject>& item)
{
    const auto panel = FindAnyDeepChild(FindDeepChild(item, "Panels"), {"Coins_Goods_Small", "Goods_Small"});
    const auto placeholder = FindDeepChild(panel, "GV_Placeholder");
    const auto grid = placeholder ? GoodsListView::ReadPlaceholder(*placeholder) : std::nullopt;
    // The number of cells, so 3 columns and 2 rows give 6. A missing placeholder gives 0, which
    // leads ShowPanelFor to a large panel for one or more goods.
    return grid ? grid->columns * grid->rows : 0;
}

Ref<SceneObject> IMSPopup::ShowPanelFor(const IMSGoodsList& goodsList, const Ref<SceneObject>& item)
{
    // The small panel is taken as long as the goods fit: with 6 cells, 6 goods stay small and 7 go
    // large.
    const PanelType type =
        GetPurchasedItemType(goodsList, GetSmallItemsGridSize(item) >= goodsList.CountOfGoods());
    const auto panel = IMSGoodsListUtils::GetCorrectTransformPanel(type, item);
    if (panel)
        panel->SetActive(true);
    return panel;
}

void IMSPopup::SetUpBC(const std::vector<Ref<SceneObject>>& bcIndicators, bool isBCGoods)
{
    // Without matching goods nobody is asked, and the mark's default values apply to the
    // indicators.
    MarketingContent::PurchaseMark mark;
    if (isBCGoods)
        MarketingContent::PurchaseMarkAsked.Raise(mark);
    for (const auto& indicator : bcIndicators) {
        if (!indicator)
            continue;
        indicator->SetActive(mark.isShown);
        // A mark without an image leaves the sprite that the content came with.
        if (const auto image = indicator->GetBelow<ui::Image>(true); image && mark.image)
            image->SetSprite(mark.image);
    }
}

void IMSPopup::FollowPurchaseMark(std::function<void()> update)
{
    // Called before the move below, which would leave the function empty.
    update();
    MarketingContent::PurchaseMarkChanged.Add(this, std::move(update));
}

void IMSPopup::BcIndicatorControl(const Ref<SceneObject>& panel)
{
    // Reads the current offer, so m_dynamicContentPO must be set before this runs. A missing goods
    // list counts as having no purchase mission.
    const auto& goods = m_dynamicContentPO.imsGoodsList;
    SetUpBC(FindDeepChildren(panel, "BCIndicator"), goods && goods->purchaseMission);
}

}
