/*
 * Opens, closes and slides the menu panel and handles its entries. SetOpen keeps the open flag,
 * the covering close button and the menu button in step, while SlideTo moves the panel; opening
 * and closing go through both. Settings, rules and quitting close the menu as part of their
 * action.
 */
#include "dormant/rummy/lobby/menu/MenuView.h"

#include "cardGames/account/SettingsPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/services/WebExternalController.h"
#include "engine/device/Machine.h"
#include "rummy/guide/HowToPlayPopup.h"
#include "rummy/lobby/menu/SupportLinks.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/hud/QuitQuestion.h"

namespace rummy {

REGISTER_COMPONENT(MenuView, m_menuButton, m_clearCloseButton, m_supportButton, m_quitButton, m_version,
                   m_shownTargetPlaceholder, m_hiddenTargetPlaceholder, OpenMenuPanel, CloseMenuPanel,
                   OpenSettingsPopup, ShowHowToPlay, OnHelpClick, OnSupportClick, OnPrivacyClick, OnQuit)

namespace {

constexpr double slideSeconds = 0.3;

bool IsTableShowingResult()
{
    // The round is asked about only at a table, so the lobby never counts as showing a result.
    return IsAtTable() && IsRoundOver();
}

}

void MenuView::OpenMenuPanel()
{
    if (IsTableShowingResult())
        return CloseMenuImmediately();
    Sounds().playOpenMenu();
    SetOpen(true);
    SlideTo(*m_shownTargetPlaceholder);
    m_version->SetText("Version: " + engine::device::Machine::Instance()->Info().appVersion);

    const auto player = SignedInPlayer();
    // Hidden only from a player known to be NonPaying; with nobody signed in, the entry stays
    // visible.
    if (m_supportButton)
        m_supportButton->SetActive(!player || player->userType != CommonUser::UserType::NonPaying);
    if (m_quitButton) {
        // Checked as the menu opens. Quitting needs both a table and a connection; otherwise the
        // button is disabled and drawn at half brightness.
        const bool canQuit = IsAtTable() && GameServer().connected;
        const float brightness = canQuit ? 1 : 0.5F;
        m_quitButton->SetInteractable(canQuit);
        m_quitButton->Get<ui::CanvasGroup>()->SetTint({brightness, brightness, brightness, 1});
    }
}

void MenuView::CloseMenuPanel(bool andDisable)
{
    // Closing a closed menu makes no sound.
    if (m_isOpen)
        Sounds().playCloseMenu();
    SetOpen(false);
    SlideTo(*m_hiddenTargetPlaceholder);
    // Must follow SetOpen(false), which enables the button again. With andDisable it stays off
    // until EnableMenuButton or a later call turns it on.
    m_menuButton->SetInteractable(!andDisable);
}

void MenuView::CloseMenuImmediately()
{
    SetOpen(false);
    SlideTo(*m_hiddenTargetPlaceholder);
    // Ends the slide at once, so the panel isn't seen moving away on the first frame.
    m_slide.Finish();
}

void MenuView::SetOpen(bool isOpen)
{
    m_isOpen = isOpen;
    m_clearCloseButton->SetActive(isOpen);
    m_menuButton->SetInteractable(!isOpen);
}

void MenuView::SlideTo(const SceneObject& placeholder)
{
    // Stops the previous slide first, or two of them would pull the panel in different directions
    // when it is reopened halfway.
    m_slide.Stop();
    m_slide = motion::MoveInWorld(Object(), motion::Axis::X, placeholder.Position().x, slideSeconds)
                  .Ease(motion::Ease::InQuad);
}

void MenuView::OpenSettingsPopup()
{
    CloseMenuPanel(false);
    Sounds().buttonClicked();
    Popups().Show<SettingsPopup>(AddMode::ShowAndKeep);
}

void MenuView::ShowHowToPlay()
{
    // The rules don't open over a result, but the menu closes either way.
    if (!IsTableShowingResult())
        HowToPlayPopup::Open();
    CloseMenuPanel(false);
}

void MenuView::OnHelpClick()
{
    WebExternalController::OpenHelpHome();
}

void MenuView::OnSupportClick()
{
    OpenSupportForm();
}

void MenuView::OnPrivacyClick()
{
    OpenPrivacyPolicy();
}

void MenuView::OnQuit()
{
    CloseMenuPanel(false);
    // The answer comes back through StayInMatch, which hides the question, or QuitMatch, which
    // sends the command to quit.
    AskBeforeQuitting({this, &MenuView::StayInMatch}, {this, &MenuView::QuitMatch});
}

void MenuView::StayInMatch()
{
    Sounds().playStayButton();
    Popups().HidePopup();
}

void MenuView::QuitMatch()
{
    Sounds().playQuitButton();
    Ending().SendQuitGameCommand();
}

}
