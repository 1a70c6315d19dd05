/*
 * Gives the battle pass its lobby button, its openers for marketing and its panel, and fills the
 * views that show its progress. The service creates the controller in Open and destroys it in
 * Reset, so the code here looks the pass up through ActivePass at each use and gets null unless
 * one is active. Changes travel from the controller's OnData to the service's own OnData, which
 * the bar on the notice board and the panel at the table listen to. The views therefore need not
 * know when the controller is replaced.
 */
#include "rummy/battlePass/BattlePassService.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "foundation/DateUtils.h"
#include "rummy/match/GameController.h"
#include "rummy/missions/PanelTooltip.h"

namespace rummy {

REGISTER_COMPONENT(BattlePassService)
REGISTER_COMPONENT(DailyMissionPassProgress, m_content, m_progressFill, m_progressText, m_stageContainer,
                   m_stageText, m_coinImage, OnBattlePassClick)
REGISTER_COMPONENT(BattlePassEndGameView, m_progressFill, m_stageText, m_stageContainer, m_coinImage,
                   m_unclaimedCounterContainer, m_unclaimedCounterText, m_tooltip, OnClick)

namespace {

using AddMode = features::TollgrovePopupAddMode;
using Offer = features::battlePass::BattlePassOffer;

Ref<features::battlePass::BattlePassModel> ActivePass()
{
    const auto pass = RummyBattlePassController::Instance();
    return pass && pass->IsActive() ? pass->Model() : nullptr;
}

// Only new players are led to their first prize.
void AnnounceGuide()
{
    // A stored 0 is what makes the controller show the guide at the first opening. It reads a
    // missing flag as 1, so other players go without the guide.
    if (SignedInPlayer()->IsNeverPlayedInAnyApp())
        ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
}

}

// --- the service

void BattlePassService::OnCreated()
{
    FeatureService::OnCreated();
    LobbyLife::SignedIn.Add(this, [] { AnnounceGuide(); });

    // Works in two steps: the outer call fixes the offer when the openers are described, and the
    // inner one gets the mode when an opener is used. ShowAndRemove opens the pass at once, and
    // other modes put it at the end of the queue.
    const auto show = [](std::optional<Offer> offer) { // without one, the ladder
        return [offer](PopupManager::AddMode mode) {
            if (const auto pass = RummyBattlePassController::Instance())
                pass->ShowPopupFromMarketing(offer, mode == PopupManager::AddMode::ShowAndRemove
                                                        ? AddMode::ShowImmediatelyAndRemoveOther
                                                        : AddMode::AddToQueueEnd);
        };
    };
    Describe(
        {.name = "BattlePass",
         .title = "Season's Road",
         .image = "thing/season",
         .service = "pass",
         .number = 12,
         .minLevel = {"BattlePassMinLevel", 17},
         .button = {.view = "battlePass/LobbyButton",
                    .countdownHours = 3 * 24,
                    .isInLeftPanel = true,
                    .clickActivity = "BattlePassPressed"},
         .introduction = {.view = "GamePassLobbyFTUE",
                          .shownFlag = "GamePassLobby_FTUE_Shown",
                          .offSwitch = "isGamePassFTUEDisabled"},
         .openers = {{.decision = marketing::Decision::PassShowPopup,
                      .action = marketing::Action::PassShowPopup,
                      .open = show({})},
                     {.decision = marketing::Decision::PassShowCompleted,
                      .action = marketing::Action::PassShowCompleted,
                      .open = show(Offer::Completed)},
                     {.decision = marketing::Decision::PassShowCollected,
                      .action = marketing::Action::PassShowCollected,
                      .open = show(Offer::Rewards)},
                     {.decision = marketing::Decision::PassShowActivate,
                      .action = marketing::Action::PassShowActivated,
                      .open = show(Offer::Activate)}},
         .panel = {.view = "battlePass/EndGamePanel", .position = 8, .number = 7, .isForResults = true}});
}

void BattlePassService::Open()
{
    // The controller and its relay are made only if there is none yet, so a repeated Open doesn't
    // raise OnData twice for one change. The relay is in place before Initialize asks the server
    // for the plans, which happens at each Open.
    if (!m_controller) {
        m_controller = std::make_unique<RummyBattlePassController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->Initialize();
}

void BattlePassService::OpenBattlePass()
{
    // There is no controller before Open or after Reset, and a press then does nothing.
    if (const auto pass = RummyBattlePassController::Instance())
        pass->OpenBattlePass(AddMode::ShowImmediatelyAndRemoveOther);
}

// --- the button

int64_t BattlePassService::RemainingSeconds() const
{
    const auto pass = ActivePass();
    return pass ? pass->endDate - DateUtils::UnixTimestamp() : 0;
}

int BattlePassService::Badge() const
{
    const auto pass = ActivePass();
    return pass ? pass->Notifications() : 0;
}

Feature::Progress BattlePassService::ButtonProgress() const
{
    constexpr float fullEnoughToShow = 0.6F;
    const auto pass = ActivePass();
    // Fill and text are left out together: a bar at 0.5 gives an empty Progress, one at 0.75 gives
    // both.
    if (!pass || pass->Bar().Fill() < fullEnoughToShow)
        return {};
    return {.fill = pass->Bar().Fill(), .text = pass->Bar().Text()};
}

// --- the bar on the notice board

void DailyMissionPassProgress::OnCreated()
{
    BattlePassService::Instance()->OnData.Add(this, &DailyMissionPassProgress::RefreshView);
    // The pass may have been loaded before this view was created, and OnData would then not come
    // until the next change.
    RefreshView();
}

void DailyMissionPassProgress::RefreshView()
{
    const auto pass = ActivePass();
    // The bar also stays hidden while a pass is active but the missions bring no progress for it.
    const bool isShown = pass && MissionController::Instance()->model.MissionsHavePassProgress();
    m_content->SetActive(isShown);
    if (!isShown)
        return;
    m_progressFill->SetFill(pass->Bar().Fill());
    m_progressText->SetText(pass->Bar().Text());
    // Exactly one of the stage and the coin is active: the coin when progress goes into the vault,
    // the stage number otherwise.
    m_stageContainer->SetActive(!pass->FillsVault());
    m_stageText->SetText(std::to_string(pass->StepInProgress()));
    m_coinImage->SetActive(pass->FillsVault());
}

void DailyMissionPassProgress::OnBattlePassClick()
{
    BattlePassService::OpenBattlePass();
}

// --- the panel at the table

void BattlePassEndGameView::OnCreated()
{
    // Nothing is filled in here; the first values come with OnRound or the next OnData.
    BattlePassService::Instance()->OnData.Add(this, &BattlePassEndGameView::UpdateView);
}

bool BattlePassEndGameView::IsLive() const
{
    return bool(ActivePass());
}

void BattlePassEndGameView::UpdateModel()
{
    // Only closes an explanation that may still be open; the figures are the business of
    // UpdateView.
    m_tooltip->HideTooltip();
}

void BattlePassEndGameView::UpdateView()
{
    const auto pass = ActivePass();
    // Without an active pass the widgets keep their last values, and IsLive tells that the panel
    // has nothing to show.
    if (!pass)
        return;
    m_stageContainer->SetActive(!pass->FillsVault());
    m_coinImage->SetActive(pass->FillsVault());
    m_stageText->SetText(std::to_string(pass->StepInProgress()));
    m_progressFill->SetFill(pass->Bar().Fill());
    // At 0 the whole counter disappears, so the zero written to its text is not seen.
    m_unclaimedCounterContainer->SetActive(pass->UncollectedSteps() > 0);
    m_unclaimedCounterText->SetText(std::to_string(pass->UncollectedSteps()));
}

// The pass would cover a running game.
void BattlePassEndGameView::OnClick()
{
    constexpr double tooltipTime = 5;
    if (GameController::Instance()->GameEnded())
        BattlePassService::OpenBattlePass();
    else
        m_tooltip->Toggle(tooltipTime);
}

}
