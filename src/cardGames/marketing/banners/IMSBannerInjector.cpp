/*
 * Puts a zone's data into a placed graphic and routes its clicks to the zone's action. A single
 * image gets at most a click, while a bundle is filled by the subclass first and then gets its
 * countdown, sounds, scale, click and nickname. Newer data replaces m_iZone and starts a bundle's
 * countdown again with the labels found during injection. A click reads m_iZone when it comes, so
 * it runs the action of the newest data.
 */
#include "cardGames/marketing/banners/IMSBannerInjector.h"

#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

void IMSBannerInjector::InjectGraphics(IMSBannerViewV2& bannerView, const Ref<SceneObject>& bannerImage,
                                       const ZonePointer& iZone)
{
    m_bannerView = &bannerView;
    m_iZone = iZone;
    if (iZone->action.id != marketing::Action::CloseContinue)
        WireAction(bannerImage, 0);
}

void IMSBannerInjector::Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                               const ZonePointer& iZone)
{
    m_bannerView = &bannerView;
    m_loadedAsset = loadedAsset;
    m_iZone = iZone;

    // While BannerInject runs, m_timerBg and m_timerText are still null and m_scaleFactorValue is
    // still 1, as the steps below set them.
    BannerInject();
    HandleTimer();
    bannerView.SetSoundsObject(FindDeepChild(loadedAsset, "SFX"));
    HandleScaling();
    OnHandle();
    HandleNickname();
    ManageNotification();
}

void IMSBannerInjector::SetZone(const ZonePointer& iZone)
{
    m_iZone = iZone;
    if (m_loadedAsset)
        ManageTimer();
}

void IMSBannerInjector::HandleTimer()
{
    // This comes before the lookups, so that they can find the nodes of an added countdown.
    if (m_iZone->viewLimit)
        AddCountdownIfMissing();
    m_timerBg = FindDeepChild(m_loadedAsset, "TimerBG");
    m_timerText = FindDeepChild(m_loadedAsset, "TimerText");
    ManageTimer();
}

void IMSBannerInjector::AddCountdownIfMissing()
{
    if (!FindAnyDeepChild(m_loadedAsset, {"TimerBG", "TimerText"}))
        Template::Make("marketing/banners/Countdown", m_loadedAsset);
}

void IMSBannerInjector::ManageTimer()
{
    if (m_iZone->viewLimit && !m_timerText)
        LogWarning("The banner of zone " + m_iZone->id + " has a time limit, but no label for it");
    m_bannerView->StartCountdown(m_timerBg, m_timerText);
}

void IMSBannerInjector::HandleScaling()
{
    // A mark with scale 2 shrinks the bundle to 1 / 2 = 0.5. A missing mark, or one at 0 or below,
    // leaves the factor at 1, which also avoids a division by zero.
    if (const auto mark = FindDeepChild(m_loadedAsset, "ScaleFactor"); mark && mark->LocalScale().x > 0)
        m_scaleFactorValue = mark->LocalScale().x;
    m_loadedAsset->SetLocalScale({1 / m_scaleFactorValue, 1 / m_scaleFactorValue, 1});
}

void IMSBannerInjector::HandleNickname()
{
    FillNickname(m_loadedAsset);
}

void IMSBannerInjector::OnHandle()
{
    if (m_iZone->action.id == marketing::Action::CloseContinue)
        return;
    const auto button = FindDeepChild(m_loadedAsset, "ActionButton");
    WireAction(button ? button : m_loadedAsset, 0);
}

void IMSBannerInjector::WireAction(const Ref<SceneObject>& node, int index)
{
    WireClick(node, this, [this, index] {
        // The banner may drop its pointer during OnClick, and this copy keeps the injector and its
        // m_iZone alive until the handler ends.
        const auto alive = m_bannerView->Injector(); // The action may replace the banner.
        if (m_bannerView->AcceptClick())
            OnClick(index);
    });
}

void IMSBannerInjector::OnClick(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

}
