/*
 * Slides a menu panel in and out and keeps the sounds, the version text, the back key and the
 * buttons in step with it. Opening and closing go through PanelSlider, whose events OnCreated ties
 * to the button handlers. Opening captures the back key in this view's name and closing releases
 * it, so the two belong together. The popup methods close the panel before they show anything.
 */
#include "rummy/widgets/BaseMenuView.h"

#include "cardGames/account/SettingsPopup.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/ExperimentsManager.h"
#include "common/widgets/PanelSlider.h"
#include "common/widgets/SceneHelpers.h"
#include "engine/device/Machine.h"
#include "rummy/guide/HowToPlayPopup.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(BaseMenuView, m_version, m_menuButton, OpenMenuPanel, CloseMenuPanel, OpenHowToPlayPopup,
                   OpenSettingsPopup)

namespace {

const std::string versionExperiment = "36";

}

void BaseMenuView::OnCreated()
{
    m_panelSlider = Get<PanelSlider>();
    m_panelSlider->OnOpen.Add(this, &BaseMenuView::EnableButtonsDisableMenuButton);
    m_panelSlider->OnClose.Add(this, &BaseMenuView::DisableButtonsEnableMenuButton);
}

void BaseMenuView::OnFirstFrame()
{
    if (const auto fullScreenButton = Object()->GetBelow<FullScreenButton>(true))
        fullScreenButton->Object()->SetActive(false);
}

bool BaseMenuView::IsOpen() const
{
    return m_panelSlider->IsOpen();
}

void BaseMenuView::OpenMenuPanel(bool immediate)
{
    // Only the sound depends on the panel having been closed; a repeated call still refreshes the
    // version text and captures the back key.
    if (!IsOpen())
        RummySoundsController::Instance()->playOpenMenu();
    const auto machine = engine::device::Machine::Instance();
    // An app version of 1.2 and an experiment value of B give "Version: 1.2_B"; without a machine
    // the part before the underscore is empty.
    m_version->SetText(Format("Version: {0}_{1}", machine ? machine->Info().appVersion : "",
                              ExperimentsManager::Instance()->GetValue(versionExperiment)));
    m_panelSlider->OpenPanel(immediate);
    PopupManager::Instance()->CaptureBackKey(this, [this] { CloseMenuPanel(false); });
}

void BaseMenuView::CloseMenuPanel(bool immediate)
{
    // Comes before the check below, so that the key is released even if the panel is already
    // closed.
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Release(this);
    if (!IsOpen())
        return m_panelSlider->ForceReset();
    RummySoundsController::Instance()->playCloseMenu();
    m_panelSlider->ClosePanel(immediate);
}

void BaseMenuView::SetButtonsOpen(bool isOpen)
{
    // A pause keeps the buttons' look, so that they don't turn grey while the panel slides.
    for (const auto& button : Object()->GetAllBelow<ui::Button>(true))
        isOpen ? button->SetInteractable(true) : button->Pause();
    // The menu button goes the opposite way to the others. It is set after the loop, which would
    // undo this if the button lies below this object.
    isOpen ? m_menuButton->Pause() : m_menuButton->SetInteractable(true);
}

void BaseMenuView::OpenHowToPlayPopup()
{
    CloseMenuPanel(false);
    HowToPlayPopup::Open();
}

void BaseMenuView::OpenSettingsPopup()
{
    // Closing first also releases the back key before the settings appear.
    CloseMenuPanel(false);
    RummySoundsController::Instance()->buttonClicked();
    PopupManager::Instance()->Show<SettingsPopup>(PopupManager::AddMode::ShowAndKeep);
}

}
