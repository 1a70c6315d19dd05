/*
 * Switches between the three panels and swaps sprites to mark a button. A tab change goes through
 * OpenTab, which shows the panel and lets the subclass mark the tab. Button marking then uses the
 * list of the panel recorded in m_openPanel, so the panel must be set first.
 */
#include "dormant/cardGames/avatars/LeftControlPanelView.h"

#include "common/base/Log.h"

namespace cardGames {

REGISTER_COMPONENT(LeftControlPanelView, m_bodyPanel, m_inventoryPanel, m_storePanel, m_bodyPanelButtonsList,
                   m_inventoryPanelButtonsList, m_storePanelButtonsList, m_tabButtonsList,
                   m_leftControlPanelButtonOnSprite, m_leftControlPanelButtonOffSprite, SetBodyPanel,
                   SetInventoryPanel, SetStorePanel, SetActiveButton)

void LeftControlPanelView::SetBodyPanel()
{
    // An index into the list of the body panel, which therefore opens with its fifth button
    // marked.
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
    // The enum's value serves as the tab's index: Body 0, Inventory 1, Store 2.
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
    // Stored before the lookup, so the index is kept even if the panel has no such button.
    m_activeButtonIndex = activeButtonIndex;
    InitButtonsForPanel(activeButtonIndex, m_openPanel == LeftPanelType::Body ? m_bodyPanelButtonsList
                                           : m_openPanel == LeftPanelType::Inventory
                                               ? m_inventoryPanelButtonsList
                                               : m_storePanelButtonsList);
}

void LeftControlPanelView::SetActiveButton(int activeButtonIndex)
{
    // Only this entry respects scrolling; SetBodyPanel and SetInventoryPanel mark their button
    // regardless.
    if (!isPanelsScrolling)
        InitLeftControlPanelButtons(activeButtonIndex);
}

void LeftControlPanelView::InitButtonsForPanel(int activeButtonIndex, const Buttons& buttons)
{
    // All are switched off first, so no earlier mark remains beside the new one. Empty entries are
    // allowed here.
    for (const auto& button : buttons)
        if (button)
            button->SetSprite(m_leftControlPanelButtonOffSprite);
    // The cast turns a negative index into a huge one, so a single comparison rejects both ends.
    if (size_t(activeButtonIndex) < buttons.size() && buttons[activeButtonIndex])
        buttons[activeButtonIndex]->SetSprite(m_leftControlPanelButtonOnSprite);
    else
        LogError("The panel lacks one of its buttons");
}

}
