/*
 * Wires the testers' window to PickerTester. OnCreated fills the list of mini jackpots once from
 * the model and gives the buttons their operations, and Connect ties a button to a number field.
 */
#include "features/picker/PickerCheatsView.h"

#include "engine/scene/Members.h"
#include "features/picker/PickerTester.h"

namespace features::picker {

REGISTER_COMPONENT(PickerCheatsView, m_window, OnOpen, OnClose)

void PickerCheatsView::OnCreated()
{
    const auto tester = PickerTester::Instance();
    // Without a tester the buttons get no action and the list stays as it is.
    if (!tester)
        return;
    const auto types = m_window->Need<ui::Dropdown>("MiniJackpots");
    std::vector<std::string> options;
    for (const PickerMiniJackpot& miniJackpot : tester->Model().miniJackpots)
        options.push_back(std::to_string(miniJackpot.type));
    types->SetOptions(options);

    m_window->Need<ui::Button>("Purge")->OnClick.Add(this, [tester] { tester->PurgePickerPlan(); });
    Connect("SetBalance", "Balance", [tester](int balance) { tester->SetPickersBalance(balance); });
    Connect("SetTier", "Tier", [tester](int tier) { tester->SetTier(tier); });
    Connect("SetGems", "Gems", [tester, types](int amount) {
        // The list holds the types as text, so the choice is parsed back. If that fails, nothing
        // is sent.
        if (const auto type = engine::data::ParseNumber<int>(types->Text()))
            tester->SetMiniJackpotItems(*type, amount);
    });
}

void PickerCheatsView::Connect(const char* button, const char* field, std::function<void(int)> cheat)
{
    const auto send = m_window->Need<ui::Button>(button);
    const auto input = m_window->Need<ui::InputField>(field);
    // The handler below runs only when the text changes, so the button has to start disabled.
    // Spaces alone do not enable it.
    send->SetInteractable(false);
    input->OnValueChanged.Add(this, [send](const std::string& text) {
        send->SetInteractable(text.find_first_not_of(' ') != std::string::npos);
    });
    IntCheatCommand(send, input, std::move(cheat));
}

}
