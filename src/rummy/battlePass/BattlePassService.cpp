#include "rummy/battlePass/BattlePassService.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/marketing/MESBase.h"
#include "common/services/LocalDataController.h"
#include "features/framework/util/DateUtils.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/match/GameController.h"
#include "rummy/missions/PanelTooltip.h"

namespace rummy {

REGISTER_COMPONENT(BattlePassService)
REGISTER_COMPONENT(LobbyBattlePassButton)
REGISTER_COMPONENT(DailyMissionPassProgress, m_content, m_progressFill, m_progressText, m_stageContainer,
                   m_stageText, m_coinImage, OnBattlePassButtonClicked)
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
    if (SignedInPlayer()->IsNeverPlayedInAnyApp())
        ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
}

}

// --- the service

int BattlePassService::MinLevel() const
{
    return LocalDataController::Instance()->GetSettingAsInt("BattlePassMinLevel", 17);
}

void BattlePassService::OnCreated()
{
    FeatureService::OnCreated();
    LobbyLife::SignedIn.Add(this, [](const auto&) { AnnounceGuide(); });

    struct Opener {
        int decision;
        int action;
        std::optional<Offer> offer; // or the ladder
    };
    for (const Opener& opener :
         {Opener{MESBase::DECISION_PASS_SHOW_POPUP, MESBase::ACTION_PASS_SHOW_POPUP, {}},
          Opener{MESBase::DECISION_PASS_SHOW_COMPLETED, MESBase::ACTION_PASS_SHOW_COMPLETED,
                 Offer::Completed},
          Opener{MESBase::DECISION_PASS_SHOW_COLLECTED, MESBase::ACTION_PASS_SHOW_COLLECTED, Offer::Rewards},
          Opener{MESBase::DECISION_PASS_SHOW_ACTIVATE, MESBase::ACTION_PASS_SHOW_ACTIVATED,
                 Offer::Activate}}) {
        const auto show = [offer = opener.offer](AddMode mode) {
            return [offer, mode](const auto&...) {
                if (const auto pass = RummyBattlePassController::Instance())
                    pass->ShowPopupFromMarketing(offer, mode);
            };
        };
        Openers::Decisions.Add(this, opener.decision, show(AddMode::AddToQueueEnd));
        Openers::Actions.Add(this, opener.action, show(AddMode::ShowImmediatelyAndRemoveOther));
    }
    Openers::FooterButtons.Add(this, MetaType::BattlePass, {Template::Find("battlePass/LobbyButton")});
    Openers::Introductions.Add(this, MetaType::BattlePass, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::GamePass);
    });
    FeaturePlace::Views.Add(this, FeaturePlace::Of::BattlePass, Template::Find("battlePass/EndGamePanel"));
}

void BattlePassService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyBattlePassController>();
        m_controller->OnData.Add(this, [this] {
            OnData.Raise();
            if (const auto panel = engine::FindFirst<LobbyLeftPanelView>())
                panel->BattlePassButtonUpdate();
        });
    }
    m_controller->Initialize();
}

void BattlePassService::Reset()
{
    m_controller.reset();
}

void BattlePassService::OpenBattlePass()
{
    if (const auto pass = RummyBattlePassController::Instance())
        pass->OpenBattlePass(AddMode::ShowImmediatelyAndRemoveOther);
}

// --- the button

bool LobbyBattlePassButton::IsFeatureActive() const
{
    return bool(ActivePass());
}

void LobbyBattlePassButton::ListenForActivation()
{
    BattlePassService::Instance()->OnData.Add(this, &LobbyBattlePassButton::CheckActivation);
}

void LobbyBattlePassButton::SetListeners()
{
    BattlePassService::Instance()->OnData.Add(this, [this] {
        if (!IsFeatureActive())
            HandlePlanEnded();
    });
}

void LobbyBattlePassButton::OnClick()
{
    ReportActivity("BattlePassPressed");
    BattlePassService::OpenBattlePass();
}

int64_t LobbyBattlePassButton::GetRemainingSeconds() const
{
    const auto pass = ActivePass();
    return pass ? pass->EndDate - features::DateUtils::UnixTimestamp() : 0;
}

void LobbyBattlePassButton::InitializeNotifications()
{
    const auto pass = ActivePass();
    m_notificationBadge->SetNotification(pass ? pass->Notifications() : 0);
}

void LobbyBattlePassButton::SetProgressBar()
{
    constexpr float fullEnoughToShow = 0.6F;
    if (const auto pass = ActivePass()) {
        m_progressBar->InitializeWithProgressionPercent(pass->Bar().Fill(), fullEnoughToShow);
        m_progressBar->SetText(pass->Bar().Text());
    }
}

// --- the bar on the notice board

void DailyMissionPassProgress::OnCreated()
{
    BattlePassService::Instance()->OnData.Add(this, &DailyMissionPassProgress::RefreshView);
    RefreshView();
}

void DailyMissionPassProgress::RefreshView()
{
    const auto pass = ActivePass();
    m_content->SetActive(bool(pass));
    if (!pass)
        return;
    m_progressFill->SetFill(pass->Bar().Fill());
    m_progressText->SetText(pass->Bar().Text());
    m_stageContainer->SetActive(!pass->FillsVault());
    m_stageText->SetText(std::to_string(pass->StepInProgress()));
    m_coinImage->SetActive(pass->FillsVault());
}

void DailyMissionPassProgress::OnBattlePassButtonClicked()
{
    BattlePassService::OpenBattlePass();
}

// --- the panel at the table

void BattlePassEndGameView::OnCreated()
{
    BattlePassService::Instance()->OnData.Add(this, &BattlePassEndGameView::UpdateView);
}

bool BattlePassEndGameView::IsLive() const
{
    return bool(ActivePass());
}

void BattlePassEndGameView::UpdateModel()
{
    m_tooltip->HideTooltip();
}

void BattlePassEndGameView::UpdateView()
{
    const auto pass = ActivePass();
    if (!pass)
        return;
    m_stageContainer->SetActive(!pass->FillsVault());
    m_coinImage->SetActive(pass->FillsVault());
    m_stageText->SetText(std::to_string(pass->StepInProgress()));
    m_progressFill->SetFill(pass->Bar().Fill());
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
