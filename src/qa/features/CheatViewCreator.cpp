/*
 * Builds the cheat panel from the list in CheatClass::All(). OnCreated makes a button for each
 * class, Toggle opens one class at a time and fills m_methods with its rows, and AddMethod ties a
 * row's controls to the call of its method. m_open holds the open class, or null, and decides what
 * is shown and how the buttons look.
 */
#include "qa/features/CheatViewCreator.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "features/framework/util/FeatureUtils.h"

namespace qa {

using features::CheatClass;
using features::CheatMethod;

REGISTER_COMPONENT(CheatViewCreator, m_folders, m_methods, m_general, m_folderButton, m_methodRow,
                   m_inputField, m_dropdown, Close)

namespace {

constexpr double blockTime = 1.5; // so that one press sends one request

using Input = std::function<std::string()>;

void SetCaption(const Ref<SceneObject>& button, const std::string& name)
{
    button->Need<ui::LabelBase>("Caption")->SetText(CheatViewCreator::ConvertCamelCaseToWords(name));
}

}

void CheatViewCreator::OnCreated()
{
    for (const CheatClass* cheats : CheatClass::All()) {
        const auto button = m_folderButton->Make<ui::Button>(m_folders);
        // Toggle finds the button of the open class by this name, so it has to stay the raw folder
        // name and not the caption.
        button->Object()->SetName(cheats->folderName);
        SetCaption(button->Object(), cheats->folderName);
        button->SetInteractable(cheats->IsAvailable());
        button->OnClick.Add(this, [this, cheats] { Toggle(*cheats); });
    }
}

void CheatViewCreator::Show(std::string_view folder)
{
    const auto& all = CheatClass::All();
    const auto found =
        std::ranges::find(all, folder, [](const CheatClass* cheats) { return cheats->folderName; });
    // An unknown folder is ignored. A class that is already open is left alone, because Toggle
    // would close it.
    if (found != all.end() && *found != m_open)
        Toggle(**found);
}

void CheatViewCreator::Toggle(const CheatClass& cheats)
{
    features::FeatureUtils::DestroyChildren(m_methods);
    // Pressing the open class closes it, and pressing another one switches to it. The old rows are
    // gone by now in both cases.
    m_open = m_open == &cheats ? nullptr : &cheats;
    m_general->SetActive(!m_open);
    for (const auto& button : m_folders->Children())
        button->Get<ui::Button>()->SetStyle(m_open && button->Name() == cheats.folderName ? "primary"
                                                                                          : "secondary");
    if (m_open)
        for (const CheatMethod& method : cheats.methods)
            AddMethod(method);
}

void CheatViewCreator::AddMethod(const CheatMethod& method)
{
    const auto row = m_methodRow->Make(m_methods);
    const auto button = row->Need<ui::Button>("Button");
    row->SetName(method.name);
    SetCaption(button->Object(), method.name);
    std::vector<Input> inputs;
    for (const auto& [name, options] : method.parameters) {
        // A parameter without options takes free text, and one with options is chosen from a
        // dropdown.
        if (options.empty()) {
            const auto field = m_inputField->Make<ui::InputField>(row);
            field->SetPlaceholder(ConvertCamelCaseToWords(name));
            // Stores a way to read the control, not its text, so that the call gets what is
            // entered at the time of the press. The entries keep the order of the parameters.
            inputs.emplace_back([field] { return field->Text(); });
        } else {
            const auto dropdown = m_dropdown->Make<ui::Dropdown>(row);
            dropdown->SetOptions(options);
            inputs.emplace_back([dropdown] { return dropdown->Text(); });
        }
    }
    // The method is captured by reference, so the list it belongs to must stay in place for as
    // long as the row exists.
    button->OnClick.Add(this, [this, button, inputs, &method] {
        Block(button);
        std::vector<std::string> texts;
        for (const Input& input : inputs)
            texts.push_back(input());
        method.call(texts);
    });
}

Routine CheatViewCreator::Block(Ref<ui::Button> button)
{
    button->SetInteractable(false);
    co_await Seconds(blockTime);
    // The row may have been destroyed during the wait, for instance because the tester opened
    // another class.
    if (button)
        button->SetInteractable(true);
}

std::string CheatViewCreator::ConvertCamelCaseToWords(std::string_view name)
{
    std::string words;
    for (const char letter : name) {
        // Each later capital gets a space before it, so "setFTUEStep" becomes "Set F T U E Step".
        // Digits stay with the word before them.
        if (!words.empty() && std::isupper(letter))
            words += ' ';
        words += words.empty() ? char(std::toupper(letter)) : letter;
    }
    return words;
}

}
