/*
 * Base for a panel column whose tabs are drawn by a subclass. The Set...Panel methods change the
 * panel and the tab together, while the lower-level methods change one part each.
 */
#pragma once

namespace cardGames {

// A column of controls that shows one of three panels and marks the active button in it.
class LeftControlPanelView : public Component {
    COMPONENT(LeftControlPanelView)

public:
    // The order matters, since the values are passed to InitTabButtons as tab indices.
    enum class LeftPanelType { Body, Inventory, Store };

    void SetBodyPanel();
    void SetInventoryPanel();
    void SetStorePanel();
    // Shows the panel alone, without updating the tabs or the marked button.
    void SetLeftPanelByType(LeftPanelType leftPanelType);
    void InitLeftControlPanelButtons(int activeButtonIndex);
    void SetActiveButton(int activeButtonIndex); // ignored while the panels scroll

    LeftPanelType CurrentOpenLeftPanelType() const { return m_openPanel; }
    int ActiveLeftControlPanelButtonIndex() const { return m_activeButtonIndex; }
    bool isPanelsScrolling = false;

protected:
    using Buttons = std::vector<Ref<ui::Image>>;

    // Called after the panel has been switched, so CurrentOpenLeftPanelType already gives the new
    // one.
    virtual void InitTabButtons(int activeTabButtonIndex) = 0;
    void InitButtonsForPanel(int activeButtonIndex, const Buttons& buttons);

    Buttons m_tabButtonsList;

private:
    void OpenTab(LeftPanelType type);

    Ref<SceneObject> m_bodyPanel;
    Ref<SceneObject> m_inventoryPanel;
    Ref<SceneObject> m_storePanel;
    Buttons m_bodyPanelButtonsList;
    Buttons m_inventoryPanelButtonsList;
    Buttons m_storePanelButtonsList;
    SpritePointer m_leftControlPanelButtonOnSprite;
    SpritePointer m_leftControlPanelButtonOffSprite;
    LeftPanelType m_openPanel = LeftPanelType::Body;
    // The last index given to InitLeftControlPanelButtons, whether or not a button exists there.
    int m_activeButtonIndex = 0;
};

}
