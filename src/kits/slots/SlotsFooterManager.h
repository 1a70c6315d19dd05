#pragma once

namespace kits {

class SlotGameManager;

// The bet controls of a machine, which is its parent.
class SlotsFooterManager final : public Component {
    COMPONENT(SlotsFooterManager)

public:
    void OnBetPlusMinusClick(bool isPlus);
    void OnMaxBetClick(); // chooses the highest bet that the balance covers, and spins

    // Shows the selected bet, and makes the buttons interactable or not.
    void SetAllButtons(bool setTo);

protected:
    void OnCreated() override;

private:
    Ref<SlotGameManager> Machine() const;

    Ref<ui::Label> m_betValuesText;
    std::vector<Ref<ui::Button>> m_allFooterButtons; // the second one lowers the bet, the third one raises it
    std::vector<Ref<SceneObject>> m_footerSections;  // two panels, which move together on a narrow screen
};

}
