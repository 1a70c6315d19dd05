#pragma once

#include "features/framework/views/BaseCheatsView.h"

namespace features::picker {

// Lets testers change their mine on the server. It is created only while the picker has a plan.
class PickerCheatsView final : public BaseCheatsView {
    COMPONENT(PickerCheatsView)

public:
    void OnCloseButtonClicked() { Object()->SetActive(false); }

protected:
    void OnCreated() override;

private:
    // Sends the number in the field. The button can be used while the field holds something.
    void Connect(const char* button, const char* field, std::function<void(int)> cheat);
};

}
