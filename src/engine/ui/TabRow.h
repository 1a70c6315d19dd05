#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

namespace engine::ui {

// A row of equally wide tabs, one of which is selected. A marker slides under the selected one.
//
//     <tabs items="Gin; Rummy 51" value="0" valueChanged="LobbyView.OnTabChanged"/>
class TabRow final : public Component {
    COMPONENT(TabRow)

public:
    Event<int> OnValueChanged;

    int Count() const { return int(m_tabs.size()); }
    Ref<Button> Tab(int index) const { return m_tabs.at(size_t(index)); }

    int Value() const { return m_value; }
    void SetValue(int index); // clamped; raises the event if it changes
    void SetSilently(int index);

protected:
    void OnCreated() override;

private:
    void PlaceMarker(double index);

    std::vector<Ref<Button>> m_tabs;
    Ref<SceneObject> m_marker;
    int m_value = 0;
    motion::Tween m_slide;
};

}
