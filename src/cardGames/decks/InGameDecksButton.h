// The button at the table that slides out a menu of the player's decks, and the parts of that menu.
#pragma once

#include <string>
#include <vector>

namespace engine::ui {
class ScrollView;
}

namespace cardGames {

// One deck of the menu.
class InGameDecksMenuItem final : public Component {
    COMPONENT(InGameDecksMenuItem)

public:
    // The name stands in for a missing title image.
    void SetData(const std::string& id, const std::string& name, const SpritePointer& title,
                 const SpritePointer& view);
    const std::string& ID() const { return m_id; }
    void SetState(bool isSelected) { m_selectedState->SetActive(isSelected); }
    void OnClick() { SetSelected.Raise(m_id); }
    Event<const std::string&> SetSelected;

private:
    Ref<ui::Image> m_titleImage;
    Ref<ui::LabelBase> m_nameText;
    Ref<ui::Image> m_viewImage;
    Ref<SceneObject> m_selectedState;
    std::string m_id;
};

// Slides its object sideways, from where the template has it to where the menu is open.
class InGameDecksMenuSlider final : public Component {
    COMPONENT(InGameDecksMenuSlider)

public:
    void OpenPanel(bool immediately = false) { Slide(true, immediately); }
    void ClosePanel(bool immediately = false) { Slide(false, immediately); }
    bool IsOpen() const { return m_isOpen; }

protected:
    void OnCreated() override;

private:
    void Slide(bool open, bool immediately);

    double m_slideTime = 0.2;
    float m_xDestination = 0;
    float m_xOrigin = 0;
    bool m_isOpen = false;
    motion::Tween m_slide;
};

class InGameDecksButton : public Component {
    COMPONENT(InGameDecksButton)

public:
    static constexpr const char* playerPrefsKey = "IN_GAME_DECKS_BUTTON_SHOWN";

    // The face shows a spinner until it gets an image. Null stands for the default deck's.
    void SetDeckImage(const SpritePointer& currentDeck);
    void SetDeckImageToDefault() { SetDeckImage(nullptr); }
    void DisableSpinner() { m_spinner->SetActive(false); }
    void ShowTooltip(); // once, if the server asks for it

    void CreateMenuItems(); // again if the player has got another deck since the last call
    bool IsMenuOpen() const { return m_menuSlider->IsOpen(); }
    virtual void OnClick();
    void OnCloseMenu();
    void OnScrollUp() { ScrollBy(1); }
    void OnScrollDown() { ScrollBy(-1); }
    void SetSelected(const std::string& id);

private:
    void SetMenuItemsState(const std::string& id);
    void SnapTo(const std::string& id);
    void ScrollBy(float direction);
    void HideMenu();
    Task<> ShowAndHideTooltip();

    Ref<ui::Image> m_deckImage;
    Ref<SceneObject> m_spinner;
    Ref<SceneObject> m_tooltip;
    Ref<SceneObject> m_blocker;
    Ref<InGameDecksMenuSlider> m_menuSlider;
    Ref<ui::ScrollView> m_scrollView;
    TemplatePointer m_menuItemPrefab;

    std::vector<Ref<InGameDecksMenuItem>> m_menuItems;
};

}
