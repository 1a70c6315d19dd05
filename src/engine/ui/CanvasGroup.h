#pragma once

#include "engine/ui/Visual.h"

namespace engine::ui {

// Fades, tints or greys its object and all descendants, and can exclude them from hit tests or disable their
// controls.
class CanvasGroup final : public Visual {
    COMPONENT(CanvasGroup)

public:
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);
    Colour Tint() const { return m_tint; }
    void SetTint(Colour tint); // multiplies the colours below; its alpha is ignored
    void SetGrey(bool grey);
    // If false, the controls below it cannot be used.
    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable);
    // If false, the pointer passes through everything below it.
    bool TakesInput() const { return m_input; }
    void SetTakesInput(bool takesInput) { m_input = takesInput; }
    // If true, the groups of its ancestors have no effect here.
    bool IgnoresParents() const { return m_ignoreParents; }
    void SetIgnoresParents(bool ignores);

    void Surround(Surroundings& around) const override;
    // Returns whether the groups above an object allow its controls to be used.
    static bool AllowUse(const SceneObject& object);
    // Returns whether an object has faded in so far that a player can mean it.
    static bool Shows(const SceneObject& object);

private:
    template <class Predicate>
    static bool AllAbove(const SceneObject& object, Predicate holds);
    void UpdateControls();

    float m_alpha = 1;
    Colour m_tint;
    bool m_grey = false;
    bool m_interactable = true;
    bool m_input = true;
    bool m_ignoreParents = false;
};

}
