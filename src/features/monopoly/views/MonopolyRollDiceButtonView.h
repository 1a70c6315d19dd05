#pragma once

#include "features/framework/views/BaseAutoRollButtonView.h"
#include "features/monopoly/TollgroveMonopolyController.h"

namespace features::monopoly {

// The button that rolls the die of the village walk.
class MonopolyRollDiceButtonView final : public BaseAutoRollButtonView,
                                         public ILoungeModuleReceiver<TollgroveMonopolyController> {
    COMPONENT(MonopolyRollDiceButtonView)

public:
    void SetModel(const Ref<TollgroveMonopolyController>& controller) override;

private:
    int CurrentDiceAmount() const override { return m_model->diceAmount - m_model->diceOnTheirWay; }
    // The rolls of the guide appear when it has closed.
    int FtueAwardedDiceAmount() const override { return m_model->dicesAwarded.value_or(0); }
    bool CanRoll() const override { return m_controller->IsInteractable(); }
    bool CanContinueAutoRoll() const override;
    void OnRollInputSuccessful(bool isAutoRoll) override;

    Ref<TollgroveMonopolyController> m_controller;
    Ref<MonopolyModel> m_model;
};

}
