#pragma once

namespace kits {

class SlotGameManager;

// The bet controls of a machine, which is its parent.
class SlotsFooterManager final : public Component {
    COMPONENT(SlotsFooterManager)

public:
    void OnBetPlusMinusClick(bool IsPlus);
    void OnMaxBetButtonClick(); // chooses the highest bet that the balance covers, and spins

    // Shows the selected bet, and makes the buttons interactable or not.
    void SetAllButtons(bool SetTo);

protected:
    void OnCreated() override;

private:
    Ref<SlotGameManager> Machine() const;

    Ref<ui::Label> BetValuesText;
    std::vector<Ref<ui::Button>> AllFooterButtons; // the second one lowers the bet, the third one raises it
    std::vector<Ref<SceneObject>> FooterSections;  // two panels, which move together on a narrow screen
};

}
