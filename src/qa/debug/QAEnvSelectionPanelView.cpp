/*
 * Shows the tester's environment and changes it through StateController, which holds the choice
 * for both components here. The selection panel writes its own text after a change, while
 * DevModePanel follows OnQAEnvChanged.
 */
#include "qa/debug/QAEnvSelectionPanelView.h"

#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "engine/scene/Members.h"
#include "engine/ui/Label.h"

namespace qa {

namespace {

const char* NameOfEnvironment(int index)
{
    static constexpr const char* names[] = {"QA 1", "QA 2", "Staging", "Dev"};
    // Environments count from 1, so 3 reads names[2], "Staging". An index outside 1 to 4, such as
    // 0, is shown as "QA 1" instead of reading past the array.
    return names[index >= 1 && index <= 4 ? index - 1 : 0];
}

}

REGISTER_COMPONENT(QAEnvSelectionPanelView, m_currentEnvText, Choose, OpenQAAdminPopup, OnLoginRequired)
REGISTER_COMPONENT(DevModePanel, m_qaServerText)

void QAEnvSelectionPanelView::OnCreated()
{
    ShowEnvironment();
}

void QAEnvSelectionPanelView::ShowEnvironment()
{
    const int index = StateController::Instance()->GetQAEnvironment();
    m_currentEnvText->SetText(std::string("Current Env: ") + NameOfEnvironment(index));
}

void QAEnvSelectionPanelView::Choose(int index)
{
    // Choosing the current environment again changes nothing, so it does not ask for a new login.
    if (index == StateController::Instance()->GetQAEnvironment())
        return;
    StateController::Instance()->SetQAEnvironment(index);
    ShowEnvironment();
    // Comes after the choice is stored, so that a listener that logs in at once already finds the
    // new environment.
    OnLoginRequired.Raise();
}

void QAEnvSelectionPanelView::OpenQAAdminPopup()
{
    PopupManager::Instance()->AddPopupToQueue("QAAdminPanelPopup", PopupManager::AddMode::ShowAndRemove);
}

void DevModePanel::OnCreated()
{
    const auto show = [this](int index) { m_qaServerText->SetText(NameOfEnvironment(index)); };
    StateController::Instance()->OnQAEnvChanged.Add(this, show);
    // The event tells of later changes, so the present environment has to be shown by hand.
    show(StateController::Instance()->GetQAEnvironment());
}

}
