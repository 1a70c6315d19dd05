/*
 * Expands a <tabs> node into an image with a marker, a row of buttons and any decorations, and
 * keeps one tab selected at run time. The expansion names the children it creates in the "tabs"
 * and "marker" attributes, which fill the component's registered members. Clicks go through
 * SetValue, which leaves the styles and the marker's slide to SetSilently and then raises the
 * event.
 */
#include "engine/ui/TabRow.h"

#include "engine/data/Text.h"
#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

REGISTER_COMPONENT(TabRow, m_tabs, m_marker, m_value, OnValueChanged, SetValue)

namespace {

constexpr Vector2 tabSize{200, 74};

void ExpandTabs(NodeDraft& node)
{
    const auto captions = data::SplitList(node.Take("items"), ';');
    if (captions.empty())
        throw Error("<tabs> needs items");
    const float count = float(captions.size());
    SetDefaultSize(node, {tabSize.x * count, tabSize.y});
    AddComponent(node, "Image", {{"sprite", "panel/tabs"}});
    AddComponent(node, "KeepTweens", {});

    // The children are taken out first and put back last, so that the order becomes marker, tabs,
    // decorations.
    auto decorations = std::exchange(node.children, {}); // badges and the like, which lie on top
    AddChild(
        node, "image",
        {{"name", "Marker"}, {"sprite", "panel/tab"}, {"anchor", "fill"}, {"inset", "7"}, {"hit", "false"}});
    std::string tabs;
    for (size_t i = 0; i < captions.size(); ++i) {
        const std::string name = "Tab" + std::to_string(i);
        // Anchors are fractions of the row's width: with four tabs, tab 1 gets "0.25 0 0.5 1".
        const std::string anchor =
            std::to_string(float(i) / count) + " 0 " + std::to_string(float(i + 1) / count) + " 1";
        AddChild(node, "image", {{"name", name}, {"colour", "#00000000"}, {"anchor", anchor}});
        // This reference holds only until the next child is added to node, so the rest of the loop
        // adds to the tab alone.
        NodeDraft& tab = node.children.back();
        AddComponent(tab, "Button", {{"look", "None"}, {"caption", "Caption"}});
        AddChild(tab, "label",
                 {{"name", "Caption"}, {"text", captions[i]}, {"anchor", "fill"}, {"inset", "20 8 20 8"}});
        tabs += (i == 0 ? "" : ";") + name;
    }
    std::ranges::move(decorations, std::back_inserter(node.children));
    node.Set("tabs", tabs);
    node.Set("marker", "Marker");
}

const NodeKind tabs("tabs", "TabRow", ExpandTabs);

}

void TabRow::OnCreated()
{
    for (int i = 0; i < Count(); ++i)
        Tab(i)->OnClick.Add(this, &TabRow::SetValue, i);
    // Styles the initial tab without raising the event, and the finished slide puts the marker
    // there at once.
    SetSilently(m_value);
    m_slide.Finish();
}

void TabRow::SetValue(int index)
{
    const int before = m_value;
    SetSilently(index);
    // Compares after clamping: with three tabs and the last selected, SetValue(7) gives 2 again
    // and raises nothing.
    if (m_value != before)
        OnValueChanged.Raise(m_value);
}

void TabRow::SetSilently(int index)
{
    // Without tabs the upper bound below would be -1, and std::clamp needs bounds in order.
    if (m_tabs.empty())
        return;
    m_value = std::clamp(index, 0, Count() - 1);
    for (int i = 0; i < Count(); ++i) {
        Tab(i)->SetTextStyles(Theme::GetTextStyle(i == m_value ? "tab-paper" : "tab"),
                              Theme::GetTextStyle(i == m_value ? "tab-paper" : "tab-disabled"));
    }
    m_slide.Stop();
    // The start is read from the marker itself, so a slide that is interrupted halfway goes on
    // from there.
    const double from = m_marker->AnchorMin().x * float(Count());
    m_slide = motion::Count(this, from, m_value, "tab", [this](double position) { PlaceMarker(position); });
}

void TabRow::PlaceMarker(double index)
{
    // The index may lie between two tabs during a slide: 1.5 of four tabs gives anchors from 0.375
    // to 0.625.
    m_marker->SetAnchors({float(index / Count()), 0}, {float((index + 1) / Count()), 1});
}

}
