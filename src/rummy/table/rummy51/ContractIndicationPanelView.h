#pragma once

namespace rummy {

class TableContentsViewRummy51;

// Shows how far the player is from the opening contract: the value of the melds in the hand, of the selected
// cards, or of what has been laid. It leaves after the turn in which the contract is met.
class ContractIndicationPanelView final : public Component {
    COMPONENT(ContractIndicationPanelView)

public:
    static int ContractValue();
    int MissingPoints() const; // that the player has yet to lay
    bool IsContractMet() const { return MissingPoints() == 0; }

    void Init(); // shows the panel with what has been laid
    void Reset();
    void ShowHide(bool active);
    void DiscardAfterContractMet();

    void SetMeldValue(int meldValue); // adds to what has been laid
    void ShowLaidValue();
    void ShowMeldsInHandValue(int meldsValue);
    void ShowSelectedCardsValue(const std::string& value);

private:
    void SetData(const std::string& caption, const std::string& value, std::string_view colour);
    void Hide() { ShowHide(false); }

    Ref<TableContentsViewRummy51> m_tableContentsView; // keeps the laid value
    Ref<ui::LabelBase> m_staticText;
    Ref<ui::LabelBase> m_contractValueText;
    Ref<SceneObject> m_completeIcon;
};

}
