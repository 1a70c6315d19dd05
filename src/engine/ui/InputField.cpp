/*
 * Edits a single line of text and draws its caret, selection and scrolling. Being selected starts
 * an edit; key events then go through OnKey to PressKey or Insert, which change the text, caret
 * and anchor and end in Show. Show derives the whole display from these members, so code that
 * changes them has to call it afterwards. Places in the text are byte offsets, while the label's
 * layout counts letters, hence the conversions at that border. An edit ends through EndEdit,
 * whether the field is deselected or disabled.
 */
#include "engine/ui/InputField.h"

#include "engine/data/Text.h"
#include "engine/device/Machine.h"
#include "engine/render/Window.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/text/Utf16.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/Selection.h"

namespace engine::ui {

using device::Machine;
using render::Key;

namespace {

// Seconds between two toggles, so a full cycle of on and off takes one second.
constexpr double blinkTime = 0.5;
constexpr float caretWidth = 2.5F;

// Returns the number of letters before a byte offset.
size_t LettersBefore(std::string_view text, size_t place)
{
    // Letters can take several bytes, so this has to walk from the start. If the second letter of
    // three takes two bytes, offset 3 gives 2.
    size_t count = 0;
    for (size_t at = 0; at < std::min(place, text.size()); ++count)
        text::NextLetter(text, at);
    return count;
}

// The inverse of LettersBefore. An index beyond the last letter gives the end of the text.
size_t PlaceOfLetter(std::string_view text, size_t index)
{
    size_t at = 0;
    for (; index > 0 && at < text.size(); --index)
        text::NextLetter(text, at);
    return at;
}

}

REGISTER_COMPONENT(InputField, m_text, m_limit, m_rightToLeft, m_label, m_placeholder, m_caret, m_highlight,
                   OnFocused, OnValueChanged, OnEndEdit, SetText, Focus)

// <field placeholder="Your name" limit="12" valueChanged="..." endEdit="..."/>
static const NodeKind field("field", "InputField", [](NodeDraft& node) {
    // Taken out first, because the same name is given the path of the placeholder label below.
    const std::string placeholder = node.Take("placeholder");
    SetDefaultSize(node, {320, 56});
    SetDefault(node, "look", "Sprites");
    SetDefault(node, "selected", "panel/field-focused");
    // These paths have to match the names of the children added further down.
    SetDefault(node, "label", "Frame/Text");
    SetDefault(node, "placeholder", "Frame/Placeholder");
    SetDefault(node, "caret", "Frame/Text/Caret");
    SetDefault(node, "highlight", "Frame/Text/Highlight");
    AddComponent(node, "Image", {{"sprite", "panel/field"}});
    // At the default size the inset leaves 280 by 48 for the text. The mask cuts off what Show
    // scrolls out of this frame.
    AddChild(node, "object", {{"name", "Frame"}, {"anchor", "fill"}, {"inset", "20 4 20 4"}});
    NodeDraft& frame = node.children.back();
    AddComponent(frame, "Mask", {});
    const auto addLabel = [&](std::string name, std::string style, std::string text) {
        AddChild(frame, "label",
                 {{"name", std::move(name)},
                  {"style", std::move(style)},
                  {"text", std::move(text)},
                  {"anchor", "fill"},
                  {"align", "left"},
                  {"overflow", "show"},
                  {"wrap", "false"}});
    };
    addLabel("Placeholder", "placeholder", placeholder);
    addLabel("Text", "field", "");
    // The last child is the text label, as it was added after the placeholder. The highlight and
    // caret become its children, so they scroll along with it.
    NodeDraft& label = frame.children.back();
    AddChild(label, "image",
             {{"name", "Highlight"}, {"colour", "#DFAF5566"}, {"hit", "false"}, {"active", "false"}});
    AddChild(label, "image", {{"name", "Caret"}, {"colour", "brass"}, {"hit", "false"}, {"active", "false"}});
});

void InputField::OnCreated()
{
    if (m_rightToLeft)
        SetRightToLeft(true);
    SetSilently(m_text);
}

void InputField::OnEnabled()
{
    Control::OnEnabled();
    Show();
}

void InputField::OnDisabled()
{
    EndEdit();
    Control::OnDisabled();
}

// --- access from code

void InputField::SetText(std::string text)
{
    // An equal text returns early, which also leaves the caret and selection where they are.
    if (m_text == text)
        return;
    SetSilently(std::move(text));
    OnValueChanged.Raise(m_text);
}

// Puts the caret at the end and forgets any composition, since the old offsets may not fit the new
// text.
void InputField::SetSilently(std::string text)
{
    m_text = std::move(text);
    m_caretAt = m_anchorAt = m_text.size();
    m_compositionSize = 0;
    Show();
}

void InputField::SetPlaceholder(std::string text)
{
    if (m_placeholder)
        m_placeholder->SetText(std::move(text));
}

void InputField::SetRightToLeft(bool rightToLeft)
{
    m_rightToLeft = rightToLeft;
    for (const auto& label : {m_label, m_placeholder}) {
        if (label) {
            label->SetRightToLeft(rightToLeft);
            label->SetAlignment(rightToLeft ? text::Horizontal::Right : text::Horizontal::Left,
                                text::Vertical::Middle);
        }
    }
    // Needed even if the text is the same: the caret of an empty field changes sides, and a long
    // text scrolls the other way.
    Show();
}

void InputField::SetCaretColour(Colour colour)
{
    if (m_caret)
        m_caret->SetColour(colour);
}

void InputField::Focus()
{
    if (IsUsable())
        Selection::Select(Object());
}

void InputField::Unfocus()
{
    // Without this check, a field that is not selected would take the selection from another
    // object.
    if (Selection::Selected() == Object())
        Selection::Select(nullptr);
}

// --- the pointer

size_t InputField::PlaceAt(const PointerEvent& event) const
{
    // A pointer that does not meet the label's plane, or a field without a label, gives the end of
    // the text.
    const auto point = m_label ? Screen::OntoPlane(*m_label->Object(), event.position) : std::nullopt;
    return point ? PlaceOfLetter(m_text, m_label->TextLayout().LetterAt(*point)) : m_text.size();
}

void InputField::OnPointerDown(const PointerEventPointer& event)
{
    Control::OnPointerDown(event);
    // Checked after the base call, so that an edit which begins during that call already counts
    // for this press.
    if (!m_isEditing)
        return;
    MoveCaret(PlaceAt(*event), false);
    if (event->clickCount == 2) {
        // A double click selects the whole text, not a word.
        m_anchorAt = 0;
        MoveCaret(m_text.size(), true);
    }
}

void InputField::OnDrag(const PointerEventPointer& event)
{
    if (m_isEditing)
        MoveCaret(PlaceAt(*event), true);
}

// --- editing

void InputField::OnSelected()
{
    Control::OnSelected();
    if (!IsUsable())
        return;
    m_isEditing = true;
    m_caretAt = m_anchorAt = m_text.size();
    if (auto input = Input::Instance())
        input->StartTyping(Screen::BoundsOf(*Object()));
    Show();
    // Raised last, so that handlers find the field already in its editing state.
    OnFocused.Raise();
}

void InputField::OnDeselected()
{
    Control::OnDeselected();
    EndEdit();
}

void InputField::EndEdit()
{
    // The flag is cleared before anything else, so a second call, as when a field is both
    // deselected and disabled, does nothing and OnEndEdit is raised once per edit.
    if (!std::exchange(m_isEditing, false))
        return;
    if (auto input = Input::Instance())
        input->StopTyping();
    m_anchorAt = m_caretAt;
    m_compositionSize = 0; // It stays as text.
    Show();
    OnEndEdit.Raise(m_text);
}

void InputField::OnKey(const render::WindowEvent& event)
{
    if (!m_isEditing || !IsUsable())
        return;
    using Kind = render::WindowEvent::Kind;
    const bool isComposition = event.kind == Kind::Composition;
    if (!isComposition && event.kind != Kind::Text)
        return PressKey(event);
    if (isComposition && event.text.empty() && m_compositionSize == 0)
        return; // It would delete what the player has selected.
    // The new letters replace the composition.
    if (m_compositionSize > 0) {
        m_anchorAt = m_compositionAt;
        m_caretAt = m_compositionAt + m_compositionSize;
    }
    // Example: "k" is composed at offset 0, then "ka" arrives. Bytes 0 to 1 are selected and
    // replaced, and the composition is now 2 bytes long. A final Text event replaces those 2 and
    // leaves no composition.
    Insert(event.text, isComposition);
}

void InputField::PressKey(const render::WindowEvent& event)
{
    const bool hasSelection = m_caretAt != m_anchorAt;
    const auto selected = [&] { return m_text.substr(SelectionBegin(), SelectionEnd() - SelectionBegin()); };
    switch (event.key) {
    case Key::Enter:
        // The edit ends by way of the selection: OnDeselected calls EndEdit.
        return Unfocus();
    case Key::Left:
    case Key::Right: {
        // Forward means towards the end of the text. In right-to-left text the Left key goes
        // there.
        const bool forward = (event.key == Key::Right) != m_rightToLeft;
        // Without shift, an arrow only collapses the selection to its edge on that side.
        if (hasSelection && !event.shift)
            return MoveCaret(forward ? SelectionEnd() : SelectionBegin(), false);
        return MoveCaret(Step(m_caretAt, forward), event.shift);
    }
    case Key::Up:
    case Key::Home:
        return MoveCaret(0, event.shift);
    case Key::Down:
    case Key::End:
        return MoveCaret(m_text.size(), event.shift);
    case Key::SelectAll:
        m_anchorAt = 0;
        return MoveCaret(m_text.size(), true);
    case Key::Backspace:
    case Key::Delete:
        if (!hasSelection)
            m_anchorAt = Step(m_caretAt, event.key == Key::Delete);
        // Without a selection, the neighbouring letter has just become one. At either end of the
        // text Step stays put, so nothing is erased and no event is raised.
        return Insert({});
    case Key::Copy:
    case Key::Cut:
        if (!hasSelection)
            return;
        Machine::SetClipboard(selected());
        if (event.key == Key::Cut)
            Insert({});
        return;
    case Key::Paste: {
        // A name or a code that was selected in a page or a mail often has blanks around it.
        const bool replacesAll = SelectionEnd() - SelectionBegin() == m_text.size();
        const std::string pasted = Machine::Clipboard();
        if (pasted.empty()) // It may hold an image.
            return;
        // An empty field counts as fully replaced (0 == 0), so its first paste is trimmed. A paste
        // into other text keeps its blanks.
        return Insert(replacesAll ? data::Trim(pasted) : pasted);
    }
    default:
        return;
    }
}

size_t InputField::Step(size_t place, bool forward) const
{
    if (forward) {
        if (place < m_text.size())
            text::NextLetter(m_text, place);
        return place;
    }
    // A step back recounts from the start. The maximum keeps 0 letters from wrapping around in the
    // unsigned subtraction.
    return PlaceOfLetter(m_text, std::max<size_t>(LettersBefore(m_text, place), 1) - 1);
}

void InputField::MoveCaret(size_t place, bool keepAnchor)
{
    m_caretAt = place;
    if (!keepAnchor)
        m_anchorAt = place;
    Show();
}

// Replaces the selection, as far as the limit allows.
void InputField::Insert(std::string_view letters, bool isComposition)
{
    std::string added = text::OneLine(letters); // Pasted text can have several.
    // The work is done on a copy, so that the old text remains for the comparison below. The caret
    // and anchor also stay as they were until the new text is complete, since SelectionBegin
    // depends on them.
    std::string text = m_text;
    text.erase(SelectionBegin(), SelectionEnd() - SelectionBegin());
    if (m_limit > 0) {
        const size_t used = text::Utf16Length(text);
        // The limit counts UTF-16 units, in which an emoji takes at least two; 0 means no limit.
        // With a limit of 12 and 10 used after the erasure, 2 units remain. The minimum gives 0 if
        // code has set a longer text.
        added = text::CutToUtf16(added, size_t(m_limit) - std::min(used, size_t(m_limit)));
    }
    text.insert(SelectionBegin(), added);
    m_compositionAt = SelectionBegin();
    m_compositionSize = isComposition ? added.size() : 0;
    m_caretAt = m_anchorAt = SelectionBegin() + added.size();
    const bool changed = std::exchange(m_text, text) != text;
    Show();
    // Replacing a letter by the same one moves the caret but raises nothing.
    if (changed)
        OnValueChanged.Raise(m_text);
}

// --- display

void InputField::Show()
{
    if (m_placeholder)
        m_placeholder->Object()->SetActive(m_text.empty());
    if (!m_label)
        return;
    m_label->SetText(m_text);
    SceneObject& label = *m_label->Object();
    const Rect area = label.Rectangle();
    const auto caretAt = [&](size_t place) {
        if (m_text.empty())
            return m_rightToLeft ? area.Right() : area.x;
        return m_label->TextLayout().Caret(LettersBefore(m_text, place)).x;
    };

    // A text that is too long scrolls just far enough to keep the caret visible.
    const float excess = std::max(m_label->PreferredWidth() + caretWidth - area.width, 0.F);
    // The rightmost place where the whole caret fits. The maximum keeps the bounds of the clamp in
    // order if the area is narrower than the caret.
    const float lastPlace = std::max(area.Right() - caretWidth, area.x);
    float x = caretAt(m_caretAt);
    // With an area from 0 to 280 and a text 400 wide, excess is 122.5 and lastPlace 277.5. A caret
    // at 400 gives a shift of -122.5. Moved back to 300 it is still visible at 177.5, so the shift
    // stays.
    float shift = std::clamp(x + label.AnchoredPosition().x, area.x, lastPlace) - x;
    shift = m_rightToLeft ? std::clamp(shift, 0.F, excess) : std::clamp(shift, -excess, 0.F);
    // Outside an edit the text is shown from its beginning.
    if (!m_isEditing)
        shift = 0;
    label.SetAnchoredPosition({shift, label.AnchoredPosition().y});
    // The caret is a child of the label, so the visible range is moved back by the shift.
    x = std::clamp(x, area.x - shift, lastPlace - shift);

    const float height = m_label->FontSize() * 1.2F;
    if (m_highlight) {
        // In right-to-left text the later place can lie further left, hence the absolute width
        // below.
        const float from = caretAt(SelectionBegin());
        const float to = caretAt(SelectionEnd());
        SceneObject& highlight = *m_highlight->Object();
        highlight.SetActive(m_isEditing && from != to);
        highlight.SetSize({std::abs(to - from), height});
        highlight.SetLocalPosition({(from + to) / 2, area.Centre().y});
    }
    if (m_caret) {
        SceneObject& caret = *m_caret->Object();
        caret.SetSize({caretWidth, height});
        caret.SetLocalPosition({x + caretWidth / 2, area.Centre().y});
        // Restarting the blink keeps the caret visible for a full half second after each change,
        // as Blink waits before it first toggles.
        m_blink.Stop();
        caret.SetActive(m_isEditing);
        if (m_isEditing)
            m_blink = Blink();
    }
}

// Runs until Show stops it. Show starts it only if there is a caret, so m_caret is not checked
// here.
Routine InputField::Blink()
{
    while (true) {
        co_await RealSeconds(blinkTime);
        m_caret->Object()->SetActive(!m_caret->Object()->IsActive());
    }
}

}
