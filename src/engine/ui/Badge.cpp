/*
 * Defines the "badge" element and keeps its label, width and visibility in step with its text.
 * Counts and words both end in SetText, which does all the visible work.
 */
#include "engine/ui/Badge.h"

#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/LabelBase.h"

namespace engine::ui {

REGISTER_COMPONENT(Badge, m_label, m_count, m_limit, m_text, SetCount)

namespace {

constexpr float height = 36;
constexpr float padding = 10;

const NodeKind badge("badge", "Badge", [](NodeDraft& node) {
    SetDefaultSize(node, {height, height});
    SetDefault(node, "label", "Text");
    AddComponent(node, "Image", {{"sprite", "panel/badge"}, {"hit", "false"}});
    AddChild(node, "label", {{"name", "Text"}, {"style", "badge"}, {"anchor", "fill"}, {"wrap", "false"}});
});

}

void Badge::OnCreated()
{
    // SetText activates the object when there is text, so a badge that was inactive at the start
    // is put back to sleep.
    const bool wasActive = Object()->IsActive();
    if (m_text.empty())
        SetCount(m_count);
    else
        SetText(m_text);
    if (!wasActive)
        Object()->SetActive(false);
}

void Badge::SetCount(int count)
{
    m_count = count;
    if (count <= 0)
        SetText({});
    else
        SetText(count > m_limit ? std::to_string(m_limit) + '+' : std::to_string(count));
}

void Badge::SetText(std::string text)
{
    m_text = std::move(text);
    m_label->SetText(m_text);
    // The width never falls below the height. At height 36, a label 10 wide gives 36 and one 40
    // wide gives 60.
    Object()->SetWidth(std::max(Object()->Height(), m_label->PreferredWidth() + 2 * padding));
    Object()->SetActive(!m_text.empty());
}

}
