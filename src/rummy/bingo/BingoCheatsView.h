#pragma once

#include "engine/ui/InputField.h"
#include "features/bingo/BingoTester.h"

namespace rummy {

// A short panel with the cheats that testers of bingo need most. It closes after each, and says in a toast
// what is wrong with an input.
class BingoCheatsView final : public Component {
    COMPONENT(BingoCheatsView)

public:
    using Booster = features::bingo::DuplicationBoosterCheatEnum;

    void OnSetBingoItems();
    void OnDraw();
    void OnBoosterClick(Booster boosterType);
    void OnSetDuplicationBarPoints();
    void OnResetDuplicationBar();
    void OnPurge();
    void OnResetFtue();
    void OnClose() { Object()->Destroy(); }

private:
    template <class... Values>
    void Run(void (features::bingo::BingoTester::*cheat)(Values...), std::type_identity_t<Values>... values);
    void ShowToast(const std::string& message);
    Routine FadeToast();

    Ref<ui::LabelBase> m_toast;
    Ref<ui::InputField> m_bingoItemsInputField;
    Ref<ui::InputField> m_drawBallsInputField;
    Ref<ui::InputField> m_boosterInputField;
    Ref<ui::InputField> m_duplicationBarProgressionInputField;
    Routine m_showToastRoutine;
};

}
