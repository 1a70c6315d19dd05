#pragma once

namespace common {

// One of a row of tabs that overlap. A click selects it and unselects its siblings; the first one starts
// selected. It needs a canvas and an image on its object, and a label below. Plain rows use <tabs>.
class PopupTabButtonView : public Component {
    COMPONENT(PopupTabButtonView)

public:
    void OnClick();
    void SetText(const std::string& text);

protected:
    void OnFirstFrame() override;
    virtual void ShowSelected(bool isSelected);

private:
    void Select(bool isSelected);

    SpritePointer m_selectedSprite;
    SpritePointer m_unselectedSprite;
    // Of the caption, from its top and bottom anchors.
    Vector2 m_selectedOffsets;
    Vector2 m_unselectedOffsets;
};

// A tab whose image shows only while it is selected.
class PopupSubTabButtonView final : public PopupTabButtonView {
    COMPONENT(PopupSubTabButtonView)

    void ShowSelected(bool isSelected) override;
};

}
