#include "rummy/bingo/BingoService.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/MESBase.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(BingoService)
REGISTER_COMPONENT(LobbyFooterBingoButton)

void BingoService::OnCreated()
{
    FeatureService::OnCreated();
    Openers::FooterButtons.Add(this, MetaType::Bingo, {Template::Find("bingo/LobbyFooterBingoButton"), 4});
    Openers::Actions.Add(this, IMSController::ACTION_OPEN_BINGO, [this](const auto&, int) { OpenPopup(); });
    Openers::Introductions.Add(this, MetaType::Bingo, [] {
        OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::Bingo);
    });
    EndOfMatch::Planning.Add(this, [](EndOfMatch::Plan& plan) {
        int balls = 0;
        for (const BingoItem& item : plan.data.m_imsgoodsList->m_bingoItems)
            balls += item.Amount;
        if (balls > 0)
            plan.rows[EndOfMatch::Row::Bingo] = {.icon = ui::Theme::GetSprite("goods/ball"), .count = balls};
    });
    Openers::SpendsGems.Add(this, MetaType::Bingo, [this] { return IsActive(); });
}

int BingoService::MinLevel() const
{
    return LocalDataController::Instance()->GetSettingAsInt("MinBingoLevel", 18);
}

void BingoService::Open()
{
    if (!m_controller) {
        m_controller =
            std::make_unique<RummyBingoController>(CommManagerJava::Instance()->Rest_Client().APIServerUrl());
        m_controller->onPlanChanged.Add(this, [this] { OnData.Raise(); });
        m_controller->onBingoItemCountChanged.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->RefreshPlan();
}

void BingoService::Reset()
{
    if (m_controller)
        m_controller->ExitFeature();
    m_controller.reset();
}

void BingoService::OpenPopup()
{
    if (IsActive())
        m_controller->OpenPopup();
    else
        LogWarning("Bingo lobby button was pressed while Bingo was inactive!");
}

// --- the button

void LobbyFooterBingoButton::ListenForActivation()
{
    BingoService::Instance()->OnData.Add(this, &LobbyFooterBingoButton::CheckActivation);
}

void LobbyFooterBingoButton::SetListeners()
{
    BingoService::Instance()->OnData.Add(this, [this] {
        if (IsFeatureActive())
            UpdateButton();
        else
            HandlePlanEnded();
    });
}

void LobbyFooterBingoButton::OnClick()
{
    ReportClick("Bingo");
    BingoService::Instance()->OpenPopup();
}

int64_t LobbyFooterBingoButton::GetRemainingSeconds() const
{
    const auto controller = BingoService::Instance()->Controller();
    return controller ? controller->remainingSeconds() : 0;
}

void LobbyFooterBingoButton::InitializeNotifications()
{
    const auto controller = BingoService::Instance()->Controller();
    m_notificationBadge->SetNotification(controller ? controller->PayableDraws() : 0);
}

}
