#include "common/widgets/AnimatedLoadingText.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(AnimatedLoadingText)

Routine AnimatedLoadingText::Run()
{
    const auto label = Get<ui::LabelBase>();
    if (text.empty()) {
        co_await NextFrame(); // by then the creating code has set the text
        text = label->Text();
    }
    while (true) {
        numOfDots = numOfDots == 3 ? 0 : numOfDots + 1;
        label->SetText(text + std::string(size_t(numOfDots), '.'));
        co_await Seconds(0.2);
    }
}

}
