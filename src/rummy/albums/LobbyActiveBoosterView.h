#pragma once

namespace rummy {

// Shows the album booster that runs, and for how long.
class LobbyActiveBoosterView final : public Component {
    COMPONENT(LobbyActiveBoosterView)

protected:
    void OnCreated() override;

private:
    void RefreshTimer();

    Ref<SceneObject> m_holder;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::Image> m_boosterImage;
    std::vector<SpritePointer> m_boosterTypesImages; // by the booster's id, from 1
    Routine m_boosterTimerRoutine;
};

}
