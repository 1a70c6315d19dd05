/*
 * Redraws a label every 0.2 seconds with its base text followed by a changing number of dots.
 */
#include "common/views/AnimatedLoadingText.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common::views {

REGISTER_COMPONENT(AnimatedLoadingText)

void AnimatedLoadingText::Describe(engine::Members<AnimatedLoadingText>&) {}

engine::Routine AnimatedLoadingText::Run()
{
    const auto label = Get<engine::ui::LabelBase>();
    if (text.empty()) {
        co_await engine::NextFrame(); // by then its makers have set it
        text = label->Text();
    }
    while (true) {
        // After 3 the count returns to 0, so the bare text shows once in every four steps.
        numOfDots = numOfDots == 3 ? 0 : numOfDots + 1;
        label->SetText(text + std::string(size_t(numOfDots), '.'));
        co_await engine::Seconds(0.2);
    }
}

}
