/*
 * Rewrites a label five times a second with none to three dots after its text.
 */
#include "common/widgets/AnimatedLoadingText.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(AnimatedLoadingText)

Routine AnimatedLoadingText::Run()
{
    const auto label = Get<ui::LabelBase>();
    // The text is kept between runs, since the label may still carry dots at the next one.
    if (m_text.empty()) {
        co_await NextFrame(); // by then the creating code has set the text
        m_text = label->Text();
    }
    while (true) {
        m_numOfDots = m_numOfDots == 3 ? 0 : m_numOfDots + 1;
        label->SetText(m_text + std::string(size_t(m_numOfDots), '.'));
        co_await Seconds(0.2);
    }
}

}
