#pragma once

#include "features/picker/TollgrovePickerController.h"

namespace features::picker {

// The picker's screen. It hands the controller to its parts and lets them enter, also after each new board.
class PickerLounge final : public BaseLounge<TollgrovePickerController> {
    COMPONENT(PickerLounge)

public:
    void OnCloseClicked() { m_controller->Leave(); }
    void OnInfoClicked() { m_controller->OpenInfo(); }

protected:
    void OnLoungeFinished() override;

private:
    Task<> EnterViews();
};

}
