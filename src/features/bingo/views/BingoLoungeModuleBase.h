#pragma once

#include "features/bingo/BaseBingoController.h"

namespace features::bingo {

// The base of the views on the bingo screen. Each draws the state anew whenever the server has sent a new
// one.
class BingoLoungeModuleBase : public Component, public ILoungeModuleReceiver<BaseBingoController> {
public:
    void SetModel(const Ref<BaseBingoController>& controller) override
    {
        m_bingo = controller;
        controller->OnPlanChanged.Add(this, &BingoLoungeModuleBase::OnPlanChanged);
        OnSetModel();
    }

protected:
    virtual void OnSetModel() { OnPlanChanged(); }
    virtual void OnPlanChanged() {}

    Ref<BaseBingoController> m_bingo;
};

}
