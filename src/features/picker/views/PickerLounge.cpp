#include "features/picker/views/PickerLounge.h"

#include "features/picker/PickerScreen.h"

namespace features::picker {

REGISTER_COMPONENT(PickerLounge, OnCloseClicked, OnInfoClicked)

void PickerLounge::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    m_controller->Model()->onPlanChanged.Add(this, &PickerLounge::EnterViews);
    EnterViews();
}

Task<> PickerLounge::EnterViews()
{
    if (const auto curtain = Object()->GetBelow<IIntermissionScreen>())
        co_await curtain->TurnOff();
    m_controller->onLoungeReady.Raise();
}

}
