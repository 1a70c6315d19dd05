#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// A single-line text input. It receives the keys while it is selected.
class InputField final : public Control, public DragReceiver, public KeyReceiver {
    COMPONENT(InputField)

public:
    Event<> OnFocused;
    Event<std::string> OnValueChanged;
    Event<std::string> OnEndEdit; // Enter, or something else was selected

    const std::string& Text() const { return m_text; }
    void SetText(std::string text); // raises the event if it changes
    void SetSilently(std::string text);
    void SetPlaceholder(std::string text);
    int Limit() const { return m_limit; }
    void SetRightToLeft(bool rightToLeft);
    void SetCaretColour(Colour colour);

    void Focus();
    void Unfocus();

    void OnPointerDown(const PointerEventPointer& event) override;
    void OnDrag(const PointerEventPointer& event) override;
    void OnSelected() override;
    void OnDeselected() override;
    void OnKey(const render::WindowEvent& event) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // Positions in the text are byte offsets, always at a character boundary.
    size_t SelectionBegin() const { return std::min(m_caretAt, m_anchorAt); }
    size_t SelectionEnd() const { return std::max(m_caretAt, m_anchorAt); }
    size_t Step(size_t place, bool forward) const;
    size_t PlaceAt(const PointerEvent& event) const;
    void MoveCaret(size_t place, bool keepAnchor);
    void PressKey(const render::WindowEvent& event);
    void Insert(std::string_view letters, bool isComposition = false);
    void EndEdit();
    void Show();
    Routine Blink();

    std::string m_text;
    int m_limit = 0;
    bool m_rightToLeft = false;
    Ref<LabelBase> m_label; // inside a mask of the same width
    Ref<LabelBase> m_placeholder;
    Ref<Image> m_caret; // these two are children of the label
    Ref<Image> m_highlight;

    size_t m_caretAt = 0;
    size_t m_anchorAt = 0;      // the other end of the selection
    size_t m_compositionAt = 0; // what an input method is composing
    size_t m_compositionSize = 0;
    bool m_isEditing = false;
    Routine m_blink;
};

}
