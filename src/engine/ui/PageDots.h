#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine::ui {

// A row of dots that shows which of several pages is open. A click on a dot selects its page. With
// fewer than two pages nothing is shown.
//
//     <dots count="5" value="0" valueChanged="HelpView.ShowPage"/>
class PageDots final : public Component {
    COMPONENT(PageDots)

public:
    Event<int> OnValueChanged;

    int Count() const { return m_count; }
    void SetCount(int count); // keeps the value in range, without raising the event

    int Value() const { return m_value; }
    void SetValue(int page); // clamped; raises the event if it changes
    void SetSilently(int page);

protected:
    void OnCreated() override;

private:
    void AddDot(int page);

    int m_count = 0;
    int m_value = 0;
};

}
