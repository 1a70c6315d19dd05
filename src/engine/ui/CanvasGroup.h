#pragma once

#include "engine/ui/Visual.h"

namespace engine::ui {

// Fades, tints or greys its object and all below, and can take them off the pointer or out of use.
class CanvasGroup final : public Visual {
    COMPONENT(CanvasGroup)

public:
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);
    Colour Tint() const { return m_tint; }
    void SetTint(Colour tint); // multiplies the colours below; its alpha is ignored
    bool IsGrey() const { return m_grey; }
    void SetGrey(bool grey);
    // Off: controls below cannot be used.
    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable);
    // Off: the pointer passes through everything below.
    bool TakesInput() const { return m_input; }
    void SetTakesInput(bool takesInput) { m_input = takesInput; }
    // On: groups further up have no effect here.
    bool IgnoresParents() const { return m_ignoreParents; }
    void SetIgnoresParents(bool ignores);

    void Surround(Surroundings& around) const override;
    // Whether the groups above an object let its controls be used.
    static bool AllowUse(const SceneObject& object);

private:
    void UpdateControls();

    float m_alpha = 1;
    Colour m_tint;
    bool m_grey = false;
    bool m_interactable = true;
    bool m_input = true;
    bool m_ignoreParents = false;
};

}
