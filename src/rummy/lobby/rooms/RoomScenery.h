#pragma once

namespace rummy {

// The view of the fell behind the lobby. Each room has its own, higher up than the one before, and the views
// fade into each other as the player moves between the rooms.
class RoomScenery final : public Component {
    COMPONENT(RoomScenery)

protected:
    void OnFirstFrame() override;

private:
    void ShowRoom();

    Ref<ui::Image> m_sky;
    Ref<ui::Image> m_view;
    Ref<ui::Image> m_lastView; // below the new one while that fades in
};

}
