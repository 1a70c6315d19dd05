#pragma once

#include "engine/scene/Component.h"

#include <string>

namespace engine::ui {

class LabelBase;

// A small red pill with a count or a word. It widens with its text and hides its object while it is empty.
//
//     <badge count="3" limit="99" anchor="top-right"/>
class Badge final : public Component {
    COMPONENT(Badge)

public:
    int Count() const { return m_count; }
    void SetCount(int count); // above the limit it reads "99+"
    void SetText(std::string text);

protected:
    void OnCreated() override;

private:
    Ref<LabelBase> m_label;
    int m_count = 0;
    int m_limit = 99;
    std::string m_text; // shown in place of the count
};

}
