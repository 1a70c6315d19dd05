/*
 * Keeps one tab of a row selected without a shared controller: the clicked tab walks its parent's
 * children and tells each tab there whether it is the selected one. Select sets the draw order and
 * then calls the virtual ShowSelected, where the two kinds of tab differ in look.
 */
#include "dormant/common/widgets/PopupTabButtonView.h"

#include "engine/ui/Canvas.h"

namespace common {

namespace {

constexpr int unselectedOrder = 100;

}

REGISTER_COMPONENT(PopupTabButtonView, m_selectedSprite, m_unselectedSprite, m_selectedOffsets,
                   m_unselectedOffsets, OnClick)

void PopupTabButtonView::OnFirstFrame()
{
    // The index counts all children of the parent, so if another object stands first, no tab
    // selects itself here.
    if (Object()->SiblingIndex() == 0)
        OnClick();
}

void PopupTabButtonView::OnClick()
{
    for (const auto& sibling : Object()->Parent()->Children())
        if (const auto tab = sibling->Get<PopupTabButtonView>())
            tab->Select(tab == this);
}

void PopupTabButtonView::SetText(const std::string& text)
{
    Object()->GetBelow<ui::LabelBase>(true)->SetText(text);
}

void PopupTabButtonView::Select(bool isSelected)
{
    // The bool adds 1: the selected tab gets 101 and the others 100, which lifts it over its
    // neighbours.
    Get<ui::Canvas>()->SetOrder(unselectedOrder + isSelected);
    ShowSelected(isSelected);
}

void PopupTabButtonView::ShowSelected(bool isSelected)
{
    Get<ui::Image>()->SetSprite(isSelected ? m_selectedSprite : m_unselectedSprite);
    const Vector2 offsets = isSelected ? m_selectedOffsets : m_unselectedOffsets;
    const auto caption = Object()->GetBelow<ui::LabelBase>(true)->Object();
    // Both components of the offsets are vertical: x is for the top edge and y for the bottom one.
    // The horizontal offsets are kept.
    caption->SetOffsetMax({caption->OffsetMax().x, offsets.x});
    caption->SetOffsetMin({caption->OffsetMin().x, offsets.y});
}

REGISTER_COMPONENT(PopupSubTabButtonView)

void PopupSubTabButtonView::ShowSelected(bool isSelected)
{
    // Only the alpha changes, so the image component stays enabled while it is invisible.
    Get<ui::Image>()->SetColour({1, 1, 1, isSelected ? 1.F : 0.F});
}

}
