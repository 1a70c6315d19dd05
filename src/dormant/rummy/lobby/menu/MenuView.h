#pragma once

namespace rummy {

// A self-contained menu for the lobby or the table. It is a component on its panel, which slides between two
// placeholders. The support, rules and quit entries are optional.
class MenuView final : public Component {
    COMPONENT(MenuView)

public:
    // At a table whose round is over, the menu stays closed.
    void OpenMenuPanel();
    void CloseMenuPanel(bool andDisable);
    void CloseMenuImmediately();
    void EnableMenuButton() { m_menuButton->SetInteractable(true); }

    void OpenSettingsPopup();
    void ShowHowToPlay();
    void OnHelpClick();
    void OnSupportClick();
    void OnPrivacyClick();
    void OnQuit();
    void StayInMatch();
    void QuitMatch();

protected:
    void OnFirstFrame() override { CloseMenuImmediately(); }

private:
    void SetOpen(bool isOpen);
    void SlideTo(const SceneObject& placeholder);

    Ref<ui::Button> m_menuButton;
    Ref<SceneObject> m_clearCloseButton; // Covers the screen behind the open menu.
    Ref<SceneObject> m_supportButton;
    Ref<ui::Button> m_quitButton;
    Ref<ui::LabelBase> m_version;
    Ref<SceneObject> m_shownTargetPlaceholder;
    Ref<SceneObject> m_hiddenTargetPlaceholder;
    motion::Tween m_slide;
    bool m_isOpen = false;
};

}
