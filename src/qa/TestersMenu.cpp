/*
 * Runs the testers' list: it fills in the features' cheat panels, opens popups and starts the test
 * sign-in. The actions on the list call Toggle first, which closes the list they were chosen from.
 * The features' buttons are made when the list is first toggled and are found again by their
 * names.
 */
#include "qa/TestersMenu.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "common/popups/PopupManager.h"
#include "common/services/LoggerController.h"
#include "engine/scene/Members.h"
#include "qa/debug/CanvasDebug.h"
#include "qa/login/LoginAsUserController.h"
#include "rummy/startup/LoginRoad.h"

namespace qa {

REGISTER_COMPONENT(TestersMenu, m_list, m_player, m_features, m_featureButton, Toggle, OpenPopup, SignIn,
                   ShowDrawOrders, SendLog)

void TestersMenu::Toggle()
{
    m_list->SetActive(!m_list->IsActive());
    if (const auto player = SignedInPlayer()) // "Sign in as…" asks for this id.
        m_player->SetText(Format("Player {0}", player->userId));
    if (m_features->ChildCount() == 0)
        AddFeatures();
    // AddFeatures named each button after its feature, and the lookup relies on that name. The
    // state is set anew at each toggle, as a feature may have started or stopped since.
    for (const auto& button : m_features->Children())
        button->Get<ui::Button>()->SetInteractable(Feature::Find(button->Name())->IsRunning());
}

void TestersMenu::AddFeatures()
{
    for (const auto& feature : Feature::All()) {
        const Feature::Description& about = feature->About();
        if (about.testersPanel.empty())
            continue;
        const auto button = m_featureButton->Make<ui::Button>(m_features);
        button->Object()->SetName(about.name);
        button->Need<ui::LabelBase>("Caption")->SetText(about.title + " cheats");
        // The lambda keeps its own copy of the panel's name, as it runs long after this loop.
        button->OnClick.Add(this, [this, view = about.testersPanel] { ToggleFeaturePanel(view); });
    }
}

void TestersMenu::ToggleFeaturePanel(const std::string& view)
{
    Toggle();
    const auto panel = Template::Find(view);
    // Compared before the old panel is destroyed. Choosing the open panel again only closes it,
    // while choosing another one replaces it.
    const bool isOpen = m_featurePanel && m_featurePanel->Name() == panel->Name();
    if (m_featurePanel)
        m_featurePanel->Destroy();
    if (!isOpen)
        m_featurePanel = panel->Make(Object());
}

void TestersMenu::OpenPopup(const std::string& view)
{
    Toggle();
    PopupManager::Instance()->AddPopupToQueue(view, PopupManager::AddMode::ShowAndRemove);
}

void TestersMenu::SignIn()
{
    Toggle();
    const auto google = GoogleController::Instance();
    // Drops the subscription of an earlier attempt that hasn't finished, so OnSignedIn runs once
    // even after two presses.
    google->FinishedFakeSignIn.RemoveAllOf(this);
    google->FinishedFakeSignIn.Add(this, &TestersMenu::OnSignedIn);
    google->FakeSignIn();
}

void TestersMenu::OnSignedIn(bool success)
{
    GoogleController::Instance()->FinishedFakeSignIn.RemoveAllOf(this);
    if (!success)
        return;
    // The other player has to be forgotten before the login goes on.
    LoginAsUserController::ForgetOtherPlayer();
    LoginRoad::Instance()->ContinueLogin();
}

void TestersMenu::ShowDrawOrders()
{
    Toggle();
    CanvasDebug::ToggleAll();
}

void TestersMenu::SendLog()
{
    Toggle();
    LoggerController::Instance()->OnSendLog();
}

}
