#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

namespace features::framework {

// The base of a feature's own panel for testers. Each operation lets a button run a cheat with what the
// controls beside it hold at that moment. A text that is no number does nothing.
class BaseCheatsView : public Component {
    COMPONENT(BaseCheatsView)

protected:
    void IntCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::InputField>& inputField,
                         std::function<void(int)> cheat);
    void StringCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::InputField>& inputField,
                            std::function<void(const std::string&)> cheat);
    // The cheat gets the index of the chosen option.
    void DropdownCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::Dropdown>& dropdown,
                              std::function<void(int)> cheat);
    void IntCheatCommandThatRequiresID(const Ref<ui::Button>& btn, const Ref<ui::Dropdown>& dropdown,
                                       const Ref<ui::InputField>& inputField,
                                       std::function<void(int, int)> cheat);
};

}
