#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// Does something when it is clicked. Derived classes act after its handlers.
class Button : public Control, public ClickReceiver {
    COMPONENT(Button)

public:
    Event<> OnClick;

    // As if the player had clicked it: does nothing while it is not usable.
    void Click();
    // Switches to another button style of style.xml, such as "primary".
    void SetStyle(std::string_view name);

    void OnPointerClick(const PointerEventPointer& event) override;

protected:
    virtual void OnClicked() {}
};

}
