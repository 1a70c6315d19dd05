#include "rummy/monopoly/RummyMonopolyService.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/MESBase.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(RummyMonopolyService)
REGISTER_COMPONENT(LobbyFooterMonopolyButton)

namespace {

constexpr int villagePlaceInFooter = 9;

void OpenVillage()
{
    if (const auto board = RummyMonopolyController::Instance())
        board->OpenPopup();
}

void ExplainVillage()
{
    if (const auto board = RummyMonopolyController::Instance())
        board->OpenInfoPopup();
}

}

// --- the service

int RummyMonopolyService::MinLevel() const
{
    return LocalDataController::Instance()->GetSettingAsInt("MonopolyMinLevel", 18);
}

void RummyMonopolyService::OnCreated()
{
    FeatureService::OnCreated();
    Openers::Decisions.Add(this, MESBase::DECISION_OPEN_MONOPOLY_POPUP, [](const auto&) { OpenVillage(); });
    Openers::Decisions.Add(this, MESBase::DECISION_OPEN_MONOPOLY_INFO, [](const auto&) { ExplainVillage(); });
    Openers::Actions.Add(this, MESBase::ACTION_OPEN_MONOPOLY_POPUP, [](const auto&, int) { OpenVillage(); });
    Openers::Actions.Add(this, MESBase::ACTION_OPEN_MONOPOLY_INFO,
                         [](const auto&, int) { ExplainVillage(); });
    Openers::FooterButtons.Add(this, MetaType::Monopoly,
                               {Template::Find("monopoly/FooterButton"), villagePlaceInFooter});
    Openers::Introductions.Add(this, MetaType::Monopoly, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::Monopoly);
    });
    Openers::SpendsGems.Add(this, MetaType::Monopoly,
                            [this] { return m_controller && m_controller->IsMonopolyOn(); });
}

void RummyMonopolyService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyMonopolyController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->InitMonopoly();
}

void RummyMonopolyService::Reset()
{
    m_controller.reset();
}

// --- the button

bool LobbyFooterMonopolyButton::IsFeatureActive() const
{
    const auto board = RummyMonopolyController::Instance();
    return board && board->IsMonopolyOn();
}

void LobbyFooterMonopolyButton::ListenForActivation()
{
    RummyMonopolyService::Instance()->OnData.Add(this, &LobbyFooterMonopolyButton::CheckActivation);
}

void LobbyFooterMonopolyButton::SetListeners()
{
    RummyMonopolyService::Instance()->OnData.Add(this, [this] {
        if (IsFeatureActive())
            UpdateButton();
        else
            HandlePlanEnded();
    });
}

void LobbyFooterMonopolyButton::OnClick()
{
    ReportActivity("MonopolyFooterPressed");
    if (IsFeatureActive())
        OpenVillage();
    else
        PopupManager::Instance()->ShowMessagePopup(
            "Stay tuned,\na new walk around the village is coming soon!",
            PopupManager::AddMode::ShowAndRemove);
}

int64_t LobbyFooterMonopolyButton::GetRemainingSeconds() const
{
    return IsFeatureActive() ? RummyMonopolyController::Instance()->remainingSeconds() : 0;
}

void LobbyFooterMonopolyButton::InitializeNotifications()
{
    const auto board = RummyMonopolyController::Instance();
    m_notificationBadge->SetNotification(board ? board->GetOwnedDice() : 0);
}

}
