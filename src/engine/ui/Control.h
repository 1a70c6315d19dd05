#pragma once

#include "engine/core/Enum.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Receivers.h"

#include <vector>

namespace engine::text {
struct TextStyle;
}

namespace engine::ui {

class Image;
class LabelBase;

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };

// How a control shows its states: by tinting its image, or by drawing other sprites over it.
enum class StateLook { None, Tint, Sprites };
ENUM_NAMES(StateLook, None, Tint, Sprites)

// The image's own sprite is the normal one, and is also used for states without a sprite.
struct StateSprites {
    render::SpritePointer highlighted;
    render::SpritePointer pressed;
    render::SpritePointer selected;
    render::SpritePointer disabled;
};

// The base of buttons, toggles, sliders and fields. A control that is not interactable looks disabled and
// does nothing, but it still blocks the pointer, and the other components of its object still get the
// events.
class Control : public Component,
                public PressReceiver,
                public ReleaseReceiver,
                public HoverReceiver,
                public SelectionReceiver {
    COMPONENT(Control)

public:
    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable);
    void Pause(); // not interactable, but without looking disabled
    // Returns whether it is interactable and enabled, and no canvas group above it forbids its use.
    bool IsUsable() const;
    ControlState State() const;

    Ref<Image> TargetImage() const; // on its own object, unless the template names another one
    StateLook Look() const { return m_look; }
    void SetLook(StateLook look);
    StateSprites Sprites() const { return {m_highlighted, m_pressed, m_selected, m_disabled}; }
    void SetSprites(StateSprites sprites);
    // Sets the styles of the caption. Null leaves it as it is in that state.
    void SetTextStyles(const text::TextStyle* normal, const text::TextStyle* disabled);
    void SetDrop(float drop) { m_drop = drop; } // how far the contents sink while it is pressed

    void OnPointerDown(const PointerEventPointer& event) override;
    void OnPointerUp(const PointerEventPointer& event) override;
    void OnPointerEnter(const PointerEventPointer& event) override;
    void OnPointerExit(const PointerEventPointer& event) override;
    void OnSelected() override;
    void OnDeselected() override;

    // Starts the transition to the current state's appearance. Canvas groups call it when they change.
    void UpdateLook();

protected:
    // Derived classes that override these hooks must call them.
    void OnEnabled() override;
    void OnDisabled() override;

    bool IsPressed() const { return m_isPressed; }
    virtual render::SpritePointer SpriteFor(ControlState state) const;

private:
    // The appearance of one state.
    struct Face {
        render::SpritePointer sprite; // over the image's own
        Colour tint;
        float drop = 0; // the downward offset of the children
        bool operator==(const Face&) const = default;
    };
    struct Sunk {
        Ref<SceneObject> object;
        float rest;
        float now;
    };

    Face FaceFor(ControlState state) const;
    void StyleCaption();
    void ShowAtOnce();
    void Show(const Face& face, float part);
    void Sink(float drop);
    Routine Change(Face face, float seconds);

    bool m_interactable = true;
    bool m_isPaused = false;
    StateLook m_look = StateLook::Tint;
    Ref<Image> m_image;
    render::SpritePointer m_highlighted;
    render::SpritePointer m_pressed;
    render::SpritePointer m_selected;
    render::SpritePointer m_disabled;
    float m_drop = 0;
    Ref<LabelBase> m_caption;
    const text::TextStyle* m_textStyle = nullptr;
    const text::TextStyle* m_disabledTextStyle = nullptr;

    bool m_isInside = false;
    bool m_isPressed = false;
    Face m_face;
    Routine m_change;
    std::vector<Sunk> m_sunk;
};

}
