#include "rummy/miniGame/RummyMiniGameService.h"

#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/MESBase.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(RummyMiniGameService)
REGISTER_COMPONENT(LobbyFooterMinigameButton)

namespace {

constexpr int placeInFooter = 8;

template <auto operation>
void IfThere()
{
    if (const auto miniGame = RummyMiniGameController::Instance())
        (miniGame.Get()->*operation)();
}

}

// --- the service

int RummyMiniGameService::MinLevel() const
{
    return LocalDataController::Instance()->GetSettingAsInt("MiniGameMinLevel", 14);
}

void RummyMiniGameService::OnCreated()
{
    FeatureService::OnCreated();
    const auto open = IfThere<&RummyMiniGameController::OpenMiniGame>;
    const auto explain = IfThere<&RummyMiniGameController::OpenMiniGameInfo>;
    Openers::Decisions.Add(this, MESBase::DECISION_MINIGAME_SHOW_POPUP, [=](const auto&) { open(); });
    Openers::Decisions.Add(this, MESBase::DECISION_MINIGAME_SHOW_INFO, [=](const auto&) { explain(); });
    Openers::Actions.Add(this, MESBase::ACTION_MINIGAME_SHOW_POPUP, [=](const auto&, int) { open(); });
    Openers::Actions.Add(this, MESBase::ACTION_MINIGAME_SHOW_INFO, [=](const auto&, int) { explain(); });
    Openers::FooterButtons.Add(this, MetaType::MiniGame,
                               {Template::Find("minigame/FooterButton"), placeInFooter});
    Openers::Introductions.Add(this, MetaType::MiniGame, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::MiniGame);
    });
    Openers::SpendsGems.Add(this, MetaType::MiniGame,
                            [this] { return m_controller && m_controller->IsActive(); });
}

void RummyMiniGameService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyMiniGameController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->Initialize();
}

void RummyMiniGameService::Reset()
{
    m_controller.reset();
}

// --- the button

bool LobbyFooterMinigameButton::IsFeatureActive() const
{
    const auto miniGame = RummyMiniGameController::Instance();
    return miniGame && miniGame->IsActive();
}

void LobbyFooterMinigameButton::ListenForActivation()
{
    RummyMiniGameService::Instance()->OnData.Add(this, &LobbyFooterMinigameButton::CheckActivation);
}

void LobbyFooterMinigameButton::SetListeners()
{
    RummyMiniGameService::Instance()->OnData.Add(this, [this] {
        if (IsFeatureActive())
            UpdateButton();
        else
            HandlePlanEnded();
    });
}

void LobbyFooterMinigameButton::OnClick()
{
    ReportClick("MiniGame");
    if (IsFeatureActive())
        RummyMiniGameController::Instance()->OpenMiniGame();
    else
        PopupManager::Instance()->ShowMessagePopup("Stay tuned,\nthe new 'MINI GAME' is coming soon!",
                                                   PopupManager::AddMode::ShowAndRemove);
}

int64_t LobbyFooterMinigameButton::GetRemainingSeconds() const
{
    return IsFeatureActive() ? RummyMiniGameController::Instance()->GetRemainingSeconds() : 0;
}

void LobbyFooterMinigameButton::InitializeNotifications()
{
    const auto miniGame = RummyMiniGameController::Instance();
    m_notificationBadge->SetNotification(miniGame ? int(miniGame->Tickets()) : 0);
}

void LobbyFooterMinigameButton::SetButtonImage()
{
    const auto miniGame = RummyMiniGameController::Instance();
    if (const auto icon = miniGame ? miniGame->MiniGameLobbyIcon() : nullptr)
        m_buttonImage->SetSprite(icon);
}

}
