/*
 * Describes the mini game to the lobby once, then forwards requests to a controller that exists
 * from the first Open until Reset. Outside that time the methods here fall back quietly: the
 * screens do not open, the remaining time is 0 and the button keeps its look. Changes of data in
 * the controller are passed on as the service's own OnData.
 */
#include "rummy/miniGame/RummyMiniGameService.h"

#include "common/marketing/IMSController.h"

namespace rummy {

REGISTER_COMPONENT(RummyMiniGameService)

void RummyMiniGameService::OnCreated()
{
    FeatureService::OnCreated();
    // The openers look for the controller when they run, not here, so they can be described before
    // Open has created one.
    Describe({.name = "MiniGame",
              .title = "Night Climb",
              .image = "thing/lantern",
              .service = "minigame",
              .number = 11,
              .minLevel = {"MiniGameMinLevel", 14},
              .button = {.view = "miniGame/FooterButton",
                         .position = 9,
                         .settings = "minigame",
                         .goods = {GoodsListType::MiniGameTickets},
                         .clickEvent = "MiniGame_footer_button_clicked",
                         .clickActivity = "MiniGameFooterPressed"},
              .introduction = {.view = "MiniGameLobbyFTUE",
                               .shownFlag = "MiniGame_FTUE_Shown",
                               .offSwitch = "isMiniGameFTUEDisabled"},
              .openers = {{.decision = marketing::Decision::MinigameShowPopup,
                           .action = marketing::Action::MinigameShowPopup,
                           .open = [this](auto) { OpenScreen(); },
                           .waitsForPopups = true},
                          {.decision = marketing::Decision::MinigameShowInfo,
                           .action = marketing::Action::MinigameShowInfo,
                           .open = [this](auto) { Explain(); },
                           .waitsForPopups = true}},
              .offers = {{.event = IMSController::InsufficientGems,
                          .lack = ScreenOffer::Lack::Gems,
                          .leavesScreen = true}},
              .spendsGems = true});
}

void RummyMiniGameService::Open()
{
    // A repeated Open keeps the controller and its single OnData handler, and only initializes it
    // again. Without this check the old controller would be replaced and its state lost.
    if (!m_controller) {
        m_controller = std::make_unique<RummyMiniGameController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->Initialize();
}

void RummyMiniGameService::OpenScreen()
{
    if (m_controller)
        m_controller->OpenMiniGame();
}

void RummyMiniGameService::Explain()
{
    if (m_controller)
        m_controller->OpenMiniGameInfo();
}

int64_t RummyMiniGameService::RemainingSeconds() const
{
    // IsRunning is true only with a controller, so the pointer needs no check of its own.
    return IsRunning() ? m_controller->GetRemainingSeconds() : 0;
}

void RummyMiniGameService::DressButton(SceneObject& button)
{
    // Without a controller, or while it has no icon, the button keeps the image it already shows.
    if (const auto icon = m_controller ? m_controller->MiniGameLobbyIcon() : nullptr)
        button.Need<ui::Image>("Thing")->SetSprite(icon);
}

}
