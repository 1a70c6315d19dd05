#pragma once

#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// Greets the player of a new plan with some free rolls.
class MonopolyFtueView final : public MonopolyPart {
    COMPONENT(MonopolyFtueView)

public:
    void OnCollect();

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_gift; // says that the rolls are one; a plan may give none
    Ref<ui::LabelBase> m_rolls;
};

}
