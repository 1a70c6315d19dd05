#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// A control that raises an event when it is clicked. Derived classes act after the event's handlers.
class Button : public Control, public ClickReceiver {
    COMPONENT(Button)

public:
    Event<> OnClick;

    // Simulates a click. It does nothing while the button is not usable.
    void Click();
    // Switches to another button style of style.xml, such as "primary".
    void SetStyle(std::string_view name);

    void OnPointerClick(const PointerEventPointer& event) override;

protected:
    virtual void OnClicked() {}
};

}
