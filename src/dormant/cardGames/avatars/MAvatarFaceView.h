#pragma once

#include "cardGames/avatars/MAvatarPartViews.h"

#include <optional>

namespace cardGames {

// Reads the pixels of a face, for whatever animates it. It draws nothing itself, and a set-up waits while the
// part is hidden.
class MAvatarFaceView final : public MAvatarPartView {
    COMPONENT(MAvatarFaceView)

public:
    void SetData(const MAvatarModel& avatar, GenderType gender);
    void HandleSetData();
    // The face for the head's shape; empty until it has loaded.
    const engine::render::Pixels& Texture() const { return m_texture; }

protected:
    void OnCreated() override;
    void OnEnabled() override { HandleSetData(); }

private:
    struct Face {
        std::string id;
        GenderType gender;
    };

    void ContinueSetData(SceneObject& item) override;

    std::optional<Face> m_waiting;
    bool m_isFat = false;
    engine::render::Pixels m_texture;
};

}
