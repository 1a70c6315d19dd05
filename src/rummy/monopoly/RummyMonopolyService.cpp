#include "rummy/monopoly/RummyMonopolyService.h"

#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/MESBase.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/models/RummySitAndGoMatch.h"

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

std::optional<TableMark> MarkOfVillage(const Match& offer)
{
    const auto board = RummyMonopolyController::Instance();
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    const auto* table = board && match ? board->IsGameActive(*match) : nullptr;
    if (!table)
        return std::nullopt;
    return TableMark{.icon = ui::Theme::GetSprite("goods/dice"), .amount = table->itemsFactor};
}

void PlanResultsOfVillage(EndOfMatch::Plan& plan)
{
    const auto board = RummyMonopolyController::Instance();
    if (board && board->LastGameMonopolyRewards > 0)
        plan.rows[EndOfMatch::Row::Monopoly] = {.icon = ui::Theme::GetSprite("goods/dice"),
                                                .count = board->LastGameMonopolyRewards};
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
    OverlaysManager::Instance()->isRunning.Add(this, OverlaysManager::Introduction::Monopoly, [this] {
        return m_controller && m_controller->IsMonopolyOn();
    });
    TableMarks::Add(this, MetaType::Monopoly, MarkOfVillage);
    FeaturePlace::Views.Add(this, FeaturePlace::Of::Monopoly, Template::Find("monopoly/ItemCounter"));
    MatchLife::RoundStarted.Add(this, [](const MatchLife::RoundStart& round) {
        if (const auto board = RummyMonopolyController::Instance(); board && round.isFirstRound)
            board->StartMatch();
    });
    EndOfMatch::Planning.Add(this, [](EndOfMatch::Plan& plan) { PlanResultsOfVillage(plan); });
    Openers::SpendsGems.Add(this, MetaType::Monopoly,
                            [this] { return m_controller && m_controller->IsMonopolyOn(); });
}

void RummyMonopolyService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyMonopolyController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
        m_controller->Board().Model()->onTableConfigsChanged.Add(this, [] { TableMarks::Changed.Raise(); });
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
    ReportClick("Monopoly");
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
