/*
 * Switches the left side of the avatar editor between the body, inventory and store panels, and
 * marks the active button by its sprite. OpenTab shows one panel and hides the other two, after
 * which the buttons of that panel can be lit. The order matters, because
 * InitLeftControlPanelButtons picks its list by m_openPanel, which SetLeftPanelByType sets.
 */
#include "cardGames/avatars/LeftControlPanelView.h"

#include "common/base/Log.h"

namespace cardGames {

REGISTER_COMPONENT(LeftControlPanelView)

void LeftControlPanelView::Describe(Members<LeftControlPanelView>& members)
{
    using View = LeftControlPanelView;
    // These strings are the names under which the members are registered. For the two sprites they
    // differ from the names in C++.
    members.Field("m_bodyPanel", &View::m_bodyPanel)
        .Field("m_inventoryPanel", &View::m_inventoryPanel)
        .Field("m_storePanel", &View::m_storePanel)
        .Field("m_bodyPanelButtonsList", &View::m_bodyPanelButtonsList)
        .Field("m_inventoryPanelButtonsList", &View::m_inventoryPanelButtonsList)
        .Field("m_storePanelButtonsList", &View::m_storePanelButtonsList)
        .Field("m_tabButtonsList", &View::m_tabButtonsList)
        .Field("m_leftControlPanelButtonOnSprite", &View::m_buttonOnSprite)
        .Field("m_leftControlPanelButtonOffSprite", &View::m_buttonOffSprite)
        .Operation("SetBodyPanel", &View::SetBodyPanel)
        .Operation("SetInventoryPanel", &View::SetInventoryPanel)
        .Operation("SetStorePanel", &View::SetStorePanel)
        .Operation("SetActiveButton", &View::SetActiveButton);
}

void LeftControlPanelView::SetBodyPanel()
{
    constexpr int firstBodyButton = 4;
    OpenTab(LeftPanelType::Body);
    InitLeftControlPanelButtons(firstBodyButton);
}

void LeftControlPanelView::SetInventoryPanel()
{
    OpenTab(LeftPanelType::Inventory);
    InitLeftControlPanelButtons(0);
}

void LeftControlPanelView::SetStorePanel()
{
    OpenTab(LeftPanelType::Store);
}

void LeftControlPanelView::OpenTab(LeftPanelType type)
{
    SetLeftPanelByType(type);
    // The number of the panel type serves as the index of its tab.
    InitTabButtons(int(type));
}

void LeftControlPanelView::SetLeftPanelByType(LeftPanelType leftPanelType)
{
    m_openPanel = leftPanelType;
    m_bodyPanel->SetActive(leftPanelType == LeftPanelType::Body);
    m_inventoryPanel->SetActive(leftPanelType == LeftPanelType::Inventory);
    m_storePanel->SetActive(leftPanelType == LeftPanelType::Store);
}

void LeftControlPanelView::InitLeftControlPanelButtons(int activeButtonIndex)
{
    m_activeButtonIndex = activeButtonIndex;
    InitButtonsForPanel(activeButtonIndex, m_openPanel == LeftPanelType::Body ? m_bodyPanelButtonsList
                                           : m_openPanel == LeftPanelType::Inventory
                                               ? m_inventoryPanelButtonsList
                                               : m_storePanelButtonsList);
}

void LeftControlPanelView::SetActiveButton(int activeButtonIndex)
{
    // While the panels scroll the request is dropped, and m_activeButtonIndex keeps its value.
    if (!IsPanelsScrolling)
        InitLeftControlPanelButtons(activeButtonIndex);
}

void LeftControlPanelView::InitButtonsForPanel(int activeButtonIndex, const Buttons& buttons)
{
    // All go off first, so that no more than one is lit afterwards. Empty entries are skipped.
    for (const auto& button : buttons)
        if (button)
            button->SetSprite(m_buttonOffSprite);
    // The cast turns a negative index into a huge number, so -1 fails this test just as an index
    // past the end does.
    if (size_t(activeButtonIndex) < buttons.size() && buttons[activeButtonIndex])
        buttons[activeButtonIndex]->SetSprite(m_buttonOnSprite);
    else
        LogError("Missing LeftControlPanel Button / Link Inspector");
}

}
