#include "rummy/picker/RummyPickerService.h"

#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/MESBase.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RummyPickerService)
REGISTER_COMPONENT(LobbyFooterPickerButton)

namespace {

constexpr int minePlaceInFooter = 8;

void OpenMine()
{
    if (const auto picker = RummyPickerController::Instance())
        picker->OpenPickerPopup();
}

void ExplainMine()
{
    if (const auto picker = RummyPickerController::Instance())
        picker->OpenInfo();
}

std::optional<TableMark> MarkOfMine(const Match& offer)
{
    const auto picker = RummyPickerController::Instance();
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    const auto* table = picker && match ? picker->IsGameActive(*match) : nullptr;
    if (!table)
        return std::nullopt;
    return TableMark{.icon = ui::Theme::GetSprite("goods/hammer"), .amount = table->itemsFactor};
}

void PlanResultsOfMine(EndOfMatch::Plan& plan)
{
    const auto picker = RummyPickerController::Instance();
    if (picker && picker->LastGamePickerRewards > 0)
        plan.rows[EndOfMatch::Row::Picker] = {.icon = ui::Theme::GetSprite("goods/hammer"),
                                              .count = picker->LastGamePickerRewards};
}

}

// --- the service

int RummyPickerService::MinLevel() const
{
    return LocalDataController::Instance()->GetSettingAsInt("MinPickerLevel", 15);
}

void RummyPickerService::OnCreated()
{
    FeatureService::OnCreated();
    AddOpeners();
    OverlaysManager::Instance()->isRunning.Add(this, OverlaysManager::Introduction::Picker,
                                               [this] { return m_controller && m_controller->IsActive(); });
    TableMarks::Add(this, MetaType::Picker, MarkOfMine);
    FeaturePlace::Views.Add(this, FeaturePlace::Of::Picker, Template::Find("picker/ItemCounter"));
    MatchLife::RoundStarted.Add(this, [](const MatchLife::RoundStart& round) {
        if (const auto picker = RummyPickerController::Instance(); picker && round.isFirstRound)
            picker->LastGamePickerRewards = 0;
    });
    EndOfMatch::Planning.Add(this, [](EndOfMatch::Plan& plan) { PlanResultsOfMine(plan); });
}

void RummyPickerService::AddOpeners()
{
    Openers::Decisions.Add(this, MESBase::DECISION_OPEN_PICKER, [](const auto&) { OpenMine(); });
    Openers::Decisions.Add(this, MESBase::DECISION_OPEN_PICKER_INFO, [](const auto&) { ExplainMine(); });
    Openers::Actions.Add(this, IMSController::ACTION_OPEN_PICKER, [](const auto&, int) { OpenMine(); });
    Openers::Actions.Add(this, IMSController::ACTION_OPEN_PICKER_INFO,
                         [](const auto&, int) { ExplainMine(); });
    Openers::FooterButtons.Add(this, MetaType::Picker,
                               {Template::Find("picker/FooterButton"), minePlaceInFooter});
    Openers::Introductions.Add(this, MetaType::Picker, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::Picker);
    });
    Openers::SpendsGems.Add(this, MetaType::Picker,
                            [this] { return m_controller && m_controller->IsActive(); });
}

void RummyPickerService::Open()
{
    if (!m_controller) {
        m_controller = std::make_unique<RummyPickerController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
        m_controller->Mine().Model()->onTableConfigsChanged.Add(this, [] { TableMarks::Changed.Raise(); });
    }
    m_controller->Initialize();
}

void RummyPickerService::Reset()
{
    m_controller.reset();
}

// --- the button

bool LobbyFooterPickerButton::IsFeatureActive() const
{
    const auto picker = RummyPickerController::Instance();
    return picker && picker->IsActive();
}

void LobbyFooterPickerButton::ListenForActivation()
{
    RummyPickerService::Instance()->OnData.Add(this, &LobbyFooterPickerButton::CheckActivation);
}

void LobbyFooterPickerButton::SetListeners()
{
    RummyPickerService::Instance()->OnData.Add(this, [this] {
        if (IsFeatureActive())
            UpdateButton();
        else
            HandlePlanEnded();
    });
}

void LobbyFooterPickerButton::OnClick()
{
    ReportClick("Picker");
    OpenMine();
}

int64_t LobbyFooterPickerButton::GetRemainingSeconds() const
{
    return IsFeatureActive() ? RummyPickerController::Instance()->remainingSeconds() : 0;
}

void LobbyFooterPickerButton::InitializeNotifications()
{
    const auto picker = RummyPickerController::Instance();
    m_notificationBadge->SetNotification(picker ? picker->currentPicksAmount() : 0);
}

}
