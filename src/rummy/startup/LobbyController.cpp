/*
 * Starts the lobby's services when its scene first becomes active, then answers the events to
 * which it subscribes there: a lost session, a return from the background, the back button and a
 * served video. The handlers depend on where the player is, so they check the current scene, the
 * welcome overlay or open popups before they act. A new login always runs through the welcome
 * overlay of StartupChain.
 */
#include "rummy/startup/LobbyController.h"

#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/table/TableBannerView.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSInteractionZone.h"
#include "common/models/ModelParser.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/ViewManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/startup/ExternalParamsManager.h"
#include "common/startup/Milestone.h"
#include "common/startup/StartWatch.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Input.h"
#include "rummy/match/MatchSearch.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/StartupChain.h"

namespace rummy {

using AddMode = PopupManager::AddMode;

REGISTER_COMPONENT(LobbyController)

// --- the start

void LobbyController::OnCreated()
{
    engine::OnActiveSceneChanged().Add(this, &LobbyController::OnActiveSceneChanged);
}

void LobbyController::OnActiveSceneChanged(engine::Scene* scene)
{
    // The flag is touched only for the lobby's scene. The first visit starts everything, and a
    // later return from a table must not, or each handler would be subscribed twice.
    if (scene->Name() == "Lobby" && !std::exchange(m_isStarted, true))
        Start();
}

void LobbyController::Start()
{
    // The milestones enclose the subscriptions, which come before LobbyEntry starts, so that the
    // handlers are in place by then.
    Reach(Milestone::LobbyCreated);
    ui::Input::Instance()->AllowSeveralTouches(false);
    ViewManager::Instance()->ReadAndSetScalerInfo();
    BackgroundController::Instance()->OnBackFromBackground.Add(this, &LobbyController::OnBackFromBackground);
    AndroidBackButtonListener::Instance()->BackButtonClicked.Add(this, &LobbyController::OnBack);
    RummyPopupManager::Instance()->OnLoginAgain.Add(this,
                                                    &LobbyController::LoginAfterSessionTimeoutFromGameScene);
    CommManager::Instance()->SessionTimeOut.Add(this, &LobbyController::OnSessionTimeout);
    StartWatch::Instance()->StartLoginTimers();

    // The overlay comes in this same frame, so that the empty lobby is never seen.
    Reach(Milestone::LobbyStarted);
    FacebookController::Instance()->fbBaseUrl = Deployment::Current().canvasUrl;
    ExternalParamsManager::Instance()->Init();
    NotificationController::Instance()->RequestNotificationsPermission();
    AppLovinAdController::Instance()->OnRewardedVideoServed.Add(this, &LobbyController::VideoRewardsBonus);
    LobbyEntry::Instance()->Start();
    StartupChain::Instance()->ShowWelcomeOverlay();
}

void LobbyController::LoginAfterSessionTimeoutFromGameScene()
{
    Log("The session or its connection has ended. Showing the welcome overlay");
    MatchSearch::Instance()->LeaveGameServer(); // which knows only the old session
    // Popups of the ended session go before the overlay appears.
    RummyPopupManager::Instance()->EndAllPopups();
    StartupChain::Instance()->ShowWelcomeOverlay();
}

bool LobbyController::IsLobbyScene() const
{
    return BaseAsyncSceneLoader::Instance()->currentScene == BaseAsyncSceneLoader::ActiveScene::Lobby;
}

// --- videos

void LobbyController::VideoRewardsBonus(Bonus::BonusTypes bonusType,
                                        const std::shared_ptr<IMSInteractionZone>& originIZone,
                                        AddMode addMode)
{
    Log(Format("Rewarding user for watching video with bonus: {0}", int(bonusType)));
    const auto bonus = ModelManager::Instance()->FindBonus(bonusType, 0);
    // Without a bonus to which the player is entitled, nothing is claimed and the video leaves
    // only an error in the log.
    if (!bonus || !bonus->isEntitled)
        return LogError(Format("Video bonus does not exist for: {0}", int(bonusType)));
    // Marks the bonus until the answer arrives. The mark is removed before the popup is shown, so
    // whatever the popup triggers finds the bonus free again.
    bonus->isBeingClaimed = true;
    const auto answered = [bonus, show = GeneralBonusPopup::ShowWhenPaid(addMode, {}, {.type = bonusType})](
                              const std::shared_ptr<BonusAwarded>& awarded) {
        bonus->isBeingClaimed = false;
        show(awarded);
    };
    const auto bonuses = BonusController::Instance();
    // A zone with content of its own is claimed through that zone. Otherwise the claim goes by
    // type: a zone without content still contributes its metadata, and no zone at all gives an
    // empty text.
    if (originIZone && !originIZone->dynamicContent.content.empty())
        return bonuses->ClaimIMSBonus(*originIZone, {this, answered}, 0);
    bonuses->ClaimBonus({.type = bonusType, .imsMetadata = originIZone ? originIZone->metadata : ""},
                        {this, answered});
}

// --- the session and the device

// At a table the match decides what a return from the background means.
void LobbyController::OnBackFromBackground(bool sessionTimeout, TimeSpan)
{
    // A short absence changes nothing, and while the welcome overlay is up a new login is already
    // under way.
    if (!sessionTimeout || !IsLobbyScene() || StartupChain::Instance()->IsWelcomeOverlayShown())
        return;
    Log("Session timeout on back from background");
    // The banner view may be absent, unlike the overlays and the search, which are used without a
    // check.
    if (const auto banners = TableBannerView::Instance())
        banners->TurnOff();
    OverlaysManager::Instance()->HideAllOverlays();
    MatchSearch::Instance()->EndByAbsence();
}

void LobbyController::OnSessionTimeout()
{
    // The overlay already leads to a new login, so a notice would only cover it.
    if (StartupChain::Instance()->IsWelcomeOverlayShown())
        return;
    const std::string notice = "You have been away for a while. Welcome back!";
    const auto popups = PopupManager::Instance();
    // Compares the text, so repeated timeouts do not stack the same notice, while a different
    // message in front does not hold it back.
    if (const auto open = popups->GetOpenPopup().As<MessagePopup>(); !open || open->Message() != notice)
        popups->ShowMessagePopup(notice, AddMode::ShowAndKeep);
}

void LobbyController::OnBack()
{
    const auto popups = PopupManager::Instance();
    // Asks about leaving only when the bare lobby is showing. With a popup or an overlay open, or
    // at a table, this handler leaves the button alone.
    if (popups->IsPopupShown() || OverlaysManager::Instance()->IsOverlayShown() || !IsLobbyScene())
        return;
    // The empty callback belongs to "Stay", which just closes the question; "Leave" quits.
    popups->ShowQuestionPopup(AddMode::ShowAndRemove, std::nullopt, "Leave Marrowfell?", "Stay", "Leave", {},
                              {this, [] { engine::World::Current().Quit(); }});
}

}
