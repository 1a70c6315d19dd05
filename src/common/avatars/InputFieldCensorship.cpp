#include "common/avatars/InputFieldCensorship.h"

#include "engine/ui/InputField.h"

namespace common {

REGISTER_COMPONENT(InputFieldCensorship)

// The check is made on demand, so that it also covers a list that arrived after the last key press.
bool InputFieldCensorship::IsCensored() const
{
    std::string checked;
    return CensorshipEngine::FindBadWord(false, Get<ui::InputField>()->Text(), checked);
}

}
