#include "common/views/AnimatedLoadingText.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common::views {

REGISTER_COMPONENT(AnimatedLoadingText)

void AnimatedLoadingText::Describe(engine::Members<AnimatedLoadingText>&) {}

void AnimatedLoadingText::OnFirstFrame()
{
    text = Get<engine::ui::LabelBase>()->Text();
    Run();
}

engine::Routine AnimatedLoadingText::Run()
{
    while (true) {
        numOfDots = numOfDots == 3 ? 0 : numOfDots + 1;
        Get<engine::ui::LabelBase>()->SetText(text + std::string(size_t(numOfDots), '.'));
        co_await engine::Seconds(0.2);
    }
}

}
