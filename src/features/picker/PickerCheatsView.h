#pragma once

#include "features/framework/views/BaseCheatsView.h"

namespace features::picker {

// Lets testers change their mine on the server. It lies on the picker's screen.
class PickerCheatsView final : public BaseCheatsView {
    COMPONENT(PickerCheatsView)

public:
    void OnOpen() { m_window->SetActive(true); }
    void OnClose() { m_window->SetActive(false); }

protected:
    void OnCreated() override;

private:
    // Sends the number in the field. The button can be used while the field holds something.
    void Connect(const char* button, const char* field, std::function<void(int)> cheat);

    Ref<SceneObject> m_window;
};

}
