#pragma once

namespace common {
class PanelSlider;
}

namespace rummy {

// The base of the menus that slide out of the screen's edge, in the lobby and at the table. It is a component
// on the panel, like its PanelSlider. The menu's buttons work only while it is open.
class BaseMenuView : public Component {
    COMPONENT(BaseMenuView)

public:
    virtual void OpenMenuPanel(bool immediate);
    virtual void CloseMenuPanel(bool immediate);
    bool IsOpen() const;

    virtual void OpenHowToPlayPopup();
    void OpenSettingsPopup();

protected:
    virtual void EnableButtonsDisableMenuButton() { SetButtonsOpen(true); }
    virtual void DisableButtonsEnableMenuButton() { SetButtonsOpen(false); }

    void OnCreated() override;
    void OnFirstFrame() override;

    Ref<PanelSlider> m_panelSlider;
    Ref<ui::Button> m_menuButton; // Opens the menu.

private:
    void SetButtonsOpen(bool isOpen);

    Ref<ui::LabelBase> m_version;
};

}
