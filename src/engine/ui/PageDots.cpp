/*
 * Shows one clickable dot per page and marks the current one by size and alpha. SetCount rebuilds
 * the dots, and clicks lead to SetValue, which raises the event; SetSilently does the marking for
 * both.
 */
#include "engine/ui/PageDots.h"

#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Image.h"

namespace engine::ui {

REGISTER_COMPONENT(PageDots, m_count, m_value, OnValueChanged, SetValue)

namespace {

constexpr Vector2 cellSize{28, 44};
constexpr Vector2 dotSize{12, 12};
constexpr Vector2 currentDotSize{16, 16};
constexpr float otherAlpha = 0.45F;
constexpr int mostPages = 100;

const NodeKind dots("dots", "PageDots", [](NodeDraft& node) { SetDefaultSize(node, {240, cellSize.y}); });

}

void PageDots::OnCreated()
{
    SetCount(m_count);
}

void PageDots::SetCount(int count)
{
    m_count = std::clamp(count, 0, mostPages);
    for (const auto& dot : Object()->Children())
        dot->Destroy();
    for (int page = 0; m_count > 1 && page < m_count; ++page)
        AddDot(page);
    // A smaller count may pull the value down without an event: page 4 becomes 2 when three pages
    // remain.
    SetSilently(m_value);
}

void PageDots::AddDot(int page)
{
    const auto cell = SceneObject::Make("Page" + std::to_string(page), Object());
    cell->SetSize(cellSize);
    // The cells are centred on the object: three pages stand at -28, 0 and 28.
    cell->SetAnchoredPosition({(float(page) - float(m_count - 1) / 2) * cellSize.x, 0});
    cell->Add<Image>()->SetAlpha(0);
    cell->Add<Button>()->OnClick.Add(this, &PageDots::SetValue, page);
    SceneObject::Make("Dot", cell)->Add<Image>()->SetSprite("icon/dot");
}

void PageDots::SetValue(int page)
{
    // The clamped values are compared, so asking for page 9 on the last page raises nothing.
    const int before = m_value;
    SetSilently(page);
    if (m_value != before)
        OnValueChanged.Raise(m_value);
}

void PageDots::SetSilently(int page)
{
    m_value = std::clamp(page, 0, std::max(m_count - 1, 0));
    for (int i = 0; i < Object()->ChildCount(); ++i) {
        const auto dot = Object()->Child(i)->Need<Image>("Dot");
        dot->Object()->SetSize(i == m_value ? currentDotSize : dotSize);
        dot->SetAlpha(i == m_value ? 1 : otherAlpha);
    }
}

}
