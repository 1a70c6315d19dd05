/*
 * Lets the user pick one of several texts from a list that unfolds below the control. The node
 * kind builds the caption, the arrow and the hidden list, and points the component's references at
 * them. A click fills and shows the list through Open, the next click picks the row under the
 * pointer, if there is one, and hides it again. Row order must match the order of the options,
 * because a row's child index is used as the value.
 */
#include "engine/ui/Dropdown.h"

#include "engine/data/Text.h"
#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine::ui {

REGISTER_COMPONENT(Dropdown, m_options, m_value, m_caption, m_list, m_content, OnValueChanged, SetValue)

namespace {

constexpr float rowHeight = 52;
constexpr size_t mostRows = 7; // a longer list scrolls
// The order of the list's canvas, high so that the open list covers whatever is drawn with a lower
// order.
constexpr int orderOnTop = 32000;

const NodeKind dropdown("dropdown", "Dropdown", [](NodeDraft& node) {
    SetDefaultSize(node, {320, 56});
    SetDefault(node, "caption", "Caption");
    SetDefault(node, "list", "List");
    SetDefault(node, "content", "List/Rows/Content");
    AddComponent(node, "Image", {{"sprite", "panel/field"}});
    AddChild(node, "label",
             {{"name", "Caption"},
              {"style", "field"},
              {"anchor", "fill"},
              {"inset", "20 4 56 4"},
              {"align", "left"}});
    AddChild(node, "image",
             {{"name", "Arrow"},
              {"sprite", "sign/down"},
              {"colour", "ink"},
              {"anchor", "right"},
              {"at", "-16 0"},
              {"size", "28 28"},
              {"hit", "false"}});
    // Anchored to the control's lower edge with the pivot at its own top, so the list hangs below
    // the control and grows downwards when Open sets its height.
    AddChild(node, "image",
             {{"name", "List"},
              {"sprite", "panel/field"},
              {"anchor", "0 0 1 0"},
              {"pivot", "0.5 1"},
              {"active", "false"}});
    NodeDraft& list = node.children.back();
    AddComponent(list, "Canvas", {{"override", "true"}, {"order", std::to_string(orderOnTop)}});
    AddChild(list, "scroll",
             {{"name", "Rows"},
              {"anchor", "fill"},
              {"inset", "4"},
              {"spacing", "0"},
              {"padding", "0"},
              {"bar", "false"}});
});

}

void Dropdown::OnCreated()
{
    SetOptions(m_options);
}

void Dropdown::SetOptions(std::vector<std::string> options)
{
    m_options = std::move(options);
    // The size becomes an int before the subtraction, so that an empty list gives -1, raised to 0,
    // and not a huge unsigned number. With three options, a value of 5 becomes 2.
    m_value = std::clamp(m_value, 0, std::max(int(m_options.size()) - 1, 0));
    m_caption->SetText(Text());
    m_list->SetActive(false);
}

const std::string& Dropdown::Text() const
{
    static const std::string none;
    return m_options.empty() ? none : m_options[size_t(m_value)];
}

void Dropdown::SetValue(int index)
{
    const int before = m_value;
    m_value = std::clamp(index, 0, std::max(int(m_options.size()) - 1, 0));
    m_caption->SetText(Text());
    // Raised last, so that listeners already see the new value and caption.
    if (m_value != before)
        OnValueChanged.Raise(m_value);
}

// The rows are no controls, so a press on them keeps the selection here.
void Dropdown::OnPointerClick(const PointerEventPointer& event)
{
    if (!IsUsable())
        return;
    if (!m_list->IsActive())
        return Open();
    for (int i = 0; i < m_content->ChildCount(); ++i)
        if (event->hit && event->hit->IsBelow(m_content->Child(i).Get()))
            SetValue(i);
    m_list->SetActive(false);
}

void Dropdown::Open()
{
    for (const auto& row : m_content->Children())
        row->Destroy();
    for (const std::string& option : m_options) {
        const auto row = SceneObject::Make(option, m_content);
        row->SetSize({m_content->Width(), rowHeight});
        // The image is invisible, but gives the row a graphic over its whole area for the pointer
        // to hit, not just the caption.
        row->Add<Image>()->SetAlpha(0);
        const auto label = SceneObject::Make("Caption", row);
        label->SetAnchors({0, 0}, {1, 1});
        label->SetSizeDelta({-40, 0});
        const auto text = label->Add<Label>();
        // The newest row is the last child, so its index equals that of its option, provided that
        // the old rows have left the content by now.
        text->SetStyle(m_content->ChildCount() - 1 == m_value ? "field" : "placeholder");
        text->SetAlignment(text::Horizontal::Left, text::Vertical::Middle);
        text->SetText(option);
    }
    // The extra 8 makes up for the inset of 4 above and below the rows. Three options give 3 * 52
    // + 8 = 164, and ten are cut to seven rows, 372.
    m_list->SetHeight(rowHeight * float(std::min(m_options.size(), mostRows)) + 8);
    m_list->SetActive(true);
}

void Dropdown::OnDeselected()
{
    Control::OnDeselected();
    m_list->SetActive(false);
}

}
