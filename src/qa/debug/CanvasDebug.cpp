/*
 * Puts a label on canvases that override their order, and keeps its text up to date. ToggleAll
 * takes the labels that exist as its state, so no flag has to be kept: if it finds some it removes
 * them and stops, otherwise it makes new ones. Each label then looks up its canvas once and reads
 * the order anew in each frame.
 */
#include "qa/debug/CanvasDebug.h"

#include "engine/scene/Members.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace qa {

REGISTER_COMPONENT(CanvasDebug)

void CanvasDebug::ToggleAll()
{
    const auto labels = engine::FindAll<CanvasDebug>();
    for (const auto& label : labels)
        label->Object()->Parent()->Destroy();
    if (!labels.empty())
        return;
    // Most canvases fill the screen, so their labels go one below the other.
    float top = 0;
    for (const auto& canvas : engine::FindAll<ui::Canvas>()) {
        if (!canvas->Overrides())
            continue;
        const auto label = Template::Make("qa/debug/CanvasDebug", canvas->Object());
        label->Need<ui::LabelBase>("Name")->SetText(canvas->Object()->Name());
        // The offset is the height of the labels made so far: with labels 30 high they lie at 0,
        // -30 and -60.
        label->SetAnchoredPosition({0, -top});
        top += label->Height();
    }
}

void CanvasDebug::OnFirstFrame()
{
    m_canvas = Object()->GetAbove<ui::Canvas>();
    m_text = Get<ui::LabelBase>();
}

void CanvasDebug::OnFrame()
{
    // The canvas may stop overriding its order, or be gone, while the label is there.
    m_text->SetText(m_canvas && m_canvas->Overrides() ? Format("SO: {0}", m_canvas->Order()) : "no OS");
}

}
