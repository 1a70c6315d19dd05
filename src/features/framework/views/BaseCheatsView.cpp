/*
 * Connects the buttons of a cheat panel to the cheats they run. Each method adds a click handler
 * that reads its controls when the button is clicked, not when the handler is added.
 */
#include "features/framework/views/BaseCheatsView.h"

#include "engine/data/Numbers.h"

namespace features::framework {

REGISTER_COMPONENT(BaseCheatsView)

void BaseCheatsView::IntCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::InputField>& inputField,
                                     std::function<void(int)> cheat)
{
    // The handler outlives this call, so it holds its own copies of the control references and the
    // cheat.
    btn->OnClick.Add(this, [inputField, cheat = std::move(cheat)] {
        if (const auto number = engine::data::ParseNumber<int>(inputField->Text()))
            cheat(*number);
    });
}

void BaseCheatsView::StringCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::InputField>& inputField,
                                        std::function<void(const std::string&)> cheat)
{
    btn->OnClick.Add(this, [inputField, cheat = std::move(cheat)] { cheat(inputField->Text()); });
}

void BaseCheatsView::DropdownCheatCommand(const Ref<ui::Button>& btn, const Ref<ui::Dropdown>& dropdown,
                                          std::function<void(int)> cheat)
{
    btn->OnClick.Add(this, [dropdown, cheat = std::move(cheat)] { cheat(dropdown->Value()); });
}

void BaseCheatsView::IntCheatCommandThatRequiresID(const Ref<ui::Button>& btn,
                                                   const Ref<ui::Dropdown>& dropdown,
                                                   const Ref<ui::InputField>& inputField,
                                                   std::function<void(int, int)> cheat)
{
    // Reuses the parsing of IntCheatCommand, so the cheat does not run without a valid number. The
    // dropdown's index becomes the first argument, the number the second.
    IntCheatCommand(btn, inputField,
                    [dropdown, cheat = std::move(cheat)](int number) { cheat(dropdown->Value(), number); });
}

}
